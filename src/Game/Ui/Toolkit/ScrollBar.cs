using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Toolkit;

/// <summary>Shows how much of a long list is seen, and where: <c>list.ScrollBar()</c>.</summary>
public sealed class ScrollBar : Component
{
    const float Shortest = 44;

    public required ScrollArea Scroll { get; init; }
    public required Node Knob { get; init; }

    /// <summary>0 at the beginning, 1 at the end.</summary>
    public float Value => Scroll.Vertical ? 1 - Scroll.Normalized.Y : Scroll.Normalized.X;

    /// <summary>The part of the content that is seen.</summary>
    public float RelativeKnobSize
    {
        get
        {
            var axis = Scroll.Vertical ? 1 : 0;
            return Math.Clamp(Scroll.Viewport.Size[axis] / Math.Max(1, Scroll.Content.Size[axis]), 0, 1);
        }
    }

    protected override void AfterFrames()
    {
        Knob.Active = RelativeKnobSize < 1;
        var length = Math.Max(Shortest, Node.Size.Y * RelativeKnobSize);
        Knob.SetSize(null, length);
        Knob.AnchoredPosition = new(0, -(Node.Size.Y - length) * Math.Clamp(Value, 0, 1));
    }
}

/// <summary>A panel that slides in and out by the value "panelVisible" of its animator.</summary>
public class Slider : Component
{
    public OrderedDelegate<bool> onSliderChange { get; } = new();
    public bool Visible { get; private set; }

    public void Switch() => SetVisible(!Visible);

    public void Hide() => SetVisible(false);

    public virtual void SetVisible(bool visibility)
    {
        Visible = visibility;
        this.Get<Animator>()?.Set("panelVisible", visibility);
        onSliderChange.Invoke(visibility);
    }
}

public static class ScrollBarBuilder
{
    extension(ViewContainer list)
    {
        /// <summary>At the right edge of what is seen of the list.</summary>
        public ScrollBar ScrollBar()
        {
            var scroll = list.Above<ScrollArea>()!;
            var track = scroll.Node.Child(Right(8), "ScrollBar");
            var knob = track.Child(Top(60).Turn(.5f, 1), "Knob");
            knob.Add(
                new Box
                {
                    Tint = Colour.Hex("#A9CBD0B0"),
                    Radius = 4,
                    CatchesPointer = false,
                }
            );
            return track.Add(new ScrollBar { Scroll = scroll, Knob = knob });
        }
    }
}
