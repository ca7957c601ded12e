using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Protocol.ArrowHintConditionOperationEnumProto;
using Kind = Tarnhook.Protocol.VillageQuestTypeEnumProto;

namespace Tarnhook.Design.Village;

/// <summary>Writes how the village leads the player to what a quest asks for: one arrow after the other.</summary>
sealed class VillageHints : IContentPart
{
    const string Type = "$village.tutorial_quest_type",
        Target = "$village.tutorial_quest_target";

    public void Write(ContentDraft draft)
    {
        Add(
            draft,
            "village.quest",
            [If("$village.quest_to_point_at", ARROW_CONDITION_NOT_EQUAL, "")],
            At("village-quest", If(".quest_id", ARROW_CONDITION_EQUAL, "$village.quest_to_point_at"))
        );
        Add(
            draft,
            "village.build",
            [If(Type, ARROW_CONDITION_EQUAL, nameof(Kind.BUILD_HOUSE))],
            At("village-open-build", If("$village.build_panel.is_open", ARROW_CONDITION_EQUAL, "false")),
            At("village-build", If(".house_id", ARROW_CONDITION_EQUAL, Target))
        );
        Add(
            draft,
            "village.upgrade",
            [If(Type, ARROW_CONDITION_EQUAL, nameof(Kind.UPGRADE_HOUSE))],
            ToHouse(Target),
            [
                At("village-house-upgrade", If(".house_id", ARROW_CONDITION_EQUAL, Target)),
                At("village-upgrade", If(".house_id", ARROW_CONDITION_EQUAL, Target)),
            ]
        );
        Add(
            draft,
            "village.research",
            [If(Type, ARROW_CONDITION_EQUAL, nameof(Kind.RESEARCH_FIELD))],
            ToHouse(VillageDesign.Library),
            [
                At("village-house-enter", If(".house_id", ARROW_CONDITION_EQUAL, VillageDesign.Library)),
                At("village-field", If(".research_field_id", ARROW_CONDITION_EQUAL, Target)),
            ]
        );
        // The goods of a farm wait in it; all else is made at the bench.
        foreach (var (house, goods) in VillageDesign.Farms.DistinctBy(farm => farm.Goods))
            Add(draft, "village.gather." + goods, Gathers(goods), ToHouse(house));
        Add(
            draft,
            "village.gather.plain_bait",
            Gathers("plain_bait"),
            ToHouse(VillageDesign.Workshop),
            [
                At("village-house-enter", If(".house_id", ARROW_CONDITION_EQUAL, VillageDesign.Workshop)),
                At("village-make"),
            ]
        );
    }

    static ArrowHintConditionProto[] Gathers(string goods) =>
        [If(Type, ARROW_CONDITION_EQUAL, nameof(Kind.GATHER_RESOURCE)), If(Target, ARROW_CONDITION_EQUAL, goods)];

    /// <summary>As long as neither its buttons nor its panel are open.</summary>
    static ArrowHintProto ToHouse(string house) =>
        At(
            "village-house",
            If(".house_id", ARROW_CONDITION_EQUAL, house),
            If("$village.house.buttons.house_id", ARROW_CONDITION_NOT_EQUAL, house),
            If("$village.house_upgrade_panel.house_id", ARROW_CONDITION_NOT_EQUAL, house)
        );

    static void Add(
        ContentDraft draft,
        string id,
        ArrowHintConditionProto[] conditions,
        ArrowHintProto first,
        params ArrowHintProto[] then
    )
    {
        var group = new ArrowHintGroupProto { id = id };
        group.conditions.AddRange(conditions);
        group.hints.AddRange([first, .. then]);
        draft.Root.arrowHintGroups.Add(group);
    }

    static ArrowHintProto At(string placement, params ArrowHintConditionProto[] conditions)
    {
        var hint = new ArrowHintProto { placement = placement };
        hint.conditions.AddRange(conditions);
        return hint;
    }

    /// <param name="variable">With a $ it is what the game tells, with a dot what the place tells.</param>
    static ArrowHintConditionProto If(string variable, ArrowHintConditionOperationEnumProto operation, string value) =>
        new()
        {
            variable = variable,
            operation = operation,
            value = value,
        };
}
