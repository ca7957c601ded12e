using System.Diagnostics;
using Tarnhook.Protocol;

namespace Tarnhook;

/// <summary>How long the server takes for each batch of requests.</summary>
public sealed class RequestsProfilerProcessor
{
    const string TAG = "REQUESTS PROFILER";
    const int MULTI_MESSAGE_MAX_ELEMENTS = 3;

    readonly Dictionary<int, (string Name, long Began)> actions = [];

    /// <summary>What is never answered is forgotten after so many others.</summary>
    const int MostOpen = 100;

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
        actions[actionIndex] = (GetRequestsName(requests), Stopwatch.GetTimestamp());
    }

    /// <returns>Milliseconds; 0 for a batch whose first answer has come before.</returns>
    public float OnRequestActionFinished(int actionIndex)
    {
        if (!actions.Remove(actionIndex, out var action))
            return 0;
        var took = Stopwatch.GetElapsedTime(action.Began);
        Log.Debug($"ACTION {action.Name} took {took.TotalSeconds:0.000} seconds", TAG);
        return (float)took.TotalMilliseconds;
    }
}
