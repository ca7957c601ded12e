namespace Tarnhook.Analytics;

/// <summary>
/// Links that a service outside knows of: the one that has led to the first start, and each that opens the game. They wait
/// until somebody has logged in.
/// </summary>
public static class DeeplinkService
{
    const string Tag = "Deeplinks";
    const string Prefix = "deep_link_";
    const string ValueKey = Prefix + "value";

    /// <summary>Of invitations, which have no such name.</summary>
    static readonly string[] others = ["playerId", "clanId", "referralCode"];

    static readonly Queue<IReadOnlyDictionary<string, string>> waiting = [];
    static Action<IReadOnlyDictionary<string, string>>? listener;

    /// <summary>From now on it hears of them. Services may tell one as soon as they start; a new start of the game asks again.</summary>
    public static void Listen()
    {
        UserAcquisitionService.AppsFlyerConversionData -= OnConversionData;
        UserAcquisitionService.AppsFlyerConversionData += OnConversionData;
        UserAcquisitionService.AppsFlyerAppOpenAttribution -= OnData;
        UserAcquisitionService.AppsFlyerAppOpenAttribution += OnData;
    }

    /// <summary>From now on links are followed by this one, also those that have waited.</summary>
    public static void OpenQueue(Action<IReadOnlyDictionary<string, string>> follow)
    {
        listener = follow;
        while (waiting.TryDequeue(out var data))
            Follow(data);
    }

    /// <summary>It comes at each start, and counts at the first: an invitation only where that is said for certain.</summary>
    public static void OnConversionData(IReadOnlyDictionary<string, object?> data)
    {
        var isFirst = data.GetValueOrDefault("is_first_launch");
        if (isFirst is false)
            Log.Info("Not first launch, cancelling.", Tag);
        else
            Take(data, hasInvitation: bool.TryParse($"{isFirst}", out bool isSaid) && isSaid);
    }

    public static void OnData(IReadOnlyDictionary<string, object?> data) => Take(data, hasInvitation: true);

    static void Take(IReadOnlyDictionary<string, object?> data, bool hasInvitation)
    {
        var link = data.Where(each =>
                each.Value is string
                && (each.Key.StartsWith(Prefix, StringComparison.Ordinal) || hasInvitation && others.Contains(each.Key))
            )
            .ToDictionary(each => each.Key, each => (string)each.Value!);
        if (link.Count == 0)
            return;
        if (listener is null)
            waiting.Enqueue(link);
        else
            Follow(link);
    }

    static void Follow(IReadOnlyDictionary<string, string> link)
    {
        switch (link.GetValueOrDefault(ValueKey))
        {
            case "gift_code" when !link.ContainsKey(Prefix + "code"):
                Log.Error("A parameter is missing for this callback! - code", Tag);
                break;
            case "test":
                Log.Info($"Test: {link.GetValueOrDefault(Prefix + "x")}", Tag);
                break;
            default:
                Framework.Root.Faults.Run(() => listener!(link));
                break;
        }
    }

    /// <summary>As if nobody had ever logged in.</summary>
    internal static void Forget()
    {
        waiting.Clear();
        listener = null;
    }
}
