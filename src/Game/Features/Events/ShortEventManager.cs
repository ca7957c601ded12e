using Tarnhook.Features.Events;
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
            if (Game is null)
                return;
            refresh = new(() => MainThread.Forget(Refresh()), this, "ShortEventScheduleTask", TimerTaskType.OnlyFuture);
            Game.EventManager.AddSource(new(() => AllEvents.Values, EventListChanged, Refresh, Open));
            Register<EventsInfo>(info => MainThread.Forget(OnEventsInfo(info)));
            Register<EventProgressMessage>(OnEventProgress);
        }

        public async Task Refresh()
        {
            var reply = await SendRequest<GetEventReply>(new GetEventsRequest(), blockInput: false);
            if (reply.info is { } info)
                await OnEventsInfo(info);
        }

        async Task OnEventsInfo(EventsInfo info)
        {
            refresh?.Cancel();
            refresh?.Schedule(info.nextRefreshTime, autoStart: true, isRepeating: false);
            var request = new EventDynamicModelRequest();
            request.eventIds.AddRange(info.infos.Where(each => !IsKnown(each)).Select(each => each.id!));
            if (request.eventIds.Count > 0)
            {
                var reply = await SendRequest<EventDynamicModelReply>(request, blockInput: false);
                // One that can't be read must not keep the others away.
                foreach (var model in reply.eventModels)
                    Faults.Run(this, model, static (manager, model) => manager.contentModels[model.id] = new(model));
            }
            bool isNew = false;
            foreach (var each in info.infos)
                if (!contentModels.TryGetValue(each.id!, out var content))
                    continue;
                else if (AllEvents.TryGetValue(each.id!, out var known) && known.Content == content)
                    known.Update(each);
                else
                {
                    AllEvents[each.id!] = content.IsFlashEvent
                        ? new FlashEventModel(content, each)
                        : new ShortEventModel(content, each);
                    isNew = true;
                }
            if (isNew)
                EventListChanged.Invoke();
        }

        /// <summary>What was only announced has its goals once it is on.</summary>
        bool IsKnown(SingleEventInfo info) =>
            contentModels.TryGetValue(info.id!, out var known)
            && (!known.IsAnnouncement || info.status == SingleEventInfo.Status.APPROACHING);

        void OnEventProgress(EventProgressMessage message)
        {
            foreach (var progress in message.progressEventIds)
                if (AllEvents.TryGetValue(progress.eventId!, out var model))
                {
                    int won = progress.totalProgress - model.Progress;
                    model.Update(progress);
                    if (won > 0 && model.IsEventProgressNotificationEnabled)
                        Game.ToastManager.ShowToast(EventProgressToast.Toast, new EventProgressToastModel(model, won));
                }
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

        public async Task<ShortEventRankingModel> GetShortEventRanking(ShortEventModel model) =>
            new(
                Game.PlayerManager.Player.Profile,
                await SendRequest<GetEventRankingReply>(
                    new GetEventRankingRequrest { eventId = model.Id },
                    blockInput: false
                )
            );

        public async Task ClaimGoalReward(ShortEventGoalModel goal)
        {
            var reply = await SendRequest<ClaimEventGoalRewardReply>(
                new ClaimEventGoalRewardRequest
                {
                    eventId = goal.TargetGroupModel.Context.Id,
                    targetGroupId = goal.TargetGroupModel.Content.Id,
                    goalId = goal.Id,
                }
            );
            if (reply.reward is { } reward)
                Game.ClaimableRewardManager.ClaimReward(Game.RewardManager.Create(reward));
        }

        public async Task ClaimAllGoalRewards(string eventId)
        {
            var reply = await SendRequest<ClaimAllEventGoalsRewardsReply>(
                new ClaimAllEventGoalsRewardsRequest { eventId = eventId }
            );
            await Game.ClaimableRewardManager.ShowRewardsAsync(
                reply.rewards.Select(reward => Game.RewardManager.Create(reward)),
                autoClaim: false,
                groupUp: false
            );
        }

        /// <summary>Asks whether the player wants to pay for the rest of a goal, and has it done.</summary>
        public async Task SkipGoal(ShortEventGoalModel goal)
        {
            if (goal.Content.SkipPrice?.DefaultPrice is not { } price)
                return;
            var answer = await Game
                .GameStateMachine.ChangeState<ConfirmBuyPopupState, ConfirmBuyPopupModel>(
                    new(new PriceModel(price), Phrasel.GetPhrasel("events.skip"), goal.Description)
                )
                .WaitForResult<ConfirmBuyPopupResult>();
            if (answer == ConfirmBuyPopupResult.Buy)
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
