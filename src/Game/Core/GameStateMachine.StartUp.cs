using Tarnhook.Features.MainScreen;
using Tarnhook.Net;
using Tarnhook.States;

namespace Tarnhook;

/// <summary>A state to which "back to the main screen" leads.</summary>
public interface IMainscreen;

/// <summary>The main screen of a match, from which the usual one is reached when the match is over.</summary>
public interface IContestMainscreen;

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
        TkProfiler.OnActionStarted("GAME_CONFIG", IProfilerProcessor.ProfileFlag.NewGroup);
        if (Game.ConfigManager.LoadConfig() is { } config)
            MainThread.Forget(Begin(config, null));
        else if (!Config.ProductionEnvironment)
        {
            TkProfiler.OnActionStarted("CHOOSE_CONFIG");
            ChangeState<ChooseConfigState, ChooseConfigModel>(ChooseConfigModel.Of(Game.ConfigManager));
        }
        else
            Logger.Error("Could not load any Config and it's not Development environment!", "Game State Machine");
    }

    /// <summary>Somebody else plays with this account now.</summary>
    public bool IsSuperseded { get; private set; }

    /// <summary>
    /// The server lets the player do nothing more here. He reads why, and neither a start that is still under way nor
    /// the end of the connection is told to him.
    /// </summary>
    public bool IsOver => IsSuperseded || Game.BanManager.HasBan;

    public void ShowSessionSuperseded()
    {
        if (IsSuperseded)
            return;
        IsSuperseded = true;
        // Nobody lands a fish here any more, and its end would be told over the window.
        Game.FishingManager.DisposeMinigame();
        Game.PhraselManager.OnPhraselsFullyLoaded.Add(() =>
            ChangeState<SessionSupersededWindowState, SessionSupersededModel>(new())
        );
    }

    public void OnWaitForAssetsStateStarted()
    {
        var listeners = Initialized;
        Initialized = null;
        listeners?.Invoke();
    }

    public void OpenMainscreen() => ChangeState<MainScreenWindowState, MainScreenModel>(new(), ChangeStateFlag.Replace);

    /// <summary>Closes everything above the main screen, and opens one if there is none.</summary>
    /// <param name="allowContestMainscreen">That of a match will do: nobody leaves one by the way.</param>
    public void BackToMainscreen(bool allowContestMainscreen = true)
    {
        bool IsThere(IState state) => state is IMainscreen || (allowContestMainscreen && state is IContestMainscreen);

        if (States.Any(IsThere))
            PopManyStates(IsThere);
        else
            OpenMainscreen();
    }

    /// <summary>On the server that a maker has chosen.</summary>
    /// <param name="auth">The account to play with; none for the player's own.</param>
    public void Play(ConfigModel config, string? auth)
    {
        TkProfiler.OnActionFinished("CHOOSE_CONFIG");
        MainThread.Forget(Begin(config, auth), isPressed: true);
    }

    async Task Begin(ConfigModel config, string? auth)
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
                StartTrouble.Explain(e);
                return;
            }
        }
        if (IsReleased)
            return;
        Game.ConfigManager.ChooseConfig(config, auth);
        Game.ConnectionManager.ConnectivityChanged += OnConnectivityChanged;
        Game.ConfigManager.onConfigConfirmed.Add(Game.OnConfigConfirmed);
        Game.ConfigManager.ConfirmConfig();
        Game.ConfigManager.RemoveLastConfig();
        if (CurrentState is ChooseConfigState)
            PopAndAddState<StartGameConnectToServerState>();
        else
            AddState<StartGameConnectToServerState>();
    }

    void OnConnectivityChanged(bool isConnected)
    {
        if (!isConnected && Game.ConfigManager.Config is { ServerName: ConfigManager.LocalServerName } lost)
            MainThread.Forget(FindServerAgain(lost.TcpServerPort));
    }

    /// <summary>
    /// A second game plays on the server of the first. When that one is closed, this one starts its own and begins anew.
    /// </summary>
    async Task FindServerAgain(int lostPort)
    {
        while (
            !IsReleased && !IsOver && !Game.ConnectionManager.Connected && ConfigManager.StartLocalServer is { } start
        )
        {
            await Frames.Seconds(1, real: true);
            try
            {
                if (await Task.Run(start) == lostPort || IsReleased)
                    continue;
            }
            catch (Exception e)
            {
                // The first game may still be saving. What lasts is explained at the next start.
                Logger.Warning($"No server yet: {e.Message}", "Game State Machine");
                continue;
            }
            Game.Restart("The server has gone");
            return;
        }
    }
}
