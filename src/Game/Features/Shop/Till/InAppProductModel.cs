namespace Tarnhook.Features.Shop;

/// <summary>A product of the design with what the store asks for it.</summary>
public sealed class InAppProductModel(InAppPurchaseShopItemContentModel contentItem, IProduct product)
{
    const string Separators = ".,\u00A0 \u2019/`'";

    public InAppPurchaseShopItemContentModel ContentItem => contentItem;
    public string ProductId => product.Id;
    public bool IsInitialized => product.IsInitialized;
    public string OverridePrice => contentItem.GetPriceOverride();

    /// <summary>With the letters of the currency, as fonts may lack its sign: "4,99 EUR".</summary>
    public string LocalizedPrice =>
        $"{GetCurrencyNumberFromString(product.LocalizedPriceString)} {product.IsoCurrencyCode}";

    /// <summary>The number alone, in the manner of the store.</summary>
    public static string GetCurrencyNumberFromString(string price) =>
        string.Concat(price.Where(c => char.IsDigit(c) || Separators.Contains(c) || char.IsWhiteSpace(c)))
            .Trim()
            .Trim([.. Separators]);
}

/// <summary>What others are told about a payment.</summary>
public sealed record PurchaseDataModel(string TransactionId, string Name, decimal Price, string CurrencyCode)
{
    public static PurchaseDataModel CreateFromItem(IProduct product, string? transactionId = null) =>
        new(transactionId ?? product.TransactionID, product.Id, product.LocalizedPrice, product.IsoCurrencyCode);
}
