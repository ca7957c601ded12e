/*
 * Gives managers their game, event sink and logger, with empty hooks for the rest of the game's
 * life. SetupWithGame comes before use of Game or EventSink. Overrides of the start and stop hooks
 * call the base, which keeps GameStarted and IsReleased right; BaseWindowManger reads IsReleased
 * after its awaits to abandon a load.
 */
namespace Tarnhook.Framework.Root;

/// <summary>The base of the game's managers: every hook may be overridden.</summary>
public abstract class BaseManager<T> : IManager<T>
    where T : IGame
{
    protected T Game { get; set; } = default!;
    protected bool GameStarted { get; private set; }
    public IEventSink EventSink { get; private set; } = null!;
    public ILogger Logger { get; private set; } = Log.Logger;

    /// <summary>The game that it belonged to has stopped.</summary>
    public bool IsReleased { get; private set; }

    public virtual void SetupWithGame(T game)
    {
        Game = game;
        // Without a game the previous event sink stays.
        if (game is not null)
            EventSink = game.EventSink;
        // Lets a manager that was stopped be set up again.
        IsReleased = false;
    }

    public virtual void SetupLogger(ILogger logger) => Logger = logger;

    public virtual void SetupWithContentModel() { }

    public virtual void OnCreated() { }

    public virtual void OnGameStarted() => GameStarted = true;

    public virtual void OnGamePreloaded() { }

    public virtual void OnConfigConfirmed() { }

    public virtual void OnGameModelAvailable() { }

    public virtual void UpdateManager() { }

    public virtual void LateUpdateManager() { }

    public virtual void OnGameStopped()
    {
        GameStarted = false;
        IsReleased = true;
    }

    public virtual void OnGameCrashed() { }

    public virtual void Register<TE>(Action<TE> onResponse)
        where TE : class { }
}
