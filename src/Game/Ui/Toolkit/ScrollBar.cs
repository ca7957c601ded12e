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
        var track = Scroll.Vertical ? Node.Size.Y : Node.Size.X;
        var length = Math.Max(Shortest, track * RelativeKnobSize);
        var way = (track - length) * Math.Clamp(Value, 0, 1);
        Knob.SetSize(Scroll.Vertical ? null : length, Scroll.Vertical ? length : null);
        Knob.AnchoredPosition = Scroll.Vertical ? new(0, -way) : new(way, 0);
    }
}

public static class ScrollBarBuilder
{
    extension(ViewContainer list)
    {
        /// <summary>At the right edge of what is seen of the list, or below one that runs across.</summary>
        public ScrollBar ScrollBar()
        {
            var scroll = list.Above<ScrollArea>()!;
            var track = scroll.Node.Child(scroll.Vertical ? Right(8) : Bottom(8), "ScrollBar");
            // A list begins at the left in every language.
            var left = Left(60).Turn(0, .5f);
            var knob = track.Child(scroll.Vertical ? Top(60).Turn(.5f, 1) : left.InRightToLeft(left), "Knob");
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
