using System.Globalization;
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Coupons;
using Tarnhook.Features.Shop;
using Tarnhook.Features.Village;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>Some tokens for the skills of one water, and what they cost this player now.</summary>
public sealed class SkillTokenPackShopItemModel(SkillTokenPackInfo info) : BaseShopItem, IShopItem
{
    readonly SkillTokenPackContentModel content = LiveContent.GetSkillTokenPack(info.id)!;
    int purchases = info.purchases;
    PriceContentModel? price = PriceContentModel.FromProto(info.price);

    /// <summary>The server has told anew how things stand.</summary>
    public void Update(SkillTokenPackInfo told)
    {
        (purchases, AmountOfItemsWithTheSamePrice) = (told.purchases, told.amountOfItemsWithTheSamePrice);
        (price, EndTime) = (PriceContentModel.FromProto(told.price), End(told));
        NotifyChanged();
    }

    /// <summary>What has an end in the design is over when the server says that no time is left.</summary>
    static TimeModel? End(SkillTokenPackInfo told) =>
        told.timeToEnd > 0 || (told.timeToEndSpecified && LiveContent.GetSkillTokenPack(told.id)!.HasTimeLimit)
            ? TimeModel.FromSecondsFromNow(told.timeToEnd)
            : null;

    public string Id => content.Id;
    public string TranslationId => content.TranslationId;
    public PriceContentModel? Price => ForAll(price);
    public ShopItemType ShopItemType => ShopItemType.SKILL_TOKEN;
    public RewardContentModel? Reward =>
        field ??= new(
            new PackElementProto
            {
                packElementType = PackElementTypeEnumProto.SKILL_TOKEN_PE,
                id = content.FisheryId,
                amount = content.TokensCount,
            }
        );
    public int Order => LiveContent.GetFishery(content.FisheryId, canBeNull: true)?.Order ?? 0;

    /// <summary>After so many more the next one is dearer; 0 where the price stays.</summary>
    public int AmountOfItemsWithTheSamePrice { get; private set; } = info.amountOfItemsWithTheSamePrice;
    public AssetBundleEntryModel? LargeIcon =>
        LiveContent.GetFishery(content.FisheryId, canBeNull: true)?.SkillTree?.SkillToken.Icon;
    public int ElementsAmount => content.TokensCount;
    public override int PurchaseLeft =>
        content.HasPurchaseLimit ? Math.Max(0, content.PurchaseLimit - purchases) : int.MaxValue;
    public override bool MultiplePurchase => content.MultiplePurchase;

    public void SignalBought()
    {
        purchases += MultiplePurchaseAmount;
        NotifyChanged();
    }

    public TimeModel? EndTime { get; private set; } = End(info);
}

public sealed class SkillTokenOffersModel(IReadOnlyList<SkillTokenPackShopItemModel> packs, ResourcesModel wallet)
    : UpdatableModel
{
    public IReadOnlyList<SkillTokenPackShopItemModel> Packs => packs;
    public ResourcesModel ResourcesModel => wallet;
}

/// <summary>A little shop with nothing but tokens for the skills of one water.</summary>
public sealed class SkillTokenOffersState
    : BaseWindowState<
        SkillTokenOffersState,
        SkillTokenOffersController,
        SkillTokenOffersMainView,
        SkillTokenOffersModel,
        GearContext
    >,
        IPopup;

/// <inheritdoc cref="SkillTokenOffersState"/>
public sealed class SkillTokenOffersController
    : BaseMainController<SkillTokenOffersMainView, SkillTokenOffersModel, GearContext>
{
    readonly SingleWalletElementController scElementController = new();
    readonly SingleWalletElementController hcElementController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        View.CouponFor = Context.Game.CouponsManager.TryGetCouponForItem;
        SetupChild(scElementController, View.ScElementView, Model.ResourcesModel.SoftCurrency);
        SetupChild(hcElementController, View.HcElementView, Model.ResourcesModel.HardCurrency);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.BuyClicked, OnBuyClicked);
    }

    async Task OnBuyClicked(SkillTokenPackShopItemModel item)
    {
        var game = Context.Game;
        if (await game.ShopManager.Buy(item, PurchaseSourceType.SKILL_TREE) is not { } reward)
            return;
        await game.ClaimableRewardManager.ClaimRewardAsync(reward, autoClaim: false);
        Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="SkillTokenOffersState"/>
public sealed class SkillTokenOffersMainView : TkMainUpdatableView<SkillTokenOffersModel>
{
    public required ViewContainer offersContainer;
    public required WalletElementView scElementView;
    public required WalletElementView hcElementView;

    public Func<SkillTokenPackShopItemModel, CouponModel?>? CouponFor { get; set; }

    public WalletElementView ScElementView => scElementView;
    public WalletElementView HcElementView => hcElementView;
    public OrderedDelegate<SkillTokenPackShopItemModel> BuyClicked { get; } = new();

    public override void OnModelUpdated()
    {
        base.OnModelUpdated();
        offersContainer.Setup(
            new TkUniformListAdapter<SkillTokenPackShopItemModel>(SkillTokenOfferElement.Card, Model.Packs)
                .WithAction(card => ((SkillTokenOfferElement)card).Bought = BuyClicked.Invoke)
                .WithPreSetupAction(card =>
                {
                    var offer = (SkillTokenOfferElement)card;
                    offer.Coupon = CouponFor?.Invoke(offer.Model);
                })
        );
    }

    [Window(typeof(SkillTokenOffersState), Size = WindowSize.POPUP)]
    public static readonly Template<SkillTokenOffersMainView> Window = new(
        "skills/offers",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1120, 680), "skills.tokens");
            popup.Phrase(Bottom(50).Inset(40, 0, 40, 0).Up(22), Skin.Text.Label, "skills.tokens.about");
            var wallet = popup.ButtonRow(Top(56).Up(-66));
            return new()
            {
                closeButton = popup.Close,
                scElementView = wallet.Put(Currencies.Element, Centre(250, 56)),
                hcElementView = wallet.Put(Currencies.Element, Centre(250, 56)),
                offersContainer = popup.List(Fill.Inset(40, 150, 40, 84), Flow.Right(20)),
            };
        }
    )
    {
        Open = Examples.In(game => MainThread.Forget(game.SkillTreeManager.ShowSkillTokenOffers("lake"))),
    };
}

public sealed class SkillTokenOfferElement : BaseElement<SkillTokenPackShopItemModel>
{
    public required LoadableImage icon;
    public required PhraselText title;
    public required Label amount;
    public required TkButton buyButton;
    public required GenericPriceElement price;
    public required ShopCouponElement couponElement;

    /// <summary>A coupon that is good for it.</summary>
    public CouponModel? Coupon { get; set; }

    public Action<SkillTokenPackShopItemModel>? Bought { get; set; }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(buyButton.OnClick, () => Bought?.Invoke(Model));
    }

    protected override void OnModelChanged(SkillTokenPackShopItemModel? oldModel, SkillTokenPackShopItemModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.LargeIcon?.ToDefaultEntry());
        title.Setup(newModel.TranslationId);
        amount.Text = Phrasel.Values.AmountConverter.Convert(
            newModel.ElementsAmount.ToString(CultureInfo.InvariantCulture)
        );
        price.Setup(new(newModel.Price));
        buyButton.Interactable = newModel.PurchaseLeft > 0;
        couponElement.Node.Active = Coupon is not null;
        if (Coupon is { } coupon)
            couponElement.Setup(coupon);
    }

    public static readonly Template<SkillTokenOfferElement> Card = new(
        "skills/offer",
        ui =>
        {
            ui.Place(Centre(330, 440));
            var plate = ui.Panel(Fill.Inset(6, 10, 6, 14), Skin.Tile);
            var buy = plate.Button(Bottom(88).Inset(24, 0, 24, 0).Up(22), Skin.Green);
            return new()
            {
                icon = plate.Image(Top(140).Wide(140).Up(-76)),
                title = plate.Phrase(Top(44).Inset(14, 0, 14, 0).Up(-20), Skin.Text.Value.Sized(32)),
                amount = plate.Text(Top(64).Up(-224), Skin.Text.Title.Sized(56)),
                buyButton = buy,
                couponElement = plate.Put(ShopCouponElement.Badge, Spot(1, 1, 132, 62).Inset(0, 60, -14, 0)),
                price = buy.Put(Prices.Tag, Fill.Inset(14, 0, 14, 0)),
            };
        }
    );
}

/// <summary>What skills are, in a few words.</summary>
public sealed class SkillTreeInfoWindowState
    : BaseWindowState<
        SkillTreeInfoWindowState,
        SkillTreeInfoController,
        SkillTreeInfoWindow,
        SkillTreeInfoModel,
        GearContext
    >,
        IPopup;

public sealed class SkillTreeInfoModel : IModel;

/// <inheritdoc cref="SkillTreeInfoWindowState"/>
public sealed class SkillTreeInfoController : BaseMainController<SkillTreeInfoWindow, SkillTreeInfoModel, GearContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.OkClicked, Context.GoBackToPreviousState);
    }
}

/// <inheritdoc cref="SkillTreeInfoWindowState"/>
public sealed class SkillTreeInfoWindow : TkMainView<SkillTreeInfoModel>
{
    public required TkButton okButton;

    public OrderedDelegate OkClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(okButton.OnClick, OkClicked.Invoke);
    }

    [Window(typeof(SkillTreeInfoWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<SkillTreeInfoWindow> Window = new(
        "skills/info",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(960, 600), "skills.title");
            popup.Phrase(Fill.Inset(60, 70, 60, 150), Skin.Text.Body.Sized(34), "skills.about");
            return new()
            {
                closeButton = popup.Close,
                okButton = popup.FootButton(Skin.Blue, "info_popup_last_button_text").AsMain(),
            };
        }
    )
    {
        Open = Examples.Window<SkillTreeInfoWindowState, SkillTreeInfoModel>(_ => new()),
    };
}
