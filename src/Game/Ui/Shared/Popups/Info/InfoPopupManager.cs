using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Net;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public InfoPopupManager InfoPopupManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Ui.Shared
{
    /// <summary>Explains features, page by page: <c>InfoPopupManager.OpenInfoPopup("boats")</c>.</summary>
    public sealed class InfoPopupManager : AbstractRequestGameManager
    {
        public void OpenInfoPopup(string infoPopupId, ChangeStateFlag changeStateFlag = ChangeStateFlag.Add) =>
            MainThread.Forget(Open(LiveContent.GetInfoPopup(infoPopupId), changeStateFlag));

        /// <param name="onFinish">Runs when the player has seen what he has won.</param>
        public async Task ClaimRewards(string infoPopupId, Action? onFinish)
        {
            var reply = await SendRequest<ClaimInfoPopupWindowRewardsReply>(
                new ClaimInfoPopupWindowRewardsRequest { infoPopupId = infoPopupId }
            );
            var rewards = reply.rewards.ConvertAll(reward => ClaimableRewardModel.Create(reward));
            if (rewards.Count == 0)
                onFinish?.Invoke();
            else
                // They lie open on the page: no window shows them again.
                Game.ClaimableRewardManager.ClaimRewards(
                    rewards,
                    autoClaim: false,
                    onFinish,
                    ClamRewardAdditionalFlags.ForceMainPartAutoClaim
                );
        }

        async Task Open(InfoPopupContentModel content, ChangeStateFlag flag)
        {
            // Without a reward there is nothing left to claim.
            var isClaimed = true;
            if (content.InfoPopups.Any(page => page.HasReward))
                try
                {
                    isClaimed = (
                        await SendRequest<GetInfoPopupRewardClaimedReply>(
                            new GetInfoPopupRewardClaimedRequest { infoPopupId = content.Id }
                        )
                    ).claimed;
                }
                catch (UnansweredException)
                {
                    // The player wants to read, whether there is a gift or not.
                }
            Game.GameStateMachine.ChangeState<InfoPopupState, InfoPopupModel>(new(content, isClaimed), flag);
        }
    }
}
