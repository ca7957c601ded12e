using Tarnhook.Content;
using Tarnhook.Features.MainScreen;

namespace Tarnhook
{
    public partial class Game
    {
        public MainScreenWindowManager MainScreenWindowManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.MainScreen
{
    /// <summary>Knows the layouts of the main screen, and which of them it has now.</summary>
    public sealed partial class MainScreenWindowManager : AbstractGameManager
    {
        readonly SortedList<MainScreenCheck, Func<bool>> checks = [];
        readonly List<Action> actions = [];
        readonly List<Func<Plank?>> planks = [];
        readonly List<Func<IEnumerable<Plank>>> passingPlanks = [];
        readonly List<(Door From, Door To, Func<IReadOnlyList<ILoadEntry?>> Take)> arrivals = [];
        readonly Tips tips = new();
        readonly List<UnseenNotification> profileNews = [];

        /// <summary>How much waited behind each sign when the player last had it before him.</summary>
        readonly Dictionary<string, int> seen = [];
        IReadOnlyList<Plank> latest = [];
        MainScreenLayout? currentLayout;

        /// <summary>Until then nothing comes by itself that can wait.</summary>
        float quietUntil;
        bool isWaiting;

        /// <summary>The player has just chosen what to fish with, or where.</summary>
        public bool IsAboutToCast { get; private set; }

        const float Moment = .2f;

        /// <summary>Seconds from one greeting to the next: time to fish in between.</summary>
        public float Quiet { get; set; } = 120;

        public OrderedDelegate OnLayoutChanged { get; } = new();

        /// <summary>The elements have to be set up anew as soon as the screen is seen.</summary>
        public bool WasLayoutChanged { get; private set; }

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            AddCheck(MainScreenCheck.RewardsAfterLogin, ClaimRewardsAfterLogin);
            AddPlank(() =>
                new(Door.Menu, "settings.title", "settings", () => Game.PlayerManager.OpenPlayerSettingsWindow())
            );
            AddTip(() => TipOfGoal(isReached: false));
            AddTip(() => TipOfGoal(isReached: true));
        }

        /// <summary>What waits behind the player's portrait, such as letters, since he last looked there.</summary>
        public AmountNotificationCounter ProfileNotifications { get; } = new();

        /// <summary>The portrait calls for this, too.</summary>
        public void AddProfileNotification(IAmountNotification waiting)
        {
            UnseenNotification news = new(waiting);
            profileNews.Add(news);
            ProfileNotifications.Add(news);
        }

        /// <summary>The player has his profile before him, where each tab says what waits there.</summary>
        public void LookIntoProfile() => profileNews.ForEach(static news => news.Look());

        /// <summary>Unread messages of the chat for the best customers.</summary>
        public AmountNotificationCounter VipChatNotifications { get; } = new();

        /// <summary>
        /// A way into a feature. It is asked for each second while somebody may look at it, and none while there is
        /// nothing to go to.
        /// </summary>
        /// <param name="isPassing">It comes and goes, such as an arena.</param>
        public void AddPlank(Func<Plank?> plank, bool isPassing = false)
        {
            if (isPassing)
                AddPlanks(() => plank() is { } one ? [one] : []);
            else
                planks.Add(plank);
        }

        /// <summary>The same for several that come and go, such as events.</summary>
        public void AddPlanks(Func<IEnumerable<Plank>> some) => passingPlanks.Add(some);

        /// <summary>
        /// What the player could do next in this feature, and why: the one thing that matters most now, or none. Asked for
        /// each second while the main screen is seen, which says one tip of all features.
        /// </summary>
        public void AddTip(Func<Tip?> tip) => tips.Add(tip);

        /// <summary>All that features have to say, the most urgent first.</summary>
        public IEnumerable<Tip> AllTips => tips.All;

        /// <summary>What the main screen says now.</summary>
        public Tip? GetTip() => tips.Choose(Game.PlayerManager.Player.Profile.CaughtFishAmount);

        /// <summary>Goes where that leads.</summary>
        public void Follow(Tip tip)
        {
            tips.Follow();
            tip.Open();
        }

        /// <summary>Of all goals behind the doors the one that ends first; of those that are reached, the prize waits.</summary>
        Tip? TipOfGoal(bool isReached) =>
            latest
                .Where(plank =>
                    plank is { Goal: { } goal, IsLocked: false }
                    && isReached == (plank.Badge > 0 && goal.Points >= goal.Of)
                )
                .MinBy(plank => plank.Until?.Timestamp ?? float.MaxValue)
                is { } plank
                ? new(
                    isReached ? Pull.Ready
                        : Tip.IsSoon(plank.Until) ? Pull.Ending
                        : Pull.Near,
                    plank.Icon,
                    plank.Goal!.Task ?? plank.Name,
                    "",
                    plank.Open
                )
                {
                    Picture = plank.Picture,
                    Until = plank.Until,
                    Goal = plank.Goal,
                }
                : null;

        /// <summary>
        /// What was won behind a door and can be had behind another one flies there, when the main screen is back.
        /// </summary>
        /// <param name="take">Pictures of what nobody has seen come yet.</param>
        public void AddArrivals(Door from, Door to, Func<IReadOnlyList<ILoadEntry?>> take) =>
            arrivals.Add((from, to, take));

        public IReadOnlyList<(Door From, Door To, Func<IReadOnlyList<ILoadEntry?>> Take)> Arrivals => arrivals;

        /// <summary>
        /// As things stand now. Each has its place, so that a hand finds it again, and what is urgent has a badge: first
        /// what stays, in the order in which it has opened to the player, then what comes and goes.
        /// </summary>
        public IReadOnlyList<Plank> GetPlanks()
        {
            var (staying, passing) = (new List<Plank>(), new List<Plank>());
            // One feature that fails does not cost the others.
            foreach (var one in planks)
                Faults.Run(() => staying.AddRange(one() is { } plank ? [plank] : []));
            foreach (var some in passingPlanks)
                Faults.Run(() => passing.AddRange(some()));
            latest =
            [
                .. staying
                    .OrderBy(plank => Math.Max(plank.Since, LockFeature.GetLockModel(plank.Lock).UnlockValue))
                    .Concat(passing)
                    .Where(plank => !plank.IsHidden),
            ];
            // What he took may come again.
            foreach (var (name, amount) in seen.ToArray())
                seen[name] = Math.Min(
                    amount,
                    latest.Where(plank => plank.Name == name).Select(plank => plank.Badge).DefaultIfEmpty().Max()
                );
            return latest;
        }

        /// <summary>The player has these signs before him, and each says how much waits behind it.</summary>
        public void LookAt(IEnumerable<Plank> signs)
        {
            foreach (var plank in signs.Where(plank => !plank.IsLocked))
                seen[plank.Name] = Math.Max(plank.Badge, seen.GetValueOrDefault(plank.Name));
        }

        /// <summary>How much has come behind these signs since the player last had them before him.</summary>
        public int CountUnseen(IEnumerable<Plank> signs) =>
            signs
                .Where(plank => !plank.IsLocked)
                .Sum(plank => Math.Max(0, plank.Badge - seen.GetValueOrDefault(plank.Name)));

        /// <summary>
        /// Called each time the main screen comes back: opens what the feature has for the player and answers true, or
        /// answers false.
        /// </summary>
        public void AddCheck(MainScreenCheck kind, Func<bool> check) => checks[kind] = check;

        /// <summary>
        /// The same for what has to be asked for first: a task that opens it, or none when nothing waits. Should that
        /// fail, the others have their turn at once.
        /// </summary>
        public void AddCheck(MainScreenCheck kind, Func<Task?> check) =>
            AddCheck(
                kind,
                () =>
                {
                    if (check() is not { } opening)
                        return false;
                    MainThread.Forget(GoOnAfter(opening));
                    return true;
                }
            );

        /// <summary>Called when the main screen comes back and nothing waits: for what opens no window.</summary>
        public void AddAction(Action action) => actions.Add(action);

        /// <summary>
        /// Opens the most urgent thing that waits. What the player has just earned follows when the main screen is back;
        /// what only greets him comes one at a time, with some minutes in between.
        /// </summary>
        public bool OpenWhatWaits()
        {
            // A window is on its way already, such as the gift that he has just taken: nothing may cover it.
            if (Game.GameStateMachine.HasMoreToCome)
            {
                OpenSoon();
                return true;
            }
            foreach (var (kind, check) in checks.ToArray())
            {
                if (
                    (kind >= MainScreenCheck.CupEnded && IsAboutToCast)
                    || (kind >= MainScreenCheck.RetentionCalendar && Clock.Now < quietUntil)
                )
                    break;
                var opened = false;
                if (!Faults.Run(() => opened = check()) || !opened)
                    continue;
                if (kind >= MainScreenCheck.RetentionCalendar || kind == MainScreenCheck.RewardsAfterLogin)
                    OnGreeted();
                return true;
            }
            foreach (var action in actions)
                Faults.Run(action);
            return false;
        }

        /// <summary>What the server sends in one go comes together, and several prizes have one window.</summary>
        public void OpenSoon()
        {
            if (!isWaiting)
                MainThread.Forget(OpenAfterChanges());
        }

        /// <summary>What was on its way may have been no window: then nobody else comes back to the main screen.</summary>
        async Task OpenAfterChanges()
        {
            isWaiting = true;
            await Frames.Seconds(Moment);
            while (Game is { GameStateMachine: { HasMoreToCome: true } or { IsChanging: true } })
                await Frames.Next();
            isWaiting = false;
            if (Game?.GameStateMachine.CurrentState is MainScreenWindowState { IsActive: true })
                OpenWhatWaits();
        }

        /// <summary>
        /// Back to the main screen, for who has just chosen what to fish with, or where. Prizes and news don't stand between him
        /// and his cast: they come as soon as he is back from it, or from wherever he goes instead.
        /// </summary>
        public void BackToCast()
        {
            IsAboutToCast = !Game.GameStateMachine.States.Any(static state => state is IContestMainscreen);
            Game.GameStateMachine.BackToMainscreen();
        }

        /// <summary>The player has gone on from the main screen.</summary>
        public void OnLeft() => IsAboutToCast = false;

        /// <summary>Something has come by itself: now the player has time for his own things.</summary>
        public void OnGreeted() => quietUntil = Clock.Now + Quiet;

        async Task GoOnAfter(Task opening)
        {
            try
            {
                await opening;
            }
            catch when (Game.GameStateMachine.CurrentState is MainScreenWindowState { IsActive: true })
            {
                quietUntil = 0;
                OpenWhatWaits();
                throw;
            }
        }

        public MainScreenLayout GetCurrentLayout() => currentLayout ??= MainScreenLayouts.OfDesign;

        public List<string> GetLayoutsNamesList() => [.. MainScreenLayouts.All.Select(layout => layout.Name)];

        public void SetLayout(string name)
        {
            if (MainScreenLayouts.All.FirstOrDefault(layout => layout.Name == name) is { } found)
                SetLayout(found);
            else
                Logger.Error("[MainScreenLayoutsSource]Layout not found: " + name);
        }

        public void SetLayout(int index) => SetLayout(MainScreenLayouts.All[index]);

        public void ResetLayoutChangeFlag() => WasLayoutChanged = false;

        /// <summary>Each is offered once in a run; what fails to be claimed comes back with the next login.</summary>
        bool ClaimRewardsAfterLogin()
        {
            var waiting = Game.ClaimableRewardManager.TakeWhatWaits();
            if (waiting.Count == 0 && !Game.HomecomingManager.IsBack)
                return false;
            Game.ClaimableRewardManager.WelcomeBack(waiting);
            return true;
        }

        void SetLayout(MainScreenLayout layout)
        {
            if (layout == GetCurrentLayout())
                return;
            currentLayout = layout;
            WasLayoutChanged = true;
            OnLayoutChanged.Invoke();
        }
    }
}
