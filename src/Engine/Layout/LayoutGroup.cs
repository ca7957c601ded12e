using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>Places the children of its node. Axis 0 is x, 1 is y.</summary>
public abstract class LayoutGroup : Component, ILayoutSize
{
    Vector2 min,
        preferred,
        flexible;

    public Insets Padding
    {
        get;
        set => Change(ref field, value);
    }

    Vector2 ILayoutSize.Min => min;
    Vector2 ILayoutSize.Preferred => preferred;
    Vector2 ILayoutSize.Flexible => flexible;
    int ILayoutSize.Priority => 0;

    /// <summary>The children to place: active, and not ignored.</summary>
    protected List<Node> Cells { get; } = [];

    /// <summary>Works out the wish of the group; ends with <see cref="Wants"/>.</summary>
    protected abstract void Measure(int axis);

    /// <summary>Gives each of the <see cref="Cells"/> its place with <see cref="Cell"/>.</summary>
    protected abstract void Place(int axis);

    protected void Wants(int axis, float min, float preferred, float flexible)
    {
        this.min = With(this.min, axis, min);
        this.preferred = With(this.preferred, axis, preferred);
        this.flexible = With(this.flexible, axis, flexible);
    }

    /// <summary>Puts a cell at a distance from the left edge, or down from the upper one; without a size it keeps its own.</summary>
    protected void Cell(Node n, int axis, float from, float? size)
    {
        float length = size ?? n.Size[axis];
        if (axis == 0 && Node.IsMirrored)
            from = Node.Size.X - from - length;
        Vector2 min = n.AnchorMin,
            max = n.AnchorMax,
            place = n.AnchoredPosition,
            delta = n.SizeDelta;
        min[axis] = max[axis] = axis;
        delta[axis] = length;
        place[axis] = axis == 0 ? from + length * n.Pivot.X : -from - length * (1 - n.Pivot.Y);
        Layouts.Give(n, min, max, place, delta);
    }

    internal void DoMeasure(int axis)
    {
        if (axis == 0)
            FindCells();
        Measure(axis);
    }

    internal void DoPlace(int axis) => Place(axis);

    internal override void EnabledChanged()
    {
        if (Enabled)
            Layouts.Mark(this);
    }

    protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (Owner is not null)
            Layouts.Mark(this);
    }

    static Vector2 With(Vector2 v, int axis, float value)
    {
        v[axis] = value;
        return v;
    }

    void FindCells()
    {
        Cells.Clear();
        foreach (var child in Node.Below)
            if (child.Active && child.Get<LayoutItem>() is not { On: true, Ignore: true })
                Cells.Add(child);
    }
}
