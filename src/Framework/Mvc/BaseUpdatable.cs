using Tarnhook.Engine;

namespace Tarnhook.Framework.Mvc;

/// <summary>A small component that shows one observable value while it is enabled.</summary>
public abstract class BaseUpdatable<T> : Component, IUpdatable<T>
{
    bool isRegistered;
    bool isBuilt;
    bool isEarly;
    T? early;

    protected IUpdatableModel<T>? Model { get; private set; }

    public void Setup(IUpdatableModel<T>? model)
    {
        Unregister();
        Model = model;
        if (model is null)
            return;
        Register();
        Setup(model.Value);
    }

    /// <summary>Shows a value without following any model.</summary>
    public void Setup(T value)
    {
        if (isBuilt)
        {
            OnModelUpdated(value);
            return;
        }
        // A layout names the value before there is anything to show it on.
        isEarly = true;
        early = value;
    }

    protected virtual void OnModelUpdated(T value) { }

    protected override void WhenBuilt()
    {
        isBuilt = true;
        if (isEarly)
            OnModelUpdated(early!);
        isEarly = false;
        early = default;
    }

    protected override void WhenEnabled() => Register();

    protected override void WhenDisabled() => Unregister();

    void Register()
    {
        if (isRegistered || Model is null)
            return;
        isRegistered = true;
        Model.Register(this, OnModelUpdated);
    }

    void Unregister()
    {
        if (!isRegistered)
            return;
        isRegistered = false;
        Model?.Unregister(OnModelUpdated);
    }
}
