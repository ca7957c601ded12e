namespace Tarnhook.Ui.Toolkit;

/// <summary>Tells in each frame in which a finger or the mouse is held down anywhere.</summary>
public sealed class TkTapDetector : Component
{
    public event Action? OnTap;

    /// <summary>Not in the one in which a finger is lifted.</summary>
    protected override void EachFrame()
    {
        if (Pointer.Held && !Pointer.Touches.Any(touch => touch.Up))
            OnTap?.Invoke();
    }
}
