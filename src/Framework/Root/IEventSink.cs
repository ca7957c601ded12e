namespace Tarnhook.Framework.Root;

/// <summary>The listeners of one named event, whatever values it carries.</summary>
public interface IBaseEventSinkDelegate
{
    void Clear();
}

/// <summary>The listeners of a named event without values.</summary>
public interface IEventSinkDelegate : IBaseEventSinkDelegate
{
    void Add(Action toAdd);
    void Remove(Action toRemove);
    void Invoke();
}

/// <summary>The listeners of a named event with one value.</summary>
public interface IEventSinkDelegate<T> : IBaseEventSinkDelegate
{
    void Add(Action<T> toAdd);
    void Remove(Action<T> toRemove);
    void Invoke(T value);
}

/// <summary>The listeners of a named event with two values.</summary>
public interface IEventSinkDelegate<T1, T2> : IBaseEventSinkDelegate
{
    void Add(Action<T1, T2> toAdd);
    void Remove(Action<T1, T2> toRemove);
    void Invoke(T1 value1, T2 value2);
}

/// <summary>The listeners of a named event with three values.</summary>
public interface IEventSinkDelegate<T1, T2, T3> : IBaseEventSinkDelegate
{
    void Add(Action<T1, T2, T3> toAdd);
    void Remove(Action<T1, T2, T3> toRemove);
    void Invoke(T1 value1, T2 value2, T3 value3);
}

/// <summary>Events by name: who fires one and who listens need not know each other.</summary>
public interface IEventSink
{
    void Initialize();
    void Clear();
    void Invoke(string eventType);
    void Invoke<T>(string eventType, T value);
    void Invoke<T1, T2>(string eventType, T1 value1, T2 value2);
    void Invoke<T1, T2, T3>(string eventType, T1 value1, T2 value2, T3 value3);
    void Subscribe(string eventType, Action action);
    void Subscribe<T>(string eventType, Action<T> action);
    void Subscribe<T1, T2>(string eventType, Action<T1, T2> action);
    void Subscribe<T1, T2, T3>(string eventType, Action<T1, T2, T3> action);
    void Unsubscribe(string eventType, Action action);
    void Unsubscribe<T>(string eventType, Action<T> action);
    void Unsubscribe<T1, T2>(string eventType, Action<T1, T2> action);
    void Unsubscribe<T1, T2, T3>(string eventType, Action<T1, T2, T3> action);
    void ClearDelegate(string eventType);
    IEventSinkDelegate RegisterEvent(string eventType, IEventSinkDelegate orderedEvent);
    IEventSinkDelegate<T> RegisterEvent<T>(string eventType, IEventSinkDelegate<T> orderedEvent);
    IEventSinkDelegate<T1, T2> RegisterEvent<T1, T2>(string eventType, IEventSinkDelegate<T1, T2> orderedEvent);
    IEventSinkDelegate<T1, T2, T3> RegisterEvent<T1, T2, T3>(
        string eventType,
        IEventSinkDelegate<T1, T2, T3> orderedEvent
    );
}
