/*
 * Shows the reward steps of a fishery as a scrolling row and lights its stars, at once or one by
 * one. OnModelChanged builds a StarMeterStep per threshold, all sharing the one lit counter, and
 * scrolls to the current step. AnimateStarsAchieved needs that model in place; it starts Light,
 * which raises the counter and scrolls along. Stop ends such a run before the model changes or the
 * element is disabled. Two buttons lead back to the current step and stay hidden while a run is
 * going on.
 */
using System.Numerics;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>The ladder of a fishery: star after star, with a reward at each step.</summary>
public sealed class StarMeterLineElement : BaseElement<StarMeterModel>
{
    const float BetweenStars = .12f;

    /// <summary>However many stars are new, nobody waits longer.</summary>
    const float LongestAnimation = 3;

    public required ViewContainer Steps { get; init; }
    public required ViewContainerAnchor Anchor { get; init; }

    /// <summary>They lead back to the current step, when it lies on that side out of sight.</summary>
    public required TkButton EarlierButton { get; init; }
    public required TkButton LaterButton { get; init; }

    /// <summary>The stars that are lit; they may be on their way to what the player has.</summary>
    readonly UpdatableModel<int> lit = new(0);
    /// <summary>
    /// Not null only while stars are being lit. Each run compares it with its own source to learn
    /// whether it is still the latest.
    /// </summary>
    CancellationTokenSource? animation;
    /// <summary>
    /// Index of the step that the buttons lead back to, worked out when the model changes.
    /// </summary>
    int current;

    public OrderedDelegate<StarMeterThresholdModel> claim { get; } = new();

    /// <summary>Lights the stars above this number one after another.</summary>
    public void AnimateStarsAchieved(int lastSeen)
    {
        if (lastSeen < Model.Points)
            MainThread.Forget(Light(Math.Max(0, lastSeen), Model.Points));
    }

    protected override void OnModelChanged(StarMeterModel? oldModel, StarMeterModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        // An older run has to end first, or it could go on raising the counter that is set next.
        Stop();
        lit.Value = newModel.Points;
        // Each step starts where the one before ends: with steps at 5 and 12 stars they cover 0 to
        // 5 and 5 to 12.
        Steps.Setup(
            new TkUniformListAdapter<StarMeterStep>(
                StarMeterLineLayout.Step,
                newModel.Thresholds.Select(
                    (step, i) => new StarMeterStep(step, i == 0 ? 0 : newModel.Thresholds[i - 1].StarsRequired, lit)
                )
            ).WithAction(
                step => ((StarMeterThresholdElement)step).claim.Add(claim.Invoke),
                step => ((StarMeterThresholdElement)step).claim.Remove(claim.Invoke)
            )
        );
        current = CurrentStep(newModel.Points);
        Anchor.MoveToElementImmediately(current);
        ShowWayBack();
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(EarlierButton.OnClick, GoBack);
        Listen(LaterButton.OnClick, GoBack);
        Steps.Above<ScrollArea>()!.Moved += OnMoved;
    }

    protected override void UnregisterEvents()
    {
        base.UnregisterEvents();
        Steps.Above<ScrollArea>()!.Moved -= OnMoved;
    }

    void GoBack() => Anchor.MoveToElement(current);

    void OnMoved(Vector2 place) => ShowWayBack();

    void ShowWayBack()
    {
        if (Steps.ElementsCount == 0)
        {
            EarlierButton.Node.Active = LaterButton.Node.Active = false;
            return;
        }
        var scroll = Steps.Above<ScrollArea>()!;
        var box = Steps.GetRectForElement(current);
        // Distance from the left edge of the viewport to that of the step. A step 200 wide at -250
        // ends at -50 and is out of sight; at -150 a part still shows, so no button is needed.
        var left = scroll.Content.RectIn(scroll.Viewport).X - scroll.Viewport.Rect.X + box.X;
        var (earlier, later) = (left + box.Width < 0, left > scroll.Viewport.Size.X);
        // In a mirrored layout the earlier steps lie on the right.
        if (Node.IsMirrored)
            (earlier, later) = (later, earlier);
        EarlierButton.Node.Active = animation is null && earlier;
        LaterButton.Node.Active = animation is null && later;
    }

    /// <summary>What is missed while the window is covered is there when it comes back.</summary>
    protected override void WhenDisabled()
    {
        Stop();
        if (Model is not null)
            lit.Value = Model.Points;
        base.WhenDisabled();
    }

    /// <summary>
    /// The first step with a reward to claim, or else the one that the next star belongs to,
    /// whichever comes first, and at most the last. With steps at 5, 12 and 20, 7 stars and nothing
    /// to claim, it is index 1.
    /// </summary>
    int CurrentStep(int stars)
    {
        var waiting = Model.Thresholds.TakeWhile(step => !step.NeedClaim).Count();
        return Math.Min(waiting, Math.Min(Model.Thresholds.Count - 1, StepOf(stars + 1)));
    }

    /// <summary>
    /// Relies on steps in ascending order. With steps at 5 and 12, star 5 gives 0, star 6 gives 1,
    /// and star 13 gives 2, which is past the end, so callers have to check or cap the result.
    /// </summary>
    int StepOf(int star) => Model.Thresholds.TakeWhile(step => step.StarsRequired < star).Count();

    async Task Light(int from, int to)
    {
        Stop();
        var mine = animation = new();
        lit.Value = from;
        Anchor.MoveToElementImmediately(Math.Min(Model.Thresholds.Count - 1, StepOf(from + 1)));
        // Up to 25 new stars keep the full .12 seconds; 50 stars get .06 each. The opening wait
        // and the longer stay at a reached step come on top.
        var pause = Math.Min(BetweenStars, LongestAnimation / (to - from));
        await Frames.Seconds(.4f);
        for (var star = from + 1; star <= to && !mine.IsCancellationRequested; star++)
        {
            lit.Value = star;
            var step = StepOf(star);
            var isStep = step < Model.Thresholds.Count && Model.Thresholds[step].StarsRequired == star;
            Sound.PlaySoundEffect(isStep ? SoundName.ACHIEVEMENT_COMPLETE : SoundName.LEVEL_UP_COUNTER);
            if (isStep && step + 1 < Model.Thresholds.Count)
                Anchor.MoveToElement(step);
            await Frames.Seconds(isStep ? pause * 3 : pause);
        }
        // A run that was stopped or replaced leaves here, so that it does not clear the source of
        // a newer one.
        if (animation != mine)
            return;
        // Has to be cleared before ShowWayBack, which hides both buttons as long as it is set.
        animation = null;
        if (!IsDestroyed)
            ShowWayBack();
    }

    void Stop()
    {
        // This does not cut a pause short; Light sees it when the pause is over and lights no
        // further star.
        animation?.Cancel();
        animation = null;
    }
}

/// <param name="From">Stars of the step before.</param>
/// <param name="Lit">The stars that the line shows at the moment.</param>
public sealed record StarMeterStep(StarMeterThresholdModel Threshold, int From, UpdatableModel<int> Lit);
