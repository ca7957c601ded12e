using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Village;

/// <summary>Something that can be found out in the library.</summary>
public sealed class ResearchFieldContentModel(ResearchFieldProto proto)
{
    public string Id => proto.id!;
    public string TitleId => proto.titleId!;
    public string DescriptionId => proto.descriptionId!;
    public string Type { get; } = proto.type.ToString();
    public ILoadEntry Icon { get; } = AssetBundleEntryModel.Create(proto.style?.image).ToDefaultEntry();
    public IReadOnlyList<ResearchFieldLevelContentModel> Levels { get; } =
    [.. proto.levels.Select(level => new ResearchFieldLevelContentModel(level))];
    public string? ResourceId => proto.resourceId;

    /// <summary>What has to be known before.</summary>
    public IReadOnlyList<string> ParentIds => proto.parentIds;

    /// <summary>Its values are shares.</summary>
    public bool PercentageBonus => proto.percentageBonus;
    public string? BonusDescriptionId => proto.bonusDescriptionId;
    public bool IsBonusDefined => !string.IsNullOrEmpty(BonusDescriptionId);
}

public sealed class ResearchFieldLevelContentModel(ResearchFieldLevelProto proto)
{
    public float BonusValue => proto.bonusValue;
    public bool HasBonus => proto.bonusValueSpecified;
    public SinglePriceContentModel? ResearchPrice { get; } = proto.researchPrice is { } price ? new(price) : null;
    public bool IsFree => ResearchPrice is null;

    /// <summary>For the whole time.</summary>
    public SinglePriceContentModel ResearchSpeedUpPrice { get; } = new(proto.researchSpeedUpPrice!);
    public uint ResearchTimeInSeconds => proto.researchTimeInSeconds;
    public IReadOnlyList<string> HouseRequirementIds => proto.houseRequirementIds;
    public IReadOnlyList<string> ResearchFieldRequirementIds => proto.researchFieldRequirementIds;
}

/// <summary>"That much is known of it".</summary>
public sealed class ResearchFieldRequirementContentModel(ResearchFieldRequirementProto proto)
{
    public string Id => proto.id!;
    public int Level => proto.level;
    public string ResearchFieldId => proto.researchFieldId!;
}

/// <summary>The fields column by column.</summary>
public sealed class ResearchTreeContentModel(ResearchTreeProto? proto)
{
    public IReadOnlyList<ResearchTreeLevelContentModel> Levels { get; } =
    [.. (proto?.levels ?? []).Select(level => new ResearchTreeLevelContentModel(level))];
}

public sealed class ResearchTreeLevelContentModel(ResearchTreeLevelProto proto)
{
    public IReadOnlyList<string> ResearchFieldIds => proto.researchFieldIds;
}
