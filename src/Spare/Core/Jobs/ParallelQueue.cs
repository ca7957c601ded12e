/*
 * Keeps jobs and barriers in the order in which they were added and gives the jobs out one at a
 * time. EnqueueJob and EnqueueBarrier fill a build list, BuildQueue turns it once into the running
 * queue, and UpdateQueue then takes from its front. ParallelTasksControl polls it, runs what it
 * gets, and calls SetAsDone when the queue is empty and the counter of running jobs is at zero.
 * That completes the task on which others wait. Adding, building or updating out of turn logs an
 * error and changes nothing.
 */
using System.Diagnostics;

namespace Tarnhook.Jobs;

/// <summary>
/// Jobs for other threads, in an order that barriers set: put them in, build it, and hand it to
/// <see cref="ParallelTasksControl"/>.
/// </summary>
public sealed class ParallelQueue
{
    readonly Queue<IQueueElement> queue = [];
    readonly List<IQueueBuildElement> buildList = [];
    readonly List<ParallelJob> handedOut = [];

    /// <summary>Jobs that run.</summary>
    readonly AtomicCounter counter = new(0);
    /// <summary>
    /// SetAsDone is called while ParallelTasksControl holds its lock; with this option whoever
    /// awaits the task goes on elsewhere and not inside that lock.
    /// </summary>
    readonly TaskCompletionSource completionSource = new(TaskCreationOptions.RunContinuationsAsynchronously);
    readonly Stopwatch stopwatch = new();
    bool isBuilt;
    bool firstUpdate = true;

    public bool IsEmpty => queue.Count == 0;
    public bool IsEmptyAndDone => IsEmpty && counter.GetCurrentCount() == 0;

    public IQueueElement? Peek() => queue.TryPeek(out var first) ? first : null;

    public ParallelQueue EnqueueJob(ParallelJob job) => Add(new QueueBuildJob(job));

    public ParallelQueue EnqueueBarrier(QueueBuildBarrier barrier) => Add(barrier);

    ParallelQueue Add(IQueueBuildElement element)
    {
        if (isBuilt)
            Complain("You can't add jobs after building a queue");
        else
            buildList.Add(element);
        return this;
    }

    public void BuildQueue()
    {
        if (isBuilt)
        {
            Complain("You can't build a queue twice");
            return;
        }
        for (int i = 0; i < buildList.Count; i++)
            buildList[i].Process(buildList, queue, i);
        buildList.Clear();
        isBuilt = true;
    }

    /// <returns>The next job, for which nobody has to wait any more.</returns>
    public ParallelJob? UpdateQueue()
    {
        if (!isBuilt)
        {
            Complain("You can't update a queue that is not built");
            return null;
        }
        // Open barriers are dropped until a job or a shut barrier stands in front. With A, B,
        // Flush, C the first two calls give A and B, and later ones null until both are over; then
        // the Flush goes and C comes in the same call.
        while (queue.TryPeek(out var first))
        {
            if (firstUpdate)
                stopwatch.Start();
            firstUpdate = false;
            switch (first.GetElementType())
            {
                case IQueueElement.ElementType.Job:
                    return HandOut(first.GetJob()!);
                case IQueueElement.ElementType.Barrier when !IsOpen(first.GetBarrier()!):
                    return null;
                case IQueueElement.ElementType.Barrier:
                    queue.Dequeue();
                    break;
                default:
                    Complain("Unknown element type");
                    return null;
            }
        }
        return null;
    }

    ParallelJob HandOut(ParallelJob job)
    {
        queue.Dequeue();
        // Counted before the job can start, as Execute counts down at its end and the counter
        // throws below zero.
        counter.Increment();
        job.SetOnCompleteCounter(counter);
        handedOut.Add(job);
        return job;
    }

    bool IsOpen(QueueBarrier barrier)
    {
        switch (barrier.GetBarrierType())
        {
            case BarrierType.Flush:
                return counter.GetCurrentCount() == 0;
            case BarrierType.WaitForSignal:
                return !barrier.IsWaiting;
            default:
                Complain("Unknown barrier type");
                return false;
        }
    }

    /// <summary>Whoever waits goes on, or hears which of its jobs have failed.</summary>
    public void SetAsDone()
    {
        // Execute stores the failure before it counts down, so at a count of zero none is missing
        // here.
        var failures = handedOut.Select(static job => job.Failure).OfType<Exception>().ToList();
        if (failures.Count == 0)
            completionSource.TrySetResult();
        else
            completionSource.TrySetException(failures);
        stopwatch.Stop();
        EngineLog.Write(LogKind.Log, $"[ParallelQueue] Queue completed in {stopwatch.ElapsedMilliseconds}ms");
    }

    public Task WaitForCompletionAwaiter() => completionSource.Task;

    /// <summary>What has not begun does not come any more.</summary>
    public void Clear() => queue.Clear();

    static void Complain(string problem) => EngineLog.Write(LogKind.Error, "[ParallelQueue] " + problem);
}
