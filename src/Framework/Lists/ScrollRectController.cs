using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>Moves a scroll area to places, softly or at once, and may hold it at certain ones. The player always wins.</summary>
[Order(950)]
public class ScrollRectController : Component, IDragPossible, IDragBegin, IDragEnd
{
    // In units: of a list of thousands, a thousandth of the way would be a leap.
    const float StopMovementThreshold = 0.5f,
        Nothing = 0.05f;

    ScrollArea? scrollRect;
    bool isDuringDrag;
    bool wasMovingLastFrame;
    bool hasArrived;
    int frozen;

    public event Action<Vector2>? OnAnchorStarted;
    public event Action? OnAnchorFinished;

    /// <summary>The nearest place that is allowed.</summary>
    public Func<Vector2, Vector2>? Constraint
    {
        get;
        set
        {
            field = value;
            ScrollRect?.Rest = value is null ? null : GetConstrainedPosition;
        }
    }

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
        if (isDuringDrag || frozen > 0)
            return;
        IsDuringMove = wasMovingLastFrame = true;
        hasArrived = false;
        ReleasedAt = null;
        TargetMovePosition = Clamped(position);
        ScrollRect?.Stop();
        OnAnchorStarted?.Invoke(TargetMovePosition);
    }

    public void MoveImmediately(Vector2 position)
    {
        if (isDuringDrag || frozen > 0 || ScrollRect is not { } scroll)
            return;
        IsDuringMove = false;
        ReleasedAt = null;
        TargetMovePosition = Clamped(position);
        scroll.Normalized = GetConstrainedPosition(TargetMovePosition);
        scroll.Stop();
        OnAnchorStarted?.Invoke(scroll.Normalized);
        OnAnchorFinished?.Invoke();
    }

    /// <summary>The same to wait for: false when the player, or another movement, has stopped it.</summary>
    public async Task<bool> MoveAsync(Vector2 position)
    {
        hasArrived = false;
        Move(position);
        var target = TargetMovePosition;
        await Frames.Until(() => IsDestroyed || !IsDuringMove || TargetMovePosition != target);
        return !IsDestroyed && hasArrived && TargetMovePosition == target;
    }

    /// <summary>The content stands still, whoever pulls, until everybody who has called this has let it go.</summary>
    public void Freeze()
    {
        if (frozen++ > 0 || ScrollRect is not { } scroll)
            return;
        scroll.Stop();
        IsDuringMove = isDuringDrag = wasMovingLastFrame = false;
        scroll.On = false;
    }

    public void Unfreeze()
    {
        if (frozen > 0 && --frozen == 0)
            ScrollRect?.On = true;
    }

    public Vector2 GetConstrainedPosition(Vector2 position)
    {
        if (Constraint is null || ScrollRect is not { } scroll)
            return position;
        var allowed = Constraint(position);
        return new(scroll.Horizontal ? allowed.X : position.X, scroll.Vertical ? allowed.Y : position.Y);
    }

    /// <summary>A finger holds what moves by itself; a list with places to rest still goes to one.</summary>
    void IDragPossible.DragPossible(PointerEvent e)
    {
        if (Constraint is null)
            IsDuringMove = wasMovingLastFrame = false;
    }

    void IDragBegin.DragBegin(PointerEvent e)
    {
        isDuringDrag = true;
        IsDuringMove = wasMovingLastFrame = false;
        ReleasedAt = null;
    }

    void IDragEnd.DragEnd(PointerEvent e)
    {
        if (ScrollRect?.IsHeldByOther(e) == true)
            return;
        isDuringDrag = false;
        if (!EnableDynamicConstraintOnManualScroll || Constraint is null || ScrollRect is not { } scroll)
            return;
        IsDuringMove = true;
        ReleasedAt = scroll.Normalized;
        TargetMovePosition = Clamped(PlaceOfRest(scroll));
    }

    // Nobody tells a window that has closed meanwhile that the finger was lifted.
    protected override void WhenDisabled() => isDuringDrag = false;

    // Beyond its ends no content stands still, so a movement there would never be over.
    Vector2 Clamped(Vector2 position) =>
        ScrollRect is { Edge: ScrollEdge.Free } ? position : Vector2.Clamp(position, Vector2.Zero, Vector2.One);

    /// <summary>Where the content would come to rest by itself.</summary>
    static Vector2 PlaceOfRest(ScrollArea scroll)
    {
        var way = -scroll.Velocity / MathF.Log(scroll.Deceleration);
        var room = scroll.Room;
        var now = scroll.Normalized;
        return new(
            scroll.Horizontal && room.X > 0 ? now.X - way.X / room.X : now.X,
            scroll.Vertical && room.Y > 0 ? now.Y - way.Y / room.Y : now.Y
        );
    }

    protected override void AfterFrames()
    {
        if (frozen > 0 || isDuringDrag || ScrollRect is not { } scroll || (!IsDuringMove && Constraint is null))
            return;
        if (scroll.IsGliding)
        {
            // The wheel: it knows where to stop.
            if (IsDuringMove || !wasMovingLastFrame || TargetMovePosition != scroll.Destination)
                OnAnchorStarted?.Invoke(TargetMovePosition = scroll.Destination);
            wasMovingLastFrame = true;
            IsDuringMove = false;
            ReleasedAt = null;
            return;
        }
        var now = scroll.Normalized;
        var target = GetConstrainedPosition(IsDuringMove ? TargetMovePosition : now);
        var next = Vector2.Lerp(now, target, Math.Clamp(Clock.Delta * Speed * scroll.Deceleration, 0, 1));
        var room = scroll.Room;
        var isThere = ((target - now) * room).Length() < StopMovementThreshold;
        // One that is asked to go where it stands has come to its end, too.
        var wasMoving = wasMovingLastFrame || IsDuringMove;
        if (isThere)
        {
            next = target;
            hasArrived |= IsDuringMove;
            IsDuringMove = false;
            ReleasedAt = null;
        }
        if (isThere && ((next - now) * room).Length() < Nothing)
        {
            wasMovingLastFrame = false;
            if (wasMoving)
                OnAnchorFinished?.Invoke();
            return;
        }
        if (!wasMovingLastFrame)
            OnAnchorStarted?.Invoke(target);
        wasMovingLastFrame = true;
        scroll.Normalized = next;
    }
}

/// <summary>Whether there is more to see.</summary>
public static class ScrollAreaExtensions
{
    const float Little = 0.5f;

    extension(ScrollArea scroll)
    {
        public bool IsScrollAvailable =>
            scroll.Hidden.Left + scroll.Hidden.Right + scroll.Hidden.Top + scroll.Hidden.Bottom > Little;
        public bool CanScrollUp => scroll.Hidden.Top > Little;
        public bool CanScrollDown => scroll.Hidden.Bottom > Little;
        public bool CanScrollLeft => scroll.Hidden.Left > Little;
        public bool CanScrollRight => scroll.Hidden.Right > Little;

        /// <summary>Units of the content that are out of sight on each side.</summary>
        public Insets Hidden
        {
            get
            {
                var content = scroll.Content.RectIn(scroll.Viewport);
                var window = scroll.Viewport.Rect;
                return new(
                    scroll.Horizontal ? Math.Max(0, window.X - content.X) : 0,
                    scroll.Vertical ? Math.Max(0, content.YMax - window.YMax) : 0,
                    scroll.Horizontal ? Math.Max(0, content.XMax - window.XMax) : 0,
                    scroll.Vertical ? Math.Max(0, window.Y - content.Y) : 0
                );
            }
        }
    }
}
