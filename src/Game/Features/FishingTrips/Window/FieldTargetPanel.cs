/*
 * Shows a tapped task inside the field bubble, with its description and what it is worth. The
 * state of the task picks a state of the switch, and that decides whether a countdown, the
 * activation button, the progress or the shortcut is visible; this is repeated whenever the task
 * changes. The controller sets up the activation and shortcut children, looks up the points, and
 * asks for the bubble to be closed once the task is done and seen.
 */
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.FishingTrips;

/// <summary>What a task that was tapped asks for, and what can be done about it now.</summary>
public sealed class FishingTripFieldTargetPanelView : BaseView<FishingTripActivation>
{
    /// <summary>
    /// These names tie StateOf, the States attribute and the switch in the template together, so a
    /// new state has to be entered in all three.
    /// </summary>
    public const string TIME_LOCKED_TARGET_STATE = "timeLocked";
    public const string INACTIVE_TARGET_STATE = "inactive";
    public const string ACTIVE_WITH_SHORTCUT_TARGET_STATE = "activeWithShortcut";
    public const string ACTIVE_WITHOUT_SHORTCUT_TARGET_STATE = "activeWithoutShortcut";
    public const string COMPLETED_TARGET_STATE = "completed";

    public required Label descriptionText;
    public required Label pointsText;
    public required FishingTripTargetProgressElement progressElement;
    public required FishingTripActivationView activationView;
    public required FishingTripTargetShortcutView shortcutView;
    public required TimerTextCanvas timeToUnlockTimerText;

    /// <summary>All of it: of what is done there is more to say.</summary>
    public required TkButton elementButton;

    [States(
        TIME_LOCKED_TARGET_STATE,
        INACTIVE_TARGET_STATE,
        ACTIVE_WITH_SHORTCUT_TARGET_STATE,
        ACTIVE_WITHOUT_SHORTCUT_TARGET_STATE,
        COMPLETED_TARGET_STATE
    )]
    public required TarnhookStateSwitch targetStateSwitch;

    /// <summary>
    /// The Active arm with the condition has to stand before the plain one, which would otherwise
    /// catch both cases. An active task without a shortcut falls through to activeWithoutShortcut.
    /// A state that is not listed throws instead of showing a wrong panel.
    /// </summary>
    public static string StateOf(FishingTripTargetModel target) =>
        target.TargetState switch
        {
            FishingTripTargetState.TimeLocked => TIME_LOCKED_TARGET_STATE,
            FishingTripTargetState.ReadyToActivate => INACTIVE_TARGET_STATE,
            FishingTripTargetState.Active when target.HasShortcut => ACTIVE_WITH_SHORTCUT_TARGET_STATE,
            FishingTripTargetState.Active => ACTIVE_WITHOUT_SHORTCUT_TARGET_STATE,
            FishingTripTargetState.Completed => COMPLETED_TARGET_STATE,
            _ => throw new ArgumentOutOfRangeException(nameof(target), $"Wrong target state {target.TargetState}"),
        };

    /// <summary>
    /// Sets what belongs to the task as a whole. The switch and the timer follow its state and are
    /// set in OnModelUpdated.
    /// </summary>
    protected override void OnModelChanged(FishingTripActivation? oldModel, FishingTripActivation newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        descriptionText.Text = newModel.Target.Description.Text;
        progressElement.Setup(newModel.Target);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(elementButton.OnClick, ShowTooltip);
    }

    /// <summary>
    /// Does nothing before the task is completed. The tooltip hangs on the shortcut, which the
    /// switch shows in the completed state.
    /// </summary>
    void ShowTooltip()
    {
        if (Model.Target.IsCompleted)
            ControlAccess?.Overlay?.ShowTooltip(
                TooltipModel.CreateWithText(shortcutView, FishingTripContext.AUTO_SAIL_BUTTON_TOOLTIP_ID, true),
                nonBlocking: true
            );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        // The target is observed and not the activation around it, since its state drives the
        // switch.
        ModelObserver.Observe(Model.Target, OnModelUpdated);
    }

    void OnModelUpdated()
    {
        targetStateSwitch.ChangeState(StateOf(Model.Target));
        // A task without a time to unlock gets a timer that ends now. It isn't seen, because the
        // timer is shown only in the timeLocked state.
        timeToUnlockTimerText.Setup(Model.Target.TimeToUnlock ?? TimeModel.FromSecondsFromNow(0));
    }

    /// <summary>
    /// Bound to the lifetime of the node, so that it doesn't go on after the view has gone.
    /// </summary>
    public Task PlayActivationAnimation() => Sequence.RunAsync(this, Node.Lifetime, Step.Punch(this, .06f, .5f));

    public static readonly Template<FishingTripFieldTargetPanelView> Panel = new(
        "trips/field-task",
        ui =>
        {
            ui.Place(Centre(430, 240));
            // Fully transparent: it is there to catch the clicks for ShowTooltip, not to be seen.
            var all = ui.Button(Fill, Colour.White with { A = 0 });
            // Without a sound, as a click has no effect unless the task is completed.
            all.ClickSound = null;
            // Whoever presses on them presses on the whole.
            var told = ui.Child(Fill, "Told");
            told.Add(new CanvasGroup { BlocksPointer = false });
            var heading = Skin.Text.Heading.Sized(36).ToLeft.In(Skin.OnPaper);
            var later = ui.Child(Fill, "Later");
            later.Says(Spot(0, 0, 150, 50).Inset(26, 0, 0, 34), Skin.Text.OnPaper.ToLeft, "trip.later");
            var timer = later.Put(Countdowns.Text, Spot(1, 0, 200, 50).Inset(0, 0, 20, 34));
            timer.TextComponent!.Style = timer.TextComponent.Style.In(Skin.OnPaper);
            // Lies inside told, so presses on the progress go through to the button as well.
            var progress = told.Put(FishingTripTargetProgressElement.Element, Top(34).Inset(26, 108, 26, 0));
            var begin = ui.Put(FishingTripActivationView.Button, Spot(1, 0, 270, 84).Inset(0, 0, 22, 26));
            var shortcut = ui.Put(FishingTripTargetShortcutView.Wide, Spot(1, 0, 250, 72).Inset(0, 0, 22, 20));
            return new()
            {
                descriptionText = told.Text(Top(50).Inset(26, 16, 26, 0), heading),
                pointsText = told.Text(
                    Top(34).Inset(26, 66, 26, 0),
                    Skin.Text.Label.Sized(28).ToLeft.In(Skin.OnPaper with { A = .7f })
                ),
                progressElement = progress,
                activationView = begin,
                shortcutView = shortcut,
                timeToUnlockTimerText = timer,
                elementButton = all,
                targetStateSwitch = ui.Switch(
                        TIME_LOCKED_TARGET_STATE,
                        INACTIVE_TARGET_STATE,
                        ACTIVE_WITH_SHORTCUT_TARGET_STATE,
                        ACTIVE_WITHOUT_SHORTCUT_TARGET_STATE,
                        COMPLETED_TARGET_STATE
                    )
                    .Show(later, TIME_LOCKED_TARGET_STATE)
                    .Show(begin, INACTIVE_TARGET_STATE)
                    .Show(
                        progress,
                        ACTIVE_WITH_SHORTCUT_TARGET_STATE,
                        ACTIVE_WITHOUT_SHORTCUT_TARGET_STATE,
                        COMPLETED_TARGET_STATE
                    )
                    .Show(shortcut, ACTIVE_WITH_SHORTCUT_TARGET_STATE, COMPLETED_TARGET_STATE),
            };
        }
    )
    {
        Example = view =>
        {
            view.Setup(new(Example.Target(isMain: false), default, new(0, ""), IsInRange: true));
            // No controller runs for the example, so the shortcut has to be filled here.
            view.shortcutView.Setup(view.Model.Target);
        },
    };
}

/// <inheritdoc cref="FishingTripFieldTargetPanelView"/>
public sealed class FishingTripFieldTargetPanelController
    : BaseController<FishingTripFieldTargetPanelView, FishingTripActivation, FishingTripContext>
{
    readonly FishingTripTargetShortcutController shortcutController = new();
    FishingTripActivationController? activationController;

    public Action? HidePanel { get; set; }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        // Created once and used again when the panel is set up for another task. The animation
        // asks for View only when it is played.
        activationController ??= new() { Animation = () => View.PlayActivationAnimation() };
        SetupChild(activationController, View.activationView, Model, Context);
        SetupChild(shortcutController, View.shortcutView, Model.Target, Context);
        // Either lookup may find nothing. A trip that isn't available or a position without a
        // field counts as 0 points, and the text is written all the same.
        int points = Context.Game.FishingTripManager.AvailableTrips.TryGet(Context.FishingTripId, out var trip)
            ? trip.GetField(Model.Field)?.Points ?? 0
            : 0;
        View.pointsText.Text = Phrasel.GetPhrasel("trip.worth", points);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model.Target,
            () =>
            {
                // Completed alone is not enough: the bubble stays until the task counts as seen,
                // which the window passes on after the map has reported it.
                if (Model.Target.IsCompletedAndSeen)
                    HidePanel?.Invoke();
            }
        );
    }
}
