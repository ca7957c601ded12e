/*
 * Collects the times that the gameplay profiler measures, once the settings ask for reports or
 * debug controls are enabled. LogTimings feeds two stores: the samples waiting for the server,
 * which each sending empties, and running totals by action, which stay for ShowTimes. The timer
 * that sends exists only if reports are wanted. Neither store has a lock; ProfilerProcessor
 * reaches LogTimings through MainThread.Now.
 */
using Tarnhook.Content;
using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public ProfilerTimingsManager ProfilerTimingsManager { get; private set; } = null!;
    }

    /// <summary>
    /// How long windows take to come, and what else is measured: for makers, and for a server that asks for it.
    /// </summary>
    public sealed class ProfilerTimingsManager : AbstractGameManager, IProfilerTimingsManager
    {
        const float Interval = 10;

        readonly Dictionary<string, List<float>> actionsTimes = [];
        /// <summary>
        /// Count, sum and greatest value are enough for the table, so its size grows with the
        /// number of actions and not of samples.
        /// </summary>
        readonly SortedDictionary<string, (int Count, float Sum, float Most)> all = [];
        TimerTask? senderTask;

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            var isWanted = LiveContent.Settings.WantsReports;
            // Goes on only the first time, and only if reports are wanted or debug controls are
            // enabled.
            if (senderTask is not null || !isWanted && !Config.DebugControlsEnabled)
                return;
            Game.GameplayProfiler.SupportSendStatsToServer = true;
            Game.GameplayProfiler.SetTimingManagerToUse(this);
            if (!isWanted)
                return;
            senderTask = TimerTask.Create(SendProfileTimings, "ProfilerTimingManagerTimer", this);
            senderTask.Schedule(Interval, isRepeating: true);
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            senderTask?.Cancel();
            Game.GameplayProfiler.SupportSendStatsToServer = false;
        }

        /// <param name="timings">Milliseconds, in the order in which they came.</param>
        public void LogTimings(Dictionary<string, List<float>> timings)
        {
            foreach (var (action, times) in timings)
            {
                // Without a sender nothing would empty this store, so samples are kept only when
                // there is one.
                if (senderTask is not null)
                {
                    if (!actionsTimes.TryGetValue(action, out var known))
                        actionsTimes.Add(action, known = []);
                    known.AddRange(times);
                }
                // An unknown action starts from zeros. With (2, 30, 20) known, a new time of 40
                // gives (3, 70, 40). Each list needs at least one time, as Max throws on an empty
                // one.
                var (count, sum, most) = all.GetValueOrDefault(action);
                all[action] = (count + times.Count, sum + times.Sum(), Math.Max(most, times.Max()));
            }
        }

        internal void SendProfileTimings()
        {
            // No message goes out for an interval in which nothing was measured.
            if (actionsTimes.Count == 0)
                return;
            var message = new TimingMessage();
            foreach (var (action, times) in actionsTimes)
            {
                var timing = new ActionTimings { action = action };
                timing.timings.AddRange(times);
                message.timings.Add(timing);
            }
            // Emptied so that the next message carries only newer samples.
            actionsTimes.Clear();
            Game.ConnectionManager.SendData(message);
        }

        /// <summary>
        /// Slowest average first; a count is at least 1 here, so the division holds.
        /// </summary>
        [Cheat(CheatTab.MISC, 16, "TIMES")]
        public string ShowTimes() =>
            "Milliseconds on average, at most, and how often\n"
            + string.Join(
                '\n',
                all.OrderByDescending(each => each.Value.Sum / each.Value.Count)
                    .Select(each =>
                        $"{each.Value.Sum / each.Value.Count, 6:0}  {each.Value.Most, 6:0}  ×{each.Value.Count}  {each.Key}"
                    )
            );
    }
}
