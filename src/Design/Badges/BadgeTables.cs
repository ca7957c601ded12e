using Tarnhook.Design.Content;
using Tarnhook.Design.Vanity;
using Tarnhook.Protocol;

namespace Tarnhook.Design.Badges;

/// <summary>
/// Writes what is counted about every player, and the badges that grow with it. Their levels lie where somebody is after a
/// quarter of an hour, one, four, fifteen and sixty hours of fishing.
/// </summary>
sealed class BadgeTables : IContentPart
{
    /// <param name="Id">of the statistic, and so of the badge</param>
    /// <param name="Name">of the badge</param>
    /// <param name="About">What it takes, with "{value}" for how much.</param>
    /// <param name="Icon">bundle/asset</param>
    /// <param name="Steps">From the second level on; everybody has the first.</param>
    sealed record Badge(VanityStatTypeEnumProto Id, string Name, string About, string Icon, int[] Steps)
    {
        /// <summary>What the last level brings beside pearls.</summary>
        public string? Look { get; init; }
    }

    static readonly Badge[] badges =
    [
        new(
            VanityStatTypeEnumProto.CAUGHT_FISH_COUNT,
            "Angler",
            "Catch {value} fish",
            "icons/fish",
            [25, 95, 400, 1500, 6000]
        )
        {
            Look = "border-brass",
        },
        Biggest(VanityStatTypeEnumProto.BIGGEST_FISH_COMMON, "Common giant", "perch", [150, 450, 2000, 5000, 7000]),
        Biggest(VanityStatTypeEnumProto.BIGGEST_FISH_RARE, "Rare giant", "stingray", [200, 600, 2000, 6000, 9000]),
        Biggest(VanityStatTypeEnumProto.BIGGEST_FISH_EPIC, "Epic giant", "salmon", [250, 700, 2500, 7500, 13000]),
        Biggest(VanityStatTypeEnumProto.BIGGEST_FISH_MYTHICAL, "Mythical giant", "pike", [300, 650, 2800, 9000, 20000]),
        Biggest(
            VanityStatTypeEnumProto.BIGGEST_FISH_LEGENDARY,
            "Legendary giant",
            "catfish",
            [500, 1500, 4000, 10000, 20000]
        ) with
        {
            Look = "border-royal",
        },
        Stars(VanityStatTypeEnumProto.ELEVEN_STAR_FISH_CAUGHT_COUNT, "Eleven stars", 11, [1, 3, 8, 18, 31]),
        Stars(VanityStatTypeEnumProto.TWELVE_STAR_FISH_CAUGHT_COUNT, "Twelve stars", 12, [1, 2, 6, 13, 24]),
        Stars(VanityStatTypeEnumProto.THIRTEEN_STAR_FISH_CAUGHT_COUNT, "Thirteen stars", 13, [1, 2, 5, 10, 20]),
        Stars(VanityStatTypeEnumProto.FOURTEEN_STAR_FISH_CAUGHT_COUNT, "Fourteen stars", 14, [1, 2, 4, 7, 12]) with
        {
            Look = "border-coral",
        },
        new(
            VanityStatTypeEnumProto.HIGHEST_ELO,
            "Duellist",
            "Reach {value} trophies in duels",
            "icons/trophy",
            [20, 60, 200, 550, 1500]
        ),
    ];

    static readonly (string Name, string Colour)[] levels =
    [
        ("Beginner", "#8FA4AC"),
        ("Bronze", "#E09A58"),
        ("Silver", "#DCE8EE"),
        ("Gold", "#FFC93A"),
        ("Pearl", "#FFC4DC"),
        ("Legend", "#B98CFF"),
    ];

    static Badge Biggest(VanityStatTypeEnumProto id, string name, string fish, int[] steps) =>
        new(id, name, "Catch one worth {value} points", $"fish/{fish}-icon", steps);

    static Badge Stars(VanityStatTypeEnumProto id, string name, int stars, int[] steps) =>
        new(id, name, $"Catch {{value}} species at {stars} stars", "icons/star", steps);

    public void Write(ContentDraft draft)
    {
        var root = draft.Root;
        root.progressiveBadgesSettings = new()
        {
            playerProfileVanityItemsEnabled = true,
            levelProgressionOnProfileEnabled = true,
            levelIndicatorOnProfileEnabled = true,
        };
        var names = levels.Select((level, place) => draft.Text($"badge.level{place + 1}", level.Name)).ToArray();
        var pearls = draft.Pack("badge", ContentDraft.RewardPearls(2));
        foreach (var badge in badges)
        {
            string id = badge.Id.ToString(),
                key = $"stat.{id.ToLowerInvariant()}";
            draft.Text(key, badge.Name);
            root.vanityStats.Add(
                new()
                {
                    id = id,
                    type = badge.Id,
                    enabled = true,
                }
            );
            root.vanityStatTypePhraselTable.Add(new() { id = id, phraselId = key });
            var proto = new ProgressiveBadgeProto
            {
                id = id,
                vanityStatId = id,
                nameTranslationId = key,
                descriptionTranslationId = draft.Text($"{key}.about", badge.About),
                updateNotification = true,
                rewardNotification = true,
            };
            for (int place = 0; place < levels.Length; place++)
            {
                var icon = badge.Icon.Split('/');
                var level = new ProgressiveBadgeLevelProto
                {
                    id = $"{id}.{place + 1}",
                    levelNameTranslationId = names[place],
                    level = place + 1,
                    threshold = place == 0 ? 0 : badge.Steps[place - 1],
                    smallFrame = ContentDraft.Asset("players", "badge-frame"),
                    largeFrame = ContentDraft.Asset("players", "badge-frame"),
                    smallIcon = ContentDraft.Asset(icon[0], icon[1]),
                    largeIcon = ContentDraft.Asset(icon[0], icon[1]),
                    frameColor = levels[place].Colour,
                    iconColor = "#FFFFFF",
                };
                if (place == levels.Length - 1 && badge.Look is { } look)
                    level.rewardId = draft.Pack(
                        $"badge.{id.ToLowerInvariant()}",
                        ContentDraft.RewardPearls(2),
                        Looks.Reward(look)
                    );
                else if (place > 0)
                    level.rewardId = pearls;
                proto.levels.Add(level);
            }
            root.progressiveBadgeTable.Add(proto);
        }
    }
}
