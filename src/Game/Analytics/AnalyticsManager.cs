using System.Diagnostics;
using Tarnhook.Analytics;
using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Fishing.Fight;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public AnalyticsManager AnalyticsManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Analytics
{
    /// <summary>How far the start has come.</summary>
    public enum StartingEvent
    {
        Connected = 0,
        ManifestLoaded = 1,
        GameStarted = 2,
        HelloFinished = 3,
        LoginFinished = 4,
        AssetsLoaded = 5,
        MainscreenLoaded = 6,
        AppLinkAvailable = 7,
    }

    /// <summary>Knows a link by which the player came to the game.</summary>
    public interface IAppLinkDataProvider
    {
        bool Available { get; }

        /// <summary>Answers once.</summary>
        void GetDeferredAppLinkData(Action<AppLinkDataModel> callback);

        /// <summary>What one of them has answered, for all.</summary>
        void SetDeferredAppLinkData(IAppLinkDataProvider provider, AppLinkDataModel link) { }
    }

    /// <summary>Hands each report to everybody who wants to know how the game is played.</summary>
    public sealed class AnalyticsManager : AbstractGameManager
    {
        const string Tag = "Analytics";

        /// <summary>Milliseconds for which a login waits for the link that led to the game.</summary>
        const int LongestWait = 2000;

        const float Noticed = .5f;

        /// <summary>Each is told once in a run, however often the game starts anew in it.</summary>
        static readonly HashSet<StartingEvent> runnedStartingEvents = [];

        IReadOnlyList<IAnalytics> analytics = [];
        IReadOnlyList<IAppLinkDataProvider> appLinkDataProviders = [];
        bool sessionStarted;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.PaymentManager.PurchaseInitialized.Add(LogInitPurchase);
            Game.PaymentManager.PurchaseCompleted.Add(LogPurchase);
            Game.PlayerManager.login += OnLogin;
            Game.FishingManager.MinigameFinished.Add(OnMinigameFinished);
            SetupAnalyticsContainer([
                new DiaryAnalytics(),
                new AppsFlyerAnalytics(),
                new FacebookAnalytics(Game),
                new OneSignalAnalytics(Game),
            ]);
        }

        /// <summary>From now on these hear of everything; those who can tell of links are asked for them, too.</summary>
        public void SetupAnalyticsContainer(IReadOnlyList<object> container)
        {
            analytics = [.. container.OfType<IAnalytics>()];
            appLinkDataProviders = [.. container.OfType<IAppLinkDataProvider>()];
            ForEach(each => each.StartSession());
            sessionStarted = true;
            LogStartingEvent(StartingEvent.GameStarted);
        }

        public override void OnGameStopped()
        {
            StopSession();
            Game.PaymentManager.PurchaseInitialized.Remove(LogInitPurchase);
            Game.PaymentManager.PurchaseCompleted.Remove(LogPurchase);
            Game.PlayerManager.login -= OnLogin;
            ForEach(each => each.Dispose());
            base.OnGameStopped();
        }

        public void StopSession()
        {
            if (!sessionStarted)
                return;
            sessionStarted = false;
            ForEach(each => each.StopSession());
        }

        /// <summary>One that fails keeps nothing from the others, and nothing from the player.</summary>
        void ForEach(Action<IAnalytics> report)
        {
            foreach (var each in analytics)
                Faults.Run(each, report);
        }

        public T? GetAnalytics<T>()
            where T : class, IAnalytics => analytics.OfType<T>().FirstOrDefault();

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            ForEach(each => each.OnGameModelAvailable());
        }

        void OnLogin(string playerId, LoginReply reply)
        {
            ForEach(each => each.Login(playerId, reply.registration, reply.playerNumber));
            // What the server itself wants to have told of this player.
            Game.ConnectionManager.SendDataAndRegister(
                new RequestAppsflyerEvents(),
                (AppsflyerEvents told) => told.events.ForEach(LogSimpleEvent)
            );
        }

        void LogInitPurchase(PurchaseDataModel purchase) => ForEach(each => each.LogInitPurchase(purchase));

        void LogPurchase(PurchaseDataModel purchase) => ForEach(each => each.LogPurchase(purchase));

        void OnMinigameFinished(MinigameModel fight)
        {
            int wanted = LiveContent.Settings.FishCaughtCountToLog;
            if (fight.IsCaught && Game.PlayerManager.Player.Profile.CaughtFishAmount == wanted)
                ForEach(each => each.LogXthFishCaught(wanted));
        }

        /// <summary>How long after the program's start each step was reached, the first time in a run.</summary>
        public void LogStartingEvent(StartingEvent evt)
        {
            if (!runnedStartingEvents.Add(evt))
                return;
            using var process = Process.GetCurrentProcess();
            var time = DateTime.Now - process.StartTime;
            Log.Info($"{evt} after {time.TotalSeconds:0.00} s", "Start");
            LogEvent("starting_event_full", evt.ToString(), "", (long)time.TotalMilliseconds);
        }

        public void LogOptionChange(string option, bool value) => LogEvent("settings", option, value ? "on" : "off", 1);

        public void LogEvent(string category, string action, string label, long value) =>
            ForEach(each => each.LogEvent(category, action, label, value));

        public void LogSimpleEvent(string eventName) => ForEach(each => each.LogSimpleEvent(eventName));

        /// <summary>The server has taken so many seconds. What nobody notices is not told.</summary>
        public void LogResponseReceive(string responseTypeName, float time) =>
            LogTiming("response", responseTypeName, time);

        /// <summary>The same by what was asked.</summary>
        public void LogRequest(string requests, float time) => LogTiming("request", requests, time);

        /// <summary>The player has waited so many seconds for a window.</summary>
        public void LogLoading(string action, float time) => LogTiming("loading", action, time);

        void LogTiming(string category, string name, float time)
        {
            if (time >= Noticed)
                ForEach(each => each.LogTiming(category, (long)(time * 1000), name, ""));
        }

        /// <summary>Links through which the player came to the game. It answers once; who is slow is not waited for.</summary>
        public void GetAppLinkData(Action<IReadOnlyCollection<AppLinkDataModel>> callback)
        {
            var asked = appLinkDataProviders.Where(each => each.Available).ToList();
            if (asked.Count == 0)
                callback([]);
            else
                MainThread.Forget(Collect(asked, callback));
        }

        async Task Collect(List<IAppLinkDataProvider> asked, Action<IReadOnlyCollection<AppLinkDataModel>> callback)
        {
            var answers = new List<AppLinkDataModel>();
            var all = new TaskCompletionSource();
            // The login waits, so one that fails is one that does not answer.
            foreach (var provider in asked)
                Faults.Run(
                    provider,
                    each =>
                        each.GetDeferredAppLinkData(link =>
                            MainThread.Now(() =>
                            {
                                answers.Add(link);
                                if (answers.Count == asked.Count)
                                    all.TrySetResult();
                                foreach (var other in appLinkDataProviders)
                                    other.SetDeferredAppLinkData(each, link);
                            })
                        )
                );
            if (await Task.WhenAny(all.Task, Task.Delay(LongestWait)) != all.Task)
                Log.Warning("Nobody knows in time which link has led to the game.", Tag);
            callback([.. answers]);
        }
    }
}
