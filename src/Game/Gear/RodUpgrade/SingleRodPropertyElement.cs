using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear;

/// <summary>What is lost with a rod: one thing that it is good at.</summary>
public sealed class SingleRodPropertyElement : BaseElement<RodPropertyModel>
{
    public required LoadableImage icon;
    public required Label perkValue;
    public required TkButton tooltipButton;

    protected override void OnModelChanged(RodPropertyModel? oldModel, RodPropertyModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.WhiteIcon?.ToDefaultEntry());
        perkValue.Text = newModel.ValueText;
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(tooltipButton.OnClick, ShowTooltip);
    }

    void ShowTooltip() =>
        ControlAccess?.Overlay?.ShowTooltip(
            TooltipModel.CreateWithText(tooltipButton, Model.Translation, false, TooltipPosition.AboveMiddle),
            true
        );
}
