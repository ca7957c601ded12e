using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Shop;

public sealed record ShopItemPopupModel(IShopItem Item, bool InDuel = false) : IModel;

/// <summary>One thing of the shop in the player's hand, wherever he is when he lacks it.</summary>
public sealed class ShopItemPopupState
    : BaseWindowState<ShopItemPopupState, ShopItemPopupController, ShopItemPopup, ShopItemPopupModel, TarnhookContext>;

/// <inheritdoc cref="ShopItemPopupState"/>
public sealed class ShopItemPopupController : BaseMainController<ShopItemPopup, ShopItemPopupModel, TarnhookContext>
{
    protected override void SetupControllers()
    {
        base.SetupControllers();
        View.preview.Node.Active = true;
        SetupChild(
            new ShopElementPreviewController { Closed = Leave, InDuel = Model.InDuel },
            View.preview,
            Model.Item
        );
    }

    /// <summary>The card hears its own close button, and leaves: twice would close the window below as well.</summary>
    protected override void CreateDispatcher() { }

    void Leave()
    {
        if (Status != Status.Destroyed)
            Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="ShopItemPopupState"/>
public sealed class ShopItemPopup : TkMainView<ShopItemPopupModel>
{
    public required ShopElementPreviewView preview;

    [Window(typeof(ShopItemPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<ShopItemPopup> Window = new(
        "shop/item",
        ui =>
        {
            ui.Place(Fill);
            var preview = ui.Stage().Put(ShopElementPreviewView.Hand, Fill);
            return new() { closeButton = preview.close, preview = preview };
        }
    )
    {
        Open = Examples.Window<ShopItemPopupState, ShopItemPopupModel>(game =>
            new(
                game.ShopCategoriesManager.ShopCategories.SelectMany(each => each.ShopItems)
                    .First(each => each.Id == "purses")
            )
        ),
    };
}
