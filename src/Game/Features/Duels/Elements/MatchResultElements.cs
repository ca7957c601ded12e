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

    RodModel? rod;

    public Action<RodModel>? RodClicked { get; set; }
    public Action<TkButton>? HooksClicked { get; set; }

    public static DuelSummaryPlayerElement Build(INode panel, bool isPlayer)
    {
        float edge = isPlayer ? 0 : 1,
            inwards = isPlayer ? 1 : -1;
        var side = panel.Node.Child(Spot(edge, 1, 290, 300).Along(inwards * 24).Up(-50), "Side");
        var gained = side.Child(Bottom(44).Wide(130).Along(-72), "Trophies");
        gained.Icon(Left(44).High(44), "trophy");
        var brought = side.Button(Bottom(44).Wide(110).Along(82), Colour.White with { A = 0 });
        brought.Picture(Left(44).High(44), "rewards/duel-hook");
        var rod = side.Tile(Spot(edge, 1, 76, 76).Along(-inwards * 6), Skin.Tile with { Radius = 22 });
        var element = side.Add(
            new DuelSummaryPlayerElement
            {
                rodButton = rod,
                rodIcon = rod.Image(Fill.Inset(8, 8, 8, 8)),
                hooks = brought.Text(Fill.Inset(52, 0, 0, 0), Skin.Text.Value.Sized(34).ToLeft),
                avatar = side.Put(PlayerAvatarView.Element, Top(130).Wide(130)),
                playerName = side.Text(Top(44).Up(-136), Skin.Text.Value.Sized(30)),
                points = side.Text(Top(70).Up(-180), Skin.Text.Title),
                trophies = gained.Text(Fill.Inset(52, 0, 0, 0), Skin.Text.Value.Sized(34).ToLeft),
            }
        );
        rod.OnClick.AddListener(element.OnRodClicked);
        brought.OnClick.AddListener(() => element.HooksClicked?.Invoke(brought));
        return element;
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
        hooks.Node.Parent!.Active = true;
        hooks.Text = $"{earnedHooks}";
        rod = side.Rod;
        rodButton.Node.Active = rod is not null;
        rodIcon.Setup(rod?.CurrentLevel?.SmallIcon?.ToDefaultEntry());
    }

    /// <param name="gained">Trophies; none where there are none to win.</param>
    public void Show(IMatchSide side, int? gained = null)
    {
        (hooks.Node.Parent!.Active, rodButton.Node.Active) = (false, false);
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
