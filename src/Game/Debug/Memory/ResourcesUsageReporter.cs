using Tarnhook.Content;
using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public ResourcesUsageReporter ResourcesUsageReporter { get; private set; } = null!;
    }
}

namespace Tarnhook.Debug
{
    /// <summary>
    /// Tells a server that asks for it which windows somebody goes through, and how much memory is used in each. The game's own
    /// server asks for nothing.
    /// </summary>
    public sealed class ResourcesUsageReporter : AbstractGameManager
    {
        const int MAX_CACHED_MESSAGES = 10;

        /// <summary>When the game has stopped last: a new start is a new session.</summary>
        static float destroyTime;

        readonly List<ResourcesUsageMessage> cachedMessages = [];

        /// <summary>Until the design is there nobody knows.</summary>
        bool isWanted = true;
        string? prevState;
        TimerTask? sender;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.GameStateMachine.BeforeStateChanged += LogStateAndAddToMessages;
        }

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            if (sender is not null)
                return;
            isWanted = LiveContent.Settings.WantsReports;
            if (!isWanted)
            {
                cachedMessages.Clear();
                return;
            }
            sender = TimerTask.Create(Send, "ResourcesUsageReporterTimer", this);
            sender.Schedule(LiveContent.Settings.ResourcesUsageReporterDelay, isRepeating: true);
        }

        public override void OnGameStopped()
        {
            destroyTime = Clock.Now;
            sender?.Cancel();
            Game.GameStateMachine.BeforeStateChanged -= LogStateAndAddToMessages;
            base.OnGameStopped();
        }

        void LogStateAndAddToMessages(IState? state) => LogStateAndAddToMessages(state?.Name);

        /// <summary>Also for what is no window of its own, such as a tab.</summary>
        public void LogStateAndAddToMessages(string? stateName)
        {
            if (
                string.IsNullOrEmpty(stateName)
                || !isWanted
                || LiveContent.IsInitialized && LiveContent.HasStateLogBlacklistElement(stateName)
            )
                return;
            cachedMessages.Add(
                new()
                {
                    memory = Environment.WorkingSet,
                    prevState = prevState,
                    state = stateName,
                    sessionDuration = (uint)((Clock.Now - destroyTime) * 1000),
                }
            );
            prevState = stateName;
        }

        void Send()
        {
            if (cachedMessages.Count > 0)
                Game.ConnectionManager.SendData(GetReport());
        }

        /// <summary>The oldest; the others wait for the next time.</summary>
        internal ResourcesUsageReport GetReport()
        {
            var report = new ResourcesUsageReport();
            var count = Math.Min(MAX_CACHED_MESSAGES, cachedMessages.Count);
            report.data.AddRange(cachedMessages.Take(count));
            cachedMessages.RemoveRange(0, count);
            return report;
        }
    }
}
