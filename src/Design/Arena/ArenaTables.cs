using Tarnhook.Design.Content;
using Tarnhook.Design.FirstSteps;
using Tarnhook.Protocol;
using Tarnhook.Rules.Clans;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Design.Arena;

/// <summary>An arena, its five rivals below the surface, and the rod that all fish with there.</summary>
sealed class ArenaTables : IContentPart
{
    const string Near = "arena.ocean",
        Far = "arena.reef",
        Fish = "arena.fish",
        Rod = "tidebreaker";

    /// <param name="Hp">
    /// Whoever only keeps the line whole takes 940 in the time that there is. Who reads the fish lands nearly all with the
    /// first rod but the last one; a grown rod saves him a cast in ten, and others more. What gets away keeps its wounds.
    /// </param>
    /// <param name="Amount">For the whole clan; -1 for one that never runs out.</param>
    /// <param name="Near">How often it bites at the first spot.</param>
    /// <param name="Far">The same at the second one.</param>
    sealed record Rival(
        string Species,
        string Name,
        string Picture,
        string Rarity,
        int Hp,
        int Amount,
        int Near,
        int Far,
        int From,
        int To,
        string? Lock = null
    );

    static readonly Rival[] rivals =
    [
        new("mahi", "Green Flash", "green-flash", "common", 650, -1, 40, 10, 20, 30),
        new("wahoo", "Old Stripes", "old-stripes", "common", 1000, 60, 30, 25, 25, 40),
        new("sailfish", "Blue Sail", "blue-sail", "rare", 1400, 34, 18, 30, 60, 80),
        new("swordfish", "The Fencer", "the-fencer", "rare", 1800, 20, 10, 20, 70, 100, "arena.lock.rare"),
        new("marlin", "The Admiral", "the-admiral", "epic", 2800, 8, 5, 15, 180, 240, "arena.lock.epic"),
    ];

    /// <summary>What half a purse is at the levels from which on each arena is fished.</summary>
    static readonly int[] halfPurses = [700, 1000, 1400, 1750];

    const int Levels = 10;

    /// <summary>Purses for the next level. All nine cost what the casts of an evening do.</summary>
    static readonly double[] upgrades = [.25, .25, .25, .5, .5, .5, 1, 1, 1];

    /// <summary>So many bonuses are drawn for the higher price.</summary>
    const int ManyBonuses = 8;

    static readonly (ArenaGearBonusProto.GearBonusTypeProto Type, double Step)[] bonuses =
    [
        (ArenaGearBonusProto.GearBonusTypeProto.DPS, .08),
        (ArenaGearBonusProto.GearBonusTypeProto.CRIT_DMG, .1),
        (ArenaGearBonusProto.GearBonusTypeProto.TIME_TO_CATCH, .05),
    ];

    const int LevelsOfBonus = 3;

    public void Write(ContentDraft draft)
    {
        Settings(draft.Root);
        Water(draft.Root, Near, "fishery-ocean", "ocean");
        Water(draft.Root, Far, "fishery-reef", "reef");
        Rarity(draft, "common", "Common", "Against common", "#C9EAF2");
        Rarity(draft, "rare", "Rare", "Against rare", "#5FD4F6");
        Rarity(draft, "epic", "Champion", "Against the strongest", "#FFC23C");
        Rivals(draft);
        Locks(draft);
        Looks(draft);
        Help(draft);
        foreach (var (type, step) in bonuses)
        foreach (var rarity in draft.Root.arenaFishRarityTable)
        {
            var bonus = new ArenaGearBonusProto
            {
                id = $"arena.{type}.{rarity.id}".ToLowerInvariant(),
                type = type,
                fishRarityId = rarity.id,
            };
            bonus.levelBonuses.AddRange(Enumerable.Range(1, LevelsOfBonus).Select(level => level * step));
            draft.Root.arenaGearBonusTable.Add(bonus);
        }
        foreach (var (index, half) in halfPurses.Index())
            Arena(draft.Root, index + 1, half);
        draft.Pack(ArenaPrize.Won, RewardPearls(4), Reward(BOOSTER_PE, "pack.chest", 1));
        draft.Pack(ArenaPrize.Lost, RewardPearls(4), Reward(BOOSTER_PE, "pack.big", 1));
    }

    static void Settings(GameModelProto root)
    {
        var settings = root.arenaGlobalSettings!;
        settings.enabled = true;
        settings.critChargeLoadDuration = 1.6f;
        settings.sonarSelectFishTimeLimit = 20;
        settings.sonarCooldownMs = 1500;
        settings.liveAvatarPresentDuration = 12;
        settings.timeInSecToArenaEndNotification = 300;
        settings.mainscreenIcon = Asset("icons", "trophy");
        settings.pointsLargeIcon = Asset("icons", "trophy");
        settings.dashboardBackground = Asset("fishery-ocean", "card");
        settings.clanEventGoalBackground = Asset("arena", "stand");
        settings.dpsPerkIcon = Asset("icons", "damage");
        settings.criticalPerkIcon = Asset("icons", "strike");
        settings.maxCriticalPerkIcon = Asset("icons", "energy");
        settings.timePerkIcon = Asset("icons", "timer");
        settings.sonarPerkIcon = Asset("icons", "sonar");
        settings.defaultAssets = new() { fisheryAssetsId = Near };
        settings.globalIds = new()
        {
            tutorialWindowPhraselId = "arena_feature",
            timerPrefixApproachingPhraselId = "arena.timer.approaching",
            timerPrefixInProgressPhraselId = "arena.timer.active",
            timerPrefixFinishedPhraselId = "arena.timer.finished",
            durationPrefixPhraselId = "arena_duration",
            rodLevelPhraselId = "arena.rod.level",
            rodMaxLevelPhraselId = "arena.rod.highest",
            rodEmptyBonusTooltipPhraselId = "arena.rod.empty",
            rodConfirmResetTitlePhraselId = "arena.rod.reset",
            rodConfirmResetDescriptionPhraselId = "arena.rod.reset.about",
            rodTitleTooltipPhraselId = "arena.rod.hint",
            rodFishSuffixPhraselId = "arena.rod.fish",
        };
        settings.perkPhrasels = new()
        {
            dpsPhraselId = "arena.rod.damage",
            criticalPhraselId = "arena.strike",
            timeToCatchPhraselId = "arena.rod.time",
            maxCritPhraselId = "arena.rod.multiplier",
            sonarPhraselId = "arena.rod.sonar",
        };
    }

    static void Water(GameModelProto root, string id, string pictures, string sound) =>
        root.fisheryAssetTable.Add(
            new()
            {
                id = id,
                model = Asset(pictures, "light"),
                smallIcon = Asset(pictures, "card"),
                largeIcon = Asset(pictures, "card"),
                ambient = new()
                {
                    clip = Asset("ambience", sound),
                    volume = 1,
                    pitch = 1,
                },
            }
        );

    static void Rarity(ContentDraft draft, string id, string name, string several, string colour) =>
        draft.Root.arenaFishRarityTable.Add(
            new()
            {
                id = id,
                namePhraselId = draft.Text($"arena.rarity.{id}", name),
                pluralNamePhraselId = draft.Text($"arena.rarity.{id}.several", several),
                color = colour,
                frameAnimationType =
                    id == "epic"
                        ? ArenaFishRarityProto.ArenaFishFrameAnimationTypeProto.GOLD_ANIMATION
                        : ArenaFishRarityProto.ArenaFishFrameAnimationTypeProto.NONE,
            }
        );

    static void Rivals(ContentDraft draft)
    {
        var setup = new ArenaFishSetupProto { id = Fish };
        foreach (var each in rivals)
        {
            string id = "arena." + each.Species;
            draft.Root.arenaFishModelTable.Add(
                new()
                {
                    id = id,
                    name = draft.Text(id, each.Name),
                    rarity = each.Rarity,
                    assets = new() { smallIcon = Asset("fish", each.Picture), model = Asset("fish", each.Picture) },
                }
            );
            setup.fishes.Add(
                new()
                {
                    fishId = id,
                    hp = each.Hp,
                    totalAmount = each.Amount,
                    aggressionId = "pull." + each.Species,
                    pointsMin = each.From,
                    pointsMax = each.To,
                    lockId = each.Lock,
                }
            );
        }
        draft.Root.arenaFishSetupTable.Add(setup);
    }

    static void Locks(ContentDraft draft)
    {
        Lock("rare", Caught(10));
        Lock(
            "epic",
            Caught(25),
            new()
            {
                requiredPoints = 1,
                target = new() { type = TargetProto.TargetTypeEnumProto.DUEL_FINISHED },
                translationId = "arena.goal.duel",
                shortcut = new() { type = "DUEL" },
            }
        );

        static ArenaFishLockRequirementProto Caught(int fish) =>
            new()
            {
                requiredPoints = fish,
                target = new() { type = TargetProto.TargetTypeEnumProto.FISH_CAUGHT },
                translationId = "arena.goal.fish",
                shortcut = new() { type = "MAINSCREEN" },
            };

        void Lock(string id, params ArenaFishLockRequirementProto[] goals)
        {
            var locked = new ArenaFishLockProto { id = "arena.lock." + id };
            locked.requirements.AddRange(goals);
            draft.Root.arenaFishLocksTable.Add(locked);
        }
    }

    /// <summary>The rod looks better with every second level.</summary>
    static void Looks(ContentDraft draft)
    {
        for (int look = 1; look <= (Levels + 1) / 2; look++)
        {
            string id = $"{Rod}-{look}";
            draft.Root.rodAssetsTable.Add(
                new()
                {
                    id = id,
                    iconTemplate = Asset("rods", id),
                    modelTemplate = Asset("rods", id),
                    modelShortTemplate = Asset("rods", id),
                    lineTemplate = Asset("rods", "line-7"),
                }
            );
            draft.Root.arenaRodDetailsTable.Add(
                new()
                {
                    id = id,
                    title = "arena.rod.title",
                    description = "arena.rod.about",
                    rodDashboardImage = Asset("rods", id),
                    rodBackgroundPattern = Asset("ui", "shine"),
                }
            );
        }
    }

    static void Arena(GameModelProto root, int number, int half)
    {
        var rod = new ArenaGearProto
        {
            id = $"{Rod}.{number}",
            rodAssetsId = Rod,
            rodDetailsId = Rod,
        };
        for (int level = 1; level <= Levels; level++)
            rod.levels.Add(Level(level));
        root.arenaGearTable.Add(rod);
        var arena = new ArenaProto
        {
            id = $"arena.{number}",
            enabled = true,
            fishSetupId = Fish,
            gearId = rod.id,
            rankingType = ArenaProto.RankingScoringTypeProto.TOTAL_POINTS_GAINED,
            phrasels = new() { rodDashboardTitlePhrasel = "arena.rod.title" },
        };
        arena.fishingSpots.Add(Spot("near", Near, .5, rival => rival.Near));
        arena.fishingSpots.Add(Spot("far", Far, 1, rival => rival.Far));
        root.arenaTable.Add(arena);

        SinglePriceModelProto Purses(double amount) => Coins((int)(amount * 2 * half));

        ArenaFishingSpotProto Spot(string id, string water, double price, Func<Rival, int> often)
        {
            var spot = new ArenaFishingSpotProto
            {
                id = $"arena.spot.{id}",
                fishingPrice = Purses(price),
                sonarUsePrice = new() { prices = { Purses(.25) } },
                assets = new() { fisheryAssetsId = water },
            };
            spot.availableFish.AddRange(
                rivals.Select(rival => new ArenaFishingSpotFishProto
                {
                    fishId = "arena." + rival.Species,
                    drawWeight = often(rival),
                })
            );
            return spot;
        }

        ArenaGearLevelProto Level(int level)
        {
            double grown = (level - 1.0) / (Levels - 1);
            var step = new ArenaGearLevelProto
            {
                castDmg = 40 + 4 * (level - 1),
                dps = 20 + level - 1,
                critStrikeDmg = 100 + 4 * (level - 1),
                critCharges =
                {
                    new ArenaCritStrikeChargeLevelProto { dmgMultiplier = Math.Round(1.5 + grown / 2, 2) },
                },
                timeToCatchFish = Math.Round(45 + 5 * grown, 1),
                sonarFishCapacity = 2 + (level - 1) / 3,
                resetPrice = Purses(.5),
                bonusRedrawPrice = Purses(.25),
                bonusMultiRedrawPrice = Purses(1),
                multiRedrawBonusAmount = ManyBonuses,
            };
            if (level < Levels)
                step.upgradePrice = Purses(upgrades[level - 1]);
            step.bonusesToDraw.AddRange(
                root.arenaGearBonusTable.Select(bonus => new ArenaGearBonusDrawWeightProto
                {
                    gearBonusId = bonus.id,
                    drawWeight = 1,
                })
            );
            return step;
        }
    }

    static void Help(ContentDraft draft)
    {
        draft.Number("arena.prize", ArenaPrize.Points);
        draft.Root.featureTutorialWindowTable.Add(
            new()
            {
                id = "arena_feature",
                titleTranslationId = "arena_feature",
                tabs =
                {
                    HelpTables.Page("arena.help.clans", "arena-clans"),
                    HelpTables.Page("arena.help.fight", "arena-rivals"),
                    HelpTables.Page("arena.help.rod", "arena-rod"),
                },
            }
        );
    }
}
