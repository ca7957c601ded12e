using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>A press on the button beside it shows a short text, another one hides it.</summary>
public sealed class HintBubbleElement : Component
{
    public required string TextId { get; set; }
    public TooltipPosition Orientation { get; init; } = TooltipPosition.BelowMiddle;

    protected override void WhenCreated() => this.Get<TkButton>()!.OnClick.AddListener(Toggle);

    void Toggle() =>
        this.Above<BaseWindow>()
            ?.ControlAccess.Overlay?.ToggleTooltip(
                TooltipModel.CreateWithText(this, TextId, true, Orientation),
                nonBlocking: true
            );
}

/// <summary>Hints in layouts.</summary>
public static class HintBubbles
{
    extension(INode ui)
    {
        /// <summary>The round "i" that explains what stands beside it.</summary>
        public HintBubbleElement Hint(At at, string key, TooltipPosition side = TooltipPosition.BelowMiddle) =>
            ui.RoundButton(at, "info").Explains(key, side);
    }

    extension(TkButton button)
    {
        /// <summary>All that a press on it does is to explain.</summary>
        public HintBubbleElement Explains(string key, TooltipPosition side = TooltipPosition.BelowMiddle) =>
            button.Node.Add(new HintBubbleElement { TextId = key, Orientation = side });
    }
}
