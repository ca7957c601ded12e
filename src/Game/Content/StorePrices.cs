namespace Tarnhook.Content;

/// <summary>What an offer costs in the store that the game was bought in, and in the game itself where that is allowed.</summary>
/// <remarks>There is no store on the desktop: no product has a price there, so only the price in the game counts.</remarks>
public class InAppPriceModel(string id = "", PriceContentModel? altInGamePrice = null) : UpdatableModel
{
    public const string DEFAULT_INVALID_VALUE = "?";
    public const string SHOW_BOTH_PRICES = "showBothPrices";

    /// <summary>Of the product in the store.</summary>
    public string Id => id;
    public PriceContentModel? AltInGamePrice => altInGamePrice;
    public SinglePriceContentModel? DefaultAltInGamePrice => altInGamePrice?.DefaultPrice;
    public bool IsAltInGamePriceAvailable => DefaultAltInGamePrice is not null;
    public virtual bool UseAltInGamePrice => IsAltInGamePriceAvailable;
    public virtual bool ShowBothInAppAndAltInGamePrices => false;
    public bool ShowOrUseAltInGamePrice => UseAltInGamePrice || ShowBothInAppAndAltInGamePrices;
    public virtual bool IsLocalizedPriceValid => false;
    public virtual string LocalizedPrice => DEFAULT_INVALID_VALUE;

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
