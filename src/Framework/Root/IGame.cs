using Tarnhook.Engine;

namespace Tarnhook.Framework.Root;

/// <summary>The root of the running game as its managers see it.</summary>
public interface IGame
{
    IStateMachine StateMachine { get; }
    IWindowManager WindowManager { get; }
    IAssetManager AssetManager { get; }
    IProfilerProcessor Profiler { get; }
    IProfilerProcessor GameplayProfiler { get; }
    IEventSink EventSink { get; }
    ILogger Logger { get; }
    IResolver Resolver { get; }
    void Restart(string reason);

    /// <summary>Seconds since this root was made.</summary>
    float TimeSinceCreation { get; }
    void AddManager<T>(T manager)
        where T : IManager;
    void RemoveManager(IManager manager);
    Node GetTransform();
}

/// <summary>A part of the game that lives as long as the root and hears of its life.</summary>
public interface IManager
{
    IEventSink EventSink { get; }
    ILogger Logger { get; }
    bool IsReleased { get; }

    /// <summary>The design data is there.</summary>
    void SetupWithContentModel();
    void OnCreated();
    void OnGameStarted();
    void OnGamePreloaded();
    void OnConfigConfirmed();

    /// <summary>Every manager has its design data.</summary>
    void OnGameModelAvailable();
    void UpdateManager();
    void LateUpdateManager();
    void OnGameStopped();
    void OnGameCrashed();
    void SetupLogger(ILogger logger);

    /// <summary>Listens for a message that the server sends of its own accord.</summary>
    void Register<T>(Action<T> onResponse)
        where T : class;
}

/// <summary>A manager that gets its game.</summary>
public interface IManager<in T> : IManager
    where T : IGame
{
    void SetupWithGame(T game);
}

/// <summary>Set up once from a model; gives itself back.</summary>
public interface ISetupable<T, M>
{
    T Setup(M model);
}
