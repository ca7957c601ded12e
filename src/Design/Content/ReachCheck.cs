using Tarnhook.Protocol;

namespace Tarnhook.Design.Content;

/// <summary>Checks that everything can happen: that every draw has something to draw, and that every level and fishery can be reached.</summary>
static class ReachCheck
{
    public static void Check(GameModelProto content, Report report)
    {
        CheckDraws(content, report);
        CheckFisheries(content, report);
    }

    static void CheckDraws(GameModelProto content, Report report)
    {
        foreach (var fishery in content.fisheryTable)
        {
            var ranks = fishery.listOfFish.Select(id => content.fishTable.Find(f => f.id == id)?.rank).ToHashSet();
            if (fishery.probabilities.Sum(p => p.probability) <= 0)
                report.Error($"content.fisheryTable[{fishery.id}].probabilities", "no fish can bite");
            foreach (var chance in fishery.probabilities.Where(p => p.probability > 0))
                if (!ranks.Contains(chance.rarity.ToString()))
                    report.Error(
                        $"content.fisheryTable[{fishery.id}].probabilities",
                        $"no {chance.rarity} fish lives there"
                    );
        }
        foreach (var basket in content.rodPropertiesBasketTable)
            if (basket.properties.Sum(p => p.weight) <= 0)
                report.Error($"content.rodPropertiesBasketTable[{basket.id}]", "nothing to draw");
        foreach (var pack in content.packTable)
            if (pack.packElements.Count == 0)
                report.Error($"content.packTable[{pack.id}]", "an empty reward");
        foreach (var cards in content.boosterParamsTable)
        {
            if (cards.lureGroups.Count + cards.guaranteedLures.Count + cards.boosterElements.Count == 0)
                report.Error($"content.boosterParamsTable[{cards.id}]", "an empty pack");
            foreach (
                var thing in cards.boosterElements.Where(each =>
                    each.packElementType
                        is PackElementTypeEnumProto.ROD_PE
                            or PackElementTypeEnumProto.MAGIC_ITEM_PE
                            or PackElementTypeEnumProto.BOOSTER_PE
                )
            )
                report.Error($"content.boosterParamsTable[{cards.id}]", $"\"{thing.id}\" comes out of no pack");
        }
    }

    /// <summary>Experience comes from lures alone, so those of the fisheries before must be enough for the next one.</summary>
    static void CheckFisheries(GameModelProto content, Report report)
    {
        var steps = content.lureUpgradeTable.ToLookup(u => u.id);
        var experience = 0L;
        foreach (var fishery in content.fisheryTable.OrderBy(f => f.order))
        {
            var level = fishery.minimalLevel?.level ?? 0;
            if (content.levelTable.TrueForAll(l => l.order < level) || ExperienceTo(level, content) > experience)
                report.Error(
                    $"content.fisheryTable[{fishery.id}].minimalLevel",
                    $"level {level} cannot be reached by then"
                );
            experience += content
                .lureTable.Where(l => l.fisheryId == fishery.id)
                .SelectMany(l => l.listOfUpgrades)
                .Sum(id => (long)(steps[id].FirstOrDefault()?.fuseExpReward ?? 0));
        }

        // A reward that nobody can win is a promise broken.
        foreach (var level in content.levelTable.Where(l => l.rewardIdSpecified))
            if (ExperienceTo(level.order, content) > experience)
                report.Error($"content.levelTable[{level.id}]", "all lures together do not lead there");
    }

    static long ExperienceTo(int level, GameModelProto content) =>
        content.levelTable.Where(l => l.order <= level).Sum(l => (long)l.expNeeded);
}
