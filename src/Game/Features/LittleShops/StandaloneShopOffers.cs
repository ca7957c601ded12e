using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.LittleShops;

public sealed class StandaloneShopOfferViewModel : UpdatableModel
{
    public IPackElementModel? PackElementModel { get; set; }

    public string PointsText { get; set; } = "";
    public bool HasPointsForPurchase { get; set; }

    /// <summary>In place of the picture of the thing.</summary>
    public ILoadEntry? OverridingIcon { get; set; }
    public ILoadEntry? TierIcon { get; set; }

    /// <summary>active, locked, sold</summary>
    public string State { get; set; } = "active";

    /// <summary>Empty where there is no limit, or only one.</summary>
    public string AmountLeftText { get; set; } = "";

    /// <summary>Until when it can be had.</summary>
    public TimeModel? TimeModel { get; set; }

    /// <summary>Until when it works; none for what lasts.</summary>
    public TimeModel? RewardTimeModel { get; set; }
}

/// <summary>A thing in a small shop, with its price.</summary>
public sealed class StandaloneShopOfferView : BaseUpdatableView<StandaloneShopOfferViewModel>
{
    const float Width = 344;

    public required LoadableImage background;
    public required CompositeRewardElement rewardElement;
    public required LoadableImage overridingIcon;
    public required PhraselText title;
    public required Label pointsText;
    public required Node points;
    public required Label amountLeftText;
    public required TimerTextCanvas rewardTimer;
    public required TimerTextCanvas timer;
    public required TkButton buyButton;
    public required PriceView priceView;

    [States("active", "locked", "sold")]
    public required TarnhookStateSwitch stateSwitch;

    public OrderedDelegate BuyClicked { get; } = new();

    public static readonly Template<StandaloneShopOfferView> Card = new(
        "little-shop/card",
        ui =>
        {
            ui.Place(Centre(Width, 372));
            var back = ui.Image(Spot(.5f, 1, 196, 260).Up(14));
            back.Node.Euler = new(0, 0, 3);
            // Everything stands on a crate of its own.
            var crate = ui.Panel(Bottom(150), Skin.Timber);
            var reward = ui.Put(RewardElements.Bare, Spot(.5f, 1, 180, 200).Up(-18));
            reward.Node.Scale = new(1.08f);
            reward.actionButton.Node.Scale = default;
            var chip = ui.Panel(Spot(1, 1, 118, 46).Inset(0, 30, 0, 0), Skin.Small);
            chip.Icon(Left(40).High(40).Along(4), "star");
            var below = Bottom(72).Inset(20, 0, 20, 0).Up(18);
            var buy = crate.Button(below, Skin.Green);
            var sold = crate.Phrase(below, Skin.Text.Value.Edged(), "shop.sold");
            var locked = crate.Phrase(below, Skin.Text.Label.In(Skin.Cream).Edged(), "littleShop.later");
            var until = Spot(.5f, 1, 220, 36).Along(20);
            return new()
            {
                background = back,
                rewardElement = reward,
                overridingIcon = ui.Image(Spot(.5f, 1, 190, 190).Up(-22)),
                title = crate.Phrase(Top(46).Inset(16, 8, 16, 0), Skin.Text.Value.Sized(32).Edged()),
                points = chip.Node,
                pointsText = chip.Text(Fill.Inset(46, 0, 12, 0), Skin.Text.Small),
                amountLeftText = ui.Text(Spot(1, 1, 160, 36).Inset(0, 82, 4, 0), Skin.Text.Small.ToRight.Edged()),
                timer = ui.Put(Countdowns.Edged, until.Up(8)),
                rewardTimer = ui.Put(Countdowns.Edged, until.Up(-176)),
                buyButton = buy,
                priceView = buy.Put(Prices.OnButton, Fill.Inset(20, 0, 20, 0)),
                stateSwitch = ui.Switch("active", "locked", "sold")
                    .Show(buy, "active")
                    .Show(locked, "locked")
                    .Show(sold, "sold"),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(buyButton.OnClick, BuyClicked.Invoke);
    }

    public override void OnModelUpdated()
    {
        background.Setup(Model.TierIcon);
        rewardElement.Node.Active = Model.OverridingIcon is null;
        overridingIcon.Node.Active = Model.OverridingIcon is not null;
        if (Model.OverridingIcon is { } own)
            overridingIcon.Setup(own);
        if (Model.PackElementModel is { } thing)
        {
            rewardElement.Setup(thing);
            title.Setup(thing.TranslationId ?? "");
        }
        points.Active = Model.HasPointsForPurchase;
        pointsText.Text = Model.PointsText;
        amountLeftText.Text = Model.AmountLeftText;
        timer.Node.Active = Model is { State: "active" or "locked", TimeModel.IsFinished: false };
        if (Model.TimeModel is { } last)
            timer.Setup(last);
        rewardTimer.Node.Active = Model.RewardTimeModel is not null;
        if (Model.RewardTimeModel is { } end)
            rewardTimer.Setup(end);
        stateSwitch.ChangeState(Model.State);
    }
}

/// <inheritdoc cref="StandaloneShopOfferView"/>
public sealed class StandaloneShopOfferController
    : BaseController<StandaloneShopOfferView, StandaloneShopOfferModel, StandaloneShopOfferViewModel, TarnhookContext>
{
    readonly PriceController priceController = new();

    public Action<StandaloneShopOfferModel>? BuyOfferClicked { get; init; }

    protected override StandaloneShopOfferViewModel CreateViewModel() => new();

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        LifeTimeDispatcher.RegisterEvent(Context.Game.CouponsManager.OnCouponsRefreshed, _ => OnModelUpdated());
        Dispatcher.RegisterEvent(View.BuyClicked, () => BuyOfferClicked?.Invoke(Model));
        Dispatcher.RegisterEvent(
            View.rewardElement.RewardClicked,
            reward => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess)
        );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnModelUpdated);
        // What can't be had any more moves to the end of the list.
        ModelObserver.Observe(Model.Status, () => Context.Game.StandaloneShopManager.RefreshShop(Model.Shop.Id));
    }

    void OnModelUpdated()
    {
        ViewModel.PackElementModel = ModelHandlers.PackModelHandlerInstance.Convert(Model.Reward?.FirstPackElement);
        ViewModel.OverridingIcon = Model.OverridingIcon.IsValid ? Model.OverridingIcon.ToDefaultEntry() : null;
        ViewModel.PointsText = $"+{Model.PointsForPurchase}";
        ViewModel.HasPointsForPurchase = Model.PointsForPurchase > 0;
        ViewModel.State =
            Model.CanBeBought ? "active"
            : Model.Status.IsActive ? "sold"
            : "locked";
        ViewModel.TierIcon = Model.CanBeBought
            ? Model.TierIcon
            : LiveContent.GetStandaloneShopTier(Model.Shop.Style.LockedOfferTier)?.Icon.ToDefaultEntry();
        ViewModel.AmountLeftText =
            Model.PurchaseLeft > 1
                ? Phrasel.GetPhrasel("purchase_left").Replace("{X}", $"{Model.PurchaseLeft}", StringComparison.Ordinal)
                : "";
        // The shop itself says how long it stays.
        ViewModel.TimeModel =
            Model.Status.TimeToRefresh is { } end
            && Model.Shop.Status.TimeToRefresh is { } all
            && end.TimeToEnd < all.TimeToEnd - 1
                ? end
                : null;
        ViewModel.RewardTimeModel = Model.TimeToEnd;
        ViewModel.NotifyChanged();
        SetupChild(priceController, View.priceView, GetPriceModel());
    }

    PriceModel GetPriceModel() =>
        Model switch
        {
            { InAppPrice: { } price } => PriceModel.Of(price),
            { PriceContent.DefaultPrice: { } price } => new(price),
            _ => new(0, ""),
        };
}
