namespace Tarnhook.Framework.Mvc;

/// <summary>Counts down and fires once when it reaches zero.</summary>
public sealed class Counter(int count)
{
    public event Action? counterCompletedEvent;

    public int CurrentCount { get; private set; } = count;
    public bool HasFinished => CurrentCount < 1;

    public void Count()
    {
        CurrentCount--;
        if (!HasFinished)
            return;
        var completed = counterCompletedEvent;
        counterCompletedEvent = null;
        completed?.Invoke();
    }

    /// <summary>Starts anew without listeners.</summary>
    public void Clear(int count = 0)
    {
        counterCompletedEvent = null;
        CurrentCount = count;
    }
}
