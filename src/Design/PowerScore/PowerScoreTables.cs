using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Protocol.PowerScoreBonusSettingsProto;

namespace Tarnhook.Design.PowerScore;

/// <summary>Writes what makes a player strong, and what his strength brings him.</summary>
sealed class PowerScoreTables : IContentPart
{
    const string Id = "power";

    /// <summary>From so many points on fish tire sooner by this share. Each step takes about twice as long as the one before.</summary>
    static readonly (int Score, double Share)[] damage =
    [
        (0, 0),
        (10_000, .01),
        (20_000, .02),
        (40_000, .03),
        (75_000, .04),
        (125_000, .05),
        (200_000, .06),
        (350_000, .08),
        (600_000, .1),
    ];

    /// <summary>Charged rods dream so many times as often.</summary>
    static readonly (int Score, double Share)[] dreams = [(0, 1), (30_000, 1.1), (100_000, 1.2), (300_000, 1.4)];

    /// <summary>Each catch begins with so much of the combo.</summary>
    static readonly (int Score, double Share)[] combo = [(0, 0), (60_000, .01), (175_000, .02), (500_000, .03)];

    public void Write(ContentDraft draft)
    {
        draft.Root.powerScoreGlobalSettings = new()
        {
            id = Id,
            enabled = true,
            showNotification = true,
            powerScoreSettingsId = Id,
            rankingTopSize = 50,
        };
        var settings = new PowerScoreSettingsProto
        {
            id = Id,
            // Lures are most of it: they are what everybody works on.
            experienceSettings = new()
            {
                enabled = true,
                pointWeight = .5,
                maxPoints = 450_000,
            },
            starMeterSettings = new()
            {
                enabled = true,
                pointWeight = 20,
                maxPoints = 20_000,
            },
            rodsSettings = new() { enabled = true, maxPoints = 30_000 },
            villageSettings = new() { enabled = true, maxPoints = 80_000 },
            licencesSettings = new()
            {
                enabled = true,
                pointWeight = 1,
                perkTypeWeights =
                {
                    new PowerScoreRarityWeightProto { rarity = RarityEnumProto.COMMON, weight = 150 },
                    new PowerScoreRarityWeightProto { rarity = RarityEnumProto.RARE, weight = 300 },
                    new PowerScoreRarityWeightProto { rarity = RarityEnumProto.EPIC, weight = 500 },
                    new PowerScoreRarityWeightProto { rarity = RarityEnumProto.MYTHICAL, weight = 800 },
                    new PowerScoreRarityWeightProto { rarity = RarityEnumProto.LEGENDARY, weight = 1200 },
                },
                maxPoints = 20_000,
            },
            skillTreesSettings = new()
            {
                enabled = true,
                pointWeight = 1,
                skillTokenValue = 60,
                maxPoints = 60_000,
            },
            // Records count where fish are rare and large; see the waters.
            fishRankSettings = new()
            {
                enabled = true,
                pointWeight = 1,
                maxPoints = 20_000,
                rankWeights = { Place(1, 500), Place(3, 350), Place(10, 200), Place(25, 80) },
                rarityWeights =
                {
                    new PowerScoreRarityWeightProto { rarity = RarityEnumProto.EPIC, weight = 1.5 },
                    new PowerScoreRarityWeightProto { rarity = RarityEnumProto.MYTHICAL, weight = 2 },
                    new PowerScoreRarityWeightProto { rarity = RarityEnumProto.LEGENDARY, weight = 3 },
                },
            },
            eloModifierSettings = new()
            {
                enabled = true,
                maxValue = 1.3,
                modifierFunction = new() { points = { At(0, 1), At(1_000, 1.15), At(3_000, 1.3) } },
            },
            // The higher the water, the better company one is in.
            clanLeaguesSettings = new()
            {
                enabled = true,
                pointWeight = 1,
                maxPoints = 4_000,
            },
            bonusSettings =
            {
                Bonus("damage", PowerScoreBonusTypeProto.DAMAGE, "tension", damage),
                Bonus("dreams", PowerScoreBonusTypeProto.DREAM_FISHING_CHANCE, "star", dreams),
                Bonus("combo", PowerScoreBonusTypeProto.MAX_COMBO, "up", combo),
            },
        };
        foreach (var (place, league) in Enumerable.Reverse(Clans.ClanLeagueTables.Leagues).Index())
            settings.clanLeaguesSettings.leagueWeights.Add(
                new() { leagueId = league.Id, weight = 250 * Math.Pow(2, place) }
            );
        for (int level = 1; level <= 12; level++)
        {
            settings.rodsSettings.rodLevelWeights.Add(Weight(level, 60 * Math.Pow(level, 2)));
            settings.villageSettings.houseLevelWeights.Add(Weight(level, 50 * Math.Pow(level, 2)));
            settings.villageSettings.researchFieldLevelWeights.Add(Weight(level, 40 * Math.Pow(level, 1.5)));
        }
        draft.Root.powerScoreSettingsTable.Add(settings);
    }

    static PowerScoreBonusSettingsProto Bonus(
        string id,
        PowerScoreBonusTypeProto type,
        string icon,
        (int Score, double Share)[] steps
    )
    {
        var bonus = new PowerScoreBonusSettingsProto
        {
            id = id,
            enabled = true,
            type = type,
            icon = ContentDraft.Asset("icons", icon),
            bonusFunction = new(),
        };
        bonus.bonusFunction.points.AddRange(steps.Select(step => At(step.Score, step.Share)));
        return bonus;
    }

    static PointProto At(double x, double y) => new() { x = x, y = y };

    static PowerScoreFishRankWeightProto Place(int last, double points) => new() { maxRank = last, weight = points };

    static PowerScoreLevelWeightProto Weight(int level, double points) => new() { level = level, weight = points };
}
