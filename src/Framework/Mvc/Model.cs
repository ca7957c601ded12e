namespace Tarnhook.Framework.Mvc;

/// <summary>Any model.</summary>
public interface IModel;

/// <summary>A model that tells when it has changed.</summary>
public interface INotifiableModel : IModel
{
    /// <summary>How many changes it has told so far.</summary>
    int UpdateCount { get; }
    void NotifyChanged();
}

/// <summary>A model whose listeners learn that something in it has changed.</summary>
public interface IUpdatableModel : INotifiableModel
{
    /// <summary>An observer that refreshes calls its listener at once.</summary>
    bool SupportRefresh { get; }
    IOrderedDelegate ModelUpdated { get; }
    void Register(Action listener);
    void Unregister(Action listener);
}

/// <summary>A model of one value, which its listeners get.</summary>
public interface IUpdatableModel<T> : INotifiableModel
{
    bool SupportRefresh { get; }
    T Value { get; set; }

    /// <param name="owner">Held weakly: once it is gone, its listeners are forgotten.</param>
    void Register(object owner, Action<T> listener);
    void Unregister(Action<T> listener);
}

/// <summary>An element that shows a model of one value.</summary>
public interface IUpdatable<T>
{
    void Setup(IUpdatableModel<T> model);
}
