using Tarnhook.Design.Content;
using Tarnhook.Design.Fisheries;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Protocol.SkillProto;

namespace Tarnhook.Design.Gear;

/// <summary>
/// Writes the skills of each water: a small tree of things that help with every fish, and beside it one for each species.
/// They are paid with tokens of that water, which its fish bring now and then.
/// </summary>
sealed class SkillTables : IContentPart
{
    /// <summary>Tokens for one level after the other.</summary>
    static readonly int[] costs = [1, 2, 3, 4, 5];

    /// <param name="Each">What a level adds; a share, but for what is counted.</param>
    /// <param name="Parents">Any of them opens it; none for the first.</param>
    sealed record Skill(
        string Id,
        TypeProto Type,
        string Name,
        string About,
        double Each,
        int Levels,
        params string[] Parents
    )
    {
        public bool IsCounted { get; init; }
        public Rarity? Rarity { get; init; }

        /// <summary>Its id, and that of its name: the same in every water.</summary>
        public string Key => "skill." + Id;
    }

    /// <summary>From the top to the bottom of the tree, with the species beside them.</summary>
    static readonly (Skill[] Skills, Rarity[] Species)[] sectors =
    [
        (
            [
                new("weight", TypeProto.WEIGHT, "Good water", "Every fish here is heavier", .01, 5),
                new(
                    "boat",
                    TypeProto.FISHERY_POWER_BONUS,
                    "Old shipmates",
                    "What your mastery of this water brings counts for more",
                    .15,
                    3
                ),
            ],
            [Rarity.Common]
        ),
        (
            [
                new(
                    "combo",
                    TypeProto.COMBO,
                    "Calm hand",
                    "Each catch here begins with a part of the combo",
                    .02,
                    5,
                    "weight"
                ),
                new("rare", TypeProto.WEIGHT, "Quiet places", "Rare fish here are heavier", .02, 5, "weight")
                {
                    Rarity = Rarity.Rare,
                },
                new("coins", TypeProto.SC, "Old customers", "Every catch here brings more coins", .02, 5, "combo"),
            ],
            [Rarity.Rare]
        ),
        (
            [new("luck", TypeProto.LUCK, "Lucky water", "More often a really big one", .01, 5, "combo", "rare")],
            [Rarity.Epic]
        ),
        (
            [
                new(
                    "stock",
                    TypeProto.INSTANT_CATCH_CAP,
                    "Deep box",
                    "Room for one more saved-up catch here",
                    1,
                    3,
                    "luck"
                )
                {
                    IsCounted = true,
                },
                new("deep", TypeProto.WEIGHT, "Dark water", "Every fish here is heavier still", .01, 5, "luck"),
                new("eye", TypeProto.TOKEN, "Watchful eye", "More often a token with the catch", .1, 3, "stock"),
            ],
            [Rarity.Mythical, Rarity.Legendary]
        ),
    ];

    const string SpeciesAbout = "skill.species.about";

    /// <summary>It is learnt as far as the boat of the water allows.</summary>
    public const string OfBoat = "skill.boat";

    static readonly (int Amount, string Title)[] packs = [(1, "One token"), (3, "Three tokens"), (10, "Ten tokens")];

    public void Write(ContentDraft draft)
    {
        draft.Text("skill.token", "Skill token: fish bring it now and then, and it buys skills in their water");
        draft.Text(SpeciesAbout, "This fish is heavier");
        foreach (var skill in sectors.SelectMany(sector => sector.Skills))
        {
            draft.Text(skill.Key, skill.Name);
            draft.Text(skill.Key + ".about", skill.About);
        }
        foreach (var (tokens, title) in packs)
            draft.Text($"skill.tokens.{tokens}", title);
        var settings = draft.Root.skillTreeSettings = new() { competitionSkillIcon = Asset("icons", "trophy") };
        foreach (var type in Enum.GetValues<TypeProto>())
            settings.skillIcons.Add(new() { skillType = type, skillIcon = Asset("icons", Icon(type)) });
        // Who lacks a token finds them here, and needn't look for them in the shop.
        draft.Root.abOptions.Add(new() { id = "buySkillTokensRedirectToShop", value = "false" });
        foreach (var fishery in World.All)
        {
            draft.Root.skillTreeTable.Add(Tree(fishery));
            foreach (var (tokens, _) in packs)
                draft.Root.skillTokenPacks.Add(
                    new()
                    {
                        id = $"{fishery.Id}.tokens.{tokens}",
                        fisheryId = fishery.Id,
                        translationId = $"skill.tokens.{tokens}",
                        tokenCount = tokens,
                        multiplePurchase = false,
                        triggerType = SkillTokenPackProto.TriggerTypeProto.SKILL_TREE,
                    }
                );
        }
    }

    static SkillTreeProto Tree(FisheryDesign fishery)
    {
        var tree = new SkillTreeProto
        {
            id = TreeOf(fishery.Id),
            enabled = true,
            skillTokenIcon = Asset("rewards", "skill-token"),
            skillTokenTooltipTranslation = "skill.token",
            supplyOfferHcTokenPrice = "12",
            skillTokenSellPrice = Coins((int)(150 * fishery.Wealth)),
        };
        foreach (var (skills, rarities) in sectors)
        {
            var sector = new SkillTreeSectorProto();
            foreach (var skill in skills)
                sector.regularSkills.Add(Write(skill));
            var parent = (Array.FindLast(skills, each => each.Type == TypeProto.WEIGHT) ?? skills[0]).Key;
            foreach (var species in fishery.Species.Where(each => rarities.Contains(each.Rarity)))
                sector.fishSkills.Add(Write(species, parent));
            tree.treeSectors.Add(sector);
        }
        return tree;
    }

    public static string TreeOf(string fishery) => fishery + ".skills";

    static SkillProto Write(Skill skill)
    {
        var record = new SkillProto
        {
            id = skill.Key,
            type = skill.Type,
            description = skill.Key + ".about",
            hasIntegerValue = skill.IsCounted,
        };
        record.parentSkills.AddRange(skill.Parents.Select(parent => "skill." + parent));
        if (skill.Rarity is { } rarity)
            record.@params.Add(new() { id = "fish_rarity", value = rarity.ToString().ToUpperInvariant() });
        AddLevels(record, skill.Each, skill.Levels);
        return record;
    }

    /// <summary>It is called like the fish.</summary>
    static SkillProto Write(SpeciesDesign species, string parent)
    {
        var record = new SkillProto
        {
            id = species.Id,
            type = TypeProto.WEIGHT,
            description = SpeciesAbout,
            parentSkills = { parent },
            @params =
            {
                new GenericParamProto { id = "fish_id", value = species.Id },
            },
        };
        AddLevels(record, .02, 3);
        return record;
    }

    static void AddLevels(SkillProto skill, double each, int levels)
    {
        for (int level = 1; level <= levels; level++)
            skill.skillLevels.Add(new() { tokensToUnlock = costs[level - 1], value = (float)(each * level) });
    }

    static string Icon(TypeProto type) =>
        type switch
        {
            TypeProto.WEIGHT => "strength-weight",
            TypeProto.SC => "strength-price",
            TypeProto.TOKEN => "token",
            TypeProto.COMBO => "tension",
            TypeProto.LUCK => "trophy",
            TypeProto.SONAR => "sonar",
            TypeProto.FISHERY_POWER_BONUS => "boat",
            _ => "fish",
        };
}
