using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Shop;

/// <summary>What the player needs more of.</summary>
public sealed class ResourceShopModel(ResourceType type) : UpdatableModel
{
    public ResourceType Type => type;
}

/// <summary>A small window with all that brings more of one currency.</summary>
public sealed class SingleShopCategoryState
    : BaseWindowState<
        SingleShopCategoryState,
        SingleShopCategoryController,
        SingleShopCategoryWindow,
        ResourceShopModel,
        TarnhookContext
    >;

/// <inheritdoc cref="SingleShopCategoryState"/>
public sealed class SingleShopCategoryController
    : BaseMainController<SingleShopCategoryWindow, ResourceShopModel, TarnhookContext>
{
    readonly SingleShopCategoryPanelController panelController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        var (title, description) = Model.Type.Id switch
        {
            ResourceTypes.SOFT_CURRENCY => ("resource_shop_sc_title", "resource_shop_sc_description"),
            ResourceTypes.HARD_CURRENCY => ("resource_shop_hc_title", "resource_shop_hc_description"),
            var id => (
                LiveContent.GetResourcePackElement(id)?.TranslationId ?? "event_currency_default_popup_title",
                LiveContent.GetEventCurrency(id)?.DescriptionTranslationId ?? "event_currency_default_popup_desc"
            ),
        };
        View.title.Setup(title);
        View.description.Setup(description);
        SetupChild(panelController, View.panel, Model);
    }
}

/// <inheritdoc cref="SingleShopCategoryState"/>
public sealed class SingleShopCategoryWindow : TkMainView<ResourceShopModel>
{
    public required PhraselText title;
    public required PhraselText description;
    public required SingleShopCategoryPanel panel;

    [Window(typeof(SingleShopCategoryState), Size = WindowSize.POPUP)]
    public static readonly Template<SingleShopCategoryWindow> Window = new(
        "shop/currency",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(880, 720), head: Ground.Wood, thing: "shop");
            return new()
            {
                closeButton = popup.Close,
                title = popup.Title.Node.Add(new PhraselText()),
                description = popup.Phrase(Top(130).Inset(50, 70, 50, 0), Skin.Text.Body),
                panel = ui.Put(SingleShopCategoryPanel.Panel, Fill),
            };
        }
    )
    {
        Open = Examples.In(game => game.ShopManager.OpenResourcePopup(ResourceTypes.SOFT_CURRENCY)),
    };
}
