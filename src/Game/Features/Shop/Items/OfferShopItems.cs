using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.ChainOffers;
using Tarnhook.Features.Offers;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Shop;

/// <summary>Something that may be sold for money, where there is a store.</summary>
public interface IInAppShopItem : IShopItem
{
    InAppPriceModel? InAppPrice { get; }
    bool UseInAppPrice { get; }
    PurchasePackTypeEnum PackType { get; }

    /// <summary>For makers: why nobody can buy it, if nobody can.</summary>
    string? Fault => null;
}

/// <summary>An offer on a shelf: it shows what the offer says, and changes with it.</summary>
public abstract class BaseOfferShopItem<TContentModel, TModel> : UpdatableModel, IInAppShopItem
    where TContentModel : BaseOfferContentModel
    where TModel : BaseOfferedModel<TContentModel>
{
    protected readonly TModel item;

    protected BaseOfferShopItem(TModel item)
    {
        this.item = item;
        item.Register(NotifyChanged);
    }

    public TModel Offer => item;
    public abstract string Id { get; }
    public abstract string TranslationId { get; }
    public abstract ShopItemType ShopItemType { get; }
    public abstract AutoClaimEnumProto AutoClaim { get; }
    public abstract int ShopPriority { get; }
    public abstract string? ShopCategoryId { get; }
    public abstract string? Description { get; }
    public abstract OfferDesign Colours { get; }
    public virtual PurchasePackTypeEnum PackType => PurchasePackTypeEnum.SHOP_BUNDLE;
    public int Order => -ShopPriority;
    public PriceContentModel? Price => this.WithCoupon(item.Price);
    public RewardContentModel? Reward => item.Reward;
    public OfferValueMultiplier ValueMultiplier => item.ValueMultiplier;
    public string ShopTitle => item.ShopTitle;
    public InAppPriceModel? InAppPrice => item.InAppPrice;
    public bool UseInAppPrice => item.UseInAppPrice;
    public TimeModel EndTime => item.ExpireTime;
    public bool HideTimer => item.ContentItem.HideTimer;
    public bool IsBuyable => item.CanBeBought;
    public bool IsValid => Fault is null;
    public string? Fault =>
        (UseInAppPrice, InAppPrice, Price) switch
        {
            (true, null, _) => "is set to UseInAppPrice but InAppPrice is null",
            (true, { IsLocalizedPriceValid: false }, _) => "is set to UseInAppPrice but InAppPrice is not valid",
            (false, _, null) => "has null Price",
            (false, _, { DefaultPrice: null }) => "has null Default Price",
            _ => null,
        };
    public int PurchaseLeft => item.PurchaseLeft;
    public bool MultiplePurchase => item.MultiplePurchase;
    public int MultiplePurchaseAmount => item.MultiplePurchaseAmount;

    public void ChangeMultiplePurchaseAmount(int delta) => item.ChangeMultiplePurchaseAmount(delta);

    public override void Dispose()
    {
        item.Unregister(NotifyChanged);
        base.Dispose();
    }
}

/// <summary>A bundle on a shelf, or a link of a chain.</summary>
public sealed class ShopBundleShopItemModel(ShopBundleModel item, ShopItemType type)
    : BaseOfferShopItem<ShopBundleContentModel, ShopBundleModel>(item)
{
    public ShopBundleShopItemModel(ShopBundleModel item)
        : this(item, item.IsVipOffer ? ShopItemType.VIP_OFFER : ShopItemType.SHOP_BUNDLE) { }

    public override string Id => item.InstanceId;
    public override string TranslationId => item.ContentItem.TitleTranslationId;
    public override string Description => item.ContentItem.ContentTranslationId;
    public override ShopItemType ShopItemType => type;
    public override AutoClaimEnumProto AutoClaim => item.AutoClaim;
    public override int ShopPriority => item.ShopPriority;
    public override string? ShopCategoryId => item.ShopCategoryId;
    public override OfferDesign Colours =>
        item.ContentItem is { RecolorStarterPack: true, OfferDesign: var design } ? design : default;
    public bool IsFree => item.IsFree;
}

/// <summary>An offer pack on a shelf. Who presses it sees all of it in its own window.</summary>
public sealed class OfferPackShopItemModel(OfferPackModel item)
    : BaseOfferShopItem<OfferPackContentModel, OfferPackModel>(item),
        IOpensWindow
{
    public override string Id => item.Id;
    public override string TranslationId => item.PopupTitleTranslationId;
    public override string Description => item.PopupDescriptionTranslationId;
    public override ShopItemType ShopItemType => ShopItemType.OFFER_PACK;
    public override PurchasePackTypeEnum PackType => PurchasePackTypeEnum.OFFER_PACK;
    public override AutoClaimEnumProto AutoClaim => item.AutoClaimType;
    public override int ShopPriority => item.ShopPriority;
    public override string? ShopCategoryId => item.ShopCategoryId;
    public override OfferDesign Colours => item.RecolorStarterPack ? item.OfferDesign : default;
    public string Title => ShopTitle;
    public AssetBundleEntryModel? Picture => item.Style?.ShopItem;
    public IEnumerable<PackAmountElementContentModel> Things => item.Reward.UnsortedPackElementModels;

    /// <summary>Some are bought by a single press; of one that he has already the window says so.</summary>
    public void OpenWindow(Game game)
    {
        if (item.InstantBuyOnClick && !ShopHelper.IsOwned(this))
            MainThread.Forget(game.BuyOffer(item, PurchaseSourceType.SHOP_DIRECT));
        else
            game.OpenOffer(item, ChangeStateFlag.Add, PurchaseSourceType.SHOP_DIRECT);
    }
}

/// <summary>A whole chain on a shelf.</summary>
public sealed class ChainOfferShopItemModel : UpdatableModel, IShopItem, IOpensWindow
{
    public ChainOfferShopItemModel(ChainOfferModel chain)
    {
        ChainOffer = chain;
        chain.Register(NotifyChanged);
    }

    public ChainOfferModel ChainOffer { get; }
    public string Id => ChainOffer.Id;
    public string TranslationId => ChainOffer.ShopTitleDescription;
    public PriceContentModel? Price => ChainOffer.ActiveLinkedOfferState?.ShopBundleModel?.Price;
    public ShopItemType ShopItemType => ShopItemType.CHAIN_OFFER;
    public RewardContentModel? Reward => ChainOffer.ActiveLinkedOfferState?.ShopBundleModel?.Reward;
    public int Order => -ChainOffer.Priority;
    public int ShopPriority => ChainOffer.ShopPriority;
    public string? ShopCategoryId => ChainOffer.ShopCategoryId;
    public TimeModel EndTime => ChainOffer.ExpireTime;
    public bool IsBuyable => ChainOffer.CanBeBought && !ChainOffer.IsFullyBought;
    public OfferValueMultiplier ValueMultiplier => ChainOffer.ValueMultiplier;
    public string Title => ChainOffer.ShopTitle;
    public AssetBundleEntryModel? Picture => ChainOffer.Style.ShopItem;
    public IEnumerable<PackAmountElementContentModel> Things =>
        ChainOffer
            .LinkedOfferStates.Where(link => !link.IsBought)
            .Select(link => link.ShopBundleModel?.Reward.FirstPackElement)
            .OfType<PackAmountElementContentModel>();

    public void OpenWindow(Game game)
    {
        // What is announced on the main screen has its announcement on the shelf already.
        if (ChainOffer.Version == ChainOfferVersionType.Old)
            game.GameStateMachine.ChangeState<VisualChainOfferWindowState, ChainOfferModel>(ChainOffer);
        else
            game.ChainOfferManager.SetChainOfferState(ChainOffer);
        game.ChainOfferManager.SendChainOfferWindowOpened(ChainOfferWindowOpenedNotification.Source.SHOP, ChainOffer);
    }

    public override void Dispose()
    {
        ChainOffer.Unregister(NotifyChanged);
        base.Dispose();
    }
}
