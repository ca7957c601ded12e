using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.TimedBoosters;
using Tarnhook.Localization;
using Tarnhook.Player;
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
        int? hooksSeen;

        DuelBoosterInfoModel? Hooks => Game.DuelBoosterManager.DuelBoosterInfoModel;

        /// <summary>None until the server has told of it; then always the same.</summary>
        public TimedBoosterInfoModel? Model { get; private set; }

        /// <summary>For those who look before the server has told.</summary>
        public UpdatableModel Changed { get; } = new();

        /// <summary>In the places that the player sees, whatever the server has beyond them.</summary>
        public IEnumerable<TimedBoosterModel> Won =>
            Model?.Places.Take(WonPacksView.Places).Where(booster => !booster.IsEmpty) ?? [];

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<TimedBoosterInfoNotification>(OnTimedBoosterInfoNotification);
            Game.MainScreenWindowManager.AddPlank(() =>
                Game.FreeRewardManager.FreeBooster is null && !HasPacks ? null : CreatePlank()
            );
            Game.ShortcutManager.AddOpener(
                ShortcutType.PACKS,
                _ =>
                {
                    OpenPacks();
                    return true;
                }
            );
            Game.MainScreenWindowManager.AddArrivals(Door.Contests, Door.Harbour, TakeArrivals);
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

        public void OpenPacks(ChangeStateFlag flag = ChangeStateFlag.Add) =>
            Game.GameStateMachine.ChangeState<WonPacksState, TimedBoosterInfoModel>(Model ?? new(0), flag);

        /// <summary>Everything that waits to be opened: packs from duels, the free one, and the one for hooks.</summary>
        Plank CreatePlank()
        {
            // Not every server gives one.
            var free = Game.FreeRewardManager.FreeBooster;
            var won = Won.ToList();
            var ready = won.FindAll(pack => pack.ReadyToClaim);
            var isStartable = won.Exists(pack => pack.ReadyToOpen);
            var takeable = (free?.Amount ?? 0) + ready.Count + (Hooks is { IsReadyToClaim: true } ? 1 : 0);
            // As many as the line speaks of: those that can be taken, or else one that could be opened meanwhile.
            var amount = takeable > 0 || !isStartable ? takeable : 1;
            return new(Door.Harbour, "wonPacks.title", "gift", () => OpenWhatWaits(amount > 0))
            {
                Picture = (ready.Count > 0 ? ready : won)
                    .MaxBy(pack => pack.Booster!.BaseUnlockPrice.Price)
                    ?.Booster!.SmallIcon?.ToDefaultEntry(),
                Line =
                    takeable > 0 ? Phrasel.GetPhrasel("wonPacks.ready", takeable)
                    : isStartable ? Phrasel.GetPhrasel("wonPacks.startNext")
                    : "",
                Badge = amount,
                Lock = LockFeatureType.PVP_BOOSTERS,
                Begins =
                    amount > 0 ? null
                    : won.Where(pack => pack.InQueue).MinBy(pack => pack.OpenTimestamp) is { } opening
                        ? new(opening.OpenTimestamp)
                    : free is { IsWaitingForDelivery: true } ? new(free.NextRewardTimestamp)
                    : null,
            };
        }

        bool HasPacks => Won.Any() || Hooks is { EarnedAnchors: > 0 };

        void OpenWhatWaits(bool isAnything)
        {
            if (HasPacks)
                OpenPacks();
            else if (isAnything)
                ClaimFreePack();
            else
                Game.ToastManager.ShowTextToast("mainScreen.freePack.explained");
        }

        public void ClaimFreePack() => Game.FreeRewardManager.ClaimFreeBooster(OpenAtOnce);

        /// <summary>The player has asked for the pack: nobody asks him again.</summary>
        public void OpenAtOnce(ClaimableRewardModel? reward)
        {
            if (reward is not null)
                Game.ClaimableRewardManager.ClaimReward(
                    reward,
                    autoClaim: false,
                    onFinish: null,
                    ClamRewardAdditionalFlags.ForceMainPartAutoClaim
                );
        }

        /// <summary>Packs that were won since the player last saw the main screen, and hooks.</summary>
        IReadOnlyList<ILoadEntry?> TakeArrivals()
        {
            const int MostHooks = 3;
            var won = Model?.BoostersToAnimate ?? [];
            won.ForEach(pack => pack.NotifyReceiveAnimationFinished());
            int earned = Hooks?.EarnedAnchors ?? 0,
                more = Math.Clamp(earned - (hooksSeen ?? earned), 0, MostHooks);
            hooksSeen = earned;
            return
            [
                .. won.Select(pack => pack.Booster?.SmallIcon?.ToDefaultEntry()),
                .. Enumerable.Repeat(LoadEntry.CreateFromResource("rewards/duel-hook"), more),
            ];
        }
    }
}
