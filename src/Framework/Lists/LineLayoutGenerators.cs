using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>One element after another in a line. The two kinds differ only in the axis.</summary>
public abstract class LineLayoutGenerator : RecycleViewLayoutGenerator
{
    /// <summary>An element with this value, an <see cref="Insets"/>, has so much more room around it.</summary>
    public const string PADDING = "ElementPadding";

    const float SmallestShift = 0.001f;

    float spacing;
    bool reverseArrangement;

    public Padding Padding { get; init; } = new();

    /// <summary>Between two elements.</summary>
    public float Spacing
    {
        get => spacing;
        set => UpdateValue(ref spacing, value);
    }

    /// <summary>The last element comes first.</summary>
    public bool ReverseArrangement
    {
        get => reverseArrangement;
        set => UpdateValue(ref reverseArrangement, value);
    }

    /// <summary>Where a line stands that is shorter than what is seen of the list: 0 at its beginning, 1 at its end.</summary>
    public float? AlignInWindow { get; set; }

    /// <summary>Such a line fills the window instead, with the same room around each element.</summary>
    public bool Spreads { get; set; }

    /// <summary>0 for a row, 1 for a column.</summary>
    private protected abstract int Axis { get; }

    /// <summary>0 as it comes, 1 at the start, 2 in the middle, 3 at the end.</summary>
    private protected abstract int Align { get; }
    private protected abstract int Justify { get; }

    protected override void GenerateLayoutData(RecycleViewLayoutGeneratorData data)
    {
        var (before, after, start, end) =
            Axis == 0
                ? (Padding.Left, Padding.Right, Padding.Top, Padding.Bottom)
                : (Padding.Top, Padding.Bottom, Padding.Left, Padding.Right);
        var (length, band) = LineUp(data, before);
        data.FitsWindow = Spreads || AlignInWindow is not null;
        if (data.FitsWindow && this.Above<ScrollArea>()?.Viewport.Size[Axis] - after - length is > 0 and var spare)
        {
            length += spare;
            Share(data, spare);
        }
        MoveAcross(data, start, end, band);
        if (Axis == 0)
            (data.Width, data.OverrideWidth) = (length + after, true);
        else
            (data.Height, data.OverrideHeight) = (length + after, true);
    }

    /// <summary>One behind the other; tells where the last one ends, and how far the largest reaches across.</summary>
    (float End, float Band) LineUp(RecycleViewLayoutGeneratorData data, float at)
    {
        var count = cache.Count;
        for (var i = 0; i < count; i++)
            data.Elements.Add(default);
        var band = 0f;
        for (var i = 0; i < count; i++)
        {
            var position = reverseArrangement ? count - 1 - i : i;
            var size = cache.GetElementSize(position);
            var own = cache.GetElementValue(position, PADDING) is Insets around ? around : default;
            at += Axis == 0 ? own.Left : own.Top;
            data.Elements[position] = Axis == 0 ? new(at, 0, size.X, size.Y) : new(0, at, size.X, size.Y);
            at += size[Axis] + spacing + (Axis == 0 ? own.Right : own.Bottom);
            band = Math.Max(band, size[1 - Axis]);
        }
        return (count > 0 ? at - spacing : at, band);
    }

    /// <summary>What the window has left goes around each element, or before the line and behind it.</summary>
    void Share(RecycleViewLayoutGeneratorData data, float spare)
    {
        var count = data.Elements.Count;
        for (var i = 0; i < count; i++)
        {
            var position = reverseArrangement ? count - 1 - i : i;
            var share = Spreads ? (i + .5f) / count : AlignInWindow.GetValueOrDefault();
            data.Elements[position] = Moved(
                data.Elements[position],
                spare * share * (Axis == 0 ? Vector2.UnitX : Vector2.UnitY)
            );
        }
    }

    /// <summary>The line within the container, and each element within the line.</summary>
    void MoveAcross(RecycleViewLayoutGeneratorData data, float start, float end, float band)
    {
        var room = layoutSize[1 - Axis];
        var shift = Justify switch
        {
            0 => 0,
            1 => start,
            2 => (room + start - end - band) / 2,
            3 => room - end - band,
            var other => throw new ArgumentException($"Wrong justifyContent: {other}"),
        };
        if (MathF.Abs(shift) <= SmallestShift)
            shift = 0;
        for (var i = 0; i < data.Elements.Count; i++)
        {
            var free = band - data.Elements[i].Size[1 - Axis];
            var own = Align switch
            {
                0 or 1 => 0,
                2 => free / 2,
                3 => free,
                var other => throw new ArgumentException($"Wrong alignment: {other}"),
            };
            var by = start - end + own + shift;
            data.Elements[i] = Moved(data.Elements[i], Axis == 0 ? new Vector2(0, by) : new Vector2(by, 0));
        }
    }
}

/// <summary>A row.</summary>
public class HorizontalRecycleViewLayoutGenerator : LineLayoutGenerator
{
    public enum Alignment
    {
        Default = 0,
        Top = 1,
        Center = 2,
        Bottom = 3,
    }

    Alignment alignItems;
    Alignment justifyContent;

    /// <summary>Each element within the height of the tallest.</summary>
    public Alignment AlignItems
    {
        get => alignItems;
        set => UpdateValue(ref alignItems, value);
    }

    /// <summary>The whole row within the container.</summary>
    public Alignment JustifyContent
    {
        get => justifyContent;
        set => UpdateValue(ref justifyContent, value);
    }

    private protected override int Axis => 0;
    private protected override int Align => (int)alignItems;
    private protected override int Justify => (int)justifyContent;
}

/// <summary>A column.</summary>
public class VerticalRecycleViewLayoutGenerator : LineLayoutGenerator
{
    public enum Alignment
    {
        Default = 0,
        Left = 1,
        Center = 2,
        Right = 3,
    }

    Alignment alignItems;
    Alignment justifyContent;

    /// <summary>Each element within the width of the widest.</summary>
    public Alignment AlignItems
    {
        get => alignItems;
        set => UpdateValue(ref alignItems, value);
    }

    /// <summary>The whole column within the container.</summary>
    public Alignment JustifyContent
    {
        get => justifyContent;
        set => UpdateValue(ref justifyContent, value);
    }

    private protected override int Axis => 1;
    private protected override int Align => (int)alignItems;
    private protected override int Justify => (int)justifyContent;
}
