namespace Tarnhook.Jobs;

/// <summary>Hands the jobs of all queues to the threads of the process: in each frame the next one of each queue.</summary>
public sealed class ParallelTasksControl
{
    readonly Lock gate = new();
    readonly List<ParallelQueue> queues = [];
    readonly List<ParallelQueue> queuesToRemove = [];

    public static ParallelTasksControl Instance { get; } = new();

    /// <summary>Any thread may do so.</summary>
    public void AddQueue(ParallelQueue queue)
    {
        lock (gate)
            queues.Add(queue);
    }

    public void UpdateQueues()
    {
        if (queues.Count == 0)
            return;
        lock (gate)
            try
            {
                foreach (var queue in queues)
                    if (queue.IsEmptyAndDone)
                    {
                        queuesToRemove.Add(queue);
                        queue.SetAsDone();
                    }
                    else if (queue.UpdateQueue() is { } job)
                        ExecuteJob(job);
                queues.RemoveAll(queuesToRemove.Contains);
                queuesToRemove.Clear();
            }
            catch (Exception e)
            {
                EngineLog.Write(LogKind.Error, "[ParallelTasksControl] Exception from updating queues: " + e);
            }
    }

    /// <summary>Begins at once with everything that need not wait for others.</summary>
    public void Hurry(ParallelQueue queue)
    {
        lock (gate)
            while (queue.UpdateQueue() is { } job)
                ExecuteJob(job);
    }

    /// <summary>For whoever can't wait for the next frames.</summary>
    public void Finish(ParallelQueue queue)
    {
        var wait = new SpinWait();
        for (; !queue.WaitForCompletionAwaiter().IsCompleted; wait.SpinOnce())
            UpdateQueues();
        queue.WaitForCompletionAwaiter().GetAwaiter().GetResult();
    }

    public void ExecuteJob(ParallelJob job) => ThreadPool.QueueUserWorkItem(Run, job, preferLocal: false);

    static void Run(ParallelJob job)
    {
        try
        {
            job.Execute();
        }
        catch (Exception e)
        {
            // Whoever waits for its queue hears why a job has failed.
            if (e != job.Failure)
                Faults.Report(e, job);
        }
    }

    public void PrintThreadPoolInfo()
    {
        ThreadPool.GetAvailableThreads(out int workers, out int ports);
        ThreadPool.GetMinThreads(out int leastWorkers, out int leastPorts);
        ThreadPool.GetMaxThreads(out int mostWorkers, out int mostPorts);
        foreach (
            var line in (string[])
                [
                    $"Available Worker Threads: {workers}",
                    $"Available I/O Completion Threads: {ports}",
                    $"Min Worker Threads: {leastWorkers}",
                    $"Max Worker Threads: {mostWorkers}",
                    $"Min I/O Completion Threads: {leastPorts}",
                    $"Max I/O Completion Threads: {mostPorts}",
                ]
        )
            EngineLog.Write(LogKind.Log, line);
    }
}

/// <summary>Drives all queues as long as its scene is there.</summary>
public sealed class ParallelTasksKilnControl : Component
{
    protected override void WhenCreated() => ParallelTasksControl.Instance.PrintThreadPoolInfo();

    protected override void EachFrame() => ParallelTasksControl.Instance.UpdateQueues();
}
