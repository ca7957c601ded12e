using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Village;

/// <summary>Quests of which one is on at a time.</summary>
public sealed class VillageQuestGroupContentModel(VillageQuestGroupProto proto)
{
    public string Id => proto.id!;
    public Dictionary<string, VillageQuestContentModel> Quests { get; } =
        proto.quests.ToDictionarySafe(
            quest => string.IsNullOrEmpty(quest.id) ? null : quest.id,
            quest => new VillageQuestContentModel(proto.id!, quest)
        );
}

public sealed class VillageQuestContentModel(string groupId, VillageQuestProto proto)
{
    public string GroupId => groupId;
    public string Id => proto.id!;
    public VillageQuestTypeEnum Type { get; } = VillageQuestEnumUtils.ToModel(proto.type);

    /// <summary>Lower ones come first.</summary>
    public int Priority => proto.priority;

    /// <summary>The house, resource or field that it is about.</summary>
    public string Target => proto.target ?? "";
    public int Value => proto.value;
    public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(proto.icon);
    public string DescriptionId => proto.description!;
    public RewardContentModel? Reward => LiveContent.GetReward(proto.rewardId);
}

/// <summary>What a quest of the village asks for.</summary>
public enum VillageQuestTypeEnum
{
    UPGRADE_HOUSE = 1,
    GATHER_RESOURCE = 2,
    RESEARCH_FIELD = 3,
    BUILD_HOUSE = 4,
    USE_BAITS = 6,
}

public static class VillageQuestEnumUtils
{
    public static VillageQuestTypeEnum ToModel(VillageQuestTypeEnumProto type) => (VillageQuestTypeEnum)type;

    public static VillageQuestTypeEnumProto ToContent(VillageQuestTypeEnum type) => (VillageQuestTypeEnumProto)type;
}
