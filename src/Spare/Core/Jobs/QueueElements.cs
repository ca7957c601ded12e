/*
 * Turns what a caller puts in line into what a built queue holds. ParallelQueue.BuildQueue calls
 * Process on each build element in order, which enqueues a job or a barrier element, or for some
 * barriers nothing. UpdateQueue then asks for the type first and takes the job or the barrier
 * accordingly, as the getter for the other kind gives null.
 */
namespace Tarnhook.Jobs;

/// <summary>What stands in a queue that is built: a job or a barrier.</summary>
public interface IQueueElement
{
    enum ElementType
    {
        Job = 0,
        Barrier = 1,
    }

    ParallelJob? GetJob();
    QueueBarrier? GetBarrier();
    ElementType GetElementType();
}

public sealed class JobQueueElement(ParallelJob job) : IQueueElement
{
    public ParallelJob? GetJob() => job;

    public QueueBarrier? GetBarrier() => null;

    public IQueueElement.ElementType GetElementType() => IQueueElement.ElementType.Job;
}

public sealed class BarrierQueueElement(QueueBarrier barrier) : IQueueElement
{
    public ParallelJob? GetJob() => null;

    public QueueBarrier? GetBarrier() => barrier;

    public IQueueElement.ElementType GetElementType() => IQueueElement.ElementType.Barrier;
}

/// <summary>What a queue is built from.</summary>
public interface IQueueBuildElement
{
    enum ElementType
    {
        Job = 0,
        Barrier = 1,
    }

    /// <summary>Puts into the queue what it stands for, if anything.</summary>
    /// <param name="index">Its own place in the list.</param>
    void Process(List<IQueueBuildElement> buildList, Queue<IQueueElement> queue, int index);

    ElementType GetElementType();
}

public sealed class QueueBuildJob(ParallelJob job) : IQueueBuildElement
{
    public IQueueBuildElement.ElementType GetElementType() => IQueueBuildElement.ElementType.Job;

    public void SetToSignal(WaitForSignalBarrier barrier) => barrier.SetAsSignaler(job);

    public void Process(List<IQueueBuildElement> buildList, Queue<IQueueElement> queue, int index) =>
        queue.Enqueue(new JobQueueElement(job));
}

public sealed class QueueBuildBarrier(BarrierType barrierType) : IQueueBuildElement
{
    public IQueueBuildElement.ElementType GetElementType() => IQueueBuildElement.ElementType.Barrier;

    /// <summary>
    /// A SignalAfterJobs mark leaves nothing in the queue and serves just as a border in the build
    /// list. A WaitForSignal in first place is dropped, having no job before it.
    /// </summary>
    public void Process(List<IQueueBuildElement> buildList, Queue<IQueueElement> queue, int index)
    {
        if (barrierType == BarrierType.Flush)
            queue.Enqueue(new BarrierQueueElement(new FlushBarrier()));
        else if (barrierType == BarrierType.WaitForSignal && index > 0)
        {
            // Looks back from the barrier to the nearest mark. With A, SignalAfterJobs, B, C,
            // WaitForSignal the index is 4, and C and B are found, so the barrier waits for 2
            // signals and A is not counted. Where no job is found the count is 0 and the barrier
            // is open from the start.
            var signalers = buildList
                .Take(index)
                .Reverse()
                .TakeWhile(static each => each is not QueueBuildBarrier { IsMark: true })
                .OfType<QueueBuildJob>()
                .ToList();
            var barrier = new WaitForSignalBarrier(signalers.Count);
            signalers.ForEach(job => job.SetToSignal(barrier));
            queue.Enqueue(new BarrierQueueElement(barrier));
        }
    }

    bool IsMark => barrierType == BarrierType.SignalAfterJobs;
}
