using Tarnhook.Engine;
using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Mvc;

/// <summary>The listeners of an ordered delegate and the walk over them.</summary>
/// <remarks>
/// The walk reads the list itself, without a copy. Who changes the list meanwhile leaves what the walk still reads
/// as it is and goes on with a list of his own, so only a change from inside a listener costs an allocation.
/// </remarks>
public abstract class OrderedDelegateCore<TDelegate, TAction, TValues>
    : BaseTemplatedOrderedDelegate<TDelegate, TAction>
    where TDelegate : BaseTemplatedOrderedDelegate<TDelegate, TAction>
    where TAction : Delegate
    where TValues : struct, IDelegateValues<TValues, TAction>
{
    struct Listener
    {
        public int Priority;
        public TAction Call;

        /// <summary>What was given; differs from <see cref="Call"/> for a listener of another type.</summary>
        public Delegate Given;
        public Filter? Filter;
    }

    sealed record Filter(Predicate? Condition, Delegate? ValueCondition, object? Guard, bool HasGuard);

    Listener[] listeners = [];
    int count;
    int walks;
    int invocations;
    TValues saved;

    private protected OrderedDelegateCore() { }

    public override int Count => count;

    /// <summary>Told before the first listener comes, and after the last has gone.</summary>
    internal Action<bool>? HeardChanged { get; set; }

    public override void DoAdd(
        int priority,
        Delegate? value,
        Predicate? condition = null,
        Delegate? parametrizedCondition = null,
        object? guard = null,
        bool hasGuard = false
    )
    {
        if (value is null)
        {
            LogDebug("Trying add null listener");
            return;
        }
        if (isDestroyed)
            return;
        var listener = new Listener
        {
            Priority = priority,
            Call = value as TAction ?? TValues.Adapt(value),
            Given = value,
            Filter =
                hasGuard || condition is not null || parametrizedCondition is not null
                    ? new Filter(condition, parametrizedCondition, guard, hasGuard)
                    : null,
        };
        if (mode != OrderedDelegateMode.SavedStateAndClear || !HasValue)
            Store(listener);
        if (IsTraced)
            LogDebug($"Adding listener. Current listener count is {count}");
        if (KeepsValue && HasValue)
        {
            Call(listener, saved);
            LogDebug("Immediate invoke");
        }
    }

    public override void DoRemove(Delegate? value)
    {
        if (value is not null)
        {
            var first = 0;
            while (first < count && !Same(listeners[first].Given, value))
                first++;
            if (first < count)
                RemoveFrom(first, value);
        }
        if (IsTraced)
            LogDebug($"Removing listener. Current listener count is {count}");
    }

    public override void InvokeImmediate(object?[] p) => Run(TValues.From(p));

    private protected void DoInvoke(TValues values)
    {
        if (isDestroyed)
            return;
        if (IsTraced)
        {
            LogDebug($"Listeners invocation request. Current listener count is {count}");
            if (argumentsConverter is not null)
                LogDebug("ARGUMENTS: " + argumentsConverter(values.ToArray()));
        }
        if (threadingMode == OrderedDelegateThreadingMode.OnlyMainThread && !MainThread.IsCurrent)
            Queue(values);
        else
            Run(values);
    }

    // Apart from its caller, whose every call would pay for the closure.
    void Queue(TValues values)
    {
        waitingForInvocation = true;
        MainThread.Post(() => Run(values));
    }

    void Run(TValues values)
    {
        waitingForInvocation = false;
        if (IsTraced)
            LogDebug($"Listeners invocation. Current listener count is {count}");
        saved = values;
        HasValue = true;
        var walked = listeners;
        var length = count;
        // An invocation from inside a listener calls everybody with the newer values; this one has nothing left to say then.
        var invocation = ++invocations;
        walks++;
        for (var i = 0; i < length && invocation == invocations; i++)
            if (walked[i].Filter is not { } filter || Passes(filter, walked[i].Given, values))
                Call(walked[i], values);
        walks--;
        FinishInvocation();
    }

    bool Passes(Filter filter, Delegate listener, in TValues values)
    {
        try
        {
            if (filter.Condition is { } condition && !condition())
                return false;
            if (filter.ValueCondition is { } valueCondition && !values.Test(valueCondition))
                return false;
        }
        catch (Exception e)
        {
            Faults.Report(e, listener);
            return false;
        }
        if (!filter.HasGuard || !filter.Guard.IsGone)
            return true;
        LogDebug("Guard is null");
        return false;
    }

    static void Call(in Listener listener, in TValues values)
    {
        try
        {
            values.Call(listener.Call);
        }
        catch (Exception e)
        {
            Faults.Report(e, listener.Given);
        }
    }

    void Store(in Listener listener)
    {
        if (count == 0)
            HeardChanged?.Invoke(true);
        var at = count;
        while (at > 0 && listeners[at - 1].Priority > listener.Priority)
            at--;
        if (count == listeners.Length || (at < count && walks > 0))
        {
            var longer = new Listener[Math.Max(count * 2, count == 0 ? 1 : 4)];
            Array.Copy(listeners, longer, count);
            listeners = longer;
        }
        Array.Copy(listeners, at, listeners, at + 1, count - at);
        listeners[at] = listener;
        count++;
    }

    void RemoveFrom(int first, Delegate value)
    {
        if (walks > 0)
            listeners = (Listener[])listeners.Clone();
        var kept = first;
        for (var i = first + 1; i < count; i++)
            if (!Same(listeners[i].Given, value))
                listeners[kept++] = listeners[i];
        Array.Clear(listeners, kept, count - kept);
        count = kept;
        if (count == 0)
            HeardChanged?.Invoke(false);
    }

    private protected override void DropListeners()
    {
        if (count == 0)
            return;
        if (walks > 0)
            listeners = [];
        else
            Array.Clear(listeners, 0, count);
        count = 0;
        HeardChanged?.Invoke(false);
    }

    private protected override void DropValue() => saved = default;

    // .NET holds two delegates of different types for different, whatever they call.
    static bool Same(Delegate a, Delegate b) =>
        a.Equals(b) || (a.GetType() != b.GetType() && ReferenceEquals(a.Target, b.Target) && a.Method.Equals(b.Method));
}
