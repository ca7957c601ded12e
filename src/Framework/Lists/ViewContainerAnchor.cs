using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>Shows the elements of a list that stands in something else than a scroll area.</summary>
public interface IViewContainerAnchorAlgorithm
{
    void MoveToElement(int position, bool animated);
    int GetNearestElement();

    /// <summary>The list comes to rest only with an element at the point, or anywhere again.</summary>
    void Constrain(bool isConstrained);
}

/// <summary>Scrolls a list so that an element stands in the middle of what is seen, and can make it rest only there.</summary>
public class ViewContainerAnchor : ViewContainerExtension
{
    /// <summary>The list never rests at an element with this value.</summary>
    public const string IGNORE_TAG = "dontAllowAnchor";

    static readonly Vector2 middle = new(0.5f);

    static readonly List<Func<ViewContainerAnchor, IViewContainerAnchorAlgorithm?>> algorithms = [];

    IViewContainerAnchorAlgorithm? algorithm;
    (int Position, bool Animated)? waiting;
    (int Position, object Reader)? opened;
    int lastAdapterApplyFrame = -1;

    /// <summary>The point of the element that is brought there.</summary>
    public Vector2 Pivot { get; set; } = middle;

    /// <summary>The same point of the window; its middle unless set.</summary>
    public Vector2 Target { get; set; } = middle;

    /// <summary>The list comes to rest only with an element at that point.</summary>
    public bool ConstrainAnchoring
    {
        get;
        set
        {
            field = value;
            if (Controller is { } controller)
                controller.Constraint = value ? Nearest : null;
            algorithm?.Constrain(value);
        }
    }

    /// <summary>However strongly the list is thrown, it goes on by so many elements at most.</summary>
    public int? MaxIndexDistance { get; set; }

    /// <summary>The list goes to an element by itself, or will as soon as it has places.</summary>
    public bool IsUnderWay => waiting is not null || Scroll?.Get<ScrollRectController>() is { IsDuringMove: true };

    ScrollArea? Scroll => Container?.Above<ScrollArea>();

    internal ScrollRectController? Controller =>
        Scroll is { } scroll ? scroll.Get<ScrollRectController>() ?? scroll.Node.Add(new ScrollRectController()) : null;

    /// <summary>For lists in a place of another kind. The first that takes one moves it; without any it stays.</summary>
    /// <param name="create">Null for a list that it knows nothing of.</param>
    public static void RegisterAlgorithm(Func<ViewContainerAnchor, IViewContainerAnchorAlgorithm?> create) =>
        algorithms.Add(create);

    public void MoveToElement(int position) => Move(position, true);

    public void MoveToElementImmediately(int position) => Move(position, false);

    /// <summary>Shows a list from an element on.</summary>
    /// <param name="reader">For whom: a window that may fill the list anew while it is read.</param>
    public void OpenAt(int position, object reader)
    {
        opened = (position, reader);
        MoveToElementImmediately(position);
    }

    /// <summary>
    /// The list was opened for this reader, and has been scrolled since: news must not take him back. To be asked before
    /// they are filled in.
    /// </summary>
    public bool IsReadOn(object reader) =>
        opened is var (position, who)
        && who == reader
        && waiting is null
        && IsAttached
        && HasPlaceFor(position)
        && ((GetPositionForElement(position) - Scroll!.Normalized) * Scroll.Room).Length() > 2;

    /// <summary>The element that is next to the point now.</summary>
    public int GetNearestElement() =>
        Scroll is { } scroll ? GetNearestElement(scroll.Normalized) : algorithm?.GetNearestElement() ?? 0;

    /// <summary>The element that would be next to the point if the list were scrolled so far.</summary>
    public int GetNearestElement(Vector2 normalized) =>
        Container is { ElementsCount: > 0 } ? new Ways(this).Nearest(normalized) : 0;

    /// <summary>How far the list is scrolled when the element stands at the point.</summary>
    /// <param name="shift">Parts of its size by which it stands further on.</param>
    public Vector2 GetPositionForElement(int position, Vector2 shift = default) =>
        new Ways(this).PlaceOf(position, shift);

    public override void OnAttach(ViewContainer container)
    {
        base.OnAttach(container);
        if (ConstrainAnchoring && Controller is { } controller)
            controller.Constraint = Nearest;
        if (Scroll is null)
            algorithm ??= algorithms.Select(create => create(this)).FirstOrDefault(made => made is not null);
        if (ConstrainAnchoring)
            algorithm?.Constrain(true);
    }

    public override void OnDetach(ViewContainer container)
    {
        base.OnDetach(container);
        if (container.Above<ScrollRectController>() is { } controller)
            controller.Constraint = null;
        algorithm?.Constrain(false);
    }

    public override void OnAdapterApplied(Adapter? adapter) => lastAdapterApplyFrame = Clock.Frame;

    /// <summary>At once, or as soon as the list has places: it may have been filled just now, or be out of sight.</summary>
    void Move(int position, bool animated)
    {
        if (position < 0 || !IsAttached || position >= (Container!.newestAdapter?.Count ?? 0))
            return;
        if (lastAdapterApplyFrame < Clock.Frame && HasPlaceFor(position))
        {
            waiting = null;
            Go(position, animated);
            return;
        }
        var isFirst = waiting is null;
        waiting = (position, animated);
        if (isFirst)
            MainThread.Forget(MoveWhenPlaced());
    }

    async Task MoveWhenPlaced()
    {
        do await Frames.Next(FramePoint.AfterLate);
        while (!IsDestroyed && IsAttached && waiting is var (wanted, _) && !HasPlaceFor(wanted));
        if (!IsDestroyed && IsAttached && waiting is (var position, false))
        {
            // Nobody sees where it was before.
            Go(position, false);
            Container!.FlushChanges();
        }
        // What surrounds it may give it another size in this frame.
        await Frames.Next(FramePoint.End);
        if (!IsDestroyed && IsAttached && waiting is var (place, animated) && HasPlaceFor(place))
            if (animated || Scroll is not { } scroll || GetPositionForElement(place) != scroll.Normalized)
                Go(place, animated);
        waiting = null;
    }

    bool HasPlaceFor(int position) =>
        ReferenceEquals(Container!.newestAdapter, Container.Adapter) && position < Container.ElementsCount;

    void Go(int position, bool animated)
    {
        if (position >= Container!.ElementsCount)
            return;
        if (Controller is not { } controller)
        {
            algorithm?.MoveToElement(position, animated);
            return;
        }
        var place = GetPositionForElement(position);
        if (animated)
            controller.Move(place);
        else
            controller.MoveImmediately(place);
    }

    Vector2 Nearest(Vector2 normalized)
    {
        if (Container is not { ElementsCount: > 0 } container)
            return normalized;
        var ways = new Ways(this);
        var target = ways.Nearest(normalized);
        if (MaxIndexDistance is { } most && Controller?.ReleasedAt is { } released)
        {
            var from = ways.Nearest(released);
            var step = Math.Sign(target - from);
            if (Math.Abs(target - from) > most)
                for (target = from + step * most; target != from && !ways.Accepts(target); )
                    target -= step;
        }
        return ways.PlaceOf(target, default, normalized);
    }

    /// <summary>Where the elements stand, measured once for all of them.</summary>
    readonly ref struct Ways
    {
        readonly ViewContainerAnchor anchor;
        readonly ViewContainer container;
        readonly ScrollArea scroll;
        readonly Vector2 window,
            room,
            origin,
            now,
            period;

        public Ways(ViewContainerAnchor anchor)
        {
            this.anchor = anchor;
            container = anchor.Container!;
            scroll = anchor.Scroll!;
            window = scroll.Viewport.Size;
            room = scroll.Room;
            now = scroll.Normalized;
            period = container.Period;
            var own = container.Node.RectIn(scroll.Content);
            var content = scroll.Content.Rect;
            origin = new(own.X - content.X, content.YMax - own.YMax);
        }

        public bool Accepts(int position) => container.Adapter?.HasElementValue(position, IGNORE_TAG) != true;

        public Vector2 PlaceOf(int position, Vector2 shift = default) => PlaceOf(position, shift, now);

        /// <param name="near">Of a list that repeats itself: the repetition next to this place.</param>
        public Vector2 PlaceOf(int position, Vector2 shift, Vector2 near)
        {
            var at = Offset(position, shift);
            at += Around(at - OffsetOf(near));
            return new(
                scroll.Horizontal && HasWay(room.X) ? Within(at.X / room.X) : now.X,
                scroll.Vertical && HasWay(room.Y) ? Within(1 - at.Y / room.Y) : now.Y
            );
        }

        public int Nearest(Vector2 normalized)
        {
            var from = OffsetOf(normalized);
            var best = 0;
            var distance = float.MaxValue;
            for (var i = 0; i < container.ElementsCount; i++)
            {
                if (!Accepts(i))
                    continue;
                var at = Offset(i, default);
                var way = at + Around(at - from) - from;
                if (scroll.Edge != ScrollEdge.Free)
                    way = Vector2.Clamp(at, default, Vector2.Max(room, default)) - from;
                var d = (scroll.Horizontal ? way.X * way.X : 0) + (scroll.Vertical ? way.Y * way.Y : 0);
                if (d < distance - 0.01f)
                    (best, distance) = (i, d);
            }
            return best;
        }

        /// <summary>What of the list is hidden to the left and above when the element stands at the point.</summary>
        Vector2 Offset(int position, Vector2 shift)
        {
            var box = container.GetRectForElement(position);
            return origin
                + new Vector2(
                    box.X + box.Width * (anchor.Pivot.X + shift.X) - window.X * anchor.Target.X,
                    box.Y + box.Height * (1 - anchor.Pivot.Y + shift.Y) - window.Y * (1 - anchor.Target.Y)
                );
        }

        Vector2 OffsetOf(Vector2 normalized) => new(normalized.X * room.X, (1 - normalized.Y) * room.Y);

        Vector2 Around(Vector2 way) =>
            new(
                period.X > 0 ? -period.X * MathF.Round(way.X / period.X) : 0,
                period.Y > 0 ? -period.Y * MathF.Round(way.Y / period.Y) : 0
            );

        bool HasWay(float room) => room > 0.01f || scroll.Edge == ScrollEdge.Free && room < -0.01f;

        float Within(float place) => scroll.Edge == ScrollEdge.Free ? place : Math.Clamp(place, 0, 1);
    }
}
