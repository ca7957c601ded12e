using System.Globalization;
using System.Text.RegularExpressions;

namespace Tarnhook.Analytics;

/// <summary>An event for a service outside, which waits until that has started.</summary>
public interface ICachedEvent
{
    bool ReadyToSend { get; }
    void Flush();

    /// <summary>What is wrong with it; none when nothing is.</summary>
    string? Validate();
}

/// <summary>For whoever finds out what has brought a player.</summary>
public sealed partial class AppsFlyerCachedEvent(string name, IReadOnlyDictionary<string, string>? parameters = null)
    : ICachedEvent
{
    public const int MinEventNameLength = 2,
        MaxEventNameLength = 40,
        MaxParameterValueLength = 1000;

    readonly IReadOnlyDictionary<string, string> parameters = parameters ?? new Dictionary<string, string>();

    public bool ReadyToSend => UserAcquisitionService.AppsFlyer.HasStarted;

    public void Flush() => UserAcquisitionService.AppsFlyer.Send(name, parameters);

    public string? Validate() =>
        name.Length > MaxEventNameLength ? $"{this} name exceeds length limit: {MaxEventNameLength}"
        : name.Length < MinEventNameLength ? $"{this} name is below minimum length limit: {MinEventNameLength}"
        : !Name.IsMatch(name) ? $"{this} name can only contain digits, characters and underscore."
        : parameters.Values.FirstOrDefault(value => value.Length > MaxParameterValueLength) is { } tooLong
            ? $"{this} parameter value {tooLong} exceeds length limit: {MaxParameterValueLength}"
        : null;

    public override string ToString() => $"AppsFlyer event [{name}]";

    [GeneratedRegex("^[a-zA-Z][a-zA-Z0-9_]*$")]
    private static partial Regex Name { get; }
}

/// <summary>For the platform's own statistics.</summary>
public sealed class FirebaseCachedEvent(string name, IReadOnlyDictionary<string, string> parameters) : ICachedEvent
{
    public const int MaxEventNameLength = 40,
        MaxParameterCount = 25,
        MaxParameterNameLength = 40,
        MaxParameterValueLength = 100;

    public bool ReadyToSend => UserAcquisitionService.Firebase.HasStarted;

    public void Flush() => UserAcquisitionService.Firebase.Send(name, parameters);

    public string? Validate()
    {
        if (name.Length > MaxEventNameLength)
            return $"{this} name exceeds length limit: {MaxEventNameLength}";
        if (parameters.Count > MaxParameterCount)
            return $"{this} parameters count exceeds limit: {MaxParameterCount}";
        foreach (var (key, value) in parameters)
            if (key.Length > MaxParameterNameLength)
                return $"{this} parameter name {key} exceeds length limit: {MaxParameterNameLength}";
            else if (value.Length > MaxParameterValueLength)
                return $"{this} parameter value {value} exceeds length limit: {MaxParameterValueLength}";
        return null;
    }

    public override string ToString() => $"Firebase event [{name}]";
}

/// <summary>All that services outside are told, under the names that they know. Any thread may report.</summary>
public static class UserAcquisitionEvents
{
    static readonly System.Threading.Lock gate = new();
    static readonly List<ICachedEvent> EventsQueue = [];

    public static void ReportRegistration(string method) =>
        Attribute("af_complete_registration", ("af_registration_method", method));

    public static void ReportLogin() => Attribute("af_login");

    public static void ReportInvite(string context) => Attribute("af_invite", ("af_description", context));

    public static void ReportInitiatedPurchase(
        decimal price,
        string itemId,
        string itemType,
        string currency,
        int quantity
    ) =>
        Attribute(
            "af_initiated_checkout",
            ("af_price", Text(price)),
            ("af_content_id", itemId),
            ("af_content_type", itemType),
            ("af_currency", currency),
            ("af_quantity", Text(quantity))
        );

    public static void ReportPurchase(
        string transactionId,
        string itemId,
        string itemType,
        decimal price,
        string currency,
        int quantity
    ) =>
        Attribute(
            "af_purchase",
            ("af_content_id", itemId),
            ("af_content_type", itemType),
            ("af_quantity", Text(quantity)),
            ("af_price", Text(price)),
            ("af_revenue", Text(price)),
            ("af_currency", currency),
            ("af_receipt_id", transactionId)
        );

    public static void ReportUniquePurchase() => Attribute("hvn_unique_purchase");

    public static void ReportXthFishCaught(int x) => Attribute($"hvn_{x}th_fish_caught");

    public static void ReportOneDayRetention() => Both("hvn_oneDayRetention");

    public static void ReportSevenDaysRetention() => Both("hvn_sevenDaysRetention");

    public static void ReportFisheryUnlocked(string fisheryId) =>
        Both("hvn_fishery_unlocked", ("fishery_id", fisheryId));

    public static void ReportFirstHcSpent(int amount) => Both("hvn_first_HC_spent", ("amount", Text(amount)));

    public static void ReportReventThresholdAchieved(string eventName, string thresholdId) =>
        Both("hvn_revent", ("event_name", eventName), ("treshold_id", thresholdId));

    public static void ReportXthLuresUpgrade(int x) => Both($"hvn_{x}th_lures_upgrade");

    public static void ReportYthHunts(int y) => Both($"hvn_{y}th_hunts");

    public static void ReportXthLuresUpgradesAndYthHunts(int x, int y) =>
        Both($"hvn_{x}th_lures_upgrade_and_{y}th_hunts");

    public static void ReportExternalStorePurchase(string productId, string price, string currency, string quantity) =>
        TrySendEvent(
            new FirebaseCachedEvent(
                "in_app_purchase",
                Pairs([
                    ("product_id", productId),
                    ("price", price),
                    ("value", price),
                    ("quantity", quantity),
                    ("currency", currency),
                ])
            )
        );

    static string Text(IFormattable number) => number.ToString(null, CultureInfo.InvariantCulture);

    static Dictionary<string, string> Pairs((string Key, string Value)[] parameters) =>
        parameters.ToDictionary(each => each.Key, each => each.Value);

    static void Attribute(string name, params (string, string)[] parameters) =>
        TrySendEvent(new AppsFlyerCachedEvent(name, Pairs(parameters)));

    /// <summary>Who is both services is told once.</summary>
    static void Both(string name, params (string, string)[] parameters)
    {
        Attribute(name, parameters);
        if (!ReferenceEquals(UserAcquisitionService.Firebase, UserAcquisitionService.AppsFlyer))
            TrySendEvent(new FirebaseCachedEvent(name, Pairs(parameters)));
    }

    internal static void TrySendEvent(ICachedEvent each)
    {
        if (each.Validate() is { } wrong)
            Log.Error(wrong, UserAcquisitionService.LogTag);
        else if (each.ReadyToSend)
            each.Flush();
        else
        {
            lock (gate)
                EventsQueue.Add(each);
            Log.Info($"{each} has been cached and will be sent later", UserAcquisitionService.LogTag);
        }
    }

    /// <summary>A service has started: what has waited for it goes out, the newest first.</summary>
    internal static void TryFlushQueue()
    {
        List<ICachedEvent> ready;
        lock (gate)
        {
            ready = EventsQueue.FindAll(static each => each.ReadyToSend);
            EventsQueue.RemoveAll(ready.Contains);
        }
        ready.Reverse();
        foreach (var each in ready)
            Framework.Root.Faults.Run(each, static waited => waited.Flush());
    }
}
