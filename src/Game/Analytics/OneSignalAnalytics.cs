using Tarnhook.Features.Shop;

namespace Tarnhook.Analytics;

/// <summary>Messages that reach a player while he does not play. No computer brings any; this is what a service would have to be.</summary>
public interface IPushService
{
    /// <summary>By which the service knows this machine; empty where it knows none.</summary>
    string SubscriptionId { get; }

    /// <param name="onTapped">Called with what a message holds that the player has pressed.</param>
    void Start(Action<IReadOnlyDictionary<string, object?>> onTapped);
    void LogIn(string externalId);
    void LogOut();
    void AddTags(IReadOnlyDictionary<string, string> tags);
    void AskForPermission();
}

/// <summary>Tells the service for messages who plays here, and takes the gifts that they bring.</summary>
public sealed class OneSignalAnalytics(Game game) : IAnalytics
{
    const string ExternalIdKey = "OneSignalExternalId";
    const string ProductId = "TK_";
    const string GiftCodeKey = "giftCode";

    static bool initializedOnce;

    /// <summary>Tags that came before anybody had logged in.</summary>
    IReadOnlyDictionary<string, string>? waiting;
    bool isKnown;

    /// <summary>None on a computer.</summary>
    public static IPushService? Service { get; set; }

    public void StartSession()
    {
        if (!initializedOnce)
            Service?.Start(OnTapped);
        initializedOnce |= Service is not null;
        game.AccountManager.tagsAvailable.Add(UpdateTags);
    }

    public void StopSession() => game.AccountManager.tagsAvailable.Remove(UpdateTags);

    public void Login(string playerId, bool registration, int playerNumber)
    {
        if (Service is null)
            return;
        var id = ProductId + playerNumber;
        // Somebody else has played here before.
        if (Prefs.Text(ExternalIdKey) is { Length: > 0 } before && before != id)
            Service.LogOut();
        Service.LogIn(id);
        Prefs.Set(ExternalIdKey, id);
        Prefs.Flush();
        if (Service.SubscriptionId is { Length: > 0 } subscription)
            game.ConnectionManager.SendData(new Protocol.OneSignalIdSubmit { oneSignalId = subscription });
        isKnown = true;
        UpdateTags(waiting);
        Service.AskForPermission();
    }

    public void UpdateTags(IReadOnlyDictionary<string, string>? tags)
    {
        if (tags is null)
            return;
        if (isKnown)
            Service?.AddTags(tags);
        else
            waiting = tags;
    }

    internal static void OnTapped(IReadOnlyDictionary<string, object?> data)
    {
        if (data.GetValueOrDefault(GiftCodeKey) is string { Length: > 0 } code)
            GiftCodeManager.QueueGiftCode(code);
    }
}
