using Tarnhook.Protocol;

namespace Tarnhook.States;

/// <summary>Loads the design data while texts and player come in, and goes on when texts and data are there.</summary>
public sealed class ProceedWithLoginState : GameState
{
    /// <summary>Comes before the state has started.</summary>
    public void OnLoginReply(LoginReply reply)
    {
        var both = new Counter(2);
        both.counterCompletedEvent += OnLoaded;
        Milestones.Log(StartingEvent.LoginFinished);
        Game.PlayerManager.OnLoginReply(reply);
        Game.PlayerManager.ApplyLoginReply();
        Game.PhraselManager.OnPhraselsFullyLoaded.Add(both.Count);
        Game.ContentManager.LoadingFailed += StartTrouble.Explain;
        try
        {
            Game.ContentManager.LoadContent(reply, both.Count);
        }
        catch (Exception e)
        {
            StartTrouble.Explain(e);
        }
    }

    void OnLoaded()
    {
        Game.PlayerManager.SignalLogin();
        ChangeStateAndRemoveMeFromHistory<WaitForAssetsState>();
    }
}
