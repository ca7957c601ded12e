using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Shop;

/// <summary>The tab of a heading in the shop.</summary>
public sealed class ShopTabButtonModel(ShopTabModel tab, UpdatableModel<string> selected)
    : TabButtonModel<string>(tab.Id, selected, Phrasel.GetPhrasel(tab.TranslationId))
{
    public bool HasFreeOffer => tab.HasFreeOffer;
}

/// <summary>A tab that says when something below it costs nothing.</summary>
public sealed class ShopButtonWithFreeLabel : NotificationTabButtonElement<ShopTabButtonModel>
{
    public required FreeLabelCanvasElement freeLabel;

    public static readonly Template<ShopButtonWithFreeLabel> Tab = new(
        "shop/tab",
        ui =>
        {
            ui.Place(Centre(190, 66));
            var button = ui.Tab(Fill);
            return new()
            {
                button = button,
                text = button.Node.Below<Label>(),
                freeLabel = ui.Put(FreeLabelCanvasElement.Element, Spot(1, 1, 84, 34).Inset(0, -16, -4, 0)),
            };
        }
    );

    protected override void OnModelChanged(ShopTabButtonModel? oldModel, ShopTabButtonModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        freeLabel.ForceSetupWithBool(newModel.HasFreeOffer, FreeLabelPlacement.SHOP_TAB_BUTTONS);
    }
}
