using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public FreeRewardManager FreeRewardManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Rewards
{
    /// <summary>The pack that comes for nothing every few hours.</summary>
    public partial class FreeRewardManager : AbstractRequestGameManager
    {
        readonly OrderedDelegate<ClaimableRewardModel?> rewardReceivedCallback =
            new OrderedDelegate<ClaimableRewardModel?>().WithMode(OrderedDelegateMode.Clear);

        TimerTask? refreshTimerTask;

        /// <summary>None until the server has told of one.</summary>
        public FreeRewardModel? FreeBooster { get; private set; }
        public bool IsFreeBoosterWaitingForDelivery => FreeBooster is { IsWaitingForDelivery: true };

        /// <summary>The server has answered a claim.</summary>
        public OrderedDelegate PackCollectedCallback { get; } = new();

        /// <summary>Takes a pack; further calls before the answer join the first. Calls back with none when there is none.</summary>
        public void ClaimFreeBooster(Action<ClaimableRewardModel?>? onOkCallback)
        {
            if (onOkCallback is not null)
                rewardReceivedCallback.Add(onOkCallback);
            if (HasRegisteredCallback<ClaimFreeRewardReply>())
                return;
            SendGeneralRequest<ClaimFreeRewardRequest, ClaimFreeRewardReply>(
                new(),
                reply =>
                {
                    OnGeneralReply<ClaimFreeRewardReply>(reply.result);
                    if (reply.result)
                        Tell(reply.reward);
                },
                null,
                () => Tell(null)
            );
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            TimerTask.DestroyTask(refreshTimerTask);
        }

        protected override void OnPlayerInfo(PlayerInfo playerInfo)
        {
            base.OnPlayerInfo(playerInfo);
            if (playerInfo.freeReward is not { id: { } id } record)
                return;
            FreeBooster ??= new(LiveContent.GetFreeReward(id));
            FreeBooster.Update(record);
            AskAgainWhenItComes();
        }

        void Tell(ClaimableReward? record)
        {
            rewardReceivedCallback.Invoke(record is null ? null : Game.RewardManager.Create(record));
            PackCollectedCallback.Invoke();
        }

        void AskAgainWhenItComes()
        {
            refreshTimerTask?.Cancel();
            if (FreeBooster is not { IsWaitingForDelivery: true } pack)
                return;
            refreshTimerTask ??= TimerTask.Create(
                Game.ConnectionManager.SendRefreshRequest,
                "FreeRewardManagerTimer",
                this
            );
            refreshTimerTask.Schedule(pack.TimeToDeliver);
        }
    }
}
