using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Ui.Shared;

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
            Game.MainScreenWindowManager.AddCheck(MainScreenCheck.SingleRewardWindow, ShowSrwGroups);
        }

        /// <summary>Opens what tells more about a thing; false when nothing does.</summary>
        public virtual bool OnRewardClick(IPackElementModel reward)
        {
            if (reward.Booster is not { } pack)
                return LiveContent.GetRewardKind(reward.PackElement?.Type)?.Tap?.Invoke(Game, reward) ?? false;
            Game.GameStateMachine.ChangeState<BoosterDetailsPopupState, BoosterDetailsPopupModel>(
                new(pack, reward.BoosterParams)
            );
            return true;
        }

        /// <summary>The same, and a few words where nothing opens.</summary>
        public void OnRewardClick(RewardData reward, IControlAccess? shownBy)
        {
            if (OnRewardClick(reward.Model) || !reward.Model.HasTooltip)
                return;
            var tooltip = TooltipModel.CreateWithText(reward.Element, reward.Model.TooltipId ?? "", true);
            tooltip.CheckForMaskVisibility = true;
            shownBy?.Overlay?.ShowTooltip(tooltip, nonBlocking: true);
        }
    }

    /// <summary>For windows with rewards.</summary>
    public class RewardsContext : Ui.Shared.TarnhookContext;
}
