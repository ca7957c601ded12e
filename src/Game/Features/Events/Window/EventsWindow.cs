using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.ChainOffers;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Shop;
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
        IClearStackState
{
    public ShortEventModel Event => StateModel;
}

/// <inheritdoc cref="EventsWindowState"/>
public sealed class EventsWindowMainController : ShortEventController<EventsWindowMainView, ShortEventModel>
{
    static readonly AssetBundleEntryModel closed = AssetBundleEntryModel.Create("icons", "lock"),
        hard = AssetBundleEntryModel.Create("icons", "medal");

    /// <summary>A day that has begun, or that the player has opened, loses its padlock.</summary>
    protected override object GoalsNow => Model.TargetGroups.Count(group => !group.IsClosed);

    protected override bool HasRanking => Model.ShowRanking && Model.Status.State != EventState.Approaching;

    protected override IEnumerable<TabPage> Panels
    {
        get
        {
            foreach (var group in Model.TargetGroups)
            {
                var day = TabPage.Of(
                    group.Content.Id,
                    group.Content.TitleKey,
                    EventGoalsView.Page,
                    new EventGoalsController(),
                    group,
                    group.ClaimCounter
                );
                day.Text = group.GroupTitle;
                day.Icon = (
                    group.IsClosed ? closed
                    : group.IsHardDifficulty ? hard
                    : group.Content.TabIcon
                )?.ToDefaultEntry();
                yield return day;
            }
            yield return Rewards;
            if (HasRanking)
                yield return Ranking;
        }
    }

    protected override string? FirstPanel => Model.CurrentTargetsGroup?.Content.Id;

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
    public required SwimmingFish fish;
    public required GroundFace water;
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
        fish.Show(Model.Figure);
        water.Show(Model);
        shopButton.Node.Active = Model.Shop is not null;
        // One has a button of its own.
        claimAllButton.Node.Active = Model.GoalRewardsToClaim > 1 && LiveContent.Settings.ClaimAllEventGoals;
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
            var scene = ui.EventScene(isShort: false);
            return new()
            {
                closeButton = scene.Frame.Close,
                header = scene.Header,
                panels = scene.Panels,
                standing = scene.Standing,
                fish = scene.Fish,
                water = scene.Frame.Ground,
                offer = scene.Above.Put(OfferPackMsElementView.Element, Spot(1, 1, 290, 130).Inset(0, 364, 48, 0)),
                shopButton = scene.Frame.Stage.RoundButton(Spot(1, 1, 80, 80).Inset(0, 104, 48, 0), "shop"),
                claimAllButton = scene.Above.Button(
                    Spot(1, 1, 380, 88).Inset(0, 400, 48, 0),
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

static class EventGrounds
{
    extension(GroundFace water)
    {
        /// <summary>Its own water in its own light, where the design has one.</summary>
        public void Show(ShortEventModel model)
        {
            water.Show(model.Content.Assets.Background ?? model.Thumbnail);
            if (model.Content.Assets.BackgroundColor is { Length: > 0 } light)
                water.Tint = Colour.Hex(light);
        }
    }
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
