using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Tutorials;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>How the upgrade of a lure looks: the card on the left, what it gains on the right.</summary>
static class CardUpgradeLayout
{
    const float CardScale = 1.3f;

    [Window(typeof(CardUpgradeWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<CardUpgradeWindowMainView> Window = new("gear/upgrade-lure", Build)
    {
        Open = Examples.Window<CardUpgradeWindowState, CardUpgradeWindowModel>(game => new(game.Lure())),
    };

    static CardUpgradeWindowMainView Build(Node ui)
    {
        ui.Add(new Box { Tint = Skin.Shade });
        ui.HeadShade();
        var stage = ui.Stage();
        var popup = stage.Popup(Centre(1240, 800));
        popup.Title.Node.Add(new Localization.PhraselText { TranslationId = "upgrade.title" });

        var place = popup.Child(Left(560), "Card");
        var shine = place.Rays(Centre(900, 900), Skin.Sun with { A = .35f });
        var sparks = place.Child(Centre(10, 10), "Sparks").Add(Sparks());
        var card = place.Put(LureCards.Card, Centre(CardParts.Width, CardParts.Height));
        var holder = card.Node;
        holder.Scale = new(CardScale, CardScale, 1);

        var details = popup.Child(Fill.Inset(580, 80, 60, 250), "Details");
        var stars = details.Stars(Top(46), 46, 0, 11);
        // Whatever has something to say stands there, one below the other.
        var rows = details.Child(Fill.Inset(0, 62, 0, 0), "Rows");
        rows.Add(new VerticalGroup { Spacing = 8, Align = new(0, 1) });
        var button = popup.Button(Bottom(96).Inset(580, 0, 60, 0).Up(146), Skin.Green).AsMain();
        button.Phrase(
            Left(300).Inset(30, 0, 0, 4),
            Skin.Text.Button.Sized(44).Edged(Skin.Green.Deep),
            "upgrade.button"
        );
        button.Guide("upgrade", "tutorial.upgrade", Spot(.5f, 0, 470, 130).Up(-162), ArrowSide.Top);
        var several = popup.Button(Bottom(84).Inset(580, 0, 60, 0).Up(40), Skin.Blue);
        // Where the album has it.
        stage.Money(Spot(1, 1, 800, 56).Inset(0, 38, 46, 0));
        return new()
        {
            cardMainView = card,
            cardDetailsView = details.Add(
                new LureCardDetailsView
                {
                    starsView = stars,
                    levelInfo = Detail(rows, "upgrade.level"),
                    weightInfo = Detail(rows, "upgrade.weight"),
                    probabilityInfo = Detail(rows, "upgrade.probability"),
                    experienceInfo = Detail(rows, "upgrade.experience"),
                    powerScoreInfo = Detail(rows, "powerscore_power_name"),
                }
            ),
            fishScorePanel = popup.Put(FishScorePanel.Panel, Spot(0, 0, 470, 104).Inset(45, 0, 0, 36)),
            singleUpgradePriceView = button.Put(Prices.OnButton, Right(230).Inset(0, 0, 26, 4)),
            upgradeButton = button,
            multiUpgradeButton = several,
            multiUpgradeButtonText = several.Text(
                Left(300).Inset(30, 0, 0, 4),
                Skin.Text.Button.Sized(36).Edged(Skin.Blue.Deep)
            ),
            multiUpgradePriceView = several.Put(Prices.OnButton, Right(230).Inset(0, 0, 26, 4)),
            closeButton = popup.Close,
            upgradeFX = [sparks],
            cardAnimation = holder.Sequence(
                Step.Scale(holder, CardScale * .9f, .08f),
                Step.Scale(holder, CardScale * 1.12f, .16f, Curve.EaseOut),
                Step.Join(Shine(shine, .95f, .16f)),
                Step.Scale(holder, CardScale, .3f, Curve.OutBack),
                Step.Join(Shine(shine, .35f, .5f))
            ),
            maxAnimation = place.Sequence(
                Step.Scale(holder, CardScale * .85f, .14f),
                Step.Scale(holder, CardScale * 1.22f, .22f, Curve.EaseOut),
                Step.Join(Shine(shine, 1, .2f)),
                Step.Call(sparks.Play),
                Step.Scale(holder, CardScale, .5f, Curve.OutBack),
                Step.Wait(.3f),
                Step.Call(sparks.Play),
                Step.Wait(.5f)
            ),
        };
    }

    static Step Shine(Visual shine, float alpha, float seconds) =>
        Step.Tint(shine, Skin.Sun with { A = alpha }, seconds);

    /// <summary>Stars that fly up and fall.</summary>
    public static Particles Sparks() =>
        new()
        {
            Art = AssetFiles.Load<Art>("icons/star"),
            Burst = 36,
            Life = .9f,
            Speed = 620,
            Gravity = 700,
            From = Colour.White,
            To = Skin.Sun with { A = 0 },
            SizeOverLife = new Curve(new CurveKey(0, .7f), new(.3f, .9f), new(1, .2f)),
        };

    static CardUpgradeSingleDetail Detail(Node rows, string key)
    {
        var row = rows.Panel(Centre(620, 88), Skin.Well);
        return row.Node.Add(
            new CardUpgradeSingleDetail
            {
                title = row.Phrase(Top(32).Inset(26, 10, 26, 0), Skin.Text.Label.Sized(26).ToLeft, key),
                totalText = row.Text(Bottom(42).Inset(26, 0, 290, 8), Skin.Text.Value.Sized(38).ToLeft),
                valueText = row.Text(
                    Bottom(42).Inset(260, 0, 26, 8),
                    Skin.Text.Value.Sized(38).ToRight.In(Skin.Green.Light)
                ),
            }
        );
    }
}
