namespace Tarnhook;

/// <summary>The base of the features' managers.</summary>
public abstract partial class AbstractGameManager : BaseManager<Game>
{
    /// <summary>The game that the manager belonged to has stopped: references to it are let go.</summary>
    public readonly OrderedDelegate destroyed = new();

    public override void OnGameStarted()
    {
        ConnectPlayerInfo();
        base.OnGameStarted();
    }

    public override void OnGameStopped()
    {
        base.OnGameStopped();
        destroyed.Invoke();
    }

    /// <summary>Listens to what the server tells about the player, as soon as there is a connection.</summary>
    partial void ConnectPlayerInfo();

    protected void DoNothing() { }
}
