using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;

namespace Tarnhook.Features.Guests;

/// <summary>What a fish counts on the ladder: one of a poorer water brings more there than its own points.</summary>
[FightPanel(FightPlace.Above, FightStage.Outcome)]
sealed class BonanzaCatchPanel : CatchNewsPanel
{
    protected override CatchNews? ModelOf(MinigameModel fight) =>
        fight is { IsCaught: true, Contest: BonanzaRoundModel round, MainFish.Fish: { } species }
        && round.Fishes.FindLast(card => card.FishId == species.Id) is { FishingScore: > 0 and var points }
            ? new(
                Plank.Hang(null, "bonanza"),
                // Those stand beside it, and may be fewer.
                MathF.Round(fight.MainFish.BasePoints + fight.MainFish.BonusComboPoints)
                    is var own
                && own != points
                    ? Phrasel.GetPhrasel("bonanza.worth", $"{own:N0}")
                    : Phrasel.GetPhrasel("bonanza.title"),
                Phrasel.GetPhrasel("events.won", $"{points:N0}"),
                round.GetPointsToNextTreshold() is > 0 and var missing
                    ? Phrasel.GetPhrasel("bonanza_treshold_points_needed", $"{missing:N0}")
                    : ""
            )
            : null;
}
