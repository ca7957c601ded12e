namespace Tarnhook.Engine;

/// <summary>Work that goes on over many frames and ends with the component it was started on.</summary>
public sealed class Routine
{
    // Flows with the awaits of the work, so that a wait for the next frame knows whose it is.
    static readonly AsyncLocal<Routine?> Running = new();

    static readonly List<Routine> All = [];

    readonly Component owner;
    readonly CancellationTokenSource stopping;

    Routine(Component owner)
    {
        this.owner = owner;
        stopping = CancellationTokenSource.CreateLinkedTokenSource(owner.Node.Lifetime);
    }

    public bool IsRunning { get; private set; } = true;

    internal static Routine? Current => Running.Value;

    /// <summary>Also true when only the component was taken away and its node lives on.</summary>
    internal bool IsStopped => stopping.IsCancellationRequested || owner.IsDestroyed;

    /// <summary>Cancels its token; a wait for the next frame does not come back.</summary>
    public void Stop()
    {
        if (IsRunning)
            stopping.Cancel();
        IsRunning = false;
    }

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

    /// <summary>Once a frame: a component can go without its node.</summary>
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

    internal static void Clear() => All.Clear();

    async Task Run(Func<CancellationToken, Task> work)
    {
        Running.Value = this;
        try
        {
            await work(stopping.Token);
        }
        catch (OperationCanceledException) when (IsStopped) { }
        finally
        {
            IsRunning = false;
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
