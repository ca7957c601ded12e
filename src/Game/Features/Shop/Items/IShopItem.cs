using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Shop;

/// <summary>Several can be bought in one go.</summary>
public interface IMultiPurchasableItem
{
    /// <summary>The player is asked how many.</summary>
    bool MultiplePurchase => false;
    int MultiplePurchaseAmount => 1;
    int PurchaseLeft => int.MaxValue;

    void ChangeMultiplePurchaseAmount(int delta) { }

    void ResetMultiplePurchaseAmount() => ChangeMultiplePurchaseAmount(1 - MultiplePurchaseAmount);
}

/// <summary>Whatever lies in the shop, from wherever it comes.</summary>
public interface IShopItem : IMultiPurchasableItem, IUpdatableModel
{
    /// <summary>Under which it is bought.</summary>
    string Id { get; }
    string TranslationId { get; }

    /// <summary>For all that the player has chosen.</summary>
    PriceContentModel? Price { get; }
    SinglePriceContentModel? DefaultPrice => Price?.DefaultPrice;
    ShopItemType ShopItemType { get; }
    RewardContentModel? Reward { get; }
    AssetBundleEntryModel? LargeIcon => null;

    /// <summary>So many things come with it.</summary>
    int ElementsAmount => (Reward?.FirstPackElement?.Amount ?? 1) * MultiplePurchaseAmount;

    /// <summary>So many more at this price; 0 where it stays the same.</summary>
    int AmountOfItemsWithTheSamePrice => 0;
    int Order => 0;
    int ShopPriority => -Order;
    bool BestOffer => false;
    bool MostPopular => false;
    bool IsBuyable => PurchaseLeft > 0;
    string? LockId => null;
    AutoClaimEnumProto AutoClaim => AutoClaimEnumProto.SHOW_ALL_WINDOWS;
    string? Description => null;

    /// <summary>What a guest of honour gets more of it is not told.</summary>
    bool HideVipLabel => false;

    /// <summary>The shelf on which it wants to lie; none for that of its kind.</summary>
    string? ShopCategoryId => null;

    /// <summary>When it leaves the shop.</summary>
    TimeModel? EndTime => null;

    /// <summary>What is counted down where the player has it in his hand.</summary>
    TimeModel? ShownEndTime => EndTime;

    /// <summary>Nobody is told when that is.</summary>
    bool HideTimer => false;
    bool IsFree => DefaultPrice is { Price: 0 };
    bool IsValid => true;

    /// <summary>The colours that it has of its own.</summary>
    Offers.OfferDesign Colours => default;

    /// <summary>None where nobody has reckoned it.</summary>
    Offers.OfferValueMultiplier? ValueMultiplier => null;

    /// <summary>The price in a store; none for what is sold in the game.</summary>
    InAppPriceModel? Money => this is IInAppShopItem { UseInAppPrice: true, InAppPrice: { } price } ? price : null;

    void SignalBought() { }
}

public static class ShopItemPrices
{
    /// <summary>A price of the goods as the player's coupons leave it.</summary>
    public static PriceContentModel? WithCoupon(this IShopItem item, PriceContentModel? price) =>
        price.WithCoupon(item.ShopItemType, item.Id, item.MultiplePurchaseAmount);

    /// <summary>The same for what is sold elsewhere. In tests there may be goods without a game.</summary>
    public static PriceContentModel? WithCoupon(
        this PriceContentModel? price,
        ShopItemType type,
        string id,
        int pieces = 1
    ) => Game.Instance is { CouponsManager: { } coupons } ? coupons.TakeOff(price, type, id, pieces) : price;
}

/// <summary>Goods too large for a card: they lie on a wide one, and a press opens a window that shows them whole.</summary>
public interface IOpensWindow : IShopItem
{
    string Title { get; }

    /// <summary>Behind the things.</summary>
    AssetBundleEntryModel? Picture { get; }

    /// <summary>What it holds, the best first; the card shows as many as it has room for.</summary>
    IEnumerable<PackAmountElementContentModel> Things { get; }

    void OpenWindow(Game game);
}

/// <summary>Nothing to buy, but a way to something else, on a card like the others.</summary>
public interface ILeadsElsewhere : IShopItem
{
    /// <summary>Such as "icons/gift".</summary>
    string Icon { get; }

    /// <summary>What stands in place of the price.</summary>
    string ButtonId { get; }

    void Open(Game game);
}

/// <summary>What kind of goods a payment in money is for.</summary>
public enum PurchasePackTypeEnum
{
    PEARL_PACK = 0,
    GOLD_PACK = 1,
    OFFER_PACK = 2,
    SHOP_BUNDLE = 3,
    WHEEL_SPIN = 4,
    GOLD_PASS = 5,
    PIGGY_BANK = 6,
    GOLD_PASS_CN = 7,
    BOSS_PASS = 8,
    BOSS_HUNT_OFFER = 9,
    BOSS_HUNT_IAP_OFFER = 10,
    EVENT_SHOP_OFFER = 11,
    BUFF_METER_THRESHOLD_OFFER = 12,
    STANDALONE_SHOP_OFFER = 13,
    SUBSCRIPTION = 14,
}

/// <summary>What all kinds of goods share: the player chooses how many, up to what is left.</summary>
public abstract class BaseShopItem : UpdatableModel, IMultiPurchasableItem
{
    public int MultiplePurchaseAmount { get; private set; } = 1;
    public abstract int PurchaseLeft { get; }
    public abstract bool MultiplePurchase { get; }

    /// <summary>Without a price nobody can buy it.</summary>
    public virtual bool IsValid => ((IShopItem)this).DefaultPrice is not null;

    public void ChangeMultiplePurchaseAmount(int delta)
    {
        var most = Math.Min(LiveContent.Settings.MultiplePurchaseMaxAmount, PurchaseLeft);
        MultiplePurchaseAmount = Math.Max(1, Math.Min(MultiplePurchaseAmount + delta, most));
        NotifyChanged();
    }

    protected PriceContentModel? ForAll(PriceContentModel? single) =>
        ((IShopItem)this).WithCoupon(single?.Multiply(MultiplePurchaseAmount));
}

/// <summary>Something that the shop always has.</summary>
/// <param name="place">The newest water of the player, and his level.</param>
public class ShopItemModel(ShopItemContentModel contentItem, Func<(string? Fishery, int Level)> place)
    : BaseShopItem,
        IShopItem
{
    public ShopItemContentModel ContentItem => contentItem;
    public string Id => contentItem.Id;
    public string TranslationId => contentItem.TranslationId;
    public PriceContentModel? Price => ForAll(contentItem.GetPrice(place().Fishery, place().Level));
    public ShopItemType ShopItemType => contentItem.ShopItemType;
    public RewardContentModel? Reward => contentItem.Reward;
    public AssetBundleEntryModel? LargeIcon => contentItem.LargeIcon;
    public int Order => contentItem.Order;
    public bool BestOffer => contentItem.BestOffer;
    public bool MostPopular => contentItem.MostPopular;
    public string LockId => contentItem.LockId;
    public AutoClaimEnumProto AutoClaim => contentItem.AutoClaim;
    public string Description => contentItem.Description;
    public bool HideVipLabel => contentItem.HideVipLabel;
    public Offers.OfferDesign Colours =>
        contentItem is BoosterShopItemContentModel { FrameColor: var frame, TextColor: var text }
            ? default(Offers.OfferDesign) with
            {
                frameColorSpecified = frame is not null,
                frameColor = frame ?? default,
                textColorSpecified = text is not null,
                textColor = text ?? default,
            }
            : default;
    public override int PurchaseLeft => int.MaxValue;
    public override bool MultiplePurchase =>
        contentItem.MultiplePurchase && LiveContent.Settings.EnableOfferpacksMultiPurchase;
}

/// <summary>Something that the server has put into the shop for a while, and only so many of.</summary>
public abstract class AdditionalShopItem : BaseShopItem, IShopItem
{
    PriceContentModel price;
    int purchaseLeft;

    protected AdditionalShopItem(ShopItem shopItem, float nextCardsTimestamp)
    {
        (ItemId, Order, ContentAmount) = (shopItem.itemId!, shopItem.order, shopItem.contentAmount);
        (Id, price) = ("", null!);
        Update(shopItem, nextCardsTimestamp);
    }

    public string Id { get; private set; }

    /// <summary>The lure or pack that is sold.</summary>
    public string ItemId { get; }
    public int Order { get; }
    public int ContentAmount { get; }
    public TimeModel? EndTime { get; private set; }
    public PriceContentModel? Price => ForAll(price);

    /// <summary>The id is only that of the sale.</summary>
    public RewardContentModel? Reward =>
        field ??= new(
            new PackElementProto
            {
                packElementType = ElementType,
                id = ItemId,
                amount = ContentAmount,
            }
        );
    protected abstract PackElementTypeEnumProto ElementType { get; }
    public override int PurchaseLeft => purchaseLeft;
    public override bool MultiplePurchase => purchaseLeft > 1;
    public abstract string TranslationId { get; }
    public abstract ShopItemType ShopItemType { get; }
    public abstract AssetBundleEntryModel? LargeIcon { get; }
    public abstract string? Description { get; }

    public void Update(ShopItem shopItem, float nextCardsTimestamp)
    {
        Lock();
        (Id, price) = (shopItem.packId!, new(shopItem.price));
        purchaseLeft = Math.Max(0, shopItem.purchasedLimit - shopItem.alreadyBoughtAmount);
        EndTime = TimeModel.FromTimestamp(nextCardsTimestamp);
        ChangeMultiplePurchaseAmount(0);
        Unlock();
    }
}

/// <summary>Cards of one lure.</summary>
public sealed class LureShopItemModel(ShopItem shopItem, float nextCardsTimestamp)
    : AdditionalShopItem(shopItem, nextCardsTimestamp)
{
    public override string TranslationId => LiveContent.GetLure(ItemId)!.TranslationId;
    public override ShopItemType ShopItemType => ShopItemType.LURE;
    protected override PackElementTypeEnumProto ElementType => PackElementTypeEnumProto.LURE_PE;
    public override AssetBundleEntryModel? LargeIcon => LiveContent.GetLure(ItemId)!.LargeIcon;
    public override string Description => "shop.lure.hint";

    /// <summary>Some lures are not for every country.</summary>
    public override bool IsValid =>
        base.IsValid
        && Game.Instance.PlayerManager.Player.Backpack.TryGetLure(ItemId) is not { LureLock.HasChinaLock: true };
}

/// <summary>A pack of cards that is not always there.</summary>
public sealed class PremiumBoosterShopItemModel(ShopItem shopItem, float nextCardsTimestamp)
    : AdditionalShopItem(shopItem, nextCardsTimestamp)
{
    public override string TranslationId => LiveContent.GetBooster(ItemId)!.TranslationId;
    public override ShopItemType ShopItemType => ShopItemType.PREMIUM_BOOSTER;
    protected override PackElementTypeEnumProto ElementType => PackElementTypeEnumProto.BOOSTER_PE;
    public override AssetBundleEntryModel? LargeIcon => LiveContent.GetBooster(ItemId)!.LargeIcon;
    public override string Description => "shop.pack.hint";
}
