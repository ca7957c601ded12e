using Tarnhook.Engine;
using Tarnhook.Framework.Common;
using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Mvc;

/// <summary>A component that shows one model and follows it while it is enabled.</summary>
/// <remarks>
/// It is often set up before it is created, so what its hooks need must come from the constructor or from
/// <see cref="Initialize"/>. A hook that fails is logged and stops none of the others.
/// </remarks>
public abstract class BaseElement<T> : Component, ISetupableElement<T>
{
    IControlAccess? controlAccess;
    bool isInitialized;
    bool isFeatureLockInitialized;
    IObserver? modelObserver;
    List<(IBaseDispatchDelegate Source, Action Listener)>? listening;
    int edition;
    bool isCleared;

    /// <summary>The next set-up runs even for the model that is shown already.</summary>
    public bool ForceNextSetup { get; set; }
    public T Model { get; protected set; } = default!;
    protected bool AwakeCalled { get; private set; }
    protected IObserver ModelObserver => modelObserver ??= new Observer(this);

    /// <summary>Its own, or that of the active window.</summary>
    public IControlAccess? ControlAccess
    {
        get => controlAccess ?? CanvasWindow.GetActiveControlAccess();
        protected set => controlAccess = value;
    }

    /// <summary>Shows a model; nothing happens when it is shown already, in the present language and units.</summary>
    public virtual void Setup(T model) => Setup(model, false);

    public void ForceSetup(T model) => Setup(model, true);

    /// <summary>Stops watching models, until the next set-up.</summary>
    public virtual void Clear()
    {
        modelObserver?.Clear();
        isCleared = true;
    }

    /// <summary>Once, before the first model or when created.</summary>
    protected virtual void Initialize() { }

    /// <summary>Once, as soon as the services of the window can be reached.</summary>
    protected virtual void InitFeatureLock() { }

    /// <summary>Names the models to watch, with <see cref="ModelObserver"/>.</summary>
    protected virtual void SetupObserver() { }

    /// <summary>When enabled: <see cref="Listen"/> to buttons and the like.</summary>
    protected virtual void RegisterEvents() { }

    /// <summary>When disabled: end what <see cref="Listen"/> does not end by itself.</summary>
    protected virtual void UnregisterEvents() { }

    /// <summary>Hears a button until this element is disabled. A layout may have left the button out.</summary>
    protected void Listen(IBaseDispatchDelegate? source, Action listener)
    {
        if (source is null)
            return;
        source.DoAdd(listener);
        (listening ??= []).Add((source, listener));
    }

    /// <param name="oldModel">Null before the first model.</param>
    protected virtual void OnModelChanged(T? oldModel, T newModel) { }

    protected override void WhenCreated()
    {
        AwakeCalled = true;
        InitializeIfNeeded();
    }

    protected override void WhenEnabled()
    {
        Faults.Run(this, static e => e.RegisterEvents());
        modelObserver?.Attach();
    }

    protected override void WhenDisabled()
    {
        Faults.Run(this, static e => e.UnregisterEvents());
        listening?.ForEach(static each => each.Source.DoRemove(each.Listener));
        listening?.Clear();
        modelObserver?.Detach();
    }

    protected override void WhenFreed() => modelObserver?.Clear();

    void Setup(T model, bool force)
    {
        if (
            !force
            && !ForceNextSetup
            && edition == Texts.Edition
            && Model is not null
            && EqualityComparer<T>.Default.Equals(Model, model)
        )
        {
            if (isCleared)
                Watch();
            return;
        }
        edition = Texts.Edition;
        ForceNextSetup = false;
        InitializeIfNeeded();
        if (!isFeatureLockInitialized && ControlAccess is not null)
            isFeatureLockInitialized = Faults.Run(this, static e => e.InitFeatureLock());
        var oldModel = Model;
        Model = model;
        Clear();
        Faults.Run(this, oldModel, static (e, old) => e.OnModelChanged(old, e.Model));
        Watch();
    }

    void Watch()
    {
        isCleared = false;
        Faults.Run(this, static e => e.SetupObserver());
        if (modelObserver is null)
            return;
        if (this.Running)
            modelObserver.Attach();
        modelObserver.Refresh();
    }

    void InitializeIfNeeded()
    {
        if (isInitialized)
            return;
        isInitialized = true;
        Faults.Run(this, static e => e.Initialize());
    }
}
