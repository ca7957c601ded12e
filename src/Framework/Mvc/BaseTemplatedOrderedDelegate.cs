namespace Tarnhook.Framework.Mvc;

/// <summary>How listeners of one type come and go, by call or by operator.</summary>
public abstract class BaseTemplatedOrderedDelegate<TDelegate, TAction> : BaseOrderedDelegate, IDelegateModes<TDelegate>
    where TDelegate : BaseTemplatedOrderedDelegate<TDelegate, TAction>
    where TAction : Delegate
{
    private protected BaseTemplatedOrderedDelegate() { }

    TDelegate Self => (TDelegate)this;

    public TDelegate WithMode(OrderedDelegateMode mode)
    {
        UpdateMode(mode);
        return Self;
    }

    public TDelegate WithThreadingMode(OrderedDelegateThreadingMode threadingMode)
    {
        UpdateThreadingMode(threadingMode);
        return Self;
    }

    /// <summary>Writes each of its steps to the log from now on.</summary>
    public TDelegate Debug(string name)
    {
        UpdateName(name);
        UpdateDebugMode(OrderedDelegateDebugMode.Full);
        LogDebug("Log mode enabled");
        return Self;
    }

    /// <param name="guard">Usually a node or component: once it is destroyed, the listener is skipped.</param>
    public void Add(TAction value, object? guard) =>
        DoAdd(OrderedDelegatePriority.Default, value, guard: guard, hasGuard: true);

    public void Add(int priority, TAction value) => DoAdd(priority, value);

    public void Add(TAction value) => DoAdd(value);

    /// <summary>Makes it the only listener.</summary>
    public void Set(int priority, TAction value)
    {
        Clear();
        Add(priority, value);
    }

    /// <inheritdoc cref="Set(int, TAction)"/>
    public void Set(TAction value)
    {
        Clear();
        Add(value);
    }

    /// <summary>Removes every listener that calls the same method of the same object.</summary>
    public void Remove(TAction value) => DoRemove(value);

    private protected abstract TAction Relay { get; }

    public static TDelegate operator +(BaseTemplatedOrderedDelegate<TDelegate, TAction> del, TAction value)
    {
        del.Add(value);
        return del.Self;
    }

    public static TDelegate operator -(BaseTemplatedOrderedDelegate<TDelegate, TAction> del, TAction value)
    {
        del.Remove(value);
        return del.Self;
    }

    /// <summary>Hands every invocation on to another delegate.</summary>
    public static TDelegate operator +(BaseTemplatedOrderedDelegate<TDelegate, TAction> del, TDelegate value)
    {
        del.DoAdd(value.Relay);
        return del.Self;
    }

    public static TDelegate operator -(BaseTemplatedOrderedDelegate<TDelegate, TAction> del, TDelegate value)
    {
        del.DoRemove(value.Relay);
        return del.Self;
    }
}
