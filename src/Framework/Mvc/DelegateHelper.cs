namespace Tarnhook.Framework.Mvc;

/// <summary>Calls of actions that may be absent.</summary>
public static class DelegateHelper
{
    /// <summary>At once on the main thread, else in its next frame.</summary>
    public static void InvokeOnMainThread(Action? action)
    {
        var once = new OrderedDelegate().WithThreadingMode(OrderedDelegateThreadingMode.OnlyMainThread);
        once.DoAdd(action);
        once.Invoke();
    }

    public static void Invoke(Action? action) => action?.Invoke();

    public static void Invoke<T>(Action<T>? action, T value) => action?.Invoke(value);

    public static void Invoke<T1, T2>(Action<T1, T2>? action, T1 value1, T2 value2) => action?.Invoke(value1, value2);

    public static void Invoke<T1, T2, T3>(Action<T1, T2, T3>? action, T1 value1, T2 value2, T3 value3) =>
        action?.Invoke(value1, value2, value3);

    public static void Invoke<T1, T2, T3, T4>(
        Action<T1, T2, T3, T4>? action,
        T1 value1,
        T2 value2,
        T3 value3,
        T4 value4
    ) => action?.Invoke(value1, value2, value3, value4);

    public static void InvokeIf(bool condition, Action? action)
    {
        if (condition)
            action?.Invoke();
    }

    public static void InvokeIf<T>(bool condition, Action<T>? action, T value)
    {
        if (condition)
            action?.Invoke(value);
    }

    public static void InvokeIf<T1, T2>(bool condition, Action<T1, T2>? action, T1 value1, T2 value2) =>
        InvokeIf(condition, () => action?.Invoke(value1, value2));

    public static void InvokeIf<T1, T2, T3>(
        bool condition,
        Action<T1, T2, T3>? action,
        T1 value1,
        T2 value2,
        T3 value3
    ) => InvokeIf(condition, () => action?.Invoke(value1, value2, value3));

    public static void InvokeIf<T1, T2, T3, T4>(
        bool condition,
        Action<T1, T2, T3, T4>? action,
        T1 value1,
        T2 value2,
        T3 value3,
        T4 value4
    ) => InvokeIf(condition, () => action?.Invoke(value1, value2, value3, value4));

    /// <summary>Empties the variable first, so that the action may fill it anew.</summary>
    public static void InvokeAndClear(ref Action? action) => Interlocked.Exchange(ref action, null)?.Invoke();

    public static void InvokeAndClear<T>(ref Action<T>? action, T value) =>
        Interlocked.Exchange(ref action, null)?.Invoke(value);

    public static void InvokeAndClear<T1, T2>(ref Action<T1, T2>? action, T1 value1, T2 value2) =>
        Interlocked.Exchange(ref action, null)?.Invoke(value1, value2);

    public static void InvokeAndClear<T1, T2, T3>(ref Action<T1, T2, T3>? action, T1 value1, T2 value2, T3 value3) =>
        Interlocked.Exchange(ref action, null)?.Invoke(value1, value2, value3);

    public static void InvokeAndClear<T1, T2, T3, T4>(
        ref Action<T1, T2, T3, T4>? action,
        T1 value1,
        T2 value2,
        T3 value3,
        T4 value4
    ) => Interlocked.Exchange(ref action, null)?.Invoke(value1, value2, value3, value4);

    /// <summary>Calls those that are there when it begins.</summary>
    public static void InvokeAll(IEnumerable<Action>? actions)
    {
        if (actions is not null)
            foreach (var action in actions.ToArray())
                action();
    }

    public static void InvokeAll<T>(IEnumerable<Action<T>>? actions, T value)
    {
        if (actions is not null)
            foreach (var action in actions.ToArray())
                action(value);
    }

    public static void InvokeAll<T1, T2>(IEnumerable<Action<T1, T2>>? actions, T1 value1, T2 value2) =>
        InvokeAll(actions?.Select<Action<T1, T2>, Action>(a => () => a(value1, value2)));

    public static void InvokeAll<T1, T2, T3>(
        IEnumerable<Action<T1, T2, T3>>? actions,
        T1 value1,
        T2 value2,
        T3 value3
    ) => InvokeAll(actions?.Select<Action<T1, T2, T3>, Action>(a => () => a(value1, value2, value3)));

    public static void InvokeAll<T1, T2, T3, T4>(
        IEnumerable<Action<T1, T2, T3, T4>>? actions,
        T1 value1,
        T2 value2,
        T3 value3,
        T4 value4
    ) => InvokeAll(actions?.Select<Action<T1, T2, T3, T4>, Action>(a => () => a(value1, value2, value3, value4)));

    /// <summary>Calls them without a copy and leaves out absent ones.</summary>
    public static void InvokeMany(IEnumerable<Action?> actions)
    {
        foreach (var action in actions)
            action?.Invoke();
    }

    public static void InvokeMany<T>(IEnumerable<Action<T>?> actions, T value)
    {
        foreach (var action in actions)
            action?.Invoke(value);
    }

    public static void InvokeMany<T1, T2>(IEnumerable<Action<T1, T2>?> actions, T1 value1, T2 value2) =>
        InvokeMany(actions.Select<Action<T1, T2>?, Action>(a => () => a?.Invoke(value1, value2)));

    public static void InvokeMany<T1, T2, T3>(
        IEnumerable<Action<T1, T2, T3>?> actions,
        T1 value1,
        T2 value2,
        T3 value3
    ) => InvokeMany(actions.Select<Action<T1, T2, T3>?, Action>(a => () => a?.Invoke(value1, value2, value3)));

    public static void InvokeMany<T1, T2, T3, T4>(
        IEnumerable<Action<T1, T2, T3, T4>?> actions,
        T1 value1,
        T2 value2,
        T3 value3,
        T4 value4
    ) =>
        InvokeMany(
            actions.Select<Action<T1, T2, T3, T4>?, Action>(a => () => a?.Invoke(value1, value2, value3, value4))
        );

    /// <summary>Stores a value and fires the event only if it differs; a comparison answers 0 for equal values.</summary>
    public static void ChangeValueAndNotifyUpdate<T>(ref T target, T value, OrderedDelegate? update)
    {
        if (Change(ref target, value, null))
            update?.Invoke();
    }

    public static void ChangeValueAndNotifyUpdate<T>(
        ref T target,
        T value,
        Func<T, T, int> comparer,
        OrderedDelegate? update
    )
    {
        if (Change(ref target, value, comparer))
            update?.Invoke();
    }

    public static void ChangeValueAndNotifyUpdate<T>(ref T target, T value, OrderedDelegate<T>? update)
    {
        if (Change(ref target, value, null))
            update?.Invoke(value);
    }

    public static void ChangeValueAndNotifyUpdate<T>(
        ref T target,
        T value,
        Func<T, T, int> compare,
        OrderedDelegate<T>? update
    )
    {
        if (Change(ref target, value, compare))
            update?.Invoke(value);
    }

    static bool Change<T>(ref T target, T value, Func<T, T, int>? compare)
    {
        if (compare is null ? EqualityComparer<T>.Default.Equals(target, value) : compare(target, value) == 0)
            return false;
        target = value;
        return true;
    }
}
