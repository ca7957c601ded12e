namespace Tarnhook.Framework.Common;

/// <summary>Counts who needs something, and tells when the first comes and the last goes.</summary>
public sealed class ReferenceCounter
{
    public event Action? onIncreasedFromZero;
    public event Action? onZeroReached;

    public int Count { get; private set; }

    public void Increase()
    {
        if (Count++ == 0)
            SignalIncreasedFromZero();
    }

    public void Decrease()
    {
        if (Count-- == 1)
            SignalZeroReached();
    }

    public void SignalIncreasedFromZero() => onIncreasedFromZero?.Invoke();

    public void SignalZeroReached() => onZeroReached?.Invoke();
}
