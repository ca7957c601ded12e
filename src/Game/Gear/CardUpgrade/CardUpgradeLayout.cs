using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Tutorials;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>How the upgrade of a lure looks: its card, and the fish that grows with it, in their water.</summary>
static class CardUpgradeLayout
{
    const float CardScale = 1.42f;

    /// <summary>So large is the fish of the next level, beside this one's.</summary>
    public const float GrownScale = 1.16f;

    /// <summary>Of the first price, and then of the way back: it never moves, however many buttons there are.</summary>
    public static readonly At Main = Centre(480, 118);

    /// <summary>Of further levels, which are paid only by a hand that goes there.</summary>
    public static readonly At Aside = Centre(376, 92).Along(452);

    public static readonly TextStyle OnMain = Skin.Text.Button.Sized(50).Edged(Skin.Green.Deep);
    public static readonly TextStyle OnAside = Skin.Text.Button.Sized(34).Edged(Skin.Green.Deep);

    [Window(typeof(CardUpgradeWindowState))]
    public static readonly Template<CardUpgradeWindowMainView> Window = new("gear/upgrade-lure", Build)
    {
        Open = Examples.Window<CardUpgradeWindowState, CardUpgradeWindowModel>(game => new(game.Lure())),
    };

    static CardUpgradeWindowMainView Build(Node ui)
    {
        var frame = ui.FullWindow("upgrade.title", Ground.CutWater);
        frame.Ground.Line = -.02f;
        var stage = frame.Stage;

        // Below it is room for the hint of the first upgrade.
        var place = stage.Child(Left(620).Inset(0, 90, 0, 200), "Card");
        var shine = place.Rays(Centre(960, 960), Skin.Sun with { A = .2f });
        var sparks = place.Child(Centre(10, 10), "Sparks").Add(Sparks());
        var card = place.Put(LureCards.Card, Centre(CardParts.Width, CardParts.Height));
        var holder = card.Node;
        holder.Scale = new(CardScale, CardScale, 1);
        holder.Euler = new(0, 0, 3);

        var right = stage.Child(Fill.Inset(620, 110, 60, 40), "Right");
        var sea = right.Child(Fill.Inset(0, 0, 0, 450), "Sea");
        var outline = sea.Image(Centre(1000, 420));
        outline.Node.Scale = new(GrownScale);
        outline.Get<Picture>()!.Effect = PaintEffect.Silhouette(Colour.Hex("#E4FBFF"));
        outline.Get<Picture>()!.Tint = Colour.White with { A = .24f };
        var fish = sea.Model(Centre(1000, 420));
        fish.CanTurn = false;

        var details = right.Child(Bottom(450), "Details");
        // Some letters reach far down.
        var weight = details.Child(Top(128).Up(8), "Weight");
        var hero = Skin.Text.Hero.Sized(98).Edged();
        var weightInfo = weight.Add(
            new CardUpgradeSingleDetail
            {
                title = details.Text(Top(40).Up(-138), Skin.Text.Value.Sized(34).Edged()),
                totalText = weight.Text(Fill.Between(0, .5f).Inset(0, 0, 80, 0), hero.In(Skin.Cream).ToRight),
                arrow = weight.Text(Centre(130, 110), hero.In(Skin.Cream).Sized(84), "→").Node,
                valueText = weight.Text(
                    Fill.Between(.5f, 1).Inset(80, 0, 0, 0),
                    hero.In(Skin.Green.Light).Edged(Skin.Green.Deep).ToLeft
                ),
            }
        );

        var line = details.Child(Top(56).Up(-192), "Line");
        line.Add(
            new HorizontalGroup
            {
                Spacing = 34,
                Align = new(.5f, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        // Below the name of a fish they would be taken for its own.
        var level = line.Text(Fill, Skin.Text.Value.Sized(36).Edged());
        var starsPlace = line.Child(Fill, "Stars");
        starsPlace.Add(new LayoutItem { Min = new(11 * 42, 44), Preferred = new(11 * 42, 44) });
        var stars = starsPlace.Stars(Left(11 * 42), 41, 0, 11);
        var next = line.Text(Fill, Skin.Text.Value.Sized(36).Edged());
        next.Node.Active = false;

        var buttons = details.Child(Bottom(130).Up(34), "Buttons");
        var done = buttons.Button(Main, Skin.Green, "upgrade.done").Once();
        done.Node.Active = false;
        var button = buttons.Button(Main, Skin.Green);
        button
            .Guide("card", "tutorial.upgrade", Spot(0, .5f, 470, 130).Along(-500).Up(-38), ArrowSide.Right)
            .Follow(() => button.Interactable ? button.Node : null);
        var one = button.Put(Prices.OnButton, Fill.Inset(20, 0, 20, 4));
        var several = buttons.Button(Aside, Skin.Green);
        var all = several.Put(Prices.OnButton, Fill.Inset(20, 0, 20, 4));
        return new()
        {
            cardMainView = card,
            ground = frame.Ground,
            fish = fish,
            outline = outline,
            upgradeText = Prices.Word(one, OnMain),
            cardDetailsView = details.Add(
                new LureCardDetailsView
                {
                    // Above the card: over the numbers hang tall fish.
                    reachedText = place.Text(
                        Top(52).Up(-28),
                        Skin.Text.Value.Sized(42).In(Skin.Green.Light).Edged(Skin.Green.Deep)
                    ),
                    levelText = level,
                    starsView = stars,
                    nextText = next,
                    weightInfo = weightInfo,
                    probabilityInfo = Detail(line, "eye"),
                    experienceInfo = Detail(line, "experience"),
                    powerScoreInfo = Detail(line, "energy"),
                }
            ),
            fishScorePanel = place.Put(FishScorePanel.Panel, Spot(.5f, 0, 470, 104)),
            singleUpgradePriceView = one,
            upgradeButton = button,
            doneButton = done,
            multiUpgradeButton = several,
            multiUpgradeButtonText = Prices.Word(all, OnAside),
            multiUpgradePriceView = all,
            closeButton = frame.Close,
            upgradeFX = [sparks],
            cardAnimation = holder.Sequence(
                Step.Scale(holder, CardScale * .9f, .08f),
                Step.Scale(holder, CardScale * 1.12f, .16f, Curve.EaseOut),
                Step.Join(Shine(shine, .95f, .16f)),
                Step.Scale(holder, CardScale, .3f, Curve.OutBack),
                Step.Join(Shine(shine, .2f, .5f))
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

    /// <summary>One for all who let it fly, for good.</summary>
    static readonly Lazy<Art?> Star = new(() => AssetFiles.Load<Art>("icons/star"));

    /// <summary>Stars that fly up and fall.</summary>
    public static Particles Sparks() =>
        new()
        {
            Art = Star.Value,
            Burst = 36,
            Life = .9f,
            Speed = 620,
            Gravity = 700,
            From = Colour.White,
            To = Skin.Sun with { A = 0 },
            SizeOverLife = new Curve(new CurveKey(0, .7f), new(.3f, .9f), new(1, .2f)),
        };

    /// <summary>An icon and what it comes to; it takes room only while it has something to say.</summary>
    static CardUpgradeSingleDetail Detail(Node line, string icon)
    {
        var place = line.Child(Fill, "Detail");
        place.Add(
            new HorizontalGroup
            {
                Spacing = 8,
                Align = new(.5f, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        place.Icon(Fill, icon).Node.Add(new LayoutItem { Min = new(46, 46), Preferred = new(46, 46) });
        var value = Skin.Text.Value.Sized(36).Edged();
        return place.Add(
            new CardUpgradeSingleDetail
            {
                totalText = place.Text(Fill, value),
                valueText = place.Text(Fill, value.In(Skin.Green.Light)),
            }
        );
    }
}
