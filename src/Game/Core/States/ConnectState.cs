using Tarnhook.Analytics;

namespace Tarnhook.States;

/// <summary>Waits until there is a connection to the server, and notices when it goes.</summary>
public abstract class AbstractConnectToServerState : GameState
{
    protected virtual void OnConnected() { }

    protected virtual void OnNotConnected() { }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        Game.ConnectionManager.ConnectivityChanged += OnConnectivityChanged;
        OnConnectivityChanged(Game.ConnectionManager.Connected);
    }

    protected override void OnPauseState()
    {
        Game.ConnectionManager.ConnectivityChanged -= OnConnectivityChanged;
        base.OnPauseState();
    }

    void OnConnectivityChanged(bool isConnected)
    {
        if (isConnected)
            OnConnected();
        else
            OnNotConnected();
    }
}

/// <summary>The first step of the start. What it sends before the connection stands, waits for that.</summary>
public sealed class StartGameConnectToServerState : AbstractConnectToServerState
{
    protected override void OnConnected()
    {
        Game.SplashScreenManager.ShowSplashScreen();
        Game.AnalyticsManager.LogStartingEvent(StartingEvent.Connected);
        Game.AssetManager.Initialize();
        ChangeStateAndRemoveMeFromHistory<HelloState>();
    }
}
