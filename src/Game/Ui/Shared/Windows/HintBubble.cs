using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>A press on the button beside it shows a short text, another one hides it.</summary>
public class HintBubbleElement : Component
{
    public required string TextId { get; set; }
    public TooltipPosition Orientation { get; init; } = TooltipPosition.BelowMiddle;

    protected IOverlay? Overlay => this.Above<BaseWindow>()?.ControlAccess.Overlay;
    protected TooltipModel Model => TooltipModel.CreateWithText(this, TextId, true, Orientation);

    protected override void WhenCreated() => this.Get<TkButton>()?.OnClick.AddListener(Toggle);

    /// <summary>As a press on its button does.</summary>
    public void Toggle() => Overlay?.ToggleTooltip(Model, nonBlocking: true);
}

/// <summary>Shows itself for a while, some time after something has begun, and only so often.</summary>
public sealed class TimeHintBubble : HintBubbleElement
{
    public enum State
    {
        Start = 0,
        WaitingForShow = 1,
        Shown = 2,
        Finished = 3,
    }

    /// <summary>Seconds until it is seen.</summary>
    public float timeToShow = 3;

    /// <summary>Seconds that it stays.</summary>
    public float remainTime = 8;
    public int showTimes = 1;

    float timeToNextState = -1;
    int shownAmount;

    public State CurrentState { get; private set; }

    public void Show()
    {
        if (CurrentState == State.Start)
            (CurrentState, timeToNextState) = (State.WaitingForShow, timeToShow);
    }

    /// <summary>For good.</summary>
    public void Hide()
    {
        HideBubble();
        (CurrentState, timeToNextState) = (State.Finished, -1);
    }

    public void SetVisible(bool visible)
    {
        if (visible)
            Show();
        else
            Hide();
    }

    protected override void EachFrame()
    {
        if (timeToNextState < 0 || (timeToNextState -= Clock.Delta) >= 0)
            return;
        if (CurrentState == State.WaitingForShow)
        {
            (CurrentState, timeToNextState) = (State.Shown, remainTime);
            Overlay?.ShowTooltip(Model, nonBlocking: true);
            return;
        }
        HideBubble();
        CurrentState = ++shownAmount >= showTimes ? State.Finished : State.Start;
    }

    void HideBubble()
    {
        // Meanwhile another thing may have been asked what it is.
        if (CurrentState == State.Shown && Overlay is OverlayView overlay && overlay.TooltipControl.IsExplaining(this))
            overlay.HideTooltip(false);
    }
}

/// <summary>Hints in layouts.</summary>
public static class HintBubbles
{
    extension(INode ui)
    {
        /// <summary>The round "i" that explains what stands beside it.</summary>
        public HintBubbleElement Hint(At at, string key, TooltipPosition side = TooltipPosition.BelowMiddle) =>
            ui.RoundButton(at, "info").Explains(key, side);

        /// <summary>Says something about this part by itself, when it has been there for a while.</summary>
        public TimeHintBubble TimedHint(string key, TooltipPosition side = TooltipPosition.BelowMiddle) =>
            ui.Node.Add(new TimeHintBubble { TextId = key, Orientation = side });
    }

    extension(TkButton button)
    {
        /// <summary>All that a press on it does is to explain.</summary>
        public HintBubbleElement Explains(string key, TooltipPosition side = TooltipPosition.BelowMiddle) =>
            button.Node.Add(new HintBubbleElement { TextId = key, Orientation = side });
    }
}
