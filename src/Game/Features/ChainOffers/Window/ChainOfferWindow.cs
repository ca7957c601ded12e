using Tarnhook.Content;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.ChainOffers;

/// <summary>What all windows of chains have: the links in a list, and the time that is left.</summary>
public sealed class ChainOfferView : TkMainView<ChainOfferModel>
{
    public required Label titleText;
    public required Label progressText;
    public required TimerTextCanvas timer;
    public required ViewContainer offers;

    /// <summary>On which its gifts float.</summary>
    public required GroundFace water;
    public required Node complete;
    public required LoadableImage completeIcon;
    public PhraselText? description;

    // Of long chains, where not all links can be seen.
    public ViewContainerAnchor? anchor;
    public TkButton? goToFirstButton;
    public TkButton? goToLastButton;

    // Of strips that go by one card: there where their ends are further away.
    public TkButton? rewindLeftButton;
    public TkButton? rewindRightButton;

    /// <summary>The best link that is still out of sight.</summary>
    public LinkedChainOfferSingleElement? featured;

    // Of chains whose links bring points.
    public ChainOfferRewardProgressBarView? progressBar;

    public OrderedDelegate GoToFirstButtonClicked { get; } = new();
    public OrderedDelegate GoToLastButtonClicked { get; } = new();
    public OrderedDelegate RewindLeftButtonClicked { get; } = new();
    public OrderedDelegate RewindRightButtonClicked { get; } = new();
    public OrderedDelegate ScrollRectChanged { get; } = new();

    protected override void OnModelChanged(ChainOfferModel? oldModel, ChainOfferModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        titleText.Text = newModel.ShopTitle;
        description?.Setup(newModel.ShopTitleDescription);
        water.Show(newModel.Style.Background);
        Refresh();
    }

    /// <summary>Before the view has a chain there is nothing to show.</summary>
    public void Refresh()
    {
        if (Model is null)
            return;
        timer.Setup(Model.ExpireTime);
        progressText.Text = $"{Phrasel.GetPhrasel("progress")} {Model.GetProgressText()}";
        complete.Active = Model.IsFullyBought;
        if (Model.IsFullyBought)
            completeIcon.ShowOrHide(Model.Style.ResultIcon);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(goToFirstButton?.OnClick, GoToFirstButtonClicked.Invoke);
        Listen(goToLastButton?.OnClick, GoToLastButtonClicked.Invoke);
        Listen(rewindLeftButton?.OnClick, RewindLeftButtonClicked.Invoke);
        Listen(rewindRightButton?.OnClick, RewindRightButtonClicked.Invoke);
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        if (anchor is not null)
            offers.Above<ScrollArea>()!.Moved += _ => ScrollRectChanged.Invoke();
    }
}

/// <summary>Sells the links of a chain. The kinds of windows differ in which of them they show.</summary>
public abstract class ChainOfferController : BaseMainController<ChainOfferView, ChainOfferModel, TarnhookContext>
{
    /// <summary>So little of a card is not missed.</summary>
    const float Margin = 20;

    readonly ChainOfferRewardProgressBarController progressBar = new();
    readonly ChainOfferSingleController featured;
    LinkedChainOfferModel? shownFeatured;

    /// <summary>What is bought gives way to what comes next.</summary>
    UniformListAdapter<LinkedChainOfferModel>? cards;
    bool isBuying;
    bool isLeaving;

    /// <summary>Some servers take a chain away with its last link.</summary>
    bool hasBoughtLast;

    protected ChainOfferController() =>
        featured = new() { Opened = Open, Bought = link => MainThread.Forget(Buy(link)) };

    protected abstract IReadOnlyList<LinkedChainOfferModel> Links { get; }

    /// <summary>Between two cards; none where they stand alone.</summary>
    protected virtual ITemplate? Separator => null;

    /// <summary>The arrows lead by one card, not to the next one that can be bought and to the last.</summary>
    protected virtual bool GoesByOne => false;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        Fill();
        if (View.anchor is { } anchor)
            anchor.MoveToElementImmediately(Position(FirstActive));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(Context.Game.ChainOfferManager.OffersChanged, OnModelUpdated);
        Dispatcher.RegisterEvent(View.GoToFirstButtonClicked, () => Go(GoesByOne ? InMiddle - 1 : FirstActive));
        Dispatcher.RegisterEvent(View.GoToLastButtonClicked, () => Go(GoesByOne ? InMiddle + 1 : Links.Count - 1));
        Dispatcher.RegisterEvent(View.RewindLeftButtonClicked, () => Go(0));
        Dispatcher.RegisterEvent(View.RewindRightButtonClicked, () => Go(Links.Count - 1));
        Dispatcher.RegisterEvent(View.ScrollRectChanged, OnScrolled);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnModelUpdated);
    }

    int FirstActive => Math.Max(0, Links.ToList().FindIndex(link => link.IsFirst));

    int Position(int link) => Separator is null ? link : 2 * link;

    /// <summary>Nowhere when all are bought and the strip is empty.</summary>
    void Go(int link) => View.anchor?.MoveToElement(Position(Math.Min(Math.Max(0, link), Links.Count - 1)));

    int InMiddle => Enumerable.Range(0, Links.Count).MinBy(i => MathF.Abs(OutOfSight(i).Ahead - OutOfSight(i).Behind));

    void OnScrolled()
    {
        UpdateSkipButtons();
        UpdateFeaturedOffer();
    }

    /// <summary>A list that has just been filled has its places by the next frame.</summary>
    async Task ShowWhatIsOutOfSight()
    {
        await Frames.Next();
        if (Status != Status.Destroyed)
            OnScrolled();
    }

    /// <summary>It goes when it can be seen in its own place.</summary>
    void UpdateFeaturedOffer()
    {
        if (View.featured is not { } element || View.offers.CreatedElements.Count == 0)
            return;
        var next = Links
            // Most of it.
            .Where(
                (link, i) =>
                    link is { IsFeatured: true, IsBought: false }
                    && OutOfSight(i).Ahead > View.offers.GetRectForElement(Position(i)).Size.X / 2
            )
            .FirstOrDefault();
        element.Node.Parent!.Active = next is not null;
        if (next is null || next == shownFeatured)
            return;
        if (shownFeatured is null)
            SetupChild(featured, element, next);
        else
            featured.Setup(next);
        shownFeatured = next;
    }

    /// <summary>How far a card lies beyond the edge to which one reads, and beyond the other; below zero within.</summary>
    (float Ahead, float Behind) OutOfSight(int link)
    {
        var scroll = View.offers.Above<ScrollArea>()!;
        var width = scroll.Viewport.Size.X;
        var start = scroll.Normalized.X * MathF.Max(0, scroll.Content.Size.X - width);
        var card = View.offers.GetRectForElement(Position(link));
        var (left, right) = (start - card.X, card.XMax - start - width);
        return View.offers.Node.IsMirrored ? (left, right) : (right, left);
    }

    void UpdateSkipButtons()
    {
        if (View is not { goToFirstButton: { } first, goToLastButton: { } last })
            return;
        var isEmpty = View.offers.CreatedElements.Count == 0;
        first.Interactable = !isEmpty && OutOfSight(GoesByOne ? 0 : FirstActive).Behind > Margin;
        last.Interactable = !isEmpty && OutOfSight(Links.Count - 1).Ahead > Margin;
        var isLong = !isEmpty && Links.Count > 2;
        View.rewindLeftButton?.Node.Active = isLong && OutOfSight(1).Behind > Margin;
        View.rewindRightButton?.Node.Active = isLong && OutOfSight(Links.Count - 2).Ahead > Margin;
    }

    void Fill()
    {
        if (cards is null)
        {
            cards = ChainOfferSingleController.List(this, Links, Open, link => MainThread.Forget(Buy(link)));
            View.offers.Animations.Reorder = new ConstantTimeReorderAnimation(.4f, Curve.EaseOut);
            View.offers.Setup(Separator is { } between ? new SeparatorListAdapter(cards, between) : cards);
        }
        else
            cards.Reorder([.. Links]);
        MainThread.Forget(ShowWhatIsOutOfSight());
        if (View.progressBar is not { } bar)
            return;
        bar.Node.Active = Model is { UsesProgressBarPoints: true, ProgressRewardsLeft: > 0 };
        if (Model.UsesProgressBarPoints)
            SetupChild(progressBar, bar, Model);
    }

    /// <summary>Nobody is thrown out of a purchase: the window goes when that has ended.</summary>
    void OnModelUpdated()
    {
        if (isBuying || isLeaving)
            return;
        if (!Model.CanBeBought)
        {
            MainThread.Forget(Leave(hasBoughtLast ? "chains.allBought" : "chains.expired"));
            return;
        }
        View.Refresh();
        Fill();
        Go(FirstActive);
    }

    void Open(LinkedChainOfferModel link) =>
        Context.ChangeState<LinkedChainOfferPreviewWindowState, LinkedOfferPreviewModel>(
            new(link, Model),
            ChangeStateFlag.Add
        );

    /// <summary>On its bar, and nowhere else: the main screen and the shop have no more of a chain that is bought.</summary>
    bool HasPresent => View.progressBar is not null && new ChainOfferProgressPointsRewardsModel(Model).CanClaim;

    async Task Buy(LinkedChainOfferModel link)
    {
        if (isBuying || !link.IsFirst || !Model.CanBeBought)
            return;
        isBuying = true;
        var isLast = Model.NotBoughtOffers.TrueForAll(each => each == link);
        try
        {
            hasBoughtLast =
                await Context.Game.BuyLink(link, () => View.ControlAccess.BlockWhile(() => ShowBought(link))) && isLast;
        }
        finally
        {
            isBuying = false;
            if (Status != Status.Destroyed)
                OnModelUpdated();
        }
        if (Status != Status.Destroyed && Model.IsFullyBought && !HasPresent)
            await Leave("chains.allBought");
    }

    /// <summary>The card jumps for joy, before the player sees what was in it.</summary>
    async Task ShowBought(LinkedChainOfferModel link)
    {
        if (cards?.GetPositionForModel(link) is >= 0 and var place)
            if (View.offers.TryGetCreateElement(Position(place), out var card))
                await Sequence.RunAsync(View, View.Node.Lifetime, Step.Punch(card.Element, .14f, .35f));
    }

    async Task Leave(string reason)
    {
        if (isLeaving)
            return;
        isLeaving = true;
        await Context
            .Game.PopupsManager.OpenPopup(
                BasePopupModel.CreateOkPopupModel(Model.ShopTitle, Phrasel.GetPhrasel(reason), PopupType.Info, "ok")
            )
            .WaitForClose();
        Context.GoBackToPreviousState();
    }
}

/// <summary>The frames that the windows of chains share.</summary>
static class ChainOfferLayouts
{
    extension(Game game)
    {
        /// <summary>Pays for the link whose turn it is, and hands over what is in it.</summary>
        /// <param name="paid">Between the two.</param>
        public async Task<bool> BuyLink(LinkedChainOfferModel link, Func<Task>? paid = null)
        {
            if (
                link is not { IsFirst: true, ShopBundleShopItemModel: { } item }
                || await game.ShopManager.Buy(item, PurchaseSourceType.SHOP_DIRECT) is not { } reward
            )
                return false;
            if (paid is not null)
                await paid();
            await game.ClaimableRewardManager.ClaimRewardAsync(
                reward,
                item.AutoClaim
                    is AutoClaimEnumProto.SKIP_CLAIM_EVERYWHERE
                        or AutoClaimEnumProto.SKIP_CLAIM_ON_MAINSCREEN
            );
            return true;
        }
    }

    /// <summary>A popup whose gifts float on a water.</summary>
    /// <param name="foot">Room for more, below the cards.</param>
    public static (PopupPanel Popup, Node Room, Func<ViewContainer, ChainOfferView> Make) Popup(
        Node ui,
        float width,
        float height,
        float foot = 70
    )
    {
        var popup = ui.PopupWindow(Centre(width, height), face: Ground.Water);
        popup.Face!.Line = .36f;
        var description = popup.Phrase(Top(50).Inset(304, 106, 304, 0), Skin.Text.Body.Edged());
        var timer = popup.Put(Countdowns.Edged, Spot(0, 1, 230, 44).Inset(44, 108, 0, 0));
        var progress = popup.Text(Spot(1, 1, 250, 44).Inset(0, 108, 44, 0), Skin.Text.Value.Sized(30).ToRight.Edged());
        var room = popup.Child(Fill.Inset(40, 170, 40, foot), "Room");
        return (
            popup,
            room,
            offers =>
            {
                var (complete, icon) = Complete(room);
                return new()
                {
                    closeButton = popup.Close,
                    titleText = popup.Title,
                    description = description,
                    timer = timer,
                    progressText = progress,
                    water = popup.Face!,
                    offers = offers,
                    complete = complete,
                    completeIcon = icon,
                };
            }
        );
    }

    public static (Node Plate, LoadableImage Icon) Complete(Node room)
    {
        var plate = room.Panel(Centre(560, 120), Skin.Panel);
        var icon = plate.Image(Left(70).High(70).Along(30));
        plate.Phrase(Fill.Inset(120, 10, 20, 10), Skin.Text.Heading, "chains.allBought");
        return (plate.Node, icon);
    }
}
