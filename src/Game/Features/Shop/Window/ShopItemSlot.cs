using Tarnhook.Content;
using Tarnhook.Features.Coupons;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Vip;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Shop;

/// <summary>What a card of the shop shows.</summary>
public sealed class ShopItemSlotViewModel : UpdatableModel
{
    public IPackElementModel? Picture { get; set; }

    /// <summary>How many things the player gets, where he sees them all.</summary>
    public int Amount { get; set; }

    /// <summary>How many lie there: five purses, whatever is in them.</summary>
    public int Pieces { get; set; }
    public string TitleId { get; set; } = "";

    /// <summary>How many can still be had; none where there is no end of them.</summary>
    public int? Left { get; set; }
    public bool IsBuyable { get; set; }

    /// <summary>The player has all of it already, and needs no second one.</summary>
    public bool IsOwned { get; set; }

    /// <summary>What stands out about it: new, chosen by many, worth the most. None for the rest.</summary>
    public string? Mark { get; set; }

    /// <summary>The player keeps one of several things in it: so much the mark says.</summary>
    public bool IsChoice { get; set; }

    /// <summary>In place of the price.</summary>
    public string? ButtonId { get; set; }

    /// <summary>The active one, where it adds something.</summary>
    public CouponModel? Coupon { get; set; }

    /// <summary>Those of its own; without one the card looks like others of its kind.</summary>
    public OfferDesign Colours { get; set; }

    /// <summary>Of the things on it.</summary>
    public Tone? Tone { get; set; }
    public bool HasPrice { get; set; }

    /// <summary>For a guest of honour, as a share.</summary>
    public float VipBonus { get; set; }

    /// <summary>Only for goods with a window of their own.</summary>
    public IOpensWindow? Offer { get; set; }
}

/// <summary>A picture in the slot of a thing.</summary>
sealed class ShopPicture : BasePackElementModel
{
    public ShopPicture(string path) => IconModel = new(LoadEntry.CreateFromResource(path), null, isAnimated: false);
}

/// <summary>A card of the shop: what it is, how many are left, what it costs.</summary>
public class ShopItemSlotView : BaseUpdatableView<ShopItemSlotViewModel>
{
    public required TkButton button;
    public required CompositeRewardElement picture;
    public required PhraselText title;
    public required Label left;
    public required Label mark;
    public required ShopCouponElement couponElement;
    public required PriceView price;

    /// <summary>None where there is no room for it.</summary>
    public VipPointsElement? vipBonus;

    /// <summary>None where only goods with a price are shown.</summary>
    public PhraselText? buttonText;

    /// <summary>In place of the price of what can't be bought.</summary>
    public PhraselText? soldText;

    [States("on", "off")]
    public required TarnhookStateSwitch buyable;

    public OrderedDelegate Tapped { get; } = new();

    public static readonly Template<ShopItemSlotView> Card = new(
        "shop/card",
        ui =>
        {
            ui.Place(Centre(288, 368));
            var tile = ui.Tile(Fill, Skin.Tile);
            var picture = tile.Put(RewardElements.Bare, Top(200).Wide(180).Up(-18));
            picture.Node.Scale = new(1.06f, 1.06f, 1);
            // Lures are made better elsewhere.
            picture.actionButton.Node.Scale = default;
            var plate = tile.PriceTag(Bottom(74).Inset(20, 0, 20, 0).Up(14));
            var sold = tile.Phrase(Bottom(66).Inset(16, 0, 16, 0).Up(18), Skin.Text.Label, "shop.sold");
            // Not beyond the sides: the next card has signs of its own.
            var left = tile.Chip(Spot(1, 1, 108, 42).Inset(0, -12, 0, 0), Skin.Blue);
            return new()
            {
                button = tile,
                picture = picture,
                title = tile.Phrase(Bottom(50).Inset(16, 0, 16, 0).Up(88), Skin.Text.Value.Sized(32)),
                left = left,
                mark = tile.Chip(Spot(0, 1, 132, 42).Inset(0, -12, 0, 0), Skin.Gold),
                couponElement = tile.Put(ShopCouponElement.Badge, Spot(0, 1, 132, 62).Inset(-12, 36, 0, 0)),
                price = plate.Put(Prices.OnButton, Fill.Inset(12, 0, 12, 6)),
                buttonText = plate.Phrase(Fill.Inset(12, 0, 12, 8), Skin.Text.Value.Edged(Skin.Green.Deep)),
                soldText = sold,
                buyable = ui.Switch("on", "off").Show(plate, "on").Show(sold, "off"),
            };
        }
    );

    TextStyle? titleStyle;

    public override void OnModelUpdated()
    {
        title.Setup(Model.TitleId);
        titleStyle ??= title.Get<Label>()!.Style;
        title.Get<Label>()!.Style = titleStyle.In(Model.Colours.Text ?? titleStyle.Colour);
        button.Get<TileFace>()?.Look = Model.Colours.Frame is { } own ? Skin.Tile.In(own) : Skin.Tile.Lit(Model.Tone);
        picture.Node.Active = Model.Picture is not null;
        if (Model.Picture is { } shown)
            picture.Setup(shown);
        // The card says so itself, beside how many are left.
        if (Model.IsChoice)
            picture.labelStateSwitch.Live?.ChangeState("None");
        left.Node.Parent!.Active = Model is { IsBuyable: true, Left: not null };
        left.Text = Model.Left is { } amount ? Phrasel.GetPhrasel("shop.left", amount) : "";
        price.Node.Active = Model.ButtonId is null;
        // The card may have been a door before.
        buttonText?.Node.Active = Model.ButtonId is not null;
        buttonText?.Setup(Model.ButtonId ?? "");
        mark.Node.Parent!.Active = Model.Mark is not null;
        mark.Text = Model.Mark ?? "";
        vipBonus?.Node.Active = Model.VipBonus > 0;
        vipBonus?.SetupPercentBonus(Model.VipBonus);
        couponElement.Node.Active = Model is { IsBuyable: true, Coupon: not null };
        if (Model.Coupon is { } coupon)
            couponElement.Setup(coupon);
        soldText?.Setup(Model.IsOwned ? "shop.owned" : "shop.sold");
        buyable.Show(Model.IsBuyable);
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        picture.RewardClicked.Add(OnPictureTapped);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, Tapped.Invoke);
    }

    protected virtual void OnPictureTapped(RewardData reward) => Tapped.Invoke();
}

/// <inheritdoc cref="ShopItemSlotView"/>
public class ShopItemSlotController<TView> : BaseController<TView, IShopItem, ShopItemSlotViewModel, TarnhookContext>
    where TView : ShopItemSlotView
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

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        LifeTimeDispatcher.RegisterEvent(Context.Game.CouponsManager.OnCouponsRefreshed, _ => Show());
        LifeTimeDispatcher.RegisterEvent(Context.Game.VipTiersManager.CurrentUpdated, Show);
    }

    /// <summary>For one of them, however many the player is about to buy. Of what is sold out he buys none.</summary>
    protected virtual int PriceOf(SinglePriceContentModel all) => all.Price / Math.Max(1, Model.MultiplePurchaseAmount);

    protected virtual void Show()
    {
        if (Model.DefaultPrice is { } asked)
            price.Update(PriceOf(asked), asked.ResourceType.Id);
        var door = Model as ILeadsElsewhere;
        ViewModel.ButtonId = door?.ButtonId;
        ViewModel.Picture =
            door is not null ? new ShopPicture(door.Icon)
            : Model.Reward?.FirstPackElement is { } first
                ? ModelHandlers.PackModelHandlerInstance.Convert(first, withBonus: Model.HideVipLabel)
            : null;
        ViewModel.TitleId = Model.TranslationId;
        ViewModel.Left =
            Model.AmountOfItemsWithTheSamePrice > 0 ? Model.AmountOfItemsWithTheSamePrice
            : Model.PurchaseLeft == int.MaxValue ? null
            : Model.PurchaseLeft;
        ViewModel.IsOwned = ShopHelper.IsOwned(Model);
        ViewModel.IsBuyable = Model.IsBuyable && !ViewModel.IsOwned;
        ViewModel.Colours = Model.Colours;
        ViewModel.Tone = ShopPictures.ToneOf(Model.Reward?.FirstPackElement);
        ViewModel.IsChoice = ViewModel.Picture is { Status: PackElementState.Draft };
        ViewModel.Mark =
            ViewModel.IsChoice ? Phrasel.GetPhrasel("reward.draft")
            : Model is InAppPurchaseShopItemModel { FirstPurchaseBonus: { Duration: not { IsFinished: true } } bonus }
                ? Phrasel.GetPhrasel("bonus_value").Replace("{value}", $"{bonus.Amount}", StringComparison.Ordinal)
            : Context.Game.LocalShopOffersManager.IsNew(Model) ? Phrasel.GetPhrasel("card.new")
            : Model.ValueMultiplier is { Type: not OfferValueMultiplierType.None } worth ? worth.FormattedValue
            : Model.MostPopular ? Phrasel.GetPhrasel("shop.popular")
            : Model.BestOffer ? Phrasel.GetPhrasel("shop.best")
            : null;
        ViewModel.VipBonus = Model.HideVipLabel
            ? 0
            : Context.Game.VipTiersManager.BonusFor(Model.Reward?.FirstPackElement);
        ViewModel.Coupon = Context.Game.CouponsManager.TryGetCouponForItem(Model);
        ViewModel.NotifyChanged();
    }
}

/// <summary>A card among others: a tap takes it in hand.</summary>
public sealed class ShopItemSlotController : ShopItemSlotController<ShopItemSlotView>
{
    public Action<IShopItem, Node>? Taken { get; init; }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.Tapped,
            () =>
            {
                if (Model is ILeadsElsewhere door)
                    door.Open(Context.Game);
                else if (ViewModel.IsBuyable)
                    Taken?.Invoke(Model, View.Node);
            }
        );
    }

    /// <summary>For a list: the cards of these goods.</summary>
    public static UniformListAdapter<IShopItem> List(
        IController window,
        IEnumerable<IShopItem> items,
        Action<IShopItem, Node> taken
    ) =>
        new TkUniformListAdapter<
            ShopItemSlotController,
            ShopItemSlotView,
            IShopItem,
            ShopItemSlotViewModel,
            TarnhookContext
        >(window, ShopItemSlotView.Card, items).WithControllerGenerator(() => new() { Taken = taken });
}
