namespace Tarnhook.Jobs;

/// <summary>Counts what is still to come, on any thread.</summary>
/// <param name="onZeroCallback">Called once, on the thread that counts down to zero.</param>
public sealed class AtomicCounter(int initialCount, Action? onZeroCallback = null)
{
    int count =
        initialCount >= 0
            ? initialCount
            : throw new ArgumentOutOfRangeException(nameof(initialCount), "Initial count cannot be negative");
    int hasExecuted;

    public void Increment() => Interlocked.Increment(ref count);

    /// <exception cref="InvalidOperationException">There was nothing left to count.</exception>
    public void Decrement()
    {
        int left = Interlocked.Decrement(ref count);
        if (left < 0)
            throw new InvalidOperationException("Counter has been decremented below zero.");
        if (left == 0 && Interlocked.Exchange(ref hasExecuted, 1) == 0)
            onZeroCallback?.Invoke();
    }

    public int GetCurrentCount()
    {
        int now = count;
        Interlocked.MemoryBarrier();
        return now;
    }
}
