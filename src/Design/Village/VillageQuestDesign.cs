using Tarnhook.Protocol;
using Kind = Tarnhook.Protocol.VillageQuestTypeEnumProto;

namespace Tarnhook.Design.Village;

/// <summary>Something to do next in the village.</summary>
/// <param name="Gives">Goods or purses, and how many.</param>
sealed record VillageQuest(Kind Kind, string Target, int Value, params (string Id, int Amount)[] Gives);

/// <summary>What leads through the village: one thing at a time in each group.</summary>
static class VillageQuestDesign
{
    public static readonly (string Id, VillageQuest[] Quests)[] Groups =
    [
        (
            "settle",
            [
                new(Kind.BUILD_HOUSE, "sawmill", 1, ("timber", 50)),
                new(Kind.BUILD_HOUSE, "workshop", 1, ("timber", 40)),
                new(Kind.GATHER_RESOURCE, "plain_bait", 5, ("timber", 60)),
                new(Kind.UPGRADE_HOUSE, "sawmill", 2, ("plain_bait", 5)),
                new(Kind.GATHER_RESOURCE, "timber", 200, ("PURSE", 1)),
                new(Kind.UPGRADE_HOUSE, "harbour_house", 2, ("rope", 60)),
                new(Kind.BUILD_HOUSE, "ropewalk", 1, ("rope", 60)),
                new(Kind.UPGRADE_HOUSE, "workshop", 2, ("PURSE", 1)),
            ]
        ),
        (
            "grow",
            [
                new(Kind.GATHER_RESOURCE, "rope", 300, ("PURSE", 1)),
                new(Kind.UPGRADE_HOUSE, "harbour_house", 3, ("iron", 60)),
                new(Kind.BUILD_HOUSE, "forge", 1, ("iron", 100)),
                new(Kind.UPGRADE_HOUSE, "sawmill", 4, ("timber", 400)),
                new(Kind.UPGRADE_HOUSE, "harbour_house", 4, ("PURSE", 1)),
                new(Kind.BUILD_HOUSE, "library", 1, ("iron", 200)),
                new(Kind.RESEARCH_FIELD, "sharp_saws", 1, ("PURSE", 1)),
                new(Kind.GATHER_RESOURCE, "plain_bait", 40, ("PURSE", 1)),
            ]
        ),
        (
            "flourish",
            [
                new(Kind.GATHER_RESOURCE, "iron", 1500, ("PURSE", 2)),
                new(Kind.UPGRADE_HOUSE, "workshop", 4, ("plain_bait", 60)),
                new(Kind.RESEARCH_FIELD, "second_crew", 1, ("PURSE", 2)),
                new(Kind.UPGRADE_HOUSE, "harbour_house", 6, ("PURSE", 2)),
                new(Kind.UPGRADE_HOUSE, "library", 5, ("PURSE", 2)),
                // Nobody can pay for such a library before baits are open to him.
                new(Kind.USE_BAITS, "", 60, ("plain_bait", 120)),
                new(Kind.UPGRADE_HOUSE, "workshop", 6, ("PURSE", 3)),
                new(Kind.UPGRADE_HOUSE, "harbour_house", 8, ("PURSE", 5)),
            ]
        ),
    ];

    /// <summary>One sentence for each kind; the window fills in what it is about.</summary>
    public static readonly Dictionary<Kind, (string Key, string Text)> Tasks = new()
    {
        [Kind.BUILD_HOUSE] = ("village.quest.build", "Build the {house_id}"),
        [Kind.UPGRADE_HOUSE] = ("village.quest.upgrade", "{house_id}: reach level {level}"),
        [Kind.GATHER_RESOURCE] = ("village.quest.gather", "Gather {amount} × {resource}"),
        [Kind.RESEARCH_FIELD] = ("village.quest.research", "Find out: {research_field_id}"),
        [Kind.USE_BAITS] = ("village.quest.baits", "Use {amount} baits"),
    };
}
