using System.Numerics;

namespace Tarnhook.Ui.Shared;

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
