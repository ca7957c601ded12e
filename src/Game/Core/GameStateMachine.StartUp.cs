using Tarnhook.Features.MainScreen;
using Tarnhook.Net;
using Tarnhook.States;

namespace Tarnhook;

/// <summary>A state to which "back to the main screen" leads.</summary>
public interface IMainscreen;

// The way from the first picture to the main screen, and back to it.
public partial class GameStateMachine
{
    /// <summary>The start has come to its pictures. Raised once.</summary>
    public event Action? Initialized;

    public override void OnGamePreloaded()
    {
        base.OnGamePreloaded();
        if (!GameScenes.IsPlayed)
            return;
        if (Game.ConfigManager.LoadConfig() is { } config)
            MainThread.Forget(Begin(config));
        else
            Logger.Error("Could not load any Config and it's not Development environment!", "Game State Machine");
    }

    public void OnWaitForAssetsStateStarted()
    {
        var listeners = Initialized;
        Initialized = null;
        listeners?.Invoke();
    }

    public void OpenMainscreen() => ChangeState<MainScreenWindowState, MainScreenModel>(new(), ChangeStateFlag.Replace);

    /// <summary>Closes everything above the main screen, and opens one if there is none.</summary>
    public void BackToMainscreen()
    {
        if (States.Any(state => state is IMainscreen))
            PopManyStates(static state => state is IMainscreen);
        else
            OpenMainscreen();
    }

    async Task Begin(ConfigModel config)
    {
        if (config.ServerName == ConfigManager.LocalServerName)
        {
            // It has been starting beside the first pictures; they go on while it is awaited.
            if (ConfigManager.StartLocalServer is not { } start)
                return;
            try
            {
                await Task.Run(start);
            }
            catch (Exception e)
            {
                Log.Exception("The game's own server does not start", e);
                StartTrouble.Show("start.noServer.title", "start.noServer.description");
                return;
            }
        }
        if (IsReleased)
            return;
        Game.ConfigManager.ChooseConfig(config, null);
        Game.OnConfigConfirmed();
        Game.ConfigManager.RemoveLastConfig();
        AddState<StartGameConnectToServerState>();
    }
}
