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
}

/// <summary>Children in lines that break where the next one no longer fits. On a child, <see cref="LayoutModifier"/> says more.</summary>
public class FlexBoxLayoutGroup : LayoutGroup
{
    readonly List<Node> children = [];

    /// <summary>Of each child: along the line, and across.</summary>
    readonly List<(Vector2 Place, float Stretch)> places = [];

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
        var spare = Node.Size[axis] - lines;
        var shift =
            isAlong ? 0
            : JustifyLines == JustifyLines.End ? spare
            : JustifyLines == JustifyLines.Center ? spare / 2
            : 0;
        var isReverse = isAlong
            ? FlexDirection is FlexDirection.RowReverse or FlexDirection.ColumnReverse
            : FlexWrap == FlexWrap.WrapReverse;
        for (var i = 0; i < children.Count; i++)
        {
            var (place, stretch) = places[i];
            var size = isAlong || stretch == 0 ? children[i].Size[axis] : stretch;
            var at = (isAlong ? place.X : place.Y) + shift;
            Cell(
                children[i],
                axis,
                isReverse ? Node.Size[axis] - at - size : at,
                isAlong || stretch == 0 ? null : size
            );
        }
    }

    /// <summary>Finds all places as in a row from the left edge on, and gives what the lines need across.</summary>
    float Arrange()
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
        var first = 0;
        foreach (var child in children)
        {
            var size = child.Size;
            var wantsNewLine = at + size[along] > room || child.Get<LayoutPutMeInNewLine>() is not null;
            if (places.Count > first && wantsNewLine && FlexWrap != FlexWrap.NoWrap)
                Break();
            places.Add((new(at, line), 0));
            at += size[along] + DistanceBetweenElements;
            band = Math.Max(band, size[across]);
            if (child.Get<LayoutBreakLineAfterMe>() is not null)
                Break();
        }
        if (places.Count > first)
            Break();
        return line;

        void Break()
        {
            var count = places.Count - first;
            var free = Math.Max(0, room - (at - DistanceBetweenElements));
            var (shift, step) = FlexBox.Share(JustifyContent, free, count);
            // A single one has nobody to keep a distance from.
            if (count == 1 && JustifyContent >= JustifyContent.SpaceAround)
                shift = free / 2;
            for (var i = 0; i < count; i++)
            {
                var spare = band - children[first + i].Size[across];
                var lower =
                    AlignItems == AlignItems.FlexEnd ? spare
                    : AlignItems == AlignItems.Center ? spare / 2
                    : 0;
                places[first + i] = (
                    places[first + i].Place + new Vector2(shift + i * step, lower),
                    AlignItems == AlignItems.Stretch ? band : 0
                );
            }
            first = places.Count;
            line += band + DistanceBetweenLines;
            at = band = 0;
        }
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
