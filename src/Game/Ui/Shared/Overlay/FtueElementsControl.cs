namespace Tarnhook.Ui.Shared;

/// <summary>The tooltip of the tutorial. It blocks by itself, whatever else blocks the window.</summary>
public sealed class FtueElementsControl : Component
{
    public required TooltipControl tooltipControl;
    public required IOverlayElement blockerElement;

    public void ShowTooltip(ITooltipModel tooltipModel)
    {
        blockerElement.Show(false);
        tooltipControl.Setup((TooltipModel)tooltipModel).ShowTooltip(true);
    }

    public void HideTooltip()
    {
        blockerElement.Hide(false);
        tooltipControl.HideTooltip(true);
    }

    protected override void WhenCreated() => blockerElement.Hide(true);
}
