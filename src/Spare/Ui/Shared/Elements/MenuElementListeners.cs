namespace Tarnhook.Ui.Shared;

/// <summary>A press on a button shows the hint of another part, beside that part.</summary>
public sealed class ButtonHintBubbleInvoker(TkButton button, HintBubbleElement bubble) : Component
{
    protected override void WhenStarted() => button.OnClick.AddListener(bubble.Toggle);
}
