using Tarnhook.Content;
using Tarnhook.Features.Guests;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.LittleShops;

public sealed class StandaloneShopMainModel(StandaloneShopModel shop) : UpdatableModel
{
    public UpdatableModel<StandaloneShopModel> SelectedShop { get; } = new(shop);
    public bool HasProgressBar => SelectedShop.Value.ProgressBarModel is not null;
}

public sealed class StandaloneShopMainViewModel : UpdatableModel
{
    public StandaloneShopModel? Shop { get; set; }
    public bool HasOthers { get; set; }
}

/// <summary>A small shop that is there for a while; several can be there at once.</summary>
public sealed class StandaloneShopState
    : BaseWindowState<
        StandaloneShopState,
        StandaloneShopMainController,
        StandaloneShopMainView,
        StandaloneShopMainModel,
        StandaloneShopMainViewModel,
        TarnhookContext
    >
{
    public void ForceSelectShop(StandaloneShopModel? shop) => Controller.ForceSelectShop(shop);
}

/// <inheritdoc cref="StandaloneShopState"/>
public sealed class StandaloneShopMainView : TkMainUpdatableView<StandaloneShopMainViewModel>
{
    /// <summary>Behind the deck lies the water of the shop.</summary>
    public required GroundFace ground;
    public required Label title;
    public required CurrencyPanelView currencyPanel;
    public required PickerView pickerView;
    public required TimerTextCanvas timer;
    public required StandaloneShopProgressBarView progressBarView;
    public required ViewContainer offersContainer;
    public required CanvasGroup prices;

    [States("on", "off")]
    public required TarnhookStateSwitch progressBarVisibleStateSwitch;

    [States("on", "off")]
    public required TarnhookStateSwitch hasOthersStateSwitch;

    [Window(typeof(StandaloneShopState))]
    public static readonly Template<StandaloneShopMainView> Window = new(
        "little-shop/window",
        ui =>
        {
            // On the deck of the barge, whose trader shows what he has.
            var frame = ui.GuestWindow();
            frame.Ground.Line = .42f;
            var keeper = frame.Room.Picture(Spot(0, 0, 590, 561).Inset(-96, 0, 0, -34), "ui/captain");
            keeper.CatchesPointer = false;
            keeper.LooksAhead();
            var list = frame.Room.CentredList(Fill.Inset(410, 150, 0, 0), 12);
            var bar = frame.Room.Put(StandaloneShopProgressBarView.Element, Spot(1, 1, 1060, 118).Inset(0, 10, 0, 0));
            var stays = frame.Room.Child(Spot(0, 1, 440, 84).Inset(0, 26, 0, 0), "Stays");
            stays.Phrase(Left(210), Skin.Text.Label.ToRight.In(Skin.Cream).Edged(), "littleShop.stays");
            frame.Ground.Awning(Skin.Blue with { Light = Skin.Blue.Body });
            var picker = frame.Room.Put(PickerView.Element, Spot(0, 1, 440, 84).Inset(0, 26, 0, 0));
            return new()
            {
                closeButton = frame.Close,
                ground = frame.Ground,
                title = frame.Title,
                currencyPanel = frame.Money,
                pickerView = picker,
                timer = stays.Put(Countdowns.Edged, Right(214)),
                progressBarView = bar,
                offersContainer = list,
                prices = list.Node.Add(new CanvasGroup()),
                progressBarVisibleStateSwitch = ui.Switch("on", "off").Show(bar, "on"),
                hasOthersStateSwitch = ui.Child(Fill, "Others")
                    .Switch("on", "off")
                    .Show(picker, "on")
                    .Show(stays, "off"),
            };
        }
    )
    {
        Open = Examples.Window<StandaloneShopState, StandaloneShopMainModel>(_ => new(ShopExamples.Shop())),
    };

    public override void OnModelUpdated()
    {
        if (Model.Shop is not { } shop)
            return;
        title.Text = Phrasel.GetPhrasel(shop.Style.TranslationId);
        ground.Show(shop.Style.Background);
        timer.Setup(shop.Status.TimeToRefresh!);
        progressBarVisibleStateSwitch.Show(shop.ProgressBarModel is not null);
        hasOthersStateSwitch.Show(Model.HasOthers);
    }
}

/// <inheritdoc cref="StandaloneShopState"/>
public sealed class StandaloneShopMainController
    : BaseMainController<StandaloneShopMainView, StandaloneShopMainModel, StandaloneShopMainViewModel, TarnhookContext>
{
    readonly CurrencyPanelController currencyPanelController = new();
    readonly StandaloneShopProgressBarController progressBarController = new();
    readonly StandaloneShopPickerController pickerController = new();
    readonly CancellationTokenSource closed = new();

    /// <summary>The best first.</summary>
    List<StandaloneShopModel> shopModels = [];
    List<StandaloneShopOfferModel> offers = [];
    StandaloneShopModel? shown;

    /// <summary>From the press until the bar has run: no other price counts, and they show it.</summary>
    bool IsBuying
    {
        get;
        set => View.prices.Interactable = !(field = value);
    }

    StandaloneShopManager Shops => Context.Game.StandaloneShopManager;
    StandaloneShopModel Selected => Model.SelectedShop.Value;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupShopModels();
    }

    void SetupShopModels()
    {
        shopModels = [.. Shops.AvailableStandaloneShops.ActiveShops.OrderByDescending(each => each.Priority)];
        if (shopModels.Count > 1)
            SetupChild(
                pickerController,
                View.pickerView,
                new PickerModel<StandaloneShopModel>(shopModels, Model.SelectedShop)
            );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        // What costs money is there as soon as the store tells its price.
        LifeTimeDispatcher.RegisterEvent(Context.Game.PaymentManager.ProductsChanged, ShowOffers);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.SelectedShop, OnSelectedShopChanged);
        ModelObserver.Observe(Shops.AvailableStandaloneShops, OnShopsUpdated);
    }

    protected override void OnReleaseState()
    {
        closed.Cancel();
        shown?.Unregister(ShowOffers);
        base.OnReleaseState();
    }

    public void ForceSelectShop(StandaloneShopModel? shop)
    {
        if (shop is not null)
            Model.SelectedShop.Value = shop;
    }

    void OnSelectedShopChanged(StandaloneShopModel shop)
    {
        if (shop.GetAmountNotification() > 0)
            Shops.MarkOffersAsSeen(shop);
        (ViewModel.Shop, ViewModel.HasOthers) = (shop, shopModels.Count > 1);
        ViewModel.NotifyChanged();
        var wallet = Context.Game.PlayerManager.Player.Resources;
        SetupChild(
            currencyPanelController,
            View.currencyPanel,
            new CurrencyPanelModel(
                shop.TopBarResources.Select(wallet.GetOrCreateResource),
                // They share the button of the window, which closes already.
                static () => { }
            )
        );
        if (shop.ProgressBarModel is { } bar)
            SetupChild(progressBarController, View.progressBarView, bar);
        shown?.Unregister(ShowOffers);
        shown = shop;
        shop.Register(ShowOffers);
        ShowOffers();
        View.offersContainer.GoToInitialPosition();
    }

    /// <summary>What can be had comes first. The cards see to their own changes.</summary>
    void ShowOffers()
    {
        var now = Selected
            .Offers.Where(each => each.HasPrice && each.Status.Status != FeatureStatus.Finished)
            .OrderByDescending(each => each.CanBeBought)
            .ThenByDescending(each => each.Priority)
            .ToList();
        if (now.SequenceEqual(offers))
            return;
        offers = now;
        View.offersContainer.Setup(
            new TkUniformListAdapter<
                StandaloneShopOfferController,
                StandaloneShopOfferView,
                StandaloneShopOfferModel,
                StandaloneShopOfferViewModel,
                TarnhookContext
            >(this, StandaloneShopOfferView.Card, offers).WithControllerGenerator(() =>
                new() { BuyOfferClicked = OnBuyOfferClicked }
            )
        );
    }

    /// <summary>A shop that has left is not shown any longer; with the last one the window goes, too.</summary>
    void OnShopsUpdated()
    {
        if (IsBuying || shopModels.TrueForAll(each => each.IsActive))
            return;
        SetupShopModels();
        if (shopModels.Count == 0)
        {
            Context.GoBackToPreviousState();
            return;
        }
        ForceSelectShop(shopModels[0]);
        // Also when it is the one that was open: there may be nothing left to choose from.
        ViewModel.HasOthers = shopModels.Count > 1;
        ViewModel.NotifyChanged();
    }

    /// <summary>The bar stands still until it runs through what the purchase has brought.</summary>
    void OnBuyOfferClicked(StandaloneShopOfferModel offer)
    {
        if (IsBuying)
            return;
        IsBuying = true;
        if (Selected.ProgressBarModel is { } bar)
        {
            progressBarController.Lock();
            View.progressBarView.animation.InitBeforeAnimation(
                bar,
                new(bar.Points, bar.GroupIndex, bar.ThresholdIndex, offer.PointsForPurchase)
            );
        }
        if (offer.InAppPrice is { UseAltInGamePrice: false } money)
            Shops.PurchaseStandaloneShopItemInStore(offer, money, OnBuyCompleted, OnBuyFailed);
        else if (offer.InAppPrice is not null)
            Shops.PurchaseStandaloneShopItemForAltPrice(offer, OnBuyCompleted, OnBuyFailed);
        else
            Shops.PurchaseStandaloneShopItem(offer, OnBuyCompleted, OnBuyFailed);
    }

    void OnBuyFailed()
    {
        if (closed.IsCancellationRequested)
            return;
        IsBuying = false;
        progressBarController.Unlock();
        // The shop may have left meanwhile.
        OnShopsUpdated();
    }

    void OnBuyCompleted() => MainThread.Forget(OnBuyCompletedAsync());

    async Task OnBuyCompletedAsync()
    {
        try
        {
            await Shops.ClaimRewards();
            if (!closed.IsCancellationRequested && Model.HasProgressBar)
                await View.ControlAccess.BlockWhile(() => View.progressBarView.animation.Run(closed.Token));
            if (!closed.IsCancellationRequested)
                progressBarController.Unlock();
            // Whoever was led elsewhere takes them along.
            await Shops.ClaimThresholdsRewards();
        }
        finally
        {
            OnBuyFailed();
        }
    }
}

/// <summary>The small shops that are there now.</summary>
public sealed class StandaloneShopPickerController : BasePickerController<StandaloneShopModel>
{
    protected override PickerElementModel Describe(
        StandaloneShopModel model,
        UpdatableModel<StandaloneShopModel> selected
    ) =>
        new(
            new TabButtonModel<StandaloneShopModel>(
                model,
                selected,
                Phrasel.GetPhrasel(model.Style.TranslationId)
            ).WithNotification(new AmountNotificationCounter(model)),
            model.Style.SmallIcon.ToDefaultEntry(),
            new(model.Status.TimeToRefresh?.TimeToEnd ?? 0)
        );
}

/// <summary>For pictures.</summary>
static class ShopExamples
{
    const int HalfADay = 43_200;

    public static StandaloneShopModel Shop()
    {
        var content = LiveContent.GetStandaloneShop("barge")!;
        var shop = new StandaloneShopModel(content, static () => { });
        var told = new StandaloneShop
        {
            shopId = content.Id,
            status = FeatureCommons.Status.ACTIVE,
            timeToRefresh = HalfADay,
            thresholdRewardProgress = new()
            {
                groupIndex = 0,
                thresholdIndex = 1,
                points = 9,
            },
        };
        foreach (var offer in content.Offers.Keys)
            told.offers.Add(
                new()
                {
                    offerId = offer,
                    status = FeatureCommons.Status.ACTIVE,
                    timeToRefresh = HalfADay,
                    seen = true,
                    purchaseCount = told.offers.Count == 1 ? 1 : 0,
                }
            );
        shop.Update(told);
        return shop;
    }
}
