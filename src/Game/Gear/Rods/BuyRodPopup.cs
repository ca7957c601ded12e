using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Player;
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
            ShopHelper.ClaimsItself(item.AutoClaim, inDuel: false)
        );
        if (Status != Status.Destroyed)
            Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="BuyRodPopupState"/>
public sealed class BuyRodPopupView : TkMainView<BuyRodPopupModel>
{
    public required Label title;
    public required PhraselText subtitle;
    public required RodCardElement rodCardElement;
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
            var popup = ui.PopupWindow(Centre(1200, 820), closesOutside: true);
            var buy = popup.Button(Spot(1, 0, 380, 96).Inset(0, 0, 220, 30), Skin.Green);

            return new()
            {
                closeButton = popup.Close,
                title = popup.Title,
                subtitle = popup.Phrase(Top(44).Inset(60, 100, 60, 0), Skin.Text.Label.Sized(30)),
                rodCardElement = popup.Put(RodCards.Normal, Spot(0, 1, 260, 310).Inset(84, 190, 0, 0)),
                rodProperties = popup.List(Fill.Inset(430, 160, 40, 150), Flow.Down(10, new(0, 6, 0, 6))),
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
        title.Text = Phrasel.GetPhrasel(rod.TranslationId);
        subtitle.Setup(
            rod.ContentItem is PredefinedRodContentModel ? "weDrawnTheBestProperties" : "weDrawnBestProperties"
        );
        buyButtonVisibleStateSwitch.Show(newModel.ShopItem is not null);
        rodCardElement.Setup(rod);
        rodCardElement.EnableRodName(true);
        rodProperties.Setup(
            new RodPropertiesAdapter(RodProperties.PlainRow, RodPropertiesAdapter.GetProperties(rod, canUpgrade: false))
        );
    }
}
