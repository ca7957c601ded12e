using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.TimedBoosters;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public TimedBoosterManager TimedBoosterManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.TimedBoosters
{
    /// <summary>The packs that take their time: the server has them, and opens them.</summary>
    public sealed class TimedBoosterManager : AbstractRequestGameManager
    {
        /// <summary>None until the server has told of it; then always the same.</summary>
        public TimedBoosterInfoModel? Model { get; private set; }

        /// <summary>For those who look before the server has told.</summary>
        public UpdatableModel Changed { get; } = new();

        public IEnumerable<TimedBoosterModel> Won => Model?.Boosters.Where(booster => !booster.IsEmpty) ?? [];

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<TimedBoosterInfoNotification>(OnTimedBoosterInfoNotification);
            Game.SubscriptionsManager.TimedBoostersOpeningSpeedUpUpdated.Add(UpdateTimedBoostersOpeningSpeedUp);
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            Game.SubscriptionsManager.TimedBoostersOpeningSpeedUpUpdated.Remove(UpdateTimedBoostersOpeningSpeedUp);
        }

        void UpdateTimedBoostersOpeningSpeedUp(bool isActive) =>
            Model?.Boosters.ForEach(booster => booster.UpdateTimedBoostersOpeningSpeedUp(isActive));

        internal void OnTimedBoosterInfoNotification(TimedBoosterInfoNotification info)
        {
            Model ??= new(LiveContent.TimedBoosterSettings.PriceDropTime);
            Model.Update(info, Game.SubscriptionsManager.HasTimedBoostersOpeningSpeedUp);
            Changed.NotifyChanged();
        }

        public void OpenTimedBooster(int slotIndex) =>
            MainThread.Forget(
                SendRequest<StartOpenTimedBoosterReply>(new StartOpenTimedBoosterRequest { index = slotIndex })
            );

        /// <summary>What the pack holds; none when the server does not give it.</summary>
        public void ClaimTimeBooster(int slotIndex, Action<ClaimableRewardModel?>? onFinish) =>
            MainThread.Forget(Claim(slotIndex, onFinish));

        async Task Claim(int slotIndex, Action<ClaimableRewardModel?>? onFinish)
        {
            var request = new ClaimOpenedTimedBoosterRequest { index = slotIndex };
            var reply = await SendRequest<ClaimOpenedTimedBoosterReply>(request);
            onFinish?.Invoke(ClaimableRewardModel.Create(reply.reward));
        }

        public void OpenPacks() =>
            Game.GameStateMachine.ChangeState<WonPacksState, TimedBoosterInfoModel>(Model ?? new(0));
    }
}
