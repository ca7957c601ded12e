namespace Tarnhook.Jobs;

public enum BarrierType
{
    /// <summary>Until nothing of the queue runs any more.</summary>
    Flush = 0,

    /// <summary>Until the jobs before it are over, back to the last <see cref="SignalAfterJobs"/>.</summary>
    WaitForSignal = 1,

    /// <summary>Holds nobody up: the next <see cref="WaitForSignal"/> does not wait for what stands before this.</summary>
    SignalAfterJobs = 2,
}

/// <summary>What comes after it in a queue waits here until it opens.</summary>
public abstract class QueueBarrier
{
    /// <summary>One of the jobs that it waits for is over.</summary>
    public virtual void Signal() { }

    public virtual bool IsWaiting => false;

    public abstract BarrierType GetBarrierType();
}

public sealed class FlushBarrier : QueueBarrier
{
    public override BarrierType GetBarrierType() => BarrierType.Flush;
}

public sealed class WaitForSignalBarrier(int amountToWait, Action? onZeroCallback = null) : QueueBarrier
{
    readonly AtomicCounter counter = new(amountToWait, onZeroCallback);

    public override bool IsWaiting => counter.GetCurrentCount() > 0;

    public override BarrierType GetBarrierType() => BarrierType.WaitForSignal;

    public override void Signal() => counter.Decrement();

    public void SetAsSignaler(ParallelJob job) => job.SetToSignal(this);
}
