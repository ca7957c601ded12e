using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Village;

/// <summary>How the workshop's shelves are arranged.</summary>
public sealed class WorkshopContentModel(WorkshopProto? proto)
{
    public string? Id => proto?.id;
    public List<WorkshopItemCategoryContentModel> Categories { get; } =
    [.. (proto?.categories ?? []).Select(category => new WorkshopItemCategoryContentModel(category))];
    public ILoadEntry Background { get; } = AssetBundleEntryModel.Create(proto?.background).ToDefaultEntry();
}

public sealed class WorkshopItemCategoryContentModel(WorkshopItemCategoryProto proto)
{
    public string Id => proto.id!;
    public string TranslationId => proto.translationId!;
    public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(proto.icon);
    public List<WorkshopItemSubcategoryContentModel> Subcategories { get; } =
    [.. proto.subcategories.Select(each => new WorkshopItemSubcategoryContentModel(each))];
}

public sealed class WorkshopItemSubcategoryContentModel(WorkshopItemSubcategoryProto proto)
{
    public string Id => proto.id!;
    public string TranslationId => proto.translationId!;
    public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(proto.icon);
}

/// <summary>Something that the workshop can make.</summary>
public sealed class WorkshopItemContentModel(WorkshopItemProto proto)
{
    /// <summary>Also the key of its name.</summary>
    public string Id => proto.id!;
    public string? DescriptionId => proto.workshopItemDescription;
    public uint CraftTimeInSeconds => proto.craftTimeInSeconds;
    public IReadOnlyList<SinglePriceContentModel> CraftPrices { get; } =
    [.. proto.craftPrices.Select(price => new SinglePriceContentModel(price))];

    /// <summary>For the whole time.</summary>
    public SinglePriceContentModel SpeedUpPrice { get; } = new(proto.speedUpPrice!);
    public string? CategoryId => proto.categoryId;
    public string? SubcategoryId => proto.subcategoryId;
    public bool NotifyWhenAvailable => proto.notifyWhenAvailable;
    public bool Enabled => proto.enabled;
    public bool VisibleWhenLocked => proto.visibleWhenLocked;
    public string? LockReasonPhraselId => proto.lockReasonPhraselId;
    public bool IsLockReasonSpecified => proto.lockReasonPhraselIdSpecified;

    /// <summary>Of the workshop, from which on it can be made.</summary>
    public int FromLevel => proto.workshopLevelRange?.min ?? 0;

    /// <summary>It comes and goes.</summary>
    public bool IsForATime => proto.trigger is not null;
    public RewardContentModel? Reward => LiveContent.GetReward(proto.rewardId);
    public AssetBundleEntryModel? IconAsset => Reward?.FirstPackElement?.Pack?.SmallIcon;
}
