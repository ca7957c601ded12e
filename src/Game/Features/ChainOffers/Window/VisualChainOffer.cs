using System.Text.RegularExpressions;
using Tarnhook.Content;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.ChainOffers;

/// <summary>Announces a chain before its window opens.</summary>
public sealed class VisualChainOfferPopupState
    : BaseWindowState<
        VisualChainOfferPopupState,
        VisualChainOfferPopupMainController,
        VisualChainOfferPopupMainView,
        ChainOfferModel,
        TarnhookContext
    >,
        IOneAtATime;

/// <inheritdoc cref="VisualChainOfferPopupState"/>
public sealed class VisualChainOfferPopupMainController
    : BaseMainController<VisualChainOfferPopupMainView, ChainOfferModel, TarnhookContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, LeaveIfOver);
    }

    /// <summary>Also when it has run out behind another window.</summary>
    void LeaveIfOver()
    {
        if (!Model.CanBeBought)
            Context.GoBackToPreviousState();
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.showButton.OnClick,
            () => Context.ChangeState<VisualChainOfferWindowState, ChainOfferModel>(Model, ChangeStateFlag.Replace)
        );
    }
}

/// <inheritdoc cref="VisualChainOfferPopupState"/>
public sealed class VisualChainOfferPopupMainView : TkMainView<ChainOfferModel>
{
    public required TkButton showButton;
    public required Label titleText;
    public required PhraselText description;
    public required TimerTextCanvas timer;
    public required LoadableImage iconImage;
    public required Label discountText;

    [Window(typeof(VisualChainOfferPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<VisualChainOfferPopupMainView> Window = new(
        "chains/announced",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(900, 640), thing: "gift");
            var picture = popup.FramedPicture(Top(330).Inset(24, 66, 24, 0));
            return new()
            {
                closeButton = popup.Close,
                titleText = popup.Title,
                iconImage = picture,
                discountText = popup.Chip(Spot(1, 1, 200, 60).Inset(0, 96, 10, 0), Skin.Red),
                description = popup.Phrase(Bottom(70).Inset(50, 0, 50, 0).Up(152), Skin.Text.Body),
                timer = popup.Put(Countdowns.Text, Spot(0, 0, 240, 44).Inset(50, 0, 0, 60)),
                showButton = popup.FootButton(Skin.Blue, "chains.show"),
            };
        }
    )
    {
        Open = ChainExamples.Window<VisualChainOfferPopupState>("chain.sunrise"),
    };

    protected override void OnModelChanged(ChainOfferModel? oldModel, ChainOfferModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        titleText.Text = newModel.ShopTitle;
        description.Setup(newModel.ShopTitleDescription);
        timer.Setup(newModel.ExpireTime);
        iconImage.Setup(newModel.Style.ShopItem.ToDefaultEntry());
        discountText.ShowDiscount(newModel);
    }
}

static class ChainOfferDiscounts
{
    /// <summary>On a chip, which goes when there is none.</summary>
    public static void ShowDiscount(this Label chip, ChainOfferModel chain)
    {
        chip.Node.Parent!.Active = chain.HasDiscount;
        if (chain.HasDiscount)
            chip.Text = Regex.Replace(
                Phrasel.GetPhrasel(chain.DiscountLabel),
                "{.}",
                chain.ValueMultiplier.FormattedValue
            );
    }
}

/// <summary>A chain before its picture, with the best that is still out of sight beside it.</summary>
public sealed class VisualChainOfferWindowState
    : BaseWindowState<
        VisualChainOfferWindowState,
        VisualChainOfferWindowController,
        ChainOfferView,
        ChainOfferModel,
        TarnhookContext
    >
{
    [Window(typeof(VisualChainOfferWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<ChainOfferView> Layout = new(
        "chains/visual",
        ui =>
        {
            var (_, room, make) = ChainOfferLayouts.Popup(ui, 1740, 720);
            var list = room.List(Fill.Inset(90, 0, 410, 0), Flow.Right(20).InMiddle());
            var view = make(list);
            view.anchor = list.Node.Add(new ViewContainerAnchor { Container = list });
            view.goToFirstButton = room.RoundButton(Spot(0, .5f, 76, 76), "back");
            view.goToLastButton = room.RoundButton(Spot(1, .5f, 76, 76).Inset(0, 0, 320, 0), "right");
            var aside = room.Panel(Spot(1, .5f, 290, 486).Inset(0, 0, 10, 0), Skin.Popup);
            aside.Phrase(Top(44).Inset(16, 10, 16, 0), Skin.Text.Value.In(Skin.Sun), "chains.featured");
            view.featured = aside.Put(LinkedChainOfferSingleElement.Card, Centre(270, 400).Up(-22));
            view.featured.Node.Scale = new(.96f, .96f, 1);
            aside.Node.Active = false;
            return view;
        }
    )
    {
        Open = ChainExamples.Window<VisualChainOfferWindowState>("chain.sunrise"),
    };
}

/// <inheritdoc cref="VisualChainOfferWindowState"/>
public sealed class VisualChainOfferWindowController : ChainOfferController
{
    protected override IReadOnlyList<LinkedChainOfferModel> Links => Model.LinkedOfferStates;
}

/// <summary>A link, and the chain that it belongs to.</summary>
public sealed record LinkedOfferPreviewModel(LinkedChainOfferModel Link, ChainOfferModel Chain) : IModel;

/// <summary>Everything that a link holds.</summary>
public sealed class LinkedChainOfferPreviewWindowState
    : BaseWindowState<
        LinkedChainOfferPreviewWindowState,
        LinkedChainOfferPreviewController,
        LinkedChainOfferPreviewWindow,
        LinkedOfferPreviewModel,
        TarnhookContext
    >;

/// <inheritdoc cref="LinkedChainOfferPreviewWindowState"/>
public sealed class LinkedChainOfferPreviewController
    : BaseMainController<LinkedChainOfferPreviewWindow, LinkedOfferPreviewModel, TarnhookContext>
{
    readonly PriceController priceController = new();
    bool isBuying;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        ShowPrice();
    }

    void ShowPrice()
    {
        if (Model.Link.GetPriceModel() is { } price)
            SetupChild(priceController, View.price, price);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        LifeTimeDispatcher.RegisterEvent(Context.Game.CouponsManager.OnCouponsRefreshed, _ => ShowPrice());
        Dispatcher.RegisterEvent(View.buy.OnClick, Buy);
        Dispatcher.RegisterEvent(
            View.RewardClicked,
            reward => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess)
        );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Chain, ChainOfferModelUpdate);
    }

    void ChainOfferModelUpdate()
    {
        if (!Model.Chain.CanBeBought && !isBuying)
            Context.GoBackToPreviousState();
        else
            View.UpdateButtonState();
    }

    async Task Buy()
    {
        if (isBuying || !Model.Link.IsFirst)
            return;
        isBuying = true;
        var hasBought = false;
        try
        {
            hasBought = await Context.Game.BuyLink(Model.Link);
        }
        finally
        {
            isBuying = false;
            // The chain may have run out meanwhile.
            if (hasBought || Model is { Chain.CanBeBought: false })
                Context.GoBackToPreviousState();
        }
    }
}

/// <inheritdoc cref="LinkedChainOfferPreviewWindowState"/>
public sealed class LinkedChainOfferPreviewWindow : TkMainView<LinkedOfferPreviewModel>
{
    public required Label windowTitle;
    public required ViewContainer group;
    public required TkButton buy;
    public required PriceView price;
    public required PhraselText tooltip;

    public OrderedDelegate<RewardData> RewardClicked { get; } = new();

    [Window(typeof(LinkedChainOfferPreviewWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<LinkedChainOfferPreviewWindow> Window = new(
        "chains/link",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(900, 620), face: Ground.Wood);
            popup.Rays(Centre(700, 700).Up(20), Skin.Sun with { A = .5f });
            var buy = popup.FootButton(Skin.Green);

            return new()
            {
                closeButton = popup.Close,
                windowTitle = popup.Title,
                group = popup.List(Top(300).Inset(40, 130, 40, 0), Flow.Right(26).InMiddle()),
                buy = buy,
                price = buy.Put(Prices.OnButton, Fill.Inset(20, 0, 20, 0)),
                tooltip = popup.Phrase(Bottom(44).Inset(40, 0, 40, 0).Up(100), Skin.Text.Label),
            };
        }
    )
    {
        Open = Examples.Window<LinkedChainOfferPreviewWindowState, LinkedOfferPreviewModel>(_ =>
        {
            var chain = ChainExamples.Chain("chain.sunrise");
            return new(chain.LinkedOfferStates[1], chain);
        }),
    };

    protected override void OnModelChanged(LinkedOfferPreviewModel? oldModel, LinkedOfferPreviewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        windowTitle.Text = newModel.Link.ShopBundleShopItemModel?.ShopTitle ?? newModel.Chain.ShopTitle;
        group.Setup(
            new TkUniformListAdapter<IPackElementModel>(
                RewardElements.Named,
                ModelHandlers.PackModelHandlerInstance.Convert(newModel.Link.ShopBundleModel?.Reward)
            ).WithAction(element => Things.Tells((BaseRewardElement)element, RewardClicked.Invoke))
        );
        UpdateButtonState();
    }

    public void UpdateButtonState()
    {
        if (Model is not { Link: var link })
            return;
        buy.Node.Active = !link.IsBought;
        buy.Interactable = link.IsFirst;
        tooltip.Node.Active = !link.IsBought && !link.IsFirst;
        tooltip.Setup(link.LinkedOfferContentModel.BuyButtonLockedTooltipTranslationId);
    }
}

/// <summary>For pictures.</summary>
static class ChainExamples
{
    /// <summary>One link is bought, the next is open.</summary>
    public static ChainOfferModel Chain(string id)
    {
        var content = LiveContent.GetChainOffer(id)!;
        var info = new ChainOfferInfo
        {
            id = id,
            remainingSeconds = 100_000,
            progressPoints = content.Offers[0].ProgressBarPoints,
        };
        info.linkedOffersStates.AddRange(
            content.Offers.Select(
                (link, i) =>
                    new LinkedOfferState
                    {
                        id = link.Id,
                        state =
                            i == 0 ? LinkedOfferState.State.BOUGHT
                            : i == 1 ? LinkedOfferState.State.ACTIVE
                            : LinkedOfferState.State.LOCKED,
                    }
            )
        );
        return new(
            content,
            info,
            content.Offers.ConvertAll(link =>
                LiveContent.GetShopBundle(link.ShopBundleId) is { } bundle ? new ShopBundleModel(bundle) : null
            )
        );
    }

    public static Action Window<TState>(string chain)
        where TState : class, IWindowState<TState, ChainOfferModel>, new() =>
        Examples.Window<TState, ChainOfferModel>(_ => Chain(chain));
}
