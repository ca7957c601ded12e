using System.Numerics;

namespace Tarnhook.Ui.Toolkit;

/// <summary>
/// Packs its children from left to right into rows, as many into each as there is room for. What they are as a whole
/// is aligned. A <see cref="LayoutItem"/> on a child leaves it out, or gives it another size; a <see cref="FitContent"/>
/// beside the layout makes the node as large as its contents.
/// </summary>
public sealed class PackLayout : LayoutGroup
{
    readonly List<Row> rows = [];

    /// <summary>Where the rows stand in the room, 0 to 1 from the lower left corner.</summary>
    public Vector2 Align
    {
        get;
        set => Change(ref field, value);
    } = new(0, 1);

    /// <summary>Between neighbours in a row.</summary>
    public float elementSeparation
    {
        get;
        set => Change(ref field, value);
    }

    public float lineSeparation
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>So much may an element stand over before it opens a new row.</summary>
    public float lineOverflowTolerance { get; init; } = .1f;

    protected override void Measure(int axis)
    {
        if (axis == 0)
        {
            Pack(float.MaxValue);
            var widest = 0f;
            foreach (var cell in Cells)
                widest = Math.Max(widest, Size(cell, 0));
            var around = Padding.Left + Padding.Right;
            Wants(0, around + widest, around + Extent().X, -1);
            return;
        }
        Pack(Room(0));
        var height = Padding.Top + Padding.Bottom + Extent().Y;
        Wants(1, height, height, -1);
    }

    protected override void Place(int axis)
    {
        Pack(Room(0));
        var before = axis == 0 ? Padding.Left : Padding.Top;
        // The places of cells are counted down from the upper edge.
        var lean = axis == 0 ? Align.X : 1 - Align.Y;
        var begin = before + (Room(axis) - Extent()[axis]) * lean;
        var next = 0;
        var down = begin;
        foreach (var row in rows)
        {
            var along = begin;
            for (var i = 0; i < row.Count; i++)
            {
                var cell = Cells[next++];
                Cell(cell, axis, axis == 0 ? along : down, Size(cell, axis));
                along += Size(cell, 0) + elementSeparation;
            }
            down += row.Size.Y + lineSeparation;
        }
    }

    /// <summary>What a child asks for, else the size that it has.</summary>
    static float Size(Node cell, int axis) =>
        Layouts.Wish(cell, axis).Preferred is > 0 and var wish ? wish : cell.Size[axis];

    float Room(int axis) => Node.Size[axis] - (axis == 0 ? Padding.Left + Padding.Right : Padding.Top + Padding.Bottom);

    Vector2 Extent()
    {
        var extent = new Vector2(0, lineSeparation * Math.Max(0, rows.Count - 1));
        foreach (var row in rows)
            extent = new(Math.Max(extent.X, row.Size.X), extent.Y + row.Size.Y);
        return extent;
    }

    void Pack(float width)
    {
        rows.Clear();
        foreach (var cell in Cells)
        {
            var size = new Vector2(Size(cell, 0), Size(cell, 1));
            if (
                rows.Count > 0
                && rows[^1] is var row
                && row.Size.X + elementSeparation + size.X <= width + lineOverflowTolerance
            )
                rows[^1] = new(
                    row.Count + 1,
                    new(row.Size.X + elementSeparation + size.X, Math.Max(row.Size.Y, size.Y))
                );
            else
                rows.Add(new(1, size));
        }
    }

    readonly record struct Row(int Count, Vector2 Size);
}
