using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>A finished duel on a card: the two, their fish, and who has won.</summary>
public sealed class ClanChatMsgShareDuelResult : Component
{
    /// <summary>Fish that have room below the result; a third one makes the rows smaller.</summary>
    const int Usual = 2,
        Most = 3;

    const float Row = 82,
        Apart = 6,
        Above = 46;

    public required DuelPlayerSlotElement playerElement;
    public required DuelPlayerSlotElement opponentElement;
    public required IReadOnlyList<DuelSummaryFishElement> fish;
    public required PhraselText result;
    public required PanelFace ring;

    public static ClanChatMsgShareDuelResult Build(INode ui, At at)
    {
        var card = ui.Panel(at, Skin.Panel with { Nets = false, Shadow = 4 });
        var ring = card.Panel(Top(42).Wide(260).Up(8), Skin.Small);
        var rows = new DuelSummaryFishElement[Most];
        for (int i = 0; i < Most; i++)
            rows[i] = DuelSummaryFishElement.Build(card, Spot(.5f, 1, 430, Row - Apart).Up(-Above), isNamed: false);
        return card.Node.Add(
            new ClanChatMsgShareDuelResult
            {
                playerElement = DuelPlayerSlotElement.Build(card, isPlayer: true),
                opponentElement = DuelPlayerSlotElement.Build(card, isPlayer: false),
                fish = rows,
                ring = ring,
                result = ring.Phrase(Fill.Inset(16, 0, 16, 2), Skin.Text.Value.Sized(28).Edged()),
            }
        );
    }

    public void Setup(DuelModel duel)
    {
        var (key, tone) = duel.DuelFinish.Result switch
        {
            DuelWinningStatus.PLAYER_WINNING => ("duel.won.told", Skin.Gold),
            DuelWinningStatus.OPPONENT_WINNING => ("duel.lost.told", Skin.Red),
            _ => ("duel.draw", Skin.Blue),
        };
        result.Setup(key);
        ring.Look = Skin.Small with { Top = tone.Light, Bottom = tone.Body };
        playerElement.Setup(duel, duel.Player);
        opponentElement.Setup(duel, duel.Opponent);
        var size = Math.Min(1, (float)Usual / duel.Fish!.Count);
        foreach (var (index, row) in fish.Index())
        {
            row.Node.Active = index < duel.Fish.Count;
            if (!row.Node.Active)
                continue;
            row.Node.Scale = new(size, size, 1);
            row.Node.AnchoredPosition = new(0, -Above - (index * Row + (Row - Apart) / 2) * size);
            row.Show(duel, index);
        }
    }
}

/// <summary>One side of a finished duel, on a card: a press on the face shows who it is, one on the rod what it can.</summary>
public sealed class DuelPlayerSlotElement : Component
{
    public required TkButton faceButton;
    public required LoadableImage face;
    public required TkButton rodButton;
    public required LoadableImage rodIcon;
    public required Label playerName;
    public required Label scoreText;

    DuelPlayerModel? side;

    public static DuelPlayerSlotElement Build(INode ui, bool isPlayer)
    {
        var root = ui.Child(Spot(isPlayer ? 0 : 1, .5f, 270, 210).Along(isPlayer ? 8 : -8), "Side");
        var person = root.Button(Top(96).Wide(96).Up(-12), Colour.White with { A = 0 });
        var rod = root.Tile(Top(60).Wide(60).Along(isPlayer ? -76 : 76).Up(-48), Skin.Tile with { Radius = 999 });
        var element = root.Add(
            new DuelPlayerSlotElement
            {
                faceButton = person,
                face = person.Image(Fill),
                rodButton = rod,
                rodIcon = rod.Image(Fill.Inset(7, 7, 7, 7)),
                playerName = root.Text(Top(36).Up(-112), Skin.Text.Value.Sized(27)),
                scoreText = root.Text(Top(52).Up(-148), Skin.Text.Heading),
            }
        );
        person.OnClick.AddListener(() => element.Tell("Event_PlayerCardOpened", side => side.Profile));
        rod.OnClick.AddListener(() => element.Tell(DuelsManager.RodTapped, side => side));
        return element;
    }

    /// <summary>Whoever answers knows the event by the type of what it tells.</summary>
    void Tell<T>(string eventType, Func<DuelPlayerModel, T> what)
    {
        if (side is not null)
            CanvasWindow.GetActiveEventSink()?.Invoke(eventType, what(side));
    }

    public void Setup(DuelModel duel, DuelPlayerModel side)
    {
        this.side = side;
        face.Setup(side.Profile.Avatar);
        // Nobody stands behind a simulated one.
        faceButton.Interactable = side.IsPlayer || !duel.DuelFinish.AgainstBot;
        rodButton.Node.Active = side.Rod is not null;
        rodIcon.Setup(side.Rod?.Icon?.ToDefaultEntry());
        playerName.Text = Label.Escape(side.Profile.Name);
        scoreText.Text = DuelSideElement.Figures(side.SumOfPoint);
        scoreText.Tint = side.Status == DuelWinningStatus.PLAYER_WINNING ? Skin.Sun : Colour.White;
    }
}
