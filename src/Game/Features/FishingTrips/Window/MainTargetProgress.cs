/*
 * Shows the main target of a trip with its progress, and beside it a button to activate it or a
 * shortcut, depending on its state. The view rewrites all it shows when the model changes, and
 * StateOf picks the one state that decides which pictures and buttons are visible. The controller
 * sets up the child controllers for shortcut and activation, and sets the activation up again when
 * the player's range or the way to the place changes. When the target becomes completed and seen,
 * it plays the leaving animation and then raises MainTargetCompleted.
 */
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.FishingTrips;

/// <summary>The task that opens the next bay.</summary>
public sealed class FishingTripMainTargetProgressView : BaseView<FishingTripTargetModel>
{
    /// <summary>
    /// These names tie together StateOf, the States attribute and the switch built in Panel. A new
    /// state has to be added to all three.
    /// </summary>
    public const string INACTIVE_TARGET_STATE = "inactive";
    public const string ACTIVE_WITH_SHORTCUT_TARGET_STATE = "activeWithShortcut";
    public const string ACTIVE_WITHOUT_SHORTCUT_TARGET_STATE = "activeWithoutShortcut";
    public const string COMPLETED_TARGET_STATE = "completed";
    public const string COMPLETED_AND_SEEN_TARGET_STATE = "completedAndSeen";

    public required Label descriptionText;
    public required Label progressText;
    public required Bar progressBar;
    public required FishingTripTargetShortcutView shortcutView;
    public required FishingTripActivationView activationView;
    public required Node panel;
    public required LoadableImage icon;

    [States(
        INACTIVE_TARGET_STATE,
        ACTIVE_WITH_SHORTCUT_TARGET_STATE,
        ACTIVE_WITHOUT_SHORTCUT_TARGET_STATE,
        COMPLETED_TARGET_STATE,
        COMPLETED_AND_SEEN_TARGET_STATE
    )]
    public required TarnhookStateSwitch targetStateSwitch;

    /// <summary>
    /// Completion is asked first, so a completed target that is not active still counts as
    /// completed. HasShortcut matters only for a target that is active and not completed: an
    /// inactive one with a shortcut stays "inactive".
    /// </summary>
    public static string StateOf(FishingTripTargetModel target) =>
        target.IsCompleted
            ? target.Seen
                ? COMPLETED_AND_SEEN_TARGET_STATE
                : COMPLETED_TARGET_STATE
            : !target.IsTargetActive
                ? INACTIVE_TARGET_STATE
                : target.HasShortcut
                    ? ACTIVE_WITH_SHORTCUT_TARGET_STATE
                    : ACTIVE_WITHOUT_SHORTCUT_TARGET_STATE;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnModelUpdated);
    }

    void OnModelUpdated()
    {
        descriptionText.Text = Model.Description.Text;
        icon.Setup(Model.Icon?.ToDefaultEntry());
        // 3 of 4 gives 0.75. A MaxProgress of 0 is divided as 1 to avoid a division by zero, while
        // the text below still shows the model's own numbers.
        progressBar.Value = (float)Model.CurrentProgress / Math.Max(1, Model.MaxProgress);
        progressText.Text = $"{Model.CurrentProgress}/{Model.MaxProgress}";
        targetStateSwitch.ChangeState(StateOf(Model));
    }

    /// <summary>It was tapped on the map: here is what it is about.</summary>
    public void PlaySelectAnimation() => Sequence.Run(panel, Step.Punch(panel, .05f, .4f));

    /// <summary>
    /// Returns its task, unlike the select animation, because the activation controller is given it
    /// as its Animation.
    /// </summary>
    public Task PlayActivationAnimation() => Sequence.RunAsync(panel, Node.Lifetime, Step.Punch(panel, .08f, .6f));

    /// <summary>It has been done and seen, and makes room for the next one.</summary>
    public Task PlayClaimAnimation() =>
        Sequence.RunAsync(
            panel,
            Node.Lifetime,
            Step.Punch(panel, .08f, .5f),
            Step.By(panel, new(0, -200), .25f, Curve.EaseIn),
            Step.Wait(.2f),
            Step.By(panel, new(0, 200), .3f, Curve.EaseOut)
        );

    public static readonly Template<FishingTripMainTargetProgressView> Panel = new(
        "trips/main-task",
        ui =>
        {
            ui.Place(Centre(760, 140));
            var panel = ui.Panel(Fill, Skin.Paper).Node;
            var buoy = panel.Child(Spot(0, .5f, 170, 187).Along(-6).Up(26), "Buoy");
            // The three pictures fill the same place on the buoy, and the state switch shows one
            // at a time. The pointer passes through them.
            Picture Look(string name)
            {
                var look = buoy.Picture(Fill, "trip/task-" + name);
                look.CatchesPointer = false;
                return look;
            }
            var (open, running, done) = (Look("open"), Look("running"), Look("done"));
            var icon = buoy.Image(Spot(.5f, 1, 36, 36).Inset(0, 37, 0, 0));
            panel.Says(Top(34).Inset(150, 0, 20, 0).Up(37), Skin.Text.Value.Sized(28).ToLeft.Edged(), "trip.opensWay");
            var bar = panel.Bar(Spot(0, 0, 310, 34).Inset(150, 0, 0, 26), Skin.Gold, isOnPaper: true);
            // Shares its place with the activation button below. The switch never shows both: the
            // button belongs to "inactive", the shortcut to "activeWithShortcut" and "completed",
            // and the other two states leave the place empty.
            var shortcut = panel.Put(FishingTripTargetShortcutView.Wide, Right(250).High(86).Along(-20));
            var begin = panel.Put(FishingTripActivationView.Button, Right(250).High(86).Along(-20));
            return new()
            {
                panel = panel,
                icon = icon,
                descriptionText = panel.Text(
                    Spot(0, 1, 320, 56).Inset(150, 14, 0, 0),
                    Skin.Text.Heading.Sized(36).ToLeft.In(Skin.OnPaper)
                ),
                progressBar = bar,
                progressText = bar.Text(Fill, Skin.Text.Small.Sized(26).In(Skin.OnPaper)),
                shortcutView = shortcut,
                activationView = begin,
                targetStateSwitch = ui.Switch(
                        INACTIVE_TARGET_STATE,
                        ACTIVE_WITH_SHORTCUT_TARGET_STATE,
                        ACTIVE_WITHOUT_SHORTCUT_TARGET_STATE,
                        COMPLETED_TARGET_STATE,
                        COMPLETED_AND_SEEN_TARGET_STATE
                    )
                    .Show(open, INACTIVE_TARGET_STATE)
                    .Show(running, ACTIVE_WITH_SHORTCUT_TARGET_STATE, ACTIVE_WITHOUT_SHORTCUT_TARGET_STATE)
                    .Show(done, COMPLETED_TARGET_STATE, COMPLETED_AND_SEEN_TARGET_STATE)
                    .Show(
                        icon,
                        INACTIVE_TARGET_STATE,
                        ACTIVE_WITH_SHORTCUT_TARGET_STATE,
                        ACTIVE_WITHOUT_SHORTCUT_TARGET_STATE
                    )
                    .Show(begin, INACTIVE_TARGET_STATE)
                    .Show(shortcut, ACTIVE_WITH_SHORTCUT_TARGET_STATE, COMPLETED_TARGET_STATE),
            };
        }
    )
    {
        // Setting up the view does not set up its child views. In the game the controller does
        // that, so the example has to fill the shortcut itself.
        Example = view =>
        {
            view.Setup(Example.Target());
            view.shortcutView.Setup(Example.Target());
        },
    };
}

/// <inheritdoc cref="FishingTripMainTargetProgressView"/>
/// <param name="trip">Knows where the task is, and what it costs.</param>
public sealed class FishingTripMainTargetProgressController(Func<FishingTripEventModel> trip)
    : BaseController<FishingTripMainTargetProgressView, FishingTripTargetModel, FishingTripContext>
{
    readonly FishingTripTargetShortcutController shortcutController = new();
    /// <summary>
    /// Null until SetupActivation first finds a field for the target, then reused for each later
    /// setup.
    /// </summary>
    FishingTripActivationController? activationController;
    /// <summary>
    /// Whether the target was already seen at setup, or its leaving animation has been started
    /// since. Either way the animation must not start again.
    /// </summary>
    bool wasTargetSeen;
    bool isInRange;
    /// <summary>
    /// The answer last handed to the activation view, kept so that OnReachChanged can tell whether
    /// anything is different.
    /// </summary>
    bool hasWay;

    /// <summary>
    /// Made this way there is no trip to ask: SetupControllers gets to trip() through
    /// SetupActivation and throws.
    /// </summary>
    public FishingTripMainTargetProgressController()
        : this(static () => throw new InvalidOperationException("no trip")) { }

    /// <summary>Has the panel show itself.</summary>
    public OrderedDelegate SelectAnimation { get; } = new();

    /// <summary>The next one may come.</summary>
    public OrderedDelegate MainTargetCompleted { get; } = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        // Taken from the model at setup, so a target that was seen before does not play its
        // leaving animation on the next update.
        wasTargetSeen = Model.Seen;
        // Without a map the player counts as out of range. This has to be set before
        // SetupActivation, which passes it on.
        isInRange = Context.Map is { IsInRangeOfMainTarget: true };
        SetupChild(shortcutController, View.shortcutView, Model, Context);
        SetupActivation();
    }

    /// <summary>
    /// Range and way are handed over as plain values in a new model, so a change of either means
    /// running this again. A target without a field leaves the activation view as it is.
    /// </summary>
    void SetupActivation()
    {
        if (trip().GetFieldForTarget(Model.Id) is not { } field)
            return;
        hasWay = HasWay;
        SetupChild(
            activationController ??= new() { Animation = () => View.PlayActivationAnimation() },
            View.activationView,
            new(Model, field.Position, trip().GetActivationPrice(field.UnlockId), isInRange, hasWay),
            Context
        );
    }

    /// <summary>
    /// Worked out afresh on each call. A missing field, map or scene all count as no way.
    /// </summary>
    bool HasWay =>
        trip().GetFieldForTarget(Model.Id) is { } place && Context.Map?.Scene?.HasWayTo(place.Position) == true;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnModelUpdated);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(SelectAnimation, View.PlaySelectAnimation);
        // Without a map neither event is heard, and the range stays false as set in
        // SetupControllers.
        if (Context.Map is { } map)
        {
            LifeTimeDispatcher.RegisterEvent(map.Protocol.PlayerInRangeOfMainTarget, OnPlayerInRange);
            LifeTimeDispatcher.RegisterEvent(map.Protocol.ReachChanged, OnReachChanged);
        }
    }

    void OnReachChanged()
    {
        // The event does not say which place it concerns, so the activation is set up again only
        // if the answer for this target has flipped.
        if (HasWay != hasWay)
            SetupActivation();
    }

    void OnPlayerInRange(bool isInRange)
    {
        this.isInRange = isInRange;
        SetupActivation();
    }

    void OnModelUpdated()
    {
        // A target that is completed but not yet seen does nothing here. The update that brings
        // Seen passes once, and later ones stop at wasTargetSeen.
        if (!Model.IsCompletedAndSeen || wasTargetSeen)
            return;
        // Set before the animation starts, so that a model update arriving while it plays does not
        // start a second one.
        wasTargetSeen = true;
        MainThread.Forget(Complete());
    }

    async Task Complete()
    {
        // The panel is moved by -200 and then by 200, so it is back in its place when the
        // listeners are told and can show the next target.
        await View.PlayClaimAnimation();
        MainTargetCompleted.Invoke();
    }

    /// <summary>
    /// Goes to the trip manager directly, without looking at price, range or way. A target without
    /// a field is passed over without a warning.
    /// </summary>
    public void DebugActivateMainTarget()
    {
        if (Model is null)
            Log.Warning("DEBUG: There's not main target to activate", "HVN");
        else if (Model.IsTargetActive)
            Log.Warning("DEBUG: Main target is already active", "HVN");
        else if (trip().GetFieldForTarget(Model.Id) is { } field)
            Context.Game.FishingTripManager.DebugActivateTarget(Context.FishingTripId, field.Position.WithoutOffset());
    }
}
