using Tarnhook.Content;
using Tarnhook.Features.Offers;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Shop;

/// <summary>A bundle on a shelf.</summary>
public sealed class ShopBundleShopItemModel : BaseShopItem, IShopItem
{
    readonly ShopBundleModel item;

    public ShopBundleShopItemModel(ShopBundleModel item)
    {
        this.item = item;
        item.Register(NotifyChanged);
    }

    public string Id => item.InstanceId;
    public string TranslationId => item.ContentItem.TitleTranslationId;
    public string Description => item.ContentItem.ContentTranslationId;
    public PriceContentModel? Price => ForAll(item.ContentItem.Price);
    public ShopItemType ShopItemType => item.ContentItem.IsVipOffer ? ShopItemType.VIP_OFFER : ShopItemType.SHOP_BUNDLE;
    public RewardContentModel? Reward => item.ContentItem.Reward;
    public AutoClaimEnumProto AutoClaim => item.ContentItem.AutoClaim;
    public int Order => -ShopPriority;
    public int ShopPriority => item.ContentItem.ShopPriority;
    public string? ShopCategoryId => item.ContentItem.ShopCategoryId;
    public TimeModel EndTime => item.ExpireTime;
    public bool IsBuyable => item.CanBeBought;
    public bool IsValid => Price?.DefaultPrice is not null;
    public override int PurchaseLeft => item.PurchaseLeft;
    public override bool MultiplePurchase =>
        item is { CanBeBought: true, PurchaseLeft: > 1, ContentItem.ContentMultiPurchaseEnabled: true }
        && LiveContent.Settings.EnableOfferpacksMultiPurchase;

    public override void Dispose()
    {
        item.Unregister(NotifyChanged);
        base.Dispose();
    }
}
