using System.Numerics;

namespace Tarnhook.Ui.Shared;

/// <summary>Lets a countdown beat, in another colour, while its last seconds run.</summary>
public sealed class TimerFinishingAnimationElement : BaseElement<TimeModel>
{
    public required Label timer;
    public Colour normalTimerColor = Colour.White;
    public Colour endingTimeTimerColor = Skin.Hot;

    /// <summary>Seconds before the end.</summary>
    public float timeBeforeEndToStartAnimation = 10;
    public float popScale = 1.25f;
    public float popTime = .15f;
    public float popRestTime = .7f;

    bool? isAnimationEnabled;
    TimerTask? timerTask;

    bool ShouldBeEnabled =>
        Model is { IsFinished: false } time && time.TimeToEnd <= timeBeforeEndToStartAnimation + .001f;

    protected override void OnModelChanged(TimeModel? oldModel, TimeModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        UpdateState();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        timerTask?.Dispose();
    }

    void UpdateState()
    {
        var isEnding = ShouldBeEnabled;
        if (isEnding == isAnimationEnabled)
            return;
        isAnimationEnabled = isEnding;
        timer.Tint = isEnding ? endingTimeTimerColor : normalTimerColor;
        if (isEnding)
            DoSingleWarningPop();
        timerTask ??= new(UpdateState, this, "TimerFinishingAnimationElementTimer", TimerTaskType.OnlyFuture);
        timerTask.Schedule(
            Math.Max(0, isEnding ? Model.TimeToEnd : Model.TimeToEnd - timeBeforeEndToStartAnimation),
            autoStart: true,
            isRepeating: false
        );
    }

    void DoSingleWarningPop()
    {
        if (ShouldBeEnabled)
            Sequence.Run(
                timer,
                Step.Scale(timer, popScale, popTime, Curve.EaseOut),
                Step.Scale(timer, 1, popTime, Curve.EaseIn),
                Step.Wait(popRestTime),
                Step.Call(DoSingleWarningPop)
            );
    }
}

/// <summary>Lets a row of parts slide in, one after another, when the time of a contest is over.</summary>
public sealed class TimerFinishedAnimationElement : BaseElement<TimeModel>
{
    /// <summary>Seconds of one, and between two.</summary>
    public float endMoveInTime = .3f;
    public float endMoveInTimeBetweenWidgets = .12f;
    public float endMoveInDistance = 500;
    public Curve endMoveInDynamic = Curve.OutBack;
    public required Node[] endMoveInWidgets;

    Vector2[] centres = [];
    TimerTask? timeTask;
    bool isDuringFishing;

    /// <summary>Only who fishes at the end sees it.</summary>
    public void SetupIsDuringFishing(bool isFishing) => isDuringFishing = isFishing;

    protected override void Initialize()
    {
        base.Initialize();
        centres = [.. endMoveInWidgets.Select(widget => widget.AnchoredPosition)];
        foreach (var widget in endMoveInWidgets)
            widget.AnchoredPosition -= new Vector2(endMoveInDistance, 0);
    }

    protected override void OnModelChanged(TimeModel? oldModel, TimeModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        timeTask ??= new(EndContest, this, "TimerFinishedAnimationElementTimer", TimerTaskType.OnlyFuture);
        timeTask.Schedule(newModel.TimeToEnd, autoStart: true, isRepeating: false);
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        timeTask?.Dispose();
    }

    void EndContest()
    {
        if (!isDuringFishing)
            return;
        for (var i = 0; i < endMoveInWidgets.Length; i++)
        {
            var widget = endMoveInWidgets[i];
            Sequence.Run(
                widget,
                Step.Fade(widget, 0, 0),
                Step.Anchored(widget, centres[i] - new Vector2(endMoveInDistance, 0), 0),
                Step.Wait(i * endMoveInTimeBetweenWidgets),
                Step.Anchored(widget, centres[i], endMoveInTime, endMoveInDynamic),
                Step.Join(Step.Fade(widget, 1, endMoveInTime))
            );
        }
    }
}
