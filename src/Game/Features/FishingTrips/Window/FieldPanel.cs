/*
 * Runs the bubble that opens beside a tapped field of the map and holds either a task or a reward.
 * The setters of the model store the content, shift the panel type and notify. The controller
 * answers by cancelling a change that is still under way, hiding the old content, setting up the
 * matching child panel and showing the bubble again. The view recomputes its place after frames,
 * so that it follows its Speaker. Both child panels close the bubble through HidePanel, which
 * clears the model.
 */
using System.Numerics;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.FishingTrips;

/// <summary>
/// In lower case these names are the states of the view's switch, so a renamed or added member
/// needs the same change there.
/// </summary>
public enum FishingTripFieldPanelType
{
    None = 0,
    Target = 1,
    Reward = 2,
}

/// <summary>What the field that was tapped says.</summary>
public sealed class FishingTripFieldPanelModel : UpdatableModel
{
    public FishingTripFieldPanelType FieldPanelType { get; private set; }
    public FishingTripFieldPanelType PreviousFieldPanelType { get; private set; }
    public FishingTripActivation? TargetPanelModel { get; private set; }
    public FishingTripFieldRewardPanelModel? RewardPanelModel { get; private set; }

    /// <summary>
    /// The content is stored before the notification, because the observer reads it when it sets up
    /// the child panel.
    /// </summary>
    public void SetTargetModel(FishingTripActivation target)
    {
        TargetPanelModel = target;
        SetFieldPanelType(FishingTripFieldPanelType.Target);
        NotifyChanged();
    }

    public void SetRewardModel(FishingTripFieldRewardPanelModel reward)
    {
        RewardPanelModel = reward;
        SetFieldPanelType(FishingTripFieldPanelType.Reward);
        NotifyChanged();
    }

    /// <summary>
    /// Only the type changes. The last target and reward stay in the model, so whoever reads them
    /// has to check FieldPanelType first.
    /// </summary>
    public void ClearModel()
    {
        SetFieldPanelType(FishingTripFieldPanelType.None);
        NotifyChanged();
    }

    /// <summary>
    /// The old type is read before it is overwritten, and nobody is notified yet. A tap on a second
    /// task gives Target and Target, which still hides the bubble and shows it anew with the other
    /// content.
    /// </summary>
    public void SetFieldPanelType(FishingTripFieldPanelType type) =>
        (PreviousFieldPanelType, FieldPanelType) = (FieldPanelType, type);
}

/// <summary>A bubble that speaks for something on the map, and stays beside it.</summary>
public sealed class FishingTripFieldPanelView : BaseView<FishingTripFieldPanelModel>
{
    /// <summary>
    /// Beside is measured in the space of the speaker, Margin in that of this view.
    /// </summary>
    const float Beside = 62,
        Margin = 24;

    /// <summary>So much above and below belongs to the other panels.</summary>
    const float Head = 222,
        Foot = 190;

    public required TooltipFace paper;
    public required FishingTripFieldTargetPanelView fieldTargetPanelView;
    public required FishingTripFieldRewardPanelView fieldRewardPanelView;

    [States("none", "target", "reward")]
    public required TarnhookStateSwitch fieldPanelStateSwitch;

    /// <summary>What it speaks for.</summary>
    public Node? Speaker { get; set; }

    /// <summary>
    /// The switch comes first, since it turns the paper on and Follow does nothing while the paper
    /// is inactive. That way the bubble is in its place before it grows. For None the switch turns
    /// it off and nothing is animated.
    /// </summary>
    public void Show(FishingTripFieldPanelType type)
    {
        fieldPanelStateSwitch.ChangeState(type.ToString().ToLowerInvariant());
        Follow();
        if (type != FishingTripFieldPanelType.None)
            Sequence.Run(paper, Step.Scale(paper, .7f, 0), Step.Scale(paper, 1, .2f, Curve.OutBack));
    }

    /// <summary>
    /// Only shrinks the paper; the switch turns it off in a later Show(None). When the paper is not
    /// visible there is nothing to wait for.
    /// </summary>
    public Task Hide(CancellationToken token) =>
        paper.Node.ActiveInTree
            ? Sequence.RunAsync(paper, token, Step.Scale(paper, .001f, .12f, Curve.EaseIn))
            : Task.CompletedTask;

    protected override void AfterFrames() => Follow();

    /// <summary>On the side where there is room, with its arrow towards the speaker.</summary>
    void Follow()
    {
        if (Speaker.Live is not { } speaker || !paper.Node.ActiveInTree)
            return;
        var room = Node.Rect;
        var size = paper.Node.Size;
        // Takes a point in the speaker's space through the screen into the space of this view, so
        // the gap between middle and right follows the size of the speaker on screen.
        Vector2 At(float x) => Node.FromScreen(speaker.ToScreen(new(x, 60, 0)));
        var (middle, right) = (At(0), At(Beside));
        // Right is preferred, left is its mirror image around middle. With middle 800, right 850,
        // a width of 430 and XMax 960, the right edge would be 1310 and pass 936, so x becomes
        // 1600 - 850 - 30 - 215 = 505 and the bubble ends at 720.
        bool isLeft = right.X + 30 + size.X > room.XMax - Margin;
        // Math.Clamp throws when its lower limit is above the upper one, so the room must be at
        // least Foot + Head + the height of the paper: 190 + 222 + 256 = 668.
        float x = isLeft ? 2 * middle.X - right.X - 30 - size.X / 2 : right.X + 30 + size.X / 2,
            y = Math.Clamp(middle.Y, room.Y + Foot + size.Y / 2, room.YMax - Head - size.Y / 2);
        paper.Node.Position = new(x, y, 0);
        var side = isLeft ? ArrowSide.Right : ArrowSide.Left;
        // The arrow makes up for what the clamp moved. At the speaker's height it is .5; with a
        // height of 256 and the speaker 64 above the centre it is .25. The limits keep it off the
        // corners.
        float arrow = Math.Clamp(.5f - (middle.Y - y) / size.Y, .1f, .9f);
        if (paper.Side != side)
            paper.Side = side;
        // This runs again after frames, so side and arrow are written only when they differ, the
        // arrow only by more than .01.
        if (MathF.Abs(paper.ArrowAt - arrow) > .01f)
            paper.ArrowAt = arrow;
    }

    public static readonly Template<FishingTripFieldPanelView> Panel = new(
        "trips/field",
        ui =>
        {
            var paper = ui.Tooltip(Centre(430, 256));
            var target = paper.Put(FishingTripFieldTargetPanelView.Panel, Fill);
            var reward = paper.Put(FishingTripFieldRewardPanelView.Panel, Fill);
            return new()
            {
                paper = paper,
                fieldTargetPanelView = target,
                fieldRewardPanelView = reward,
                fieldPanelStateSwitch = ui.Switch("none", "target", "reward")
                    .Show(paper, "target", "reward")
                    .Show(target, "target")
                    .Show(reward, "reward"),
            };
        }
    );
}

/// <inheritdoc cref="FishingTripFieldPanelView"/>
public sealed class FishingTripFieldPanelController
    : BaseController<FishingTripFieldPanelView, FishingTripFieldPanelModel, FishingTripContext>
{
    readonly FishingTripFieldTargetPanelController fieldTargetPanelController = new();
    readonly FishingTripFieldRewardPanelController fieldRewardPanelController = new();
    CancellationTokenSource? cts;

    protected override void InitializeControllers()
    {
        base.InitializeControllers();
        // What they speak of is done, or fetched.
        fieldTargetPanelController.HidePanel = fieldRewardPanelController.HidePanel = () => Model.ClearModel();
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnModelUpdated);
    }

    /// <summary>Whoever taps twice sees only the second field.</summary>
    void OnModelUpdated()
    {
        // Stopped first, because two changes at once would work on the same view and child
        // controllers. The new source is linked to the release, which therefore ends a change as
        // well.
        cts?.Cancel();
        cts = CancellationTokenSource.CreateLinkedTokenSource(GetCancellationTokenOnRelease());
        MainThread.Forget(HideAndShowFieldPanel(Model.PreviousFieldPanelType, Model.FieldPanelType, cts.Token));
    }

    async Task HideAndShowFieldPanel(
        FishingTripFieldPanelType previous,
        FishingTripFieldPanelType current,
        CancellationToken token
    )
    {
        if (previous != FishingTripFieldPanelType.None)
            await View.Hide(token);
        // A newer tap may have come during the hiding; without this check the older content would
        // be set up over it.
        if (token.IsCancellationRequested)
            return;
        if (current == FishingTripFieldPanelType.Target && Model.TargetPanelModel is { } target)
        {
            // A task that is done and seen can call HidePanel during this set-up. That clears the
            // model and cancels this token, and the check before View.Show then stops this
            // outdated change.
            SetupChild(fieldTargetPanelController, View.fieldTargetPanelView, target, Context);
            View.Speaker = Context.Map?.Scene?.PlaceOf(target.Field);
        }
        else if (current == FishingTripFieldPanelType.Reward && Model.RewardPanelModel is { } reward)
        {
            SetupChild(fieldRewardPanelController, View.fieldRewardPanelView, reward, Context);
            View.Speaker = Context.Map?.Scene?.PlaceOf(reward.FieldPosition);
        }
        // What is behind the player by now has hidden its panel already.
        if (!token.IsCancellationRequested)
            View.Show(current);
    }
}
