using Tarnhook.Protocol;
using static Tarnhook.Protocol.TargetConditionProto;

namespace Tarnhook.Tests;

/// <summary>
/// A mission leaves open where one fishes, the stars of the fishing pass have no limit, and a tier of guests of honour has
/// gold passes for nothing and more coins when it gets late.
/// </summary>
sealed class Passes : IDesignChange
{
    public const string Anywhere = "other.anywhere";
    public const int MoreCoins = 5;

    public void Change(GameModelProto design)
    {
        var pool = design.battlePassMissionsPoolTable.Find(each => each.id == "fish")!;
        pool.missions.Clear();
        pool.missions.Add(
            new()
            {
                id = Anywhere,
                limit = 2,
                description = "pass.mission.water",
                targetTemplate = new()
                {
                    conditionTemplates = { new() { conditionType = TargetConditionEnumProto.FISHERY_IDS } },
                },
            }
        );
        design.battlePassTable.Find(each => each.id == "stars")!.progression = new();
        var bonuses = design.vipTierTable[1].lifetimeRewards!;
        (bonuses.freeGoldPasses, bonuses.caughtFishCapScRewardIncrement) = (true, MoreCoins);
    }
}
