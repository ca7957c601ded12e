using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <summary>All events, those that are on first.</summary>
public sealed class ShortEventHubWindowModel(IEnumerable<EventModel> events) : IModel
{
    public IReadOnlyList<EventModel> AllEvents { get; } =
    [.. events.Order(Comparer<EventModel>.Create(EventHelper.Compare))];
}

/// <summary>Everything that is on, as cards.</summary>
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
        cards.Setup(
            new TkUniformListAdapter<EventModel>(EventElement.Card, model.AllEvents).WithAction(card =>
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
                cards = frame.Room.List(Fill, Flow.Grid(900, 230)),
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

    [States("Active", "Finished", "Approaching", "Locked")]
    public required TarnhookStateSwitch stateSwitch;

    public Action<EventModel>? Clicked { get; set; }

    public static readonly Template<EventElement> Card = new(
        "events/card",
        ui =>
        {
            ui.Place(Centre(900, 230));
            var button = ui.Tile(Fill.Inset(8, 10, 8, 10), Skin.Tile);
            var timer = button.Put(Countdowns.Text, Spot(0, 0, 240, 40).Inset(206, 0, 0, 26));
            var starts = button.Phrase(Spot(0, 0, 200, 40).Inset(450, 0, 0, 26), Skin.Text.Label.ToLeft, "events.soon");
            var over = button.Phrase(Spot(0, 0, 300, 40).Inset(206, 0, 0, 26), Skin.Text.Label.ToLeft, "events.over");
            return new()
            {
                button = button,
                icon = button.Image(Left(140).High(140).Along(36)),
                eventTitleText = button.Text(Top(56).Inset(206, 0, 30, 0).Up(-20), Skin.Text.Heading.ToLeft),
                eventDescriptionText = button.Text(Top(44).Inset(206, 0, 30, 0).Up(-80), Skin.Text.Label.ToLeft),
                timer = timer,
                notificationElement = button.Put(TabButtons.Badge, Spot(1, 1, 40, 40).Up(8).Along(8)),
                stateSwitch = ui.Switch("Active", "Finished", "Approaching", "Locked")
                    .Show(timer, "Active", "Approaching", "Locked")
                    .Show(starts, "Approaching")
                    .Show(over, "Finished"),
            };
        }
    );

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
        stateSwitch.ChangeState(Model.Status.State.ToString());
        timer.Setup(Model.Status.State == EventState.Approaching ? Model.Status.StartTime : Model.Status.EndTime);
    }
}

/// <summary>The way to the hub, as soon as there is more than the main screen shows.</summary>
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
        int more = Context.Game.EventManager.EventsOnMainscreen.Count - EventsMsPanelController.EventsToShow;
        SetActiveState(more > 0);
        viewModel.Text = Phrasel.GetPhrasel("events.more", more);
    }

    protected override void OnClicked() => Context.Game.EventManager.OpenHub();
}
