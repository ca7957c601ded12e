using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Offers;

namespace Tarnhook.Features.Shop;

/// <summary>A heap of pearls for money.</summary>
public sealed class InAppPurchaseShopItemModel : UpdatableModel, IInAppShopItem
{
    readonly PearlPackContentModel pack;
    readonly PearlPackManager bonuses;

    public InAppPurchaseShopItemModel(PearlPackContentModel pack, PearlPackManager bonuses)
    {
        (this.pack, this.bonuses) = (pack, bonuses);
        pack.Price.Register(NotifyChanged);
    }

    public string Id => pack.Id;

    /// <summary>In the store.</summary>
    public string ProductId => pack.Price.Id;
    public string TranslationId => pack.TranslationId;
    public ShopItemType ShopItemType => ShopItemType.IN_APP_PURCHASE;
    public PurchasePackTypeEnum PackType => PurchasePackTypeEnum.PEARL_PACK;
    public PriceContentModel? Price => null;
    public InAppPriceModel InAppPrice => pack.Price;
    public bool UseInAppPrice => true;
    public RewardContentModel? Reward => LiveContent.GetReward(pack.PackId);
    public AssetBundleEntryModel LargeIcon => pack.AssetBundleModel;
    public int Order => -pack.Priority;
    public bool BestOffer => pack.BestOffer;
    public bool MostPopular => pack.MostPopular;
    public string Description => "shop.pearls.hint";

    /// <summary>None after the first time.</summary>
    public PearlPackFirstPurchaseBonusStatus? FirstPurchaseBonus => bonuses.GetFirstPurchaseBonus(pack.Id);
    public bool IsValid => pack.Price.IsLocalizedPriceValid;

    public override void Dispose()
    {
        pack.Price.Unregister(NotifyChanged);
        base.Dispose();
    }
}
