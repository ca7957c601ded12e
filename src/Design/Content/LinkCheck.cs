using Tarnhook.Protocol;

namespace Tarnhook.Design.Content;

/// <summary>Checks that every id that a row names exists where it will be looked up.</summary>
static class LinkCheck
{
    public static void Check(GameModelProto content, Report report)
    {
        var fish = Ids(content.fishTable, r => r.id);
        var fisheries = Ids(content.fisheryTable, r => r.id);
        var lures = Ids(content.lureTable, r => r.id);
        var upgrades = Ids(content.lureUpgradeTable, r => r.id);
        var packs = Ids(content.packTable, r => r.id);
        var gears = Ids(content.extendedGearTable, r => r.id);
        var places = Ids(content.extendedGearUpgradeTable, r => r.id);
        var perks = Ids(content.extendedGearPerkTable, r => r.id);
        var draws = Ids(content.extendedGearShuffleTable, r => r.id);
        var baskets = Ids(content.rodPropertiesBasketTable, r => r.id);
        var properties = Ids(content.rodPropertyTable, r => r.id);
        var icons = Ids(content.rodModificatorIconTable, r => r.id);
        var redraws = Ids(content.propertyRedrawPriceTable, r => r.id);
        var charts = Ids(content.fishAggressionTable, r => r.id);
        var meters = Ids(content.starMeterTable, r => r.id);
        var sizes = Ids(content.fishSizeCategoriesTable, r => r.id);
        var sizeRewards = Ids(content.starMeterSizeRewardsTable, r => r.id);
        var variants = Ids(content.fishVariantsDrawingConfigurationsTable, r => r.id);
        var boosterParams = Ids(content.boosterParamsTable, r => r.id);
        var rarities = Ids(content.fishRaritiesTable, r => r.id);
        var fields = Ids(content.researchFieldTable, r => r.id);

        foreach (var row in content.fisheryTable)
        {
            Link("fisheryTable", row.id, fish, [.. row.listOfFish]);
            Link("fisheryTable", row.id, lures, row.defaultLure);
            Link("fisheryTable", row.id, gears, row.eqId);
            Link("fisheryTable", row.id, meters, row.starMeterId);
            Link("fisheryTable", row.id, packs, row.unlockReward);
            Link("fisheryTable", row.id, sizeRewards, [.. row.starMeterForcedFishRewards.Select(r => r.sizeRewardsId)]);
        }
        foreach (var row in content.fishTable)
        {
            Link("fishTable", row.id, charts, row.agressionId);
            Link("fishTable", row.id, rarities, row.rank);
        }
        foreach (var row in content.lureTable)
        {
            if (row.fishId != "fishery.lure")
                Link("lureTable", row.id, fish, row.fishId);
            Link("lureTable", row.id, fisheries, row.fisheryId);
            Link("lureTable", row.id, upgrades, [.. row.listOfUpgrades]);
            Link("lureTable", row.id, rarities, row.rank);
        }
        foreach (var row in content.starMeterSizeRewardsTable)
            Link("starMeterSizeRewardsTable", row.id, sizes, [.. row.rewards.Select(r => r.sizeId)]);
        foreach (var row in content.extendedGearTable)
        {
            Link(
                "extendedGearTable",
                row.id,
                places,
                [.. row.upgrades.Select(u => u.upgradeId), .. row.premiumUpgrades]
            );
            Link("extendedGearTable", row.id, perks, [.. row.perksShuffle?.perks ?? []]);
            Link("extendedGearTable", row.id, draws, [.. row.perksShuffle?.shuffles ?? []]);
        }
        foreach (var row in content.extendedGearUpgradeTable)
            Link("extendedGearUpgradeTable", row.id, perks, [.. row.perk]);
        foreach (var row in content.rodTable)
        {
            Link("rodTable", row.id, fisheries, row.fishery);
            Link("rodTable", row.id, gears, row.extendedGearId);
            Link("rodTable", row.id, baskets, [.. row.levels.Select(l => l.propertyBasket)]);
        }
        foreach (var row in content.rodPropertiesBasketTable)
            Link("rodPropertiesBasketTable", row.id, properties, [.. row.properties.Select(p => p.element)]);
        foreach (var row in content.rodPropertyTable)
        {
            Link("rodPropertyTable", row.id, icons, row.rodModificator!.modificatorType.ToString());
            Link("rodPropertyTable", row.id, redraws, row.id);
        }
        foreach (var row in content.levelTable.Where(r => r.rewardIdSpecified))
            Link("levelTable", row.id, packs, row.rewardId);
        foreach (var row in content.baitsTable)
            Link("baitsTable", row.id, variants, row.fishVariantDrawingConfigurationId);
        foreach (var row in content.boosterTable)
            Link("boosterTable", row.id, boosterParams, row.paramsPack!.defaultParamsId);
        foreach (var row in content.freeRewardTable)
            Link("freeRewardTable", row.id, packs, row.reward);
        foreach (var row in content.startingPlayerTable)
            Link("startingPlayerTable", row.id, lures, [row.equipedLure, .. row.lures.Select(l => l.id)]);
        foreach (var row in content.researchFieldTable)
            Link("researchFieldTable", row.id, fields, [.. row.parentIds]);
        Link("settings", "", fisheries, content.settings!.initialFisheryId);

        void Link(string table, string row, HashSet<string> known, params string[] ids)
        {
            foreach (var id in ids.Where(id => !known.Contains(id)))
                report.Error($"content.{table}[{row}]", $"names \"{id}\", which does not exist");
        }
    }

    static HashSet<string> Ids<T>(List<T> table, Func<T, string> id) => [.. table.Select(id)];
}
