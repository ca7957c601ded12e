using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Mvc;

/// <summary>An event whose listeners run in the order of their priority. One that fails is logged and stops no other.</summary>
public sealed class OrderedDelegate
    : OrderedDelegateCore<OrderedDelegate, Action, NoValues>,
        IOrderedDelegate,
        IDispatchDelegate,
        IEventSinkDelegate
{
    private protected override Action Relay => Invoke;

    public void Invoke() => DoInvoke(default);

    public void InvokeAndClear()
    {
        Invoke();
        Clear();
    }

    public void InvokeAndDestroy()
    {
        Invoke();
        Destroy();
    }
}

/// <inheritdoc cref="OrderedDelegate"/>
public sealed class OrderedDelegate<T>
    : OrderedDelegateCore<OrderedDelegate<T>, Action<T>, Values<T>>,
        IOrderedDelegate<T>,
        IDispatchDelegate<T>,
        IEventSinkDelegate<T>
{
    private protected override Action<T> Relay => Invoke;

    /// <summary>Shows the value in the trace.</summary>
    public OrderedDelegate<T> WithArgumentConverter(Func<T, string> converter)
    {
        UpdateValueConverter(args => converter((T)args[0]!));
        return this;
    }

    public void Invoke(T value) => DoInvoke(new(value));

    public void InvokeAndClear(T value)
    {
        Invoke(value);
        Clear();
    }

    public void Add<U>(Action<U> toAdd) => DoAdd(toAdd);
}

/// <inheritdoc cref="OrderedDelegate"/>
public sealed class OrderedDelegate<T1, T2>
    : OrderedDelegateCore<OrderedDelegate<T1, T2>, Action<T1, T2>, Values<T1, T2>>,
        IOrderedDelegate<T1, T2>,
        IDispatchDelegate<T1, T2>,
        IEventSinkDelegate<T1, T2>
{
    private protected override Action<T1, T2> Relay => Invoke;

    public void Invoke(T1 value1, T2 value2) => DoInvoke(new(value1, value2));

    public void InvokeAndClear(T1 value1, T2 value2)
    {
        Invoke(value1, value2);
        Clear();
    }

    public void Add<U1, U2>(Action<U1, U2> toAdd) => DoAdd(toAdd);
}

/// <inheritdoc cref="OrderedDelegate"/>
public sealed class OrderedDelegate<T1, T2, T3>
    : OrderedDelegateCore<OrderedDelegate<T1, T2, T3>, Action<T1, T2, T3>, Values<T1, T2, T3>>,
        IOrderedDelegate<T1, T2, T3>,
        IDispatchDelegate<T1, T2, T3>,
        IEventSinkDelegate<T1, T2, T3>
{
    private protected override Action<T1, T2, T3> Relay => Invoke;

    public void Invoke(T1 value1, T2 value2, T3 value3) => DoInvoke(new(value1, value2, value3));

    public void InvokeAndClear(T1 value1, T2 value2, T3 value3)
    {
        Invoke(value1, value2, value3);
        Clear();
    }

    public void Add<U1, U2, U3>(Action<U1, U2, U3> toAdd) => DoAdd(toAdd);
}

/// <inheritdoc cref="OrderedDelegate"/>
public sealed class OrderedDelegate<T1, T2, T3, T4>
    : OrderedDelegateCore<OrderedDelegate<T1, T2, T3, T4>, Action<T1, T2, T3, T4>, Values<T1, T2, T3, T4>>,
        IOrderedDelegate<T1, T2, T3, T4>,
        IDispatchDelegate<T1, T2, T3, T4>
{
    private protected override Action<T1, T2, T3, T4> Relay => Invoke;

    public void Invoke(T1 value1, T2 value2, T3 value3, T4 value4) => DoInvoke(new(value1, value2, value3, value4));

    public void InvokeAndClear(T1 value1, T2 value2, T3 value3, T4 value4)
    {
        Invoke(value1, value2, value3, value4);
        Clear();
    }

    public void Add<U1, U2, U3, U4>(Action<U1, U2, U3, U4> toAdd) => DoAdd(toAdd);
}
