using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BossHunt;

/// <summary>The pass of a hunt, and what it brings.</summary>
public sealed class BossHuntBossPassWindowState
    : BaseWindowState<
        BossHuntBossPassWindowState,
        BossHuntBossPassWindowController,
        BossHuntBossPassWindowView,
        BossHuntBossPassModel,
        BossHuntBossPassWindowViewModel,
        BossHuntContext
    >;

/// <summary>For the windows of a hunt.</summary>
public sealed class BossHuntContext : TarnhookContext;

/// <inheritdoc cref="BossHuntBossPassWindowState"/>
public sealed class BossHuntBossPassWindowViewModel : IModel
{
    public Adapter? RewardsAdapter { get; init; }
    public PriceModel? PriceModel { get; init; }
    public string TitleText { get; init; } = "";
    public string DescriptionText { get; init; } = "";
    public ILoadEntry? BossPassGraphic { get; init; }
    public TimeModel? EndTime { get; init; }
    public UpdatableModel<bool> IsBought { get; } = new(false);
}

/// <inheritdoc cref="BossHuntBossPassWindowState"/>
public sealed class BossHuntBossPassWindowController
    : BaseMainController<
        BossHuntBossPassWindowView,
        BossHuntBossPassModel,
        BossHuntBossPassWindowViewModel,
        BossHuntContext
    >
{
    readonly PriceController priceController = new();

    protected override BossHuntBossPassWindowViewModel CreateViewModel() =>
        View is null || Model is null
            ? new()
            : new()
            {
                RewardsAdapter = new RewardsAdapter(
                    View.RewardElement,
                    ModelHandlers.PackModelHandlerInstance.Convert(Model.Reward),
                    reward => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess)
                ),
                TitleText = Phrasel.GetPhrasel(Model.TitleId),
                DescriptionText = Phrasel.GetPhrasel(Model.DescriptionId),
                BossPassGraphic = Model.Icon.ToDefaultEntry(),
                EndTime = Model.EndTime,
                PriceModel =
                    Model.InAppPrice is { } store ? PriceModel.Of(store)
                    : PriceToPay?.DefaultPrice is { } price ? new(price)
                    : null,
            };

    /// <summary>None for what is paid with money. Who is short of one currency may have the other.</summary>
    PriceContentModel? PriceToPay =>
        Model.InAppPrice is not { } store ? Model.InGamePrice
        : store.UseAltInGamePrice ? store.AltInGamePrice
        : null;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (ViewModel.PriceModel is { } price)
            SetupChild(priceController, View.PriceView, price);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, () => ViewModel.IsBought.Value = Model.IsBought);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.BuyClicked, Buy);
        Dispatcher.RegisterEvent(Context.Game.BossHuntManager.EventListChanged, LeaveWhenOver);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        LeaveWhenOver();
    }

    /// <summary>Nobody buys the pass of a hunt that has ended.</summary>
    void LeaveWhenOver()
    {
        if (!Model.IsOnSale)
            Context.GoBackToPreviousState();
    }

    void Buy()
    {
        var (game, pass) = (Context.Game, Model);
        if (PriceToPay is { } price)
            game.BossHuntManager.BuyBossPass(pass.Id, price, OnBought);
        else if (pass.InAppPrice is { } money)
            game.BossHuntManager.BuyForMoney(money, pass.Id, PurchasePackTypeEnum.BOSS_PASS, OnBought);

        void OnBought()
        {
            pass.UnlockBossPass();
            game.VipTiersManager.ShowObtainedVipPoints(null);
        }
    }
}

/// <inheritdoc cref="BossHuntBossPassWindowState"/>
public sealed class BossHuntBossPassWindowView : TkMainView<BossHuntBossPassWindowViewModel>
{
    public required ViewContainer rewardsContainer;
    public required TkButton buyButton;

    [States("on", "off")]
    public required TarnhookStateSwitch passAlreadyActiveStateSwitch;
    public required Label titleText;
    public required Label descriptionText;
    public required LoadableImage bossPassGraphic;
    public required PriceView priceView;
    public required TimerTextCanvas timer;

    public ITemplate RewardElement => RewardElements.Bare;
    public PriceView PriceView => priceView;
    public OrderedDelegate BuyClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(buyButton.OnClick, BuyClicked.Invoke);
    }

    protected override void OnModelChanged(
        BossHuntBossPassWindowViewModel? oldModel,
        BossHuntBossPassWindowViewModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        rewardsContainer.Setup(newModel.RewardsAdapter);
        (titleText.Text, descriptionText.Text) = (newModel.TitleText, newModel.DescriptionText);
        bossPassGraphic.Setup(newModel.BossPassGraphic);
        timer.Node.Active = newModel.EndTime is not null;
        if (newModel.EndTime is { } end)
            timer.Setup(end);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.IsBought, isBought => passAlreadyActiveStateSwitch.Show(isBought));
    }

    [Window(typeof(BossHuntBossPassWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<BossHuntBossPassWindowView> Window = new(
        "hunt/pass",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1060, 720), face: Ground.CutWater);
            var buy = popup.FootButton(Skin.Green);
            // Weeds grow behind it.
            var about = popup.Panel(
                Top(200).Inset(350, 0, 50, 0).Up(-130),
                Skin.Small with
                {
                    Radius = 26,
                    Shadow = 0,
                }
            );
            var active = popup.Phrase(Bottom(80).Wide(700).Up(44), Skin.Text.Heading.In(Skin.Sun), "hunt.pass.active");
            return new()
            {
                closeButton = popup.Close,
                bossPassGraphic = popup.Image(Spot(0, 1, 300, 300).Inset(30, 100, 0, 0)),
                titleText = popup.Title,
                descriptionText = about.Text(Fill.Inset(28, 12, 24, 12), Skin.Text.Body.Sized(36).ToLeft),
                rewardsContainer = popup.List(Top(220).Inset(60, 0, 60, 0).Up(-400), Flow.Right(20).InMiddle()),
                buyButton = buy,
                priceView = buy.Put(Prices.OnButton, Fill.Inset(20, 0, 20, 6)),
                timer = popup.Put(Countdowns.Edged, Spot(0, 0, 300, 44).Inset(36, 0, 0, 40)),
                passAlreadyActiveStateSwitch = ui.Switch("on", "off").Show(active, "on").Show(buy, "off"),
            };
        }
    )
    {
        Open = Examples.In(BossHuntExamples.OpenPass),
    };
}
