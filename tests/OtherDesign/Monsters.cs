using Tarnhook.Protocol;

namespace Tarnhook.Tests;

/// <summary>The monsters of one water have five stars, and rods to suit them; the legend waits for fish.</summary>
sealed class Monsters : IDesignChange
{
    public const string Water = "ocean",
        Legend = "the-isle";

    public void Change(GameModelProto design)
    {
        foreach (var monster in design.monsterTable.FindAll(each => each.fisheryId == Water))
        {
            var points = ProtoMessage.Parse<MonsterPointsDistributionProto>(
                design.monsterPointsDistributionTable.Find(each => each.id == monster.pointsDistributionId)!.ToBytes()
            );
            (points.id, monster.pointsDistributionId) = (points.id + ".five", points.id + ".five");
            var (least, most) = (points.addend, points.addend + (int)points.multiplier);
            points.pointsToStars.Clear();
            for (int stars = 1; stars <= 5; stars++)
                points.pointsToStars.Add(
                    new() { stars = stars, pointsThreshold = least + (most - least) * (stars - 1) / 5 }
                );
            design.monsterPointsDistributionTable.Add(points);
        }
        design.monsterTable.Find(each => each.id == Legend)!.locks[0].target = new()
        {
            type = TargetProto.TargetTypeEnumProto.FISH_CAUGHT,
            conditions =
            {
                new TargetConditionProto
                {
                    conditionType = TargetConditionProto.TargetConditionEnumProto.FISHERY_IDS,
                    condition = Water,
                },
            },
        };
        foreach (var damages in design.monsterSpotTable.Find(each => each.id == Water)!.rarityRodDamages)
        {
            var usual = damages.constDamages!;
            damages.constDamages = null;
            foreach (var (level, more) in new[] { (1, 0), (3, 5) })
            {
                var rod = new MonsterRodDamageProto
                {
                    rodLevel = level,
                    dps = usual.dps + more,
                    critStrikeDmg = usual.critStrikeDmg,
                };
                rod.critCharges.AddRange(usual.critCharges);
                damages.rodDamages.Add(rod);
            }
        }
    }
}
