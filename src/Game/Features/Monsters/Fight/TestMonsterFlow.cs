using Tarnhook.Fishing.Fight;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Monsters;

/// <summary>A fight to tune: with a monster and a rod that somebody has chosen, and the server hears nothing of it.</summary>
sealed class TestMonsterFlow(Game game, MonstersMinigameModel hunt, string monsterId, MonsterRod rod)
    : MonsterMinigameFlow(game, hunt)
{
    protected override Task<MonsterRod> Start()
    {
        Hunt.Update(new MonsterStartFishingReply { monsterId = monsterId });
        return Task.FromResult(rod);
    }

    protected override Task Finish(MonsterStats stats)
    {
        var total = Math.Max(1, stats.Duration);
        Log.Info(
            $"{monsterId}: {(stats.LineBreak ? "lost" : "landed")} after {stats.Duration / 1000f:0.0} s, "
                + $"{stats.TotalDamage:0} strength taken, {100 * stats.TimeInPerfect / total} % of the time in the perfect zone",
            "Reporter"
        );
        return Task.CompletedTask;
    }

    /// <summary>Back to where it was begun, and to its water; the log has told how it went.</summary>
    public override void OnMinigameFinished()
    {
        Game.FishingManager.OutcomeWindowClosed();
        Game.GameStateMachine.BackToMainscreen();
    }
}
