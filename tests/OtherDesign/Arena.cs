using Tarnhook.Protocol;

namespace Tarnhook.Tests;

/// <summary>The first arena goes by damage, and its fish come, heal and pull each in their own way.</summary>
sealed class OtherArena : IDesignChange
{
    public const string Rod = "tidebreaker-3";
    public const int FirstLevel = 1234,
        Healing = 2;

    /// <summary>It comes with its shoal, after two hours and another fish.</summary>
    public const string Late = "arena.sailfish",
        First = "arena.wahoo",
        Lazy = "arena.mahi";

    public void Change(GameModelProto design)
    {
        var arena = design.arenaTable[0];
        arena.rankingType = ArenaProto.RankingScoringTypeProto.TOTAL_DAMAGE_DEALT;
        var rod = design.arenaGearTable.Find(each => each.id == arena.gearId)!;
        (rod.rodAssetsId, rod.rodDetailsId) = (Rod, Rod);
        rod.baseLevelUpgradePrice = new() { resource = "SOFT_CURRENCY", price = FirstLevel };

        var fish = ProtoMessage.Parse<ArenaFishSetupProto>(design.arenaFishSetupTable[0].ToBytes());
        fish.id = arena.fishSetupId = "arena.fish.other";
        fish.fishStocks.Add(
            new()
            {
                id = "late",
                fishIds = { Late },
                requiredCatches =
                {
                    new ArenaFishCatchProto { fishId = First, amount = 1 },
                },
                startOffset = new() { timestamp = "2h" },
            }
        );
        fish.fishes.Find(each => each.fishId == First)!.rejuvenateHpPerSecond = Healing;
        fish.fishes.Find(each => each.fishId == Lazy)!.smallAggressionChance = 1;
        design.arenaFishSetupTable.Add(fish);
    }
}
