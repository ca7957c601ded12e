using Tarnhook.Features.Events;
using Tarnhook.Features.PowerScore;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fight;

/// <summary>
/// A catch has made the player stronger, and by what. Who casts again and again need not go ashore to hear of it.
/// </summary>
[FightPanel(FightPlace.Above, FightStage.Outcome)]
sealed class PowerCatchPanel : CatchNewsPanel
{
    protected override CatchNews? ModelOf(MinigameModel fight) =>
        fight is { IsCaught: true, Contest: null }
        && Game.PowerScoreManager.TakePendingPoints() is { Points: > 0 } change
            ? new(
                LoadEntry.CreateFromResource("icons/energy"),
                Phrasel.GetPhrasel("powerscore_power_name"),
                PowerScoreUtils.FormatPointsWithSign(change.Points, PowerScoreFormat.SCORE, shorten: false),
                Phrasel.GetPhrasel(
                    change.Factor switch
                    {
                        PowerScoreFactor.STARS => "power.byStars",
                        PowerScoreFactor.FISH_RANK => "power.byRecords",
                        _ => change.TitleId,
                    }
                )
            )
            : null;
}
