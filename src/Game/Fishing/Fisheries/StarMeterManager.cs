using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public StarMeterManager StarMeterManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Fishing.Fisheries
{
    /// <summary>The stars of all fisheries, and the rewards that they bring.</summary>
    public partial class StarMeterManager : AbstractRequestGameManager
    {
        readonly OrderedDictionary<string, StarMeterModel> starMeters = [];

        public OrderedDelegate<StarMeterThresholdModel> thresholdAchieved { get; } = new();

        /// <summary>The server wants the player to be shown what the stars are for.</summary>
        public OrderedDelegate<AsynchronousMessage> showTutorial { get; } = new();
        public bool WasStarMeterWindowSeen { get; private set; }
        public bool ShowTutorialArrowOnMainscreen { get; private set; }
        public IReadOnlyCollection<StarMeterModel> AllStarMeters => starMeters.Values;
        public AmountNotificationCounter UnclaimedRewardNotification { get; } = new();

        /// <summary>Those that are worth showing, by the level that they open with.</summary>
        public IEnumerable<StarMeterModel> StarMetersFiltered =>
            AllStarMeters
                .Where(meter => meter.Fishery.FisheryLock is not ({ HasDateLock: true } or { HasChinaLock: true }))
                .OrderBy(meter => meter.Fishery.MinimalLevel);

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.FisheryManager.initialized.Add(OnFisheryManagerInitialize);
            thresholdAchieved.Add(TellAchieved);
            Register<ShowStarMeterTutorialWindow>(_ => showTutorial.Invoke(new ShowStarMeterTutorialMessage()));
            Game.MainScreenWindowManager.AddPlank(() =>
                LiveContent.StarMeterSettings.Enabled && AllStarMeters.Count > 0 ? PlankOfStars() : null
            );
            Game.MainScreenWindowManager.AddTip(TipOfStars);
        }

        /// <summary>Where a reward for stars waits, here if there is one; none when all are taken.</summary>
        StarMeterModel? MeterThatPays =>
            UnclaimedRewardNotification.GetAmountNotification() > 0
                ? AllStarMeters
                    .Where(each => each.UnclaimedRewardsCounter.GetAmountNotification() > 0)
                    .MaxBy(each => each.Fishery == Game.FisheryManager.CurrentFisheryModel)
                : null;

        Tip? TipOfStars() =>
            LiveContent.StarMeterSettings.Enabled && MeterThatPays is { Fishery: var water } meter
                ? new(
                    Pull.Ready,
                    "star",
                    // Those of other waters are told of when he has taken these.
                    Phrasel.GetPhrasel("stars.tip", meter.UnclaimedRewardsCounter.GetAmountNotification()),
                    Phrasel.GetPhrasel("stars.tipWhy", water.FisheryTranslatedNameWithoutNumber ?? ""),
                    () => OpenStarMeterWindow(StarMeterWindowEnterSource.MAINSCREEN_STAR_FILLED_HAS_BADGE, water)
                )
                {
                    Count = UnclaimedRewardNotification.GetAmountNotification(),
                }
                : null;

        /// <summary>The stars of this water, on the way to the next reward.</summary>
        Plank PlankOfStars()
        {
            var next =
                LiveContent.StarMeterSettings.MainscreenWidgetEnabled
                && GetStarMeter(Game.FisheryManager.CurrentFisheryModel?.Id)
                    is { Enabled: true, CurrentThreshold: { IsOpen: true } step }
                    ? step
                    : null;
            var waiting = UnclaimedRewardNotification.GetAmountNotification();
            return new(
                Door.Harbour,
                "starmeter_tab",
                "star",
                () =>
                    OpenStarMeterWindow(
                        (next?.CanBeClaimed ?? false, waiting > 0) switch
                        {
                            (true, true) => StarMeterWindowEnterSource.MAINSCREEN_STAR_FILLED_HAS_BADGE,
                            (true, false) => StarMeterWindowEnterSource.MAINSCREEN_STAR_FILLED_NO_BADGE,
                            (false, true) => StarMeterWindowEnterSource.MAINSCREEN_STAR_NOT_FILLED_HAS_BADGE,
                            _ => StarMeterWindowEnterSource.MAINSCREEN_STAR_NOT_FILLED_NO_BADGE,
                        },
                        MeterThatPays?.Fishery
                    )
            )
            {
                Line =
                    waiting > 0 ? Phrasel.GetPhrasel("achievements.waiting", waiting)
                    : next is { CanBeClaimed: false }
                        ? Phrasel.GetPhrasel("stars.more", next.StarsNeeded - next.StarsAchieved)
                    : "",
                Badge = waiting,
                Lock = LockFeatureType.FISH_COLLECTION,
                // What has been reached is a tip of its own.
                Goal = next is { CanBeClaimed: false }
                    ? new(next.StarsAchieved, next.StarsNeeded)
                    {
                        Task = Phrasel.GetPhrasel("stars.task", next.StarsNeeded - next.StarsAchieved),
                    }
                    : null,
            };
        }

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            UnclaimedRewardNotification.WithFeatureLock(LockFeatureType.FISH_COLLECTION);
        }

        public StarMeterModel? GetStarMeter(string? fisheryId) =>
            fisheryId is null ? null : starMeters.GetValueOrDefault(fisheryId);

        /// <summary>Asks for the details of a fishery. Calls back in any case; with none when there is nothing to show.</summary>
        /// <param name="blockInput">Off where the player looks at other things meanwhile.</param>
        public void Refresh(string fisheryId, Action<StarMeterModel?>? onDone = null, bool blockInput = true)
        {
            if (GetStarMeter(fisheryId) is { } meter)
                MainThread.Forget(Refresh(meter, onDone, blockInput));
            else
                onDone?.Invoke(null);
        }

        async Task Refresh(StarMeterModel meter, Action<StarMeterModel?>? onDone, bool blockInput)
        {
            StarMeterModel? told = null;
            try
            {
                told = await GetDetails(meter, blockInput) ? meter : null;
            }
            finally
            {
                onDone?.Invoke(told);
            }
        }

        /// <returns>Whether there is anything to show.</returns>
        public async Task<bool> GetDetails(StarMeterModel meter, bool blockInput = true)
        {
            if (!LiveContent.StarMeterSettings.Enabled)
                return false;
            var request = new StarMeterFisheryDetailsRequest { fisheryId = meter.Fishery.Id };
            var reply = blockInput
                ? await SendRequest<StarMeterFisheryDetailsReply>(request)
                : await AskUntilAnswered<StarMeterFisheryDetailsReply>(request);
            if (reply.fisheryDetails is { } details)
                meter.Update(details, Game.PlayerManager.Player.Backpack);
            return true;
        }

        /// <summary>Takes the reward for a size; calls back with what it is.</summary>
        public void ClaimRewardForFish(StarMeterFishModel fish, Action<ClaimableReward>? onReward)
        {
            if (fish.Fish.Fishery is not { } fishery)
                return;
            SendGeneralRequestAndHandleReply<StarMeterClaimFishRewardRequest, StarMeterClaimFishRewardReply>(
                new()
                {
                    fisheryId = fishery.Id,
                    fishId = fish.Fish.Id,
                    sizeRewardsId = fish.Rewards?.Id,
                    sizeIdToClaimReward = fish.NextRewardSizeCategory?.Id,
                },
                reply =>
                {
                    GetStarMeter(fishery.Id)?.Update(fish.Fish.Id, reply);
                    if (reply.reward is { } reward)
                        onReward?.Invoke(reward);
                }
            );
        }

        /// <summary>Takes the reward of a step.</summary>
        public void ClaimRewardForThreshold(
            StarMeterModel meter,
            StarMeterThresholdModel threshold,
            Action<ClaimableReward>? onReward
        ) =>
            SendGeneralRequestAndHandleReply<StarMeterClaimThresholdRewardRequest, StarMeterClaimThresholdRewardReply>(
                new() { fisheryId = meter.Fishery.Id, thresholdId = threshold.Id },
                reply =>
                {
                    threshold.UpdateNeedClaim(false);
                    meter.NotifyThresholdClaimed();
                    if (reply.reward is { } reward)
                        onReward?.Invoke(reward);
                }
            );

        public void ClaimAllPendingRewards(StarMeterModel meter, Action<List<ClaimableReward>>? onRewards) =>
            SendGeneralRequestAndHandleReply<StarMeterClaimAllRewardsRequest, StarMeterClaimAllRewardsReply>(
                new() { fisheryId = meter.Fishery.Id },
                reply => Refresh(meter.Fishery.Id, _ => onRewards?.Invoke(reply.rewards))
            );

        public void UpdateShowTutorialArrowOnMainscreen(bool visible)
        {
            ShowTutorialArrowOnMainscreen = visible;
            if (visible)
                Tell(NotifyStarMeterPlayerAction.Type.GAIN_STARS_CLICKED);
        }

        public void NotifyPlayerStartFishingWithTutorialArrow() =>
            Tell(NotifyStarMeterPlayerAction.Type.CAST_CLICKED_AFTER_GAIN_STARS_CLICKED);

        /// <summary>From now on the window opens without its introduction.</summary>
        public void NotifyWindowSeen()
        {
            if (WasStarMeterWindowSeen)
                return;
            WasStarMeterWindowSeen = true;
            SendNotification(new NotifyStarMeterWindowSeen());
        }

        protected override void OnPlayerInfo(PlayerInfo info)
        {
            base.OnPlayerInfo(info);
            foreach (var stars in info.starMeterFisheryInfos)
                GetStarMeter(stars.fisheryId)?.Update(stars);
            WasStarMeterWindowSeen = info.wasStarMeterWindowSeen;
        }

        void Tell(NotifyStarMeterPlayerAction.Type action) =>
            SendNotification(new NotifyStarMeterPlayerAction { type = action });

        void OnFisheryManagerInitialize()
        {
            foreach (var fishery in Game.FisheryManager.AllFisheries)
            {
                if (fishery.ContentItem.StarMeter is not { } content)
                    continue;
                var meter = starMeters[fishery.Id] = new(content, fishery);
                meter.thresholdAchieved.Add(thresholdAchieved.Invoke);
                UnclaimedRewardNotification.Add(meter.UnclaimedRewardsCounter);
            }
        }
    }
}
