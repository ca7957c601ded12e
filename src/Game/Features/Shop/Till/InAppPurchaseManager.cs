namespace Tarnhook.Features.Shop;

/// <summary>The store with its products, for the main thread.</summary>
public sealed class InAppPurchaseManager(IStore store) : IStoreListener
{
    readonly Dictionary<string, IProduct> allProducts = [];

    /// <summary>What was delivered and is still to be finished; of one product there may be several.</summary>
    readonly List<Purchase> open = [];

    public OrderedDelegate initialized { get; } = new();
    public OrderedDelegate<string> initializationFailed { get; } = new();
    public OrderedDelegate<Purchase> productBought { get; } = new();
    public OrderedDelegate<Purchase> productPurchaseDeferred { get; } = new();
    public OrderedDelegate<string, PurchaseFailureContext> buyItemFailed { get; } = new();
    public OrderedDelegate<bool, string> transactionsRestored { get; } = new();

    public Protocol.Store Store => store.Kind;
    public bool IsInitialized { get; private set; }

    /// <summary>Asks for prices. What was paid before and never came is delivered meanwhile.</summary>
    public async Task InitializeWithProductIds(IReadOnlyCollection<string> products)
    {
        try
        {
            foreach (var product in await store.Open(products, this))
                allProducts[product.Id] = product;
        }
        catch (StoreException e)
        {
            initializationFailed.Invoke(e.Message);
            return;
        }
        IsInitialized = true;
        initialized.Invoke();
    }

    /// <summary>None for what the store does not have.</summary>
    public IProduct? GetProduct(string id) => allProducts.GetValueOrDefault(id);

    public void BuyProduct(string itemId, string payload) => store.Buy(itemId, payload);

    public void ChangeSubscription(string currentItemId, string newItemId, string payload, int prorationMode) =>
        store.Change(currentItemId, newItemId, payload, prorationMode);

    public void ConsumeProduct(string itemId)
    {
        if (open.Find(each => each.ItemId == itemId) is { } purchase)
            ConsumeTransaction(purchase.TransactionId);
        else
            Log.Warning($"Item '{itemId}' could not be retrieved!", "Store");
    }

    /// <summary>This one payment, whatever else was paid for the same product.</summary>
    public void ConsumeTransaction(string transaction)
    {
        open.RemoveAll(each => each.TransactionId == transaction);
        store.Finish(transaction);
    }

    public void ConfirmPendingPurchases()
    {
        foreach (var purchase in open.ToList())
            ConsumeTransaction(purchase.TransactionId);
    }

    public void RestoreTransactions() => store.Restore();

    void IStoreListener.Delivered(Purchase purchase) =>
        MainThread.Now(() =>
        {
            open.Add(purchase);
            productBought.Invoke(purchase);
        });

    void IStoreListener.Deferred(Purchase purchase) => MainThread.Now(() => productPurchaseDeferred.Invoke(purchase));

    void IStoreListener.Failed(string product, string reason) =>
        MainThread.Now(() => buyItemFailed.Invoke(product, new(reason)));

    void IStoreListener.Restored(bool success, string error) =>
        MainThread.Now(() => transactionsRestored.Invoke(success, error));
}
