namespace Tarnhook.Ui.Shared;

/// <summary>Shows a tooltip that its layout describes.</summary>
public sealed class ShowTooltipComponent(TooltipModel model) : Component
{
    public void SetTooltipText(string text) => model.Text = text;

    public void SetTooltipObject(INode? content) => model.ContentObject = content;

    public void ShowTooltip()
    {
        if (CanvasWindow.GetActiveOverlay() is { } overlay)
            overlay.ShowTooltip(model, true);
        else
            Log.Error("[TooltipComponent]Cannot show tooltip because there is no access to overlay layer controller");
    }
}
