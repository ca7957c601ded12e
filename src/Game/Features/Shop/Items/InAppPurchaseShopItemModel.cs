using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Offers;

namespace Tarnhook.Features.Shop;

/// <summary>A heap of pearls for money.</summary>
public sealed class InAppPurchaseShopItemModel : UpdatableModel, IInAppShopItem
{
    readonly PearlPackContentModel pack;
    readonly PearlPackManager bonuses;
    readonly TimerTask firstPurchaseBonusExpiredTask;

    public InAppPurchaseShopItemModel(PearlPackContentModel pack, PearlPackManager bonuses)
    {
        (this.pack, this.bonuses) = (pack, bonuses);
        firstPurchaseBonusExpiredTask = TimerTask.Create(NotifyChanged, "pp", this);
        pack.Price.Register(NotifyChanged);
        bonuses.PearlPacksStatusChanged.Add(OnPearlPacksStatusChanged);
        OnPearlPacksStatusChanged();
    }

    public string Id => pack.Id;
    public string TranslationId => pack.TranslationId;
    public ShopItemType ShopItemType => ShopItemType.IN_APP_PURCHASE;
    public PurchasePackTypeEnum PackType => PurchasePackTypeEnum.PEARL_PACK;
    public PriceContentModel? Price => null;
    public InAppPriceModel InAppPrice => pack.Price;
    public bool UseInAppPrice => true;
    public RewardContentModel? Reward => LiveContent.GetReward(pack.PackId);
    public AssetBundleEntryModel LargeIcon => pack.AssetBundleModel;
    public int Order => pack.Priority;
    public bool BestOffer => pack.BestOffer;
    public bool MostPopular => pack.MostPopular;
    public string Description => "shop.pearls.hint";

    /// <summary>None after the first time.</summary>
    public PearlPackFirstPurchaseBonusStatus? FirstPurchaseBonus { get; private set; }

    /// <summary>The pearls stay; what comes with the first purchase does not.</summary>
    public TimeModel? ShownEndTime => FirstPurchaseBonus?.Duration;
    public bool IsValid => pack.Price.IsLocalizedPriceValid;

    void OnPearlPacksStatusChanged()
    {
        FirstPurchaseBonus = bonuses.GetFirstPurchaseBonus(pack.Id);
        firstPurchaseBonusExpiredTask.Cancel();
        if (FirstPurchaseBonus?.Duration is { IsFinished: false } left)
            firstPurchaseBonusExpiredTask.Schedule(left.TimeToEnd);
        NotifyChanged();
    }

    public override void Dispose()
    {
        bonuses.PearlPacksStatusChanged.Remove(OnPearlPacksStatusChanged);
        TimerTask.DestroyTask(firstPurchaseBonusExpiredTask);
        pack.Price.Unregister(NotifyChanged);
        base.Dispose();
    }
}
