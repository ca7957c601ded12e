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
