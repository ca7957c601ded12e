using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>One side of a result.</summary>
public sealed class DuelSummaryPlayerElement : Component
{
    public required PlayerAvatarView avatar;
    public required Label playerName;
    public required Label points;
    public required Label trophies;
    public required Label hooks;
    public required TkButton rodButton;
    public required LoadableImage rodIcon;

    /// <summary>Of a character of the design.</summary>
    public required LoadableImage label;

    RodModel? rod;

    public Action<RodModel>? RodClicked { get; set; }
    public Action<TkButton>? HooksClicked { get; set; }

    /// <summary>At the upper corner of a result that is told on the water.</summary>
    public static DuelSummaryPlayerElement Build(INode stage, bool isPlayer)
    {
        float edge = isPlayer ? 0 : 1,
            inwards = isPlayer ? 1 : -1,
            // The round button of the corner stands there.
            margin = isPlayer ? 56 : 150;
        var side = stage.Node.Child(Spot(edge, 1, 700, 220).Along(inwards * margin).Up(-30), "Side");
        var avatar = side.Put(PlayerAvatarView.Element, Spot(edge, 1, 168, 168));
        var rod = side.Tile(Spot(edge, 1, 66, 66).Along(inwards * 112).Up(-118), Skin.Tile with { Radius = 999 });
        var gained = side.Child(Spot(edge, 1, 140, 44).Along(inwards * 196).Up(-152), "Trophies");
        gained.Icon(Left(42).High(42), "trophy");
        var brought = side.Button(Spot(edge, 1, 110, 44).Along(inwards * 346).Up(-152), Colour.White with { A = 0 });
        brought.Picture(Left(42).High(42), "rewards/duel-hook");
        var small = Skin.Text.Value.Sized(32).Edged().ToLeft;
        var element = side.Add(
            new DuelSummaryPlayerElement
            {
                avatar = avatar,
                rodButton = rod,
                rodIcon = rod.Image(Fill.Inset(8, 8, 8, 8)),
                label = side.Image(Spot(edge, 1, 76, 76).Along(inwards * 112).Up(-112)),
                hooks = brought.Text(Fill.Inset(50, 0, 0, 0), small),
                trophies = gained.Text(Fill.Inset(50, 0, 0, 0), small),
                points = side.Text(
                    // As far as the ribbon with the result leaves room.
                    Spot(edge, 1, 290, 104).Along(inwards * 192),
                    Aside(Skin.Text.Hero.Sized(92).In(Colour.White).Edged())
                ),
                playerName = side.Text(
                    Spot(edge, 1, 500, 44).Along(inwards * 196).Up(-102),
                    Aside(Skin.Text.Value.Sized(34).Edged())
                ),
            }
        );
        rod.OnClick.AddListener(element.OnRodClicked);
        brought.OnClick.AddListener(() => element.HooksClicked?.Invoke(brought));
        return element;

        TextStyle Aside(TextStyle style) => isPlayer ? style.ToLeft : style.ToRight;
    }

    void OnRodClicked()
    {
        if (rod is not null)
            RodClicked?.Invoke(rod);
    }

    /// <summary>With what is only won in duels.</summary>
    public void Show(DuelPlayerModel side, int gained, int earnedHooks)
    {
        Show(side, gained);
        hooks.Node.Parent!.Active = !Game.Instance.LockFeatureManager.IsLocked(LockFeatureType.PVP_BOOSTERS);
        hooks.Text = $"{earnedHooks}";
        rod = side.Rod;
        rodButton.Node.Active = rod is not null;
        rodIcon.Setup(rod?.Icon?.ToDefaultEntry());
    }

    /// <param name="gained">Trophies; none where there are none to win.</param>
    public void Show(IMatchSide side, int? gained = null)
    {
        (hooks.Node.Parent!.Active, rodButton.Node.Active) = (false, false);
        label.ShowLabelOf((side as SkirmishPlayerModel)?.Card);
        playerName.Text = Label.Escape(side.Profile.Name);
        points.Text = DuelSideElement.Figures(side.Total);
        trophies.Node.Parent!.Active = gained is not null;
        trophies.Text = $"{gained:+0;−0;0}";
    }
}

/// <summary>A fish of a result: whose was better.</summary>
public sealed class DuelSummaryFishElement : Component
{
    public required LoadableImage fishIcon;
    public required PhraselText nameText;
    public required Label playerPoints;
    public required Label opponentPoints;

    /// <param name="isNamed">In a small row the picture has to do.</param>
    public static DuelSummaryFishElement Build(INode panel, At at, bool isNamed = true)
    {
        var row = panel.Panel(at, Skin.Well);
        var name = row.Phrase(Bottom(32).Inset(120, 0, 120, 0).Up(9), Skin.Text.Small.Sized(23));
        name.Node.Active = isNamed;
        return row.Node.Add(
            new DuelSummaryFishElement
            {
                fishIcon = row.Image(Centre(110, isNamed ? 66 : 64).Up(isNamed ? 18 : 0)),
                nameText = name,
                playerPoints = row.Text(Left(190).Inset(24, 0, 0, 0), Skin.Text.Heading.ToLeft),
                opponentPoints = row.Text(Right(190).Inset(0, 0, 24, 0), Skin.Text.Heading.ToRight),
            }
        );
    }

    public void Show(MatchOfTwo match, int index)
    {
        var fish = match.MatchLures[index].Fish!;
        int own = match.Near.PointsFor(index),
            others = match.Far.PointsFor(index);
        fishIcon.Setup(fish.SmallIcon?.ToDefaultEntry());
        nameText.Setup(fish.TranslationId);
        (playerPoints.Text, opponentPoints.Text) = (DuelSideElement.Figures(own), DuelSideElement.Figures(others));
        (playerPoints.Tint, opponentPoints.Tint) = (Colour(own, others), Colour(others, own));

        static Colour Colour(int mine, int yours) => mine > yours ? Skin.Sun : Engine.Colour.White;
    }
}

/// <summary>What both sides have caught of a fish: the better one in full colour.</summary>
public sealed class DuelFishPair : Component
{
    /// <summary>The smaller one of two is never smaller than this.</summary>
    const float Smallest = .7f;

    public required LoadableImage near;
    public required LoadableImage far;
    public required PhraselText nameText;
    public required Label nearPoints;
    public required Label farPoints;

    /// <summary>Once it is there.</summary>
    public float FullSize { get; set; } = 1;

    public static DuelFishPair Build(INode stage, At at)
    {
        var row = stage.Node.Child(at, "Pair");
        float height = row.Size.Y,
            fish = row.Size.X * .4f;
        var name = Skin.Text.Value.Sized(height > 300 ? 42 : 34).Edged();
        var points = Skin.Text.Title.Sized(height > 300 ? 76 : 58).Edged();
        row.Text(Centre(30, 90).Up(-10), points, ":");
        return row.Add(
            new DuelFishPair
            {
                near = Fish(0),
                far = Fish(1),
                nameText = row.Phrase(Centre(480, 50).Up(height > 300 ? 56 : 46), name),
                nearPoints = row.Text(Centre(240, 90).Along(-146).Up(-14), points.ToRight),
                farPoints = row.Text(Centre(240, 90).Along(146).Up(-14), points.ToLeft),
            }
        );

        LoadableImage Fish(float side)
        {
            var image = row.Image(Spot(side, .5f, fish, height));
            image.Get<Picture>()!.Effect = PaintEffect.Raised;
            return image;
        }
    }

    public void Show(MatchOfTwo match, int index)
    {
        var fish = match.MatchLures[index].Fish!;
        int own = match.Near.PointsFor(index),
            others = match.Far.PointsFor(index),
            best = Math.Max(1, Math.Max(own, others));
        nameText.Setup(fish.TranslationId);
        // Their heads are outside, and their points between their tails.
        var outside = Node.IsMirrored ? -1 : 1;
        Show(near, nearPoints, own, outside);
        Show(far, farPoints, others, -outside);

        void Show(LoadableImage image, Label label, int points, float turned)
        {
            var isBetter = points == best;
            var size = Smallest + (1 - Smallest) * points / best;
            image.Setup(fish.AssetModel?.ToDefaultEntry());
            image.Node.Scale = new(turned * size, size, 1);
            image.Get<Picture>()!.Tint = Colour.White with
            {
                A =
                    points == 0 ? .2f
                    : isBetter ? 1
                    : .62f,
            };
            label.Text = DuelSideElement.Figures(points);
            label.Tint = isBetter ? Skin.Sun : Colour.White;
        }
    }
}

/// <summary>For who has won.</summary>
static class Confetti
{
    public static Particles Burst() =>
        new()
        {
            Burst = 90,
            Life = 1.6f,
            Speed = 1100,
            Spread = 200,
            Gravity = 1400,
            From = Skin.Sun,
            To = Skin.Red.Light with { A = 0 },
            SizeOverLife = new Curve(new CurveKey(0, 2), new CurveKey(1, 1)),
        };
}
