using Tarnhook.Features.Rewards;

namespace Tarnhook.Features.Messages;

/// <summary>Something to tell the player as soon as he is back on the main screen.</summary>
public abstract class AsynchronousMessage
{
    public abstract AsynchronousMessageType Type { get; }

    /// <summary>It takes the place of those of its kind that still wait.</summary>
    public virtual bool RemoveAllPreviousMessages => false;

    /// <summary>How something has ended comes before what it has brought.</summary>
    public virtual bool ComesFirst => false;

    /// <summary>It has been seen, or there is nothing to see any more.</summary>
    public Action End { get; internal set; } = static () => { };

    /// <summary>Puts its window in the place of the state that shows it, or says when it is over: <see cref="End"/>.</summary>
    public virtual void ShowMessage(Game game) { }
}

/// <summary>Opens a window.</summary>
public abstract class AsynchronousMessage<TState> : AsynchronousMessage
    where TState : class, IState, new()
{
    public virtual ChangeStateFlag ChangeStateFlag => ChangeStateFlag.Add;

    public override void ShowMessage(Game game) => game.GameStateMachine.ChangeState<TState>(ChangeStateFlag);
}

/// <summary>Opens a window with a model.</summary>
public abstract class AsynchronousMessage<TState, TModel>(TModel model) : AsynchronousMessage<TState>
    where TState : class, IWindowState<TState, TModel>, new()
{
    public virtual TModel StateModel => model;

    public override void ShowMessage(Game game) =>
        game.GameStateMachine.ChangeState<TState, TModel>(StateModel, ChangeStateFlag);
}

/// <summary>Puts a popup in the place of the state that shows the message.</summary>
public abstract class AsynchronousPopupMessage<TState, TModel>(TModel model)
    : AsynchronousMessage<TState, TModel>(model)
    where TState : class, IWindowState<TState, TModel>, new()
{
    public override ChangeStateFlag ChangeStateFlag => ChangeStateFlag.Replace;
}

/// <summary>Hands rewards to the player.</summary>
public abstract class AsynchronousClaimableMessage(IEnumerable<ClaimableRewardModel?> rewards) : AsynchronousMessage
{
    protected AsynchronousClaimableMessage(ClaimableRewardModel? reward)
        : this([reward]) { }

    public virtual bool AutoClaim => false;
    public IEnumerable<ClaimableRewardModel?> Rewards { get; set; } = rewards;

    public sealed override void ShowMessage(Game game)
    {
        if (game.RewardManager.SilentAutoClaimMode)
            game.RewardManager.SilentAutoClaim(Rewards, End);
        else
            Show(game);
    }

    protected virtual void Show(Game game) => game.ClaimableRewardManager.ClaimRewards(Rewards, AutoClaim, End);
}

/// <summary>Several prizes, listed in one window.</summary>
public sealed class PrizesMessage(AsynchronousMessageType type, IEnumerable<ClaimableRewardModel?> rewards)
    : AsynchronousClaimableMessage(rewards)
{
    public override AsynchronousMessageType Type => type;

    protected override void Show(Game game) =>
        game.ClaimableRewardManager.ShowRewards(Rewards, autoClaim: false, groupUp: true, End);
}

/// <summary>Several messages of one kind that are shown as one.</summary>
public sealed class CombinedAsynchronousMessage(AsynchronousMessage first) : AsynchronousMessage
{
    public override AsynchronousMessageType Type { get; } = first.Type;
    public List<AsynchronousMessage> Messages { get; } = [first];

    /// <exception cref="ArgumentException">It is of another kind.</exception>
    public void Add(AsynchronousMessage message)
    {
        if (message.Type != Type)
            throw new ArgumentException("Only messages of the same type can be combined");
        Messages.Add(message);
    }
}
