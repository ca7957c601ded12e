using Tarnhook.Content;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Ui.Shared;

/// <summary>An amount of one resource to pay, or the price of a product in the store.</summary>
public sealed class PriceModel : UpdatableModel
{
    public PriceModel(SinglePriceContentModel price) => Update(price);

    public PriceModel(SinglePriceContentModel price, int multiplier) =>
        Update(price.Price * multiplier, price.ResourceType.Id);

    public PriceModel(SinglePrice price) => Update(price);

    public PriceModel(int amount, string resourceId) => Update(amount, resourceId);

    public PriceModel(InAppPriceModel price) => InAppPriceModel = price;

    /// <summary>A product of the store that is sold for an amount in the game.</summary>
    public PriceModel(InAppPriceModel price, SinglePriceContentModel inGamePrice)
    {
        IsPricePointInGamePrice = true;
        InAppPriceModel = price;
        Update(inGamePrice);
    }

    /// <summary>What the player would pay now: the store, or the game where that is allowed and he has enough.</summary>
    public static PriceModel Of(InAppPriceModel price) =>
        price is { ShowOrUseAltInGamePrice: true, DefaultAltInGamePrice: { } inGame } ? new(price, inGame) : new(price);

    public int Amount { get; private set; }
    public string? ResourceId { get; private set; }
    public InAppPriceModel? InAppPriceModel { get; }
    public bool IsPricePointInGamePrice { get; }
    public bool IsValid => !string.IsNullOrEmpty(ResourceId);
    public bool IsInApp => InAppPriceModel is not null;
    public bool IsFree => Amount == 0 && InAppPriceModel is null;

    public void Update(SinglePrice price) => Update(new SinglePriceContentModel(price));

    public void Update(SinglePriceContentModel price) => Update(price.Price, price.ResourceType.Id);

    public void Update(PriceModel other) => Update(other.Amount, other.ResourceId);

    public void Update(int amount) => Update(amount, ResourceId);

    public void Update(int amount, string? resourceId)
    {
        Amount = amount;
        ResourceId = resourceId;
        NotifyChanged();
    }
}

/// <summary>Whether the player can pay.</summary>
public static class PriceExtension
{
    public static bool IsPriceAffordable(this PriceModel price, ResourcesModel wallet) =>
        price.IsFree
        || (price.IsValid && wallet.GetResource(price.ResourceId!) is { } owned && owned.Amount >= price.Amount);

    public static bool IsPriceAffordable(this IEnumerable<PriceModel> prices, ResourcesModel wallet) =>
        prices.All(p => p.IsPriceAffordable(wallet));
}
