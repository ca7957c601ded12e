using Tarnhook.Engine;

namespace Tarnhook.Framework.Mvc;

/// <summary>Tells one listener when its node has another size, comes or goes.</summary>
public class RectTransformSizeChangedSource : Component
{
    Action? listener;

    public void SetListener(Action? listener) => this.listener = listener;

    protected override void WhenEnabled() => listener?.Invoke();

    protected override void WhenDisabled() => listener?.Invoke();

    protected override void WhenResized() => listener?.Invoke();
}
