using Tarnhook.Localization;

namespace Tarnhook.Ui.Shared;

/// <summary>
/// Shows a model, but only while it can be seen: what it was given before is drawn when it comes into view. New elements
/// derive from <see cref="BaseElement{T}"/>, which draws at once.
/// </summary>
public abstract class SetupableElement<T> : Component, ISetupableElement<T>, IMeasuredElement
{
    List<ICancelable>? registeredTimerTasks;
    T? attachedModel;
    T? lastNotifiedModel;
    bool enabledNotified;
    bool firstModelChanged = true;
    bool wasSetupSinceNotify;
    bool useMetricSystem;

    /// <summary>Raised once, by an element that loads what it shows.</summary>
    public OrderedDelegate ElementContentLoaded { get; } = new();

    /// <summary>No model is a model, too.</summary>
    public bool nullModelAllowed;

    /// <summary>The same model is drawn again each time it is set.</summary>
    public bool alwaysReloadModel;

    /// <summary>For one that always has the same size: a list that only measures it has nothing drawn.</summary>
    public bool cancelSetupDuringMeasure;
    public bool IsDuringMeasure { get; private set; }

    /// <summary>The next set-up draws even the same model.</summary>
    public bool ForceReloadModelOnce { get; set; }
    public bool ContentLoaded { get; set; }
    public T Model { get; private set; } = default!;

    /// <summary>It loads what it shows, and tells when that is there.</summary>
    public virtual bool LoadingRequired => false;

    /// <summary>Draws when hidden, too.</summary>
    protected virtual bool OnModelChangedEvenIfNonActive => false;

    /// <summary>It shows lengths or weights, which change with the player's units.</summary>
    protected virtual bool MeasurementSystemDependent => false;

    public virtual void Setup(T model)
    {
        if (!ShouldAllowSetupModel(model))
            return;
        if (!LoadingRequired)
            ContentLoaded = true;
        wasSetupSinceNotify = true;
        var notify = ForceReloadModelOnce || ShouldNotifyOfSetupModel(model);
        Model = model;
        ForceReloadModelOnce = false;
        if (notify)
            NotifyModelChanged();
        Attach();
    }

    /// <summary>Draws the present model anew.</summary>
    public void ReloadModel()
    {
        if (!ShouldAllowSetupModel(Model))
            return;
        NotifyModelChanged();
        Attach();
    }

    public virtual void BeforeMeasure() => IsDuringMeasure = true;

    public virtual void AfterMeasure() => IsDuringMeasure = false;

    public void NotifyContentLoaded()
    {
        if (ContentLoaded)
            return;
        ContentLoaded = true;
        ElementContentLoaded.Invoke();
    }

    /// <summary>The task ends with this element.</summary>
    public TTask RegisterTask<TTask>(TTask task)
        where TTask : ICancelable
    {
        (registeredTimerTasks ??= []).Add(task);
        return task;
    }

    public void CancelAllTasks() => registeredTimerTasks?.ForEach(static task => task.Cancel());

    public BaseWindow? GetWindow() => this.Above<BaseWindow>();

    /// <summary>Before the first model is drawn.</summary>
    protected virtual void BeforeFirstSetup() { }

    /// <summary>Draw the model.</summary>
    protected virtual void OnModelChanged() { }

    /// <summary>It can be seen again, and nothing has changed.</summary>
    protected virtual void OnEnableOldStateLoaded() { }

    protected virtual void OnAttach(T model)
    {
        if (MeasurementSystemDependent)
            PhraselInstance.MeasurementSystemChanged.Add(ReloadModel);
    }

    protected virtual void OnDetach(T model)
    {
        if (MeasurementSystemDependent)
            PhraselInstance.MeasurementSystemChanged.Remove(ReloadModel);
    }

    protected override void WhenEnabled()
    {
        enabledNotified = true;
        if (!ShouldAllowSetupModel(Model))
            return;
        if (wasSetupSinceNotify || ShouldNotifyOfSetupModel(Model))
            NotifyModelChanged();
        else
            OnEnableOldStateLoaded();
        Attach();
    }

    protected override void WhenDisabled()
    {
        enabledNotified = false;
        Detach();
    }

    protected override void WhenDestroyed()
    {
        Model = default!;
        CancelAllTasks();
        Detach();
    }

    bool ShouldAllowSetupModel(T? newModel) => !IsDestroyed && (newModel is not null || nullModelAllowed);

    bool ShouldNotifyOfSetupModel(T? newModel) =>
        OnModelChangedEvenIfNonActive
        || (MeasurementSystemDependent && Phrasel.UseMetricSystem != useMetricSystem)
        || (
            enabledNotified
            && (
                alwaysReloadModel
                || (
                    newModel is null
                        ? lastNotifiedModel is not null || nullModelAllowed
                        : !EqualityComparer<T>.Default.Equals(newModel, lastNotifiedModel)
                )
            )
        );

    void NotifyModelChanged()
    {
        // The same view may show it next: it is still to be drawn then.
        if (cancelSetupDuringMeasure && IsDuringMeasure)
            return;
        lastNotifiedModel = Model;
        wasSetupSinceNotify = false;
        useMetricSystem = Phrasel.UseMetricSystem;
        if (firstModelChanged)
            Faults.Run(this, static e => e.BeforeFirstSetup());
        if (!LoadingRequired)
            ContentLoaded = false;
        Faults.Run(this, static e => e.OnModelChanged());
        firstModelChanged = false;
    }

    void Attach()
    {
        if (!Node.ActiveInTree)
            return;
        Detach();
        if (Model is null)
            return;
        attachedModel = Model;
        OnAttach(Model);
    }

    void Detach()
    {
        if (attachedModel is not { } attached)
            return;
        attachedModel = default;
        OnDetach(attached);
    }
}
