using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Offers;

/// <summary>A bundle that the server offers the player now.</summary>
public class ShopBundleModel(ShopBundleContentModel content) : BaseOfferedModel<ShopBundleContentModel>(content)
{
    /// <summary>Under which it is bought.</summary>
    public string InstanceId { get; set; } = "";
    public bool IsVipOffer => ContentItem.IsVipOffer;
    public bool HideInShop { get; private set; }
    public bool ContentMultiPurchaseEnabled => ContentItem.ContentMultiPurchaseEnabled;
    public AutoClaimEnumProto AutoClaim => ContentItem.AutoClaim;
    public bool RecolorStarterPack => ContentItem.RecolorStarterPack;
    public OfferDesign OfferDesign => ContentItem.OfferDesign;
    public int ShopPriority => ContentItem.ShopPriority;
    public string? ShopCategoryId => ContentItem.ShopCategoryId;
    public bool IsFree => PurchaseLeft > 0 && !UseInAppPrice && Price?.DefaultPrice is { Price: 0 };

    protected override bool DoUpdate(OfferedBundle offered)
    {
        InstanceId = offered.id!;
        var hasChanged = base.DoUpdate(offered);
        var settings = LiveContent.PaymentGlobalSettings;
        HideInShop =
            ContentItem.HideInShop
            || Type switch
            {
                OfferedBundleType.ChallengeOffer => settings.HideChallengeOffersInShop,
                OfferedBundleType.SurvivalOffer => settings.HideSurvivalOffersInShop,
                _ => false,
            };
        return hasChanged;
    }
}

/// <summary>A bundle whose things the server chooses.</summary>
public sealed class CustomShopBundleModel(ShopBundleContentModel content) : ShopBundleModel(content)
{
    RewardContentModel? reward;

    public override RewardContentModel Reward => reward ?? base.Reward;

    protected override bool DoUpdate(OfferedBundle offered)
    {
        reward = offered.customElements.ToReward();
        return base.DoUpdate(offered);
    }
}
