namespace Tarnhook.Engine;

/// <summary>
/// What frames leave in memory, cleared away between two of them. The system would do it in the middle of one, which then
/// takes two or three milliseconds longer.
/// </summary>
sealed class Leavings
{
    /// <summary>Seconds that must be left until the next frame.</summary>
    const double Room = .006;

    /// <summary>Less than the system lets pass where it knows nothing of the processor's caches.</summary>
    const long Many = 3 << 19;
    int times;
    long before;

    /// <param name="left">Seconds in which nothing is to be done.</param>
    public void Clear(double left)
    {
        long now = GC.GetTotalAllocatedBytes();
        if (GC.CollectionCount(0) is var count && count != times)
            (times, before) = (count, now);
        else if (left > Room && now - before > Many)
            GC.Collect(0, GCCollectionMode.Forced, blocking: true);
    }
}
