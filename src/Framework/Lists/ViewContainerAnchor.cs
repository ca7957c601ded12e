using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>Scrolls a list so that an element stands in the middle of what is seen, and can make it rest only there.</summary>
public class ViewContainerAnchor : ViewContainerExtension
{
    static readonly Vector2 middle = new(0.5f);

    int moveToAfterApply = -1;
    bool animateMoveToAfterApply;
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
        }
    }

    ScrollArea? Scroll => Container?.Above<ScrollArea>();

    ScrollRectController? Controller =>
        Scroll is { } scroll ? scroll.Get<ScrollRectController>() ?? scroll.Node.Add(new ScrollRectController()) : null;

    public void MoveToElement(int position) => Move(position, true);

    public void MoveToElementImmediately(int position) => Move(position, false);

    /// <summary>The element that is next to the point now.</summary>
    public int GetNearestElement() => Scroll is { } scroll ? NearestTo(scroll.Normalized) : 0;

    public override void OnAttach(ViewContainer container)
    {
        base.OnAttach(container);
        if (ConstrainAnchoring && Controller is { } controller)
            controller.Constraint = Nearest;
    }

    public override void OnDetach(ViewContainer container)
    {
        base.OnDetach(container);
        if (container.Above<ScrollRectController>() is { } controller)
            controller.Constraint = null;
    }

    public override void OnAdapterApplied(Adapter? adapter)
    {
        if (adapter is { Count: > 0 })
            MainThread.Forget(MoveAfterApply());
    }

    async Task MoveAfterApply()
    {
        lastAdapterApplyFrame = Clock.Frame;
        await Frames.Next(FramePoint.End);
        if (IsDestroyed || moveToAfterApply < 0)
            return;
        Go(moveToAfterApply, animateMoveToAfterApply);
        moveToAfterApply = -1;
    }

    void Move(int position, bool animated)
    {
        if (position < 0 || !IsAttached || position >= Container!.ElementsCount)
            return;
        // A list that has just been filled has no room to scroll yet.
        if (lastAdapterApplyFrame < Clock.Frame)
            Go(position, animated);
        else
            (moveToAfterApply, animateMoveToAfterApply) = (position, animated);
    }

    void Go(int position, bool animated)
    {
        if (Controller is not { } controller || position >= Container!.ElementsCount)
            return;
        var place = PlaceOf(position);
        if (animated)
            controller.Move(place);
        else
            controller.MoveImmediately(place);
    }

    /// <summary>How far the list is scrolled when the element stands at the point.</summary>
    Vector2 PlaceOf(int position)
    {
        var scroll = Scroll!;
        var window = scroll.Viewport.Size;
        var room = scroll.Content.Size - window;
        var box = Container!.GetRectForElement(position);
        var now = scroll.Normalized;
        var x = box.X + box.Width * Pivot.X - window.X * Target.X;
        var y = scroll.Content.Size.Y - box.YMax + box.Height * Pivot.Y - window.Y * Target.Y;
        return new(
            scroll.Horizontal && room.X > 0.01f ? Math.Clamp(x / room.X, 0, 1) : now.X,
            scroll.Vertical && room.Y > 0.01f ? Math.Clamp(y / room.Y, 0, 1) : now.Y
        );
    }

    Vector2 Nearest(Vector2 place) => Container is { ElementsCount: > 0 } ? PlaceOf(NearestTo(place)) : place;

    int NearestTo(Vector2 place)
    {
        var best = 0;
        var distance = float.MaxValue;
        for (var i = 0; i < Container!.ElementsCount; i++)
            if (Vector2.DistanceSquared(PlaceOf(i), place) is var d && d < distance)
                (best, distance) = (i, d);
        return best;
    }
}
