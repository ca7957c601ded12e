namespace Tarnhook.Framework.Mvc;

/// <summary>An event as a dispatcher reaches it, without knowing its values.</summary>
public interface IBaseDispatchDelegate
{
    void DoAdd(Delegate? value);

    /// <param name="guard">While <paramref name="hasGuard"/> is set, the listener is skipped once this object is gone.</param>
    void DoAdd(
        int priority,
        Delegate? value,
        Predicate? condition = null,
        Delegate? parametrizedCondition = null,
        object? guard = null,
        bool hasGuard = false
    );

    void DoRemove(Delegate? value);
}

/// <summary>An event without values that others may fire.</summary>
public interface IDispatchDelegate : IBaseDispatchDelegate
{
    void Invoke();
}

/// <summary>An event with one value that others may fire.</summary>
public interface IDispatchDelegate<T> : IBaseDispatchDelegate
{
    void Invoke(T value);
}

/// <summary>An event with two values that others may fire.</summary>
public interface IDispatchDelegate<T1, T2> : IBaseDispatchDelegate
{
    void Invoke(T1 value1, T2 value2);
}

/// <summary>An event with three values that others may fire.</summary>
public interface IDispatchDelegate<T1, T2, T3> : IBaseDispatchDelegate
{
    void Invoke(T1 value1, T2 value2, T3 value3);
}

/// <summary>An event with four values that others may fire.</summary>
public interface IDispatchDelegate<T1, T2, T3, T4> : IBaseDispatchDelegate
{
    void Invoke(T1 value1, T2 value2, T3 value3, T4 value4);
}
