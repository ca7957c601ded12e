namespace Tarnhook.Engine;

/// <summary>Work that goes on over many frames and ends with the component it was started on.</summary>
public sealed class Routine
{
    static readonly List<Routine> All = [];

    // Work of stopped routines that still waits for a frame.
    static readonly List<Task> Ended = [];

    readonly Component owner;
    readonly CancellationTokenSource stopping;
    Task? work;

    Routine(Component owner)
    {
        this.owner = owner;
        stopping = CancellationTokenSource.CreateLinkedTokenSource(owner.Node.Lifetime);
    }

    public bool IsRunning { get; private set; } = true;

    /// <summary>Cancels its token. Where the work itself waits for a frame it ends; what it awaits from others goes on.</summary>
    public void Stop()
    {
        if (!IsRunning)
            return;
        IsRunning = false;
        if (work is { IsCompleted: false })
            Ended.Add(work);
        stopping.Cancel();
    }

    /// <summary>Whether what waits here is the work of a stopped routine: an async method goes on through its own task.</summary>
    internal static bool HasEnded(Action continuation) =>
        Ended.Count > 0 && continuation.Target is Task task && Ended.Contains(task);

    internal static Routine Start(Component owner, Func<CancellationToken, Task> work)
    {
        var routine = new Routine(owner);
        if (owner.IsDestroyed)
        {
            routine.IsRunning = false;
            return routine;
        }
        All.Add(routine);
        MainThread.Forget(routine.Run(work));
        return routine;
    }

    /// <summary>A component can go without its node, whose lifetime then tells nothing.</summary>
    internal static void StopOrphans()
    {
        for (var i = All.Count - 1; i >= 0; i--)
        {
            if (All[i].owner.IsDestroyed)
                All[i].Stop();
            if (!All[i].IsRunning)
                All.RemoveAt(i);
        }
    }

    internal static void Clear()
    {
        All.Clear();
        Ended.Clear();
    }

    async Task Run(Func<CancellationToken, Task> begin)
    {
        try
        {
            work = begin(stopping.Token);
            await work;
        }
        catch (OperationCanceledException) when (stopping.IsCancellationRequested) { }
        finally
        {
            IsRunning = false;
            if (work is not null)
                Ended.Remove(work);
            stopping.Dispose();
        }
    }
}

/// <summary>Starts work on a component.</summary>
public static class Routines
{
    extension(Component c)
    {
        /// <summary>Its first part runs inside the call.</summary>
        public Routine Run(Func<CancellationToken, Task> work) => Routine.Start(c, work);
    }
}
