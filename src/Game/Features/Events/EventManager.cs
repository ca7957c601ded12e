using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public EventManager EventManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Events
{
    /// <summary>A feature that has events: derbies, hunts, trips, those of the clan.</summary>
    /// <param name="Events">All that it knows.</param>
    /// <param name="Changed">Another one has come, or one has gone.</param>
    /// <param name="Open">False for an event of somebody else.</param>
    public sealed record EventSource(
        Func<IEnumerable<EventModel>> Events,
        OrderedDelegate Changed,
        Func<Task> Refresh,
        Func<EventModel, bool> Open
    );

    /// <summary>Everything that is on, of whatever kind. Each feature adds its own as a source.</summary>
    public sealed partial class EventManager : AbstractRequestGameManager
    {
        /// <summary>A source that does not answer must not keep the others waiting.</summary>
        const float LongestRefresh = 10;

        readonly List<EventSource> sources = [];

        public OrderedDelegate EventListChanged { get; } = new();

        public void AddSource(EventSource source)
        {
            sources.Add(source);
            source.Changed.Add(OnEventListChanged);
        }

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            AddSource(SeasonEvents.Source(Game));
            Game.MainScreenWindowManager.AddPlanks(() => AllEvents.Where(IsToBeSeen).Select(PlankOf));
            Game.MainScreenWindowManager.AddPlank(() =>
                LiveContent.Settings.ShowEventsButton
                    ? new(Door.Events, "events.board", "calendar", () => OpenHub())
                    {
                        Line = Phrasel.GetPhrasel("events.all"),
                        Lock = LockFeatureType.SHORT_EVENTS,
                    }
                    : null
            );
            Game.MainScreenWindowManager.AddPlanks(() =>
                Game
                    .PlayerManager.Player.Resources.TopBarEventCurrencies.Where(each => !IsInBar(each) && !IsOver(each))
                    .Select(PlankOf)
            );
            Game.MainScreenWindowManager.AddTip(TipOfPrizes);
            Game.MainScreenWindowManager.AddTip(TipOfFlash);
            Game.ShortcutManager.AddOpener(ShortcutType.EVENT, OpenShortcut);
            Game.ShortcutManager.AddOpener(ShortcutType.EVENT_HUB, OpenShortcut);
        }

        /// <summary>What goals have brought, and nobody has taken.</summary>
        Tip? TipOfPrizes() =>
            AllEvents.OfType<ShortEventModel>().FirstOrDefault(each => each.GoalRewardsToClaim > 0) is { } paying
                ? new(
                    Pull.Ready,
                    "gift",
                    Phrasel.GetPhrasel("events.tip.prizes", paying.GoalRewardsToClaim),
                    paying.Title,
                    () => OpenEventWindow(paying)
                )
                : null;

        /// <summary>An hour that only he can begin, today.</summary>
        Tip? TipOfFlash() =>
            AllEvents.OfType<FlashEventModel>().FirstOrDefault(each => each.Status.State == EventState.Locked)
                is { } waiting
            && waiting.GetEntranceRequirementGoal() is { } entrance
                ? new(
                    Pull.Ending,
                    "energy",
                    waiting.Title,
                    Phrasel.GetPhrasel("events.tip.flash", entrance.Content.ContributionLimit - entrance.Contributions),
                    () => OpenEventWindow(waiting)
                )
                {
                    Until = waiting.Status.EndTime,
                }
                : null;

        /// <summary>
        /// Also when it is over, as long as something waits there. What is still far away stands on the notice board alone.
        /// </summary>
        static bool IsToBeSeen(EventModel model) =>
            model.GetAmountNotification() > 0
            || model.Status is { State: EventState.Active or EventState.Locked }
            || model.Status is { State: EventState.Approaching, StartTime.TimeToEnd: < 3 * Timer.HOUR };

        Plank PlankOf(EventModel model)
        {
            var times = model.Status;
            return new(model.Door, "events.title", "calendar", () => OpenEventWindow(model))
            {
                Name = model.PlankName,
                Picture = model.Icon?.ToDefaultEntry(),
                Line = model.SneakPeek is { IsSneakPeek: true, SneakPeekRequiredLevel: var level }
                    ? Phrasel.GetPhrasel("events.fromLevel", level)
                    : model.SignLine,
                Begins = times is { State: EventState.Approaching } ? times.StartTime : null,
                Until =
                    times is { State: EventState.Active or EventState.Locked, IsInfiniteEvent: false }
                    && !model.HideTimers
                        ? model.NextEnd
                        : null,
                Badge = model.GetAmountNotification(),
                Lock = model.LockedBy,
                Goal = model.Goal is { } points ? model.Task ?? points : null,
                Hint = model.ShouldShowEventArrow ? "events-panel" : "",
            };
        }

        /// <summary>It stands beside coins and pearls already.</summary>
        bool IsInBar(ResourceModel currency) =>
            LiveContent.Settings.UsePricePointInGamePrices
            && currency == Game.PlayerManager.Player.Resources.PricePointInGamePrice;

        /// <summary>Not every server says so.</summary>
        static bool IsOver(ResourceModel currency) =>
            LiveContent.GetEventCurrency(currency.Id) is { IsTimeRestricted: true, EndDate.IsFinished: true };

        /// <summary>What events count beside coins and pearls.</summary>
        Plank PlankOf(ResourceModel currency) =>
            new(Door.Menu, "events.title", "token", () => ExplainCurrency(currency))
            {
                Name = NameOf(currency),
                Picture = LiveContent.GetResourcePackElement(currency.Id)?.SmallIcon?.ToDefaultEntry(),
                Line = $"{currency.Amount:N0}",
            };

        /// <summary>One without a name for its event is called as everywhere.</summary>
        static string NameOf(ResourceModel currency) =>
            Phrasel.GetPhrasel(
                LiveContent.GetEventCurrency(currency.Id)?.TranslationId is { Length: > 0 } own
                    ? own
                    : LiveContent.GetResourcePackElement(currency.Id)?.TranslationId
            );

        /// <summary>Says where it can be had, or what it is for and how long.</summary>
        public void ExplainCurrency(ResourceModel resource)
        {
            if (
                Game.ShopManager.TellWhereToWin(resource.Id, ChangeStateFlag.Add)
                || LiveContent.GetEventCurrency(resource.Id) is not { } currency
            )
                return;
            Game.PopupsManager.OpenPopup(
                BasePopupModel.CreateOkPopupModel(
                    Phrasel.GetPhrasel(currency.DescriptionTranslationId).Replace("{X}", NameOf(resource)),
                    // What lasts has no dates, and what is over needs none.
                    currency.IsTimeRestricted
                        ? string.Join(
                            "\n",
                            new[]
                            {
                                Left(Phrasel.GetPhrasel("gather_text"), currency.GatherDate),
                                Left(Phrasel.GetPhrasel("until_text"), currency.EndDate),
                            }.OfType<string>()
                        )
                        : "",
                    PopupType.Info,
                    "ok"
                )
            );

            static string? Left(string text, TimeModel until) =>
                until.IsFinished ? null : $"{text} {Timer.RemainingTimeToString(until.TimeToEnd)}";
        }

        /// <summary>What the player may only look at is there until it begins.</summary>
        public IEnumerable<EventModel> AllEvents =>
            sources
                .SelectMany(source => source.Events())
                .Where(each => !each.SneakPeek.IsSneakPeek || each.Status.State == EventState.Approaching);

        /// <summary>Slots for perks that events hold open now.</summary>
        public IReadOnlyList<string> ActiveExternalSlots { get; private set; } = [];

        /// <summary>Has the gear follow what events open.</summary>
        void OnEventListChanged()
        {
            List<string> slots = [.. EventsWithSlots.SelectMany(each => each.ExternalUpgradePerkSlots)];
            ActiveExternalSlots = slots;
            Game.PlayerManager.Player?.Backpack?.UpdateExtendedGearEventSlotsStatus(slots);
            EventListChanged.Invoke();
        }

        IEnumerable<EventModel> EventsWithSlots =>
            AllEvents.Where(each => each is not FlashEventModel && each.Status.State == EventState.Active);

        /// <summary>The events that hold this slot open.</summary>
        public IEnumerable<EventModel> GetActiveEventForSlot(string slotId) =>
            EventsWithSlots.Where(each => each.ExternalUpgradePerkSlots.Contains(slotId));

        /// <summary>What is on or soon will be, the most important first.</summary>
        public List<EventModel> EventsOnMainscreen
        {
            get
            {
                if (Game.LockFeatureManager.IsLocked(LockFeatureType.SHORT_EVENTS))
                    return [];
                List<EventModel> shown =
                [
                    .. AllEvents.Where(each =>
                        each.ShowOnMainscreenEventsPanel && each.Status.State != EventState.Finished
                    ),
                ];
                shown.Sort(EventHelper.Compare);
                return shown;
            }
        }

        public Task Refresh() =>
            Task.WhenAny(
                Task.WhenAll(sources.Select(source => source.Refresh())),
                Frames.Seconds(LongestRefresh, real: true)
            );

        public bool OpenHub()
        {
            Game.GameStateMachine.ChangeState<ShortEventHubState, ShortEventHubWindowModel>(new(AllEvents));
            return true;
        }

        public void OpenEventWindow(EventModel model)
        {
            SendNotification(new NotifyEventWindowShown());
            foreach (var source in sources)
                if (source.Open(model))
                    return;
        }

        /// <summary>Leads to where a goal can be done, and tells the server that the player went there.</summary>
        /// <param name="onFail">Without it a toast says why there is no way.</param>
        public void OpenShortcut(ShortEventGoalModel goal, Action? onFail = null)
        {
            Game.ShortcutManager.Open(goal.Content.Shortcut, onFail);
            var group = goal.TargetGroupModel;
            if (group.Context.Status.State == EventState.Active)
                SendNotification(
                    new NotifyGoButtonClicked
                    {
                        eventId = group.Context.Id,
                        targetGroupId = group.Content.Id,
                        goalId = goal.Id,
                        eventType = NotifyGoButtonClicked.EventType.EVENT,
                    }
                );
        }

        bool OpenShortcut(ShortcutContentModel shortcut)
        {
            if (Game.LockFeatureManager.IsLocked(LockFeatureType.SHORT_EVENTS))
                return false;
            if (!shortcut.HasParameter(ShortcutParameterType.EVENT_ID))
                return OpenHub();
            // An hour that the player begins himself is there, too.
            var events = AllEvents.Where(each => each.Status.State is EventState.Active or EventState.Locked).ToList();
            var id = shortcut.FirstValue(
                ShortcutParameterType.EVENT_ID,
                wanted => events.Exists(each => each.Id == wanted)
            );
            if (events.Find(each => each.Id == id) is not { } model)
                return false;
            OpenEventWindow(model);
            return true;
        }
    }
}
