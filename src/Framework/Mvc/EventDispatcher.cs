using Tarnhook.Engine;

namespace Tarnhook.Framework.Mvc;

/// <inheritdoc cref="IEventDispatcher"/>
/// <remarks>What is registered while it is attached reaches its source at the next attach.</remarks>
public abstract class BaseEventDispatcher<TDelegate> : IEventDispatcher
    where TDelegate : IDispatchDelegate, new()
{
    protected readonly record struct Data(
        object? Owner,
        IBaseDispatchDelegate Source,
        Delegate Listener,
        int Priority,
        Predicate? Condition,
        Delegate? ParametrizedCondition
    );

    public TDelegate onAttach = new();
    public TDelegate onDetach = new();
    protected readonly List<Data> events = [];
    protected bool isAttached;
    protected object? currentOwner;

    protected BaseEventDispatcher() { }

    public bool IsAttached => isAttached;

    public void AttachToSource()
    {
        if (isAttached)
            return;
        for (var i = 0; i < events.Count; i++)
        {
            var each = events[i];
            each.Source.DoAdd(each.Priority, each.Listener, each.Condition, each.ParametrizedCondition);
        }
        isAttached = true;
        onAttach.Invoke();
    }

    public void DetachFromSource()
    {
        if (!isAttached)
            return;
        for (var i = 0; i < events.Count; i++)
            events[i].Source.DoRemove(events[i].Listener);
        isAttached = false;
        onDetach.Invoke();
    }

    public void Clear()
    {
        DetachFromSource();
        events.Clear();
    }

    public void ClearEventsFromOwner(object? owner)
    {
        var wasAttached = isAttached;
        DetachFromSource();
        events.RemoveAll(each => ReferenceEquals(each.Owner, owner));
        if (wasAttached)
            AttachToSource();
    }

    public void SetCurrentOwner(object? owner) => currentOwner = owner;

    public void RegisterEvent(
        IDispatchDelegate source,
        Action listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, listener, priority, null, null);

    /// <summary>One piece of work at a time. Where it never ends the log names it.</summary>
    sealed class Presses(Delegate source)
    {
        const float TooLong = 30;

        Task last = Task.CompletedTask;
        float since;

        public void Hear(Func<Task> work)
        {
            if (last.IsCompleted)
            {
                since = Clock.Now;
                MainThread.Forget(last = work(), isPressed: true);
            }
            else if (Clock.Now - since > TooLong)
                Root.Log.Warning(
                    $"{source.Target?.GetType().Name}.{source.Method.Name} has not ended: its button stays closed"
                );
        }
    }

    /// <summary>For presses that do some work: while it goes on, further ones are not heard.</summary>
    public void RegisterEvent(IDispatchDelegate source, Func<Task> work, int priority = OrderedDelegatePriority.Default)
    {
        var presses = new Presses(work);
        RegisterEvent(source, () => presses.Hear(work), priority);
    }

    /// <inheritdoc cref="RegisterEvent(IDispatchDelegate, Func{Task}, int)"/>
    public void RegisterEvent<T>(
        IDispatchDelegate<T> source,
        Func<T, Task> work,
        int priority = OrderedDelegatePriority.Default
    )
    {
        var presses = new Presses(work);
        RegisterEvent<T>(source, value => presses.Hear(() => work(value)), priority);
    }

    public void RegisterEvent(
        IDispatchDelegate source,
        IDispatchDelegate listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, new Action(listener.Invoke), priority, null, null);

    public void RegisterEvent<T>(
        IDispatchDelegate<T> source,
        Action<T> listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, listener, priority, null, null);

    public void RegisterEvent<T>(
        IDispatchDelegate<T> source,
        IDispatchDelegate<T> listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, new Action<T>(listener.Invoke), priority, null, null);

    public void RegisterEvent<T1, T2>(
        IDispatchDelegate<T1, T2> source,
        Action<T1, T2> listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, listener, priority, null, null);

    public void RegisterEvent<T1, T2>(
        IDispatchDelegate<T1, T2> source,
        IDispatchDelegate<T1, T2> listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, new Action<T1, T2>(listener.Invoke), priority, null, null);

    public void RegisterEvent<T1, T2, T3>(
        IDispatchDelegate<T1, T2, T3> source,
        Action<T1, T2, T3> listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, listener, priority, null, null);

    public void RegisterEvent<T1, T2, T3>(
        IDispatchDelegate<T1, T2, T3> source,
        IDispatchDelegate<T1, T2, T3> listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, new Action<T1, T2, T3>(listener.Invoke), priority, null, null);

    public void RegisterEvent<T1, T2, T3, T4>(
        IDispatchDelegate<T1, T2, T3, T4> source,
        Action<T1, T2, T3, T4> listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, listener, priority, null, null);

    public void RegisterEvent<T1, T2, T3, T4>(
        IDispatchDelegate<T1, T2, T3, T4> source,
        IDispatchDelegate<T1, T2, T3, T4> listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, new Action<T1, T2, T3, T4>(listener.Invoke), priority, null, null);

    public void RegisterEventWithCondition(
        IDispatchDelegate source,
        Predicate condition,
        Action listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, listener, priority, condition, null);

    public void RegisterEventWithCondition(
        IDispatchDelegate source,
        Predicate condition,
        IDispatchDelegate listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, new Action(listener.Invoke), priority, condition, null);

    public void RegisterEventWithCondition<T>(
        IDispatchDelegate<T> source,
        Predicate condition,
        Action<T> listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, listener, priority, condition, null);

    public void RegisterEventWithCondition<T>(
        IDispatchDelegate<T> source,
        Predicate condition,
        IDispatchDelegate<T> listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, new Action<T>(listener.Invoke), priority, condition, null);

    public void RegisterEventWithCondition<T1, T2>(
        IDispatchDelegate<T1, T2> source,
        Predicate condition,
        Action<T1, T2> listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, listener, priority, condition, null);

    public void RegisterEventWithCondition<T1, T2>(
        IDispatchDelegate<T1, T2> source,
        Predicate condition,
        IDispatchDelegate<T1, T2> listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, new Action<T1, T2>(listener.Invoke), priority, condition, null);

    public void RegisterEventWithCondition<T1, T2, T3>(
        IDispatchDelegate<T1, T2, T3> source,
        Predicate condition,
        Action<T1, T2, T3> listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, listener, priority, condition, null);

    public void RegisterEventWithCondition<T1, T2, T3>(
        IDispatchDelegate<T1, T2, T3> source,
        Predicate condition,
        IDispatchDelegate<T1, T2, T3> listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, new Action<T1, T2, T3>(listener.Invoke), priority, condition, null);

    public void RegisterEventWithCondition<T1, T2, T3, T4>(
        IDispatchDelegate<T1, T2, T3, T4> source,
        Predicate condition,
        Action<T1, T2, T3, T4> listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, listener, priority, condition, null);

    public void RegisterEventWithCondition<T1, T2, T3, T4>(
        IDispatchDelegate<T1, T2, T3, T4> source,
        Predicate condition,
        IDispatchDelegate<T1, T2, T3, T4> listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, new Action<T1, T2, T3, T4>(listener.Invoke), priority, condition, null);

    public void RegisterEventWithCondition<T>(
        IDispatchDelegate<T> source,
        Func<T, bool> condition,
        Action<T> listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, listener, priority, null, condition);

    public void RegisterEventWithCondition<T>(
        IDispatchDelegate<T> source,
        Func<T, bool> condition,
        IDispatchDelegate<T> listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, new Action<T>(listener.Invoke), priority, null, condition);

    public void RegisterEventWithCondition<T1, T2>(
        IDispatchDelegate<T1, T2> source,
        Func<T1, T2, bool> condition,
        Action<T1, T2> listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, listener, priority, null, condition);

    public void RegisterEventWithCondition<T1, T2>(
        IDispatchDelegate<T1, T2> source,
        Func<T1, T2, bool> condition,
        IDispatchDelegate<T1, T2> listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, new Action<T1, T2>(listener.Invoke), priority, null, condition);

    public void RegisterEventWithCondition<T1, T2, T3>(
        IDispatchDelegate<T1, T2, T3> source,
        Func<T1, T2, T3, bool> condition,
        Action<T1, T2, T3> listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, listener, priority, null, condition);

    public void RegisterEventWithCondition<T1, T2, T3>(
        IDispatchDelegate<T1, T2, T3> source,
        Func<T1, T2, T3, bool> condition,
        IDispatchDelegate<T1, T2, T3> listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, new Action<T1, T2, T3>(listener.Invoke), priority, null, condition);

    public void RegisterEventWithCondition<T1, T2, T3, T4>(
        IDispatchDelegate<T1, T2, T3, T4> source,
        Func<T1, T2, T3, T4, bool> condition,
        Action<T1, T2, T3, T4> listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, listener, priority, null, condition);

    public void RegisterEventWithCondition<T1, T2, T3, T4>(
        IDispatchDelegate<T1, T2, T3, T4> source,
        Func<T1, T2, T3, T4, bool> condition,
        IDispatchDelegate<T1, T2, T3, T4> listener,
        int priority = OrderedDelegatePriority.Default
    ) => Add(source, new Action<T1, T2, T3, T4>(listener.Invoke), priority, null, condition);

    void Add(
        IBaseDispatchDelegate source,
        Delegate listener,
        int priority,
        Predicate? condition,
        Delegate? parametrizedCondition
    ) => events.Add(new(currentOwner, source, listener, priority, condition, parametrizedCondition));
}

/// <summary>The dispatcher that window states and controllers use.</summary>
public sealed class EventDispatcher : BaseEventDispatcher<OrderedDelegate>;
