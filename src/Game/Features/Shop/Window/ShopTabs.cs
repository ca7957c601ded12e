using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Shop;

/// <summary>A heading of the shop, and where it begins in the list.</summary>
public sealed record ShopListPart(ShopTabModel Tab, int Position)
    : ListPart(Tab.Id, Phrasel.GetPhrasel(Tab.TranslationId), Position);

/// <summary>The tab of a heading in the shop.</summary>
public sealed class ShopTabButtonModel(ShopListPart part, UpdatableModel<string> selected)
    : TabButtonModel<string>(part.Id, selected, part.Text)
{
    public bool HasFreeOffer => part.Tab.HasFreeOffer;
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

    /// <summary>For the tabs above the list.</summary>
    public static Adapter Row(IEnumerable<ListPart> parts, UpdatableModel<string> selected) =>
        new TkUniformListAdapter<ShopTabButtonModel>(
            Tab,
            parts.OfType<ShopListPart>().Select(part => new ShopTabButtonModel(part, selected))
        );

    protected override void OnModelChanged(ShopTabButtonModel? oldModel, ShopTabButtonModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        freeLabel.ForceSetupWithBool(newModel.HasFreeOffer, FreeLabelPlacement.SHOP_TAB_BUTTONS);
    }
}
