using Tarnhook.Engine;

namespace Tarnhook.Framework.Root;

/// <summary>How far the root has come.</summary>
public enum GameState
{
    /// <summary>Managers are being made.</summary>
    None = 0,

    /// <summary>All managers are there.</summary>
    Initialized = 1,

    /// <summary>Every manager knows that the game has started; they are called in each frame.</summary>
    Started = 2,

    /// <summary>A restart was asked for.</summary>
    Stopped = 3,
}

/// <summary>The game root: hands the engine's calls to every manager, in the order in which they were added.</summary>
[Order(-100)]
public class BaseGame : Component, IGame
{
    readonly List<IManager> managers = [];
    volatile GameState state;

    public virtual IStateMachine StateMachine { get; protected set; } = null!;
    public virtual IWindowManager WindowManager { get; protected set; } = null!;
    public virtual IAssetManager AssetManager { get; protected set; } = null!;
    public virtual IProfilerProcessor Profiler { get; protected set; } = new NoProfiler();
    public virtual IProfilerProcessor GameplayProfiler { get; protected set; } = new NoProfiler();
    public virtual IEventSink EventSink { get; protected set; } = null!;
    public virtual float TimeSinceCreation => 0;
    public virtual ILogger Logger { get; protected set; } = Log.Logger;
    public virtual IResolver Resolver { get; protected set; } = null!;

    /// <summary>May be read from any thread.</summary>
    public GameState State => state;

    public IReadOnlyList<IManager> Managers => managers;

    /// <summary>A derived root has its event sink ready before it calls this.</summary>
    protected override void WhenCreated()
    {
        state = GameState.None;
        managers.Clear();
        Resolver = CreateResolver();
        Resolver.Register(EventSink, true);
        CreateManagers();
        state = GameState.Initialized;
    }

    protected override void WhenStarted()
    {
        ForEachManager(static m => m.OnGameStarted());
        if (state == GameState.Initialized)
            state = GameState.Started;
    }

    protected override void EachFrame()
    {
        if (state == GameState.Started)
            ForEachManager(static m => m.UpdateManager());
    }

    protected override void AfterFrames()
    {
        if (state == GameState.Started)
            ForEachManager(static m => m.LateUpdateManager());
    }

    public void AddManager<T>(T manager)
        where T : IManager
    {
        manager.SetupLogger(Logger);
        managers.Add(manager);
        Resolver.Register(manager, true);
    }

    public void RemoveManager(IManager manager) => managers.Remove(manager);

    /// <summary>The managers are called no more. What a restart does beyond that is up to the derived root.</summary>
    public virtual void Restart(string reason) => state = GameState.Stopped;

    public Node GetTransform() => Node;

    protected virtual void CreateManagers() { }

    protected virtual IResolver CreateResolver() => new BaseResolver();

    /// <summary>Calls all managers; one that fails is logged and the others are called all the same.</summary>
    protected void ForEachManager(Action<IManager> hook)
    {
        for (var i = 0; i < managers.Count; i++)
            Faults.Run(managers[i], hook);
    }
}
