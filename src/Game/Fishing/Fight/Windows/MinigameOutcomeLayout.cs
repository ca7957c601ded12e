using Tarnhook.Features.Rewards;
using Tarnhook.Features.Tutorials;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Switches;
using Tarnhook.Ui.Toolkit;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fight;

/// <summary>The panel beside the hanging fish.</summary>
static class MinigameOutcomeLayout
{
    [Window(
        typeof(MinigameOutcomeState),
        ShowFishery = true,
        Toasts = ToastMode.BLOCK,
        Lifetime = WindowLifetime.PRELOAD,
        PreloadMode = WindowPreloadMode.BACKGROUND
    )]
    public static readonly Template<MinigameOutcomeWindow> Window = new("fight/catch", Build)
    {
        Open = Examples.Fight(wins: true),
        PicturedAfter = 3,
    };

    static readonly Template<FishStampElement> Stamp = new(
        "fight/stamp",
        ui =>
        {
            ui.Place(Centre(150, 116));
            ui.Medal(Spot(.5f, 1, 74, 74), "star");
            return new() { text = ui.Text(Bottom(36), Skin.Text.Label.Sized(26).In(Skin.Cream)) };
        }
    );

    static MinigameOutcomeWindow Build(Node ui)
    {
        ui.Place(Fill);
        var fish = ui.Child(Left(820), "Fish");
        fish.Add(new HitBox());
        // Below the panel, so that its buttons are pressed and not this.
        var hurry = ui.Button(Fill, Colour.White with { A = 0 });
        hurry.ClickSound = null;
        var panel = ui.Panel(
            // Its lower edge stays: "Cast again" lies where the reel was, whatever the panel has to tell.
            Centre(940, MinigameOutcomeWindow.FullHeight).Turn(.5f, 0).Along(390),
            Skin.Panel with
            {
                Radius = 38,
            }
        );
        var (weight, unit, best, bestWeight, advice, tags) = Weight(panel);
        // Beside the card of the lure, which lies on the corner.
        var honours = panel.Child(Spot(0, 1, 640, 138).Inset(250, 536, 0, 0), "Honours");
        honours.Add(new PackLayout { Align = new(0, .5f), elementSeparation = 16 });
        var rewards = honours.Child(Centre(330, 104), "Rewards");
        rewards.Add(new HorizontalGroup { Spacing = 10, Align = new(0, .5f) });
        rewards.Add(new FitContent { Width = true });
        rewards.Add(new HitBox());
        var ranking = honours.Child(Centre(420, 96), "Ranking");
        var all = honours.Button(Centre(200, 66), Skin.Blue, "fight.ranking.all");
        var trophy = ranking.Icon(Left(88).High(88), "trophy");
        var place = ranking.Text(Top(54).Inset(106, 2, 0, 0), Skin.Text.Heading.Sized(46).ToLeft);
        var rankingLabel = ranking.Text(Bottom(38).Inset(106, 0, 0, 0), Skin.Text.Label.Sized(28).ToLeft);
        var confetti = panel
            .Child(Top(10).Wide(10))
            .Add(
                new Particles
                {
                    Burst = 70,
                    Life = 1.5f,
                    Speed = 1000,
                    Spread = 200,
                    Gravity = 1400,
                    From = Skin.Sun,
                    To = Skin.Red.Light with { A = 0 },
                    SizeOverLife = new Curve(new CurveKey(0, 2), new CurveKey(1, 1)),
                }
            );
        var ribbon = panel.Ribbon(Top(76).Wide(460).Up(54));

        var rarity = panel.Chip(Spot(1, 1, 200, 54).Turn(1, .5f).Inset(0, 84, 56, 0), Skin.Grey, "");
        var name = panel.Text(Fill, Skin.Text.FishName.ToLeft);
        var nameBox = name.Node.Add(
            new AnchoredWidget
            {
                leftAnchor = new(null, 0, 56),
                // As far as the rarity leaves room.
                rightAnchor = new(rarity.Node.Parent, 0, -24),
                topAnchor = new(null, 1, -62),
                bottomAnchor = new(null, 1, -162),
            }
        );
        var coins = Third(panel, 2, "coin", "fight.coins");
        var points = Third(panel, 0, "medal", "fight.points");
        var combo = Third(panel, 1, "tension", "fight.combo");
        var claim = panel.Button(Claim(isAlone: false), Skin.Gold, "claim");
        var lure = panel.Put(
            LureCardPreviewProxyElement.Card,
            Spot(0, 0, CardParts.Width, CardParts.Height).Turn(0, 0)
        );
        (lure.Node.AnchoredPosition, lure.Node.Onward) = (new(0, 18), -14);
        (lure.Node.Scale, lure.Node.Lean) = (new(.7f), 3.5f);
        // Over its lower edge, where nothing of the card is read.
        var other = panel.Chip(Spot(0, 0, 250, 40).Inset(-47, 0, 0, -12), Skin.Grey, "fight.otherLure");
        other.Style = other.Style.Sized(26);
        var again = panel.Button(Spot(1, 0, 352, 92).Inset(0, 0, 56, 26), Skin.Red, "fight.again", "cast");
        ui.FightPanels(FightStage.Outcome);
        var flights = ui.Flights();
        var view = new MinigameOutcomeWindow
        {
            windowPanel = panel,
            multiFishingOutcomeElement = MinigameOutcomeMultiFishingElement.Build(ui),
            ribbon = ribbon.Node.Parent!,
            ribbonText = ribbon,
            confetti = confetti,
            fishName = name,
            fishVariantBadge = panel.Put(FishVariantBadgeElement.Element, Spot(0, 1, 108, 108).Along(-46).Up(40)),
            moment = GreatMoment.Build(ui),
            fishNameBox = nameBox,
            rarity = rarity,
            sizeStars = panel.StarsOfFish(Spot(0, 1, 560, 52).Inset(54, 164, 0, 0), 535, 52),
            sizeName = panel.Text(
                Top(50).Inset(600, 166, 56, 0),
                Skin.Text.Value.Sized(34).ToRight.In(Colour.Hex("#FFE7A8"))
            ),
            gearLuckIcon = GearLuckIcon.Build(panel, Spot(0, 1, 62, 62).Inset(6, 292, 0, 0)),
            fishWeightText = weight,
            fishWeightUnit = unit,
            bestLabel = best,
            bestWeight = bestWeight,
            fishTags = tags,
            fishPointsText = points.Number,
            fishPointsLabel = points.Meaning,
            dreamFishingComparablePointsText = points.Special,
            bonusComboPercent = combo.Number,
            bonusComboLabel = combo.Meaning,
            comboBonusSkill = combo.Icon.Image(Spot(1, 0, 44, 44).Inset(0, 0, -10, -8)),
            softCurrencyRewardText = coins.Number,
            softCurrencyIcon = coins.Icon,
            vipBonusText = coins.Special,
            softCurrencyLabel = coins.Meaning,
            scRewardInfoButton = coins.Node.Add(new GestureHandlers()),
            bestFishContainer = ranking,
            bestFishLabel = rankingLabel,
            bestFishPlace = place,
            rankPlaceStateSwitch = Medals(ranking, trophy, place),
            showBiggestFishButton = all,
            lureCard = lure,
            isOtherLure = other.Node.Parent!,
            howToGetBiggerFishButton = advice,
            honours = honours,
            fishRewardsElement = rewards.Add(new FishRewardsElement()),
            fishRewardsInfo = rewards.Add(new GestureHandlers()),
            coinFlights = flights,
            stampTemplate = Stamp,
            starMeterLine = panel.Put(StarMeterGainLayout.Strip, Spot(.5f, 0, 828, 88).Up(-106)),
            fishTouchListener = fish.Add(new GestureHandlers()),
            claimButton = claim,
            claimText = claim.Node.Below<PhraselText>()!,
            castAgainButton = again,
            castAgainText = again.Node.Below<PhraselText>()!,
            helpersAlong = HelpersAlong.Build(again.Node),
            castAgainPlace = again.Node.Child(Fill, "Place").Add(new HitBox()).Node,
            shareButton = panel.RoundButton(Spot(1, 1, 68, 68).Inset(0, -30, -20, 0), "share"),
            blende = hurry,
        };
        panel
            .Guide("card", "tutorial.choose", Spot(0, 0, 470, 130).Along(-540).Up(90), ArrowSide.Right)
            .Follow(() => view.IsRevealed && lure.lureCard.Card.Ready.ActiveInTree ? panel.Node : null);
        // Where the panel has nothing to press, a press goes through to that.
        var faces = new List<PanelFace>();
        panel.All(faces, inactive: true);
        foreach (var face in faces)
            face.CatchesPointer = face.Above<TkButton>() is not null || face.Above<GestureHandlers>() is not null;
        return view;
    }

    /// <summary>Where "Claim" lies; it has the whole row where nobody can cast again.</summary>
    internal static At Claim(bool isAlone) => Spot(0, 0, isAlone ? 634 : 262, 92).Inset(250, 0, 0, 26);

    static (Label Weight, Label Unit, Label Best, Label BestWeight, TkButton Advice, Label Tags) Weight(PanelFace panel)
    {
        var part = panel.Child(Top(170).Inset(56, 218, 56, 0), "Weight");
        // The unit follows the number, however long that is.
        var row = part.Child(Fill.Inset(0, 0, 320, 0), "Number");
        row.Add(
            new HorizontalGroup
            {
                Spacing = 14,
                Align = new(0, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        // Of the best one, not of its manner below.
        var best = part.Child(Top(52).Inset(500, 15, 0, 0), "Best");
        best.Add(
            new HorizontalGroup
            {
                Spacing = 12,
                Align = new(1, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        var advice = best.RoundButton(Centre(52, 52), "info");
        advice.Node.Add(new LayoutItem { Min = new(52, 52), Preferred = new(52, 52) });
        return (
            row.Text(Fill, Skin.Text.Hero.Sized(MinigameOutcomeWindow.WeightSize).Edged().ToLeft),
            row.Text(Fill, Skin.Text.Title.Sized(64).ToLeft),
            best.Text(Fill, Skin.Text.Label.ToRight),
            part.Text(Top(46).Inset(500, 60, 0, 0), Skin.Text.Value.Sized(36).ToRight),
            advice,
            part.Text(Top(36).Inset(420, 112, 0, 0), Skin.Text.Label.Sized(26).ToRight)
        );
    }

    /// <summary>A number with its icon, and below it what it means or what is special about it.</summary>
    static (Node Node, Picture Icon, Label Number, PhraselText Meaning, Label Special) Third(
        PanelFace panel,
        int place,
        string icon,
        string key
    )
    {
        var part = panel.Child(Spot(0, 1, 268, 104).Inset(56 + place * 282, 400, 0, 0), icon);
        var picture = part.Icon(Left(78).High(78), icon);
        return (
            part,
            picture,
            part.Text(Top(58).Inset(94, 2, 0, 0), Skin.Text.Heading.Sized(50).ToLeft),
            part.Phrase(Top(36).Inset(94, 60, 0, 0), Skin.Text.Label.Sized(28).ToLeft, key),
            // There may be a second line of it.
            part.Text(Top(64).Inset(94, 62, 0, 0), Skin.Text.Label.Sized(25).In(Skin.Sun) with { Align = new(0, 1) })
        );
    }

    static RankingPlaceStateSwitch Medals(Node ranking, Picture trophy, Label place)
    {
        Colour silver = Colour.Hex("#DCEBF2"),
            bronze = Colour.Hex("#F0A868");
        var looks = ranking.Add(new RankingPlaceStateSwitch());
        return looks
            .Set(
                place,
                static p => p.Tint,
                static (p, tint) => p.Tint = tint,
                null,
                Colour.White,
                (RankingPlace.FIRST, Skin.Sun),
                (RankingPlace.SECOND, silver),
                (RankingPlace.THIRD, bronze)
            )
            .Set(
                trophy,
                static t => t.Tint,
                static (t, tint) => t.Tint = tint,
                null,
                Colour.White with
                {
                    A = .6f,
                },
                (RankingPlace.FIRST, Colour.White),
                (RankingPlace.SECOND, silver),
                (RankingPlace.THIRD, bronze)
            );
    }
}
