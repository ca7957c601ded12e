namespace Tarnhook.Features.Tutorials;

/// <summary>Shows nothing, but counts as a place where the hint can be seen.</summary>
public sealed class EmptyArrowView : BaseArrowView
{
    protected override void SetEnabled(bool isEnabled) { }
}
