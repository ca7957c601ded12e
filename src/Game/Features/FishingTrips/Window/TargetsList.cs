/*
 * Lists the side tasks of a fishing trip that have begun: the first in plain sight, the others in
 * a scroll area that a button opens and closes. The list controller filters and sorts the active
 * targets, gives each a row and a row controller, and then tells the view how many rows count and
 * whether the list is open. Rows and their controllers are made on demand, kept, and matched by
 * index. Inside a row, the description, the progress element and the shortcut button follow the
 * same target model.
 */
using Tarnhook.Features.Events;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.FishingTrips;

/// <summary>A task that has begun, and the way to do it, or to it when it is done.</summary>
public sealed class FishingTripTargetsListElementView : BaseView<FishingTripTargetModel>
{
    public required Label descriptionText;
    public required FishingTripTargetProgressElement progressElement;
    public required FishingTripTargetShortcutView shortcutView;
    public required TkButton elementButton;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        // The whole card is a button, but ShowTooltip answers only for a completed task.
        Listen(elementButton.OnClick, ShowTooltip);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnModelUpdated);
    }

    void OnModelUpdated()
    {
        descriptionText.Text = Model.Description.Text;
        // A completed task keeps the button even without a shortcut, because the click then sends
        // the boat there and opens nothing.
        shortcutView.Node.Active = Model.IsCompleted || Model.HasShortcut;
    }

    /// <summary>Only of what is done there is more to say.</summary>
    void ShowTooltip()
    {
        if (Model.IsCompleted)
            ControlAccess?.Overlay?.ShowTooltip(
                TooltipModel.CreateWithText(
                    shortcutView,
                    FishingTripContext.AUTO_SAIL_BUTTON_TOOLTIP_ID,
                    true,
                    TooltipPosition.BelowMiddle
                ),
                nonBlocking: true
            );
    }

    internal static void Show(FishingTripTargetsListElementView view)
    {
        // No controller runs in a preview, so the inner parts are set up by hand here. The row
        // itself must come first, since the next two lines read its Model.
        view.Setup(Example.Target(done: 3, isMain: false));
        view.progressElement.Setup(view.Model);
        view.shortcutView.Setup(view.Model);
    }

    public static readonly Template<FishingTripTargetsListElementView> Row = new(
        "trips/task-row",
        ui =>
        {
            ui.Place(Centre(440, 136));
            var card = ui.Tile(Fill, Skin.Paper);
            // The card is silent because a click on an unfinished task does nothing.
            card.ClickSound = null;
            // Text and progress keep 104 free on the right: the round button takes 70, stands 18
            // from the edge, and leaves a gap of 16.
            return new()
            {
                elementButton = card,
                descriptionText = card.Text(
                    Top(66).Inset(22, 10, 104, 0),
                    Skin.Text.Value.Sized(30).ToLeft.In(Skin.OnPaper)
                ),
                progressElement = card.Put(
                    FishingTripTargetProgressElement.Element,
                    Bottom(34).Inset(22, 0, 104, 0).Up(20)
                ),
                shortcutView = card.Put(FishingTripTargetShortcutView.Round, Right(70).High(70).Along(-18)),
            };
        }
    )
    {
        Example = Show,
    };
}

/// <summary>How far a task is: a bar, or a place for each time that it has to succeed in a row.</summary>
public sealed class FishingTripTargetProgressElement : BaseElement<FishingTripTargetModel>
{
    public required Bar achievedProgress;
    public required Label achievedText;
    public required WinStreakElement streakElement;

    [States("on", "off")]
    public required TarnhookStateSwitch isStreakTargetStateSwitch;

    protected override void OnModelChanged(FishingTripTargetModel? oldModel, FishingTripTargetModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        // Get turns the flag into "on" or "off", the two names that the switch in Element knows.
        isStreakTargetStateSwitch.ChangeState(TarnhookStateSwitch.Get(newModel.IsStreakTarget));
        // The streak needs its model only when it is shown; for other tasks it stays hidden behind
        // the bar's state.
        if (newModel.IsStreakTarget)
            streakElement.Setup(newModel);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnModelUpdated);
    }

    void OnModelUpdated()
    {
        // The cast keeps the fraction: 3 of 10 gives .3, where whole numbers would give 0.
        // Math.Max guards against a division by zero when a task has no maximum. For a streak this
        // runs too, on a bar that is hidden.
        achievedProgress.Value = (float)Model.CurrentProgress / Math.Max(1, Model.MaxProgress);
        achievedProgress.Tone = Model.IsCompleted ? Skin.Green : Skin.Gold;
        achievedText.Text = $"{Model.CurrentProgress}/{Model.MaxProgress}";
    }

    public static readonly Template<FishingTripTargetProgressElement> Element = new(
        "trips/task-progress",
        ui =>
        {
            ui.Place(Centre(260, 34));
            var bar = ui.Bar(Fill, Skin.Gold, isOnPaper: true);
            var streak = ui.Put(WinStreakElement.Element, Fill);
            streak.amount.Style = streak.amount.Style.In(Skin.OnPaper);
            // Bar and streak fill the same place, and the switch shows one of them: "on" the
            // streak, "off" the bar with its numbers.
            return new()
            {
                achievedProgress = bar,
                achievedText = bar.Text(Fill, Skin.Text.Small.Sized(25).In(Skin.OnPaper)),
                streakElement = streak,
                isStreakTargetStateSwitch = ui.Switch("on", "off").Show(streak, "on").Show(bar, "off"),
            };
        }
    )
    {
        Example = view => view.Setup(Example.Target(done: 3)),
    };
}

/// <inheritdoc cref="FishingTripTargetsListElementView"/>
public sealed class FishingTripTargetsListElementController
    : BaseController<FishingTripTargetsListElementView, FishingTripTargetModel, FishingTripContext>
{
    readonly FishingTripTargetShortcutController shortcutController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        // The progress element observes the model by itself and needs no controller. The shortcut
        // does, since its click uses the context.
        View.progressElement.Setup(Model);
        SetupChild(shortcutController, View.shortcutView, Model, Context);
    }
}

/// <summary>The other tasks that have begun: the first one, and behind a button all that follow.</summary>
public sealed class FishingTripTargetsListView : BaseView<FishingTripTargetsModel>
{
    public const string INACTIVE_TARGETS_LIST_STATE = "inactive";
    public const string SINGLE_TARGET_TARGETS_LIST_STATE = "singleTarget";
    public const string MANY_TARGETS_TARGETS_LIST_STATE = "manyTargets";

    /// <summary>So many of the others can be seen at once; more scroll.</summary>
    const int Most = 5;
    /// <summary>
    /// Measures in one place for rows, spacing and scroll area. HeightOf and Row both build on High
    /// + Gap = 148 per row, so a change here moves them together.
    /// </summary>
    const float Wide = 440,
        High = 136,
        Gap = 12,
        Edge = 8;

    public required FishingTripTargetsListElementView firstTarget;
    public required ScrollArea otherTargets;
    public required TkButton expandButton;
    public required Label expandText;

    /// <summary>
    /// Index 0 is firstTarget, which stands outside the scroll area; from index 1 on the rows lie
    /// inside it. Rows are added at the end and not removed, so an index keeps its row.
    /// </summary>
    readonly List<FishingTripTargetsListElementView> targets = [];

    [States(INACTIVE_TARGETS_LIST_STATE, SINGLE_TARGET_TARGETS_LIST_STATE, MANY_TARGETS_TARGETS_LIST_STATE)]
    public required TarnhookStateSwitch targetsListStateSwitch;

    [States("on", "off")]
    public required TarnhookStateSwitch expandStateSwitch;

    /// <summary>Rows are made as they are needed.</summary>
    public FishingTripTargetsListElementView Row(int index)
    {
        // The first row comes with the template and is taken over on the first call, before the
        // loop could make another in its place.
        if (targets.Count == 0)
            targets.Add(firstTarget);
        // Count is the index of the row about to be made. Row 1 gets (1 - 1) * 148 = 0 and lies at
        // the top of the scroll content, row 2 gets -148 and lies one step below. A call with a
        // high index fills all the gaps before it.
        while (targets.Count <= index)
            targets.Add(
                otherTargets.Content.Put(
                    FishingTripTargetsListElementView.Row,
                    Top(High).Wide(Wide).Up((1 - targets.Count) * (High + Gap))
                )
            );
        return targets[index];
    }

    /// <summary>
    /// There is a gap between rows but none after the last: 3 rows give 3 * 148 - 12 = 432. No rows
    /// would give -12, so the result is held at 0.
    /// </summary>
    static float HeightOf(int rows) => Math.Max(0, rows * (High + Gap) - Gap);

    public static string StateOf(int targets) =>
        targets switch
        {
            < 1 => INACTIVE_TARGETS_LIST_STATE,
            1 => SINGLE_TARGET_TARGETS_LIST_STATE,
            _ => MANY_TARGETS_TARGETS_LIST_STATE,
        };

    /// <summary>
    /// The count includes the first row, so everything about the others reckons with count - 1.
    /// Rows must exist before this call, because it switches those it finds and makes none.
    /// </summary>
    public void Show(int count, bool isExpanded)
    {
        targetsListStateSwitch.ChangeState(StateOf(count));
        expandStateSwitch.ChangeState(TarnhookStateSwitch.Get(isExpanded));
        // Rows beyond the count are hidden and kept for when more tasks begin.
        foreach (var (i, target) in targets.Index())
            target.Node.Active = i < count;
        otherTargets.Node.Active = isExpanded;
        // The content is as high as all the others together, the window as high as five at most.
        // With 8 tasks the content is 7 * 148 - 12 = 1024 high and the window 728, so the rest
        // scrolls.
        otherTargets.Content.SetSize(Wide + 2 * Edge, HeightOf(count - 1));
        otherTargets.Node.SetSize(Wide + 2 * Edge, HeightOf(Math.Min(count - 1, Most)));
        expandText.Text = isExpanded ? Phrasel.GetPhrasel("trip.less") : Phrasel.GetPhrasel("trip.more", count - 1);
    }

    public static readonly Template<FishingTripTargetsListView> Panel = new(
        "trips/tasks",
        ui =>
        {
            ui.Place(Centre(Wide, High));
            var column = ui.Child(Top(10).Turn(.5f, 1), "Tasks");
            // Group and fit let the column grow with what is active in it, so the button for more
            // moves down when the scroll area opens.
            column.Add(new VerticalGroup { Spacing = Gap, Align = new(.5f, 1) });
            column.Add(new FitContent { Height = true });
            var first = column.Put(FishingTripTargetsListElementView.Row, Centre(Wide, High));
            // The scroll area is wider than a row by Edge on both sides, and starts with no height
            // until Show gives it one.
            var others = column.Scroll(Centre(Wide + 2 * Edge, 0));
            var more = column.Child(Centre(190, 44), "More");
            var expand = more.Tile(Fill, Skin.Small);
            return new()
            {
                firstTarget = first,
                otherTargets = others,
                expandButton = expand,
                expandText = expand.Text(Fill.Inset(16, 0, 16, 0), Skin.Text.Small.Sized(28)),
                expandStateSwitch = ui.Switch("on", "off"),
                targetsListStateSwitch = ui.Switch(
                        INACTIVE_TARGETS_LIST_STATE,
                        SINGLE_TARGET_TARGETS_LIST_STATE,
                        MANY_TARGETS_TARGETS_LIST_STATE
                    )
                    .Show(column, SINGLE_TARGET_TARGETS_LIST_STATE, MANY_TARGETS_TARGETS_LIST_STATE)
                    .Show(more, MANY_TARGETS_TARGETS_LIST_STATE),
            };
        }
    )
    {
        Example = view =>
        {
            const int Tasks = 8;
            // The rows are made and filled before Show, which can only switch on rows that exist.
            for (int i = 0; i < Tasks; i++)
                FishingTripTargetsListElementView.Show(view.Row(i));
            view.Show(Tasks, isExpanded: true);
            view.Node.SetSize(Wide, HeightOf(Most + 2));
        },
    };
}

/// <inheritdoc cref="FishingTripTargetsListView"/>
public sealed class FishingTripTargetsListController
    : BaseController<FishingTripTargetsListView, FishingTripTargetsModel, FishingTripContext>
{
    /// <summary>
    /// The controller at an index belongs to the view's row at the same index.
    /// </summary>
    readonly List<FishingTripTargetsListElementController> elements = [];
    /// <summary>
    /// Holds the player's wish to see the list open. It outlives updates of the tasks, so new
    /// progress does not close the list.
    /// </summary>
    readonly UpdatableModel<bool> expandState = new(false);
    List<FishingTripTargetModel> activeTargetModels = [];

    /// <summary>What is done comes first: there the boat can sail.</summary>
    public static List<FishingTripTargetModel> Choose(IEnumerable<FishingTripTargetModel> active) =>
        [
            .. active
                .Where(target => target is { IsMain: false, IsCompletedAndSeen: false })
                .OrderByDescending(target => target.IsCompleted),
        ];

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnModelUpdated);
        // A change of the wish redraws through here, so the button and HideTargetsList need only
        // set the value.
        ModelObserver.Observe(expandState, _ => Show());
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.expandButton.OnClick, () => expandState.Value = !expandState.Value);
    }

    void OnModelUpdated()
    {
        // Main tasks and those whose completion has been seen fall out. The sort keeps equals in
        // their order, so of the tasks A, B done, C, D done the list becomes B, D, A, C.
        activeTargetModels = Choose(Model.ActiveTargetModels);
        foreach (var (i, target) in activeTargetModels.Index())
        {
            // Indices rise by one, so at most one controller is missing at a time. Existing ones
            // are set up again with whatever target now stands at their place, as the order can
            // change with each update.
            if (i == elements.Count)
                elements.Add(new());
            SetupChild(elements[i], View.Row(i), target, Context);
        }
        // Show comes last, since SetupChild has by then asked the view for all the rows that are
        // to be switched on.
        Show();
    }

    /// <summary>
    /// With one task or none there is nothing to unfold, so the list counts as closed whatever the
    /// player wished. The wish itself stays, and the list opens again when a second task arrives.
    /// </summary>
    void Show() => View.Show(activeTargetModels.Count, expandState.Value && activeTargetModels.Count > 1);

    /// <summary>False when there was nothing to hide.</summary>
    public bool HideTargetsList()
    {
        // The old value has to be read before it is cleared, because the caller is told about the
        // state before the call.
        bool wasExpanded = expandState.Value;
        expandState.Value = false;
        return wasExpanded;
    }
}
