/*
 * Events are dispatched by name, and the delegate stored under a name fixes the number and types
 * of its values. Invoke, Subscribe and Unsubscribe go through GetDelegate, which takes the stored
 * delegate from Find or stores a new one from the derived class's CreateDelegate. RegisterEvent
 * puts a ready-made delegate in place, best before the name is used. Clear and ClearDelegate
 * forget names, which may then be used with other types.
 */
namespace Tarnhook.Framework.Root;

/// <summary>One set of listeners for each event name, made on first use where nobody has registered it.</summary>
public abstract class BaseEventSink : IEventSink
{
    /// <summary>
    /// Names are compared ordinally, so "Open" and "open" are two events.
    /// </summary>
    readonly Dictionary<string, IBaseEventSinkDelegate> delegates = new(StringComparer.Ordinal);

    void IEventSink.Initialize() => Initialize();

    /// <summary>Registers the events that are known by name.</summary>
    public virtual void Initialize() { }

    /// <summary>Whether the first use of a name needs no warning.</summary>
    protected virtual bool IsKnown(string eventType) => false;

    /// <summary>
    /// The CreateDelegate overloads are called when Find knows no delegate for a name; what they
    /// return is stored and shared by later callers.
    /// </summary>
    protected abstract IEventSinkDelegate CreateDelegate();
    protected abstract IEventSinkDelegate<T> CreateDelegate<T>();
    protected abstract IEventSinkDelegate<T1, T2> CreateDelegate<T1, T2>();
    protected abstract IEventSinkDelegate<T1, T2, T3> CreateDelegate<T1, T2, T3>();

    public void Clear()
    {
        // Delegates are cleared as well as dropped, because callers of RegisterEvent may still
        // hold a reference to theirs.
        foreach (var each in delegates.Values)
            each.Clear();
        delegates.Clear();
    }

    public void Invoke(string eventType)
    {
        // Looked up before logging, so a name with other value types throws before the log says
        // that it was invoked. An event nobody listens to gets a delegate here as well.
        var found = GetDelegate(eventType);
        LogInvoke(eventType);
        found.Invoke();
    }

    public void Invoke<T>(string eventType, T value)
    {
        // T is the type at the call: with Invoke("score", 5) it is int, so a delegate stored for
        // long does not fit and Find throws.
        var found = GetDelegate<T>(eventType);
        LogInvoke(eventType);
        found.Invoke(value);
    }

    public void Invoke<T1, T2>(string eventType, T1 value1, T2 value2)
    {
        var found = GetDelegate<T1, T2>(eventType);
        LogInvoke(eventType);
        found.Invoke(value1, value2);
    }

    public void Invoke<T1, T2, T3>(string eventType, T1 value1, T2 value2, T3 value3)
    {
        var found = GetDelegate<T1, T2, T3>(eventType);
        LogInvoke(eventType);
        found.Invoke(value1, value2, value3);
    }

    public void Subscribe(string eventType, Action action) => GetDelegate(eventType).Add(action);

    public void Subscribe<T>(string eventType, Action<T> action) => GetDelegate<T>(eventType).Add(action);

    public void Subscribe<T1, T2>(string eventType, Action<T1, T2> action) =>
        GetDelegate<T1, T2>(eventType).Add(action);

    public void Subscribe<T1, T2, T3>(string eventType, Action<T1, T2, T3> action) =>
        GetDelegate<T1, T2, T3>(eventType).Add(action);

    /// <summary>
    /// Unsubscribing goes through the same lookup, so a new name is stored and may be warned about,
    /// and wrong value types throw.
    /// </summary>
    public void Unsubscribe(string eventType, Action action) => GetDelegate(eventType).Remove(action);

    public void Unsubscribe<T>(string eventType, Action<T> action) => GetDelegate<T>(eventType).Remove(action);

    public void Unsubscribe<T1, T2>(string eventType, Action<T1, T2> action) =>
        GetDelegate<T1, T2>(eventType).Remove(action);

    public void Unsubscribe<T1, T2, T3>(string eventType, Action<T1, T2, T3> action) =>
        GetDelegate<T1, T2, T3>(eventType).Remove(action);

    public void ClearDelegate(string eventType)
    {
        // An unknown name is ignored. The name is free before its delegate is cleared.
        if (delegates.Remove(eventType, out var removed))
            removed.Clear();
    }

    /// <summary>
    /// Replaces what the name had, without the type check or warning of Find. Listeners of the
    /// replaced delegate are not carried over, so events are registered before anyone subscribes.
    /// </summary>
    public IEventSinkDelegate RegisterEvent(string eventType, IEventSinkDelegate orderedEvent) =>
        Store(eventType, orderedEvent);

    public IEventSinkDelegate<T> RegisterEvent<T>(string eventType, IEventSinkDelegate<T> orderedEvent) =>
        Store(eventType, orderedEvent);

    public IEventSinkDelegate<T1, T2> RegisterEvent<T1, T2>(
        string eventType,
        IEventSinkDelegate<T1, T2> orderedEvent
    ) => Store(eventType, orderedEvent);

    public IEventSinkDelegate<T1, T2, T3> RegisterEvent<T1, T2, T3>(
        string eventType,
        IEventSinkDelegate<T1, T2, T3> orderedEvent
    ) => Store(eventType, orderedEvent);

    /// <summary>
    /// Find gives null for a new name but throws on a mismatch, so Store cannot overwrite a
    /// delegate of another type here.
    /// </summary>
    IEventSinkDelegate GetDelegate(string eventType) =>
        Find<IEventSinkDelegate>(eventType) ?? Store(eventType, CreateDelegate());

    IEventSinkDelegate<T> GetDelegate<T>(string eventType) =>
        Find<IEventSinkDelegate<T>>(eventType) ?? Store(eventType, CreateDelegate<T>());

    IEventSinkDelegate<T1, T2> GetDelegate<T1, T2>(string eventType) =>
        Find<IEventSinkDelegate<T1, T2>>(eventType) ?? Store(eventType, CreateDelegate<T1, T2>());

    IEventSinkDelegate<T1, T2, T3> GetDelegate<T1, T2, T3>(string eventType) =>
        Find<IEventSinkDelegate<T1, T2, T3>>(eventType) ?? Store(eventType, CreateDelegate<T1, T2, T3>());

    TDelegate Store<TDelegate>(string eventType, TDelegate value)
        where TDelegate : IBaseEventSinkDelegate
    {
        delegates[eventType] = value;
        return value;
    }

    /// <summary>Null when the name is new; one name cannot carry two kinds of values.</summary>
    TDelegate? Find<TDelegate>(string eventType)
        where TDelegate : class, IBaseEventSinkDelegate
    {
        if (!delegates.TryGetValue(eventType, out var found))
        {
            // IsKnown silences the warning, not the creation: the caller makes the delegate either
            // way.
            if (!IsKnown(eventType))
                Log.Warning("Delegate for " + eventType + " not found and created implicitly", LogTags.EVENT_SINK_TAG);
            return null;
        }
        if (found is TDelegate fitting)
            return fitting;
        // Throwing keeps the existing listeners, which a replacement would lose. For example, a
        // name first used by Subscribe<int> ends here when Subscribe is later called with a plain
        // Action.
        var message = "Delegate for " + eventType + " not found or have a different notation";
        Log.Error(message, LogTags.EVENT_SINK_TAG);
        throw new InvalidOperationException(message);
    }

    static void LogInvoke(string eventType)
    {
        // The level is checked first, so that no text is put together for each event when Info is
        // off.
        if (Log.CurrentLevel <= LogLevel.Info)
            Log.Info("Invoke event: " + eventType, LogTags.EVENT_SINK_TAG);
    }
}
