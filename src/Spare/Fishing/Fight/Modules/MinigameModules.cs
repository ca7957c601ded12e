namespace Tarnhook.Fishing.Fight;

/// <summary>A piece of what happens around a fight: a bar, a timer, a count.</summary>
public abstract class MinigameModule
{
    public virtual void Start() { }

    public virtual void StartStage(string stage) { }

    public virtual void Update(float dt) { }

    public virtual void End() { }
}

/// <summary>The pieces of a fight, in their order. One that fails stops no other.</summary>
public sealed class MinigameModules
{
    readonly List<MinigameModule> modules = [];
    string? stage;
    bool isRunning;

    /// <summary>Who comes late hears of the stage at once.</summary>
    public void Add(MinigameModule module)
    {
        modules.Add(module);
        if (!isRunning)
            return;
        Faults.Run(module, static m => m.Start());
        if (stage is { } now)
            Faults.Run(() => module.StartStage(now));
    }

    public bool TryGet<T>(out T? module)
        where T : class
    {
        module = modules.OfType<T>().FirstOrDefault();
        return module is not null;
    }

    public void Start()
    {
        isRunning = true;
        foreach (var module in modules.ToArray())
            Faults.Run(module, static m => m.Start());
    }

    public void StartStage(string next)
    {
        stage = next;
        foreach (var module in modules.ToArray())
            Faults.Run(() => module.StartStage(next));
    }

    public void Update(float dt)
    {
        foreach (var module in modules.ToArray())
            Faults.Run(() => module.Update(dt));
    }

    public void End()
    {
        isRunning = false;
        foreach (var module in modules)
            Faults.Run(module, static m => m.End());
    }
}

/// <summary>A piece with a view that shows its model by itself.</summary>
public abstract class MvcMinigameModule<TView, TModel>(MinigameViewProvider viewProvider, TModel model) : MinigameModule
    where TView : BaseElement<TModel>
{
    protected TView View { get; } = viewProvider.Get<TView>();
    protected TModel Model { get; } = model;

    public sealed override void Start()
    {
        base.Start();
        View.Setup(Model);
        OnStart();
    }

    protected virtual void OnStart() { }
}

/// <summary>A piece with a view and a controller, which lives as long as that of the window.</summary>
public abstract class MvcMinigameModule<TController, TView, TModel, TViewModel, TContext>(
    IController parent,
    MinigameViewProvider viewProvider,
    TModel model,
    TContext context
) : MinigameModule
    where TController : class, IController<TView, TModel, TViewModel, TContext>, new()
    where TView : class, IView<TViewModel>
    where TContext : BaseContext
{
    protected TView View { get; } = viewProvider.Get<TView>();
    protected TModel Model { get; } = model;

    public sealed override void Start()
    {
        base.Start();
        parent.SetupChild(new TController(), View, Model, context);
        OnStart();
    }

    protected virtual void OnStart() { }
}
