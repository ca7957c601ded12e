using System.Numerics;

namespace Tarnhook.Ui.Shared;

/// <summary>
/// Lets the elements of a list be carried to other slots, or to another list:
/// <c>badges.Setup(0, adapter, drop => DragAndDropContainerExtension.UpdatePosition(from, to, drop))</c>.
/// </summary>
public class DragAndDropContainerExtension : ViewContainerExtension, IDragAndDropContainer
{
    /// <summary>The value by which an adapter says to which group an element belongs.</summary>
    public const string REORDER_GROUP_ID = "reorderGroupId";

    public required DragAndDropSystem dragSystem;
    public bool dragEnabled = true;
    public bool onlyReposition;

    /// <summary>Seconds over a slot after which the others make way there.</summary>
    const float StayTime = .15f;

    /// <summary>How fast they go, per second.</summary>
    const float Pace = 18;

    Action<DropData>? addAction;
    DragAndDropElement? carried;
    bool isAnimating;
    bool isMakingWay;

    /// <summary>The slot that is free for what is carried, and the one that it is over since a moment.</summary>
    int gap = -1;
    int under = -1;
    float underSince;

    public int Id { get; private set; }

    /// <summary>The slot of what is carried, or -1.</summary>
    public int DragPosition { get; private set; } = -1;
    public bool IsDragging { get; private set; }
    public int ElementsCount => Container?.ElementsCount ?? 0;
    public bool DragEnabled => dragEnabled;
    public bool OnlyReposition => onlyReposition;
    public Node Rect => Container!.Node;

    public void Setup(int containerId, Adapter? adapter, Action<DropData>? onUpdate)
    {
        (Id, addAction) = (containerId, onUpdate);
        Container!.Setup(adapter);
    }

    public void EnableDrag(bool isEnabled) => dragEnabled = isEnabled;

    public int GetLocalPosition(int position) => Container?.Adapter?.GetLocalPosition(position) ?? position;

    public object? GetGroup(int position) => Container?.Adapter?.GetElementValue(position, REORDER_GROUP_ID);

    public override void OnAttach(ViewContainer container)
    {
        base.OnAttach(container);
        dragSystem.Register(this);
    }

    public override void OnDetach(ViewContainer container)
    {
        base.OnDetach(container);
        dragSystem.Unregister(this);
    }

    public override void BeforeElementSetup(int position, Node element)
    {
        base.BeforeElementSetup(position, element);
        element.Get<DragAndDropElement>()?.SetupContainer(this);
        element.Get<IDragAnimation>()?.EnableAnimation(isAnimating && position != DragPosition);
    }

    /// <summary>The list has changed while something of it was carried.</summary>
    public override void BeforeElementRelease(int position, Node element)
    {
        base.BeforeElementRelease(position, element);
        if (carried.Live is not { } thing || thing.Node != element)
            return;
        dragSystem.LetGo(thing);
        Forget();
    }

    public virtual void BeginDrag(DragAndDropElement element)
    {
        TryGetPosition(element.Place, out var position);
        dragSystem.BeginDrag(element, this);
        (isAnimating, IsDragging, DragPosition) = (true, true, position);
        (carried, isMakingWay, gap, under) = (element, true, position, position);
        RefreshAnimation();
    }

    public virtual void OnDrag(DragAndDropElement element) { }

    public virtual void EndDrag(DragAndDropElement element)
    {
        dragSystem.EndDrag(element);
        Forget();
        RefreshAnimation();
    }

    void Forget()
    {
        (isAnimating, IsDragging, DragPosition) = (false, false, -1);
        (carried, gap) = (null, -1);
    }

    protected override void EachFrame()
    {
        if (!isMakingWay || Container is not { } container)
            return;
        if (carried.Live is { } thing)
            FindGap(thing);
        var isDone = carried is null;
        foreach (var (position, element) in container.CreatedElements)
        {
            if (position == DragPosition)
                continue;
            var slot = container.GetRectForElement(SlotFor(position));
            var place = DynamicLayoutReorderAnimation.GetAnchoredPosition(slot, element);
            var way = place - element.AnchoredPosition;
            var isThere = way.Length() < .5f;
            element.AnchoredPosition = isThere ? place : place - way * MathF.Exp(-Pace * Clock.Delta);
            isDone &= isThere;
        }
        isMakingWay = !isDone;
    }

    void FindGap(DragAndDropElement thing)
    {
        if (!dragSystem.TryGetSlot(thing, this, out var slot))
            slot = DragPosition;
        if (slot != under)
            (under, underSince) = (slot, Clock.Now);
        else if (Clock.Now - underSince > StayTime)
            gap = slot;
    }

    /// <summary>Where an element stands while the others make way.</summary>
    int SlotFor(int position) =>
        position > DragPosition && position <= gap ? position - 1
        : position < DragPosition && position >= gap ? position + 1
        : position;

    /// <summary>All but what is carried shake.</summary>
    public void RefreshAnimation()
    {
        foreach (var (position, element) in Container!.CreatedElements)
            element.Get<IDragAnimation>()?.EnableAnimation(isAnimating && position != DragPosition);
    }

    public virtual void UpdateElement(DropData data, DragAndDropElement element)
    {
        // The others go on from where they have made way.
        var places = Container!.CreatedElements.Select(e => (e.Element, e.Element.AnchoredPosition)).ToList();
        addAction?.Invoke(data);
        if (!data.IsReposition)
            return;
        foreach (var (other, place) in places)
            if (other != element.Node && !other.IsGone)
                other.AnchoredPosition = place;
    }

    public virtual bool TryGetPosition(Vector2 point, out int modelPosition)
    {
        modelPosition = 0;
        if (Container is not { } container)
            return false;
        var local = container.Node.FromWorld(new(point, container.Node.WorldPosition.Z));
        var box = container.Node.Rect;
        // Lists count their places from the upper left corner, downwards.
        var (across, down) = (local.X - box.X, box.YMax - local.Y);
        foreach (var (position, _) in container.CreatedElements)
        {
            var slot = container.GetRectForElement(position);
            if (across < slot.X || across >= slot.XMax || down < slot.Y || down >= slot.YMax)
                continue;
            modelPosition = position;
            return true;
        }
        return false;
    }

    public virtual bool ContainsObject(Vector2 point) => Container is { } container && container.Node.Holds(point);

    public void Return(DragAndDropElement element, int position, bool animate)
    {
        if (Container is not { } container)
            return;
        var slot = container.GetRectForElement(position);
        var box = container.Node.Rect;
        element.ComeHome(
            container.Node,
            new(box.X + slot.X + slot.Width / 2, box.YMax - slot.Y - slot.Height / 2),
            animate
        );
    }

    /// <summary>In one list the thing moves to its new place; between two it changes places with what was there.</summary>
    public static void UpdatePosition<T>(UniformListAdapter<T> from, UniformListAdapter<T> to, DropData dropData)
    {
        var (source, target) = (dropData.FromLocalPosition, dropData.ToLocalPosition);
        if (dropData.IsReposition)
        {
            List<int> order = [.. Enumerable.Range(0, from.Count)];
            order.RemoveAt(source);
            order.Insert(target, source);
            // It has been moved by hand, and the others have made way: none need slide there.
            var moved = Enumerable.Range(Math.Min(source, target), Math.Abs(source - target) + 1).ToList();
            foreach (var position in moved)
                from.SetElementValue(position, DynamicLayoutReorderAnimation.MANUAL_ORDER_TAG, true);
            from.Reorder(order);
            foreach (var position in moved)
                from.RemoveElementValue(position, DynamicLayoutReorderAnimation.MANUAL_ORDER_TAG);
            return;
        }
        var (dragged, displaced) = (from.Models[source], to.Models[target]);
        from.RemoveElement(source);
        to.AddElement(target, dragged);
        to.RemoveElement(to.GetPositionForModel(displaced));
        from.AddElement(source, displaced);
    }
}

/// <summary>The same for a list that scrolls: near its edges it goes on by itself.</summary>
public sealed class DragAndDropScrollExtension : DragAndDropContainerExtension
{
    public required ScrollArea scrollRect;

    /// <summary>How fast the list gets faster.</summary>
    public Vector2 velocityMultiplier = new(2400);

    /// <summary>How deep the zones at the edges are.</summary>
    public Vector2 border = new(70);

    DragAndDropElement? dragElement;
    int kept = -1;

    public override void BeginDrag(DragAndDropElement element)
    {
        base.BeginDrag(element);
        dragElement = element;
        Container!.ForceElementCreated(kept = DragPosition, true);
    }

    public override void EndDrag(DragAndDropElement element)
    {
        base.EndDrag(element);
        dragElement = null;
        if (kept >= 0)
            Container!.ForceElementCreated(kept, false);
        kept = -1;
    }

    /// <summary>It is seen where it was dropped, whatever the list would rather keep in sight.</summary>
    public override void UpdateElement(DropData data, DragAndDropElement element)
    {
        var place = scrollRect.Normalized;
        base.UpdateElement(data, element);
        scrollRect.Normalized = place;
    }

    public override bool ContainsObject(Vector2 point) => scrollRect.Node.Holds(point);

    protected override void EachFrame()
    {
        base.EachFrame();
        // Beyond the edges it is on its way to another list.
        if (dragElement.Live is not { IsDragging: true } carried || !ContainsObject(carried.Place))
            return;
        var way = Direction(carried.Place);
        if (way.Length() > .00001f)
            scrollRect.Velocity -= Vector2.Normalize(way) * velocityMultiplier * Clock.Delta;
    }

    Vector2 Direction(Vector2 point)
    {
        var at = scrollRect.Node.FromWorld(new(point, scrollRect.Node.WorldPosition.Z));
        var box = scrollRect.Node.Rect;
        return new(
            Beyond(at.X, box.X + border.X, box.XMax - border.X),
            Beyond(at.Y, box.Y + border.Y, box.YMax - border.Y)
        );
    }

    static float Beyond(float at, float least, float most) =>
        at < least ? at - least
        : at > most ? at - most
        : 0;
}

/// <summary>One slot by itself.</summary>
public sealed class DragAndDropSlotContainer : Component, IDragAndDropContainer
{
    public required DragAndDropSystem dragSystem;

    /// <summary>Something was dropped here.</summary>
    public event Action<DropData, DragAndDropElement>? AddAction;

    /// <summary>What was taken from here comes back from elsewhere.</summary>
    public event Action<DragAndDropElement>? OnReturn;

    public int Id { get; private set; }
    public bool DragEnabled { get; set; } = true;
    public int DragPosition { get; private set; } = -1;
    public bool IsDragging { get; private set; }
    public int ElementsCount => 1;
    public bool OnlyReposition => false;
    public Node Rect => Node;

    public void Setup(int id) => Id = id;

    public void EnableDrag(bool isEnabled) => DragEnabled = isEnabled;

    public void BeginDrag(DragAndDropElement element)
    {
        dragSystem.BeginDrag(element, this);
        (IsDragging, DragPosition) = (true, 0);
    }

    public void OnDrag(DragAndDropElement element) { }

    public void EndDrag(DragAndDropElement element)
    {
        dragSystem.EndDrag(element);
        (IsDragging, DragPosition) = (false, -1);
    }

    public int GetLocalPosition(int position) => 0;

    public void UpdateElement(DropData data, DragAndDropElement element) => AddAction?.Invoke(data, element);

    public void Return(DragAndDropElement element, int position, bool animate)
    {
        var isInside = ContainsObject(element.Place);
        element.ComeHome(Node, animate && isInside);
        if (animate && !isInside)
            OnReturn?.Invoke(element);
    }

    public bool TryGetPosition(Vector2 point, out int modelPosition)
    {
        modelPosition = 0;
        return true;
    }

    public bool ContainsObject(Vector2 point) => Node.Holds(point);

    protected override void WhenEnabled() => dragSystem.Register(this);

    protected override void WhenDisabled()
    {
        dragSystem.Unregister(this);
        (IsDragging, DragPosition) = (false, -1);
    }
}

static class Slots
{
    /// <summary>A point of the world lies inside the box.</summary>
    public static bool Holds(this Node node, Vector2 point)
    {
        var at = node.FromWorld(new(point, node.WorldPosition.Z));
        var box = node.Rect;
        return box.X < at.X && at.X < box.XMax && box.Y < at.Y && at.Y < box.YMax;
    }
}
