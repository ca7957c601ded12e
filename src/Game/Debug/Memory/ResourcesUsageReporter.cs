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
    /// <summary>For makers: tells the server which windows somebody goes through, and how much memory is used in each.</summary>
    public sealed class ResourcesUsageReporter : AbstractGameManager
    {
        const int MAX_CACHED_MESSAGES = 10;

        /// <summary>When the game has stopped last: a new start is a new session.</summary>
        static float destroyTime;

        readonly List<ResourcesUsageMessage> cachedMessages = [];
        bool sendStateLog = true;
        string? prevState;
        TimerTask? sender;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            if (Config.DebugControlsEnabled)
                Game.GameStateMachine.BeforeStateChanged += LogStateAndAddToMessages;
        }

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            if (!Config.DebugControlsEnabled || sender is not null)
                return;
            var delay = LiveContent.Settings.ResourcesUsageReporterDelay;
            sendStateLog = delay > 0 && LiveContent.GetAbOption("sendStateLog", defaultValue: true);
            if (!sendStateLog)
            {
                cachedMessages.Clear();
                return;
            }
            sender = TimerTask.Create(Send, "ResourcesUsageReporterTimer", this);
            sender.Schedule(delay, isRepeating: true);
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
                || !sendStateLog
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
