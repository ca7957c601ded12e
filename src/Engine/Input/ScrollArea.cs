using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>Moves a content that is larger than the window through which it is seen.</summary>
[Order(900)]
public class ScrollArea : Component, IDragPossible, IDragBegin, IDrag, IDragEnd, IScroll
{
    // How the content gives way beyond its end, and how fast it comes back.
    const float Stretch = 0.55f,
        Return = 12;
    const float WheelSeconds = 0.15f;

    // Units in a second that nobody sees any more.
    const float SlowEnough = 5;

    // Of a room that is divided by.
    const float Least = 0.05f;

    // Units over which the content fades where it goes on.
    const float Soft = 40;

    Vector2 grabbed,
        start,
        lastPlace;
    Vector2 glideFrom,
        glideTo;
    float glideTime,
        glideLength;

    // How much larger the content was than its window when nobody held it last.
    Vector2 lastRoom;

    // Who moves it, or the list around this one.
    PointerEvent? finger;
    bool passing;

    public required Node Content { get; set; }
    public required Node Viewport { get; set; }
    public bool Horizontal { get; set; }
    public bool Vertical { get; set; } = true;

    /// <summary>The content goes on when it is let go in motion.</summary>
    public bool Inertia { get; set; } = true;
    public ScrollEdge Edge { get; set; } = ScrollEdge.Elastic;

    /// <summary>The part of the speed that is left after a second.</summary>
    public float Deceleration { get; set; } = .135f;

    /// <summary>It fades where it goes on; a picture that fills the window doesn't.</summary>
    public bool Fades { get; set; } = true;

    /// <summary>Units for one notch of the wheel.</summary>
    public float WheelStep { get; set; } = 120;

    /// <summary>Units in a second.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>How far it has gone, 0 to 1 on each axis, from the lower left; beyond that while it is pulled over an end.</summary>
    public Vector2 Normalized
    {
        get => NormalizedOf(Place);
        set
        {
            glideLength = 0;
            Velocity = default;
            GoTo(PlaceOf(value));
        }
    }

    /// <summary>For a content that stands still only at certain places: the one next to any other, both as in <see cref="Normalized"/>.</summary>
    public Func<Vector2, Vector2>? Rest { get; set; }

    /// <summary>It goes somewhere by itself, softly.</summary>
    public bool IsGliding => glideLength > 0;

    /// <summary>Where it will stand when it has arrived, as in <see cref="Normalized"/>.</summary>
    public Vector2 Destination => IsGliding ? NormalizedOf(glideTo) : Normalized;

    public event Action<Vector2>? Moved;

    /// <summary>Units from 0 to 1 of <see cref="Normalized"/>: how much larger the content is than its window.</summary>
    public Vector2 Room
    {
        get
        {
            var room = Content.RectIn(Viewport).Size - Viewport.Size;
            // One without ends goes on also when it is just as large.
            if (Edge == ScrollEdge.Free)
                for (int axis = 0; axis < 2; axis++)
                    if ((axis == 0 ? Horizontal : Vertical) && MathF.Abs(room[axis]) < Least)
                        room[axis] = Least;
            return room;
        }
    }

    // Without ends a content can be smaller than its window, and still go on.
    bool HasWay(float room) => room > 0 || room < -0.01f && Edge == ScrollEdge.Free;

    bool Goes(Vector2 way) => way.X > way.Y ? Horizontal : Vertical;

    bool IsDragged => finger is not null && !passing;

    bool IsAllSeen => Edge != ScrollEdge.Free && OwnWay(Room) is var room && room is { X: < 0.5f, Y: < 0.5f };

    // The lower left corner of the content, seen from that of the window.
    Vector2 Place => Content.RectIn(Viewport).Min - Viewport.Rect.Min;

    public void Stop()
    {
        Velocity = default;
        glideLength = 0;
    }

    /// <summary>Goes there softly; a touch of the player stops it.</summary>
    public void MoveTo(Vector2 normalized, float seconds)
    {
        if (seconds <= 0)
            Normalized = normalized;
        else
            Glide(PlaceOf(normalized), seconds);
    }

    /// <summary>For what changes the content while it is seen: a drag or a glide under way goes on from where it is afterwards.</summary>
    public void ChangeContent(Action change)
    {
        var before = Place;
        change();
        var by = Place - before;
        start += by;
        lastPlace += by;
        glideFrom += by;
        glideTo += by;
    }

    void IDragPossible.DragPossible(PointerEvent e)
    {
        Stop();
        Pointer.Pass<IDragPossible>(this, e);
    }

    /// <summary>Another finger has it. Of several the one that came last counts.</summary>
    public bool IsHeldByOther(PointerEvent e) => finger is not null && finger != e;

    void IDragBegin.DragBegin(PointerEvent e)
    {
        LetGo();
        Stop();
        finger = e;
        // A movement across its own direction is meant for a list around this one, and so is one where all is seen.
        var way = Vector2.Abs(e.Screen - e.PressedAt);
        passing =
            !Goes(way) && PointerHandlers.Find<IDrag>(Node.Parent) is not null
            || IsAllSeen && Node.Parent?.Above<ScrollArea>()?.Goes(way) == true;
        if (passing)
        {
            Pointer.Pass<IDragBegin>(this, e);
            return;
        }
        grabbed = e.In(Viewport);
        start = lastPlace = Place;
    }

    void IDrag.Drag(PointerEvent e)
    {
        if (finger != e)
            return;
        if (passing)
        {
            Pointer.Pass<IDrag>(this, e);
            return;
        }
        var wanted = start + e.In(Viewport) - grabbed;
        var over = wanted - Within(wanted);
        if (Edge == ScrollEdge.Clamped)
            wanted -= over;
        else if (Edge == ScrollEdge.Elastic)
            wanted += new Vector2(Give(over.X, Viewport.Size.X), Give(over.Y, Viewport.Size.Y)) - over;
        GoTo(wanted);
    }

    void IDragEnd.DragEnd(PointerEvent e)
    {
        if (finger == e)
            LetGo();
    }

    void LetGo()
    {
        if (passing)
            Pointer.Pass<IDragEnd>(this, finger!);
        finger = null;
        passing = false;
        // It was sent somewhere while it was held.
        if (IsGliding)
            Glide(glideTo, glideLength);
    }

    void IScroll.Scroll(PointerEvent e)
    {
        if (finger is not null)
            return;
        // A wheel has one direction for all lists; one that runs across uses it when no other does.
        var by = new Vector2(-e.Wheel.X, -e.Wheel.Y) * WheelStep;
        if (!Vertical && PointerHandlers.Find<IScroll>(Node.Parent) is null)
            by.X += Content.IsMirrored ? by.Y : -by.Y;
        var from = glideLength > 0 ? glideTo : Place;
        var to = RestOf(from, OwnWay(by));
        if (Vector2.DistanceSquared(to, from) < 0.01f)
        {
            Pointer.Pass<IScroll>(this, e);
            return;
        }
        Velocity = default;
        Glide(to, WheelSeconds);
    }

    protected override void AfterFrames()
    {
        float seconds = Clock.RealDelta;
        if (seconds <= 0 || Content.IsDestroyed || Viewport.IsDestroyed)
            return;
        var place = Place;
        Soften(place);
        if (IsDragged)
        {
            // Smoothed, as the last movement before letting go is often none.
            Velocity = Vector2.Lerp(Velocity, (place - lastPlace) / seconds, Math.Min(1, seconds * 10));
            lastPlace = place;
            return;
        }
        if (Edge != ScrollEdge.Free && Room is var room && room != lastRoom)
        {
            lastRoom = room;
            // Filled with less than before: what there is now comes into sight at once.
            if (!Content.RectIn(Viewport).Overlaps(Viewport.Rect))
            {
                Stop();
                GoTo(Within(place));
                return;
            }
        }
        if (glideLength > 0)
        {
            glideTime += seconds;
            float t = Math.Min(glideTime / glideLength, 1);
            GoTo(Vector2.Lerp(glideFrom, glideTo, Curve.EaseOut.At(t)));
            if (t >= 1)
                glideLength = 0;
            return;
        }
        var inside = Within(place);
        if (Velocity != default || inside != place && Edge != ScrollEdge.Free)
            GoTo(new Vector2(Run(place, inside, 0, seconds), Run(place, inside, 1, seconds)));
    }

    void Soften(Vector2 place)
    {
        // Without ends it goes on everywhere: a reel, for example.
        if (!Fades || Edge == ScrollEdge.Free || Viewport.Get<ClipArea>() is not { } window)
            return;
        var hidden = OwnWay(Room + place);
        place = OwnWay(-place);
        window.Fade = new(Ends(place.X), Ends(hidden.Y), Ends(hidden.X), Ends(place.Y));

        static float Ends(float hidden) => Math.Clamp(MathF.Round(hidden), 0, Soft);
    }

    internal override void EnabledChanged()
    {
        if (!passing)
            finger = null;
        // A list that is opened again does not go on from when it was closed.
        if (!Enabled)
            Velocity = default;
    }

    /// <summary>Shows an element whole, if it is not.</summary>
    internal void Reveal(Node element)
    {
        var box = element.RectIn(Viewport);
        var window = Viewport.Rect;
        var by = new Vector2(
            Gap(box.X, box.XMax, window.X, window.XMax, Margin),
            Gap(box.Y, box.YMax, window.Y, window.YMax, Margin)
        );
        if (by != default)
            Glide(Within(Place + OwnWay(by)), WheelSeconds);
    }

    /// <summary>Goes on by the size of an element; false when it is at its end.</summary>
    internal bool Nudge(Vector2 way, Node element)
    {
        var to = Within(Place - OwnWay(way * element.RectIn(Viewport).Size));
        if (Vector2.DistanceSquared(to, Place) < 1)
            return false;
        Stop();
        GoTo(to);
        return true;
    }

    // Room for the frame around the element.
    const float Margin = 12;

    static float Gap(float low, float high, float from, float to, float margin) =>
        high - low > to - from ? 0
        : low < from + margin ? from + margin - low
        : high > to - margin ? to - margin - high
        : 0;

    // One axis of a content that nobody holds.
    float Run(Vector2 place, Vector2 inside, int axis, float seconds)
    {
        float at = place[axis],
            over = at - inside[axis],
            speed = Velocity[axis];
        // Large numbers are never quite exact: at its end it is not beyond it.
        if (MathF.Abs(over) < 0.01f)
            over = 0;
        if (over != 0 && Edge == ScrollEdge.Elastic)
        {
            // Comes back without swinging.
            float left = over * MathF.Exp(-Return * seconds);
            (at, speed) = (inside[axis] + (MathF.Abs(left) < 0.5f ? 0 : left), 0);
        }
        else if (over != 0 && Edge == ScrollEdge.Clamped)
            (at, speed) = (inside[axis], 0);
        else
        {
            speed = Inertia ? speed * MathF.Pow(Deceleration, seconds) : 0;
            at += speed * seconds;
            if (MathF.Abs(speed) < SlowEnough)
                speed = 0;
        }
        var velocity = Velocity;
        velocity[axis] = speed;
        Velocity = velocity;
        return at;
    }

    void Glide(Vector2 to, float seconds)
    {
        Velocity = default;
        (glideFrom, glideTo, glideTime, glideLength) = (Place, to, 0, seconds);
    }

    /// <summary>Where a notch of the wheel ends. It always gets on, however far the next place to stand is.</summary>
    Vector2 RestOf(Vector2 from, Vector2 by)
    {
        if (Rest is null || by == default)
            return Within(from + by);
        float window = MathF.Max(Viewport.Size.X, Viewport.Size.Y);
        var way = by;
        do
        {
            var rest = PlaceOf(Rest(NormalizedOf(Within(from + way))));
            if (Vector2.Dot(rest - from, by) > 1)
                return rest;
            way += by;
        } while (way.Length() <= window);
        return from;
    }

    Vector2 NormalizedOf(Vector2 place)
    {
        var room = Room;
        return new(HasWay(room.X) ? -place.X / room.X : 0, HasWay(room.Y) ? -place.Y / room.Y : 1);
    }

    Vector2 PlaceOf(Vector2 normalized) =>
        Edge == ScrollEdge.Free ? -normalized * Room : Within(-normalized * Vector2.Max(Room, default));

    /// <summary>The nearest place at which the window is filled; what is smaller than it stays at the top left.</summary>
    Vector2 Within(Vector2 place)
    {
        if (Edge == ScrollEdge.Free)
            return place;
        var room = Room;
        return new Vector2(
            room.X > 0 ? Math.Clamp(place.X, -room.X, 0)
                : Horizontal && Node.IsMirrored ? -room.X
                : 0,
            room.Y > 0 ? Math.Clamp(place.Y, -room.Y, 0) : -room.Y
        );
    }

    Vector2 OwnWay(Vector2 way) => new(Horizontal ? way.X : 0, Vertical ? way.Y : 0);

    void GoTo(Vector2 place)
    {
        var by = OwnWay(place - Place);
        if (Vector2.DistanceSquared(by, default) < 0.0001f)
            return;
        Content.AnchoredPosition += by;
        Moved?.Invoke(Normalized);
    }

    // The further it is pulled, the less it follows.
    static float Give(float over, float size) =>
        over == 0 ? 0 : (1 - 1 / (MathF.Abs(over) * Stretch / Math.Max(1, size) + 1)) * size * MathF.Sign(over);
}
