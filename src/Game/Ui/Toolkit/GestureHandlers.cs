using System.Numerics;

namespace Tarnhook.Ui.Toolkit;

/// <summary>A finger on an element. Positions are window pixels, as a node's FromScreen takes them.</summary>
public readonly record struct TouchInfo(Vector2 Position);

/// <param name="Delta">Since the last one.</param>
public readonly record struct PanInfo(Vector2 Position, Vector2 Delta);

/// <param name="LastVelocity">Of the finger as it left, in pixels a second.</param>
/// <param name="Distance">From where it came down.</param>
public readonly record struct FlingInfo(Vector2 Position, Vector2 LastVelocity, Vector2 Distance);

/// <summary>Those who want a gesture. Each says whether he has handled it, and all are asked.</summary>
public sealed class GestureEvent<T>
{
    readonly List<Func<T, bool>> listeners = [];

    public void Add(Func<T, bool> listener) => listeners.Add(listener);

    public void Remove(Func<T, bool> listener) => listeners.Remove(listener);

    internal bool Invoke(T gesture)
    {
        var isHandled = false;
        // Listeners may come and go meanwhile.
        foreach (var listener in listeners.ToArray())
            isHandled |= listener(gesture);
        return isHandled;
    }
}

/// <summary>
/// What counts as which gesture. An element has its own, and where it says nothing, those of <see cref="Main"/> hold.
/// Distances are pixels at density 1.
/// </summary>
public sealed record GestureOptions
{
    public static GestureOptions Main { get; set; } = new() { LongPressTime = 1.1f, MinFlingLastVelocity = 300 };

    /// <summary>As far a finger may move in a tap. Further, and it drags.</summary>
    public float? TapSquareSize { get; init; }

    /// <summary>Seconds.</summary>
    public float? LongPressTime { get; init; }

    /// <summary>Seconds from the touch to its end.</summary>
    public float? MinFlingTime { get; init; }
    public float? MaxFlingTime { get; init; }
    public float? MinFlingDistance { get; init; }
    public float? MaxFlingDistance { get; init; }

    /// <summary>In a second. Slower than this a finger has stopped, not thrown.</summary>
    public float? MinFlingLastVelocity { get; init; }
    public float? MaxFlingLastVelocity { get; init; }
}

/// <summary>
/// Makes gestures of what a finger does on an element. A touch that nobody here has handled goes on to whatever the
/// element stands on, with all that follows of it.
/// </summary>
public sealed class GestureHandlers : Component, IPointerDown, IPointerUp, IDragPossible, IDragBegin, IDrag, IDragEnd
{
    /// <summary>A finger that rests so long has stopped, not thrown.</summary>
    const float LongestRest = .1f;

    PointerEvent? touch;
    bool isPassedOn;
    bool isInside;
    bool isLongPress;
    float began;
    float since;
    float lastMove;
    Vector2 moved;
    Vector2 velocity;

    public GestureEvent<TouchInfo> touchDown { get; } = new();

    /// <summary>Comes at the end of every touch, also of one that has become something else.</summary>
    public GestureEvent<TouchInfo> touchUp { get; } = new();
    public GestureEvent<TouchInfo> tap { get; } = new();

    /// <summary>Held without moving. No tap follows.</summary>
    public GestureEvent<TouchInfo> longPress { get; } = new();
    public GestureEvent<PanInfo> move { get; } = new();
    public GestureEvent<TouchInfo> moveIn { get; } = new();
    public GestureEvent<TouchInfo> moveOut { get; } = new();
    public GestureEvent<FlingInfo> fling { get; } = new();

    public GestureOptions Options { get; init; } = new();

    void IPointerDown.PointerDown(PointerEvent e)
    {
        // Other fingers than the first make no gestures, nor do the other buttons of a mouse.
        if (touch is not null || e.Button != 0)
            return;
        touch = e;
        (isInside, isLongPress) = (true, false);
        began = since = lastMove = Clock.Now;
        velocity = moved = default;
        isPassedOn = !touchDown.Invoke(new(e.Screen));
        if (isPassedOn)
            Pointer.Pass<IPointerDown>(this, e);
        // Of several that hear of it the innermost decides.
        e.DragThreshold = Limit(static o => o.TapSquareSize) ?? e.DragThreshold;
    }

    void IDragPossible.DragPossible(PointerEvent e)
    {
        if (isPassedOn && e == touch)
            Pointer.Pass<IDragPossible>(this, e);
    }

    void IDragBegin.DragBegin(PointerEvent e)
    {
        if (isPassedOn && e == touch)
            Pointer.Pass<IDragBegin>(this, e);
    }

    void IDrag.Drag(PointerEvent e)
    {
        if (e != touch)
            return;
        var here = Node.Rect.Contains(e.In(Node));
        if (here != isInside)
            (here ? moveIn : moveOut).Invoke(new(e.Screen));
        isInside = here;
        moved += e.Delta;
        // Several moves may come in one frame.
        if (Clock.Now > lastMove)
        {
            velocity = moved / (Clock.Now - lastMove);
            moved = default;
            lastMove = Clock.Now;
        }
        if (!move.Invoke(new(e.Screen, e.Delta)) && isPassedOn)
            Pointer.Pass<IDrag>(this, e);
    }

    void IDragEnd.DragEnd(PointerEvent e)
    {
        if (isPassedOn && touch is null)
            Pointer.Pass<IDragEnd>(this, e);
    }

    void IPointerUp.PointerUp(PointerEvent e)
    {
        if (e != touch)
            return;
        touch = null;
        touchUp.Invoke(new(e.Screen));
        // Whoever has made something of the touch before is not disturbed.
        var isHandled =
            !isLongPress
            && (
                e.EligibleForClick
                    ? tap.Invoke(new(e.Screen))
                    : e.Dragging
                        && Clock.Now - lastMove < LongestRest
                        && IsFling(e)
                        && fling.Invoke(new(e.Screen, velocity, e.Screen - e.PressedAt))
            );
        if (isHandled || isLongPress)
            e.EligibleForClick = false;
        if (isPassedOn)
            Pointer.Pass<IPointerUp>(this, e);
    }

    protected override void EachFrame()
    {
        if (
            touch is not { EligibleForClick: true } held
            || isLongPress
            || !(Clock.Now - since >= Limit(static o => o.LongPressTime))
        )
            return;
        isLongPress = longPress.Invoke(new(held.Screen));
        since = float.MaxValue;
    }

    protected override void WhenDisabled()
    {
        if (touch is { } lost)
            touchUp.Invoke(new(lost.Screen));
        touch = null;
    }

    bool IsFling(PointerEvent e) =>
        IsWithin(Clock.Now - began, static o => o.MinFlingTime, static o => o.MaxFlingTime)
        && IsWithin(
            Vector2.Distance(e.Screen, e.PressedAt) / Screen.Density,
            static o => o.MinFlingDistance,
            static o => o.MaxFlingDistance
        )
        && IsWithin(
            velocity.Length() / Screen.Density,
            static o => o.MinFlingLastVelocity,
            static o => o.MaxFlingLastVelocity
        );

    bool IsWithin(float value, Func<GestureOptions, float?> min, Func<GestureOptions, float?> max) =>
        !(value < Limit(min)) && !(value > Limit(max));

    float? Limit(Func<GestureOptions, float?> option) => option(Options) ?? option(GestureOptions.Main);
}
