using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Offers;

/// <summary>An offer that has a window of its own.</summary>
public class OfferPackModel : BaseOfferedModel<OfferPackContentModel>
{
    readonly string backendId;
    Action? stopObservingLures;

    /// <param name="backendId">Under which the server knows it, and sells it.</param>
    public OfferPackModel(OfferPackContentModel content, string backendId, PlayerProfileModel? profile)
        : base(content)
    {
        (this.backendId, PlayerProfileModel) = (backendId, profile);
        content.InAppPrice?.Register(NotifyChanged);
    }

    /// <summary>The level to which a lure of the pack would come has changed.</summary>
    public OrderedDelegate PotentialLevelUpdated { get; } = new();

    /// <summary>-1 when there is nothing to tell.</summary>
    public int PotentialLevelLureRibbon { get; private set; } = -1;
    public bool IsPotentialLevelLureRibbonNeeded { get; private set; }
    public PlayerProfileModel? PlayerProfileModel { get; }

    public override string Id => backendId;
    public virtual string? OfferPackWindowTemplatePath => ContentItem.OfferPackWindowPrefabPath;
    public virtual string? ShopTemplatePath => ContentItem.ShopPrefabPath;
    public string PopupTitleTranslationId => ContentItem.PopupTitleTranslationId;
    public string PopupDescriptionTranslationId => ContentItem.PopupDescriptionTranslationId;
    public OfferPackStyle? Style => ContentItem.Style;
    public AutoClaimEnumProto AutoClaimType => ContentItem.AutoClaim;
    public bool RecolorStarterPack => ContentItem.RecolorStarterPack;
    public OfferDesign OfferDesign => ContentItem.OfferDesign;
    public bool IsPopupOffer => ContentItem.IsPopupOffer;
    public bool DisableGlow => ContentItem.DisableGlow;
    public bool CloseButtonIsGray => ContentItem.CloseButtonIsGray;
    public bool CloseButtonIsNotAvailable => ContentItem.CloseButtonIsNotAvailable;
    public string BuyButtonTranslationId => ContentItem.BuyButtonTranslationId;
    public int ShopPriority => ContentItem.ShopPriority;
    public string? ShopCategoryId => ContentItem.ShopCategoryId;
    public bool ContentMultiPurchaseEnabled => ContentItem.ContentMultiPurchaseEnabled;
    public bool HideTimer => ContentItem.HideTimer;
    public ShopBundleContentModel ShopBundleContentModel => ContentItem.ShopBundle;
    public OfferPackCustomPrefabType CustomTemplateType => Style?.PrefabType ?? OfferPackCustomPrefabType.Default;
    public bool InstantBuyOnClick => Style is { InstantBuy: true };

    /// <summary>What buying it brings a guest of honour.</summary>
    public int VipPoints => Reward.VipPointsElementModels.Sum(each => each.Amount) + (InAppPrice?.VipPoints ?? 0);

    /// <summary>It has no end that anybody needs to know.</summary>
    public bool IsForeverOffer => ShopBundleContentModel.ShopPrefabPath == "ForeverOffer";

    /// <summary>Finds out how far the cards in the pack would bring the player's lures.</summary>
    public void CalculatePotentialLevel(BackpackModel backpack)
    {
        stopObservingLures?.Invoke();
        stopObservingLures = null;
        foreach (var cards in Reward.LurePackElementModels)
            if (backpack.TryGetLure(cards.PackId) is { } lure)
                SetPotentialLureLevel(lure, cards.Amount);
    }

    void SetPotentialLureLevel(LureModel lure, int amount)
    {
        if (Style is not { PrefabType: OfferPackCustomPrefabType.CustomCharacter, ShowPotentialLureRibbon: true })
            return;
        lure.Register(Refresh);
        stopObservingLures += () => lure.Unregister(Refresh);
        Refresh();

        void Refresh()
        {
            var level = lure.CheckMaxAvailableUpgradeLevel(amount);
            var isWorthIt =
                lure.HasNextUpgrade
                && (lure.ShowLevel == 0 || lure.ShowLevel != level)
                && level != lure.Upgrades.Length + 1
                && level >= PotentialLevelLureRibbon;
            PotentialLevelLureRibbon = isWorthIt ? level : -1;
            IsPotentialLevelLureRibbonNeeded =
                PotentialLevelLureRibbon >= 0
                && (
                    !LiveContent.Settings.PotentialLureRibbonShowOnlyIfPurchaseNeeded
                    || lure.CheckMaxAvailableUpgradeLevel(0) < PotentialLevelLureRibbon
                );
            PotentialLevelUpdated.Invoke();
        }
    }

    public override void Dispose()
    {
        PotentialLevelUpdated.Clear();
        stopObservingLures?.Invoke();
        ContentItem.InAppPrice?.Unregister(NotifyChanged);
        base.Dispose();
    }
}

/// <summary>An offer that the server has made for this one player, in the look of others.</summary>
public sealed class CustomOfferModel(
    OfferPackContentModel offerPackTemplate,
    ShopBundleContentModel? shopBundleTemplate,
    InAppPurchasePriceContentModel? price,
    string id,
    PlayerProfileModel? profile
) : OfferPackModel(offerPackTemplate, id, profile)
{
    string customId = id;
    RewardContentModel? reward;
    OfferValueMultiplier valueMultiplier = new(0, 0);
    string? offerPackWindowTemplatePath;
    string? shopTemplatePath;

    public ShopBundleContentModel? ShopBundleTemplate => shopBundleTemplate;
    public override string Id => customId;
    public override InAppPriceModel? InAppPrice => price?.Price ?? base.InAppPrice;
    public override bool UseInAppPrice => InAppPrice is not null;
    public override RewardContentModel Reward => reward ?? base.Reward;
    public override OfferValueMultiplier ValueMultiplier => valueMultiplier;
    public override string? OfferPackWindowTemplatePath => offerPackWindowTemplatePath;
    public override string? ShopTemplatePath => shopTemplatePath;

    protected override bool DoUpdate(OfferedBundle offered)
    {
        customId = offered.id!;
        reward = offered.customElements.ToReward();
        valueMultiplier = new(offered.customValueMultiplier, 0);
        var looks = LiveContent.GetPopupModelTemplateOfferpackModel(
            ContentItem.PopupModelTemplateId,
            offered.customElements.Count
        );
        (offerPackWindowTemplatePath, shopTemplatePath) = (looks?.popupModel, looks?.shopModel);
        return base.DoUpdate(offered);
    }
}
