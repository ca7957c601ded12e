using Tarnhook.Jobs;

namespace Tarnhook.Tests.Core;

public sealed class ParallelQueueTests : IDisposable
{
    readonly ParallelTasksControl control = new();
    readonly List<string> log = [];

    public ParallelQueueTests() => EngineLog.Line += Hear;

    public void Dispose() => EngineLog.Line -= Hear;

    void Hear(LogKind kind, string line, string from)
    {
        lock (log)
            log.Add($"{kind}: {line}");
    }

    sealed class Job(Action? work = null) : ParallelJob
    {
        protected override void DoWork() => work?.Invoke();
    }

    /// <summary>F: flush, W: wait for signal, S: signal after jobs, each other letter a job.</summary>
    static (ParallelQueue Queue, Dictionary<char, ParallelJob> Jobs) Build(string plan)
    {
        ParallelQueue queue = new();
        Dictionary<char, ParallelJob> jobs = [];
        foreach (var letter in plan)
            if ("FWS".IndexOf(letter) is >= 0 and var barrier)
                queue.EnqueueBarrier(new((BarrierType)barrier));
            else
                queue.EnqueueJob(jobs[letter] = new Job());
        queue.BuildQueue();
        return (queue, jobs);
    }

    [Theory]
    [InlineData("abFc", "", "ab")]
    [InlineData("abFc", "a", "ab")]
    [InlineData("abFc", "ab", "abc")]
    [InlineData("aFbWc", "a", "ab")]
    [InlineData("aFbWc", "ab", "abc")]
    [InlineData("abWScdWe", "ab", "abcd")]
    [InlineData("abWScdWe", "abc", "abcd")]
    [InlineData("abWScdWe", "abcd", "abcde")]
    [InlineData("WaSbWc", "b", "abc")]
    public void A_barrier_lets_nobody_pass_before_those_that_it_waits_for(string plan, string over, string begun)
    {
        var (queue, jobs) = Build(plan);
        List<ParallelJob> handedOut = [];
        while (queue.UpdateQueue() is { } job)
        {
            handedOut.Add(job);
            if (over.Contains(jobs.First(each => each.Value == job).Key))
                job.Execute();
        }
        Assert.Equal(begun.Select(letter => jobs[letter]), handedOut);
    }

    [Fact]
    public async Task Each_frame_begins_one_job_of_a_queue_until_whoever_waits_hears_of_its_end()
    {
        using var go = new ManualResetEventSlim();
        int begun = 0;
        ParallelQueue queue = new();
        for (int i = 0; i < 3; i++)
            queue.EnqueueJob(
                new Job(() =>
                {
                    Interlocked.Increment(ref begun);
                    go.Wait();
                })
            );
        queue.EnqueueBarrier(new(BarrierType.Flush)).BuildQueue();
        control.AddQueue(queue);
        for (int frame = 1; frame <= 3; frame++)
        {
            control.UpdateQueues();
            SpinWait.SpinUntil(() => begun == frame);
        }
        control.UpdateQueues();
        Assert.False(queue.WaitForCompletionAwaiter().IsCompleted);
        go.Set();
        control.Finish(queue);
        await queue.WaitForCompletionAwaiter();
        Assert.Contains(
            log,
            line => line.StartsWith("Log: [ParallelQueue] Queue completed in ", StringComparison.Ordinal)
        );
    }

    [Fact]
    public void A_job_that_fails_holds_up_nobody_and_is_told_to_whoever_waits()
    {
        var failing = new Job(() => throw new InvalidDataException("torn"));
        var last = new Job();
        ParallelQueue queue = new();
        queue.EnqueueJob(failing).EnqueueBarrier(new(BarrierType.WaitForSignal)).EnqueueJob(last).BuildQueue();
        control.AddQueue(queue);
        Assert.Throws<InvalidDataException>(() => control.Finish(queue));
        Assert.Equal(
            (ParallelJob.State.Failed, ParallelJob.State.Completed),
            (failing.CurrentState, last.CurrentState)
        );
        Assert.Contains("Log: [Error in job] torn", log);
        Assert.Equal("Job is not in queue", Assert.Throws<InvalidOperationException>(last.Execute).Message);
    }

    [Fact]
    public void A_queue_that_is_built_stays_as_it_is()
    {
        ParallelQueue queue = new();
        Assert.Null(queue.UpdateQueue());
        queue.BuildQueue();
        queue.BuildQueue();
        queue.EnqueueJob(new Job()).EnqueueBarrier(new(BarrierType.Flush));
        Assert.True(queue.IsEmptyAndDone);
        Assert.Equal(
            [
                "Error: [ParallelQueue] You can't update a queue that is not built",
                "Error: [ParallelQueue] You can't build a queue twice",
                "Error: [ParallelQueue] You can't add jobs after building a queue",
                "Error: [ParallelQueue] You can't add jobs after building a queue",
            ],
            log
        );
    }

    [Fact]
    public void A_counter_calls_back_once_and_never_counts_below_zero()
    {
        int called = 0;
        var counter = new AtomicCounter(1000, () => called++);
        Parallel.For(0, 1000, _ => counter.Decrement());
        counter.Increment();
        counter.Decrement();
        Assert.Equal((1, 0), (called, counter.GetCurrentCount()));
        Assert.Throws<InvalidOperationException>(counter.Decrement);
        Assert.Throws<ArgumentOutOfRangeException>(() => new AtomicCounter(-1));
    }
}
