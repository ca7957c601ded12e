using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>Fades or colours everything below it, or takes it out of play.</summary>
public class CanvasGroup : Component
{
    public float Alpha
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Tell();
        }
    } = 1;

    /// <summary>Multiplies the colours of everything below it.</summary>
    public Colour Tint { get; set; } = Colour.White;

    /// <summary>Whether buttons and fields below it work.</summary>
    public bool Interactable
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Tell();
        }
    } = true;

    /// <summary>Whether what lies below it catches the pointer at all.</summary>
    public bool BlocksPointer { get; set; } = true;

    /// <summary>Groups further up do not count for what lies below this one.</summary>
    public bool IgnoreParents { get; set; }

    /// <summary>What it does to the colours below it.</summary>
    internal Colour GroupTint => Tint with { A = Tint.A * Alpha };

    internal static bool InteractableAbove(Node node)
    {
        for (var n = node; n is not null; n = n.Parent)
            if (n.Get<CanvasGroup>() is { On: true } group)
            {
                if (!group.Interactable)
                    return false;
                if (group.IgnoreParents)
                    break;
            }
        return true;
    }

    internal override void EnabledChanged() => Tell();

    void Tell() => Owner?.CallBelow(Hooks.WhenGroupChanged);
}

/// <summary>Cuts off what lies below it and outside its box, for the eye and for the pointer.</summary>
public class ClipArea : Component
{
    public float Radius { get; set; }
    public Insets Padding { get; set; }

    /// <summary>So far inside its edges everything fades away.</summary>
    public Insets Fade { get; set; }

    public bool Contains(Vector3 world)
    {
        if (Owner is not { } node)
            return false;
        var p = node.FromWorld(world);
        return Inside(new Vector2(p.X, p.Y) - node.Rect.Min, node.Size);
    }

    /// <summary>Tests a point seen from the lower left corner of the box.</summary>
    bool Inside(Vector2 p, Vector2 size) =>
        p.X >= Padding.Left && p.Y >= Padding.Bottom && p.X <= size.X - Padding.Right && p.Y <= size.Y - Padding.Top;
}
