using Tarnhook.Features.BossHunt;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <summary>All events, those that are on first. One that is over stays with its result for as long as the server tells of it.</summary>
public sealed class ShortEventHubWindowModel(IEnumerable<EventModel> events) : IModel
{
    public IReadOnlyList<EventModel> AllEvents { get; } =
    [.. events.Order(Comparer<EventModel>.Create(EventHelper.Compare))];

    /// <summary>The first one that says what to do next; none when nothing is on.</summary>
    public EventModel? Featured =>
        AllEvents.FirstOrDefault(each => each is { NextAim: not null, Status.State: not EventState.Finished })
        ?? AllEvents.FirstOrDefault();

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
            { Status.State: EventState.Finished } => Common,
            FlashEventModel => Flash,
            BossHuntEventModel => Hunts,
            _ => Common,
        };
}

/// <summary>A board with everything that is on and what comes next: the most important one large.</summary>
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
        Dispatcher.RegisterEvent(View.GoClicked, goal => Context.Game.EventManager.OpenShortcut(goal));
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
    public required ViewContainer posters;
    public required Node noEvent;

    /// <summary>What hung here before has left pale wood and its pins; seen while the board is nearly empty.</summary>
    public required Node traces;

    /// <summary>Beside the large one.</summary>
    public required Node others;

    /// <summary>The same behind the posters, where one more would hang.</summary>
    public required Node places;

    const int Few = 4;

    /// <summary>As many posters hang below each other in a usual window.</summary>
    const int Rows = 3;

    const float PosterWidth = 366,
        PosterHeight = 322,
        Margin = 46;

    int count;

    public OrderedDelegate<EventModel> EventDetailsClicked { get; } = new();
    public OrderedDelegate<ShortEventGoalModel> GoClicked { get; } = new();

    protected override void OnModelChanged(ShortEventHubWindowModel? oldModel, ShortEventHubWindowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        Show(newModel);
    }

    protected override void WhenResized()
    {
        base.WhenResized();
        ShareRoom();
    }

    /// <summary>In a high window more posters hang below each other, and the large one grows into the room beside them.</summary>
    void ShareRoom()
    {
        // Nothing else lies over the only one.
        others.Active = count > 1;
        if (count == 1)
        {
            featured.Node.Place(Centre(1180, 900));
            return;
        }
        var room = featured.Node.Parent!.Size;
        var rows = Math.Max(Rows, (int)((room.Y + Margin) / PosterHeight));
        var columns = (count - 1 + rows - 1) / rows;
        var large = EventElement.Large;
        if (rows > Rows)
            large = Math.Max(large, room.X - columns * PosterWidth);
        featured.Node.Place(Left(large));
        others.Place(Fill.Inset(large, 0, 0, 0));
    }

    public void Show(ShortEventHubWindowModel model)
    {
        noEvent.Active = model.Featured is null;
        traces.Active = model.AllEvents.Count < Few;
        places.Active = !traces.Active;
        featured.Node.Active = model.Featured is not null;
        count = model.AllEvents.Count;
        ShareRoom();
        featured.Clicked = EventDetailsClicked.Invoke;
        featured.GoClicked = GoClicked.Invoke;
        if (model.Featured is { } first)
            featured.Setup(first);
        // Two contests may be for the same fish: the second one shows what it is called after.
        HashSet<string?> figures = [model.Featured?.Figure?.ToDefaultEntry().Path];
        List<EventModel> events = [.. model.Sections.SelectMany(section => section.Events)];
        var seen = events.Where(each => !figures.Add(each.Figure?.ToDefaultEntry().Path)).ToHashSet();
        var titles = model
            .Sections.Where(section => section.Title is not null)
            .ToDictionary(section => section.Events[0], section => section.Title!);
        posters.Setup(
            new TkUniformListAdapter<EventModel>(EventElement.Poster, events).WithAction(element =>
            {
                var poster = (EventElement)element;
                poster.Clicked = EventDetailsClicked.Invoke;
                poster.ShowsIcon = seen.Contains(poster.Model);
                poster.ShowTitle(titles.GetValueOrDefault(poster.Model));
            })
        );
    }

    [Window(typeof(ShortEventHubState))]
    public static readonly Template<ShortEventHubWindow> Window = new(
        "events/hub",
        ui =>
        {
            var frame = ui.FullWindow("events.notices", Ground.Wood);
            var traces = frame.Room.Child(Fill, "Traces");
            foreach (
                var (x, y, width) in new[]
                {
                    (-690f, 210f, 430f),
                    (-650f, -210f, 400f),
                    (700f, 190f, 420f),
                    (690f, -230f, 440f),
                }
            )
            {
                var pale = traces.Box(Centre(width, 340).Along(x).Up(y), Colour.Hex("#FFE9C012"));
                (pale.Radius, pale.CatchesPointer) = (6, false);
                traces.Box(Centre(12, 12).Along(x).Up(y + 152), Colour.Hex("#150C06D0")).Radius = 6;
            }
            var featured = frame.Room.Put(EventElement.Featured, Left(EventElement.Large));
            var others = frame.Room.Child(Fill.Inset(EventElement.Large, 0, 0, 0), "Others");
            var places = others.Child(Fill, "Places");
            // Of the fourth row only a high window shows something.
            for (int i = 0; i < 12; i++)
            {
                var at = Spot(0, 1, 338, 288).Inset(28 + i % 3 * PosterWidth, 4 + i / 3 * PosterHeight, 0, 0);
                var pale = places.Box(at, Colour.Hex("#FFE9C00D"));
                (pale.Radius, pale.CatchesPointer) = (6, false);
                pale.Box(Top(12).Wide(12).Up(-4), Colour.Hex("#150C06D0")).Radius = 6;
            }
            var note = frame.Room.Panel(Centre(620, 240), Skin.Sheet);
            note.Held(By.Pin, -1.5f);
            note.Phrase(Fill.Inset(40, 40, 40, 30), Skin.Text.OnPaper.Sized(38), "events.none");
            return new()
            {
                closeButton = frame.Close,
                featured = featured,
                others = others,
                posters = others.List(
                    Fill.Inset(14, -22, -20, -24),
                    Flow.Grid(PosterWidth, PosterHeight, toTheRight: true)
                ),
                noEvent = note.Node,
                traces = traces,
                places = places,
            };
        }
    )
    {
        Open = Examples.In(game => game.EventManager.OpenHub()),
    };
}
