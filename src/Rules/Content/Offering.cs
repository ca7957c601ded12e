using Tarnhook.Protocol;

namespace Tarnhook.Rules.Content;

/// <summary>What of the game a design has, and has on. Nobody meets anything else.</summary>
public static class Offering
{
    static readonly Dictionary<string, Func<GameModelProto, bool>> all = new()
    {
        ["hunt"] = design =>
            design.bossHuntSettings is { enabled: true } && design.bossHuntTable.Exists(each => each.enabled),
        ["flash"] = design => design.HasEvent("flash"),
        ["trip"] = design =>
            design.fishingTripSettings is not { enabledSpecified: true, enabled: false }
            && design.fishingTripTable.Exists(each => each.enabled),
        ["derby"] = design => design.HasEvent("derby"),
        ["championship"] = design => design.championshipRewardsTable.Count > 0,
        ["monsters"] = design =>
            design.monsterSettings is { enabled: true }
            && design.monsterSpotTable.Exists(each => each.enabled)
            && design.monsterTable.Count > 0,
        ["arena"] = design =>
            design.arenaGlobalSettings is { enabled: true } && design.arenaTable.Exists(each => each.enabled),
        ["cup"] = design =>
            design.cupSettings is { enabled: true }
            && design.cupTable.Count > 0
            && design.clanEvents.Exists(each => each.id == "match.cup"),
        ["wheel"] = design => design.fortuneWheelTable.Exists(design.Has),
        ["slots"] = design =>
            design.slotMachineSettings is not { enabledSpecified: true, enabled: false }
            && design.slotMachinesTable.Exists(each => each.enabled),
        ["bonanza"] = design => design.bonanzaEventTable.Exists(each => each.enabled),
        ["bingo"] = design =>
            design.bingoSettings is { enabled: true } && design.bingoTable.Exists(each => each.enabled),
        ["royale"] = design => design.battleRoyaleTable.Count > 0,
        ["survival"] = design => design.survivalSkirmishTable.Count > 0,
        ["happy-hours"] = design => design.Has("golden-hours") || design.Has("buff-meter"),
        ["golden-hours"] = design =>
            design.happyHourSettings is not { enabledSpecified: true, enabled: false }
            && design.happyHourTable.Exists(each => each.enabled),
        ["buff-meter"] = design =>
            design.buffMeterSettings is { enabled: true } && design.buffMeterTable.Exists(each => each.enabled),
        ["little-shop"] = design => design.standaloneShopTable.Exists(each => each.enabled),
        ["challenge"] = design => design.challengeRewardsTable.Count > 0,
        ["season"] = design => design.seasonsTable.Count > 0,
        ["pass"] = design =>
            design.battlePassSettings is not { enabled: false } && design.battlePassTable.Exists(each => each.enabled),
        ["match"] = design =>
            design.clanEvents.Count > 0
            && design.clanSeasonTable.Count > 0
            && design.clanSeasonLeaguesConfigurationTable.Count > 0,
        ["league"] = design => design.clanSeasonLeaguesSettings is { enabled: true } && design.Has("match"),
        ["offer"] = design => design.offerPackTable.Exists(each => each.enabled),
        ["chain"] = design => design.chainOfferTable.Exists(each => each.enabled),
        ["achievements"] = design => design.achievementTable.Count > 0,
        ["shop"] = design => design.shopCategoryTable.Count > 0,
        ["village"] = design => design.villageSettings is { enabled: true } && design.houseTable.Count > 0,
        ["vip"] = design => design.vipTierTable.Count > 0,
        ["boats"] = design =>
            design
                is { boatGlobalSettings.enabled: true, fisheryPowerGlobalSettings.enabled: true, boatTable.Count: > 0 },
        ["skills"] = design => design.skillTreeTable.Exists(each => each.enabled),
        ["power"] = design =>
            design.powerScoreGlobalSettings is { enabled: true } && design.powerScoreSettingsTable.Count > 0,
    };

    public static IReadOnlyCollection<string> Features => all.Keys;

    extension(GameModelProto design)
    {
        /// <summary>Also true for what no design can do without.</summary>
        public bool Has(string feature) => !all.TryGetValue(feature, out var isThere) || isThere(design);

        /// <summary>False for a chain of wheels of which all visits are off.</summary>
        public bool Has(FortuneWheelProto chain) =>
            design.fortuneWheelScheduleTable.FindAll(visit => visit.chain == chain.id) is not { Count: > 0 } visits
            || visits.Exists(visit => visit.enabled);

        bool HasEvent(string id) =>
            design.reventTable.Find(each => each.id == id)?.@event is { enabled: true, baskets.Count: > 0 };
    }
}
