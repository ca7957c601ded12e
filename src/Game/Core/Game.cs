using Tarnhook.Content;

namespace Tarnhook;

/// <summary>
/// The game root. Each feature adds its managers as properties in a folder of its own:
/// <c>public partial class Game { public BoatManager BoatManager { get; private set; } = null!; }</c>
/// </summary>
/// <remarks>
/// The root makes them in the order of <see cref="ManagerOrder"/>. A property whose type is an interface gets the
/// class that has the property's name.
/// </remarks>
public partial class Game : BaseGame
{
    public const string TAG = "Game";

    static Game? instance;

    readonly float creationTime = Clock.Now;
    string? restartGameReason;
    bool isStopped;

    /// <summary>The running root, or null between two.</summary>
    public static Game Instance => (instance.Live ?? (instance = SceneTree.Top.Below<Game>(inactive: true)))!;

    public override IStateMachine StateMachine => GameStateMachine;
    public override IWindowManager WindowManager => LegacyWindowManager;
    public override ILogger Logger => Log.Logger;
    public override float TimeSinceCreation => Clock.Now - creationTime;

    /// <summary>The game starts anew in the next frame. May be called from any thread; the last reason counts.</summary>
    public override void Restart(string reason)
    {
        base.Restart(reason);
        Interlocked.Exchange(ref restartGameReason, reason);
    }

    protected override IResolver CreateResolver() => base.CreateResolver().Register(this, true);

    /// <summary>Tells every manager that the game has crashed.</summary>
    public void OnGameCrashed() => ForEachManager(static m => m.OnGameCrashed());

    /// <summary>The windows that are made ahead are there.</summary>
    public void CompleteGamePreload() => ForEachManager(static m => m.OnGamePreloaded());

    /// <summary>It is settled which server the game plays on.</summary>
    public void OnConfigConfirmed() => ForEachManager(static m => m.OnConfigConfirmed());

    /// <summary>The design data is there: every manager gets it before any manager hears that all have it.</summary>
    public void OnContentModelAvailable()
    {
        ForEachManager(static m => m.SetupWithContentModel());
        ForEachManager(static m => m.OnGameModelAvailable());
    }

    protected override void WhenCreated()
    {
        instance = this;
        EventSink = new EventSink();
        EventSink.Initialize();
        Profiler = TkProfiler.CurrentProcessor ?? Profiler;
        GameplayProfiler = TkProfiler.GameplayProcessor;
        GameplayProfiler.Init("GameplayProcessor", false, false, IProfilerProcessor.CollectMode.Single);
        Node.Child("Pool").Add(new GlobalPool());
        TkProfiler.OnActionStarted("MANAGERS_CREATION");
        base.WhenCreated();
        TkProfiler.OnActionFinished("MANAGERS_CREATION");
    }

    protected override void WhenStarted()
    {
        TkProfiler.OnActionStarted("GAME_SCENE_START");
        base.WhenStarted();
        TkProfiler.OnActionFinished("GAME_SCENE_START");
    }

    protected override void EachFrame()
    {
        if (Interlocked.Exchange(ref restartGameReason, null) is { } reason)
            DoRestart(reason);
        else
            base.EachFrame();
    }

    protected override void WhenDestroyed()
    {
        // Managers listen to the process around the game, so they hear of its end however it comes.
        Stop();
        if (ReferenceEquals(instance, this))
            instance = null;
        EventSink.Clear();
    }

    void DoRestart(string reason)
    {
        if (isStopped)
            return;
        Logger.Info("Restart: " + reason, TAG);
        Stop();
        Timer.ResetTranslations();
        TkProfiler.OnRestart();
        SceneTree.Load(GameScenes.Splash, additive: false);
        LiveContent.Retire();
    }

    void Stop()
    {
        if (isStopped)
            return;
        isStopped = true;
        ForEachManager(static m => m.OnGameStopped());
    }
}
