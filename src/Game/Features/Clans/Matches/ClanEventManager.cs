using Tarnhook.Content;
using Tarnhook.Features.Clans;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public ClanEventManager ClanEventManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Clans
{
    /// <summary>What a match has brought, on the way or at its end.</summary>
    public sealed class ClanEventClaimRewardMessage(IEnumerable<ClaimableRewardModel> rewards)
        : AsynchronousClaimableMessage(rewards)
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.CLAN_EVENT_CLAIM_REWARD;
    }

    /// <summary>The matches of the player's clan.</summary>
    public sealed class ClanEventManager : AbstractRequestGameManager
    {
        readonly List<ClanEventModel> allEvents = [];
        bool isFollowing,
            hasNews;

        public OrderedDelegate EventListChanged { get; } = new();
        public IReadOnlyList<ClanEventModel> AllEvents => allEvents;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            allEvents.Clear();
            Register<ClanEventsReply>(OnEvents);
            Register<ClanEventContributionInfo>(_ => MainThread.Forget(Follow()));
            Register<ClanEventRewardsMessage>(OnRewards);
            Game.ClanManager.MyClanChanged.Add(OnClanChanged);
            Game.EventManager.AddSource(
                new(
                    () => MainEventModel is { } match ? [match] : [],
                    EventListChanged,
                    () => Game.ClanManager.HasClan ? Refresh(blockInput: false) : Task.CompletedTask,
                    model => model is ClanEventModel match && OpenWindow(match)
                )
            );
            Game.MainScreenWindowManager.AddTip(TipOfMatch);
        }

        /// <summary>While the player can do something for it.</summary>
        Tip? TipOfMatch() =>
            MainEventModel is { Status.State: EventState.Active } match
            && match.TargetGroups.Any(group => group.Goals.Any(goal => goal.CanBeDone))
                ? new(
                    match.Lead < 0 ? Pull.Ending : Pull.Near,
                    "clan",
                    match.Title,
                    match.Standing,
                    () => OpenWindow(match)
                )
                {
                    Picture = match.Icon?.ToDefaultEntry(),
                    Until = match.Until,
                }
                : null;

        /// <summary>The match of the day; else the next one, else the last.</summary>
        public ClanEventModel? MainEventModel =>
            EventModelToShowInClanWindow
            ?? allEvents.Find(each => each is { IsPartOfCup: false, Status.State: EventState.Finished });

        public ClanEventModel? EventModelToShowInClanWindow =>
            allEvents.Find(each => each is { IsPartOfCup: false, Status.State: EventState.Active })
            ?? allEvents
                .Where(each => each is { IsPartOfCup: false, Status.State: EventState.Approaching })
                .MinBy(each => each.Status.StartTime.TimeToEnd);

        public async Task Refresh(bool blockInput = true)
        {
            if (!Game.ClanManager.IsInClan)
                await Game.ClanManager.Refresh(blockInput);
            await SendRequest<ClanEventsReply>(new ClanEventsRequest(), blockInput);
        }

        /// <summary>
        /// The player has done something for his clan. One fish can count for several goals, and one question is enough for
        /// them; what comes while it is answered needs another one.
        /// </summary>
        async Task Follow()
        {
            hasNews = true;
            if (isFollowing)
                return;
            isFollowing = true;
            try
            {
                // His catch is on the screen now, and wants to say what it has brought: the clan itself can wait.
                while (hasNews)
                {
                    await Frames.Next();
                    hasNews = false;
                    await AskUntilAnswered<ClanEventsReply>(new ClanEventsRequest());
                }
                if (!Game.ClanManager.IsInClan)
                    await Game.ClanManager.Refresh(blockInput: false);
            }
            finally
            {
                isFollowing = false;
            }
        }

        /// <summary>Asks first how it stands: the others have gone on fishing.</summary>
        public async Task Open()
        {
            await Refresh();
            if (MainEventModel is { } match)
                OpenWindow(match);
        }

        bool OpenWindow(ClanEventModel match)
        {
            Game.GameStateMachine.ChangeState<ClanEventsWindowState, ClanEventModel>(match);
            return true;
        }

        /// <summary>What is over is kept until there is something new; the server can speak of one match alone.</summary>
        void OnEvents(ClanEventsReply reply)
        {
            if (reply.infos.Count > 0)
                allEvents.RemoveAll(each =>
                    each.Status.State == EventState.Finished && reply.infos.TrueForAll(info => info.eventId != each.Id)
                );
            List<ClanEventModel> told = [];
            foreach (var info in reply.infos)
            {
                if (LiveContent.GetClanEvent(info.eventId, canBeNull: true) is not { } content)
                    continue;
                var known = allEvents.Find(each => each.Id == info.eventId);
                var model = known ?? new(content);
                // One that can't be read leaves the others as they are told.
                if (
                    !Faults.Run(() =>
                        model.Update(info, Game.PlayerManager.Player.Profile, Game.ClanManager.MyClanModel)
                    )
                )
                    continue;
                if (known is null)
                    allEvents.Add(model);
                told.Add(model);
            }
            // A day has one match: the next one ends the last one, whatever time that believes to have.
            if (told.Exists(IsOfToday))
                allEvents.RemoveAll(each => IsOfToday(each) && !told.Contains(each));
            EventListChanged.Invoke();
        }

        static bool IsOfToday(ClanEventModel match) => match is { IsPartOfCup: false, Status.State: EventState.Active };

        void OnClanChanged(ClanModel? clan)
        {
            foreach (var match in allEvents)
                match.UpdateMyClanInfo(clan);
            if (clan is not null)
                return;
            allEvents.Clear();
            EventListChanged.Invoke();
        }

        void OnRewards(ClanEventRewardsMessage message)
        {
            var rewards = message.rewards.ConvertAll(Create);
            foreach (var reward in rewards)
                Game.RewardManager.DeleteRewardToClaimAfterLogin(reward);
            Game.MessagesManager.AddMessage(new ClanEventClaimRewardMessage(rewards));
        }

        ClaimableRewardModel Create(GivenClanEventReward given)
        {
            var about = new EventAdditionalInfo
            {
                EventName = Phrasel.GetPhrasel(given.translationId),
                Icon = Assets.AssetBundleEntryModel.Create(given.icon),
                Place = given.place,
                Points = given.points,
                IsClan = true,
            };
            if (given.place > 0)
            {
                about.SetClanReward();
                // Among more than two nobody has simply lost.
                bool isOfMany =
                    given.place > 2 || allEvents.Exists(each => each.IsOfMany && each.Title == about.EventName);
                about.Ending =
                    given.place == 1 ? Phrasel.GetPhrasel("match.wonWith", given.points)
                    : isOfMany ? Phrasel.GetPhrasel("match.placeWith", given.place, given.points)
                    : Phrasel.GetPhrasel("match.lostWith", given.points);
            }
            else
                about.ThresholdName = Phrasel.GetPhrasel("match.reached", given.points);
            return Game.RewardManager.Create(given.reward, about);
        }

        public void SendEventSeenNotification(string eventId) =>
            SendNotification(new ClanEventSeenRequest { clanEventId = eventId });

        /// <summary>For developers.</summary>
        public void RequestCompleteGoalWithDebug(ClanEventGoalModel goal, ClanEventModel match, bool fillGoal) =>
            SendNotification(
                new DebugAddClanEventGoalProgressRequest
                {
                    clanEventId = match.Id,
                    targetGroupId = goal.TargetGroupId,
                    goalId = goal.Id,
                    fillGoal = fillGoal,
                }
            );

        /// <summary>Leads to where a goal can be done, and tells the server that the player went there.</summary>
        public void OpenShortcut(ClanEventGoalModel goal, ClanEventModel match)
        {
            Game.ShortcutManager.Open(goal.Shortcut);
            if (match.Status.State == EventState.Active)
                SendNotification(
                    new NotifyGoButtonClicked
                    {
                        eventId = match.Id,
                        targetGroupId = goal.TargetGroupId,
                        goalId = goal.Id,
                        eventType = NotifyGoButtonClicked.EventType.CLAN_EVENT,
                    }
                );
        }
    }
}
