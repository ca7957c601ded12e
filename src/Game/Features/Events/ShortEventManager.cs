using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public ShortEventManager ShortEventManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Events
{
    /// <summary>The player's events as the server tells them. What each is about is asked for once.</summary>
    public sealed class ShortEventManager : AbstractRequestGameManager
    {
        readonly Dictionary<string, ShortEventContentModel> contentModels = [];
        TimerTask? refresh;

        public OrderedDelegate EventListChanged { get; } = new();

        /// <summary>By their ids; one that is over keeps its last state.</summary>
        public Dictionary<string, ShortEventModel> AllEvents { get; private set; } = [];

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            AllEvents = [];
            refresh = new(() => MainThread.Forget(Refresh()), this, "ShortEventScheduleTask", TimerTaskType.OnlyFuture);
            Game.EventManager.AddSource(new(() => AllEvents.Values, EventListChanged, Refresh, Open));
            Register<EventsInfo>(info => MainThread.Forget(OnEventsInfo(info)));
            // Not taken by whoever has asked: he goes on a frame later, and would undo what the server has told since.
            Register<GetEventReply>(reply => MainThread.Forget(OnEventsInfo(reply.info!)));
            Register<EventProgressMessage>(OnEventProgress);
            Register<ShortEventRewardsMessage>(OnRewardsArrived);
        }

        public Task Refresh() => AskUntilAnswered<GetEventReply>(new GetEventsRequest());

        async Task OnEventsInfo(EventsInfo info)
        {
            refresh?.Cancel();
            refresh?.Schedule(info.nextRefreshTime, autoStart: true, isRepeating: false);
            var unknown = info.infos.FindAll(each => !IsKnown(each));
            TakeAll(info.infos.Except(unknown));
            if (unknown.Count > 0)
            {
                var request = new EventDynamicModelRequest();
                request.eventIds.AddRange(unknown.Select(each => each.id!));
                var reply = await AskUntilAnswered<EventDynamicModelReply>(request);
                // One that can't be read must not keep the others away.
                foreach (var packed in reply.eventModelsBytes)
                    Faults.Run(
                        this,
                        packed,
                        (manager, packed) => Add(Packed.Parse<EventDynamicModel>(packed), unknown)
                    );
                foreach (var model in reply.eventModels)
                    Faults.Run(this, model, (manager, model) => Add(model, unknown));
                TakeAll(unknown);
            }
            FindOffers();
            // Also without a new one: what is on has an influence on the gear.
            EventListChanged.Invoke();
        }

        void TakeAll(IEnumerable<SingleEventInfo> infos)
        {
            foreach (var info in infos)
                Faults.Run(this, info, static (manager, info) => manager.Take(info));
        }

        void Take(SingleEventInfo info)
        {
            if (!contentModels.TryGetValue(info.id!, out var content))
                return;
            // What two have asked for at once comes twice: whoever looks at its goals keeps them.
            if (
                AllEvents.TryGetValue(info.id!, out var known)
                && (known.Content == content || !known.Content.IsAnnouncement)
            )
            {
                bool hasWaited = known is FlashEventModel { Status.State: EventState.Locked };
                known.Update(info);
                // The clock of an hour runs from now on, and its first prize may be a while away.
                if (hasWaited && known.Status.State == EventState.Active)
                    ExplainOnce(known);
            }
            else
                Begin(content.IsFlashEvent ? new FlashEventModel(content, info) : new ShortEventModel(content, info));
        }

        /// <summary>Whoever has waited for it in its window has its goals there now.</summary>
        void Begin(ShortEventModel begun)
        {
            AllEvents[begun.Id] = begun;
            foreach (var state in Game.GameStateMachine.States.ToList())
                if (state is EventsWindowState window && window.Event.Id == begun.Id)
                    window.Setup(begun);
                else if (state is FlashEventWindowState flash && flash.Event.Id == begun.Id)
                    flash.Setup((FlashEventModel)begun);
        }

        /// <summary>One that has been found stays, also when it is sold out.</summary>
        void FindOffers()
        {
            foreach (var model in AllEvents.Values)
            {
                model.EmbeddedOffer = Offer(model, ShortEventModel.MAIN_EMBEDDED_OFFER_SLOT_ID) ?? model.EmbeddedOffer;
                foreach (var goal in model.TargetGroups.SelectMany(group => group.Goals))
                    if (goal.Content.OfferSlotId is { Length: > 0 } slot)
                        goal.EmbeddedOffer = Offer(model, slot) ?? goal.EmbeddedOffer;
            }
        }

        IBaseBundleUpdatableOfferedModel? Offer(ShortEventModel model, string slot) =>
            Game.OfferedBundleManager.TryGetValidOffer(model.OffersIn(slot), out var offer) ? offer : null;

        void Add(EventDynamicModel model, List<SingleEventInfo> asked) =>
            contentModels[model.id] = new(model)
            {
                IsAnnouncement =
                    model.targetGroups.Count == 0
                    && asked.Exists(each => each.id == model.id && each.status == SingleEventInfo.Status.APPROACHING),
            };

        /// <summary>What was only announced has its goals once it is on.</summary>
        bool IsKnown(SingleEventInfo info) =>
            contentModels.TryGetValue(info.id!, out var known)
            && (!known.IsAnnouncement || info.status == SingleEventInfo.Status.APPROACHING);

        void OnEventProgress(EventProgressMessage message)
        {
            foreach (var progress in message.progressEventIds)
                if (AllEvents.TryGetValue(progress.eventId!, out var model))
                {
                    if (progress.totalProgress > model.Progress && model.IsEventProgressNotificationEnabled)
                        Game.ToastManager.ShowToast(
                            EventProgressToast.Toast,
                            new EventProgressToastModel(model, progress.totalProgress)
                        );
                    model.Update(progress);
                }
            foreach (var reached in message.thresholdAchievedEventIds)
                if (AllEvents.TryGetValue(reached.eventId!, out var model))
                    model.NotifyThresholdChanged(reached.achievedThreshold);
        }

        /// <summary>For who is in it and has never looked at it.</summary>
        void ExplainOnce(ShortEventModel model)
        {
            if (EventIntroductions.Take(model.InfoPopupId))
                Game.MessagesManager.AddMessage(new EventIntroductionMessage(model.InfoPopupId!));
        }

        /// <summary>An event is over, and the server says what it has brought.</summary>
        void OnRewardsArrived(ShortEventRewardsMessage message)
        {
            foreach (var given in message.rewards)
                if (given.eventId is { } id && AllEvents.TryGetValue(id, out var model))
                    foreach (var group in model.TargetGroups)
                        group.NotifyGoalRewardsClaimed();
            // The place in a flash event has a window of its own, and so has one that has won nothing.
            foreach (var given in message.rewards)
                if (given is { isFlashEvent: true, rankingReward: not null } or { rankingReward: { reward: null } })
                    Game.MessagesManager.AddMessage(
                        new FlashEventRankRewardMessage(new(Game, given, AllEvents.GetValueOrDefault(given.eventId)))
                    );
            List<ClaimableRewardModel?> rewards = [.. message.rewards.SelectMany(given => EventPrizes.Of(Game, given))];
            if (rewards.Count > 0)
                Game.MessagesManager.AddMessage(new ShortEventClaimRewardMessage(rewards));
        }

        bool Open(EventModel model)
        {
            if (model is not ShortEventModel shortEvent)
                return false;
            if (shortEvent is FlashEventModel flash)
                Game.GameStateMachine.ChangeState<FlashEventWindowState, FlashEventModel>(flash);
            else
                Game.GameStateMachine.ChangeState<EventsWindowState, ShortEventModel>(shortEvent);
            return true;
        }

        /// <summary>Pages that wait for a ranking.</summary>
        readonly HashSet<CancellationToken> askingForRanking = [];

        /// <summary>None before the event is on, and while the same page waits for it already.</summary>
        /// <param name="token">That of the page.</param>
        public async Task<ShortEventRankingModel?> GetShortEventRanking(ShortEventModel model, CancellationToken token)
        {
            if (model.Status.State is EventState.Approaching or EventState.Locked || !askingForRanking.Add(token))
                return null;
            try
            {
                return new(
                    Game.PlayerManager.Player.Profile,
                    await AskUntilAnswered<GetEventRankingReply>(
                        new GetEventRankingRequrest { eventId = model.Id },
                        token
                    )
                );
            }
            finally
            {
                askingForRanking.Remove(token);
            }
        }

        /// <summary>What it has brought, for whoever shows it and has it claimed.</summary>
        public async Task<ClaimableRewardModel?> TakeGoalReward(ShortEventGoalModel goal)
        {
            if (goal is { NeedClaimReward: false, ClaimGoalGroupRewardStatus: GoalGroupRewardsStatus.READY_TO_CLAIM })
            {
                var together = await SendRequest<ClaimGoalsGroupRewardReply>(
                    new ClaimGoalsGroupRewardRequest
                    {
                        eventId = goal.TargetGroupModel.Context.Id,
                        targetGroupId = goal.TargetGroupModel.Content.Id,
                        rewardId = goal.Content.GoalGroupRewardsId,
                    }
                );
                return together.reward is { } joined ? Game.RewardManager.Create(joined) : null;
            }
            var reply = await SendRequest<ClaimEventGoalRewardReply>(
                new ClaimEventGoalRewardRequest
                {
                    eventId = goal.TargetGroupModel.Context.Id,
                    targetGroupId = goal.TargetGroupModel.Content.Id,
                    goalId = goal.Id,
                }
            );
            return Game.RewardManager.Create(reply.reward);
        }

        public async Task ClaimAllGoalRewards(string eventId)
        {
            var reply = await SendRequest<ClaimAllEventGoalsRewardsReply>(
                new ClaimAllEventGoalsRewardsRequest { eventId = eventId }
            );
            await Game.ClaimableRewardManager.ShowRewardsAsync(
                reply.rewards.Select(reward => Game.RewardManager.Create(reward)),
                autoClaim: false,
                groupUp: true
            );
        }

        /// <summary>Asks whether the player wants to pay for the rest of a goal, and has it done.</summary>
        public void SkipGoal(ShortEventGoalModel goal)
        {
            if (goal.Content.SkipPrice is { } price)
                Game.ShopManager.CheckResources(
                    price,
                    chosen => MainThread.Forget(SkipGoal(goal, chosen, isAsked: chosen != price.DefaultPrice)),
                    ShopEnterModel.FromEventGoal()
                );
        }

        /// <param name="isAsked">Who pays in the other currency has said so already.</param>
        async Task SkipGoal(ShortEventGoalModel goal, SinglePriceContentModel price, bool isAsked)
        {
            if (!isAsked && !await AsksToSkip(goal, price))
                return;
            await SendRequest<SkipEventTargetReply>(
                new SkipEventTargetRequest
                {
                    eventId = goal.TargetGroupModel.Context.Id,
                    targetGroupId = goal.TargetGroupModel.Content.Id,
                    targetIndex = goal.Content.TargetIndex,
                    priceId = price.Id,
                }
            );
        }

        /// <summary>The question goes with the event.</summary>
        async Task<bool> AsksToSkip(ShortEventGoalModel goal, SinglePriceContentModel price)
        {
            var status = goal.TargetGroupModel.Context.Status;
            var asked = new ConfirmBuyPopupModel(
                new PriceModel(price),
                Phrasel.GetPhrasel("events.skip"),
                $"{goal.Description}\n{Phrasel.GetPhrasel("events.skip.about")}"
            )
            {
                Until = status.EndTime,
            };
            status.Register(Look);
            try
            {
                return await Game
                        .GameStateMachine.ChangeState<ConfirmBuyPopupState, ConfirmBuyPopupModel>(asked)
                        .WaitForResult<ConfirmBuyPopupResult>() == ConfirmBuyPopupResult.Buy;
            }
            finally
            {
                status.Unregister(Look);
            }

            void Look() => asked.IsOver.Value |= status.State == EventState.Finished;
        }

        /// <summary>For developers: does the next of it, or all.</summary>
        public void RequestCompleteGoalWithDebug(ShortEventGoalModel goal, bool fillGoal)
        {
            SendNotification(
                new SetEventGoalProgressNotification
                {
                    eventId = goal.TargetGroupModel.Context.Id,
                    targetGroupId = goal.TargetGroupModel.Content.Id,
                    goalIndex = goal.Content.TargetIndex,
                    fillGoal = fillGoal,
                }
            );
            MainThread.Forget(Game.EventManager.Refresh());
        }

        /// <summary>Opens a group of goals before its time, if the player can pay for it.</summary>
        public void CompleteTabForPrice(ShortEventTargetGroupModel group)
        {
            if (group.PayToUnlockBundleModel is not { } bundle)
                return;
            if (bundle is { UseInAppPrice: true, InAppPrice: { UseAltInGamePrice: false } money })
                MainThread.Forget(PayForTab(bundle, money));
            else if ((bundle.UseInAppPrice ? bundle.InAppPrice?.AltInGamePrice : bundle.Price) is { } price)
                Game.ShopManager.CheckResources(
                    price,
                    chosen => MainThread.Forget(PurchaseEventTab(group, chosen)),
                    ShopEnterModel.FromEventGoal()
                );
        }

        async Task PayForTab(ShopBundleModel bundle, InAppPriceModel money)
        {
            var bought = await Game.PaymentManager.BuyItem(
                money,
                bundle.Id,
                PurchasePackTypeEnum.SHOP_BUNDLE,
                PurchaseSourceType.EVENT_GOALS
            );
            if (bought is null)
                return;
            Game.ClaimableRewardManager.ClaimReward(bought, autoClaim: true);
            await Refresh();
        }

        async Task PurchaseEventTab(ShortEventTargetGroupModel group, SinglePriceContentModel price)
        {
            var reply = await SendRequest<EventBuyTabUnlockReply>(
                new EventBuyTabUnlockRequest
                {
                    eventId = group.Context.Id,
                    tabId = group.Content.Id,
                    priceId = price.Id,
                }
            );
            Game.ClaimableRewardManager.ClaimReward(Game.RewardManager.Create(reply.reward), autoClaim: true);
            await Refresh();
        }

        /// <summary>Brings goals into empty slots at once.</summary>
        public async Task RequestSlotRefill(RefillableEventGoalsModel goals, int slots)
        {
            var reply = await SendRequest<EventTargetSlotRefillReply>(
                new EventTargetSlotRefillRequest
                {
                    eventId = goals.Context.Context.Id,
                    targetGroupId = goals.Context.Content.Id,
                    slotAmount = slots,
                }
            );
            if (reply.activeTargetsDiff is { } diff)
                goals.Update(diff);
        }

        /// <summary>The player has seen what stands in the slots now.</summary>
        public void SendEventGoalsDiffSeenNotification(RefillableEventGoalsModel goals)
        {
            if (!goals.NotifySeen)
                return;
            goals.UpdateDiffSeen();
            SendNotification(
                new EventActiveTargetsDiffSeenRequest
                {
                    eventId = goals.Context.Context.Id,
                    targetGroupId = goals.Context.Content.Id,
                }
            );
        }

        public void SendEventSeenNotification(string eventId) =>
            SendNotification(new EventSeenRequest { eventId = eventId });
    }
}
