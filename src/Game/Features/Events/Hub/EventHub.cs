using Tarnhook.Features.BossHunt;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Offers;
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

    /// <summary>The first one that says what to do next; none when nothing is on.</summary>
    public EventModel? Featured =>
        AllEvents.FirstOrDefault(each => each.NextAim is not null) ?? AllEvents.FirstOrDefault();

    /// <summary>All others, by kinds. Where no kind is set apart, they need no titles.</summary>
    public IEnumerable<(string? Title, IReadOnlyList<EventModel> Events)> Sections
    {
        get
        {
            var others = AllEvents.Where(each => each != Featured).ToLookup(TitleOf);
            bool hasTitles = others.Any(each => each.Key != Common);
            foreach (var title in new[] { Flash, Hunts, Common })
                if (others.Contains(title))
                    yield return (hasTitles ? title : null, [.. others[title]]);
        }
    }

    const string Flash = "flash_event_hub_section_title",
        Hunts = "boss_hunt_event_hub_section_title",
        Common = "common_event_hub_section_title";

    static string TitleOf(EventModel model) =>
        model switch
        {
            FlashEventModel => Flash,
            BossHuntEventModel => Hunts,
            _ => Common,
        };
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
        noEvent.Node.Active = model.Featured is null;
        featured.Node.Active = model.Featured is not null;
        featured.Clicked = EventDetailsClicked.Invoke;
        if (model.Featured is { } first)
            featured.Setup(first);
        List<Adapter> sections = [];
        foreach (var (title, events) in model.Sections)
        {
            if (title is not null)
                sections.Add(new TkUniformListAdapter<string>(EventTitleElement.Line, [title]));
            sections.Add(
                new TkUniformListAdapter<EventModel>(EventElement.Card, events).WithAction(card =>
                    ((EventElement)card).Clicked = EventDetailsClicked.Invoke
                )
            );
        }
        cards.Setup(CompoundAdapter.Concatenate([.. sections]));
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
                featured = frame.Room.Put(EventElement.Featured, Top(EventElement.FeaturedHeight)),
                cards = frame.Room.List(Fill.Inset(0, EventElement.FeaturedHeight + 8, 0, 0), Flow.Wrap()),
                noEvent = frame.Room.Nothing("events.none"),
            };
        }
    )
    {
        Open = Examples.In(game => game.EventManager.OpenHub()),
    };
}

/// <summary>Names a kind of events, above its cards.</summary>
public sealed class EventTitleElement : BaseElement<string>
{
    public required PhraselText groupTitle;

    public static readonly Template<EventTitleElement> Line = new(
        "events/section",
        ui =>
        {
            ui.Place(Centre(1842, 46));
            return new() { groupTitle = ui.Phrase(Fill.Inset(20, 0, 20, 0), Skin.Text.Value.Sized(30).ToLeft) };
        }
    )
    {
        Example = view => view.Setup("flash_event_hub_section_title"),
    };

    protected override void OnModelChanged(string? oldModel, string newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        groupTitle.Setup(newModel);
    }
}

/// <summary>An event of any kind, as a card.</summary>
public sealed class EventElement : BaseElement<EventModel>
{
    public required TkButton button;
    public required LoadableImage icon;

    /// <summary>Where it is, behind its icon.</summary>
    public required LoadableImage thumbnail;
    public required Label eventTitleText;
    public required Label eventDescriptionText;
    public required TimerTextCanvas timer;
    public required NotificationElement notificationElement;
    public required EventSneakPeekUIElement sneakPeekElement;

    /// <summary>Which day it is, and the player's place.</summary>
    public required Label standing;

    /// <summary>What to do next, where there is room for it.</summary>
    public Label? nextAim;
    public Bar? bar;
    public CompositeRewardElement? nextReward;

    [States("Active", "Finished", "Approaching", "Locked")]
    public required TarnhookStateSwitch stateSwitch;

    public Action<EventModel>? Clicked { get; set; }

    internal const float FeaturedHeight = 312;

    public static readonly Template<EventElement> Card = new(
        "events/card",
        ui =>
        {
            ui.Place(Centre(614, 166));
            var button = ui.Tile(Fill.Inset(8, 5, 8, 5), Skin.Tile);
            var thumbnail = button.FramedPicture(Left(164).Inset(12, 12, 0, 17), .12f, radius: 18);
            var timer = button.Put(Countdowns.Text, Spot(0, 0, 190, 40).Inset(186, 0, 0, 8));
            var besides = Spot(1, 0, 230, 40).Inset(0, 0, 24, 8);
            var standing = button.Text(besides, Skin.Text.Small.ToRight);
            return new()
            {
                button = button,
                thumbnail = thumbnail,
                icon = button.Image(Left(104).High(104).Along(42).Up(2)),
                eventTitleText = button.Text(Top(46).Inset(190, 0, 30, 0).Up(-8), Skin.Text.Value.Sized(34).ToLeft),
                eventDescriptionText = button.Text(
                    Top(52).Inset(190, 0, 24, 0).Up(-52),
                    Skin.Text.Label.Sized(24).ToLeft with
                    {
                        Wrap = true,
                    }
                ),
                timer = timer,
                standing = standing,
                notificationElement = button.Put(TabButtons.Badge, Spot(1, 1, 40, 40).Up(8).Along(8)),
                sneakPeekElement = button.Put(EventSneakPeekUIElement.Mark, Spot(1, 0, 130, 52).Inset(0, 0, 12, 6)),
                stateSwitch = States(
                    ui,
                    timer,
                    standing,
                    button.Phrase(besides, Skin.Text.Small.ToRight, "events.soon"),
                    button.Phrase(besides, Skin.Text.Small.ToRight, "events.waits")
                ),
            };
        }
    );

    /// <summary>The one that matters most, with what to do next and what that brings.</summary>
    public static readonly Template<EventElement> Featured = new(
        "events/featured",
        ui =>
        {
            ui.Place(Centre(1848, FeaturedHeight));
            var button = ui.Tile(Fill.Inset(8, 5, 8, 5), Skin.Tile);
            var thumbnail = button.FramedPicture(Left(470).Inset(16, 16, 0, 21), .12f);
            var timer = button.Put(Countdowns.Text, Spot(0, 1, 220, 44).Inset(520, 118, 0, 0));
            var reward = button.Put(RewardElements.Element, Right(180).High(200).Along(-50));
            reward.Node.Scale = new(1.2f, 1.2f, 1);
            var bar = button.Bar(Spot(0, 0, 960, 38).Inset(520, 0, 0, 32), Skin.Gold);
            var besides = Spot(0, 1, 500, 44).Inset(750, 118, 0, 0);
            var standing = button.Text(besides, Skin.Text.Label.ToLeft);
            return new()
            {
                button = button,
                thumbnail = thumbnail,
                icon = button.Image(Left(210).High(210).Along(146).Up(2)),
                eventTitleText = button.Text(Top(70).Inset(520, 0, 300, 0).Up(-14), Skin.Text.Title.ToLeft.Edged()),
                eventDescriptionText = button.Text(Top(38).Inset(520, 0, 300, 0).Up(-80), Skin.Text.Label.ToLeft),
                timer = timer,
                standing = standing,
                nextAim = button.Text(
                    Bottom(52).Inset(520, 0, 300, 0).Up(80),
                    Skin.Text.Value.Sized(36).ToLeft.In(Skin.Sun)
                ),
                bar = bar,
                nextReward = reward,
                notificationElement = button.Put(TabButtons.Badge, Spot(1, 1, 48, 48).Up(8).Along(8)),
                sneakPeekElement = button.Put(EventSneakPeekUIElement.Mark, Spot(1, 0, 130, 52).Inset(0, 0, 24, 24)),
                stateSwitch = States(
                    ui,
                    timer,
                    standing,
                    button.Phrase(besides, Skin.Text.Label.ToLeft, "events.soon"),
                    button.Phrase(besides, Skin.Text.Label.ToLeft, "events.waits")
                ),
            };
        }
    );

    static TarnhookStateSwitch States(
        Node ui,
        TimerTextCanvas timer,
        Label standing,
        PhraselText soon,
        PhraselText waits
    ) =>
        ui.Switch("Active", "Finished", "Approaching", "Locked")
            .Show(standing, "Active", "Finished")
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

    IEnumerable<string> Standing
    {
        get
        {
            if (Model.DayNumber > 0)
                yield return Phrasel.GetPhrasel("events.day", Model.DayNumber);
            if (Model.MyPlace > 0)
                yield return Phrasel.GetPhrasel("events.place", Model.MyPlace);
        }
    }

    void UpdateElement()
    {
        icon.Setup(Model.Icon?.ToDefaultEntry());
        // What has no place of its own happens where he is.
        var picture = Model.Thumbnail ?? Game.Instance.FisheryManager.CurrentFisheryModel?.SmallIcon;
        thumbnail.Setup(picture?.ToDefaultEntry());
        standing.Text = string.Join("  ·  ", Standing);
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
