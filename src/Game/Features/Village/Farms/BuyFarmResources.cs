using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Village;

/// <summary>Sells some hours of a farm's work.</summary>
public sealed class BuyFarmResourcesState
    : BaseWindowState<
        BuyFarmResourcesState,
        BuyFarmResourcesController,
        BuyFarmResourcesView,
        BuyFarmResourcesModel,
        VillageContext
    >;

/// <inheritdoc cref="BuyFarmResourcesState"/>
public sealed class BuyFarmResourcesController
    : BaseMainController<BuyFarmResourcesView, BuyFarmResourcesModel, VillageContext>
{
    readonly PriceController priceController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(priceController, View.price, Model.Price);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, () => View.Show(Model));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.LessClicked, () => Model.Decrement());
        Dispatcher.RegisterEvent(View.MoreClicked, () => Model.Increment());
        Dispatcher.RegisterEvent(View.BuyClicked, Buy);
    }

    /// <summary>One tap buys once: the button waits for the answer.</summary>
    async Task Buy()
    {
        if (!UserCommandCheckerHelper.GetPriceCommandChecker(Model.Price, Context).Check())
            return;
        View.buyButton.Interactable = false;
        try
        {
            await Context.Game.FarmManager.BuyFarmResources(Model.Farm, Model.NumberOfTimeUnits);
            if (!View.IsDestroyed)
                await View.animation.Run(
                    Model.Farm.ProducedResourceType.Id,
                    1,
                    View.resourceImage.Component!,
                    View.Node.Lifetime
                );
        }
        finally
        {
            if (!View.IsDestroyed)
                View.buyButton.Interactable = true;
        }
    }
}

/// <inheritdoc cref="BuyFarmResourcesState"/>
public sealed class BuyFarmResourcesView : TkMainView<BuyFarmResourcesModel>
{
    public required PriceView price;
    public required Label resourceAmount;
    public required LoadableImage resourceImage;
    public required Label numberOfTimeUnits;
    public required TkButton buyButton;
    public required TkButton lessButton;
    public required TkButton moreButton;
    public required ResourceParticleAnimation animation;

    public OrderedDelegate BuyClicked { get; } = new();
    public OrderedDelegate LessClicked { get; } = new();
    public OrderedDelegate MoreClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(buyButton.OnClick, BuyClicked.Invoke);
        Listen(lessButton.OnClick, LessClicked.Invoke);
        Listen(moreButton.OnClick, MoreClicked.Invoke);
    }

    protected override void OnModelChanged(BuyFarmResourcesModel? oldModel, BuyFarmResourcesModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        resourceImage.Setup(newModel.ResourceIcon);
    }

    public void Show(BuyFarmResourcesModel model)
    {
        resourceAmount.Text = "+" + model.ResourceAmount.ToString("N0", CultureInfo.CurrentCulture);
        int minutes = model.NumberOfTimeUnits * LiveContent.VillageSettings.ProductionTimeUnitInMinutes;
        numberOfTimeUnits.Text =
            minutes % 60 == 0
                ? $"{minutes / 60} {Phrasel.GetPhrasel("hour.symbol")}"
                : Timer.RemainingTimeToString(minutes * Timer.MINUTE, includeSeconds: false);
    }

    [Window(typeof(BuyFarmResourcesState), Size = WindowSize.POPUP)]
    public static readonly Template<BuyFarmResourcesView> Window = new(
        "village/buy-resources",
        ui =>
        {
            var popup = ui.PopupWindow(
                Centre(860, 640),
                "buy_farm_resources_title",
                head: Ground.Wood,
                thing: "timber"
            );
            var buy = popup.FootButton(Skin.Green);
            return new()
            {
                closeButton = popup.Close,
                resourceImage = popup.Image(Top(180).Wide(180).Up(-140)),
                resourceAmount = popup.Text(Top(64).Up(-322), Skin.Text.Heading),
                numberOfTimeUnits = popup.Text(Top(70).Wide(180).Up(-402), Skin.Text.Value.Sized(44)),
                lessButton = popup.RoundButton(Top(76).Wide(76).Up(-398).Along(-150), "minus"),
                moreButton = popup.RoundButton(Top(76).Wide(76).Up(-398).Along(150), "plus"),
                buyButton = buy,
                price = buy.Put(Prices.OnButton, Fill),
                animation = Describe(popup).ResourceFlights(),
            };

            static INode Describe(PopupPanel popup)
            {
                popup.Phrase(Top(60).Inset(60, 70, 60, 0), Skin.Text.Body, "buy_farm_resources_description");
                return popup;
            }
        }
    )
    {
        Open = Examples.Window<BuyFarmResourcesState, BuyFarmResourcesModel>(game =>
            new(game.FarmManager.FarmModels.First())
        ),
    };
}
