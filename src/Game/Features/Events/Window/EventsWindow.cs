using Tarnhook.Content;
using Tarnhook.Features.ChainOffers;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <summary>One event: its days of goals, its rewards, and who leads. It closes to the main screen.</summary>
public sealed class EventsWindowState
    : BaseWindowState<
        EventsWindowState,
        EventsWindowMainController,
        EventsWindowMainView,
        ShortEventModel,
        TarnhookContext
    >,
        IClearStackState;

/// <inheritdoc cref="EventsWindowState"/>
public sealed class EventsWindowMainController : EventsTemplateMainController<EventsWindowMainView, ShortEventModel>
{
    protected override IEnumerable<TabPage> Panels
    {
        get
        {
            foreach (var group in Model.TargetGroups)
                yield return TabPage.Of(
                    group.Content.Id,
                    group.Content.TitleKey,
                    EventGoalsView.Page,
                    new EventGoalsController(),
                    group,
                    group.ClaimCounter
                );
            yield return TabPage.Of(
                "rewards",
                "events.rewards",
                EventRewardsView.Page,
                new EventRewardsController(),
                Model
            );
            if (Model.ShowRanking && Model.Status.State != EventState.Approaching)
                yield return TabPage.Of(
                    "ranking",
                    "events.ranking",
                    EventRankingView.Page,
                    new EventRankingController(),
                    Model
                );
        }
    }

    protected override string? FirstPanel => Model.CurrentTargetsGroup?.Content.Id;

    protected override void SendEventSeenNotification() =>
        Context.Game.ShortEventManager.SendEventSeenNotification(Model.Id);

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.ClaimAllClicked,
            () => Context.Game.ShortEventManager.ClaimAllGoalRewards(Model.Id)
        );
        Dispatcher.RegisterEvent(View.offer.offerPackMsButton.OnClick, OpenOffer);
        Dispatcher.RegisterEvent(View.standing.nextReward.RewardClicked, Explain);
        Dispatcher.RegisterEvent(
            View.shopButton.OnClick,
            () => Context.Game.StandaloneShopManager.OpenStandaloneShop(Model.Shop)
        );
    }

    void OpenOffer()
    {
        if (Model.EmbeddedOffer is OfferPackModel pack)
            Context.Game.OpenOffer(pack, ChangeStateFlag.Add, PurchaseSourceType.EVENT_GOALS);
        else if (Model.EmbeddedOffer is ChainOfferModel chain)
            Context.Game.ChainOfferManager.SetChainOfferState(chain);
    }

    void Explain(RewardData reward) => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess);
}

/// <inheritdoc cref="EventsWindowState"/>
public sealed class EventsWindowMainView : EventsTemplateMainView<ShortEventModel>
{
    public required EventStandingView standing;
    public required TkButton claimAllButton;

    /// <summary>What is offered to the player while the event is on.</summary>
    public required OfferPackMsElementView offer;

    /// <summary>What the event counts can be spent there.</summary>
    public required TkButton shopButton;

    public OrderedDelegate ClaimAllClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimAllButton.OnClick, ClaimAllClicked.Invoke);
    }

    public override void OnModelUpdated()
    {
        standing.Setup(Model);
        shopButton.Node.Active = Model.Shop is not null;
        // One has a button of its own.
        claimAllButton.Node.Active = Model.GoalRewardsToClaim > 1;
        var mode = OfferPackMsElementViewModel.GetOfferPackMsElementMode(Model.EmbeddedOffer);
        offer.Node.Active =
            Model.EmbeddedOffer is { CanBeBought: true }
            && mode != OfferPackMsElementMode.None
            && !claimAllButton.Node.Active;
        if (offer.Node.Active)
            offer.Setup(new() { Offer = Model.EmbeddedOffer, Mode = mode });
    }

    [Window(typeof(EventsWindowState))]
    public static readonly Template<EventsWindowMainView> Window = new(
        "events/window",
        ui =>
        {
            var frame = ui.EventWindow("events.title");
            return new()
            {
                closeButton = frame.Close,
                header = frame.Header,
                panels = frame.Panels,
                standing = frame.About.Put(
                    EventStandingView.Element,
                    Top(EventStandingView.Height).Up(-EventHeaderView.Height)
                ),
                offer = frame.About.Put(OfferPackMsElementView.Element, Bottom(130).Wide(290).Up(24)),
                shopButton = frame.About.RoundButton(Spot(1, 1, 84, 84).Inset(0, 18, 18, 0), "shop"),
                claimAllButton = frame.About.Button(
                    Bottom(84).Inset(50, 0, 50, 0).Up(24),
                    Skin.Gold,
                    "events.claimAll"
                ),
            };
        }
    )
    {
        Open = Examples.In(game =>
            game.EventManager.OpenEventWindow(
                game.EventManager.AllEvents.First(each => each is ShortEventModel and not FlashEventModel)
            )
        ),
    };
}

/// <summary>How the player stands in an event: his points, his place, and what comes next.</summary>
public sealed class EventStandingView : BaseUpdatableView<ShortEventModel>
{
    public const float Height = 440;

    public required Label points;
    public required Label placeText;
    public required Bar bar;
    public required Label next;
    public required CompositeRewardElement nextReward;

    /// <summary>He wins more here than others.</summary>
    public required Node vip;

    public override void OnModelUpdated()
    {
        vip.Active = Model.IsVip;
        points.Text = Phrasel.GetPhrasel("events.points", Model.Progress);
        placeText.Node.Active = Model.ShowRanking;
        placeText.Text = Phrasel.GetPhrasel(
            Model.MyPlace > 0 ? "events.among" : "events.unplaced",
            Model.Content.Ranking?.TopSize ?? 0,
            Model.MyPlace
        );
        bar.Value = Model.ShareOfNextThreshold;
        var threshold = Model.NextThreshold;
        next.Text = threshold is null
            ? Phrasel.GetPhrasel("events.allWon")
            : Phrasel.GetPhrasel("events.next", threshold.GoalPoints - Model.Progress);
        nextReward.Show(threshold?.Reward.FirstOrDefault());
    }

    public static readonly Template<EventStandingView> Element = new(
        "events/standing",
        ui =>
        {
            ui.Place(Centre(470, Height));
            var reward = ui.Put(RewardElements.Element, Top(200).Wide(180).Up(-232));
            reward.Node.Scale = new(.9f, .9f, 1);
            return new()
            {
                placeText = ui.Text(Top(38).Inset(24, 0, 24, 0).Up(-50), Skin.Text.Value.Sized(30)),
                points = ui.Text(Top(42).Inset(80, 0, 80, 0).Up(-4), Skin.Text.Value),
                bar = ui.Bar(Top(34).Inset(36, 0, 36, 0).Up(-106), Skin.Gold),
                next = ui.Text(Top(70).Inset(30, 0, 30, 0).Up(-152), Skin.Text.Label with { Wrap = true }),
                nextReward = reward,
                vip = ui.Icon(Spot(1, 1, 48, 48).Inset(0, 16, 20, 0), "crown").Node,
            };
        }
    );
}

static class EventRewards
{
    extension(CompositeRewardElement slot)
    {
        /// <summary>Empty for none.</summary>
        public void Show(PackAmountElementContentModel? element)
        {
            slot.Node.Active = element is not null;
            if (element is not null)
                slot.Setup(ModelHandlers.PackModelHandlerInstance.Convert(element));
        }
    }
}
