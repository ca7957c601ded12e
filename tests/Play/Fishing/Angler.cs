using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Framework.Root;
using Tarnhook.Rules.Fight;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play.Fishing;

/// <summary>Somebody who fishes with mouse and keyboard, through the real windows.</summary>
/// <param name="isNew">Takes the lessons of a new player, where the first bite waits; others have skipped them.</param>
sealed class Angler(PlayedGame played, bool isNew = false)
{
    bool holds;

    public FishingManager Fishing => played.Game.FishingManager;
    public MinigameModel? Fight => Fishing.CurrentMinigame;
    public FightFrame Frame => Fishing.CurrentManager?.Frame ?? default;

    /// <summary>Called after each frame.</summary>
    public Action? EachFrame { get; set; }

    public bool Is(MinigameStatus status) => Fight?.Status == status;

    public void Cast()
    {
        if (!isNew)
            // From the last one: the end of each would begin the next.
            foreach (var lesson in LiveContent.AllFtueBlocks.Reverse())
                played.Game.FtueManager.Skip(lesson.Id);
        played.Engine.Tap(played.Find<CastPanelMsView>().castButton);
        Until(() => Is(MinigameStatus.ROD_THROWING));
    }

    /// <summary>From the cast until the catch is told.</summary>
    public void Catch()
    {
        Cast();
        WaitForBite();
        Land();
        WaitFor<MinigameOutcomeState>();
    }

    public void WaitForBite() => Until(() => played.Window is DefaultMinigameWindowState { IsActive: true });

    /// <summary>
    /// Strikes and gives the fish what it asks for, until the fight is decided. Now and then one gets away all the same:
    /// then it is another one.
    /// </summary>
    public void Land()
    {
        Hold(true);
        Until(() =>
        {
            if (Is(MinigameStatus.FIGHTING))
                Hold(Wants(Frame));
            return Fight is not { MinigameResult: MinigameResult.NONE };
        });
        Hold(false);
        if (
            played.Window is not DefaultMinigameWindowState
            || Fight?.MinigameResult
                is not (MinigameResult.FAILURE_LINE_TENSION_TOO_HIGH or MinigameResult.FAILURE_LINE_TENSION_TOO_LOW)
        )
            return;
        WaitFor<MinigameOutcomeFailedState>();
        var lost = Fight;
        played.Engine.Run(30);
        played.Engine.Tap(played.Find<MinigameOutcomeFailedWindow>().freeRestartButton);
        Until(() => Fight is { } next && next != lost);
        WaitForBite();
        Land();
    }

    /// <summary>What a move asks for as soon as it begins, and the middle of the bar before and after.</summary>
    static bool Wants(FightFrame now) =>
        now.IsHeld || now.AskedIn > (now.Asked == FishMove.Turn ? .35f : .1f) || now.LineBreakProgress > .1f
            ? now.LineTension < .5f
            : now.Asked switch
            {
                FishMove.Run or FishMove.Leap => false,
                FishMove.Dive => true,
                // One new pull, and none just before it.
                FishMove.Turn => now.AskedIn <= 0,
                _ => now.LineTension < .5f,
            };

    /// <summary>Keeps the hand still after the strike, until a fish gets away: some are landed even so.</summary>
    public void Lose(bool tight)
    {
        while (Fight!.IsWarningTutorial || !tight && TameFish.Is(Fight.Fishery.CaughtFishOnAllFisheries))
        {
            // Nobody loses his first one, and the next ones wait for a hand that rests.
            Land();
            WaitFor<MinigameOutcomeState>();
            CastAgain();
        }
        Hold(true);
        // A perfect strike lands it at once.
        Until(() => Is(MinigameStatus.FIGHTING) || Is(MinigameStatus.PULL_IN));
        Hold(tight);
        Until(() => Fight is not { FinishedModel: null } && played.Window is IMinigameOutcomeState { IsActive: true });
        Hold(false);
        if (played.Window is MinigameOutcomeFailedState)
            return;
        CastAgain();
        Lose(tight);
    }

    /// <summary>From the catch to the next bite.</summary>
    public void CastAgain()
    {
        var window = played.Find<MinigameOutcomeWindow>();
        Until(() => !window.blende.Node.ActiveInTree);
        played.Engine.Tap(window.castAgainButton);
        WaitForBite();
    }

    /// <summary>Says yes where the game asks whether to give the fish up.</summary>
    public void GiveUp()
    {
        played.AcceptLoss();
        Until(() => Fight is null);
    }

    public void Hold(bool tight)
    {
        if (tight == holds)
            return;
        holds = tight;
        if (tight)
            played.Engine.Press(KeyCode.Space);
        else
            played.Engine.Release(KeyCode.Space);
    }

    public T WaitFor<T>()
        where T : class, IState
    {
        Until(() => played.Window is T { IsActive: true });
        return (T)played.Window!;
    }

    public void Until(Func<bool> test) =>
        played.Until(() =>
        {
            EachFrame?.Invoke();
            return test();
        });
}
