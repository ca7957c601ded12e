namespace Tarnhook.Features.Messages;

/// <summary>Lies on the stack while messages are shown, and goes when none is left that it accepts.</summary>
public class CheckForMessagesState : States.GameState
{
    Predicate<AsynchronousMessage>? predicate;
    bool wasSetup;

    public void Setup(Predicate<AsynchronousMessage>? accepted)
    {
        predicate = accepted;
        wasSetup = true;
        // Until the state is on top, its turn is still to come.
        if (IsActive)
            CheckIfRewardsAreWaiting();
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        if (wasSetup)
            CheckIfRewardsAreWaiting();
    }

    protected virtual void CheckIfRewardsAreWaiting()
    {
        if (Game.MessagesManager.DequeueWithOtherPrizes(predicate) is { } message)
            ChangeState<MessageState>().ShowAsynchronousMessage(message);
        else
            GoBackToPreviousState();
    }
}

/// <summary>Opens a window, and shows what waits once that is closed.</summary>
public sealed class ChangeStateAndCheckForMessages : CheckForMessagesState
{
    bool wasPaused;

    public T DoChangeState<T>()
        where T : class, IState, new()
    {
        Setup(null);
        return ChangeState<T>();
    }

    protected override void OnPauseState()
    {
        base.OnPauseState();
        wasPaused = true;
    }

    protected override void CheckIfRewardsAreWaiting()
    {
        if (wasPaused)
            base.CheckIfRewardsAreWaiting();
    }
}

/// <summary>Shows one message. Most put their window in its place; one that opens nothing ends by itself.</summary>
public sealed class MessageState : States.GameState
{
    /// <summary>Seconds on top without anything going on, after which the message counts as over.</summary>
    const float Patience = 2;

    float idle;

    public void ShowAsynchronousMessage(AsynchronousMessage message)
    {
        if (!Faults.Run(this, message, static (state, shown) => state.Show(shown)))
            GoBackToPreviousState();
    }

    protected override void OnUpdateState()
    {
        base.OnUpdateState();
        var isBusy = Game.GameStateMachine.IsChanging || Game.WindowManager.IsBlocking;
        idle = isBusy ? 0 : idle + Clock.RealDelta;
        if (idle < Patience)
            return;
        idle = 0;
        GoBackToPreviousState();
    }

    void Show(AsynchronousMessage message)
    {
        message.End = GoBackToPreviousState;
        if (message is CombinedAsynchronousMessage { Type: AsynchronousMessageType.FISH_REWARD } together)
            ShowFishRewards(together);
        else
            message.ShowMessage(Game);
    }

    /// <summary>Nothing is told twice.</summary>
    void ShowFishRewards(CombinedAsynchronousMessage together)
    {
        var rewards = together.Messages.OfType<FishRewardMessage>().ToLookup(each => each.WasSeen, each => each.Reward);
        Game.ClaimableRewardManager.SilentClaim(rewards[true], rewards.Contains(false) ? null : together.End);
        if (rewards.Contains(false))
            Game.ClaimableRewardManager.ShowRewards(
                [.. rewards[false]],
                autoClaim: false,
                groupUp: false,
                together.End
            );
    }
}
