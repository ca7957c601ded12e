namespace Tarnhook.Features.Rewards;

/// <summary>Shows what the player has won. Its result tells whether he wants all packs opened at once.</summary>
public sealed class RewardsWindowState
    : BaseWindowState<RewardsWindowState, MainRewardsController, MainRewardsView, ClaimableRewardModel, RewardsContext>,
        IHandsOut
{
    /// <summary>A reward is taken, not left.</summary>
    public override void OnNativeBackButtonClicked() { }
}

/// <summary>The window of a reward: for now every reward has the same panel.</summary>
public sealed class MainRewardsController : BaseMainController<MainRewardsView, ClaimableRewardModel, RewardsContext>
{
    RewardsInfoController rewardsInfoController = null!;

    protected override void InitializeControllers()
    {
        base.InitializeControllers();
        Result = false;
        rewardsInfoController = new();
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(rewardsInfoController, View.RewardsInfoView, Model);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(rewardsInfoController.RewardClaimed, OnClaim);
    }

    void OnClaim(bool isQuickClaim) => Result = isQuickClaim;
}

/// <inheritdoc cref="RewardsWindowState"/>
public sealed class MainRewardsView : BaseMainView<ClaimableRewardModel>
{
    public required RewardsInfoView rewardsInfoView;

    public RewardsInfoView RewardsInfoView => rewardsInfoView;
}
