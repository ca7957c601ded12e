using Tarnhook.Content;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Vanity;

/// <summary>One look as the player knows it.</summary>
public sealed class VanityItemModel : UpdatableModel, IAmountNotification
{
    readonly VanityItemContentModel item;
    bool isOwned;
    bool isNew;
    bool isVisible;
    int grantTime;
    bool isEquipped;

    public VanityItemModel(VanityItemContentModel item)
    {
        this.item = item;
        IsDefaultItem = item.Id == LiveContent.GetDefaultVanityItemId(item.Type);
    }

    public VanityItemModel(VanityItemContentModel item, bool isOwned, bool isVisible)
        : this(item) => (this.isOwned, this.isVisible) = (isOwned, isVisible);

    /// <summary>Everybody has it.</summary>
    public bool IsDefaultItem { get; }

    /// <summary>Its place among emotes or badges. Nobody is told of a change.</summary>
    public int Order { get; private set; }

    public VanityItemContentModel Content => item;
    public string Id => item.Id;
    public VanityItemType Type => item.Type;
    public RarityEnum Rarity => item.Rarity;
    public bool IsAnimated => item.IsAnimated;
    public Assets.AssetBundleEntryModel? Graphic => item.Graphic;
    public Assets.AssetBundleEntryModel? Icon => item.Icon;
    public string? TranslationId => item.TranslationId;

    public bool IsOwned => isOwned;
    public bool IsNew => isNew;
    public bool IsVisible => isVisible;

    /// <summary>When the server gave it to the player.</summary>
    public int GrantTime => grantTime;
    public bool IsEquipped => isEquipped;
    public bool IsReorderableInVanityPanel => isOwned && Type == VanityItemType.Emote;

    /// <summary>Always the same one.</summary>
    public UpdatableModel<IconModel> IconModel =>
        field ??= new(new(Icon?.ToDefaultEntry(), Graphic?.ToDefaultEntry(), IsAnimated));

    public int GetAmountNotification() => isNew ? 1 : 0;

    public void Update(SingleVanityItemInfo info)
    {
        Lock();
        UpdateValue(ref isOwned, info.isUnlocked);
        UpdateValue(ref isNew, info.isNew);
        UpdateValue(ref isVisible, info.isVisible);
        UpdateValue(ref grantTime, info.grantTime);
        Unlock();
    }

    /// <summary>What is worn has been seen.</summary>
    public void UpdateIsEquipped(bool equipped)
    {
        Lock();
        UpdateValue(ref isEquipped, equipped);
        if (equipped)
            UpdateValue(ref isNew, false);
        Unlock();
    }

    public void MarkAsSeen() => UpdateValue(ref isNew, false);

    public void MarkAsOwned() => UpdateValue(ref isOwned, true);

    /// <summary>It has just come, and is to be looked at.</summary>
    public void MarkAsWon()
    {
        Lock();
        UpdateValue(ref isOwned, true);
        UpdateValue(ref isNew, true);
        Unlock();
    }

    public void UpdateOrder(int order) => Order = order;
}

/// <summary>Something that is counted about a player, and how far its badge has grown.</summary>
public sealed class VanityItemStatModel : UpdatableModel
{
    public VanityItemStatModel(VanityStatContentModel definition, VanityStatInfo info)
    {
        ContentModel = definition;
        Take(info);
    }

    public VanityStatContentModel ContentModel { get; }
    public string Id => ContentModel.Id;
    public VanityStatType Type => ContentModel.Type;
    public string PhraselId => LiveContent.GetVanityItemStatTypePhraselId(Type);
    public long Value { get; private set; }

    /// <summary>The first three stand on the player's card.</summary>
    public int Order { get; private set; }
    public string ProgressiveBadgeLevelId { get; private set; } = "";
    public string ProgressiveBadgeTopId { get; private set; } = "";

    public void Update(VanityStatInfo info)
    {
        Lock();
        Take(info);
        Unlock();
    }

    /// <summary>Nobody is told.</summary>
    public void UpdateOrder(int order) => Order = order;

    void Take(VanityStatInfo info) =>
        (Value, Order, ProgressiveBadgeLevelId, ProgressiveBadgeTopId) = (
            info.value,
            info.order,
            info.progressiveBadgeLevelId ?? "",
            info.progressiveBadgeTopId ?? ""
        );
}
