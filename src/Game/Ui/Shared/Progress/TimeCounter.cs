using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>A countdown that can be started, stopped and set anew. It tells of that, not of its end: a timer does.</summary>
public class TimeCounterModel : UpdatableModel
{
    float end;

    public TimeCounterModel(float timeFromNow = 0, bool autoStart = true, bool showMilliseconds = false)
    {
        ShowMilliseconds = showMilliseconds;
        Duration = timeFromNow;
        if (autoStart)
            Start(timeFromNow);
    }

    /// <summary>Its last minute is shown with tenths of a second.</summary>
    public bool ShowMilliseconds { get; }

    public bool IsStarted { get; private set; }

    /// <summary>In seconds, as it was last started or set.</summary>
    public float Duration { get; private set; }
    public TimeSpan Left => TimeSpan.FromSeconds(SecondsLeft);
    public float SecondsLeft => IsStarted ? Math.Max(0, end - Timer.TimeFromStart) : Duration;

    /// <summary>On the game clock.</summary>
    public float EndTimestamp => Timer.TimeFromStart + SecondsLeft;

    /// <summary>It has run, and its time is over.</summary>
    public bool IsAchieved => IsStarted && SecondsLeft <= 0;

    public void Start(float timeFromNow)
    {
        Duration = timeFromNow;
        (IsStarted, end) = (true, Timer.TimeFromStart + timeFromNow);
        NotifyChanged();
    }

    public void Start() => Start(Duration);

    /// <summary>It stands still until it is started.</summary>
    public void SetTime(float timeFromNow)
    {
        (IsStarted, Duration) = (false, timeFromNow);
        NotifyChanged();
    }
}

/// <summary>A countdown that knows how long the whole time is.</summary>
public sealed class TotalTimeCounterModel(float totalTime, float timeFromNow) : TimeCounterModel(timeFromNow)
{
    public float TotalTime { get; private set; } = totalTime;
    public float Progress => TotalTime > 0 ? Math.Clamp(1 - SecondsLeft / TotalTime, 0, 1) : 0;

    public void Update(float totalTime, float timeFromNow)
    {
        TotalTime = totalTime;
        Start(timeFromNow);
    }
}

/// <summary>How long it still takes.</summary>
public sealed class TimeCounterView : BaseUpdatableView<TimeCounterModel>
{
    public required TimerTextCanvas timer;

    /// <summary>Tells a time that is over from one that runs or waits.</summary>
    [States("on", "off")]
    public TarnhookStateSwitch? zeroTimerStateSwitch;

    public override void OnModelUpdated()
    {
        timer.SetupTimestamp(Model.IsStarted ? Model.EndTimestamp : Model.SecondsLeft, startTimer: Model.IsStarted);
        zeroTimerStateSwitch.Live?.ChangeStateImmediately(TarnhookStateSwitch.Get(Model.SecondsLeft > 0));
    }

    protected override void EachFrame()
    {
        if (Model is { ShowMilliseconds: true, SecondsLeft: < 60 and var left })
            timer.Text = TimeSpan
                .FromSeconds(left)
                .GetText(1, TimeExtensions.SECOND, includeMilliseconds: true, "{0}", "{0:0.0}");
    }

    /// <summary><c>ui.Put(TimeCounterView.Text, Top(40)).Setup(model)</c></summary>
    public static readonly Template<TimeCounterView> Text = Of("shared/time-counter", Countdowns.Text);

    /// <summary>The same straight on water or wood.</summary>
    public static readonly Template<TimeCounterView> Edged = Of("shared/time-counter-edged", Countdowns.Edged);

    static Template<TimeCounterView> Of(string key, Template<TimerTextCanvas> timer) =>
        new(
            key,
            ui =>
            {
                ui.Place(Centre(220, 40));
                return new() { timer = ui.Put(timer, Fill) };
            }
        )
        {
            Example = view => view.Setup(new TimeCounterModel(8000)),
        };
}

/// <summary>How much of the whole time is over.</summary>
public sealed class TimeCounterProgressBarView : BaseUpdatableView<TotalTimeCounterModel>
{
    public required ProgressBar progressBar;

    public override void OnModelUpdated() => progressBar.Setup(Model.Progress);

    protected override void EachFrame()
    {
        // Also once the time is over: that may have been while nobody looked.
        if (Model is { TotalTime: > 0, Progress: var done } && done != progressBar.Value)
            progressBar.Setup(done);
    }
}
