using Tarnhook.Ui.Shared;

namespace Tarnhook.Loading;

/// <summary>What the player sees from the first picture on until the main screen is there.</summary>
public sealed class LoadingScreenView : Component
{
    /// <summary>The share of the way that the bar makes up in a second.</summary>
    const float PROGRESS_SPEED = 4;
    const float LeaveTime = .45f;

    /// <summary>Seconds after which it is no matter of moments any more.</summary>
    const float LongestHurry = 5;

    readonly float beginning = Clock.Now;
    float targetProgress;

    public required CanvasGroup Everything { get; init; }
    public required Label HintText { get; init; }
    public required Label PlayerText { get; init; }
    public required Bar ProgressBar { get; init; }

    /// <summary>A sentence and a button for when it takes too long.</summary>
    public required Node TooLong { get; init; }
    public required TkButton Restart { get; init; }

    /// <summary>Nothing changes while there is no text for the key yet.</summary>
    public void SetHint(string textKey)
    {
        if (Texts.GetOr(textKey, null) is { } text)
            HintText.Text = text;
    }

    public void SetPlayer(string playerId) => PlayerText.Text = playerId;

    public void SetProgress(float progress) => targetProgress = Math.Clamp(progress, 0, 1);

    public void SetToLongLoading(bool on) => TooLong.Active = on;

    /// <summary>Fades, and is gone.</summary>
    public void Leave()
    {
        Screen.Hurries = false;
        Everything.Interactable = Everything.BlocksPointer = false;
        Sequence.Run(Node, Step.Fade(Everything, 0, LeaveTime, Curve.EaseOut), Step.Call(Node.Destroy));
    }

    protected override void WhenCreated()
    {
        Screen.Hurries = true;
        Restart.OnClick.AddListener(() => Game.Instance.Restart("Too long loading"));
    }

    protected override void WhenDestroyed() => Screen.Hurries = false;

    protected override void EachFrame()
    {
        if (Clock.Now - beginning > LongestHurry)
            Screen.Hurries = false;
        var way = targetProgress - ProgressBar.Value;
        // The last hair is no reason to paint.
        if (MathF.Abs(way) > .002f)
            ProgressBar.Value += way * Math.Min(1, Clock.Delta * PROGRESS_SPEED);
    }
}
