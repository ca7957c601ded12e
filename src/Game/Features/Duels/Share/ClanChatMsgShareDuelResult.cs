using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>A finished duel on a card: the two, their fish, and who has won.</summary>
public sealed class ClanChatMsgShareDuelResult : Component
{
    public required DuelPlayerSlotElement playerElement;
    public required DuelPlayerSlotElement opponentElement;
    public required IReadOnlyList<DuelSummaryFishElement> fish;
    public required PhraselText result;
    public required PanelFace ring;

    public static ClanChatMsgShareDuelResult Build(INode ui, At at)
    {
        const int Fish = 2;
        const float Row = 82;
        var card = ui.Panel(at, Skin.Panel with { Nets = false, Shadow = 4 });
        var ring = card.Panel(Top(42).Wide(260).Up(8), Skin.Small);
        var rows = new DuelSummaryFishElement[Fish];
        for (int i = 0; i < Fish; i++)
            rows[i] = DuelSummaryFishElement.Build(card, Spot(.5f, 1, 430, Row - 6).Up(-46 - i * Row), isNamed: false);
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
        foreach (var (index, row) in fish.Index())
        {
            row.Node.Active = index < duel.Fish!.Count;
            if (row.Node.Active)
                row.Show(duel, index);
        }
    }
}

/// <summary>One side of a finished duel, on a card.</summary>
public sealed class DuelPlayerSlotElement : Component
{
    public required LoadableImage face;
    public required Label playerName;
    public required Label scoreText;

    public static DuelPlayerSlotElement Build(INode ui, bool isPlayer)
    {
        var side = ui.Child(Spot(isPlayer ? 0 : 1, .5f, 270, 210).Along(isPlayer ? 8 : -8), "Side");
        return side.Add(
            new DuelPlayerSlotElement
            {
                face = side.Image(Top(96).Wide(96).Up(-12)),
                playerName = side.Text(Top(36).Up(-112), Skin.Text.Value.Sized(27)),
                scoreText = side.Text(Top(52).Up(-148), Skin.Text.Heading),
            }
        );
    }

    public void Setup(DuelModel duel, DuelPlayerModel side)
    {
        face.Setup(side.Profile.Avatar);
        playerName.Text = Label.Escape(side.Profile.Name);
        scoreText.Text = DuelSideElement.Figures(side.SumOfPoint);
        scoreText.Tint = side.Status == DuelWinningStatus.PLAYER_WINNING ? Skin.Sun : Colour.White;
    }
}
