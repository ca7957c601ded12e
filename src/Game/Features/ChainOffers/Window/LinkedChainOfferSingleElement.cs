using Tarnhook.Content;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.ChainOffers;

/// <summary>What the card of a link shows.</summary>
public sealed class ChainOfferSingleViewModel : UpdatableModel
{
    public LinkedChainOfferModel? Link { get; set; }

    /// <summary>locked, active, bought; partial and mystery for what is closed and keeps its things to itself</summary>
    public string OfferState =>
        Link is not { IsBought: false } link ? "bought"
        : link.IsFirst ? "active"
        : link.LinkedOfferContentModel.ContentVisibility switch
        {
            LinkedOfferContentModel.HiddenState.FullyHidden => "mystery",
            LinkedOfferContentModel.HiddenState.ContentHidden => "partial",
            _ => "locked",
        };
    public string BackgroundColor => BackgroundColorStateToString(Link?.BackgroundColor ?? default);
    public IReadOnlyList<PackAmountElementContentModel> Things => Link?.ShopBundleModel?.Reward.PackElementModels ?? [];

    /// <summary>What it costs less than its things would cost one by one.</summary>
    public string Badge =>
        Link is { LinkedOfferContentModel.DiscountLabelVisible: true, ShopBundleModel.ValueMultiplier: { } multiplier }
        && multiplier.Type != OfferValueMultiplierType.None
            ? Phrasel
                .GetPhrasel(Link.LinkedOfferContentModel.DiscountTranslationId)
                .Replace("{x}", multiplier.FormattedValue, StringComparison.OrdinalIgnoreCase)
            : "";

    public static string BackgroundColorStateToString(LinkedOfferContentModel.BackgroundColorState state) =>
        state == LinkedOfferContentModel.BackgroundColorState.Golden ? "golden" : "blue";
}

/// <summary>The gift of a link on its raft, in every kind of window.</summary>
public sealed class LinkedChainOfferSingleElement : BaseUpdatableView<ChainOfferSingleViewModel>
{
    public required TkButton contentButton;
    public required CompositeRewardElement packElement;
    public required LoadableImage icon;
    public required Label contentMorePackElementsText;
    public required Label progressBarPointsAmount;
    public required Label promoBadgeText;
    public required TimerTextCanvas unlockTimerElement;
    public required TkButton buyButton;
    public required PriceView buyButtonPriceElement;

    /// <summary>Over the price of a link whose turn has not come: it tells why.</summary>
    public required TkButton lockedButton;
    public required LoadableImage customBackground;
    public required Sequence highlight;

    [States("locked", "active", "bought", "partial", "mystery")]
    public required TarnhookStateSwitch offerStateSwitch;

    [States("golden", "blue")]
    public required TarnhookStateSwitch backgroundStateSwitch;

    public OrderedDelegate ContentClicked { get; } = new();
    public OrderedDelegate BuyClicked { get; } = new();
    public OrderedDelegate LockedClicked { get; } = new();

    public static readonly Template<LinkedChainOfferSingleElement> Card = new(
        "chains/card",
        ui =>
        {
            ui.Place(Centre(270, 400));
            var tile = ui.Button(Fill, Colour.White with { A = 0 });
            var shine = tile.Rays(Centre(460, 460).Up(70), Skin.Sun with { A = .7f });
            var ground = tile.Image(Fill.Inset(6, 6, 6, 14));
            ground.Node.Get<Picture>()!.Mode = PictureMode.Cover;
            tile.Picture(Top(100).Wide(264).Up(-166), "ui/raft").CatchesPointer = false;
            var things = tile.Group(Fill);
            var reward = things.Put(RewardElements.Named, Top(246).Wide(180).Up(-16));
            reward.actionButton.Node.Scale = default;
            // A press on the picture is one on the card.
            reward.Node.Add(new CanvasGroup { BlocksPointer = false });
            reward.button!.Node.Remove(reward.button);
            reward.button = null;
            var picture = things.Image(Top(190).Wide(190).Up(-30));
            var mystery = things.Text(Top(200).Up(-20), Skin.Text.Hero);
            mystery.Text = "?";
            var buy = tile.Button(Bottom(84).Inset(20, 0, 20, 0).Up(20), Skin.Green);
            var locked = tile.Icon(Spot(0, 1, 64, 64).Inset(26, 26, 0, 0), "lock");
            var tick = tile.Icon(Bottom(70).Wide(70).Up(26), "check");
            var timer = tile.Put(Countdowns.Edged, Bottom(44).Wide(180).Up(112));
            var why = tile.Button(Bottom(84).Inset(20, 0, 20, 0).Up(20), Colour.White with { A = 0 });
            return new()
            {
                contentButton = tile,
                packElement = reward,
                icon = picture,
                contentMorePackElementsText = tile.Text(Bottom(30).Up(104), Skin.Text.Small.Sized(27).Edged()),
                progressBarPointsAmount = tile.Chip(Spot(1, 1, 86, 42).Inset(0, 20, 14, 0), Skin.Gold),
                promoBadgeText = tile.Chip(Top(44).Wide(190).Up(20), Skin.Red),
                unlockTimerElement = timer,
                buyButton = buy,
                lockedButton = why,
                customBackground = ground,
                buyButtonPriceElement = buy.Put(Prices.OnButton, Fill.Inset(12, 0, 12, 0)),
                highlight = tile.Node.Sequence(
                    Step.Scale(tile, 1.03f, .5f, Curve.EaseOut),
                    Step.Scale(tile, 1, .5f, Curve.EaseOut),
                    Step.Wait(1.5f)
                ),
                offerStateSwitch = ui.Switch("locked", "active", "bought", "partial", "mystery")
                    .Change(
                        things,
                        g => g.Alpha,
                        (g, alpha) => g.Alpha = alpha,
                        null,
                        .75f,
                        ("active", 1f),
                        ("mystery", 1f),
                        ("bought", .4f)
                    )
                    .Show(locked, "locked", "partial", "mystery")
                    .Show(tick, "bought")
                    .Show(mystery, "mystery")
                    .Show(buy, "locked", "active", "partial", "mystery")
                    .Show(why, "locked", "partial", "mystery"),
                backgroundStateSwitch = ui.Child(Fill, "Colour").Switch("golden", "blue").Show(shine, "golden"),
            };
        }
    );

    public override void OnModelUpdated()
    {
        if (Model.Link is not { } link)
            return;
        var isMystery = Model.OfferState == "mystery";
        offerStateSwitch.ChangeState(Model.OfferState);
        backgroundStateSwitch.ChangeState(Model.BackgroundColor);
        packElement.Node.Active = !isMystery && !link.OverrideFirstPackElementIcon && Model.Things.Count > 0;
        icon.Node.Active = !isMystery && link.OverrideFirstPackElementIcon;
        if (packElement.Node.Active)
            packElement.Setup(ModelHandlers.PackModelHandlerInstance.Convert(Model.Things[0], skipDuplicate: true));
        if (icon.Node.Active)
            icon.Setup(link.Icon?.ToDefaultEntry());
        contentMorePackElementsText.Text = Model is { OfferState: "active" or "locked", Things.Count: > 1 }
            ? Phrasel.GetPhrasel("chains.more", Model.Things.Count - 1)
            : "";
        Show(progressBarPointsAmount, link.ProgressBarPoints > 0 ? $"×{link.ProgressBarPoints}" : "");
        Show(promoBadgeText, link.IsBought ? "" : Model.Badge);
        customBackground.ShowOrHide(link.LinkedOfferContentModel.BackgroundIcon);
        buyButton.Interactable = link.IsFirst;
        // A gift is taken by key; nobody pays by one.
        buyButton.IsMain = link is { IsFirst: true, ShopBundleShopItemModel.IsFree: true };
        unlockTimerElement.Node.Active = !link.IsFirst && !link.IsBought && !link.UnlockTime.IsFinished;
        unlockTimerElement.Setup(link.UnlockTime);
        if (link.IsFirst && !highlight.IsPlaying)
            highlight.Play();
        else if (!link.IsFirst && highlight.IsPlaying)
            highlight.Rewind();

        static void Show(Label chip, string text) => (chip.Text, chip.Node.Parent!.Active) = (text, text.Length > 0);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(contentButton.OnClick, ContentClicked.Invoke);
        Listen(buyButton.OnClick, BuyClicked.Invoke);
        Listen(lockedButton.OnClick, LockedClicked.Invoke);
    }
}

/// <inheritdoc cref="LinkedChainOfferSingleElement"/>
public sealed class ChainOfferSingleController
    : BaseController<LinkedChainOfferSingleElement, LinkedChainOfferModel, ChainOfferSingleViewModel, TarnhookContext>
{
    readonly PriceController priceController = new();
    readonly PriceModel price = new(0, "");

    public Action<LinkedChainOfferModel>? Opened { get; init; }
    public Action<LinkedChainOfferModel>? Bought { get; init; }

    protected override ChainOfferSingleViewModel CreateViewModel() => new() { Link = Model };

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(
            priceController,
            View.buyButtonPriceElement,
            Model.GetPriceModel() is { IsInApp: true } money ? money : price
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        LifeTimeDispatcher.RegisterEvent(Context.Game.CouponsManager.OnCouponsRefreshed, _ => Show());
        Dispatcher.RegisterEvent(View.ContentClicked, OnContentClicked);
        Dispatcher.RegisterEvent(View.BuyClicked, () => Bought?.Invoke(Model));
        Dispatcher.RegisterEvent(
            View.LockedClicked,
            () => Tell(View.lockedButton, Model.LinkedOfferContentModel.BuyButtonLockedTooltipTranslationId)
        );
    }

    /// <summary>What a link keeps to itself nobody sees before its turn.</summary>
    void OnContentClicked()
    {
        if (ViewModel.OfferState is "partial" or "mystery")
            Tell(View, Model.LinkedOfferContentModel.LockedTooltipTranslationId);
        else
            Opened?.Invoke(Model);
    }

    void Tell(INode about, string key) =>
        View.ControlAccess?.Overlay?.ShowTooltip(TooltipModel.CreateWithText(about, key, true), nonBlocking: true);

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show()
    {
        if (Model.GetPriceModel() is { } asked)
            price.Update(asked);
        ViewModel.Link = Model;
        ViewModel.NotifyChanged();
    }

    /// <summary>For a list: the cards of these links.</summary>
    public static UniformListAdapter<LinkedChainOfferModel> List(
        IController window,
        IEnumerable<LinkedChainOfferModel> links,
        Action<LinkedChainOfferModel> opened,
        Action<LinkedChainOfferModel> bought
    ) =>
        new TkUniformListAdapter<
            ChainOfferSingleController,
            LinkedChainOfferSingleElement,
            LinkedChainOfferModel,
            ChainOfferSingleViewModel,
            TarnhookContext
        >(window, LinkedChainOfferSingleElement.Card, links).WithControllerGenerator(() =>
            new() { Opened = opened, Bought = bought }
        );
}
