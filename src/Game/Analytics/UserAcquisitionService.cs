namespace Tarnhook.Analytics;

/// <summary>A service outside the game that is told what players do. This is all that one would have to be.</summary>
public interface IEventService
{
    bool HasStarted { get; }

    /// <param name="customerId">By which it can tell players apart; empty while nobody has logged in.</param>
    /// <param name="onStarted">Also when it could not start: others wait for that. On any thread.</param>
    void Start(string customerId, Action onStarted);

    void Send(string name, IReadOnlyDictionary<string, string> parameters);
}

/// <summary>Stands for all of them: it writes down what they would have been told.</summary>
public sealed class DiaryService : IEventService
{
    public bool HasStarted { get; private set; }

    public void Start(string customerId, Action onStarted)
    {
        HasStarted = true;
        onStarted();
    }

    public void Send(string name, IReadOnlyDictionary<string, string> parameters) =>
        Diary.Write(name, parameters.Select(each => new KeyValuePair<string, object?>(each.Key, each.Value)));
}

/// <summary>Whether the player has agreed to be watched. Here that is the switch of the diary, and nobody has to be asked.</summary>
public static class Tracker
{
    public enum Status
    {
        Unknown = 0,
        Authorized = 1,
        Denied = 2,
    }

    public static Status GetStatus() => Diary.HasAgreed ? Status.Authorized : Status.Denied;

    public static void SendStatusEvent() => new TrackingStatusEvent((int)GetStatus()).Send();
}

/// <summary>Starts the services outside, one after the other, and hands on what they know of the player's way to the game.</summary>
public static class UserAcquisitionService
{
    public const string LogTag = "User Acquisition";

    static readonly DiaryService diary = new();

    public static IEventService Firebase { get; set; } = diary;
    public static IEventService Facebook { get; set; } = diary;
    public static IEventService AppsFlyer { get; set; } = diary;

    /// <summary>What has led to the first start.</summary>
    public static event Action<IReadOnlyDictionary<string, object?>>? AppsFlyerConversionData;

    /// <summary>What has led to this one.</summary>
    public static event Action<IReadOnlyDictionary<string, object?>>? AppsFlyerAppOpenAttribution;

    /// <param name="customerId">The player's number.</param>
    public static void Initialize(string customerId)
    {
        Start(Firebase, customerId);
        Start(Facebook, customerId);
        Tracker.SendStatusEvent();
        Start(AppsFlyer, customerId);
    }

    /// <summary>Before anybody has logged in.</summary>
    /// <param name="onStarted">Called in any case.</param>
    public static void SetupFirebase(Action onStarted) => Start(Firebase, "", onStarted);

    static void Start(IEventService service, string customerId, Action? onStarted = null)
    {
        if (service.HasStarted)
        {
            onStarted?.Invoke();
            return;
        }
        try
        {
            service.Start(
                customerId,
                () =>
                {
                    UserAcquisitionEvents.TryFlushQueue();
                    onStarted?.Invoke();
                }
            );
        }
        catch (Exception e)
        {
            Log.Exception($"{service.GetType().Name} could not start.", e, LogTag);
            onStarted?.Invoke();
        }
    }

    /// <summary>For a service that knows such things.</summary>
    public static void TellConversionData(IReadOnlyDictionary<string, object?> data) =>
        AppsFlyerConversionData?.Invoke(data);

    /// <inheritdoc cref="TellConversionData"/>
    public static void TellAppOpenAttribution(IReadOnlyDictionary<string, object?> data) =>
        AppsFlyerAppOpenAttribution?.Invoke(data);
}
