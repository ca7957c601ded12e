using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>How the upgrade of a rod looks: the rod and what goes into it above, the rods to choose from below.</summary>
static class RodUpgradeLayout
{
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

    static readonly Template<SingleRodPropertyElement> Property = new(
        "gear/given-property",
        ui =>
        {
            ui.Place(Centre(130, 38));
            var button = ui.Add(new TkButton());
            var plate = ui.Panel(Fill, Skin.Small);
            return new()
            {
                icon = plate.Image(Left(28).High(28).Along(12)),
                perkValue = plate.Text(Fill.Inset(44, 2, 8, 2), Skin.Text.Small.Sized(25)),
                tooltipButton = button,
            };
        }
    );

    static RodUpgradeWindowView Build(Node ui)
    {
        ui.Add(new Box { Tint = Skin.Shade });
        var stage = ui.Stage();
        var popup = stage.Popup(Centre(1500, 880));
        popup.Title.Node.Add(new Localization.PhraselText { TranslationId = "upgrade.title" });

        var picture = popup.Image(Spot(0, 1, 640, 150).Inset(50, 70, 0, 0));
        var name = popup.Text(Spot(0, 1, 380, 54).Inset(50, 222, 0, 0), Skin.Text.Title.Sized(44).ToLeft);
        var levels = popup.Panel(Spot(0, 1, 190, 54).Inset(500, 224, 0, 0), Skin.Small);
        levels.Icon(Left(40).High(40).Along(10), "star");
        levels.Icon(Left(34).High(34).Along(96), "right");

        popup.Phrase(Top(40).Inset(760, 70, 50, 0), Skin.Text.Label.Sized(30), "rodUpgrade.places");
        var places = popup.PlainList(Top(200).Inset(750, 116, 50, 0), Flow.Right(20));

        var choice = popup.Panel(Fill.Inset(40, 340, 40, 150), Skin.Well);
        var rods = choice.List(Fill.Inset(26, 18, 18, 12), Flow.Grid(222, 54));
        GearLayout.Widen(rods);
        var empty = choice.Phrase(Fill.Inset(80, 40, 80, 40), Skin.Text.Body.Sized(34), "rodUpgrade.noRods");

        var auto = popup.Button(Spot(0, 0, 480, 90).Inset(50, 0, 0, 40), Skin.Blue, "rodUpgrade.choose");
        var confirm = popup.Button(Spot(1, 0, 480, 90).Inset(0, 0, 50, 40), Skin.Green, "upgrade.button", "up");

        var given = popup.Child(Bottom(112).Inset(540, 0, 540, 34), "Given");
        given.Phrase(Top(30), Skin.Text.Small.Sized(24), "rodUpgrade.given");
        var properties = new List<SingleRodPropertyElement>();
        foreach (var row in (Node[])[given.Child(Top(38).Up(-32), "Row"), given.Child(Top(38).Up(-74), "Row")])
        {
            row.Add(new HorizontalGroup { Spacing = 8, Align = new(.5f, .5f) });
            for (var i = 0; i < 3; i++)
                properties.Add(row.Put(Property, Centre(130, 38)));
        }

        var prize = popup.Group(Centre(860, 300));
        prize.Panel(Fill, Skin.Popup);
        var sparks = prize.Child(Centre(10, 10), "Sparks").Add(CardUpgradeLayout.Sparks());
        prize.Phrase(Top(70).Inset(40, 40, 40, 0), Skin.Text.Heading.Sized(46).In(Skin.Sun), "rodUpgrade.gained");
        var gained = prize.Put(RodProperties.PlainRow, Centre(700, 74).Up(-40));
        prize.Alpha = 0;
        prize.BlocksPointer = false;
        return new()
        {
            closeButton = popup.Close,
            confirmButton = confirm,
            infoButton = popup.RoundButton(Spot(0, 1, 52, 52).Inset(440, 226, 0, 0), "info"),
            debugFreeUpgradeButton = popup.Button(Spot(1, 1, 120, 52).Inset(0, 60, 50, 0), Skin.Grey, "skills.debug"),
            given = given,
            givenInfoButton = popup.RoundButton(Spot(.5f, 0, 44, 44).Along(-160).Up(106), "info"),
            givenProperties = properties,
            autoSelectButton = auto,
            rodPicture = picture,
            rodName = name,
            levelText = levels.Text(Left(44).Along(52), Skin.Text.Value.Sized(34)),
            nextLevelText = levels.Text(Left(44).Along(134), Skin.Text.Value.Sized(34).In(Skin.Green.Light)),
            rodScrollView = rods.Above<ScrollArea>()!
                .Node.Add(
                    new RodScrollView
                    {
                        rodsContainer = rods,
                        RodElement = RodCards.Thumbnail,
                        GroupTitle = GearLayout.GroupTitle,
                    }
                ),
            rodsSelectedContainer = places,
            rodThumbnailElement = RodCards.Thumbnail,
            isRodListEmptyStateSwitch = ui.Switch("on", "off").Show(empty, "on"),
            unlockedRodPropertyElement = gained,
            sparks = sparks,
            revealPropertyAnimation = prize.Node.Sequence(
                Step.Scale(prize, .8f, 0),
                Step.Fade(prize, 1, .16f),
                Step.Join(Step.Scale(prize, 1, .3f, Curve.OutBack)),
                Step.Wait(1.5f)
            ),
        };
    }
}
