using Tarnhook.Content;
using Tarnhook.Features.Duels;
using Tarnhook.Features.Rewards;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public DuelBoosterManager DuelBoosterManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Player
{
    /// <summary>The pack that hooks from duels earn.</summary>
    public sealed class DuelBoosterInfoModel(int requiredAnchors) : UpdatableModel
    {
        int amount,
            earnedAnchors;
        float nextOneTimestamp;

        /// <summary>Those that have come; they still have to be earned.</summary>
        public int Amount
        {
            get => amount;
            set => UpdateValue(ref amount, value);
        }

        /// <summary>On the game clock.</summary>
        public float NextOneTimestamp
        {
            get => nextOneTimestamp;
            set => UpdateValue(ref nextOneTimestamp, value);
        }
        public int EarnedAnchors
        {
            get => earnedAnchors;
            set => UpdateValue(ref earnedAnchors, value);
        }
        public int RequiredAnchors => requiredAnchors;
        public bool IsReadyToClaim => amount >= 1 && earnedAnchors >= requiredAnchors;
        public float TimeToDeliver => nextOneTimestamp - Timer.TimeFromStart;

        public void Update(DuelBoosterInfo record)
        {
            Lock();
            Amount = record.stacked;
            NextOneTimestamp = Timer.TimeFromStart + record.timeToNextOne;
            EarnedAnchors = record.earnedAnchors;
            Unlock();
        }
    }
}

namespace Tarnhook.Features.Duels
{
    /// <summary>Knows how far the next pack for hooks is, and takes it.</summary>
    public sealed class DuelBoosterManager : AbstractRequestGameManager
    {
        TimerTask? refreshTimer;

        /// <summary>None until the server has told of it.</summary>
        public DuelBoosterInfoModel? DuelBoosterInfoModel { get; private set; }

        /// <summary>One has come, whether or not it is earned.</summary>
        public bool IsReadyToClaim => DuelBoosterInfoModel is { Amount: > 0 };

        protected override void OnPlayerInfo(PlayerInfo playerInfo)
        {
            base.OnPlayerInfo(playerInfo);
            if (playerInfo.duelBoosterInfo is not { } record)
                return;
            DuelBoosterInfoModel ??= new(LiveContent.Settings.DuelBoosterRequiredAnchors);
            DuelBoosterInfoModel.Update(record);
            refreshTimer?.Cancel();
            if (DuelBoosterInfoModel.TimeToDeliver <= 0)
                return;
            refreshTimer ??= TimerTask.Create(
                Game.ConnectionManager.SendRefreshRequest,
                "DuelBoosterManagerRefreshTimer",
                this
            );
            refreshTimer.Schedule(DuelBoosterInfoModel.TimeToDeliver);
        }

        public void ClaimDuelBooster(Action<ClaimableRewardModel> onClaimed) => MainThread.Forget(Claim(onClaimed));

        async Task Claim(Action<ClaimableRewardModel> onClaimed)
        {
            var reply = await SendRequest<ClaimDuelBoosterReply>(new ClaimDuelBoosterRequest());
            onClaimed(Game.RewardManager.Create(reply.reward));
        }
    }
}
