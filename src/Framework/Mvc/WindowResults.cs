using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Mvc;

/// <summary>What a window tells those who have opened it, and who wants to hear what.</summary>
sealed class WindowResults
{
    readonly record struct Listener(Type Type, Func<object, bool>? Accepts, Action<object>? Hear, Action? HearNothing);

    readonly List<Listener> listeners = [];
    readonly List<Action> closeListeners = [];

    /// <summary>The last result; it stays after it has been told.</summary>
    public object? Result { get; set; }

    public void Listen<T>(Func<T, bool>? accepts, Action<T> listener) =>
        listeners.Add(new(typeof(T), Test(accepts), result => listener((T)result), null));

    public void Listen<T>(Func<T, bool>? accepts, Action listener) =>
        listeners.Add(new(typeof(T), Test(accepts), null, listener));

    public void ListenToClose(Action? listener)
    {
        if (listener is not null)
            closeListeners.Add(listener);
    }

    /// <summary>Every listener hears at most one result: whoever wants none like this one is dropped as well.</summary>
    public void Tell()
    {
        if (Result is not { } result)
            return;
        var fitting = listeners
            // By type, in the order in which the types came.
            .GroupBy(each => each.Type)
            .Where(same => same.Key.IsInstanceOfType(result))
            .SelectMany(same => same)
            .Where(each => each.Accepts is null || each.Accepts(result))
            .ToList();
        listeners.Clear();
        foreach (var each in fitting)
            if (each.Hear is { } hear)
                Faults.Run(hear, result, static (h, r) => h(r));
        foreach (var each in fitting)
            if (each.HearNothing is { } hear)
                Faults.Run(hear);
    }

    public void TellClosed()
    {
        var all = closeListeners.ToArray();
        closeListeners.Clear();
        foreach (var each in all)
            Faults.Run(each);
    }

    static Func<object, bool>? Test<T>(Func<T, bool>? accepts) => accepts is null ? null : result => accepts((T)result);
}
