/*
 * Three popups that sell the links of a chain as a row of cards. Each state's template builds the
 * same kind of view, with or without arrows and a bar, and its controller only tells the shared
 * base controller which links to show and how the arrows move. The base asks for those links again
 * whenever it fills the list or looks for a card, so their order has to match the order of the
 * cards.
 */
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.ChainOffers;

/// <summary>Six links side by side; those that are bought make room at the end.</summary>
public sealed class ChainOfferNewPopupState
    : BaseWindowState<
        ChainOfferNewPopupState,
        ChainOfferNewPopupController,
        ChainOfferView,
        ChainOfferModel,
        TarnhookContext
    >,
        IOneAtATime
{
    [Window(typeof(ChainOfferNewPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<ChainOfferView> Layout = new(
        "chains/new",
        ui =>
        {
            // This view gets no anchor and no arrows, so the base controller's moves to a card and
            // its updates of the arrows do nothing here.
            var (_, room, make) = ChainOfferLayouts.Popup(ui, 1800, 690);
            return make(room.List(Fill, Flow.Right(20).InMiddle()));
        }
    )
    {
        Open = ChainExamples.Window<ChainOfferNewPopupState>("chain.tide"),
    };
}

/// <inheritdoc cref="ChainOfferNewPopupState"/>
public sealed class ChainOfferNewPopupController : ChainOfferController
{
    const int OFFERS_TO_SHOW = 6;

    /// <summary>
    /// Worked out at each access. A null from the model becomes an empty list, because the base
    /// controller counts and searches the links without a null check.
    /// </summary>
    protected override IReadOnlyList<LinkedChainOfferModel> Links =>
        Model.GetOffersToShowInNewVersion(OFFERS_TO_SHOW) ?? [];
}

/// <summary>A strip to be moved card by card, over a bar for points.</summary>
public sealed class ChainOfferMovablePopupState
    : BaseWindowState<
        ChainOfferMovablePopupState,
        ChainOfferMovablePopupController,
        ChainOfferView,
        ChainOfferModel,
        TarnhookContext
    >,
        IOneAtATime
{
    [Window(typeof(ChainOfferMovablePopupState), Size = WindowSize.POPUP)]
    public static readonly Template<ChainOfferView> Layout = new(
        "chains/movable",
        ui =>
        {
            // The last number keeps 230 free below the cards. The bar takes 150 of that, raised by
            // 50, so it reaches up to 200 and stays clear of them.
            var (popup, room, make) = ChainOfferLayouts.Popup(ui, 1300, 850, 230);
            var list = room.List(Fill.Inset(90, 0, 90, 0), Flow.Right(20).InMiddle());
            var view = make(list);
            // The controller scrolls through this anchor, and the view reports scrolling only when
            // it is set; without it the arrows would not follow the strip.
            view.anchor = list.Node.Add(new ViewContainerAnchor { Container = list });
            view.goToFirstButton = room.RoundButton(Spot(0, .5f, 76, 76), "back");
            view.goToLastButton = room.RoundButton(Spot(1, .5f, 76, 76), "right");
            view.rewindLeftButton = room.RoundButton(Spot(0, .5f, 56, 56).Along(10).Up(-82), "first");
            view.rewindRightButton = room.RoundButton(Spot(1, .5f, 56, 56).Along(-10).Up(-82), "last");
            view.progressBar = popup.Put(ChainOfferRewardProgressBarView.Bar, Bottom(150).Inset(90, 0, 90, 0).Up(50));
            return view;
        }
    )
    {
        Open = ChainExamples.Window<ChainOfferMovablePopupState>("chain.current"),
    };
}

/// <inheritdoc cref="ChainOfferMovablePopupState"/>
public sealed class ChainOfferMovablePopupController : ChainOfferController
{
    /// <summary>
    /// An arrow leads to the neighbour of the card nearest the middle: from card 3 to 2 or 4. The
    /// base keeps the target between the first card and the last.
    /// </summary>
    protected override bool GoesByOne => true;
    protected override IReadOnlyList<LinkedChainOfferModel> Links => Model.LinksInStrip();
}

/// <summary>A row of the links that are still to be bought.</summary>
public sealed class ChainOfferCarouselPopupState
    : BaseWindowState<
        ChainOfferCarouselPopupState,
        ChainOfferCarouselPopupController,
        ChainOfferView,
        ChainOfferModel,
        TarnhookContext
    >,
        IOneAtATime
{
    [Window(typeof(ChainOfferCarouselPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<ChainOfferView> Layout = new(
        "chains/carousel",
        ui =>
        {
            var (_, room, make) = ChainOfferLayouts.Popup(ui, 1300, 690);
            return make(room.List(Fill, Flow.Right(20).InMiddle()));
        }
    )
    {
        Open = ChainExamples.Window<ChainOfferCarouselPopupState>("chain.reef"),
    };
}

/// <inheritdoc cref="ChainOfferCarouselPopupState"/>
public sealed class ChainOfferCarouselPopupController : ChainOfferController
{
    protected override IReadOnlyList<LinkedChainOfferModel> Links => Model.LinksInStrip();
}

static class ChainOfferStrips
{
    /// <summary>
    /// Both the fewest unbought links that are shown as they are and the number asked for
    /// otherwise: with 3 left just those are shown, with 2 left the model is asked for 3.
    /// </summary>
    const int OFFERS_TO_SHOW = 3;

    /// <summary>What is still to be bought. The end of the chain keeps bought ones, so that the strip stays full.</summary>
    public static IReadOnlyList<LinkedChainOfferModel> LinksInStrip(this ChainOfferModel chain) =>
        chain.NotBoughtOffers is { Count: >= OFFERS_TO_SHOW } left
            ? left
            : chain.GetOffersToShowInNewVersion(OFFERS_TO_SHOW) ?? [];
}
