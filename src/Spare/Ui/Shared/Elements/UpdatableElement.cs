namespace Tarnhook.Ui.Shared;

/// <summary>Follows its model while it can be seen. New elements derive from <see cref="BaseUpdatableView{T}"/>.</summary>
public abstract class UpdatableElement<T> : SetupableElement<T>
    where T : IUpdatableModel
{
    int lastUpdateCount = -1;
    bool isLockedForUpdate;
    bool setupAfterUnlock;
    bool isRegisteredForUpdate;

    /// <summary>A new model is not drawn by itself.</summary>
    public bool dontNotifyModelUpdatedOnSetup;

    /// <summary>It also follows while it is hidden.</summary>
    public bool updateWhenNonActive;

    protected override bool OnModelChangedEvenIfNonActive => updateWhenNonActive;

    /// <summary>Show the model as it is now.</summary>
    public virtual void OnModelUpdated() { }

    /// <summary>Puts off what changes from now on.</summary>
    public void LockForUpdate() => isLockedForUpdate = true;

    public void UnlockForUpdate()
    {
        if (!isLockedForUpdate)
            return;
        isLockedForUpdate = false;
        if (!setupAfterUnlock)
            return;
        setupAfterUnlock = false;
        if (isRegisteredForUpdate)
            OnModelUpdated();
    }

    public void SetLockedForUpdate(bool isLocked)
    {
        if (isLocked)
            LockForUpdate();
        else
            UnlockForUpdate();
    }

    public void UpdateWhenNonActive()
    {
        updateWhenNonActive = true;
        RegisterForUpdate();
    }

    public void NotifyChanged() => OnModelUpdated();

    public override void Setup(T model)
    {
        if (Model is not null)
        {
            if (EqualityComparer<T>.Default.Equals(Model, model) && !alwaysReloadModel && !ForceReloadModelOnce)
                return;
            UnregisterForUpdate();
        }
        base.Setup(model);
        RegisterForUpdate();
    }

    protected virtual void RegisterForUpdateEvent() => Model.Register(DoModelUpdate);

    protected virtual void UnregisterForUpdateEvent() => Model.Unregister(DoModelUpdate);

    protected override void OnModelChanged()
    {
        base.OnModelChanged();
        lastUpdateCount = CountOf(Model);
        if (!dontNotifyModelUpdatedOnSetup)
            DoModelUpdate();
    }

    protected override void OnEnableOldStateLoaded()
    {
        base.OnEnableOldStateLoaded();
        if (Model is null || CountOf(Model) != lastUpdateCount)
            DoModelUpdate();
    }

    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        RegisterForUpdate();
    }

    protected override void WhenDisabled()
    {
        base.WhenDisabled();
        if (!updateWhenNonActive)
            UnregisterForUpdate();
    }

    protected override void WhenDestroyed()
    {
        UnregisterForUpdate();
        base.WhenDestroyed();
    }

    void DoModelUpdate()
    {
        lastUpdateCount = CountOf(Model);
        if (isLockedForUpdate)
            setupAfterUnlock = true;
        else
            OnModelUpdated();
    }

    void RegisterForUpdate()
    {
        if (Model is null || isRegisteredForUpdate || !(Node.ActiveInTree || updateWhenNonActive))
            return;
        RegisterForUpdateEvent();
        isRegisteredForUpdate = true;
    }

    void UnregisterForUpdate()
    {
        if (Model is null)
            return;
        UnregisterForUpdateEvent();
        isRegisteredForUpdate = false;
    }

    static int CountOf(T? model) => model?.UpdateCount ?? -1;
}

/// <summary>Can be held still while something else plays; what has changed meanwhile is drawn at once afterwards.</summary>
public abstract class LockableElement<T> : UpdatableElement<T>
    where T : UpdatableModel
{
    bool locked;
    bool updated;

    public virtual void Lock() => locked = true;

    public virtual void Unlock()
    {
        locked = false;
        if (!updated)
            return;
        OnModelUpdated();
        updated = false;
    }

    public void SetLocked(bool isLocked)
    {
        if (isLocked)
            Lock();
        else
            Unlock();
    }

    protected override void RegisterForUpdateEvent() => Model.Register(CheckLockUnModelUpdated);

    protected override void UnregisterForUpdateEvent() => Model.Unregister(CheckLockUnModelUpdated);

    void CheckLockUnModelUpdated()
    {
        if (locked)
            updated = true;
        else
            OnModelUpdated();
    }
}
