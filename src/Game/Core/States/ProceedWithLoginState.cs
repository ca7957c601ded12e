using Tarnhook.Analytics;
using Tarnhook.Protocol;

namespace Tarnhook.States;

/// <summary>Loads the design data while texts and player come in, and goes on when texts and data are there.</summary>
public sealed class ProceedWithLoginState : GameState
{
    bool isApplied;

    /// <summary>Comes before the state has started.</summary>
    public void OnLoginReply(LoginReply reply)
    {
        var both = new Counter(2);
        both.counterCompletedEvent += OnLoaded;
        Game.AnalyticsManager.LogStartingEvent(StartingEvent.LoginFinished);
        Game.PlayerManager.OnLoginReply(reply);
        isApplied = PerformanceControlManager.UseOptimizedPlayerFirstRequest;
        if (isApplied)
            Game.PlayerManager.ApplyLoginReply();
        TkProfiler.OnActionStarted("ON_LOGIN_REPLY", IProfilerProcessor.ProfileFlag.NewGroup);
        TkProfiler.OnActionStarted("WAIT_FOR_PHRASELS", IProfilerProcessor.ProfileFlag.Independent, "ON_LOGIN_REPLY");
        Game.PhraselManager.OnPhraselsFullyLoaded.Add(() =>
        {
            TkProfiler.OnActionFinished("WAIT_FOR_PHRASELS");
            both.Count();
        });
        Game.ContentManager.LoadingFailed += StartTrouble.Explain;
        TkProfiler.OnActionStarted("CONTENT_LOAD", IProfilerProcessor.ProfileFlag.NewGroup);
        try
        {
            Game.ContentManager.LoadContent(
                reply,
                () =>
                {
                    TkProfiler.OnActionFinished("CONTENT_LOAD");
                    both.Count();
                }
            );
        }
        catch (Exception e)
        {
            StartTrouble.Explain(e);
        }
    }

    void OnLoaded()
    {
        TkProfiler.OnActionFinished("ON_LOGIN_REPLY");
        if (Game.GameStateMachine.IsOver)
            return;
        if (!isApplied)
            Game.PlayerManager.ApplyLoginReply();
        Game.PlayerManager.SignalLogin();
        ChangeStateAndRemoveMeFromHistory<WaitForAssetsState>();
    }
}
