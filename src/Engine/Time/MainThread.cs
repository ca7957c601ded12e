using System.Collections.Concurrent;

namespace Tarnhook.Engine;

/// <summary>The way to the thread that owns nodes, input and drawing.</summary>
public static class MainThread
{
    static readonly ConcurrentQueue<(SendOrPostCallback Call, object? State)> Posted = new();
    static readonly SendOrPostCallback RunAction = static a => ((Action)a!)();
    static readonly Context Home = new();
    static Thread? thread;

    public static bool IsCurrent => Thread.CurrentThread == thread;

    /// <summary>Runs it on the main thread in the next frame; any thread may call.</summary>
    public static void Post(Action a) => Posted.Enqueue((RunAction, a));

    /// <summary>Runs it at once when called on the main thread, else in the next frame.</summary>
    public static void Now(Action a)
    {
        if (!IsCurrent)
            Post(a);
        else
            Guarded(RunAction, a);
    }

    /// <summary>For a task that nobody awaits: its failure is logged, its cancellation is none.</summary>
    /// <param name="isPressed">The player has begun it.</param>
    public static void Forget(Task t, bool isPressed = false)
    {
        if (t.IsCompletedSuccessfully)
            return;
        _ = Watch(t, isPressed);

        static async Task Watch(Task t, bool isPressed)
        {
            try
            {
                await t;
            }
            catch (OperationCanceledException) { }
            catch (Exception e) when (e is IForeseen foreseen)
            {
                EngineLog.Write(LogKind.Warning, e.Message);
                foreseen.Tell(isPressed);
            }
            catch (Exception e)
            {
                EngineLog.Exception(e);
            }
        }
    }

    /// <summary>A host, before its first frame: the calling thread becomes the main one, and awaits come back to it.</summary>
    internal static void Enter()
    {
        // What was posted for an earlier host ends with that; what came before the first one waits for it.
        if (thread is not null)
            Posted.Clear();
        Adopt();
    }

    /// <summary>A host, between two frames: the calling thread goes on as the main one.</summary>
    internal static void Adopt()
    {
        thread = Thread.CurrentThread;
        SynchronizationContext.SetSynchronizationContext(Home);
    }

    /// <summary>The frame loop, around each frame: who drives the frames may have a context of his own, to which awaits would go.</summary>
    internal static SynchronizationContext? Take()
    {
        var before = SynchronizationContext.Current;
        if (before != Home)
            SynchronizationContext.SetSynchronizationContext(Home);
        return before;
    }

    internal static void GiveBack(SynchronizationContext? before)
    {
        if (before != Home)
            SynchronizationContext.SetSynchronizationContext(before);
    }

    /// <summary>The frame loop, with the window events: calls posted since the last frame.</summary>
    internal static void RunPosted()
    {
        // What these calls post themselves waits for the next frame, so a call that posts itself again is no hang.
        for (var left = Posted.Count; left > 0 && Posted.TryDequeue(out var next); left--)
            Guarded(next.Call, next.State);
    }

    static void Guarded(SendOrPostCallback call, object? state)
    {
        try
        {
            call(state);
        }
        catch (OperationCanceledException) { }
        catch (Exception e)
        {
            EngineLog.Exception(e);
        }
    }

    sealed class Context : SynchronizationContext
    {
        public override void Post(SendOrPostCallback d, object? state) => Posted.Enqueue((d, state));

        public override void Send(SendOrPostCallback d, object? state)
        {
            if (IsCurrent)
            {
                d(state);
                return;
            }
            using var done = new ManualResetEventSlim();
            Exception? failure = null;
            Posted.Enqueue(
                (
                    _ =>
                    {
                        try
                        {
                            d(state);
                        }
                        catch (Exception e)
                        {
                            failure = e;
                        }
                        finally
                        {
                            done.Set();
                        }
                    },
                    null
                )
            );
            done.Wait();
            if (failure is not null)
                throw new AggregateException(failure);
        }

        public override SynchronizationContext CreateCopy() => this;
    }
}

/// <summary>An exception that is no fault of the program, such as a refusal: when nobody catches it, the log only mentions it.</summary>
public interface IForeseen
{
    /// <summary>Nobody has caught it: here the player hears of what concerns him.</summary>
    /// <param name="isPressed">It is what he has pressed for that came to nothing.</param>
    void Tell(bool isPressed);
}
