using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>How the window looks in which a rod is charged: the rod and the fish that it brings, and below them what there is to charge it with.</summary>
static class RodSuperchargeLayout
{
    [Window(typeof(RodSuperchargeState), Size = WindowSize.POPUP)]
    public static readonly Template<RodSuperchargeWindowView> Window = new("gear/supercharge", Build)
    {
        Open = Examples.Window<RodSuperchargeState, SuperchargeWindowModel>(game =>
        {
            var rods = game.PlayerManager.Player.Backpack.Rods;
            var best = rods.MaxBy(rod => rod.Level)!;
            return new(best, rods.Where(rod => rod.ExtendedGearId == best.ExtendedGearId));
        }),
    };

    /// <summary>Only light and shade are left of the fish, in gold.</summary>
    static readonly PaintEffect golden = PaintEffect.Blend(
        SkiaSharp.SKBlendMode.SrcOver,
        [.22f, .55f, .12f, 0, .42f, .18f, .48f, .1f, 0, .3f, .08f, .22f, .05f, 0, .08f, 0, 0, 0, 1, 0]
    );

    static RodSuperchargeWindowView Build(Node ui)
    {
        var popup = ui.PopupWindow(Centre(1740, 960), "supercharge.title", face: Ground.Wood);
        var glow = popup.Rays(Spot(1, 1, 820, 460).Inset(0, 16, 0, 0), Colour.Hex("#FFC23CB0"));
        glow.Mode = PictureMode.Stretch;
        var fish = popup.Image(Spot(1, 1, 580, 230).Inset(0, 132, 70, 0));
        fish.Get<Picture>()!.Effect = golden;
        fish.Get<Picture>()!.Tint = Colour.White with { A = .62f };
        // Its mouth is at the tip of the rod.
        fish.Get<Picture>()!.FlipX = fish.Node.IsMirrored;
        var head = popup.Child(Spot(0, 1, 900, 56).Inset(90, 128, 0, 0), "Head");
        head.Add(
            new HorizontalGroup
            {
                Spacing = 4,
                Align = new(0, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        var name = head.Text(Fill, Skin.Text.Heading.Sized(46).Edged());
        name.Node.Add(new LayoutItem { Min = new(0, 56) });
        head.Child(Fill, "Gap").Add(new LayoutItem { Min = new(8, 0) });
        var picture = popup.Image(Spot(0, 1, 1000, 220).Inset(84, 190, 0, 0));
        // The fish comes to its tip.
        picture.Node.Scale = new(picture.Node.IsMirrored ? -1 : 1, 1, 1);
        picture.Get<Picture>()!.Effect = PaintEffect.Raised;
        var bolts = popup.Child(Fill, "Bolts");
        foreach (
            var (x, y, size, tilt) in new[] { (640f, 132f, 66f, -10f), (760f, 330f, 54f, 14f), (1010f, 140f, 46f, 8f) }
        )
            bolts.Icon(Spot(0, 1, size, size).Inset(x, y, 0, 0), "energy").Node.Euler = new(0, 0, tilt);
        var gain = popup.Child(Spot(1, 1, 760, 116).Inset(0, 368, 60, 0), "Gain");
        var tabs = popup.Child(Top(112).Inset(60, 500, 60, 0), "Ways");
        tabs.Add(new HorizontalGroup { Spacing = 18, Align = new(.5f, .5f) });
        var (rods, rack) = RodUpgradeLayout.Rack(popup.Child(Fill.Inset(36, 620, 580, 30), "Rack"));
        var vouchers = rack.List(Fill.Inset(14, 0, 14, 24), Flow.Right(14, new(6, 10, 6, 0)));
        gain.Phrase(
            Bottom(44).Inset(292, 0, 0, 0).Up(10),
            Skin.Text.Label.Sized(28).ToLeft.Edged(),
            "supercharge.grows"
        );
        var given = popup.Child(Spot(1, 0, 500, 110).Inset(0, 0, 40, 160), "Given");
        var marks = given.Child(Bottom(44), "Marks");
        return new()
        {
            closeButton = popup.Close,
            hint = popup.Hint(Spot(0, 1, 48, 48).Inset(14, 110, 0, 0), ""),
            rodPicture = picture,
            rodName = name,
            stars = RodAtLength.StarsIn(head, 36),
            dreamFish = fish,
            superchargeRodElement = popup.Put(SuperchargeRodElement.Strip, Spot(0, 1, 400, 56).Inset(470, 424, 0, 0)),
            tabsContainer = tabs.Add(new LayoutGroupViewContainer()),
            rodScrollView = rods,
            vouchersContainer = vouchers,
            empty = rack.Phrase(Fill.Inset(80, 40, 80, 40), Skin.Text.Body.Sized(34), "supercharge.noRods").Node,
            noVouchers = rack.Phrase(
                Fill.Inset(80, 40, 80, 40),
                Skin.Text.Body.Sized(34),
                "supercharge.noVouchers"
            ).Node,
            given = given,
            choice = popup
                .Phrase(
                    Spot(1, 0, 500, 48).Inset(0, 0, 40, 160),
                    Skin.Text.Value.Sized(31).Edged(),
                    "supercharge.choose"
                )
                .Node,
            givenName = given.Text(Top(48), Skin.Text.Value.Sized(31).Edged()),
            givenMarks =
            [
                .. Enumerable
                    .Range(0, 3)
                    .Select(i => RodAtLength.MarkAt(marks, Spot(.5f, .5f, 110, 40).Along((i - 1) * 120))),
            ],
            givenInfoButton = given.RoundButton(Spot(1, 0, 46, 46).Up(12), "info"),
            gain = gain,
            bolts = bolts,
            chanceText = gain.Text(
                Left(270),
                Skin.Text.Hero.Sized(104).ToRight.In(Colour.Hex("#FFE27A")).Edged(Skin.Gold.Deep)
            ),
            durationText = gain.Text(Top(56).Inset(292, 4, 0, 0), Skin.Text.Value.Sized(38).ToLeft.Edged()),
            confirmButton = popup
                .Button(Spot(1, 0, 500, 112).Inset(0, 0, 40, 38), Skin.Green, "supercharge.go", "energy")
                .AsMain(),
            addRandomVoucherButton = popup.Button(Spot(1, 1, 120, 50).Inset(0, 60, 40, 0), Skin.Grey, "skills.debug"),
            sparks = picture.Node.Child(Centre(10, 10), "Sparks").Add(CardUpgradeLayout.Sparks()),
        };
    }
}
