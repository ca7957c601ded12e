using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>Moves a scroll area to places, softly or at once, and may hold it at certain ones. A drag of the player always wins.</summary>
[Order(950)]
public class ScrollRectController : Component, IDragBegin, IDragEnd
{
    // In units: of a list of thousands, a thousandth of the way would be a leap.
    const float StopMovementThreshold = 0.5f,
        Nothing = 0.05f;

    ScrollArea? scrollRect;
    bool isDuringDrag;
    bool wasMovingLastFrame;

    public event Action<Vector2>? OnAnchorStarted;
    public event Action? OnAnchorFinished;

    /// <summary>The nearest place that is allowed.</summary>
    public Func<Vector2, Vector2>? Constraint { get; set; }

    /// <summary>A content that is let go in motion flies on, and rests at the allowed place next to where it would have stopped.</summary>
    public bool EnableDynamicConstraintOnManualScroll { get; set; }

    /// <summary>How hastily a movement comes to its end.</summary>
    public float Speed { get; set; } = 20;
    public bool IsDuringMove { get; private set; }
    public Vector2 TargetMovePosition { get; private set; }

    /// <summary>Where the player let go of the content that is still on its way.</summary>
    internal Vector2? ReleasedAt { get; private set; }

    ScrollArea? ScrollRect => scrollRect.Live ?? (scrollRect = this.Get<ScrollArea>());

    /// <param name="position">0 to 1 on each axis, from the lower left.</param>
    public void Move(Vector2 position)
    {
        if (isDuringDrag)
            return;
        IsDuringMove = true;
        ReleasedAt = null;
        TargetMovePosition = Clamped(position);
        ScrollRect?.Stop();
        OnAnchorStarted?.Invoke(TargetMovePosition);
    }

    public void MoveImmediately(Vector2 position)
    {
        if (isDuringDrag || ScrollRect is not { } scroll)
            return;
        IsDuringMove = false;
        ReleasedAt = null;
        TargetMovePosition = Clamped(position);
        scroll.Normalized = GetConstrainedPosition(TargetMovePosition);
        scroll.Stop();
        OnAnchorStarted?.Invoke(scroll.Normalized);
        OnAnchorFinished?.Invoke();
    }

    public Vector2 GetConstrainedPosition(Vector2 position)
    {
        if (Constraint is null || ScrollRect is not { } scroll)
            return position;
        var allowed = Constraint(position);
        return new(scroll.Horizontal ? allowed.X : position.X, scroll.Vertical ? allowed.Y : position.Y);
    }

    void IDragBegin.DragBegin(PointerEvent e)
    {
        isDuringDrag = true;
        IsDuringMove = false;
        ReleasedAt = null;
    }

    void IDragEnd.DragEnd(PointerEvent e)
    {
        isDuringDrag = false;
        if (!EnableDynamicConstraintOnManualScroll || Constraint is null || ScrollRect is not { } scroll)
            return;
        IsDuringMove = true;
        ReleasedAt = scroll.Normalized;
        TargetMovePosition = Clamped(PlaceOfRest(scroll));
    }

    // Beyond its ends no content stands still, so a movement there would never be over.
    Vector2 Clamped(Vector2 position) =>
        ScrollRect is { Edge: ScrollEdge.Free } ? position : Vector2.Clamp(position, Vector2.Zero, Vector2.One);

    /// <summary>Where the content would come to rest by itself.</summary>
    static Vector2 PlaceOfRest(ScrollArea scroll)
    {
        var way = -scroll.Velocity / MathF.Log(scroll.Deceleration);
        var room = scroll.Content.Size - scroll.Viewport.Size;
        var now = scroll.Normalized;
        return new(
            scroll.Horizontal && room.X > 0 ? now.X - way.X / room.X : now.X,
            scroll.Vertical && room.Y > 0 ? now.Y - way.Y / room.Y : now.Y
        );
    }

    protected override void AfterFrames()
    {
        if (isDuringDrag || ScrollRect is not { } scroll || (!IsDuringMove && Constraint is null))
            return;
        var now = scroll.Normalized;
        var target = GetConstrainedPosition(IsDuringMove ? TargetMovePosition : now);
        var next = Vector2.Lerp(now, target, Math.Clamp(Clock.Delta * Speed * scroll.Deceleration, 0, 1));
        var room = scroll.Content.Size - scroll.Viewport.Size;
        var isThere = ((target - now) * room).Length() < StopMovementThreshold;
        if (isThere)
        {
            next = target;
            IsDuringMove = false;
            ReleasedAt = null;
        }
        if (isThere && ((next - now) * room).Length() < Nothing)
        {
            if (wasMovingLastFrame)
                OnAnchorFinished?.Invoke();
            wasMovingLastFrame = false;
            return;
        }
        if (!wasMovingLastFrame)
            OnAnchorStarted?.Invoke(target);
        wasMovingLastFrame = true;
        scroll.Normalized = next;
    }
}
