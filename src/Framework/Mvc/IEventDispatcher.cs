namespace Tarnhook.Framework.Mvc;

/// <summary>The events that one owner listens to, switched on and off together. A listener may be another event, which then fires too.</summary>
public interface IEventDispatcher
{
    bool IsAttached { get; }
    void RegisterEvent(IDispatchDelegate source, Action listener, int priority = OrderedDelegatePriority.Default);
    void RegisterEvent(
        IDispatchDelegate source,
        IDispatchDelegate listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEvent<T>(
        IDispatchDelegate<T> source,
        Action<T> listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEvent<T>(
        IDispatchDelegate<T> source,
        IDispatchDelegate<T> listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEvent<T1, T2>(
        IDispatchDelegate<T1, T2> source,
        Action<T1, T2> listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEvent<T1, T2>(
        IDispatchDelegate<T1, T2> source,
        IDispatchDelegate<T1, T2> listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEvent<T1, T2, T3>(
        IDispatchDelegate<T1, T2, T3> source,
        Action<T1, T2, T3> listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEvent<T1, T2, T3>(
        IDispatchDelegate<T1, T2, T3> source,
        IDispatchDelegate<T1, T2, T3> listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEvent<T1, T2, T3, T4>(
        IDispatchDelegate<T1, T2, T3, T4> source,
        Action<T1, T2, T3, T4> listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEvent<T1, T2, T3, T4>(
        IDispatchDelegate<T1, T2, T3, T4> source,
        IDispatchDelegate<T1, T2, T3, T4> listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEventWithCondition(
        IDispatchDelegate source,
        Predicate condition,
        Action listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEventWithCondition(
        IDispatchDelegate source,
        Predicate condition,
        IDispatchDelegate listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEventWithCondition<T>(
        IDispatchDelegate<T> source,
        Predicate condition,
        Action<T> listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEventWithCondition<T>(
        IDispatchDelegate<T> source,
        Predicate condition,
        IDispatchDelegate<T> listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEventWithCondition<T1, T2>(
        IDispatchDelegate<T1, T2> source,
        Predicate condition,
        Action<T1, T2> listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEventWithCondition<T1, T2>(
        IDispatchDelegate<T1, T2> source,
        Predicate condition,
        IDispatchDelegate<T1, T2> listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEventWithCondition<T1, T2, T3>(
        IDispatchDelegate<T1, T2, T3> source,
        Predicate condition,
        Action<T1, T2, T3> listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEventWithCondition<T1, T2, T3>(
        IDispatchDelegate<T1, T2, T3> source,
        Predicate condition,
        IDispatchDelegate<T1, T2, T3> listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEventWithCondition<T1, T2, T3, T4>(
        IDispatchDelegate<T1, T2, T3, T4> source,
        Predicate condition,
        Action<T1, T2, T3, T4> listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEventWithCondition<T1, T2, T3, T4>(
        IDispatchDelegate<T1, T2, T3, T4> source,
        Predicate condition,
        IDispatchDelegate<T1, T2, T3, T4> listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEventWithCondition<T>(
        IDispatchDelegate<T> source,
        Func<T, bool> condition,
        Action<T> listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEventWithCondition<T>(
        IDispatchDelegate<T> source,
        Func<T, bool> condition,
        IDispatchDelegate<T> listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEventWithCondition<T1, T2>(
        IDispatchDelegate<T1, T2> source,
        Func<T1, T2, bool> condition,
        Action<T1, T2> listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEventWithCondition<T1, T2>(
        IDispatchDelegate<T1, T2> source,
        Func<T1, T2, bool> condition,
        IDispatchDelegate<T1, T2> listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEventWithCondition<T1, T2, T3>(
        IDispatchDelegate<T1, T2, T3> source,
        Func<T1, T2, T3, bool> condition,
        Action<T1, T2, T3> listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEventWithCondition<T1, T2, T3>(
        IDispatchDelegate<T1, T2, T3> source,
        Func<T1, T2, T3, bool> condition,
        IDispatchDelegate<T1, T2, T3> listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEventWithCondition<T1, T2, T3, T4>(
        IDispatchDelegate<T1, T2, T3, T4> source,
        Func<T1, T2, T3, T4, bool> condition,
        Action<T1, T2, T3, T4> listener,
        int priority = OrderedDelegatePriority.Default
    );
    void RegisterEventWithCondition<T1, T2, T3, T4>(
        IDispatchDelegate<T1, T2, T3, T4> source,
        Func<T1, T2, T3, T4, bool> condition,
        IDispatchDelegate<T1, T2, T3, T4> listener,
        int priority = OrderedDelegatePriority.Default
    );
    void AttachToSource();
    void DetachFromSource();
    void Clear();
    void ClearEventsFromOwner(object? owner);

    /// <summary>Whoever is set here owns the registrations that follow.</summary>
    void SetCurrentOwner(object? owner);
}
