/*
 * Fills the draft with the power of each water: what earns points, the steps that the points
 * reach, and the rewards for steps, for single factors and for places in the ranking. Write puts
 * down what all waters share, then adds what Settings builds for each one. Settings has to add the
 * levels before it calls AddPresents, which finds them by their place in the list. Most rewards
 * are packs made in the draft on the way, and the record keeps only their id. Boats, paints and
 * stickers come from BoatTables and are met here by the same ids.
 */
using Tarnhook.Design.Content;
using Tarnhook.Design.Fisheries;
using Tarnhook.Design.Gear;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Protocol.FisheryPowerFactorScore;
using static Tarnhook.Protocol.FisheryPowerLevelRewardProto.FisheryPowerRewardTypeProto;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Design.Boats;

/// <summary>
/// Writes how strong a player is in a water, what each step of that strength brings, and what is built of it onto his boat.
/// All of it comes from what he does there anyway: there is nothing to buy.
/// </summary>
sealed class PowerTables : IContentPart
{
    /// <summary>Points from which each of the ten steps is reached, the first one by everybody.</summary>
    static readonly int[] steps = [0, 450, 800, 1100, 1400, 1700, 2000, 2300, 2700, 3000];

    /// <summary>What each step above the first adds: heavier fish, a wider zone for the combo, baits that work more often.</summary>
    const double Weight = .005,
        Zone = .01,
        Bait = .02;

    /// <summary>For a level of a lure, by the rarity of its fish.</summary>
    static readonly int[] lurePoints = [10, 15, 20, 25, 30];
    /// <summary>
    /// Used twice, as weights in Settings and as numbers of the draft in Write, so that both change
    /// together.
    /// </summary>
    const int StarPoints = 5,
        RodPoints = 40,
        PerkPoints = 50,
        TokenPoints = 2;

    /// <summary>What the player works on, how much of it brings its sticker, and where it grows.</summary>
    static readonly (Factor Factor, string Name, int Points, string Sticker, string Icon)[] factors =
    [
        (Factor.LURES, "Lures", 800, "lure", "icons/lure"),
        (Factor.STARS, "Stars", 400, "star", "icons/star"),
        (Factor.RODS, "Rods", 160, "rod", "icons/rod"),
        (Factor.LICENCE, "Licence", 150, "book", "rewards/licence"),
        (Factor.SKILLS, "Skills", 60, "clover", "rewards/skill-token"),
    ];

    /// <summary>Of each season, by the last place that wins it.</summary>
    static readonly (int Last, string Pack)[] prizes = [(1, "pack.chest"), (3, "pack.big"), (10, "pack.small")];

    public void Write(ContentDraft draft)
    {
        draft.Root.fisheryPowerGlobalSettings = new() { enabled = true, mainscreenIcon = Asset("icons", "boat") };
        // The icon is written as folder and name, and the split takes it apart: "rewards/licence"
        // becomes Asset("rewards", "licence"). It needs the slash, or the second half would not be
        // there to take.
        foreach (var (factor, name, _, _, icon) in factors)
            draft.Root.fisheryPowerFactorSettingsTable.Add(
                new()
                {
                    factor = factor.ToString(),
                    namePhraselId = draft.Text($"boats.factor.{name.ToLowerInvariant()}", name),
                    background = Asset(icon.Split('/')[0], icon.Split('/')[1]),
                    hubTab = "info",
                    shortcut = Way(factor),
                }
            );
        draft.Number("boats.star", StarPoints);
        // Only the points of the first rarity, 10; the others go up to 30 and are found in the
        // settings alone.
        draft.Number("boats.lure", lurePoints[0]);
        draft.Number("boats.rod", RodPoints);
        draft.Number("boats.perk", PerkPoints);
        draft.Number("boats.token", TokenPoints);
        foreach (var water in World.All)
            draft.Root.fisheryPowerSettingsTable.Add(Settings(draft, water));
    }

    /// <summary>The water is put into it when it is pressed.</summary>
    static ShortcutProto Way(Factor factor) =>
        factor switch
        {
            Factor.LURES => new() { type = "CARD_ALBUM" },
            Factor.STARS => new() { type = "STARMETER" },
            Factor.RODS => Gear("RODS"),
            Factor.LICENCE => Gear("PERKS"),
            _ => Gear("SKILL_TREE"),
        };

    /// <summary>
    /// Rods, licence and skills open the same window, each on another panel.
    /// </summary>
    static ShortcutProto Gear(string panel) =>
        new()
        {
            type = "GEAR_WINDOW",
            parameters =
            {
                new ShortcutParameterProto { type = "GEAR_PANEL_TYPE", value = panel },
            },
        };

    /// <summary>
    /// Settings, fishery and boat share the water's id. The boat is the one that BoatTables writes
    /// under it.
    /// </summary>
    static FisheryPowerSettingsProto Settings(ContentDraft draft, FisheryDesign water)
    {
        var settings = new FisheryPowerSettingsProto
        {
            id = water.Id,
            fisheryId = water.Id,
            enabled = true,
            boatId = water.Id,
            boatHubScene = Asset($"fishery-{water.Id}", "card"),
            rankingTopSize = 30,
            luresSettings = new() { enabled = true, pointWeight = 1 },
            starMeterSettings = new() { enabled = true, pointWeight = StarPoints },
            rodsSettings = new() { enabled = true, pointWeight = RodPoints },
            licencesSettings = new() { enabled = true, pointWeight = PerkPoints },
            skillTreesSettings = new()
            {
                enabled = true,
                pointWeight = 1,
                skillTokenValue = TokenPoints,
            },
        };
        // The place in lurePoints is cast to the rarity, so the order there has to be that of
        // RarityEnumProto, counted from 0.
        foreach (var (rarity, points) in lurePoints.Index())
        {
            var lures = new FisheryPowerLuresRaritySettingsProto { rarity = (RarityEnumProto)rarity };
            // A lure at level 0 brings nothing, and each level adds the points of its rarity: at
            // index 2, with 20 points, level 3 weighs 60. The levels end with Count - 1, so a
            // longer ladder is taken up by itself.
            for (int level = 0; level < LureLadder.Steps.Count; level++)
                lures.levelWeights.Add(new() { level = level, weight = level * points });
            settings.luresSettings.rarityWeights.Add(lures);
        }
        // The threshold is in points, not in things: the 160 for rods are four times RodPoints,
        // the 150 for the licence three times PerkPoints. Each water has its own pack for each
        // factor, as the sticker in it belongs to that water.
        foreach (var (factor, _, points, sticker, _) in factors)
            settings.factorRewards.Add(
                new()
                {
                    id = factor.ToString(),
                    factor = factor.ToString(),
                    threshold = points,
                    rewardId = draft.Pack(
                        $"boat.{water.Id}.{sticker}",
                        Reward(VANITY_BOAT_STICKER_PE, BoatTables.Sticker(water, sticker), 1)
                    ),
                }
            );
        // The bonus grows with the index, not with the level, so the first step, which everybody
        // has, adds nothing. Step 4 has index 3 and gets .015 for weight, .03 for the zone and .06
        // for baits; step 10 gets .045, .09 and .18.
        foreach (var (index, points) in steps.Index())
            settings.levels.Add(
                new()
                {
                    id = $"{water.Id}.power{index + 1}",
                    level = index + 1,
                    threshold = points,
                    bonus = new()
                    {
                        flatteningPointModifier = (float)(Weight * index),
                        comboZoneSizeModifier = (float)(Zone * index),
                        baitFishVariantChanceModifier = (float)(Bait * index),
                        baitDefaultComboBonusFractionModifier = (float)(Bait * index),
                    },
                }
            );
        // Only now, as the presents are put into levels that have to be there already.
        AddPresents(draft, water, settings.levels);
        // A prize reaches from the place after the one before it to its own last: 1 wins the
        // chest, 2 and 3 the big pack, 4 to 10 the small one. The order has to stay ascending for
        // that.
        foreach (var (last, pack) in prizes)
            settings.rankingRewards.Add(
                new()
                {
                    rangeMax = last,
                    rewardId = draft.Pack($"boat.{water.Id}.place{last}", Reward(BOOSTER_PE, pack, 1)),
                }
            );
        return settings;
    }

    /// <summary>
    /// Each step from 2 to 10 brings something, and step 8 brings two things; the first, at 0
    /// points, brings nothing. A simple reward names a pack, whereas skill, licence place and wall
    /// reward name the thing itself.
    /// </summary>
    static void AddPresents(ContentDraft draft, FisheryDesign water, List<FisheryPowerLevelProto> levels)
    {
        Give(2, SIMPLE_REWARD, Look(VANITY_BOAT_STICKER_PE, BoatTables.Sticker(water, "water")));
        // The cast gives the list a type, which foreach needs to go through it.
        foreach (int skill in (int[])[3, 6, 9])
            Give(skill, SKILL_LEVEL_UNLOCK, SkillTables.OfBoat);
        Give(4, LICENCE_SLOT_UNLOCK, PerkTables.PlaceOfBoat(water));
        Give(5, SIMPLE_REWARD, Pack(5));
        Give(7, SIMPLE_REWARD, Look(VANITY_BOAT_SKIN_PE, BoatTables.Paint(water, "second")));
        Give(8, SIMPLE_REWARD, Pack(8));
        Give(8, CLAN_WALL_REWARD, "water");
        Give(10, SIMPLE_REWARD, Look(VANITY_BOAT_SKIN_PE, BoatTables.Paint(water, "gold")));

        // Steps count from 1 and the list from 0. A step beyond the last level throws, so
        // shortening the steps means moving the presents too.
        void Give(int step, FisheryPowerLevelRewardProto.FisheryPowerRewardTypeProto type, string id) =>
            levels[step - 1].rewards.Add(new() { type = type, rewardId = id });

        // Wraps a single paint or sticker into a pack named after it: "boat-lake-gold" is found in
        // "boat.boat-lake-gold".
        string Look(PackElementTypeEnumProto kind, string id) => draft.Pack($"boat.{id}", Reward(kind, id, 1));

        string Pack(int step) => draft.Pack($"boat.{water.Id}.power{step}", Reward(BOOSTER_PE, "pack.small", 1));
    }
}
