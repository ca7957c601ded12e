using Tarnhook.Features.Rewards;

namespace Tarnhook
{
    public partial class Game
    {
        public RewardManager RewardManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Rewards
{
    /// <summary>Makes rewards from what the server grants, keeps those that wait, and opens what a tapped one is about.</summary>
    public partial class RewardManager : RewardManagerBase
    {
        public override void OnCreated()
        {
            base.OnCreated();
            ClaimableRewardModel.SetupManager(this);
            claims = new(Game, parts = new(Game));
        }

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<Protocol.AfterLoginClaimableRewards>(OnAfterLoginClaimableRewards);
            Register<Protocol.SingleWindowRewardsNotification>(OnSingleWindowRewardsNotification);
        }

        /// <summary>Opens what tells more about a thing; false when nothing does.</summary>
        public virtual bool OnRewardClick(IPackElementModel reward)
        {
            if (reward.Booster is not { } pack)
                return false;
            Game.GameStateMachine.ChangeState<BoosterDetailsPopupState, BoosterDetailsPopupModel>(
                new(pack, reward.BoosterParams)
            );
            return true;
        }
    }

    /// <summary>For windows with rewards.</summary>
    public class RewardsContext : Ui.Shared.TarnhookContext
    {
        [Inject]
        public RewardManager RewardManager { get; private set; } = null!;

        [Inject]
        public SoundManager SoundManager { get; private set; } = null!;
    }
}
