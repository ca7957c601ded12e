/*
 * Opens the map of a trip as a window and joins it to the panels that lie over it. The state loads
 * the map into the shared context, switches the boat and the ambient sound as the window resumes
 * and pauses, and closes the map on release. The controller listens to the map's protocol: moves
 * of the boat go to the manager, taps go to the field bubble or the main task's panel, and seen
 * tasks are reported. New points and seen tasks both lead to ClaimMainReward, which decides for
 * itself whether the main reward is due.
 */
using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Features.Tutorials;
using Tarnhook.Loading;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.FishingTrips;

/// <summary>The trip that a window shows.</summary>
public sealed class FishingTripWindowModel(
    FishingTripEventModel trip,
    FishingTripTargetsModel targets,
    FishingTripRewardsModel rewards
) : UpdatableModel
{
    public FishingTripEventModel FishingTripEventModel => trip;
    public FishingTripTargetsModel FishingTripTargetsModel => targets;
    public FishingTripRewardsModel FishingTripRewardsModel => rewards;
}

/// <summary>For all panels of the window: which trip it is, and its map.</summary>
public sealed class FishingTripContext : TarnhookContext
{
    public const string AUTO_SAIL_BUTTON_TOOLTIP_ID = "fishing_trip_auto_sail_button_tooltip";

    /// <summary>
    /// The id and the map are both filled in LoadDependencies; before that the id is empty and the
    /// map is null.
    /// </summary>
    public string FishingTripId { get; set; } = "";
    public MapManager? Map { get; set; }
}

/// <summary>The sea of a trip, and over it what is to be done there.</summary>
public sealed class FishingTripWindowState
    : BaseWindowState<
        FishingTripWindowState,
        FishingTripWindowMainController,
        FishingTripWindowView,
        FishingTripWindowModel,
        FishingTripContext
    >
{
    /// <summary>
    /// Makes Greet run once for each opened window, and not again when something that covered it
    /// has gone.
    /// </summary>
    bool wasFirstResume;

    public override bool LoadingRequired => true;

    public string MapId => Context.FishingTripId;

    protected override void OverrideLoadingState() =>
        StateMachine.OverrideLoadingState<GenericWindowLoadingState>().Setup(new(0));

    protected override async Task<bool> LoadDependencies()
    {
        // Set before the load, because MapId reads it from here for the warning below.
        Context.FishingTripId = StateModel.FishingTripEventModel.Id;
        var (isCancelled, map) = await Context.Game.FishingTripMapManager.LoadMapAndOpen(
            StateModel.FishingTripEventModel,
            StateModel.FishingTripTargetsModel,
            StateModel.FishingTripRewardsModel
        );
        // A cancelled load is expected to bring no map, so only a load that ran through without
        // one is worth a warning.
        if (map is null && !isCancelled)
            Log.Warning($"Cannot open map for {MapId}, required assets not loaded", LogTags.FISHING_TRIP);
        // Stores the map and reports success in one step: without a map the result is false.
        return (Context.Map = map) is not null;
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        Context.Game.SoundManager.PlayAmbient(
            StateModel.FishingTripEventModel.FishingTripModel.Content.MapContentModel.Ambient
        );
        // The counterpart of OnPauseState. It stands before the early return, so that the later
        // resumes switch the boat on again, too.
        Context.Map?.Scene?.Boat.On = true;
        if (wasFirstResume)
            return;
        wasFirstResume = true;
        Controller.Greet();
    }

    protected override void OnPauseState()
    {
        Context.Map?.Scene?.Boat.On = false;
        base.OnPauseState();
    }

    protected override void OnReleaseState()
    {
        // Gives the ambient sound back to the fishery, or passes null when there is no current
        // one.
        Context.Game.SoundManager.PlayAmbient(Context.Game.FisheryManager.CurrentFisheryModel?.FisheryAssets.Ambient);
        base.OnReleaseState();
        // The map goes last, after the base has released, because the handlers and the view hang
        // on its protocol and scene.
        Context.Game.FishingTripMapManager.CloseMap(Context.Map);
    }

    public override void OnNativeBackButtonClicked()
    {
        // The first press closes what is open over the map; only a press that finds nothing to
        // close leaves the window.
        if (!Controller.HideExpandableElements())
            base.OnNativeBackButtonClicked();
    }

    public void DebugCompleteTarget() => Controller.DebugCompleteTarget();

    public void DebugCompleteMainTarget() => Controller.DebugCompleteMainTarget();

    public void DebugActivateTarget() => Controller.DebugActivateTarget();

    public void DebugActivateMainTarget() => Controller.DebugActivateMainTarget();

    public void DebugCompleteAll() => Controller.DebugCompleteAll();
}

/// <summary>Tells the server what happens on the map, and the player what waits there.</summary>
public sealed class FishingTripWindowMainController
    : BaseMainController<FishingTripWindowView, FishingTripWindowModel, FishingTripContext>
{
    const string FISHING_TRIP_TUTORIAL = "fishing_trip_tutorial";

    /// <summary>Nobody has to wait longer for something that is only seen.</summary>
    const float LongestAnimation = 5;

    readonly FishingTripMainRewardProgressController mainRewardProgressController = new();
    readonly FishingTripTargetsListController targetsListController = new();
    readonly FishingTripFieldPanelController fieldPanelController = new();
    readonly FishingTripCurrencyBarController currencyBarController = new();
    readonly PlayerAvatarController faceController = new();
    /// <summary>
    /// One model for as long as the controller lives. The bubble's controller observes it, so a tap
    /// only has to change it.
    /// </summary>
    readonly FishingTripFieldPanelModel fieldPanelModel = new();
    /// <summary>
    /// The same object goes into each reward model made below, which is how ClaimMainReward learns
    /// of a claim that was started in the bubble.
    /// </summary>
    readonly UpdatableModel<bool> duringRewardClaiming = new(false);
    FishingTripMainTargetProgressController mainTargetProgressController = null!;
    /// <summary>
    /// Keeps a second call of ClaimMainReward out while the first is waiting, animating or
    /// claiming.
    /// </summary>
    bool isClaimingMainReward;

    FishingTripEventModel Trip => Model.FishingTripEventModel;
    FishingTripManager Manager => Context.Game.FishingTripManager;

    protected override void InitializeControllers()
    {
        base.InitializeControllers();
        // Built here and not at the field, because a field initializer can't refer to Trip. The
        // function reads the trip anew at each call.
        mainTargetProgressController = new(() => Trip);
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        var content = Trip.FishingTripModel.Content;
        if (Context.Map?.Scene is { } scene)
        {
            View.Show(scene);
            SetupChild(faceController, scene.Face, Context.Game.PlayerManager.Player.Profile);
        }
        SetupMainTargetProgress();
        SetupChild(fieldPanelController, View.fieldPanelView, fieldPanelModel, Context);
        SetupChild(targetsListController, View.targetsListView, Model.FishingTripTargetsModel, Context);
        SetupChild(mainRewardProgressController, View.mainRewardProgressView, Trip.FishingTripModel, Context);
        // The prices of several fields may name the same resource. The repeats are passed on as
        // they are, since the bar's controller removes them.
        SetupChild(
            currencyBarController,
            View.currencyBarView,
            new(
                content.MainCurrencyId,
                [.. content.MapContentModel.UnlockPrices.Select(price => price.ResourceType.Id)]
            ),
            Context
        );
    }

    /// <summary>The first one that is not behind the player.</summary>
    void SetupMainTargetProgress()
    {
        // Runs at set-up and again after each completed main task, so that the panel moves on to
        // the next one. When there is none left, it is hidden and its controller keeps its old
        // model.
        View.mainTargetProgressView.Node.Active = Model.FishingTripTargetsModel.TryGetMainTargetModel(out var main);
        if (main is not null)
            SetupChild(mainTargetProgressController, View.mainTargetProgressView, main, Context);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        // One of two ways to the main reward; the other is OnCompletedTargetsSeen. Points and seen
        // tasks may arrive in either order, so both have to try.
        ModelObserver.Observe(Trip.FishingTripModel.Points, _ => MainThread.Forget(ClaimMainReward()));
        // A change of the trip may move its end or finish it, so the timer is refreshed first and
        // the window then left if the trip is no longer active.
        ModelObserver.Observe(
            Trip,
            () =>
            {
                View.ShowEnd(Trip.Status);
                LeaveWhenOver();
            }
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.infoButton.OnClick, OpenTutorial);
        // Something may cover the window before the last one has gone.
        LifeTimeDispatcher.RegisterEvent(mainTargetProgressController.MainTargetCompleted, SetupMainTargetProgress);
        // What follows needs the map. Without it only the info button and the main task are wired
        // here.
        if (Context.Map?.Protocol is not { } protocol)
            return;
        // Zooming in lowers the level and zooming out raises it, which fits the limits in
        // ShowZoom.
        Dispatcher.RegisterEvent(View.zoomInButton.OnClick, () => protocol.ChangeZoom.Invoke(-1));
        Dispatcher.RegisterEvent(View.zoomOutButton.OnClick, () => protocol.ChangeZoom.Invoke(1));
        // The boat sails on while something covers the map.
        LifeTimeDispatcher.RegisterEvent(protocol.OnZoomLevelChanged, UpdateZoomLevel);
        LifeTimeDispatcher.RegisterEvent(protocol.PlayerMoved, OnPlayerMoved);
        LifeTimeDispatcher.RegisterEvent(protocol.ActionFieldClicked, OnActionFieldClicked);
        LifeTimeDispatcher.RegisterEvent(protocol.OtherFieldClicked, () => HideExpandableElements());
        LifeTimeDispatcher.RegisterEvent(
            protocol.CompletedTargetsSeen,
            targets => MainThread.Forget(OnCompletedTargetsSeen(targets))
        );
        // Moving the boat by hand is wired only outside the production environment.
        if (!Config.ProductionEnvironment)
            LifeTimeDispatcher.RegisterEvent(
                protocol.DebugPlayerMoved,
                to => Manager.DebugMoveBoat(Trip.Id, to.WithoutOffset())
            );
    }

    protected override void OnViewLoaded()
    {
        base.OnViewLoaded();
        View.ShowZoom(Trip.FishingTripModel.CurrentZoomLevel);
        View.titleText.Text = Trip.Title;
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        // It may have been handed over without the boat.
        View.mainRewardProgressView.ShowReward();
        // The trip may have ended while something covered the window, so this is checked on
        // resuming as well as on a change of the trip.
        LeaveWhenOver();
    }

    void LeaveWhenOver()
    {
        if (Trip.Status.State != EventState.Active)
            Context.GoBackToPreviousState();
    }

    /// <summary>With the first look at a trip the server hears of it, and the very first one is explained.</summary>
    public void Greet()
    {
        // Until HasBeenSeen is true each call sends the notification, but the popup is opened only
        // while the session flag is still false. The flag must therefore be set after the popup
        // has been decided on. A trip without a popup id skips only the popup.
        if (Trip.HasBeenSeen)
            return;
        if (!Trip.HasBeenSeenInCurrentSession && Trip.InfoPopupId is { Length: > 0 } help)
            Context.Game.InfoPopupManager.OpenInfoPopup(help);
        Trip.HasBeenSeenInCurrentSession = true;
        Manager.SendFishingTripSeenNotification(Trip.Id);
    }

    void OpenTutorial()
    {
        // Without content for the tutorial the button does nothing.
        if (LiveContent.GetFeatureTutorialWindowContentModel(FISHING_TRIP_TUTORIAL) is { } help)
            Context.ChangeState<FeatureTutorialWindowState, FeatureTutorialWindowContentModel>(help);
    }

    void UpdateZoomLevel(int level)
    {
        // Saved in the trip's model, from which OnViewLoaded sets the zoom buttons when the window
        // is opened again.
        Trip.FishingTripModel.SaveCurrentZoomLevel(level);
        View.ShowZoom(level);
    }

    /// <summary>
    /// The map doesn't wait for the manager here. Both positions are passed on without their
    /// offset.
    /// </summary>
    void OnPlayerMoved(FieldPosition from, FieldPosition to) =>
        MainThread.Forget(Manager.OnBoatMoved(Trip.Id, from.WithoutOffset(), to.WithoutOffset()));

    void OnActionFieldClicked(FieldPosition position, bool isInRange)
    {
        // A position that the trip has no field for is ignored, and what is open stays open.
        if (Trip.GetField(position) is not { } field)
            return;
        // A field can name both a reward and a task. The reward comes first until it is claimed;
        // after that a tap on the same field reaches the task. If neither is found, nothing
        // changes.
        if (Model.FishingTripRewardsModel.TryGetModel(field.RewardId, out var reward) && !reward.IsClaimed)
            fieldPanelModel.SetRewardModel(new(position, reward, isInRange, duringRewardClaiming));
        else if (Model.FishingTripTargetsModel.TryGetModel(field.TargetId, out var target))
            OnTargetFieldClicked(target, field, isInRange);
    }

    /// <summary>The main task has a panel of its own.</summary>
    void OnTargetFieldClicked(FishingTripTargetModel target, FishingTripMapFieldContentModel field, bool isInRange)
    {
        // Compared with the main task that is due now, since that is the one its panel shows. The
        // bubble and the lists are closed before the panel draws attention to itself.
        if (Model.FishingTripTargetsModel.TryGetMainTargetModel(out var main) && main == target)
        {
            HideExpandableElements();
            mainTargetProgressController.SelectAnimation.Invoke();
            return;
        }
        fieldPanelModel.SetTargetModel(new(target, field.Position, Trip.GetActivationPrice(field.UnlockId), isInRange));
    }

    /// <summary>False when there was nothing to hide.</summary>
    public bool HideExpandableElements()
    {
        // The single | is needed: with || the second call would be skipped once the first had
        // hidden something, and the list of tasks would stay open.
        bool hasHidden = mainRewardProgressController.HideRewardsDetails() | targetsListController.HideTargetsList();
        // Clearing notifies the observer even when nothing is shown, so it is done only for a
        // bubble that is open.
        if (fieldPanelModel.FieldPanelType == FishingTripFieldPanelType.None)
            return hasHidden;
        fieldPanelModel.ClearModel();
        return true;
    }

    async Task OnCompletedTargetsSeen(IEnumerable<string> targetIds)
    {
        // Fetched before the wait, so that a release during the call is noticed and the claim is
        // not started for a window that has gone.
        var token = GetCancellationTokenOnRelease();
        await Context.Game.FishingTripTargetManager.SetTargetsSeen(Context.FishingTripId, targetIds);
        if (!token.IsCancellationRequested)
            await ClaimMainReward();
    }

    /// <summary>Once, when all points are there, every task that is done has been seen, and no other reward is on its way.</summary>
    public async Task ClaimMainReward()
    {
        // The news that bring the points bring the tasks, too.
        await Frames.Next();
        var token = GetCancellationTokenOnRelease();
        // Points and seen tasks may both call this within a short time. The flag is checked and
        // set without a wait in between, so only one call gets past.
        if (isClaimingMainReward || !IsMainRewardReady)
            return;
        isClaimingMainReward = true;
        try
        {
            // Waits until no field reward is being fetched and nothing covers the window. That may
            // take long enough for things to change, for example for the trip to end, so the
            // conditions are checked again below.
            await Frames.Until(() => !duringRewardClaiming.Value && Status == Status.Active, token);
            if (!IsMainRewardReady)
                return;
            // The claim is sent after the animation, or after LongestAnimation seconds if that
            // takes longer. An animation that hangs can't keep the reward back.
            await View.ControlAccess.BlockWhile(() =>
                Task.WhenAny(
                    mainRewardProgressController.PlayMainRewardClaimAnimation(),
                    Frames.Seconds(LongestAnimation)
                )
            );
            await Context.Game.FishingTripRewardManager.ClaimMainReward(Context.FishingTripId);
        }
        catch (Exception) when (!token.IsCancellationRequested)
        {
            // The animation has played as if the reward were handed over, so after a failure the
            // panel has to show it again. Once the window has been released the filter lets the
            // exception pass without touching the view.
            View.mainRewardProgressView.ShowReward();
            throw;
        }
        finally
        {
            // Also reached by the early return above, so that a later change of points or tasks
            // can try again.
            isClaimingMainReward = false;
        }
    }

    /// <summary>
    /// The points must equal the maximum: at 90 of 100 the answer is no. A reward that was claimed
    /// before, a trip that isn't active or a task still waiting to be seen also give false. The
    /// pattern stands first because it answers false for a null Model and so protects the last
    /// line.
    /// </summary>
    bool IsMainRewardReady =>
        Model is { FishingTripEventModel: { Status.State: EventState.Active, FishingTripModel: { } trip } }
        && !trip.WasRewardClaimed
        && trip.Points.Value == trip.Content.MaxPoints
        && Model.FishingTripTargetsModel.GetAmountNotification() == 0;

    public void DebugCompleteTarget()
    {
        // The last target stays in the model after the bubble has closed, so the type is checked
        // as well; otherwise a task that nobody sees any more would be completed.
        if (fieldPanelModel is { FieldPanelType: FishingTripFieldPanelType.Target, TargetPanelModel: { } shown })
            Manager.DebugCompleteTarget(Context.FishingTripId, shown.Target.Id);
        else
            Log.Warning("DEBUG: You must select target", "HVN");
    }

    public void DebugCompleteMainTarget()
    {
        if (Model.FishingTripTargetsModel.TryGetMainTargetModel(out var main))
            Manager.DebugCompleteTarget(Context.FishingTripId, main.Id);
        else
            Log.Warning("DEBUG: There's not main target to complete", "HVN");
    }

    public void DebugActivateTarget()
    {
        // Activation goes by the position of the field, whereas completion above goes by the id of
        // the task. A task that is active already is refused with a warning.
        if (fieldPanelModel is not { FieldPanelType: FishingTripFieldPanelType.Target, TargetPanelModel: { } shown })
            Log.Warning("DEBUG: You must select target", "HVN");
        else if (shown.Target.IsTargetActive)
            Log.Warning("DEBUG: You must select inactive target", "HVN");
        else
            Manager.DebugActivateTarget(Context.FishingTripId, shown.Field.WithoutOffset());
    }

    public void DebugActivateMainTarget() => mainTargetProgressController.DebugActivateMainTarget();

    public void DebugCompleteAll() => MainThread.Forget(Manager.DebugCompleteAll(Context.FishingTripId));
}

/// <inheritdoc cref="FishingTripWindowState"/>
public sealed class FishingTripWindowView : TkMainUpdatableView<FishingTripWindowModel>
{
    public required Node sceneRoot;
    public required Label titleText;
    public required TimerTextCanvas timer;
    public required TkButton infoButton;
    public required TkButton zoomInButton;
    public required TkButton zoomOutButton;
    public required FishingTripMainRewardProgressView mainRewardProgressView;
    public required FishingTripMainTargetProgressView mainTargetProgressView;
    public required FishingTripTargetsListView targetsListView;
    public required FishingTripFieldPanelView fieldPanelView;
    public required FishingTripCurrencyBarView currencyBarView;

    public void Show(FishingTripScene scene)
    {
        // The parent comes first, as Fill is meant relative to it.
        scene.Node.SetParent(sceneRoot);
        scene.Node.Place(Fill);
    }

    /// <summary>Nothing where nobody has said when it ends.</summary>
    public void ShowEnd(EventStatusModel status)
    {
        // The timer is set up even when it is hidden, so it holds the right end as soon as the
        // status stops being infinite.
        timer.Node.Active = !status.IsInfiniteEvent;
        timer.Setup(status.EndTime);
    }

    public void ShowZoom(int level)
    {
        // Levels run from 0, the closest, to MaxCameraIndex, and at either end the button that
        // would go further is off. If the last index were 3, level 3 would leave only zooming in.
        zoomInButton.Interactable = level > 0;
        zoomOutButton.Interactable = level < FishingTripScene.MaxCameraIndex;
    }

    [Window(typeof(FishingTripWindowState))]
    public static readonly Template<FishingTripWindowView> Window = new(
        "trips/window",
        ui =>
        {
            // Put in from back to front: the ground, the sea, the two shades, then the stage with
            // the controls.
            ui.Ground(Fill, Ground.Deep);
            // Empty until Show hangs the scene of the map into it.
            var sea = ui.Child(Fill, "Sea");
            // So that one can read what stands on it.
            var head = ui.Box(Top(150), Colour.White);
            (head.Ramp, head.RampAngle) = (new((0, Skin.Shade), (1, Skin.Shade with { A = 0 })), -90);
            // The shade lies over the sea and would otherwise take the taps that are meant for the
            // map.
            head.CatchesPointer = false;
            var foot = ui.Box(Bottom(210), Colour.White);
            (foot.Ramp, foot.RampAngle) = (new((0, Skin.Shade), (1, Skin.Shade with { A = 0 })), 90);
            foot.CatchesPointer = false;
            var stage = ui.Stage();
            // Put in before the other panels of the stage. The view's Head and Foot keep it clear
            // of those at the top and bottom.
            var bubble = stage.Put(FishingTripFieldPanelView.Panel, Fill);
            // A sign of its own: islands go on behind it.
            var title = stage
                .Panel(Spot(0, 1, 900, 80).Turn(0, 1).Inset(126, 26, 0, 0), Skin.Small with { Radius = 999 })
                .Node;
            // The sign takes its width from what is in it. The group below controls the sizes of
            // its children, so the name, the timer and the button each bring a LayoutItem with the
            // least they need.
            title.Add(new FitContent { Width = true });
            title.Add(
                new HorizontalGroup
                {
                    Padding = new(32, 0, 12, 0),
                    Spacing = 26,
                    Align = new(0, .5f),
                    ControlWidth = true,
                    ControlHeight = true,
                }
            );
            var name = title.Text(Fill, Skin.Text.Title.ToLeft.Edged());
            name.Node.Add(new LayoutItem { Min = new(200, 70) });
            var timer = title.Put(Countdowns.Edged, Centre(190, 44));
            timer.Node.Add(new LayoutItem { Min = new(190, 44), Preferred = new(190, 44) });
            var info = title.RoundButton(Centre(64, 64), "info");
            info.Node.Add(new LayoutItem { Min = new(64, 64), Preferred = new(64, 64) });
            return new()
            {
                closeButton = stage.RoundButton(Spot(0, 1, 80, 80).Inset(28, 26, 0, 0), "back"),
                sceneRoot = sea,
                titleText = name,
                timer = timer,
                infoButton = info,
                zoomInButton = stage.RoundButton(Spot(1, 0, 66, 66).Inset(0, 0, 28, 102), "plus"),
                zoomOutButton = stage.RoundButton(Spot(1, 0, 66, 66).Inset(0, 0, 28, 22), "minus"),
                mainRewardProgressView = stage.Put(
                    FishingTripMainRewardProgressView.Panel,
                    Spot(0, 0, 540, 150).Inset(30, 0, 0, 22)
                ),
                mainTargetProgressView = stage.Put(
                    FishingTripMainTargetProgressView.Panel,
                    Spot(.5f, 0, 760, 140).Up(26)
                ),
                targetsListView = stage.Put(
                    FishingTripTargetsListView.Panel,
                    Spot(1, 1, 440, 136).Inset(0, 20, 300, 0)
                ),
                currencyBarView = stage.Put(FishingTripCurrencyBarView.Bar, Spot(1, 1, 560, 56).Inset(0, 38, 46, 0)),
                fieldPanelView = bubble,
            };
        }
    )
    {
        // The trip may not be there yet when the command returns, so opening it is left to
        // OpenWhenThereIsOne, and the example doesn't wait for that.
        Open = Examples.In(game =>
        {
            game.Command("Trips.Call");
            MainThread.Forget(game.FishingTripManager.OpenWhenThereIsOne());
        }),
    };
}
