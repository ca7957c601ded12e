namespace Tarnhook.Framework.Mvc;

/// <summary>What an ordered delegate keeps after it has fired.</summary>
public enum OrderedDelegateMode
{
    Normal = 0,

    /// <summary>Its listeners go after each invocation.</summary>
    Clear = 1,

    /// <summary>Who subscribes later is called at once with the last values.</summary>
    SavedState = 2,
    SavedStateAndClear = 3,
}

/// <summary>Where the listeners of an ordered delegate run.</summary>
public enum OrderedDelegateThreadingMode
{
    Ignore = 0,
    OnlyMainThread = 1,
}

/// <summary>How much an ordered delegate writes to the log.</summary>
public enum OrderedDelegateDebugMode
{
    None = 0,
    Full = 1,
}

/// <summary>The common places in the order of listeners; any other number is allowed too.</summary>
public static class OrderedDelegatePriority
{
    public const int Before = 99;
    public const int Default = 100;
    public const int After = 101;
}

/// <summary>A condition that looks at nothing but the state of its owner.</summary>
public delegate bool Predicate();

/// <summary>Turns the values of an invocation into text for the trace.</summary>
public delegate string ArgumentsConverterDelegate(object?[] args);

/// <summary>What every ordered delegate can do, whatever values it carries.</summary>
public interface IBaseOrderedDelegate
{
    bool HasValue { get; }
    bool IsEmpty { get; }
    int Count { get; }
    void InvokeImmediate(object?[] p);
    void ClearListeners();
    void ClearValue();
    void Clear();
    void Destroy();
}

/// <summary>The steps that set up an ordered delegate right after its construction.</summary>
public interface IDelegateModes<TDelegate>
{
    TDelegate WithMode(OrderedDelegateMode mode);
    TDelegate WithThreadingMode(OrderedDelegateThreadingMode threadingMode);
    TDelegate Debug(string name);
}

/// <summary>An event without values, as its listeners see it.</summary>
public interface IOrderedDelegate : IBaseOrderedDelegate
{
    void InvokeAndClear();
    void InvokeAndDestroy();
    void Add(Action value, object? guard);
    void Add(int priority, Action value);
    void Add(Action value);
    void Set(int priority, Action value);
    void Set(Action value);
    void Remove(Action value);
}

/// <summary>An event with one value, as its listeners see it.</summary>
public interface IOrderedDelegate<T> : IBaseOrderedDelegate
{
    void Add<U>(Action<U> toAdd);
    void Add(Action<T> value, object? guard);
    void Add(int priority, Action<T> value);
    void Add(Action<T> value);
    void InvokeAndClear(T value);
    void Set(int priority, Action<T> value);
    void Set(Action<T> value);
    void Remove(Action<T> value);
}

/// <summary>An event with two values, as its listeners see it.</summary>
public interface IOrderedDelegate<T1, T2> : IBaseOrderedDelegate
{
    void Add<U1, U2>(Action<U1, U2> toAdd);
    void Add(Action<T1, T2> value, object? guard);
    void Add(int priority, Action<T1, T2> value);
    void Add(Action<T1, T2> value);
    void InvokeAndClear(T1 value1, T2 value2);
    void Set(int priority, Action<T1, T2> value);
    void Set(Action<T1, T2> value);
    void Remove(Action<T1, T2> value);
}

/// <summary>An event with three values, as its listeners see it.</summary>
public interface IOrderedDelegate<T1, T2, T3> : IBaseOrderedDelegate
{
    void Add<U1, U2, U3>(Action<U1, U2, U3> toAdd);
    void Add(Action<T1, T2, T3> value, object? guard);
    void Add(int priority, Action<T1, T2, T3> value);
    void Add(Action<T1, T2, T3> value);
    void InvokeAndClear(T1 value1, T2 value2, T3 value3);
    void Set(int priority, Action<T1, T2, T3> value);
    void Set(Action<T1, T2, T3> value);
    void Remove(Action<T1, T2, T3> value);
}

/// <summary>An event with four values, as its listeners see it.</summary>
public interface IOrderedDelegate<T1, T2, T3, T4> : IBaseOrderedDelegate
{
    void Add<U1, U2, U3, U4>(Action<U1, U2, U3, U4> toAdd);
    void Add(Action<T1, T2, T3, T4> value, object? guard);
    void Add(int priority, Action<T1, T2, T3, T4> value);
    void Add(Action<T1, T2, T3, T4> value);
    void InvokeAndClear(T1 value1, T2 value2, T3 value3, T4 value4);
    void Set(int priority, Action<T1, T2, T3, T4> value);
    void Set(Action<T1, T2, T3, T4> value);
    void Remove(Action<T1, T2, T3, T4> value);
}
