using Tarnhook.Fishing.Fisheries;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear;

/// <summary>The gear window with its parts.</summary>
public sealed class GearMainView : BaseMainView<GearStateModel>
{
    public required TkButton closeButton;
    public required ViewContainer tabsContainer;
    public required FisheryListView picker;
    public required RodPanelView rodPanelView;
    public required CurrencyPanelView currencyPanelView;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(closeButton.OnClick, CloseButtonClicked.Invoke);
    }
}
