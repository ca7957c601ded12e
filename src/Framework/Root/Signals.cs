using Tarnhook.Engine;

namespace Tarnhook.Framework.Root;

/// <summary>An event of a self-contained scene, whose listeners can all be dropped at once. Each kind is a class of its own.</summary>
public interface ISignal
{
    void Clear();
}

/// <summary>The listeners of a signal. Whoever comes or goes during a dispatch counts from the next one.</summary>
public abstract class BaseSignal<TAction> : ISignal
    where TAction : Delegate
{
    // Never changed in place: a running dispatch keeps what it has begun with.
    private protected TAction[] listeners = [];

    private protected BaseSignal() { }

    public void Clear() => listeners = [];

    private protected void Add(TAction? callback)
    {
        if (callback is not null && !listeners.Contains(callback))
            listeners = [.. listeners, callback];
    }

    public void RemoveListener(TAction callback)
    {
        if (listeners.Contains(callback))
            listeners = [.. listeners.Where(l => !l.Equals(callback))];
    }
}

/// <inheritdoc cref="ISignal"/>
public class Signal : BaseSignal<Action>
{
    public Signal AddListener(Action? callback)
    {
        Add(callback);
        return this;
    }

    public void Dispatch()
    {
        foreach (var listener in listeners)
            Faults.Run(listener);
    }
}

/// <inheritdoc cref="ISignal"/>
public class Signal<T> : BaseSignal<Action<T>>
{
    public Signal<T> AddListener(Action<T>? callback)
    {
        Add(callback);
        return this;
    }

    public void Dispatch(T value)
    {
        foreach (var listener in listeners)
            try
            {
                listener(value);
            }
            catch (Exception e)
            {
                Faults.Report(e, listener);
            }
    }
}

/// <inheritdoc cref="ISignal"/>
public class Signal<T1, T2> : BaseSignal<Action<T1, T2>>
{
    public Signal<T1, T2> AddListener(Action<T1, T2>? callback)
    {
        Add(callback);
        return this;
    }

    public void Dispatch(T1 value1, T2 value2)
    {
        foreach (var listener in listeners)
            try
            {
                listener(value1, value2);
            }
            catch (Exception e)
            {
                Faults.Report(e, listener);
            }
    }
}

/// <summary>One instance for each class that is asked for.</summary>
public class Locator<T>
    where T : class
{
    protected readonly Dictionary<Type, T> instances = [];

    public T Get(Type type)
    {
        if (!instances.TryGetValue(type, out var instance))
            instances.Add(type, instance = (T)Activator.CreateInstance(type)!);
        return instance;
    }

    public TInstance Get<TInstance>()
        where TInstance : T, new() => (TInstance)Get(typeof(TInstance));
}

/// <summary>The signals of one scene: modules that never see each other share them.</summary>
public class SignalLocator : Locator<ISignal>, IDisposable
{
    public void Clear()
    {
        foreach (var signal in instances.Values)
            signal.Clear();
    }

    public void Dispose()
    {
        Clear();
        instances.Clear();
    }
}

/// <summary>A resolver that also fills signals, from a locator.</summary>
public class SignalResolver(SignalLocator signals) : BaseResolver
{
    protected override object? GetImpl(Type type) =>
        base.GetImpl(type) ?? (typeof(ISignal).IsAssignableFrom(type) && !type.IsAbstract ? signals.Get(type) : null);
}

/// <summary>Signals as something to wait for.</summary>
public static class SignalExtensions
{
    public static async Task WaitForSignal(this Signal signal, CancellationToken ct = default)
    {
        var dispatched = false;
        void Listen() => dispatched = true;
        signal.AddListener(Listen);
        try
        {
            await Frames.Until(() => dispatched, ct);
        }
        finally
        {
            signal.RemoveListener(Listen);
        }
    }

    /// <summary>The value that came last before the frame in which the wait ends.</summary>
    public static async Task<T> WaitForSignal<T>(this Signal<T> signal, CancellationToken ct = default)
    {
        var dispatched = false;
        T value = default!;
        void Listen(T v) => (dispatched, value) = (true, v);
        signal.AddListener(Listen);
        try
        {
            await Frames.Until(() => dispatched, ct);
            return value;
        }
        finally
        {
            signal.RemoveListener(Listen);
        }
    }
}
