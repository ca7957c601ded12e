using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Common;

/// <summary>A text, or the key of one, with blanks around it.</summary>
public sealed class TextPart
{
    public string text = "";
    public string phraselId = "";
    public int prefixSpaces;
    public int appendixSpaces;

    public string Evaluate() => AddSpaces(phraselId.Length > 0 ? Texts.Get(phraselId) : text);

    public string AddSpaces(string text) =>
        prefixSpaces <= 0 && appendixSpaces <= 0
            ? text
            : new string(' ', Math.Max(0, prefixSpaces)) + text + new string(' ', Math.Max(0, appendixSpaces));
}

/// <summary>A text that may be another one once the time is over.</summary>
public sealed class TextPartPerState
{
    public TextPart normal = new();
    public bool overrideForFinished;
    public TextPart finished = new();

    public string Evaluate(bool isFinished) => (isFinished && overrideForFinished ? finished : normal).Evaluate();
}

/// <summary>A countdown on the label of its node. It ticks once a second while it can be seen.</summary>
public class TimerTextCanvas : BaseElement<TimeModel>
{
    const float Tick = 1;

    public TextPartPerState prefix = new();
    public TextPartPerState appendix = new();
    public bool showTimeWhenFinished = true;

    /// <summary>Counts up from the time instead.</summary>
    public bool negative;
    public bool includeSeconds = true;
    public bool includeFinalSeconds = true;

    /// <summary>Where there is little room: nobody counts the minutes while ten hours are left.</summary>
    public bool isShort;

    /// <summary>Where the time is what counts: the last hour runs down as on a clock, 59:58.</summary>
    public bool isClock;

    Label? text;
    TimerTask? timerTask;
    float timestamp;
    bool automaticUpdate = true;

    /// <summary>Other words stand in place of the time, and stay when it is hidden and shown again.</summary>
    bool saysOther;

    /// <summary>It stands still: the time is over, or it is hidden.</summary>
    public OrderedDelegate Finished { get; } = new();
    public OrderedDelegate Started { get; } = new();

    /// <summary>Without one it takes the label of its node.</summary>
    public Label? TextComponent
    {
        get => text ??= this.Below<Label>(inactive: true);
        init => text = value;
    }

    /// <summary>What stands before the time; behind an "@", the key of it.</summary>
    public string Prefix
    {
        get => prefix.normal.text;
        set
        {
            if (value.StartsWith('@'))
                prefix.normal.phraselId = value[1..];
            else
                (prefix.normal.text, prefix.normal.phraselId) = (value, "");
            UpdateText();
        }
    }

    public float Timestamp
    {
        set => SetupTimestamp(value);
    }

    /// <summary>Without it the time is a number of seconds that is only shown.</summary>
    public bool AutomaticUpdate
    {
        set
        {
            automaticUpdate = value;
            InitializeTimer();
        }
    }

    /// <summary>Setting it ends the countdown.</summary>
    public string Text
    {
        get => TextComponent?.Text ?? "";
        set
        {
            StopTimer();
            saysOther = true;
            if (TextComponent is { } label)
                label.Text = value;
        }
    }

    float Left => automaticUpdate ? timestamp - Timer.TimeFromStart : timestamp;
    bool IsFinished => Left <= 0 && !negative;

    public void SetupTimestamp(float t)
    {
        timestamp = t;
        InitializeTimer();
    }

    public void SetupTimestamp(float t, bool startTimer)
    {
        automaticUpdate = startTimer;
        SetupTimestamp(t);
    }

    protected override void OnModelChanged(TimeModel? oldModel, TimeModel newModel) =>
        SetupTimestamp(newModel?.Timestamp ?? 0);

    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        if (!saysOther)
            InitializeTimer();
    }

    protected override void WhenDisabled()
    {
        base.WhenDisabled();
        StopTimer();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        timerTask?.Dispose();
    }

    void InitializeTimer()
    {
        saysOther = false;
        StopTimer();
        if (automaticUpdate && this.Running)
            StartTimer();
        UpdateText();
    }

    void StartTimer()
    {
        timerTask ??= TimerTask.Create(UpdateText, "TimerTextCanvasTimer", this);
        if (!timerTask.IsRunning && !IsFinished)
            timerTask.Schedule(Tick, true, true);
        Started.Invoke();
    }

    void StopTimer()
    {
        Finished.Invoke();
        timerTask?.Cancel();
    }

    void UpdateText()
    {
        var isFinished = IsFinished;
        if (TextComponent is { } label)
            label.Text = prefix.Evaluate(isFinished) + GetTimeText(isFinished) + appendix.Evaluate(isFinished);
        if (isFinished)
            StopTimer();
    }

    string GetTimeText(bool isFinished)
    {
        if (isFinished && !showTimeWhenFinished)
            return "";
        const int ManyHours = 10 * Timer.HOUR;
        var left = Math.Max(0, negative ? -Left : Left);
        if (isClock && left is > 0 and < Timer.HOUR)
            return $"{(int)left / Timer.MINUTE}:{(int)left % Timer.MINUTE:00}";
        return isShort && left >= ManyHours
            ? Timer.RemainingTimeToString(left, periodsToSkip: 2)
            : Timer.RemainingTimeToString(left, includeSeconds, includeFinalSeconds);
    }
}

/// <summary>Puts the end of a status on a countdown.</summary>
public static class StatusTimerTexts
{
    public static void SetupTimerText(this StatusTimer timer, TimerTextCanvas text, bool setupPrefix = true)
    {
        if (setupPrefix)
            text.Prefix = timer.GetTimerTextPhraselId();
        text.SetupTimestamp(timer.TimeToRefresh?.Timestamp ?? 0, true);
    }
}
