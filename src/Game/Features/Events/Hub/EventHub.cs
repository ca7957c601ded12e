using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <summary>All events, those that are on first.</summary>
public sealed class ShortEventHubWindowModel(IEnumerable<EventModel> events) : IModel
{
    public IReadOnlyList<EventModel> AllEvents { get; } =
    [
        .. events
            .Where(each => each.Status.State != EventState.Finished)
            .Order(Comparer<EventModel>.Create(EventHelper.Compare)),
    ];
}

/// <summary>Everything that is on and what comes next: the most important one large, the others as cards.</summary>
public sealed class ShortEventHubState
    : BaseWindowState<
        ShortEventHubState,
        ShortEventHubController,
        ShortEventHubWindow,
        ShortEventHubWindowModel,
        TarnhookContext
    >;

/// <inheritdoc cref="ShortEventHubState"/>
public sealed class ShortEventHubController
    : BaseMainController<ShortEventHubWindow, ShortEventHubWindowModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.EventDetailsClicked, Context.Game.EventManager.OpenEventWindow);
        Dispatcher.RegisterEvent(
            Context.Game.EventManager.EventListChanged,
            () => View.Show(new(Context.Game.EventManager.AllEvents))
        );
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        MainThread.Forget(Context.Game.EventManager.Refresh());
    }
}

/// <inheritdoc cref="ShortEventHubState"/>
public sealed class ShortEventHubWindow : TkMainView<ShortEventHubWindowModel>
{
    public required EventElement featured;
    public required ViewContainer cards;
    public required PhraselText noEvent;

    public OrderedDelegate<EventModel> EventDetailsClicked { get; } = new();

    protected override void OnModelChanged(ShortEventHubWindowModel? oldModel, ShortEventHubWindowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        Show(newModel);
    }

    public void Show(ShortEventHubWindowModel model)
    {
        noEvent.Node.Active = model.AllEvents.Count == 0;
        featured.Node.Active = model.AllEvents.Count > 0;
        featured.Clicked = EventDetailsClicked.Invoke;
        if (model.AllEvents.Count > 0)
            featured.Setup(model.AllEvents[0]);
        cards.Setup(
            new TkUniformListAdapter<EventModel>(EventElement.Card, model.AllEvents.Skip(1)).WithAction(card =>
                ((EventElement)card).Clicked = EventDetailsClicked.Invoke
            )
        );
    }

    [Window(typeof(ShortEventHubState))]
    public static readonly Template<ShortEventHubWindow> Window = new(
        "events/hub",
        ui =>
        {
            var frame = ui.FullWindow("events.hub");
            return new()
            {
                closeButton = frame.Close,
                featured = frame.Room.Put(EventElement.Featured, Top(376)),
                cards = frame.Room.List(Fill.Inset(0, 396, 0, 0), Flow.Grid(616, EventElement.CardHeight)),
                noEvent = frame.Room.Phrase(Centre(900, 200), Skin.Text.Body, "events.none"),
            };
        }
    )
    {
        Open = Examples.In(game => game.EventManager.OpenHub()),
    };
}

/// <summary>An event of any kind, as a card.</summary>
public sealed class EventElement : BaseElement<EventModel>
{
    public required TkButton button;
    public required LoadableImage icon;
    public required Label eventTitleText;
    public required Label eventDescriptionText;
    public required TimerTextCanvas timer;
    public required NotificationElement notificationElement;
    public required EventSneakPeekUIElement sneakPeekElement;

    /// <summary>What to do next, where there is room for it.</summary>
    public Label? nextAim;
    public Bar? bar;
    public CompositeRewardElement? nextReward;

    [States("Active", "Finished", "Approaching", "Locked")]
    public required TarnhookStateSwitch stateSwitch;

    public Action<EventModel>? Clicked { get; set; }

    /// <summary>Three rows of them fit below the large one.</summary>
    internal const float CardHeight = 172;

    public static readonly Template<EventElement> Card = new(
        "events/card",
        ui =>
        {
            ui.Place(Centre(616, CardHeight));
            var button = ui.Tile(Fill.Inset(8, 6, 8, 6), Skin.Tile);
            var timer = button.Put(Countdowns.Text, Spot(0, 0, 190, 40).Inset(160, 0, 0, 8));
            return new()
            {
                button = button,
                icon = button.Image(Left(116).High(116).Along(24)),
                eventTitleText = button.Text(Top(48).Inset(160, 0, 30, 0).Up(-8), Skin.Text.Value.Sized(36).ToLeft),
                eventDescriptionText = button.Text(
                    Top(52).Inset(160, 0, 24, 0).Up(-54),
                    Skin.Text.Label.Sized(24).ToLeft with
                    {
                        Wrap = true,
                    }
                ),
                timer = timer,
                notificationElement = button.Put(TabButtons.Badge, Spot(1, 1, 40, 40).Up(8).Along(8)),
                sneakPeekElement = button.Put(EventSneakPeekUIElement.Mark, Spot(1, 0, 130, 52).Inset(0, 0, 12, 6)),
                stateSwitch = States(
                    ui,
                    timer,
                    button.Phrase(Spot(0, 0, 220, 40).Inset(350, 0, 0, 8), Skin.Text.Small.ToLeft, "events.soon"),
                    button.Phrase(Spot(0, 0, 220, 40).Inset(350, 0, 0, 8), Skin.Text.Small.ToLeft, "events.waits")
                ),
            };
        }
    );

    /// <summary>The one that matters most, with what to do next and what that brings.</summary>
    public static readonly Template<EventElement> Featured = new(
        "events/featured",
        ui =>
        {
            ui.Place(Centre(1848, 376));
            var button = ui.Tile(Fill.Inset(8, 8, 8, 8), Skin.Tile);
            var timer = button.Put(Countdowns.Text, Spot(0, 1, 220, 44).Inset(350, 148, 0, 0));
            var reward = button.Put(RewardElements.Element, Right(180).High(200).Along(-60));
            reward.Node.Scale = new(1.3f, 1.3f, 1);
            var bar = button.Bar(Spot(0, 0, 1040, 40).Inset(350, 0, 0, 44), Skin.Gold);
            return new()
            {
                button = button,
                icon = button.Image(Left(240).High(240).Along(56)),
                eventTitleText = button.Text(Top(76).Inset(350, 0, 330, 0).Up(-24), Skin.Text.Title.ToLeft.Edged()),
                eventDescriptionText = button.Text(Top(40).Inset(350, 0, 330, 0).Up(-100), Skin.Text.Label.ToLeft),
                timer = timer,
                nextAim = button.Text(
                    Bottom(56).Inset(350, 0, 330, 0).Up(102),
                    Skin.Text.Value.Sized(38).ToLeft.In(Skin.Sun)
                ),
                bar = bar,
                nextReward = reward,
                notificationElement = button.Put(TabButtons.Badge, Spot(1, 1, 48, 48).Up(8).Along(8)),
                sneakPeekElement = button.Put(EventSneakPeekUIElement.Mark, Spot(1, 0, 130, 52).Inset(0, 0, 24, 24)),
                stateSwitch = States(
                    ui,
                    timer,
                    button.Phrase(Spot(0, 1, 300, 44).Inset(580, 148, 0, 0), Skin.Text.Label.ToLeft, "events.soon"),
                    button.Phrase(Spot(0, 1, 300, 44).Inset(580, 148, 0, 0), Skin.Text.Label.ToLeft, "events.waits")
                ),
            };
        }
    );

    static TarnhookStateSwitch States(Node ui, TimerTextCanvas timer, PhraselText soon, PhraselText waits) =>
        ui.Switch("Active", "Finished", "Approaching", "Locked")
            .Show(timer, "Active", "Approaching", "Locked")
            .Show(soon, "Approaching")
            .Show(waits, "Locked");

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Clicked?.Invoke(Model));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    void UpdateElement()
    {
        icon.Setup(Model.Icon?.ToDefaultEntry());
        eventTitleText.Text = Model.Title;
        eventDescriptionText.Text = Model.Description;
        notificationElement.Setup(Model);
        eventTitleText.Tint = Model.Difficulty switch
        {
            1 => Skin.Green.Light,
            2 => Skin.Sun,
            3 => Skin.Label.Top,
            4 => Skin.Hot,
            _ => Colour.White,
        };
        sneakPeekElement.Setup(Model.SneakPeek);
        stateSwitch.ChangeState(Model.Status.State.ToString());
        if (Model is { HideTimers: true, Status.State: EventState.Active })
            timer.Node.Active = false;
        timer.Setup(Model.Status.State == EventState.Approaching ? Model.Status.StartTime : Model.Status.EndTime);
        nextAim?.Text = Model.NextAim ?? "";
        var shortEvent = Model as ShortEventModel;
        bar?.Node.Active = shortEvent is { Status.State: EventState.Active };
        bar?.Value = shortEvent?.ShareOfNextThreshold ?? 0;
        nextReward?.Show(shortEvent?.NextThreshold?.Reward.FirstOrDefault());
    }
}

/// <summary>The way to the hub.</summary>
[MainScreenElement(ElementType.EventsButton, Lock = LockFeatureType.SHORT_EVENTS)]
sealed class EventsButtonFacadeBehaviour() : RoundButtonFacade<EventsButtonController>("calendar");

/// <inheritdoc cref="EventsButtonFacadeBehaviour"/>
sealed class EventsButtonController : RoundButtonController
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(Context.Game.EventManager.EventListChanged, Refresh);
    }

    protected override void Fill(RoundButtonViewModel viewModel)
    {
        var others = Context
            .Game.EventManager.AllEvents.Where(each => each.Status.State is EventState.Active or EventState.Locked)
            .Except(
                Context.Game.EventManager.EventsOnMainscreen.Take(MainScreenDataContainer.MaxEventsVisibleOnEventsPanel)
            )
            .ToList();
        viewModel.Text =
            others.Count > 0 ? Phrasel.GetPhrasel("events.more", others.Count) : Phrasel.GetPhrasel("events.hub");
        viewModel.Notification = new AmountNotificationCounter([.. others]);
    }

    protected override void OnClicked() => Context.Game.EventManager.OpenHub();
}
