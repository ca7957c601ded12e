using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <param name="Rod">The one that is in the pack.</param>
/// <param name="ShopItem">Sells it; none where it is only shown.</param>
public sealed record BuyRodPopupModel(RodModel Rod, IShopItem? ShopItem = null) : IModel;

/// <summary>A pack that holds one certain rod shows that rod, and its price where it can be bought.</summary>
public sealed class BuyRodPopupState
    : BaseWindowState<BuyRodPopupState, BuyRodPopupController, BuyRodPopupView, BuyRodPopupModel, TarnhookContext>;

/// <inheritdoc cref="BuyRodPopupState"/>
public sealed class BuyRodPopupController : BaseMainController<BuyRodPopupView, BuyRodPopupModel, TarnhookContext>
{
    readonly PriceController priceController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (Model.ShopItem?.DefaultPrice is { } price)
            SetupChild(priceController, View.price, new PriceModel(price));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        View.buyButton.OnClickDo(Buy);
    }

    async Task Buy()
    {
        var game = Context.Game;
        if (
            Model.ShopItem is not { } item
            || await game.ShopManager.Buy(item, PurchaseSourceType.SHOP_DIRECT) is not { } reward
        )
            return;
        await game.ClaimableRewardManager.ClaimRewardAsync(
            reward,
            item.AutoClaim == AutoClaimEnumProto.SKIP_CLAIM_EVERYWHERE
        );
        Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="BuyRodPopupState"/>
public sealed class BuyRodPopupView : TkMainView<BuyRodPopupModel>
{
    public required PhraselText subtitle;
    public required RodOnShow rod;
    public required RodValues values;
    public required ViewContainer rodProperties;
    public required TkButton buyButton;
    public required PriceView price;

    [States("on", "off")]
    public required TarnhookStateSwitch buyButtonVisibleStateSwitch;

    [Window(typeof(BuyRodPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<BuyRodPopupView> Window = new(
        "gear/buy-rod",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1100, 960), closesOutside: true, face: Ground.Wood);
            var sheet = popup.Panel(Fill.Inset(50, 366, 50, 70), Skin.Sheet);
            var buy = popup.FootButton(Skin.Green);

            return new()
            {
                closeButton = popup.Close,
                rod = RodOnShow.Build(popup),
                values = RodValues.Build(sheet),
                subtitle = sheet.Phrase(
                    Spot(0, 1, 340, 130).Inset(34, 326, 0, 0),
                    Skin.Text.OnPaper.Sized(28).In(Skin.Pencil)
                ),
                rodProperties = sheet.List(Right(580).Inset(0, 22, 24, 44), Flow.Down(2, new(0, 6, 0, 6))),
                buyButton = buy,
                price = buy.Put(Prices.OnButton, Fill.Inset(20, 0, 20, 0)),
                buyButtonVisibleStateSwitch = ui.Switch("on", "off").Show(buy, "on"),
            };
        }
    )
    {
        Open = Examples.Window<BuyRodPopupState, BuyRodPopupModel>(game =>
            new(
                game.PlayerManager.Player.Backpack.Rods.First(),
                game.ShopTabsManager.ShopTabs.SelectMany(tab => tab.ShopCategories)
                    .SelectMany(category => category.ShopItems)
                    .FirstOrDefault(item => item.DefaultPrice is not null)
            )
        ),
    };

    protected override void OnModelChanged(BuyRodPopupModel? oldModel, BuyRodPopupModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var rod = newModel.Rod;
        subtitle.Setup(
            rod.ContentItem is PredefinedRodContentModel ? "weDrawnTheBestProperties" : "weDrawnBestProperties"
        );
        buyButtonVisibleStateSwitch.Show(newModel.ShopItem is not null);
        this.rod.Show(rod);
        values.Show(rod);
        rodProperties.Setup(
            new RodPropertiesAdapter(
                LiveContent.NewRodsWindowSettings.NewRodWindowEnabled ? StrengthElement.Row : StrengthElement.PlainRow,
                RodPropertiesAdapter.GetProperties(rod, canUpgrade: false)
            )
        );
    }
}
