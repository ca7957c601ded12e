using Tarnhook.Protocol;

namespace Tarnhook.Tests;

/// <summary>Leagues pay for a victory, packs for hooks pile up, and a run of survival has a name and four fish.</summary>
sealed class OtherDuels : IDesignChange
{
    public const string Victory = "other.victory",
        Run = "royale.title";
    public const int Start = 20,
        Pearls = 7;

    public void Change(GameModelProto design)
    {
        design.packTable.Add(
            new()
            {
                id = Victory,
                packElements = { OtherRewards.Thing(PackElementTypeEnumProto.RESOURCE_PE, "HARD_CURRENCY", Pearls) },
            }
        );
        design.leagueTable.ForEach(league => league.winReward = Victory);
        var duels = design.duelSettings!;
        (duels.initialPoints, duels.numberOfWaitingBoosters, duels.duelMatchOnActiveFishery) = (Start, 3, false);
        var run = design.survivalSkirmishTable[0];
        (run.translationId, run.skirmish!.fishCount) = (Run, 4);
    }
}
