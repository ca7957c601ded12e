using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Mvc;

/// <summary>The models that one owner watches, switched on and off together.</summary>
public interface IObserver
{
    bool IsAttached { get; }
    void Observe<T>(IUpdatableModel<T>? value, Action<T> onUpdate);
    void Observe(IUpdatableModel? value, Action onUpdate);

    /// <summary>Calls every listener with the present state of its model.</summary>
    void Refresh();

    /// <summary>Listens from now on; what changed meanwhile is told once.</summary>
    void Attach();
    void Detach();
    void DetachFrom(object? value);
    void Clear();
}

/// <summary>One watched model of an observer.</summary>
public interface IObservable
{
    void Subscribe();

    /// <summary>From now on a change is only remembered.</summary>
    void Unsubscribe();
    void Refresh();
    void Clear();
    bool HasValue(object? other);
}

/// <inheritdoc cref="IObserver"/>
public sealed class Observer(object owner) : IObserver
{
    readonly List<IObservable?> observables = [];
    int walks;

    public bool IsAttached { get; private set; }

    public void Observe<T>(IUpdatableModel<T>? value, Action<T> onUpdate)
    {
        if (value is not null)
            Add(new ObservableValue<T>(value, owner, onUpdate));
    }

    public void Observe(IUpdatableModel? value, Action onUpdate)
    {
        if (value is not null)
            Add(new ObservableModel(value, onUpdate));
    }

    public void Refresh() => Walk(static o => o.Refresh());

    public void Attach()
    {
        if (IsAttached)
            return;
        // Set first: what a listener observes while this walk runs is subscribed as it is added.
        IsAttached = true;
        Walk(static o => o.Subscribe());
    }

    public void Detach()
    {
        IsAttached = false;
        Walk(static o => o.Unsubscribe());
    }

    public void DetachFrom(object? value)
    {
        for (var i = observables.Count - 1; i >= 0; i--)
            if (observables[i] is { } observable && observable.HasValue(value))
                Drop(i);
        Tidy();
    }

    public void Clear()
    {
        for (var i = 0; i < observables.Count; i++)
            Drop(i);
        Tidy();
    }

    void Add(IObservable observable)
    {
        observables.Add(observable);
        if (IsAttached)
            observable.Subscribe();
    }

    void Drop(int at)
    {
        observables[at]?.Clear();
        observables[at] = null;
    }

    // A listener may observe, detach or clear while the list is walked: gone entries stay empty until the end.
    void Walk(Action<IObservable> step)
    {
        var end = observables.Count;
        walks++;
        for (var i = 0; i < end; i++)
            if (observables[i] is { } observable)
                step(observable);
        walks--;
        Tidy();
    }

    void Tidy()
    {
        if (walks == 0)
            observables.RemoveAll(static o => o is null);
    }
}

/// <summary>Tells a listener of a watched model. While its owner rests, a marker takes its place and remembers that there was a change.</summary>
public abstract class Observable<TListener>(object model, TListener listener) : IObservable
    where TListener : Delegate
{
    TListener marker = null!;
    bool isSubscribed;
    bool requireUpdate;

    protected abstract bool SupportRefresh { get; }

    protected abstract void Register(TListener listener);
    protected abstract void Unregister(TListener listener);

    /// <summary>With the present state of the model.</summary>
    protected abstract void Call(TListener listener);

    /// <param name="marker">Has to call <see cref="OnChangedMeanwhile"/>.</param>
    protected void Watch(TListener marker)
    {
        this.marker = marker;
        Register(marker);
    }

    public void Subscribe()
    {
        if (isSubscribed)
            return;
        isSubscribed = true;
        // In this order the model always has somebody who hears it.
        Register(listener);
        Unregister(marker);
        if (requireUpdate)
            Update();
    }

    public void Unsubscribe()
    {
        if (!isSubscribed)
            return;
        isSubscribed = false;
        Register(marker);
        Unregister(listener);
    }

    public void Refresh()
    {
        requireUpdate = false;
        if (SupportRefresh)
            Update();
    }

    public void Clear()
    {
        Unregister(marker);
        Unregister(listener);
    }

    public bool HasValue(object? other) => other is not null && model.Equals(other);

    /// <summary>Subscribed while the model was telling of this very change, the listener hears of it here alone.</summary>
    protected void OnChangedMeanwhile()
    {
        requireUpdate = true;
        if (isSubscribed)
            Update();
    }

    void Update()
    {
        requireUpdate = false;
        Call(listener);
    }
}

/// <summary>Watches a model without a value.</summary>
public sealed class ObservableModel : Observable<Action>
{
    readonly IUpdatableModel model;

    public ObservableModel(IUpdatableModel value, Action onUpdate)
        : base(value, onUpdate)
    {
        model = value;
        Watch(OnChangedMeanwhile);
    }

    protected override bool SupportRefresh => model.SupportRefresh;

    protected override void Register(Action listener) => model.Register(listener);

    protected override void Unregister(Action listener) => model.Unregister(listener);

    protected override void Call(Action listener) => Faults.Run(listener);
}

/// <summary>Watches a model of one value.</summary>
public sealed class ObservableValue<T> : Observable<Action<T>>
{
    readonly IUpdatableModel<T> value;
    readonly object owner;

    public ObservableValue(IUpdatableModel<T> value, object owner, Action<T> onUpdate)
        : base(value, onUpdate)
    {
        this.value = value;
        this.owner = owner;
        Watch(_ => OnChangedMeanwhile());
    }

    protected override bool SupportRefresh => value.SupportRefresh;

    protected override void Register(Action<T> listener) => value.Register(owner, listener);

    protected override void Unregister(Action<T> listener) => value.Unregister(listener);

    protected override void Call(Action<T> listener)
    {
        try
        {
            listener(value.Value);
        }
        catch (Exception e)
        {
            Faults.Report(e, listener);
        }
    }
}
