using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>How the upgrade of a rod looks: the rod and what goes into it above, the rods to choose from below.</summary>
static class RodUpgradeLayout
{
    /// <summary>Of the room between the rod and the board.</summary>
    public const float PlacesHeight = 230;

    [Window(typeof(RodUpgradeWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<RodUpgradeWindowView> Window = new("gear/upgrade-rod", Build)
    {
        Open = Examples.Window<RodUpgradeWindowState, UpgradeRodWindowModel>(game =>
        {
            // Some that fit together.
            var rods = game
                .PlayerManager.Player.Backpack.Rods.GroupBy(rod => (rod.ExtendedGearId, rod.Level))
                .MaxBy(same => same.Count())!;
            return UpgradeRodWindowModel.Create(rods.First(), rods);
        }),
    };

    static RodUpgradeWindowView Build(Node ui)
    {
        var popup = ui.PopupWindow(Centre(1740, 960), "rodUpgrade.title", face: Ground.Wood);
        var head = popup.Child(Spot(0, 1, 900, 50).Inset(70, 108, 0, 0), "Head");
        head.Add(
            new HorizontalGroup
            {
                Spacing = 12,
                Align = new(0, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        var name = head.Text(Fill, Skin.Text.Heading.Sized(44).Edged());
        var own = Enumerable
            .Range(0, 4)
            .Select(_ =>
            {
                var mark = RodAtLength.MarkAt(head, Fill);
                mark.Node.Add(new LayoutItem { Min = new(92, 40), Preferred = new(92, 40) });
                return mark;
            })
            .ToArray();
        var picture = popup.Image(Spot(0, 1, 1080, 237).Inset(62, 154, 0, 0));
        picture.Get<Picture>()!.Effect = PaintEffect.Raised;
        picture.Node.Euler = new(0, 0, -3);
        var places = popup.PlainList(Spot(0, 1, 900, PlacesHeight).Turn(0, 1).Inset(76, 374, 0, 0), Flow.Down(0));

        var rays = popup.Rays(Spot(1, 1, 560, 560).Inset(0, 60, 50, 0));
        var star = popup.Icon(Spot(1, 1, 290, 290).Inset(0, 160, 186, 0), "star");
        var next = star.Text(Fill.Inset(0, 26, 0, 0), Skin.Text.Hero.Sized(128).In(Skin.Cream).Edged(Skin.Gold.Deep));
        var grown = popup.Text(Spot(1, 1, 500, 60).Inset(0, 462, 82, 0), Skin.Text.Heading.Sized(48).Edged());
        var gains = popup.Text(
            Spot(1, 1, 500, 126).Inset(0, 522, 82, 0),
            Skin.Text.Value.Sized(31).Edged() with
            {
                Wrap = true,
                Align = new(.5f, 1),
            }
        );

        var rack = popup.Child(Fill.Inset(36, 616, 620, 34), "Rack");
        var (rods, board) = Rack(rack);
        var empty = board.Phrase(Fill.Inset(60, 60, 60, 60), Skin.Text.Body.Sized(34), "rodUpgrade.noRods");

        var auto = popup.Button(Spot(1, 0, 244, 88).Inset(0, 0, 346, 52), Skin.Blue, "rodUpgrade.choose");
        var confirm = popup.Button(
            Spot(1, 0, 300, 106).Inset(0, 0, 36, 46),
            Skin.Green,
            "rods_auto_upgrade_merge",
            "up"
        );
        var done = popup.Button(Spot(1, 0, 300, 106).Inset(0, 0, 36, 46), Skin.Green, "upgrade.done").AsMain();
        done.Node.Active = false;

        // Below the rod, in the place of those that it has been made of and could have been.
        var prize = popup.Group(Spot(0, 1, 860, 360).Inset(150, 470, 0, 0));
        prize.Panel(Fill, Skin.Paper);
        var sparks = prize.Child(Centre(10, 10), "Sparks").Add(CardUpgradeLayout.Sparks());
        prize.Phrase(Top(70).Inset(40, 40, 40, 0), Skin.Text.Heading.Sized(48).In(Skin.OnPaper), "rodUpgrade.gained");
        var gained = prize.Put(StrengthElement.Row, Centre(556, 76).Up(14));
        var use = prize.Text(Top(40).Inset(40, 210, 40, 0), Skin.Text.Label.Sized(30).In(Skin.OnPaper));
        var counter = Bottom(52).Wide(388).Up(50);
        var counters = RodGrowthCounters.Build(prize.Node, counter.Along(-206), counter.Along(206));
        var onLine = OnLinePlate.Build(prize, Bottom(64).Wide(520).Up(-48));
        prize.Alpha = 0;
        prize.BlocksPointer = false;
        return new()
        {
            closeButton = popup.Close,
            confirmButton = confirm.AsMain(),
            infoButton = popup.RoundButton(Spot(0, 1, 48, 48).Inset(14, 110, 0, 0), "info"),
            debugFreeUpgradeButton = popup.Button(Spot(1, 0, 120, 46).Inset(0, 0, 36, 166), Skin.Grey, "skills.debug"),
            autoSelectButton = auto,
            rodPicture = picture,
            rodName = name,
            rodMarks = own,
            nextLevelText = next,
            grownName = grown,
            gains = gains,
            counters = counters,
            onLine = onLine,
            rays = rays,
            rodScrollView = rods,
            rodsSelectedContainer = places,
            isRodListEmptyStateSwitch = ui.Switch("on", "off").Show(empty, "on"),
            unlockedRodPropertyElement = gained,
            gainedUse = use,
            sparks = sparks,
            doneButton = done,
            revealPropertyAnimation = prize.Node.Sequence(
                // They close like scissors.
                Step.Turn(picture, default, .24f, Curve.EaseIn),
                Step.Join(Step.By(places, new(0, 190), .24f, Curve.EaseIn)),
                Step.Join(Step.Fade(places, 0, .24f)),
                Step.Join(Step.Fade(rack, 0, .24f)),
                Step.Scale(prize, .8f, 0),
                Step.Fade(prize, 1, .16f),
                Step.Join(Step.Scale(prize, 1, .3f, Curve.OutBack)),
                Step.Wait(1.4f),
                Step.Call(() =>
                {
                    confirm.Node.Active = auto.Node.Active = false;
                    done.Node.Active = true;
                })
            ),
        };
    }

    /// <summary>Spare rods side by side on a board.</summary>
    public static (RodScrollView Rods, Node Board) Rack(Node ui)
    {
        ui.Panel(Fill, Skin.Well with { Top = Colour.Hex("#00000059"), Bottom = Colour.Hex("#0000008C") });
        var rods = ui.List(Fill.Inset(14, 0, 14, 16), Flow.Right(4, new(6, 0, 6, 0)));
        ui.Panel(Bottom(20).Inset(-6, 0, -6, 0), Skin.Timber with { Radius = 8 }).CatchesPointer = false;
        return (
            rods.Above<ScrollArea>()!
                .Node.Add(
                    new RodScrollView
                    {
                        rodsContainer = rods,
                        RodElement = RodAtLength.InRack,
                        GroupTitle = GearLayout.VouchersTitle,
                    }
                ),
            ui
        );
    }
}
