/*
 * Lines children up in a row or column, or sets them in a grid of equal cells. A layout pass first
 * has a group add up its children's wishes and report them through Wants, then has it hand out the
 * room its node really got through Cell. The x axis is measured and placed before y begins, so
 * heights may depend on a width that is already final. A setter that changes a value marks the
 * node for the next layout step.
 */
using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>Children in a line.</summary>
public abstract class LineGroup : LayoutGroup
{
    /// <summary>
    /// Only classes of this assembly can derive, since Along is closed to others too.
    /// </summary>
    private protected LineGroup() { }

    public float Spacing
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Where the line stands when there is room left, 0 to 1 from the lower left corner.</summary>
    public Vector2 Align
    {
        get;
        set => Change(ref field, value);
    } = new(0, 1);

    /// <summary>Gives the children the widths they ask for; else they keep their own.</summary>
    public bool ControlWidth
    {
        get;
        set => Change(ref field, value);
    }

    public bool ControlHeight
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Shares room that is left over among all children.</summary>
    public bool ExpandWidth
    {
        get;
        set => Change(ref field, value);
    }

    public bool ExpandHeight
    {
        get;
        set => Change(ref field, value);
    }

    private protected abstract int Along { get; }

    bool Controls(int axis) => axis == 0 ? ControlWidth : ControlHeight;

    bool Expands(int axis) => axis == 0 ? ExpandWidth : ExpandHeight;

    float Before(int axis) => axis == 0 ? Padding.Left : Padding.Top;

    float Around(int axis) => axis == 0 ? Padding.Left + Padding.Right : Padding.Top + Padding.Bottom;

    /// <summary>The alignment, counted from where the cells begin.</summary>
    float Lean(int axis) => axis == 0 ? Align.X : 1 - Align.Y;

    /// <summary>
    /// Along the line the wishes add up; across it the largest one counts.
    /// </summary>
    protected override void Measure(int axis)
    {
        float min = 0,
            preferred = 0,
            flexible = 0;
        foreach (var cell in Cells)
        {
            var wish = Wish(cell, axis);
            if (axis == Along)
            {
                min += wish.Min;
                preferred += wish.Preferred;
                flexible += wish.Flexible;
            }
            else
            {
                min = Math.Max(min, wish.Min);
                preferred = Math.Max(preferred, wish.Preferred);
                flexible = Math.Max(flexible, wish.Flexible);
            }
        }
        // Spacing lies only between cells: three cells at a spacing of 10 add 20. Without cells
        // the count would be -1, hence the lower bound of 0.
        float extra = Around(axis) + (axis == Along ? Spacing * Math.Max(0, Cells.Count - 1) : 0);
        Wants(axis, min + extra, Math.Max(min, preferred) + extra, flexible);
    }

    protected override void Place(int axis)
    {
        float room = Node.Size[axis] - Around(axis);
        if (axis == Along)
            PlaceAlong(axis, room);
        else
            PlaceAcross(axis, room);
    }

    void PlaceAcross(int axis, float room)
    {
        foreach (var cell in Cells)
        {
            var wish = Wish(cell, axis);
            // A flexible cell fills the room across; others stop at their preferred size. None
            // goes below its minimum, so a cell may stick out of a narrow group.
            float size =
                wish.Flexible > 0
                    ? Math.Max(room, wish.Min)
                    : Math.Clamp(room, wish.Min, Math.Max(wish.Min, wish.Preferred));
            if (!Controls(axis))
                size = cell.Size[axis];
            // A null size makes Cell keep the size the node has and set only its place.
            Cell(cell, axis, Before(axis) + (room - size) * Lean(axis), Controls(axis) ? size : null);
        }
    }

    void PlaceAlong(int axis, float room)
    {
        float min = 0,
            preferred = 0,
            flexible = 0;
        foreach (var cell in Cells)
        {
            var wish = Wish(cell, axis);
            min += wish.Min;
            preferred += wish.Preferred;
            flexible += wish.Flexible;
        }
        room -= Spacing * Math.Max(0, Cells.Count - 1);
        // Between least and preferred size all shrink alike; what is more than preferred goes to the flexible ones.
        float ease = preferred > min ? Math.Clamp((room - min) / (preferred - min), 0, 1) : 0,
            share = room > preferred && flexible > 0 ? (room - preferred) / flexible : 0,
            at = Before(axis);
        // Only room that no flexible cell took moves the line. If even the minimum sizes don't
        // fit, this is negative, and a line aligned to its end sticks out at the beginning.
        if (share == 0)
            at += (room - Math.Clamp(room, min, preferred)) * Lean(axis);
        foreach (var cell in Cells)
        {
            var wish = Wish(cell, axis);
            // With minimums of 100, preferred sizes of 200 and a room of 150 in total, ease is
            // 0.5: a cell of 20 to 60 gets 40.
            float size = wish.Min + (wish.Preferred - wish.Min) * ease + wish.Flexible * share;
            if (Controls(axis))
                Cell(cell, axis, at, size);
            else
                Cell(cell, axis, at + (size - cell.Size[axis]) * Lean(axis), null);
            // Moves on by the slot, not by the cell's own size, which may be smaller when the
            // group expands.
            at += size + Spacing;
        }
    }

    (float Min, float Preferred, float Flexible) Wish(Node cell, int axis)
    {
        // A cell that isn't controlled wants exactly the size it has, so it can't shrink.
        var wish = Controls(axis) ? Layouts.Wish(cell, axis) : (cell.Size[axis], cell.Size[axis], 0);
        return Expands(axis) ? wish with { Flexible = Math.Max(wish.Flexible, 1) } : wish;
    }
}

/// <summary>From left to right.</summary>
public class HorizontalGroup : LineGroup
{
    private protected override int Along => 0;
}

/// <summary>From top to bottom.</summary>
public class VerticalGroup : LineGroup
{
    private protected override int Along => 1;
}

/// <summary>Cells of one size in rows, from the upper left.</summary>
public class GridGroup : LayoutGroup
{
    public Vector2 CellSize
    {
        get;
        set => Change(ref field, value);
    } = new(100);

    public Vector2 Spacing
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>0: as many as the width holds.</summary>
    public int Columns
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Where the width decides, all rows are about equally long, and the last one is no remnant.</summary>
    public bool IsEven
    {
        get;
        set => Change(ref field, value);
    }

    int ColumnsNow
    {
        get
        {
            if (Columns > 0)
                return Columns;
            // One spacing more makes up for the last column having none: cells of 100 spaced by 10
            // in 320 give 330 / 110 = 3. The small extra keeps rounding from losing a column.
            float room = Node.Size.X - Padding.Left - Padding.Right + Spacing.X + 0.001f;
            int most = Math.Max(1, (int)(room / Math.Max(CellSize.X + Spacing.X, 0.001f)));
            int rows = (Cells.Count + most - 1) / most;
            // Seven cells where five fit need two rows, so four columns: 4 and 3 instead of 5 and
            // 2.
            return IsEven && rows > 0 ? (Cells.Count + rows - 1) / rows : most;
        }
    }

    protected override void Measure(int axis)
    {
        if (axis == 0)
        {
            // Without fixed columns the preferred shape is about square, ten cells asking for four
            // columns, while the minimum is a single one.
            int most = Columns > 0 ? Columns : Math.Max(1, (int)MathF.Ceiling(MathF.Sqrt(Cells.Count)));
            float around = Padding.Left + Padding.Right;
            Wants(0, around + Length(0, Columns > 0 ? Columns : 1), around + Length(0, most), -1);
            return;
        }
        // Rounds up, and reads the width that placing on x has just set.
        int rows = (Cells.Count + ColumnsNow - 1) / ColumnsNow;
        float high = Padding.Top + Padding.Bottom + Length(1, rows);
        Wants(1, high, high, -1);
    }

    protected override void Place(int axis)
    {
        int columns = ColumnsNow;
        for (int i = 0; i < Cells.Count; i++)
        {
            int step = axis == 0 ? i % columns : i / columns;
            float from = axis == 0 ? Padding.Left : Padding.Top;
            Cell(Cells[i], axis, from + step * (CellSize[axis] + Spacing[axis]), CellSize[axis]);
        }
    }

    /// <summary>
    /// The last cell has no spacing after it; zero cells would otherwise give a negative length.
    /// </summary>
    float Length(int axis, int count) => count == 0 ? 0 : count * (CellSize[axis] + Spacing[axis]) - Spacing[axis];
}
