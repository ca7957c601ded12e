using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

public enum FlexDirection
{
    Row = 0,
    RowReverse = 1,
    Column = 2,
    ColumnReverse = 3,
}

public enum FlexWrap
{
    Wrap = 0,
    NoWrap = 1,

    /// <summary>The first line stands at the far edge.</summary>
    WrapReverse = 2,
}

/// <summary>Where all lines together stand in a group that is larger than they need.</summary>
public enum JustifyLines
{
    Begin = 0,
    End = 1,
    Center = 2,

    /// <summary>The room that is left lies between them, and with the next two around them, too.</summary>
    SpaceBetween = 3,
    SpaceAround = 4,
    SpaceEvenly = 5,
}

/// <summary>Children in lines that break where the next one no longer fits. On a child, <see cref="LayoutModifier"/> says more.</summary>
public class FlexBoxLayoutGroup : LayoutGroup
{
    // So much may a child stand over: shares of a width are a hair too large together.
    const float Tolerance = .1f;

    readonly List<Node> children = [];

    /// <summary>Of each child: along the line, and across.</summary>
    readonly List<(Vector2 Place, float Stretch, int Line)> places = [];

    /// <summary>Behind each line, the last one and an empty one too.</summary>
    int gaps;

    public FlexDirection FlexDirection
    {
        get;
        set => Change(ref field, value);
    }
    public FlexWrap FlexWrap
    {
        get;
        set => Change(ref field, value);
    }
    public JustifyContent JustifyContent
    {
        get;
        set => Change(ref field, value);
    }
    public AlignItems AlignItems
    {
        get;
        set => Change(ref field, value);
    }
    public JustifyLines JustifyLines
    {
        get;
        set => Change(ref field, value);
    }
    public float DistanceBetweenElements
    {
        get;
        set => Change(ref field, value);
    }
    public float DistanceBetweenLines
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Where the room is spread between lines: how near and how far they may stand; 0 for as far as they like.</summary>
    public Vector2 LineDistanceLimits
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>0 for as many as there is room for.</summary>
    public int MaxElementsInLine
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>As many lines as are needed, each with as many elements; what is over stands in the first.</summary>
    public bool SameItemCountInEachRow
    {
        get;
        set => Change(ref field, value);
    }

    int Along => FlexDirection >= FlexDirection.Column ? 1 : 0;

    protected override void Measure(int axis)
    {
        var size = axis == Along ? Node.Size[axis] : Arrange();
        Wants(axis, size, size, size);
    }

    protected override void Place(int axis)
    {
        var lines = Arrange();
        var isAlong = axis == Along;
        var (shift, step) = isAlong ? (0, 0) : Spread(Node.Size[axis] - lines);
        var isReverse = isAlong
            ? FlexDirection is FlexDirection.RowReverse or FlexDirection.ColumnReverse
            : FlexWrap == FlexWrap.WrapReverse;
        for (var i = 0; i < children.Count; i++)
        {
            var (place, stretch, line) = places[i];
            var size = isAlong || stretch == 0 ? children[i].Size[axis] : stretch;
            var at = (isAlong ? place.X : place.Y) + shift + line * step;
            Cell(
                children[i],
                axis,
                isReverse ? Node.Size[axis] - at - size : at,
                isAlong || stretch == 0 ? null : size
            );
        }
    }

    /// <summary>How far the room that is left moves the first line, and each further one.</summary>
    (float First, float Step) Spread(float spare)
    {
        if (JustifyLines < JustifyLines.SpaceBetween || places.Count == 0)
            return (
                JustifyLines == JustifyLines.End ? spare
                : JustifyLines == JustifyLines.Center ? spare / 2
                : 0,
                0
            );
        // The usual distance does not count here.
        var lines = places[^1].Line + 1;
        var (first, step) = FlexBox.Share((JustifyContent)JustifyLines, spare + gaps * DistanceBetweenLines, lines);
        if (LineDistanceLimits != default)
            step = Math.Clamp(step, LineDistanceLimits.X, Math.Max(LineDistanceLimits.X, LineDistanceLimits.Y));
        return (first, step - DistanceBetweenLines);
    }

    /// <summary>Finds all places as in a row from the left edge on, and gives what the lines need across.</summary>
    float Arrange()
    {
        var most = MaxElementsInLine > 0 ? MaxElementsInLine : int.MaxValue;
        var lines = Arrange(most, 0);
        if (!SameItemCountInEachRow || places.Count == 0)
            return lines;
        var (each, over) = Math.DivRem(places.Count, places[^1].Line + 1);
        return Arrange(each, over);
    }

    /// <param name="more">So many more than the others the first line holds.</param>
    float Arrange(int most, int more)
    {
        int along = Along,
            across = 1 - along;
        children.Clear();
        children.AddRange(Cells.OrderBy(static c => c.Get<LayoutOrder>()?.Order ?? 0));
        places.Clear();
        float room = Node.Size[along],
            at = 0,
            line = 0,
            band = 0;
        int first = 0,
            number = 0;
        foreach (var child in children)
        {
            var size = child.Size;
            var wantsNewLine =
                at + size[along] > room + Tolerance
                || places.Count - first >= most + (number == 0 ? more : 0)
                || child.Get<LayoutPutMeInNewLine>() is not null;
            if (places.Count > first && wantsNewLine && FlexWrap != FlexWrap.NoWrap)
                Break();
            places.Add((new(at, line), 0, number));
            at += size[along] + DistanceBetweenElements;
            band = Math.Max(band, size[across]);
            if (child.Get<LayoutBreakLineAfterMe>() is not null)
                Break();
        }
        Break();
        gaps = number;
        return line;

        void Break()
        {
            var count = places.Count - first;
            var free = Math.Max(0, room - (at - DistanceBetweenElements));
            var (shift, step) = FlexBox.Share(JustifyContent, free, count);
            // A single one has nobody to keep a distance from.
            if (
                count == 1
                && (
                    JustifyContent >= JustifyContent.SpaceAround
                    || children[first].Get<LayoutCentreMeIfAlone>() is not null
                )
            )
                shift = free / 2;
            var baseline = 0f;
            if (AlignItems == AlignItems.Baseline)
            {
                var below = 0f;
                for (var i = first; i < places.Count; i++)
                {
                    baseline = Math.Max(baseline, ToPivot(children[i]));
                    below = Math.Max(below, children[i].Size[across] - ToPivot(children[i]));
                }
                band = baseline + below;
            }
            for (var i = 0; i < count; i++)
            {
                var spare = band - children[first + i].Size[across];
                var lower =
                    AlignItems == AlignItems.FlexEnd ? spare
                    : AlignItems == AlignItems.Center ? spare / 2
                    : AlignItems == AlignItems.Baseline ? baseline - ToPivot(children[first + i])
                    : 0;
                places[first + i] = (
                    places[first + i].Place + new Vector2(shift + i * step, lower),
                    AlignItems == AlignItems.Stretch ? band : 0,
                    number
                );
            }
            first = places.Count;
            number++;
            line += band + DistanceBetweenLines;
            at = band = 0;
        }

        // Across the line, from the edge at which it begins.
        float ToPivot(Node child) => child.Size[across] * (across == 1 ? 1 - child.Pivot.Y : child.Pivot.X);
    }
}

/// <summary>On a child of a <see cref="FlexBoxLayoutGroup"/>: lower ones come first.</summary>
public sealed class LayoutOrder : LayoutModifier
{
    public int Order
    {
        get;
        set
        {
            field = value;
            if (!IsDestroyed)
                Refresh();
        }
    }
}

/// <summary>On a child of a <see cref="FlexBoxLayoutGroup"/>: the next one begins a new line.</summary>
public sealed class LayoutBreakLineAfterMe : LayoutModifier;

/// <summary>On a child of a <see cref="FlexBoxLayoutGroup"/>: a title stands in the middle of a line of its own.</summary>
public sealed class LayoutCentreMeIfAlone : LayoutModifier;
