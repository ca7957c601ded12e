using System.Diagnostics;
using Tarnhook.Protocol;

namespace Tarnhook;

/// <summary>How long the server takes for each batch of requests.</summary>
public sealed class RequestsProfilerProcessor
{
    const string TAG = "REQUESTS PROFILER";
    const int MULTI_MESSAGE_MAX_ELEMENTS = 3;

    /// <summary>Seconds; what is asked again sooner belongs to the same question.</summary>
    const float minTimeOffsetForTransaction = .5f;

    readonly Dictionary<int, (string Name, long Began, bool IsNoted)> actions = [];
    readonly Dictionary<string, float> lastTimesUsed = [];

    /// <summary>What is never answered is forgotten after so many others.</summary>
    const int MostOpen = 100;

    public bool UseTransactions { get; set; }

    /// <summary>So large a share is told of if it was slow.</summary>
    public float RequestsTransactionsSampleRate { get; set; } = 1;

    /// <summary>The batch that was answered last, if it is one of these; else empty.</summary>
    public string LastRequestName { get; private set; } = "";

    /// <summary>As many as a line can hold: "LoginRequest|MyProfileRequest|(2)".</summary>
    public static string GetRequestsName(IReadOnlyList<ProtoMessage> requests)
    {
        var name = string.Join('|', requests.Take(MULTI_MESSAGE_MAX_ELEMENTS).Select(each => each.GetType().Name));
        int more = requests.Count - MULTI_MESSAGE_MAX_ELEMENTS;
        return more > 0 ? $"{name}|({more})" : name;
    }

    public void OnRequestActionStarted(int actionIndex, IReadOnlyList<ProtoMessage> requests)
    {
        if (actions.Count >= MostOpen)
            actions.Clear();
        var name = GetRequestsName(requests);
        bool isNoted =
            UseTransactions
            && Clock.Now - lastTimesUsed.GetValueOrDefault(name, float.MinValue) > minTimeOffsetForTransaction
            && Random.Shared.NextSingle() < RequestsTransactionsSampleRate;
        actions[actionIndex] = (name, Stopwatch.GetTimestamp(), isNoted);
    }

    /// <returns>Milliseconds; 0 for a batch whose first answer has come before.</returns>
    public float OnRequestActionFinished(int actionIndex)
    {
        LastRequestName = "";
        if (!actions.Remove(actionIndex, out var action))
            return 0;
        var took = Stopwatch.GetElapsedTime(action.Began);
        Log.Debug($"ACTION {action.Name} took {took.TotalSeconds:0.000} seconds", TAG);
        if (UseTransactions)
            lastTimesUsed[action.Name] = Clock.Now;
        if (action.IsNoted)
            LastRequestName = action.Name;
        return (float)took.TotalMilliseconds;
    }
}
