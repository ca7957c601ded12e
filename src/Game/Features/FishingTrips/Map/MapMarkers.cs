/*
 * Puts the tasks and rewards of a map on the water as markers that can be pressed, and takes them
 * away with a jump once they are done or claimed. A shared base passes presses on and plays the
 * departure, while each kind of marker draws its model anew whenever that changes. Both kinds keep
 * a flag that they are leaving, set before the departure starts, and while it stands model updates
 * are ignored, so that the animation is not cut short. Only a reward can be brought back
 * afterwards. The templates at the end of each kind build the nodes and connect them to the fields
 * that the updates write to.
 */
using Tarnhook.Content;
using Tarnhook.Features.Village;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.FishingTrips;

/// <summary>What stands on the water and can be pressed: a task or a reward. It stands on the middle of its field.</summary>
public abstract class MapMarker<T> : BaseUpdatableView<T>
    where T : UpdatableModel
{
    public required TkButton button;

    /// <summary>All that is seen of it.</summary>
    public required Node body;

    public OrderedDelegate Clicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        // A press on the button comes out as Clicked, so listeners need not know the button
        // itself.
        Listen(button.OnClick, Clicked.Invoke);
    }

    public void Select() => Sequence.Run(body, Step.Punch(body, .12f, .35f));

    /// <summary>It goes up with a jump, and is gone. Ends in any case.</summary>
    protected async Task Leave()
    {
        // Shut off before the first await, so that a marker on its way out takes no second press.
        // It stays shut until something opens it again, as PutBack does for a reward.
        button.Interactable = false;
        await Sequence.RunAsync(
            body,
            Node.Lifetime,
            Step.Punch(body, .2f, .5f),
            Step.By(body, new(0, 40), .25f, Curve.EaseIn),
            Step.Join(Step.Fade(body, 0, .25f))
        );
        // The node may have been destroyed while the animation was awaited, and then it must not
        // be touched.
        if (!IsDestroyed)
            Node.Active = false;
    }

    /// <summary>The pictures are 200 × 220, and stand on a point 60 above their lower edge.</summary>
    protected static Node Body(Node ui, At press, out TkButton button)
    {
        ui.Place(SeaGround.Thing);
        // The pressed area is a child of its own beside the body, so its size does not depend on
        // the pictures and it stays in place when the body jumps or rises.
        var hit = ui.Child(press, "Press");
        hit.Add(new HitBox());
        button = hit.Add(new TkButton());
        var body = ui.Child(Fill, "Body");
        // The body is added after the pressed area and covers the whole node, so it must let the
        // pointer through. The same group carries the alpha that PutBack sets again.
        body.Add(new CanvasGroup { BlocksPointer = false });
        return body;
    }
}

/// <summary>The buoy of a task.</summary>
public sealed class MapTargetController : MapMarker<FishingTripTargetModel>
{
    /// <summary>
    /// These names are also the endings of the picture paths, "later" giving "trip/task-later", so
    /// changing one asks for another picture.
    /// </summary>
    public const string Later = "later";
    public const string Open = "open";
    public const string Running = "running";
    public const string Done = "done";

    [States(Later, Open, Running, Done)]
    public required TarnhookStateSwitch stateSwitch;
    public required LoadableImage icon;
    public required Label progress;

    /// <summary>What it takes to begin.</summary>
    public required LoadableImage price;
    public required TimerTextCanvas timer;

    /// <summary>
    /// Kept from the last Show, because updates of the model come without them. Until the first
    /// Show both are false: a task that could be begun looks like "later" and has no price.
    /// </summary>
    bool isInReach;
    bool hasPrice;
    bool isLeaving;

    /// <summary>The boat can get there; what it costs to begin.</summary>
    public void Show(bool isInReach, SinglePriceContentModel? cost)
    {
        this.isInReach = isInReach;
        hasPrice = cost is not null;
        if (cost is not null)
            price.Setup(LiveContent.GetResourcePackElement(cost.ResourceType.Id)?.SmallIcon?.ToDefaultEntry());
        OnModelUpdated();
    }

    /// <summary>
    /// The first match wins. A running task stays "running" even when it is out of reach or
    /// time-locked; one not begun is "open" only if it is neither.
    /// </summary>
    string State =>
        Model.IsCompleted ? Done
        : Model.IsTargetActive ? Running
        : Model.IsTimeLocked || !isInReach ? Later
        : Open;

    public override void OnModelUpdated()
    {
        // What has been seen goes by itself, after it has been admired.
        if (isLeaving)
            return;
        Node.Active = !Model.IsCompletedAndSeen;
        stateSwitch.ChangeState(State);
        icon.Setup(Model.Icon?.ToDefaultEntry());
        // This does not ask for reach, so a task that looks like "later" because the boat cannot
        // get there still shows its price when it is ready to activate.
        price.Node.Active = hasPrice && Model.TargetState == FishingTripTargetState.ReadyToActivate;
        progress.Node.Active = (Model.IsTargetActive || Model.IsCompleted) && !Model.HideProgress;
        progress.Text = $"{Model.CurrentProgress}/{Model.MaxProgress}";
        timer.Node.Active = Model.IsTimeLocked;
        if (Model.TimeToUnlock is { } opens)
            timer.Setup(opens);
    }

    public void OnActivated() => Select();

    /// <summary>The boat has come to what is done.</summary>
    public async Task OnCompleted()
    {
        if (isLeaving)
            return;
        // Set before Leave, or an update that marks the task as seen would hide the node at once.
        // Nothing sets it back, so this marker no longer follows its model.
        isLeaving = true;
        Sound.PlaySmall("threshold");
        await Leave();
    }

    public static readonly Template<MapTargetController> Marker = new(
        "trips/task",
        ui =>
        {
            var body = Body(ui, Spot(.5f, 0, 84, 160).Up(36), out var button);
            var float_ = body.Child(Fill, "Float");
            float_.Add(new Afloat { Swell = 2 });
            Picture Look(string name)
            {
                var look = float_.Picture(Fill, "trip/task-" + name);
                look.CatchesPointer = false;
                return look;
            }
            var (later, open, running, done) = (Look(Later), Look(Open), Look(Running), Look(Done));
            var icon = float_.Image(Spot(.5f, 1, 42, 42).Inset(0, 43, 0, 0));
            var price = float_.Image(Spot(.5f, 1, 46, 46).Inset(0, 18, 0, 0).Along(34));
            var timer = body.Put(Countdowns.Edged, Spot(.5f, 0, 110, 34).Up(58));
            timer.isShort = true;
            return new()
            {
                button = button,
                body = body,
                icon = icon,
                price = price,
                timer = timer,
                progress = body.Text(Spot(.5f, 0, 120, 34).Up(58), Skin.Text.Value.Sized(28).Edged()),
                stateSwitch = ui.Switch(Later, Open, Running, Done)
                    .Show(later, Later)
                    .Show(open, Open)
                    .Show(running, Running)
                    .Show(done, Done)
                    .Show(icon, Later, Open, Running),
            };
        }
    )
    {
        Example = marker =>
            marker.Setup(
                new(
                    new()
                    {
                        id = "example",
                        limit = 10,
                        icon = new() { bundleName = "icons", assetName = "fish" },
                    }
                )
            ),
    };
}

/// <summary>A chest that lies on the sea, and above it what is in it.</summary>
public sealed class MapRewardController : MapMarker<FishingTripRewardModel>
{
    [States("on", "off")]
    public required TarnhookStateSwitch isOpenSwitch;
    public required LoadableImage icon;

    bool isLeaving;

    public override void OnModelUpdated()
    {
        if (isLeaving)
            return;
        Node.Active = !Model.IsClaimed;
        // Each update shuts the chest without a transition; PutBack relies on this to close one
        // that was opened for a claim.
        isOpenSwitch.ChangeStateImmediately("off");
        icon.Setup(Model.Icon?.ToDefaultEntry());
    }

    /// <summary>Ends when it has been seen, or at once where there is nothing to see.</summary>
    public async Task AnimateClaimed()
    {
        if (isLeaving || !this.Running)
            return;
        // From here an update with IsClaimed true no longer hides the chest before it has opened
        // and risen.
        isLeaving = true;
        isOpenSwitch.ChangeState("on");
        await Leave();
    }

    /// <summary>The server would not have it: there it is again.</summary>
    public void PutBack()
    {
        // Cleared first, since OnModelUpdated below returns early while it is set, and the node
        // would stay hidden and the chest open.
        isLeaving = false;
        (body.AnchoredPosition, button.Interactable) = (default, true);
        // Leave raised the body by 40, faded it to 0 and shut the button; position, button and
        // alpha all have to go back, or the chest would return unseen or deaf to presses.
        body.Get<CanvasGroup>()!.Alpha = 1;
        OnModelUpdated();
    }

    public static readonly Template<MapRewardController> Marker = new(
        "trips/reward",
        ui =>
        {
            var body = Body(ui, Spot(.5f, 0, 110, 140).Up(26), out var button);
            var closed = body.Picture(Fill, "trip/treasure");
            var open = body.Picture(Fill, "trip/treasure-open");
            (closed.CatchesPointer, open.CatchesPointer) = (false, false);
            var thing = body.Child(Spot(.5f, 0, 64, 64).Up(126), "Thing");
            thing.Add(new Afloat { Swell = 4 });
            return new()
            {
                button = button,
                body = body,
                icon = thing.Image(Fill),
                isOpenSwitch = ui.Switch("on", "off").Show(open, "on").Show(closed, "off"),
            };
        }
    )
    {
        Example = marker =>
            marker.Setup(
                new(
                    new()
                    {
                        id = "example",
                        icon = new() { bundleName = "icons", assetName = "purse" },
                    }
                )
            ),
    };
}
