using System.Runtime.ExceptionServices;

namespace Tarnhook.Jobs;

/// <summary>Work for another thread, done once. It stands in a <see cref="ParallelQueue"/> until its turn comes.</summary>
public class ParallelJob
{
    public enum State
    {
        InQueue = 0,
        InProgress = 1,
        Completed = 2,
        Failed = 3,
    }

    QueueBarrier? toSignal;
    AtomicCounter? counter;

    public State CurrentState { get; private set; }

    /// <summary>Why it failed.</summary>
    internal Exception? Failure { get; private set; }

    protected virtual void DoWork() { }

    /// <summary>Where this returns, what has gone wrong is made good.</summary>
    protected virtual void HandleException(Exception exception)
    {
        CurrentState = State.Failed;
        EngineLog.Write(LogKind.Log, "[Error in job] " + exception.Message);
        ExceptionDispatchInfo.Throw(exception);
    }

    public void Execute()
    {
        if (CurrentState != State.InQueue)
            throw new InvalidOperationException("Job is not in queue");
        CurrentState = State.InProgress;
        try
        {
            try
            {
                DoWork();
            }
            catch (Exception e)
            {
                HandleException(e);
            }
            CurrentState = State.Completed;
        }
        catch (Exception e)
        {
            (CurrentState, Failure) = (State.Failed, e);
            throw;
        }
        finally
        {
            // One that has failed is over, too: whoever waits for it would wait for ever.
            toSignal?.Signal();
            counter?.Decrement();
        }
    }

    public void SetOnCompleteCounter(AtomicCounter counter) => this.counter = counter;

    public void SetToSignal(QueueBarrier barrier) => toSignal = barrier;
}
