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

        /// <summary>False when nothing tells more about this thing.</summary>
        public virtual bool OnRewardClick(IPackElementModel reward) => false;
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
