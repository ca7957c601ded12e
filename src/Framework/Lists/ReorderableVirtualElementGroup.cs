/*
 * Lets entries be dragged to new places in a list whose adapter is a ReorderableAdapter. Each
 * enabled element carries a Grip, which decides as a drag begins whether the group takes it or it
 * is passed on. Begin and Drag only record the pointer; AfterFrames then scrolls at the edge,
 * changes the order and puts the entry under the pointer, in that sequence. End settles the last
 * place. Offsets run from the list's upper left corner with y upwards, so points inside the list
 * have a negative y.
 */
using System.Numerics;
using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Lists;

/// <summary>
/// Lets the player put the entries of a list in another order: one that is held for a moment comes loose and goes where
/// the pointer drags it, and at the edge the list scrolls. Only entries that carry <see cref="REORDER_GROUP_ID"/> can be
/// moved, each among those with the same value.
/// </summary>
public sealed class ReorderableVirtualElementGroup : ViewContainerExtension
{
    public const string REORDER_GROUP_ID = "reorderGroupId";

    /// <summary>
    /// In seconds. Rest is how long the pointer must stand still before the order changes in
    /// mid-drag, so a quick sweep across the list doesn't reorder it at each entry.
    /// </summary>
    const float Hold = .3f,
        Rest = .08f;
    const float Edge = 60,
        Speed = 700;
    const float Loose = 1.05f;

    Node? moving;
    Vector2 grabbed;
    /// <summary>
    /// Kept in screen coordinates and converted at each use, so the entry stays under a resting
    /// pointer while the list scrolls beneath it.
    /// </summary>
    Vector2 finger;
    float stayed;

    /// <summary>An entry has another place.</summary>
    public OrderedDelegate orderChanged { get; } = new();

    /// <summary>The player has let an entry go.</summary>
    public OrderedDelegate moveFinished { get; } = new();

    /// <summary>
    /// A Grip that is already there is used again, but its group is set anew because the element
    /// may now show another position.
    /// </summary>
    public override void OnElementEnabled(int position, Node element) =>
        (element.Get<Grip>() ?? element.Add(new Grip())).Group = GroupOf(position) is null ? null : this;

    protected override void AfterFrames()
    {
        if (moving is null || Container is not { } list)
            return;
        if (moving.IsDestroyed || !moving.ActiveInTree)
        {
            moving = null;
            return;
        }
        ScrollAtEdge();
        stayed += Clock.RealDelta;
        if (stayed > Rest)
            TakePlace(list);
        // After the list has placed it.
        moving.AnchoredPosition += Finger(list) - grabbed - Corner(moving, list);
        moving.Scale = new(Loose, Loose, 1);
        moving.SiblingIndex = int.MaxValue;
    }

    void Begin(Node element, PointerEvent e)
    {
        moving = element;
        finger = e.Screen;
        stayed = 0;
        grabbed = Finger(Container!) - Corner(element, Container!);
    }

    void Drag(PointerEvent e)
    {
        stayed = 0;
        finger = e.Screen;
    }

    void End()
    {
        // The place is taken without waiting for Rest, and before moving is cleared, because
        // TakePlace looks the entry up by it.
        if (moving.Live is { } element && Container is { } list)
        {
            TakePlace(list);
            element.Scale = Vector3.One;
            list.MarkForRebuild();
        }
        moving = null;
        moveFinished.Invoke();
    }

    /// <summary>The entry moves to the place of the one under it.</summary>
    void TakePlace(ViewContainer list)
    {
        if (list.Adapter is not ReorderableAdapter adapter)
            return;
        var from = PositionOf(list, moving!);
        if (from < 0)
            return;
        // The middle of the dragged entry, not the pointer, picks the place. With its corner at
        // (0, -100) and a size of 200 × 40 this gives (100, -120), compared below as (100, 120)
        // because layout boxes count y downwards.
        var middle = Finger(list) - grabbed + moving!.Size * new Vector2(.5f, -.5f);
        var to = from;
        var nearest = float.MaxValue;
        foreach (var (position, _) in list.CreatedElements)
        {
            var box = list.GetRectForElement(position);
            var away = Vector2.DistanceSquared(new(middle.X, -middle.Y), box.At(.5f, .5f));
            if (away < nearest && Equals(GroupOf(position), GroupOf(from)))
                (to, nearest) = (position, away);
        }
        if (to == from)
            return;
        // Holds old positions in their new order: with five entries, from 1 and to 3, it becomes
        // 0, 2, 3, 1, 4.
        var order = Enumerable.Range(0, list.Adapter.Count).ToList();
        order.RemoveAt(from);
        order.Insert(to, from);
        adapter.Reorder(order);
        orderChanged.Invoke();
    }

    void ScrollAtEdge()
    {
        if (Container!.Above<ScrollArea>() is not { } scroll)
            return;
        var at = scroll.Viewport.FromScreen(finger);
        var window = scroll.Viewport.Rect;
        // A frame of 0.02 seconds scrolls 14 units, or less where less is hidden, so the content
        // stops at its end.
        var by = Speed * Clock.RealDelta;
        var hidden = scroll.Hidden;
        if (scroll.Vertical)
            scroll.Content.AnchoredPosition += new Vector2(
                0,
                at.Y > window.YMax - Edge ? -Math.Min(by, hidden.Top)
                    : at.Y < window.Y + Edge ? Math.Min(by, hidden.Bottom)
                    : 0
            );
        else
            scroll.Content.AnchoredPosition += new Vector2(
                at.X < window.X + Edge ? Math.Min(by, hidden.Left)
                    : at.X > window.XMax - Edge ? -Math.Min(by, hidden.Right)
                    : 0,
                0
            );
    }

    /// <summary>From the upper left corner of the list.</summary>
    Vector2 Finger(ViewContainer list) => list.Node.FromScreen(finger) - Start(list);

    static Vector2 Corner(Node element, ViewContainer list)
    {
        var size = element.Size;
        var pivot = list.Node.FromWorld(element.WorldPosition);
        // Goes from the pivot to the upper left corner: for a centred pivot and 200 × 40 that is
        // 100 to the left and 20 up.
        return new Vector2(pivot.X, pivot.Y) - Start(list) - size * (element.Pivot - new Vector2(0, 1));
    }

    static Vector2 Start(ViewContainer list) => new(list.Node.Rect.X, list.Node.Rect.YMax);

    static int PositionOf(ViewContainer list, Node element)
    {
        foreach (var each in list.CreatedElements)
            if (each.Element == element)
                return each.Position;
        return -1;
    }

    /// <summary>
    /// Null means that the entry lacks the key and can't be dragged; a key with a null value still
    /// makes a group.
    /// </summary>
    object? GroupOf(int position) =>
        Container!.newestAdapter is { } adapter && adapter.HasElementValue(position, REORDER_GROUP_ID)
            ? adapter.GetElementValue(position, REORDER_GROUP_ID) ?? ""
            : null;

    /// <summary>A drag that comes too early is meant for the list around it.</summary>
    sealed class Grip : Component, IDragPossible, IDragBegin, IDrag, IDragEnd
    {
        float pressedAt;
        bool isMine;

        public ReorderableVirtualElementGroup? Group { get; set; }

        void IDragPossible.DragPossible(PointerEvent e)
        {
            pressedAt = Clock.Now;
            Pointer.Pass<IDragPossible>(this, e);
        }

        void IDragBegin.DragBegin(PointerEvent e)
        {
            // Decided once for the whole drag: pressed at 10.0, one that begins at 10.2 is passed
            // on, one at 10.4 moves the entry.
            isMine = Group is not null && Clock.Now - pressedAt >= Hold;
            if (isMine)
                Group!.Begin(Node, e);
            else
                Pointer.Pass<IDragBegin>(this, e);
        }

        void IDrag.Drag(PointerEvent e)
        {
            if (isMine)
                Group?.Drag(e);
            else
                Pointer.Pass<IDrag>(this, e);
        }

        void IDragEnd.DragEnd(PointerEvent e)
        {
            if (isMine)
                Group?.End();
            else
                Pointer.Pass<IDragEnd>(this, e);
        }
    }
}
