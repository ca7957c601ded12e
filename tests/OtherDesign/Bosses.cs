using Tarnhook.Protocol;

namespace Tarnhook.Tests;

/// <summary>The reef has bosses: one that comes with each fifth cast, one that only a helper calls, and one for those who wait.</summary>
sealed class Bosses : IDesignChange
{
    public const string Water = "reef",
        Sure = "boss.reefcrown",
        Called = "boss.palewidow",
        Patient = "boss.oldsaw";

    public void Change(GameModelProto design)
    {
        var reef = design.fisheryTable.Find(water => water.id == Water)!;
        foreach (var (id, casts) in new[] { (Called, 0u), (Sure, 5u), (Patient, 40u) })
        {
            var boss = ProtoMessage.Parse<FishProto>(design.fishTable.Find(fish => fish.id == "grouper")!.ToBytes());
            var hunted = design.bossHuntBossTable.Find(each => $"boss.{each.id}" == id)!;
            (boss.id, boss.rank, boss.isBoss, boss.maxWeight) = (id, "BOSS", true, hunted.maxWeight);
            (boss.iconAssetBundleEntry, boss.modelAssetBundleEntry) = (hunted.assets!.icon, hunted.assets.model);
            (boss.descriptionTranslationId, boss.infoTranslationId) = (id + ".entrance", id + ".story");
            boss.fishVariants.Clear();
            design.fishTable.Add(boss);
            var bites = new FisheryBossDataProto
            {
                bossId = id,
                guaranteedHook = casts,
                rewardId = "hunt.place.10",
            };
            if (id == Called)
            {
                bites.hookProbability = 1;
                bites.conditions.Add(new() { conditionType = Helper, condition = "chance.buff" });
            }
            reef.bossesData.Add(bites);
        }
    }

    const TargetConditionProto.TargetConditionEnumProto Helper = TargetConditionProto.TargetConditionEnumProto.BUFF_IDS;
}
