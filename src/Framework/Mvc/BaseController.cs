using Tarnhook.Engine;
using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Mvc;

/// <summary>Binds one view to one model, and follows the life of its window. A hook that fails is logged and stops none of the others.</summary>
/// <typeparam name="TViewModel">What the view shows, made from the model.</typeparam>
public abstract class BaseController<TView, TModel, TViewModel, TContext>
    : IController<TView, TModel, TViewModel, TContext>
    where TView : class, IView<TViewModel>
    where TContext : BaseContext
{
    readonly List<IController> childControllers = [];
    CancellationTokenSource? onReleaseCancellationTokenSource;
    bool isViewSetup;
    bool wasFirstResume;
    bool hasViewEvents;

    protected BaseController() => ModelObserver = new Observer(this);

    public Status Status { get; private set; }

    /// <summary>The next set-up runs even for the present model.</summary>
    public bool ForceNextSetup { get; set; }
    public bool IgnoreChildrenOnResume { get; set; }
    public bool IsLocked { get; private set; }
    public object? Result { get; set; }
    protected TContext Context { get; private set; } = null!;
    protected TView View { get; private set; } = null!;
    protected TModel Model { get; private set; } = default!;
    protected TViewModel ViewModel { get; set; } = default!;
    protected IObserver ModelObserver { get; }

    /// <summary>Events that stay connected while the window is covered.</summary>
    protected EventDispatcher LifeTimeDispatcher { get; } = new();

    /// <summary>Events of the view.</summary>
    protected EventDispatcher Dispatcher { get; } = new();

    /// <summary>Events of the model; they go with it.</summary>
    protected EventDispatcher ModelDispatcher { get; } = new();

    public void Initialize(TContext context)
    {
        Context = context;
        Faults.Run(this, static c => c.InitializeControllers());
    }

    public virtual void Setup(TView? view, TModel model)
    {
        View = view!;
        Setup(model);
        // A new view brings its own events; those of the one before must not answer twice.
        if (hasViewEvents)
        {
            Dispatcher.Clear();
            LifeTimeDispatcher.Clear();
        }
        hasViewEvents = true;
        Faults.Run(this, static c => c.CreateDispatcher());
        if (Status == Status.Active)
        {
            Dispatcher.AttachToSource();
            LifeTimeDispatcher.AttachToSource();
        }
        Faults.Run(this, static c => c.OnViewLoaded());
    }

    public virtual void Setup(TModel model)
    {
        if (!ForceNextSetup && EqualityComparer<TModel>.Default.Equals(Model, model))
            return;
        ForceNextSetup = false;
        ModelDispatcher.Clear();
        ModelObserver.Clear();
        Model = model;
        View?.Clear();
        Faults.Run(this, static c => c.ViewModel = c.CreateViewModel());
        if (View is not null)
            Faults.Run(this, static c => c.SetupControllers());
        if (Model is not null)
        {
            Faults.Run(this, static c => c.SetupObserver());
            Faults.Run(this, static c => c.CreateModelDispatcher());
            ModelObserver.Refresh();
        }
        var wasViewSetup = isViewSetup;
        isViewSetup = false;
        if (wasViewSetup && Status == Status.Active)
        {
            ModelObserver.Attach();
            ModelDispatcher.AttachToSource();
            Faults.Run(this, static c => c.SetupView(c.ViewModel));
        }
        else
            Status = Status.Created;
    }

    public virtual void ResumeState()
    {
        if (IsLocked)
        {
            Status = Status.Pending;
            return;
        }
        ModelObserver.Attach();
        Dispatcher.AttachToSource();
        LifeTimeDispatcher.AttachToSource();
        ModelDispatcher.AttachToSource();
        Faults.Run(this, static c => c.SetupView(c.ViewModel));
        Status = Status.Active;
        if (IgnoreChildrenOnResume)
            return;
        ForEachChild(static c => c.ResumeState());
        if (!wasFirstResume)
        {
            wasFirstResume = true;
            Faults.Run(this, static c => c.OnFirstResumeState());
        }
        Faults.Run(this, static c => c.OnResumeState());
    }

    public virtual void PauseState()
    {
        Dispatcher.DetachFromSource();
        ModelDispatcher.DetachFromSource();
        ModelObserver.Detach();
        Status = Status.Inactive;
        ForEachChild(static c => c.PauseState());
        Faults.Run(this, static c => c.OnPauseState());
    }

    public virtual void StopState()
    {
        Status = Status.Inactive;
        ForEachChild(static c => c.StopState());
        Faults.Run(this, static c => c.OnStopState());
    }

    public virtual void ReleaseState()
    {
        Status = Status.Destroyed;
        ForEachChild(static c => c.ReleaseState());
        Faults.Run(this, static c => c.OnReleaseState());
        ModelObserver.Clear();
        Dispatcher.Clear();
        LifeTimeDispatcher.Clear();
        ModelDispatcher.Clear();
        ViewModel = default!;
        Model = default!;
        if (onReleaseCancellationTokenSource is { } source)
            Faults.Run(source, static s => s.Cancel());
    }

    /// <summary>Keeps the controller paused, whatever its parent does.</summary>
    public void Lock()
    {
        IsLocked = true;
        if (Status != Status.Active)
            return;
        PauseState();
        Status = Status.Pending;
    }

    public void Unlock()
    {
        IsLocked = false;
        if (Status == Status.Pending)
            ResumeState();
    }

    /// <summary>Takes a controller for a part of the view under this one, or gives it a new model. True the first time.</summary>
    public virtual bool SetupChild<TV, TM, TVM, TC>(
        IController<TV, TM, TVM, TC> controller,
        TV view,
        TM model,
        TC context
    )
        where TV : class, IView<TVM>
        where TC : IContext
    {
        var isNew = !childControllers.Contains(controller);
        if (isNew)
        {
            controller.Initialize(context);
            controller.Setup(view, model);
            childControllers.Add(controller);
        }
        else
            controller.Setup(model);
        if (Status == Status.Active)
            controller.ResumeState();
        return isNew;
    }

    /// <summary>The same; the child gets the context that it wants.</summary>
    protected bool SetupChild<TV, TM, TVM, TC>(IController<TV, TM, TVM, TC> controller, TV view, TM model)
        where TV : class, IView<TVM>
        where TC : class, IContext, new() => SetupChild(controller, view, model, Context.Of<TC>());

    public T ContextOf<T>()
        where T : class, IContext, new() => Context.Of<T>();

    public virtual void RemoveChild(IController controller)
    {
        childControllers.Remove(controller);
        controller.StopState();
        controller.ReleaseState();
    }

    /// <summary>Cancelled when the controller is released.</summary>
    protected CancellationToken GetCancellationTokenOnRelease()
    {
        if (onReleaseCancellationTokenSource is null)
        {
            onReleaseCancellationTokenSource = new();
            if (Status == Status.Destroyed)
                onReleaseCancellationTokenSource.Cancel();
        }
        return onReleaseCancellationTokenSource.Token;
    }

    protected void ReleaseChildControllers()
    {
        ForEachChild(static c =>
        {
            c.StopState();
            c.ReleaseState();
        });
        childControllers.Clear();
    }

    protected void DoNothing() { }

    /// <summary>
    /// Waits while something lies over the window. False when the player was led elsewhere, and it is gone, or has closed it
    /// just now.
    /// </summary>
    protected async Task<bool> IsBackOnTop()
    {
        while (Status != Status.Destroyed && (Status != Status.Active || Context.StateMachine.IsChanging))
            await Frames.Next(FramePoint.End);
        return Status == Status.Active;
    }

    /// <summary>Make the controllers and contexts of the parts of the view.</summary>
    protected virtual void InitializeControllers() { }

    /// <summary>Give them their parts and models, with <see cref="SetupChild"/>.</summary>
    protected virtual void SetupControllers() { }

    /// <summary>Name the models to watch, with <see cref="ModelObserver"/>.</summary>
    protected virtual void SetupObserver() { }

    protected virtual void CreateModelDispatcher() { }

    /// <summary>Register the events of the view.</summary>
    protected virtual void CreateDispatcher() { }

    protected virtual void OnViewLoaded() { }

    protected virtual void OnFirstResumeState()
    {
        if (Context?.FtueControl is { IsAvailable: true } control)
            View?.SetupFtue(control);
    }

    protected virtual void OnResumeState() { }

    protected virtual void OnPauseState() { }

    protected virtual void OnStopState() { }

    protected virtual void OnReleaseState() { }

    protected abstract TViewModel CreateViewModel();

    protected virtual void SetupView(TViewModel model)
    {
        if (View is null || isViewSetup)
            return;
        isViewSetup = true;
        if (model is not null)
            View.Setup(model);
    }

    // A child may come or go while the others are called, so the list is copied first.
    void ForEachChild(Action<IController> call)
    {
        if (childControllers.Count == 0)
            return;
        foreach (var child in childControllers.ToArray())
            Faults.Run(child, call);
    }
}

/// <summary>A controller whose view shows the model itself.</summary>
public abstract class BaseController<TView, TModel, TContext> : BaseController<TView, TModel, TModel, TContext>
    where TView : class, IView<TModel>
    where TContext : BaseContext
{
    protected override TModel CreateViewModel() => Model;

    protected virtual void SetupChild<TV, TM, TC>(IController<TV, TM, TM, TC> controller, TV view, TM model, TC context)
        where TV : class, IView<TM>
        where TC : IContext => SetupChild<TV, TM, TM, TC>(controller, view, model, context);
}

/// <summary>A controller that fills a new view model for each model.</summary>
public abstract class BaseViewModelController<TView, TModel, TViewModel, TContext>
    : BaseController<TView, TModel, TViewModel, TContext>
    where TView : class, IView<TViewModel>
    where TViewModel : new()
    where TContext : BaseContext
{
    protected override TViewModel CreateViewModel() => new();
}

/// <summary>The controller of a whole window: its close button goes back.</summary>
public abstract class BaseMainController<TView, TModel, TContext> : BaseController<TView, TModel, TContext>
    where TView : class, IMainView<TModel>
    where TModel : IModel
    where TContext : BaseContext
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        if (View is not null)
            Dispatcher.RegisterEvent(View.CloseButtonClicked, Context.GoBackToPreviousState);
    }
}

/// <inheritdoc cref="BaseMainController{TView, TModel, TContext}"/>
public abstract class BaseMainController<TView, TModel, TViewModel, TContext>
    : BaseViewModelController<TView, TModel, TViewModel, TContext>
    where TView : class, IMainView<TViewModel>
    where TViewModel : new()
    where TContext : BaseContext
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        if (View is not null)
            Dispatcher.RegisterEvent(View.CloseButtonClicked, Context.GoBackToPreviousState);
    }
}
