using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>Moves a content that is larger than the window through which it is seen.</summary>
public class ScrollArea : Component, IDragPossible, IDragBegin, IDrag, IDragEnd, IScroll
{
    public required Node Content { get; set; }
    public required Node Viewport { get; set; }
    public bool Horizontal { get; set; }
    public bool Vertical { get; set; } = true;
    public bool Inertia { get; set; } = true;
    public ScrollEdge Edge { get; set; } = ScrollEdge.Elastic;

    /// <summary>The part of the speed that is left after a second.</summary>
    public float Deceleration { get; set; } = .135f;

    /// <summary>Units for one notch of the wheel.</summary>
    public float WheelStep { get; set; } = 120;

    public Vector2 Velocity { get; set; }

    /// <summary>How far it has gone, 0 to 1 on each axis, from the lower left.</summary>
    public Vector2 Normalized
    {
        get
        {
            var room = Room;
            var at = Content.RectIn(Viewport);
            return new Vector2(
                room.X > 0 ? Math.Clamp((Viewport.Rect.X - at.X) / room.X, 0, 1) : 0,
                room.Y > 0 ? Math.Clamp((Viewport.Rect.Y - at.Y) / room.Y, 0, 1) : 1
            );
        }
        set
        {
            var room = Room;
            var at = Content.RectIn(Viewport);
            Shift(Viewport.Rect.Min - value * Vector2.Max(room, default) - at.Min);
        }
    }

    public event Action<Vector2>? Moved;

    Vector2 Room => Content.Size - Viewport.Size;

    public void Stop() => Velocity = default;

    public void MoveTo(Vector2 normalized, float seconds) => Normalized = normalized;

    void IDragPossible.DragPossible(PointerEvent e) => Stop();

    void IDragBegin.DragBegin(PointerEvent e) { }

    void IDrag.Drag(PointerEvent e) => Shift(e.In(Viewport) - Viewport.FromScreen(e.Screen - e.Delta));

    void IDragEnd.DragEnd(PointerEvent e) { }

    void IScroll.Scroll(PointerEvent e) => Shift(new Vector2(0, -e.Wheel.Y * WheelStep));

    void Shift(Vector2 by)
    {
        var at = Content.RectIn(Viewport).Min - Viewport.Rect.Min;
        var room = Vector2.Max(Room, default);
        var wanted = Vector2.Clamp(at + by, -room, default);
        var step = new Vector2(Horizontal ? wanted.X - at.X : 0, Vertical ? wanted.Y - at.Y : 0);
        // Content that is smaller than the window stays at the top.
        if (Room.Y <= 0)
            step.Y = 0;
        if (step == default)
            return;
        Content.AnchoredPosition += step;
        Moved?.Invoke(Normalized);
    }
}
