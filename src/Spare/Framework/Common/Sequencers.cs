namespace Tarnhook.Framework.Common;

/// <summary>A step every so many seconds, whether those before are done or not.</summary>
public sealed class TimeShiftedSequencer(float timeBetweenActions, IEnumerable<Action<Action>>? steps, object guard)
    : Sequencer(steps)
{
    readonly List<TimerTask> tasks = [];

    public override void Run(Action? onEnd = null)
    {
        Cancel();
        var left = actionList.Count;
        for (var i = 0; i < actionList.Count; i++)
        {
            var step = actionList[i];
            tasks.Add(
                TimerTask.CreateAndSchedule(
                    () => step(Done),
                    timeBetweenActions * i,
                    "TimeShiftedSequencerTimer",
                    guard,
                    TimerTaskType.PastAndFuture
                )
            );
        }

        void Done()
        {
            if (--left == 0)
                onEnd?.Invoke();
        }
    }

    /// <summary>What has begun goes on to its end.</summary>
    public override void Cancel()
    {
        foreach (var task in tasks)
            task.Dispose();
        tasks.Clear();
    }
}
