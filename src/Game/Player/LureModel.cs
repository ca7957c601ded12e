using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Protocol;

namespace Tarnhook.Player;

/// <summary>Something whose spare copies can be sold.</summary>
public interface ISellable
{
    string Id { get; }
    bool IsSellable { get; }
    SinglePriceContentModel? SellPrice { get; }
    int SellableAmount { get; }
}

/// <summary>One lure of the game and what the player has of it: a card to collect, and what the fish bite on.</summary>
public partial class LureModel : BaseUpgradableModel, ISellable
{
    public const int ORDER_IN_ALBUM_FIRST = 100000;
    public const int ORDER_IN_ALBUM_MULTIPLYING_FACTOR = 10000;

    bool isEquipped;
    bool isNew;
    LockModel? lureLock;
    SingleFishVisibilityModel? singleFishVisibilityModel;

    public LureModel(LureContentModel contentItem)
    {
        Content = contentItem;
        Limit = new(contentItem.IsTimeLimited, contentItem.IsUseAmountLimited || IsMysteriousLure);
        Limit.Register(NotifyChanged);
    }

    /// <summary>A copy for showing what would be.</summary>
    public LureModel(LureModel other)
    {
        Content = other.Content;
        Limit = new(other.Limit.HasTimeLimit, other.Limit.HasUseAmountLimit);
        Update(other.Amount, other.Level);
    }

    public LureContentModel Content { get; }
    public LureLimitModel Limit { get; }

    /// <summary>The server has bound it to one rod.</summary>
    public bool IsForcedAssigned { get; private set; }
    public bool IsEquipped
    {
        get => isEquipped;
        set => UpdateValue(ref isEquipped, value);
    }

    /// <summary>The player has not looked at it yet.</summary>
    public bool IsNew
    {
        get => isNew && IsActive;
        set => UpdateValue(ref isNew, value);
    }
    public LockModel? LureLock
    {
        get => lureLock;
        set => UpdateValue(ref lureLock, value);
    }

    public virtual string Id => Content.Id;
    public LureRarity Rarity => Content.Rarity;
    public FishContentModel? Fish => Content.Fish;
    public FisheryContentModel? Fishery => Content.Fishery;
    public List<string> Tags => Content.Tags;
    public AssetBundleEntryModel? AssetModel => Content.AssetModel;
    public AssetBundleEntryModel? FishIcon => Content.FishIcon;
    public AssetBundleEntryModel? LargeIcon => Content.LargeIcon;
    public AssetBundleEntryModel? SmallIcon => null;
    public string NameText => Content.NameText;

    /// <summary>The text key of the rarity's name.</summary>
    public string RarityNamePhrasel =>
        Fish?.CustomRarityNamePhraselId
        ?? LiveContent.GetFishRarity((Fish is null ? LureRarity.BASIC : Rarity).ToRarityId()).RarityNamePhraselId;

    /// <summary>The ways to more copies.</summary>
    public NavigationPopupContentModel? NavigationPopup =>
        Content.NavigationPopup ?? LiveContent.Settings.NavigationPopup;

    /// <summary>They are shown as long as copies are of use.</summary>
    public bool IsNavigationPopupEnabled =>
        NavigationPopup is { Enabled: true }
        && !IsMysteriousLure
        && HasNextUpgrade
        && LiveContent.GetAbOption("navigationPopupFromLureUpgradeButton", defaultValue: false);

    public bool IsLimited => Limit.IsLimited;
    public bool IsUseAmountLimited => Content.IsUseAmountLimited;
    public bool IsSpecialLure => Rarity == LureRarity.SPECIAL;
    public bool IsMysteriousLure => Rarity == LureRarity.MYSTERIOUS;
    public bool IsMysteriousOrSpecialLure => IsMysteriousLure || IsSpecialLure;
    public bool IsUncovered => !IsMysteriousLure || Level > 0;

    /// <summary>It is the water's own lure.</summary>
    public bool IsFishery => Rarity == LureRarity.BASIC && Fishery?.DefaultLure.Id == Id;
    public virtual bool IsActive => Limit.Visible && LureLock is not { Locked: true };
    public override bool IsAvailable => IsActive && (Limit.HasUseAmountLimit ? Limit.Usable : Amount > 0);
    public bool WasCaught => Fish is null || singleFishVisibilityModel is not { IsVisible: false };

    public string GetName(string? fishVariantId) =>
        Fish is { } fish && fish.GetTranslation(fishVariantId) != fish.TranslationId
            ? fish.GetName(fishVariantId)
            : NameText;

    public void Update(Lure lureProto)
    {
        Lock();
        IsNew = lureProto.isNew;
        IsForcedAssigned = lureProto.isForcedAssigned;
        // The design may have taken steps away since.
        Update((int)lureProto.amount, lureProto.level == 0 ? 0 : (int)Math.Min(lureProto.level, (uint)MaxLevel));
        if (lureProto.usesSpecified)
            Limit.UpdateUses((int)lureProto.uses);
        Unlock();
    }

    public void Update(TimeLimitedLureInfo info) => Limit.Update(info);

    public void Update(int lureAmount) => Update(lureAmount, Level);

    /// <summary>Whether the album shows its fish depends on more than the lure.</summary>
    public void SetVisibility(SingleFishVisibilityModel visibilityModel)
    {
        singleFishVisibilityModel?.Unregister(NotifyChanged);
        singleFishVisibilityModel = visibilityModel;
        visibilityModel.Register(NotifyChanged);
    }
}
