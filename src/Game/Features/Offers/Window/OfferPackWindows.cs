using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Offers;

/// <summary>An offer with a look of its own.</summary>
public sealed class CustomOfferpackWindowState
    : BaseWindowState<
        CustomOfferpackWindowState,
        CustomOfferpackWindowController,
        CustomOfferpackWindow,
        OfferPackModel,
        TarnhookContext
    >,
        IOfferPackState
{
    public PurchaseSourceType? PurchaseSource { get; private set; }

    public void SetupPurchaseSource(PurchaseSourceType source) => PurchaseSource = source;
}

/// <summary>An offer in the usual popup, for up to four things.</summary>
public sealed class OfferPackPopupState
    : BaseWindowState<OfferPackPopupState, OfferPackPopupController, OfferPackPopup, OfferPackModel, TarnhookContext>,
        IOfferPackState
{
    public PurchaseSourceType? PurchaseSource { get; private set; }

    public void SetupPurchaseSource(PurchaseSourceType source) => PurchaseSource = source;
}

/// <summary>Remembers where the player has come from.</summary>
public interface IOfferPackState
{
    PurchaseSourceType? PurchaseSource { get; }
    void SetupPurchaseSource(PurchaseSourceType source);
}

/// <summary>The way to every offer.</summary>
public static class OfferWindows
{
    extension(Game game)
    {
        public void OpenOffer(OfferPackModel pack, ChangeStateFlag flag, PurchaseSourceType? source = null)
        {
            IOfferPackState state = pack.Style is null
                ? game.GameStateMachine.ChangeState<OfferPackPopupState, OfferPackModel>(pack, flag)
                : game.GameStateMachine.ChangeState<CustomOfferpackWindowState, OfferPackModel>(pack, flag);
            if (source is { } from)
                state.SetupPurchaseSource(from);
        }

        /// <summary>Pays for the offer and hands over what is in it. False when nothing was bought.</summary>
        public async Task<bool> BuyOffer(OfferPackModel pack, PurchaseSourceType source)
        {
            if (await game.ShopManager.Buy(new OfferPackShopItemModel(pack), source) is not { } reward)
                return false;
            await game.ClaimableRewardManager.ClaimRewardAsync(
                reward,
                pack.AutoClaimType
                    is AutoClaimEnumProto.SKIP_CLAIM_EVERYWHERE
                        or AutoClaimEnumProto.SKIP_CLAIM_ON_MAINSCREEN
            );
            return true;
        }
    }
}

/// <summary>What both windows show below the things.</summary>
public abstract class BaseOfferPackView : TkMainView<OfferPackModel>
{
    public required Label title;
    public required Footer foot;

    public OrderedDelegate BuyButtonClicked { get; } = new();
    public OrderedDelegate<int> AmountClicked { get; } = new();
    public OrderedDelegate<RewardData> RewardClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(foot.Buy.OnClick, BuyButtonClicked.Invoke);
        Listen(foot.Less.OnClick, () => AmountClicked.Invoke(-1));
        Listen(foot.More.OnClick, () => AmountClicked.Invoke(1));
    }

    TextStyle titleStyle = null!;
    PanelLook usualClose = null!;
    PanelLook greyClose = null!;
    Vector2 buyPlace;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        titleStyle = title.Style;
        usualClose = closeButton.Get<TileFace>()!.Look;
        greyClose = usualClose with { Top = Skin.Grey.Body, Bottom = Skin.Grey.Deep };
        buyPlace = foot.Buy.Node.AnchoredPosition;
    }

    /// <summary>The player has all of it already, so it is not sold to him.</summary>
    public bool IsOwned { get; private set; }

    public void SetupDuplicateLabels(IReadOnlyCollection<string> ownedIds)
    {
        IsOwned = HasAll(ownedIds.Contains);
        Refresh();
    }

    bool HasAll(Func<string, bool> isOwned)
    {
        var things = Model.Reward.UnsortedPackElementModels;
        return things.Count > 0 && things.TrueForAll(each => isOwned(each.PackId));
    }

    /// <summary>The offer has changed; before the view has one there is nothing to show.</summary>
    public void Update()
    {
        if (Model is not null)
            Refresh();
    }

    protected virtual void Refresh()
    {
        title.Text = Model.ShopTitle;
        title.Style = Model.Recoloured(design => design.Text) is { } colour ? titleStyle.In(colour) : titleStyle;
        closeButton.Above<PanelFace>()!.Look = Skin.Popup.In(Model.Recoloured(design => design.Frame));
        // Who can't press it still has the key that leads back.
        closeButton.Node.Active = Model.CloseButtonIsGray || !Model.CloseButtonIsNotAvailable;
        closeButton.Get<TileFace>()!.Look = Model.CloseButtonIsGray ? greyClose : usualClose;
        foot.Buy.Node.AnchoredPosition = Model.Style?.BuyButtonPosition ?? buyPlace;
        foot.Timer.Node.Active = Model is { HideTimer: false, IsPopupOffer: false, IsForeverOffer: false };
        foot.Timer.Setup(Model.ExpireTime);
        foot.Left.Node.Active = Model.PurchaseLeft > 1;
        foot.Left.Text = Phrasel.GetPhrasel("shop.left", Model.PurchaseLeft);
        foot.Owned.Node.Active = IsOwned;
        foot.Buy.Interactable = Model.CanBeBought && !IsOwned;
        var hasText = Model.BuyButtonTranslationId.Length > 0;
        foot.BuyText.Node.Active = hasText;
        foot.Price.Node.Active = !hasText;
        if (hasText)
            foot.BuyText.Setup(Model.BuyButtonTranslationId);
        foot.Amount.Node.Parent!.Active = Model.MultiplePurchase;
        foot.Amount.Text = Phrasel.GetPhrasel("shop.amount", Model.MultiplePurchaseAmount);
        foot.Less.Interactable = Model.MultiplePurchaseAmount > 1;
        foot.More.Interactable =
            Model.MultiplePurchaseAmount < Math.Min(Model.PurchaseLeft, LiveContent.Settings.MultiplePurchaseMaxAmount);
    }

    protected override void OnModelChanged(OfferPackModel? oldModel, OfferPackModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        // As far as anybody knows before the server has answered.
        IsOwned = HasAll(ModelHandlers.PackModelHandlerInstance.IsOwned);
        Refresh();
    }

    /// <summary>The lower edge of a popup: what is left, the price, and until when.</summary>
    protected static Footer Foot(PopupPanel popup)
    {
        var buy = popup.FootButton(Skin.Green);
        var row = popup.Child(Spot(1, 0, 270, 72).Inset(0, 0, 50, 48), "Amount");
        return new(
            buy,
            buy.Put(Prices.OnButton, Fill.Inset(20, 0, 20, 0)),
            buy.Phrase(Fill.Inset(20, 0, 20, 0), Skin.Text.Button.Edged(Skin.Green.Deep)),
            popup.Put(Countdowns.Text, Spot(0, 0, 260, 44).Inset(60, 0, 0, 62)),
            popup.Text(Spot(1, 0, 260, 44).Inset(0, 0, 60, 62), Skin.Text.Label.ToRight),
            popup.Phrase(Bottom(36).Up(136), Skin.Text.Label, "offers.owned"),
            row.RoundButton(Left(72), "minus"),
            row.RoundButton(Right(72), "plus"),
            row.Text(Fill.Inset(80, 0, 80, 0), Skin.Text.Heading)
        );
    }

    /// <param name="BuyText">In place of the price, where the design wants that.</param>
    public sealed record Footer(
        TkButton Buy,
        PriceView Price,
        PhraselText BuyText,
        TimerTextCanvas Timer,
        Label Left,
        PhraselText Owned,
        TkButton Less,
        TkButton More,
        Label Amount
    );
}

/// <summary>Buys the offer that its window shows, and leaves then, or when there is nothing more to buy.</summary>
public abstract class BaseOfferPackController<TView> : BaseMainController<TView, OfferPackModel, TarnhookContext>
    where TView : BaseOfferPackView
{
    readonly PriceController priceController = new();
    readonly PriceModel price = new(0, "");
    bool isBuying;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        ShowPrice();
        SetupChild(
            priceController,
            View.foot.Price,
            Model is { UseInAppPrice: true, InAppPrice: { } money } ? PriceModel.Of(money) : price
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.BuyButtonClicked, Buy);
        LifeTimeDispatcher.RegisterEvent(Context.Game.CouponsManager.OnCouponsRefreshed, _ => ShowPrice());
        Dispatcher.RegisterEvent<int>(View.AmountClicked, delta => Model.ChangeMultiplePurchaseAmount(delta));
        Dispatcher.RegisterEvent(
            View.RewardClicked,
            reward => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess)
        );
        // The answer may come while another window lies over the offer.
        LifeTimeDispatcher.RegisterEvent(
            Context.Game.VanityItemManager.AllOwnedAndClaimedVanityIdsRefreshed,
            ids => View.SetupDuplicateLabels(ids)
        );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnModelUpdated);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Log.Info(Model.Id, "Store");
        MainThread.Forget(Context.Game.VanityItemManager.RefreshAllOwnedVanityIds());
    }

    protected override void OnReleaseState()
    {
        Model.ResetMultiplePurchaseAmount();
        base.OnReleaseState();
    }

    /// <summary>It has run out, or the last one is sold.</summary>
    void OnModelUpdated()
    {
        ShowPrice();
        View.Update();
        if (!Model.CanBeBought && !isBuying)
            Context.GoBackToPreviousState();
    }

    void ShowPrice()
    {
        var left = Context.Game.CouponsManager.TakeOff(
            Model.Price,
            ShopItemType.OFFER_PACK,
            Model.Id,
            Model.MultiplePurchaseAmount
        );
        if (left?.DefaultPrice is { } asked)
            price.Update(asked);
    }

    async Task Buy()
    {
        if (isBuying)
            return;
        isBuying = true;
        var hasBought = false;
        try
        {
            var source = (Context.Game.GameStateMachine.CurrentState as IOfferPackState)?.PurchaseSource;
            hasBought = await Context.Game.BuyOffer(Model, source ?? PurchaseSourceType.SHOP_DIRECT);
        }
        finally
        {
            isBuying = false;
            if (hasBought || Model is { CanBeBought: false })
                Context.GoBackToPreviousState();
        }
    }
}

/// <inheritdoc cref="CustomOfferpackWindowState"/>
public sealed class CustomOfferpackWindowController : BaseOfferPackController<CustomOfferpackWindow>;

/// <inheritdoc cref="OfferPackPopupState"/>
public sealed class OfferPackPopupController : BaseOfferPackController<OfferPackPopup>;

/// <inheritdoc cref="CustomOfferpackWindowState"/>
public sealed class CustomOfferpackWindow : BaseOfferPackView
{
    public required BaseCustomOfferpackPackage usual;
    public required BaseCustomOfferpackPackage character;
    public required BaseCustomOfferpackPackage modern;

    [Window(typeof(CustomOfferpackWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<CustomOfferpackWindow> Window = new(
        "offers/window",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1260, 820), head: Ground.Wood);
            var at = Top(540).Inset(40, 80, 40, 0);
            return new()
            {
                foot = Foot(popup),
                closeButton = popup.Close,
                title = popup.Title,
                usual = popup.Put(CustomOfferpackPackage.Default, at),
                character = popup.Put(CustomOfferpackPackage.Character, at),
                modern = popup.Put(CustomOfferpackPackageModernLayout.Package, at),
            };
        }
    )
    {
        Open = Examples.Window<CustomOfferpackWindowState, OfferPackModel>(_ => OfferExamples.Pack("weekend.box")),
    };

    protected override void WhenCreated()
    {
        base.WhenCreated();
        foreach (var package in new[] { usual, character, modern })
        {
            package.RewardClicked.Add(RewardClicked.Invoke);
            package.PackageClicked.Add(() =>
            {
                if (foot.Buy.Interactable)
                    BuyButtonClicked.Invoke();
            });
        }
    }

    protected override void Refresh()
    {
        base.Refresh();
        Show(usual, Model.CustomTemplateType == OfferPackCustomPrefabType.Default);
        Show(character, Model.CustomTemplateType == OfferPackCustomPrefabType.CustomCharacter);
        Show(modern, Model.CustomTemplateType == OfferPackCustomPrefabType.ModernLayout);
    }

    void Show(BaseCustomOfferpackPackage package, bool isIt)
    {
        package.Node.Active = isIt;
        if (isIt)
            package.Setup(Model);
    }
}

/// <inheritdoc cref="OfferPackPopupState"/>
public sealed class OfferPackPopup : BaseOfferPackView
{
    public required PhraselText description;
    public required ViewContainer elementRoot;

    /// <summary>How much more all of it would cost alone.</summary>
    public required Label worth;

    [Window(typeof(OfferPackPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<OfferPackPopup> Window = new(
        "offers/popup",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(980, 680), face: Ground.Wood);
            popup.Rays(Centre(760, 760).Up(20), Skin.Sun with { A = .5f });
            return new()
            {
                foot = Foot(popup),
                closeButton = popup.Close,
                title = popup.Title,
                description = popup.Phrase(Top(60).Inset(60, 106, 60, 0), Skin.Text.Body.Edged()),
                elementRoot = popup.List(Top(300).Inset(40, 196, 40, 0), Flow.Right(26).InMiddle()),
                worth = popup.Chip(Spot(0, 1, 190, 50).Inset(-18, 156, 0, 0), Skin.Gold),
            };
        }
    )
    {
        Open = Examples.Window<OfferPackPopupState, OfferPackModel>(_ => OfferExamples.Pack("weekend.small")),
    };

    /// <summary>A line between two things. Only offers with a colour for it have one.</summary>
    static Template<Box> Spacer(Colour colour) =>
        new(
            "offers/spacer",
            ui =>
            {
                ui.Place(Centre(4, 190));
                return new() { Tint = colour, Radius = 2 };
            }
        );

    protected override void Refresh()
    {
        base.Refresh();
        description.Setup(Model.PopupDescriptionTranslationId);
        worth.Node.Parent!.Active = Model.ValueMultiplier.Type != OfferValueMultiplierType.None;
        worth.Text = Model.ValueMultiplier.Text;
        var things = new TkUniformListAdapter<IPackElementModel>(
            RewardElements.Named,
            ModelHandlers.PackModelHandlerInstance.Convert(Model.Reward)
        ).WithAction(element => ((BaseRewardElement)element).Tells(RewardClicked.Invoke));
        elementRoot.Setup(
            Model.Recoloured(design => design.Spacer) is { } colour
                ? new SeparatorListAdapter(things, Spacer(colour))
                : things
        );
    }
}

/// <summary>For pictures.</summary>
static class OfferExamples
{
    public static OfferPackModel Pack(string id, int purchaseLimit = 1)
    {
        var pack = new OfferPackModel(LiveContent.GetOfferPack(id)!, id, Game.Instance.PlayerManager.Player.Profile);
        pack.Update(
            new()
            {
                id = id,
                bundleId = id,
                purchaseLimit = purchaseLimit,
                timeToExpire = 100_000,
                type = OfferedBundle.Type.OFFER_PACK,
            }
        );
        return pack;
    }
}
