namespace Tarnhook.Ui.Tweens;

/// <summary>Counts pending jobs down, and calls when the last one has reported back.</summary>
public sealed class Semaphore(int count)
{
    Action? onRelease;

    public int Count { get; private set; } = count;
    public bool IsReleased => Count == 0;

    public void Increament(int count) => Count += count;

    public void Decreament()
    {
        if (Count < 1)
            return;
        if (--Count == 0)
            onRelease?.Invoke();
    }

    public void OnRelease(Action? onRelease) => this.onRelease = onRelease;

    public void OnRelease(bool runImmediatelyIfReleased, Action? onRelease)
    {
        this.onRelease = onRelease;
        if (runImmediatelyIfReleased && IsReleased)
            onRelease?.Invoke();
    }
}
