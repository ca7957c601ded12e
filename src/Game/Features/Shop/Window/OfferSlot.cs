using Tarnhook.Features.Coupons;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Vip;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Shop;

/// <summary>Goods that need a window of their own, on a wide card: a picture, what they hold, and until when.</summary>
public sealed class OfferSlot : BaseUpdatableView<ShopItemSlotViewModel>
{
    const int MostThings = 4;

    /// <summary>Behind what has no picture of its own.</summary>
    static readonly ILoadEntry usual = LoadEntry.CreateFromResource("fishery-river/card");

    public required TkButton button;
    public required LoadableImage picture;
    public required Label title;
    public required Label worth;

    /// <summary>How many more times it can be bought; of most offers there is one.</summary>
    public required Label left;
    public required PriceView price;

    /// <summary>In place of a price.</summary>
    public required PhraselText buttonText;
    public required TimerTextCanvas timer;

    /// <summary>What paying for it in money brings a guest of honour.</summary>
    public required VipPointsElement vipPoints;

    /// <summary>Beside the price, while one adds something; the offer's window has the points then.</summary>
    public required ShopCouponElement coupon;
    public required CompositeRewardElement[] things;

    public OrderedDelegate Tapped { get; } = new();

    public static readonly Template<OfferSlot> Card = new(
        "shop/offer",
        ui =>
        {
            ui.Place(Centre(892, 368));
            var tile = ui.Tile(Fill, Skin.Tile);
            var picture = tile.ShopPicture(.24f);
            var look = tile.PriceTag(Spot(1, 0, 230, 76).Inset(0, 0, 30, 26));
            return new()
            {
                button = tile,
                buttonText = look.Phrase(
                    Fill.Inset(14, 0, 14, 6),
                    Skin.Text.Button.Edged(Skin.Green.Deep),
                    "chains.show"
                ),
                price = look.Put(Prices.OnButton, Fill.Inset(14, 0, 14, 6)),
                picture = picture,
                title = tile.Text(Top(64).Inset(32, 18, 200, 0), Skin.Text.Heading.ToLeft.Edged()),
                worth = tile.Chip(Spot(1, 1, 190, 54).Inset(0, -10, -10, 0), Skin.Red),
                left = tile.Chip(Spot(0, 1, 130, 42).Inset(26, -20, 0, 0), Skin.Blue),
                timer = tile.Put(Countdowns.Text, Spot(0, 0, 260, 44).Inset(32, 0, 0, 38)),
                vipPoints = tile.Put(VipPointsElement.Element, Spot(1, 0, 220, 44).Inset(0, 0, 278, 40)),
                coupon = tile.Put(ShopCouponElement.Badge, Spot(1, 0, 132, 62).Inset(0, 0, 276, 33)),
                things =
                [
                    .. Enumerable
                        .Range(0, MostThings)
                        .Select(i =>
                            tile.Put(RewardElements.Bare, Spot(0, .5f, 180, 200).Inset(30 + 200 * i, 0, 0, 0).Up(12))
                        ),
                ],
            };
        }
    );

    public override void OnModelUpdated()
    {
        if (Model.Offer is not { } offer)
            return;
        title.Text = offer.Title;
        titleStyle ??= title.Style;
        title.Style = titleStyle.In(Model.Colours.Text ?? titleStyle.Colour);
        button.Get<TileFace>()!.Look = Skin.Tile.In(Model.Colours.Frame);
        price.Node.Active = Model.HasPrice;
        buttonText.Node.Active = !Model.HasPrice;
        picture.Setup(offer.Picture is { IsValid: true } own ? own.ToDefaultEntry() : usual);
        worth.Node.Parent!.Active = offer.ValueMultiplier is { Type: not OfferValueMultiplierType.None };
        worth.Text = offer.ValueMultiplier?.Text ?? "";
        left.Node.Parent!.Active = offer is { IsBuyable: true, PurchaseLeft: > 1 and < int.MaxValue };
        left.Text = Phrasel.GetPhrasel("shop.left", offer.PurchaseLeft);
        timer.Node.Active = offer is { EndTime: not null, HideTimer: false };
        if (offer.EndTime is { } end)
            timer.Setup(end);
        coupon.Node.Active = offer.IsBuyable && Model.Coupon is not null;
        if (Model.Coupon is { } active)
            coupon.Setup(active);
        vipPoints.Node.Active = !coupon.Node.Active && offer.Money is { VipPoints: > 0 };
        if (offer.Money is { VipPoints: > 0 } money)
            vipPoints.Setup(money);
        var shown = offer.Things.Take(MostThings).ToList();
        foreach (var (i, thing) in things.Index())
        {
            thing.Node.Active = i < shown.Count;
            if (i < shown.Count)
                thing.Setup(ModelHandlers.PackModelHandlerInstance.Convert(shown[i]));
        }
    }

    TextStyle? titleStyle;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        foreach (var thing in things)
        {
            thing.Node.Scale = new(.82f, .82f, 1);
            thing.RewardClicked.Add(_ => Tapped.Invoke());
        }
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, Tapped.Invoke);
    }
}

/// <inheritdoc cref="OfferSlot"/>
public sealed class OfferSlotController : BaseController<OfferSlot, IShopItem, ShopItemSlotViewModel, TarnhookContext>
{
    readonly PriceController priceController = new();
    readonly PriceModel price = new(0, "");

    protected override ShopItemSlotViewModel CreateViewModel() => new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(priceController, View.price, Model.Money is { } money ? PriceModel.Of(money) : price);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show()
    {
        if (Model.DefaultPrice is { } asked)
            price.Update(asked);
        ViewModel.Offer = Model as IOpensWindow;
        ViewModel.HasPrice = Model.Money is not null || Model.DefaultPrice is not null;
        ViewModel.Colours = Model.Colours;
        ViewModel.Coupon = Context.Game.CouponsManager.TryGetCouponForItem(Model);
        ViewModel.NotifyChanged();
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        LifeTimeDispatcher.RegisterEvent(Context.Game.CouponsManager.OnCouponsRefreshed, _ => Show());
        Dispatcher.RegisterEvent(View.Tapped, () => (Model as IOpensWindow)?.OpenWindow(Context.Game));
    }

    /// <summary>For a list: the wide cards of these goods.</summary>
    public static UniformListAdapter<IShopItem> List(IController window) =>
        new TkUniformListAdapter<OfferSlotController, OfferSlot, IShopItem, ShopItemSlotViewModel, TarnhookContext>(
            window,
            OfferSlot.Card,
            []
        );
}
