namespace Tarnhook.Features.Shop;

/// <summary>A product as the store has it.</summary>
public interface IProduct
{
    bool AvailableToPurchase { get; }
    string Id { get; }
    string IsoCurrencyCode { get; }
    decimal LocalizedPrice { get; }

    /// <summary>As the store writes it, with the sign of the currency.</summary>
    string LocalizedPriceString { get; }

    /// <summary>Empty while nothing is paid and open.</summary>
    string TransactionID { get; }

    /// <summary>The store has named its price.</summary>
    bool IsInitialized { get; }
}

/// <summary>Something that was paid, and has to be checked.</summary>
/// <param name="Payload">The receipt, as the store has written it.</param>
public sealed record Purchase(string ItemId, string TransactionId, string Payload, string Signature = "");

/// <summary>A store for real money. The game has none; this is what one would have to be.</summary>
public interface IStore
{
    /// <summary>As the server knows it.</summary>
    Protocol.Store Kind { get; }

    /// <exception cref="StoreException">It can't be reached now.</exception>
    Task<IReadOnlyList<IProduct>> Open(IReadOnlyCollection<string> products, IStoreListener game);

    /// <summary>The answer comes to the listener: at once, after another start of the game, or never.</summary>
    /// <param name="payload">By which the server knows what it is for.</param>
    void Buy(string product, string payload);

    /// <summary>From one subscription to another of the same group.</summary>
    void Change(string from, string to, string payload, int proration);

    /// <summary>The player has what he paid for. Until then each start delivers it again.</summary>
    void Finish(string transaction);

    /// <summary>Delivers once more whatever the player has paid for and not got.</summary>
    void Restore();
}

/// <summary>Hears of payments, from any thread.</summary>
public interface IStoreListener
{
    void Delivered(Purchase purchase);

    /// <summary>It will be paid later, or counts from later on.</summary>
    void Deferred(Purchase purchase);

    /// <param name="reason">Such as "UserCancelled".</param>
    void Failed(string product, string reason);
    void Restored(bool success, string error);
}

public sealed class StoreException(string message) : Exception(message);

/// <summary>Why a payment has come to nothing.</summary>
public readonly record struct PurchaseFailureContext(string Reason)
{
    public const string UserCancelled = "UserCancelled";

    /// <summary>Nobody has changed his mind: something went wrong.</summary>
    public bool IsError => Reason is not (UserCancelled or "Unknown");

    public string GetLogWithPrefix(string prefix) => $"{prefix}, reason: {Reason}";
}
