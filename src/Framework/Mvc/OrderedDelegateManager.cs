namespace Tarnhook.Framework.Mvc;

/// <summary>Brings invocations made on other threads to the main thread, in their order.</summary>
public static class OrderedDelegateManager
{
    readonly record struct InvokeData(BaseOrderedDelegate OrderedDelegate, object?[] Parameters);

    static readonly Lock lockObj = new();
    static readonly Queue<InvokeData> toInvoke = new();
    static int mainThread;

    public static bool IsMainThread => Environment.CurrentManagedThreadId == mainThread;

    /// <summary>The thread that calls this is the main thread from now on.</summary>
    public static void TakeThread() => mainThread = Environment.CurrentManagedThreadId;

    public static void InvokeOnMainThread(BaseOrderedDelegate orderedDelegate, object?[] parameters)
    {
        if (IsMainThread)
            orderedDelegate.InvokeImmediate(parameters);
        else
            lock (lockObj)
                toInvoke.Enqueue(new(orderedDelegate, parameters));
    }

    /// <summary>Runs what has come from other threads; once per frame. The listeners run outside the lock.</summary>
    public static void Run()
    {
        while (true)
        {
            InvokeData next;
            lock (lockObj)
                if (!toInvoke.TryDequeue(out next))
                    return;
            next.OrderedDelegate.InvokeImmediate(next.Parameters);
        }
    }
}
