using System.Text.Json;

namespace Tarnhook.Analytics;

/// <summary>The columns of an event.</summary>
public interface IContract
{
    /// <summary>Adds what was not known when the event happened.</summary>
    void PreSend(CoreConfig core);

    /// <summary>What is wrong with it; none when nothing is.</summary>
    string? Validate();
}

/// <summary>An event as the maker's own service takes it: a call that names an application and a table of it.</summary>
public abstract class Event<T>(string appName, string tableName, T data) : IEvent
    where T : IContract
{
    public string jsonrpc => "2.0";
    public string method => "trackPublicEvent";
    public Params @params => new(appName, tableName, data);

    public readonly record struct Params(string app, string table, T columns);

    public string TableName => tableName;
    public T Data => data;

    IContract IEvent.Data => data;

    public virtual void Send() => AnalyticsService.Send(this);

    public override string ToString() => $"[{tableName}] ({appName}) - {JsonSerializer.Serialize(data)}";
}

/// <summary>Any of them.</summary>
public interface IEvent
{
    string TableName { get; }
    IContract Data { get; }
}

/// <summary>Who plays what, since when.</summary>
public class GrowthToolsContract : IContract
{
    public string game_id { get; private set; } = "";
    public long player_id { get; private set; }
    public long ts { get; } = DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    public void PreSend(CoreConfig core) => (game_id, player_id) = (core.AppId, core.PlayerId);

    public virtual string? Validate() =>
        string.IsNullOrWhiteSpace(game_id) ? "Game ID can't be null or empty"
        : player_id < 0 ? "Player ID can't be negative"
        : null;
}

public abstract class GrowthToolsEvent<T>(string tableName, T data) : Event<T>("growth_tools", tableName, data)
    where T : GrowthToolsContract;

public sealed class StopwatchLoadingContract : GrowthToolsContract
{
    public int time_ms { get; } = (int)(DateTime.Now - Process.StartTime).TotalMilliseconds;

    static System.Diagnostics.Process Process => System.Diagnostics.Process.GetCurrentProcess();
}

/// <summary>How long a player has waited for the game. Only the first start of a run counts.</summary>
public sealed class StopwatchLoadingEvent()
    : GrowthToolsEvent<StopwatchLoadingContract>("stopwatch_loading_event", new())
{
    static bool wasLoadingEventSentThisSession;

    public override void Send()
    {
        if (!wasLoadingEventSentThisSession)
            base.Send();
        wasLoadingEventSentThisSession = true;
    }
}

public sealed class TrackingStatusContract(int status) : GrowthToolsContract
{
    public int status { get; } = status;

    public override string? Validate() => status < 0 ? "Status can't be negative" : base.Validate();
}

/// <summary>Whether the player has agreed.</summary>
public sealed class TrackingStatusEvent(int status)
    : GrowthToolsEvent<TrackingStatusContract>("tracking_status_event", new(status));

/// <summary>Somebody wants to invite others.</summary>
public sealed class ViralityInvitationLinkGeneratedEvent()
    : GrowthToolsEvent<GrowthToolsContract>("virality_invitation_link_generated_event", new());

public sealed class LocalizationLoadingContract(string eventName, TimeSpan duration) : GrowthToolsContract
{
    public string event_name { get; } = eventName;
    public int duration_ms { get; } = (int)duration.TotalMilliseconds;
}

/// <summary>How long a step of loading the texts has taken.</summary>
public sealed class LocalizationLoadingEvent(string name, TimeSpan time)
    : GrowthToolsEvent<LocalizationLoadingContract>("localization_loading_event", new(name, time));

public sealed class KilnStatsContract(string eventName, IReadOnlyCollection<KeyValuePair<string, object?>> values)
    : IContract
{
    public string app { get; private set; } = "";
    public string player_id { get; private set; } = "";
    public string app_version => Framework.Common.Config.VersionName;
    public string device_model => "desktop";
    public string event_name => eventName;
    public string parameters { get; } = values.Count == 0 ? "null" : Diary.Json(values);
    public long ts { get; } = DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    public void PreSend(CoreConfig core) => (app, player_id) = (core.AppId, $"{core.PlayerId}");

    public string? Validate() =>
        string.IsNullOrWhiteSpace(app) ? "App can't be null or empty"
        : string.IsNullOrWhiteSpace(player_id) ? "Player ID can't be null or empty"
        : string.IsNullOrWhiteSpace(event_name) ? "Event name can't be null or empty"
        : null;
}

/// <summary>Anything else that a library has to tell.</summary>
public sealed class KilnStatsEvent(string name, IReadOnlyCollection<KeyValuePair<string, object?>> values)
    : Event<KilnStatsContract>("kiln_stats", "event", new(name, values));

/// <summary>
/// The maker's own service. Events wait until it is known who plays; then they are completed, checked and handed over. What
/// there is to hand them to here is the diary.
/// </summary>
public static class AnalyticsService
{
    const string Tag = "Analytics";

    /// <summary>Nobody plays for ever without a server.</summary>
    const int MostWaiting = 500;

    static readonly Queue<IEvent> queue = [];
    static readonly System.Threading.Lock gate = new();
    static CoreConfig? core;

    /// <summary>Takes what is complete: another service can be put in.</summary>
    public static Action<IEvent> DoSend { get; set; } = WriteDown;

    static AnalyticsService() => CoreService.AddInitListener(InitWithCore);

    public static void Send(IEvent evt)
    {
        lock (gate)
            if (core is null)
            {
                Log.Debug($"Event [{evt.TableName}] waiting for Analytics service to initialize...", Tag);
                if (queue.Count < MostWaiting)
                    queue.Enqueue(evt);
                return;
            }
        CompleteAndSend(evt);
    }

    public static void InitWithCore(CoreConfig config)
    {
        IEvent[] waiting;
        lock (gate)
        {
            core = config;
            waiting = [.. queue];
            queue.Clear();
        }
        foreach (var evt in waiting)
            CompleteAndSend(evt);
    }

    /// <summary>As if nobody had ever logged in.</summary>
    internal static void Forget()
    {
        lock (gate)
        {
            core = null;
            queue.Clear();
        }
    }

    static void CompleteAndSend(IEvent evt)
    {
        evt.Data.PreSend(core!);
        if (evt.Data.Validate() is { } wrong)
            Log.Error(
                $"{wrong}. Data for \"{evt.TableName}\" event failed to validate! This event will be dropped",
                Tag
            );
        else
            DoSend(evt);
    }

    /// <summary>What libraries tell stands there already: it does not wait until somebody has logged in.</summary>
    static void WriteDown(IEvent evt)
    {
        if (evt is KilnStatsEvent || !Diary.IsKept)
            return;
        Diary.Write(
            evt.TableName,
            from column in evt.Data.GetType().GetProperties()
            where column.Name is not ("game_id" or "player_id" or "ts")
            select new KeyValuePair<string, object?>(column.Name, column.GetValue(evt.Data))
        );
    }
}
