using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>What one pointer does. Points are window pixels from the lower left corner.</summary>
public sealed class PointerEvent
{
    public int Id { get; internal set; }
    public int Button { get; internal set; }
    public Vector2 Screen { get; internal set; }
    public Vector2 Delta { get; internal set; }
    public Vector2 PressedAt { get; internal set; }
    public Vector2 Wheel { get; internal set; }
    public bool Dragging { get; internal set; }

    /// <summary>Pixels at density 1 that it may move before it drags; none for as many as usual.</summary>
    public float? DragThreshold { get; set; }

    /// <summary>The topmost node under the pointer when it was pressed.</summary>
    public Node Target { get; internal set; } = SceneTree.Top;

    /// <summary>Whoever clears it keeps the release from becoming a click.</summary>
    public bool EligibleForClick { get; set; }

    /// <summary>When the click was at the same place that it follows so soon that nobody has seen yet what that did.</summary>
    public float? Doubles { get; internal set; }

    /// <summary>When the first click was, of those at the same place, whose work nobody has read yet; none if there is none.</summary>
    public float? Unread { get; internal set; }

    /// <summary>The point in the space of a node.</summary>
    public Vector2 In(INode n) => n.Node.FromScreen(Screen);
}

/// <summary>One finger, or the mouse while it is held.</summary>
public readonly record struct Touch(int Id, Vector2 Position, Vector2 Delta, bool Down, bool Up);

/// <summary>A node under a point, and whether it shields what lies behind.</summary>
public readonly record struct Hit(Node Node, bool Blocks);
