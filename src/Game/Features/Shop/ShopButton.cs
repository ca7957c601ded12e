using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Shop;

/// <summary>The way into the shop.</summary>
[MainScreenElement(ElementType.ShopButton, Lock = LockFeatureType.SHOP)]
sealed class ShopButton() : RoundButtonFacade<ShopButtonController>("shop");

/// <inheritdoc cref="ShopButton"/>
sealed class ShopButtonController : RoundButtonController
{
    protected override void Fill(RoundButtonViewModel viewModel)
    {
        var shop = Context.Game.ShopManager;
        viewModel.Text = Phrasel.GetPhrasel("shop.title");
        viewModel.Notification = shop.NewItemsModel;
        viewModel.IsFree = shop.CheckIfFreeItemAvailable();
        viewModel.FreeLabelPlacement = FreeLabelPlacement.MAINSCREEN_SHOP_ICON;
    }

    protected override void OnClicked() => Context.Game.ShopManager.OpenShop(ShopEnterModel.FromMainscreenButton());
}
