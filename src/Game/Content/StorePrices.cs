using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>The store behind prices in money. Without one nothing is sold for money, and nobody sees such a price.</summary>
public interface IStoreFront
{
    /// <summary>Whose products the design data lists; <see cref="StoreEnumProto.UNDEFINED"/> when there is none.</summary>
    StoreEnumProto Store { get; }

    /// <summary>Products have come, or their prices have changed.</summary>
    OrderedDelegate ProductsChanged { get; }

    /// <summary>What the store asks, in its own currency; none while it has not said so.</summary>
    string? GetLocalizedPrice(string productId);

    /// <summary>What paying it brings a guest of honour; 0 while the player is none.</summary>
    int GetVipPoints(string productId);

    /// <summary>The player has that much in the game.</summary>
    bool HasResources(SinglePriceContentModel price);
}

/// <summary>What an offer costs in a store, and in the game itself where that is allowed.</summary>
public class InAppPriceModel : UpdatableModel
{
    public const string DEFAULT_INVALID_VALUE = "?";
    public const string SHOW_BOTH_PRICES = "showBothPrices";

    readonly bool ignorePricePointInGamePrice;

    public InAppPriceModel(string id = "", PriceContentModel? altInGamePrice = null) =>
        (Id, AltInGamePrice) = (id, altInGamePrice);

    /// <summary>Takes the product of the store that there is; without one the model has no id.</summary>
    public InAppPriceModel(InAppPurchasePriceProto record)
    {
        (ignorePricePointInGamePrice, SkipVipPoints) = (record.ignorePricePointInGamePrice, record.skipVipPoints);
        Id = LiveContent.GetProductId(record) ?? "";
        AltInGamePrice = LiveContent.GetPricePointInGamePrice(LiveContent.GetInAppPurchasePack(Id)?.StoreValue);
        LiveContent.StoreFront?.ProductsChanged.Add(NotifyChanged);
    }

    /// <summary>Of the product in the store.</summary>
    public string Id { get; }
    public bool SkipVipPoints { get; }
    public int VipPoints => SkipVipPoints ? 0 : LiveContent.StoreFront?.GetVipPoints(Id) ?? 0;
    public bool ShowVipPoints => VipPoints > 0;
    public PriceContentModel? AltInGamePrice { get; }
    public SinglePriceContentModel? DefaultAltInGamePrice => AltInGamePrice?.DefaultPrice;
    public bool IsAltInGamePriceAvailable =>
        DefaultAltInGamePrice is not null
        && !ignorePricePointInGamePrice
        && (LiveContent.StoreFront is null || LiveContent.Settings.UsePricePointInGamePrices);

    /// <summary>The player can pay in the game, so he does.</summary>
    public virtual bool UseAltInGamePrice =>
        IsAltInGamePriceAvailable && LiveContent.StoreFront?.HasResources(DefaultAltInGamePrice!) != false;
    public virtual bool ShowBothInAppAndAltInGamePrices => IsShowBothPricesTestEnabled && IsAltInGamePriceAvailable;
    public bool ShowOrUseAltInGamePrice => UseAltInGamePrice || ShowBothInAppAndAltInGamePrices;
    public virtual bool IsLocalizedPriceValid => LiveContent.StoreFront?.GetLocalizedPrice(Id) is { Length: > 0 };
    public virtual string LocalizedPrice =>
        LiveContent.StoreFront?.GetLocalizedPrice(Id) is { Length: > 0 } price ? price : DEFAULT_INVALID_VALUE;

    static bool IsShowBothPricesTestEnabled =>
        LiveContent.IsInitialized && LiveContent.GetAbOption(SHOW_BOTH_PRICES, defaultValue: false);

    public string GetBothPricesString(string inGamePrice) => $"{inGamePrice}  |  {LocalizedPrice}";
}

/// <summary>An offer whose price can change.</summary>
public interface IBaseUpdatableOfferedModel : IUpdatableModel
{
    string Id { get; }
    InAppPriceModel? InAppPrice { get; }
}

/// <summary>The price on a button: an amount of a resource, or that of an offer in the store.</summary>
public sealed class PriceElementUpdatableModel : UpdatableModel
{
    public PriceElementUpdatableModel() { }

    public PriceElementUpdatableModel(SinglePriceContentModel? price) => SinglePriceContentModel = price;

    public PriceElementUpdatableModel(PriceContentModel? price) => SinglePriceContentModel = price?.DefaultPrice;

    public PriceElementUpdatableModel(IBaseUpdatableOfferedModel offer)
    {
        UpdatableOfferedModel = offer;
        offer.Register(NotifyChanged);
        if (offer.InAppPrice is { } price)
            price.Register(NotifyChanged);
        else
            Log.Error($"Invalid PriceElementUpdatableModel {offer.Id} missing in-app price.", "Store");
    }

    public IBaseUpdatableOfferedModel? UpdatableOfferedModel { get; }
    public SinglePriceContentModel? SinglePriceContentModel { get; }

    public override void Dispose()
    {
        base.Dispose();
        UpdatableOfferedModel?.InAppPrice?.Unregister(NotifyChanged);
        UpdatableOfferedModel?.Unregister(NotifyChanged);
    }
}
