using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>What size a component wants for its node. -1 is no opinion; the highest priority with an opinion counts.</summary>
public interface ILayoutSize
{
    Vector2 Min { get; }
    Vector2 Preferred { get; }

    /// <summary>The share of room that is left over.</summary>
    Vector2 Flexible { get; }
    int Priority { get; }
}

/// <summary>Sizes given by hand.</summary>
public class LayoutItem : Component, ILayoutSize
{
    public Vector2 Min
    {
        get;
        set => Change(ref field, value);
    } = new(-1);

    public Vector2 Preferred
    {
        get;
        set => Change(ref field, value);
    } = new(-1);

    public Vector2 Flexible
    {
        get;
        set => Change(ref field, value);
    } = new(-1);

    public int Priority
    {
        get;
        set => Change(ref field, value);
    } = 1;

    /// <summary>The group above leaves this node alone.</summary>
    public bool Ignore
    {
        get;
        set => Change(ref field, value);
    }

    internal override void EnabledChanged() => Tell();

    void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Tell();
    }

    void Tell()
    {
        if (Owner is not null)
            Layouts.Mark(this);
    }
}

/// <summary>The node takes the size that its group, label or list asks for.</summary>
public class FitContent : Component
{
    public bool Width { get; set; }
    public bool Height { get; set; }

    internal override void EnabledChanged()
    {
        if (Enabled)
            Layouts.Mark(this);
    }
}
