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

/// <summary>Watches a model without a value.</summary>
public sealed class ObservableModel : IObservable
{
    readonly IUpdatableModel model;
    readonly Action updateAction;
    readonly Action marker;
    bool isSubscribed;
    bool requireUpdate;

    public ObservableModel(IUpdatableModel value, Action onUpdate)
    {
        model = value;
        updateAction = onUpdate;
        marker = OnUpdateModel;
        model.Register(marker);
    }

    public void Subscribe()
    {
        if (isSubscribed)
            return;
        isSubscribed = true;
        // In this order the model always has a listener.
        model.Register(updateAction);
        model.Unregister(marker);
        if (requireUpdate)
            Update();
    }

    public void Unsubscribe()
    {
        if (!isSubscribed)
            return;
        isSubscribed = false;
        model.Register(marker);
        model.Unregister(updateAction);
    }

    public void Refresh()
    {
        requireUpdate = false;
        if (model.SupportRefresh)
            Update();
    }

    public void Clear()
    {
        model.Unregister(marker);
        model.Unregister(updateAction);
    }

    public bool HasValue(object? other) => other is not null && model.Equals(other);

    void Update()
    {
        requireUpdate = false;
        Faults.Run(updateAction);
    }

    /// <summary>Subscribed while the model was telling of this very change, it hears of it here alone.</summary>
    void OnUpdateModel()
    {
        requireUpdate = true;
        if (isSubscribed)
            Update();
    }
}

/// <summary>Watches a model of one value.</summary>
public sealed class ObservableValue<T> : IObservable
{
    readonly IUpdatableModel<T> value;
    readonly object owner;
    readonly Action<T> updateAction;
    readonly Action<T> marker;
    bool isSubscribed;
    bool requireUpdate;

    public ObservableValue(IUpdatableModel<T> value, object owner, Action<T> onUpdate)
    {
        this.value = value;
        this.owner = owner;
        updateAction = onUpdate;
        marker = OnValueUpdate;
        value.Register(owner, marker);
    }

    public void Subscribe()
    {
        if (isSubscribed)
            return;
        isSubscribed = true;
        // In this order the model keeps its entry for the owner.
        value.Register(owner, updateAction);
        value.Unregister(marker);
        if (requireUpdate)
            Update();
    }

    public void Unsubscribe()
    {
        if (!isSubscribed)
            return;
        isSubscribed = false;
        value.Register(owner, marker);
        value.Unregister(updateAction);
    }

    public void Refresh()
    {
        requireUpdate = false;
        if (value.SupportRefresh)
            Update();
    }

    public void Clear()
    {
        value.Unregister(marker);
        value.Unregister(updateAction);
    }

    public bool HasValue(object? other) => other is not null && value.Equals(other);

    void Update()
    {
        requireUpdate = false;
        try
        {
            updateAction(value.Value);
        }
        catch (Exception e)
        {
            Faults.Report(e, updateAction);
        }
    }

    /// <inheritdoc cref="ObservableModel.OnUpdateModel"/>
    void OnValueUpdate(T _)
    {
        requireUpdate = true;
        if (isSubscribed)
            Update();
    }
}
