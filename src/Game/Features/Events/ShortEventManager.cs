using Tarnhook.Features.Events;
using Tarnhook.Protocol;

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
            request.eventIds.AddRange(info.infos.Select(each => each.id!).Where(id => !contentModels.ContainsKey(id)));
            if (request.eventIds.Count > 0)
            {
                var reply = await SendRequest<EventDynamicModelReply>(request, blockInput: false);
                // One that can't be read must not keep the others away.
                foreach (var model in reply.eventModels)
                    Faults.Run(this, model, static (manager, model) => manager.contentModels[model.id] = new(model));
            }
            bool isNew = false;
            foreach (var each in info.infos)
                if (AllEvents.TryGetValue(each.id!, out var known))
                    known.Update(each);
                else if (contentModels.TryGetValue(each.id!, out var content))
                {
                    AllEvents[each.id!] = new(content, each);
                    isNew = true;
                }
            if (isNew)
                EventListChanged.Invoke();
        }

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

        public void SendEventSeenNotification(string eventId) =>
            SendNotification(new EventSeenRequest { eventId = eventId });
    }
}
