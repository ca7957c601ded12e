using System.Numerics;

namespace Tarnhook.Ui.Shared;

public enum DragActionType
{
    Add = 0,
    Remove = 1,
    Reposition = 2,
}

/// <summary>What was dropped where. Slots count within their container, local ones within their part of its data.</summary>
public readonly record struct DropData(
    DragActionType ActionType,
    int FromContainerId,
    int ToContainerId,
    int FromPosition,
    int ToPosition,
    int FromLocalPosition,
    int ToLocalPosition
)
{
    /// <summary>It stays in its container.</summary>
    public bool IsReposition => FromContainerId == ToContainerId;
}

/// <summary>A place with slots that things are taken from and dropped on.</summary>
public interface IDragAndDropContainer
{
    int Id { get; }
    int ElementsCount { get; }

    /// <summary>Its things can be picked up.</summary>
    bool DragEnabled { get; }

    /// <summary>They cannot leave it.</summary>
    bool OnlyReposition { get; }
    Node Rect { get; }
    void EnableDrag(bool isEnabled);
    void BeginDrag(DragAndDropElement element);
    void OnDrag(DragAndDropElement element);
    void EndDrag(DragAndDropElement element);
    int GetLocalPosition(int position);

    /// <summary>Things only trade places with others of their group.</summary>
    object? GetGroup(int position) => null;

    /// <summary>Something was dropped here: the owner changes his data.</summary>
    void UpdateElement(DropData data, DragAndDropElement element);

    /// <summary>Puts a thing back into a slot.</summary>
    void Return(DragAndDropElement element, int position, bool animate);

    /// <summary>The slot under a point of the world.</summary>
    bool TryGetPosition(Vector2 point, out int modelPosition);
    bool ContainsObject(Vector2 point);
}

/// <summary>Knows what is carried in a window, and where it can be dropped: <c>drag = ui.Dragging()</c>.</summary>
public sealed class DragAndDropSystem : Component
{
    readonly record struct DragObject(IDragAndDropContainer Parent, int Position);

    readonly List<IDragAndDropContainer> containers = [];
    readonly Dictionary<DragAndDropElement, DragObject> dragObjects = [];

    /// <summary>Holds what is carried, above everything else.</summary>
    public required Node dragRoot;

    public void Register(IDragAndDropContainer container) => containers.Add(container);

    public void Unregister(IDragAndDropContainer container) => containers.Remove(container);

    public void BeginDrag(DragAndDropElement element, IDragAndDropContainer parent)
    {
        if (dragObjects.ContainsKey(element))
            return;
        parent.TryGetPosition(element.Place, out var position);
        dragObjects.Add(element, new(parent, position));
        element.Lift(dragRoot);
    }

    public void EndDrag(DragAndDropElement element)
    {
        var isDropped = TryRepositionElement(element);
        if (dragObjects.Remove(element, out var from) && !isDropped)
            from.Parent.Return(element, from.Position, true);
    }

    /// <summary>It goes back at once, wherever it is.</summary>
    public void Return(DragAndDropElement element)
    {
        if (dragObjects.Remove(element, out var from))
            from.Parent.Return(element, from.Position, false);
    }

    /// <summary>Nobody tells a window that has closed meanwhile that the finger was lifted.</summary>
    protected override void WhenDisabled()
    {
        foreach (var element in dragObjects.Keys.ToList())
            Return(element);
    }

    /// <summary>Its view belongs to its list again, which puts it somewhere else.</summary>
    public void LetGo(DragAndDropElement element)
    {
        if (!dragObjects.Remove(element, out var from))
            return;
        element.LetGo();
        element.Node.SetParent(from.Parent.Rect);
    }

    public bool TryGetContainer(
        DragAndDropElement element,
        [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out IDragAndDropContainer? container
    ) => (container = containers.Find(one => one.ContainsObject(element.Place))) is not null;

    /// <summary>The slot of this container on which the thing could be dropped now.</summary>
    public bool TryGetSlot(DragAndDropElement element, IDragAndDropContainer container, out int position)
    {
        position = -1;
        return dragObjects.TryGetValue(element, out var from)
            && TryGetContainer(element, out var under)
            && under == container
            && container.TryGetPosition(element.Place, out position)
            && Equals(from.Parent.GetGroup(from.Position), container.GetGroup(position));
    }

    /// <summary>False when it was let go where it cannot stay.</summary>
    public bool TryRepositionElement(DragAndDropElement element)
    {
        if (
            !dragObjects.TryGetValue(element, out var from)
            || !TryGetContainer(element, out var to)
            || !to.TryGetPosition(element.Place, out var position)
        )
            return false;
        var isSame = from.Parent.Id == to.Id;
        if (isSame ? position == from.Position : from.Parent.OnlyReposition)
            return false;
        if (!Equals(from.Parent.GetGroup(from.Position), to.GetGroup(position)))
            return false;
        // It snaps back: the list shows the new order as soon as its owner has changed it.
        from.Parent.Return(element, from.Position, false);
        to.UpdateElement(
            new(
                DragActionType.Add,
                from.Parent.Id,
                to.Id,
                from.Position,
                position,
                from.Parent.GetLocalPosition(from.Position),
                to.GetLocalPosition(position)
            ),
            element
        );
        return true;
    }
}

/// <summary>Dragging in layouts.</summary>
public static class DraggingBuilder
{
    /// <summary>Above what the window itself lifts, below its tooltips.</summary>
    const int Order = 55;

    extension(INode ui)
    {
        /// <summary>Once in a window in which things can be carried. Build it after everything else.</summary>
        public DragAndDropSystem Dragging()
        {
            var root = ui.Child(At.Fill, "Carried");
            root.Add(new CanvasChild { LocalSortingOrder = Order, OverrideSortingOrder = true });
            return root.Add(new DragAndDropSystem { dragRoot = root });
        }
    }

    extension(ViewContainer list)
    {
        /// <summary>Its things can be carried to other places, also to those out of sight.</summary>
        public DragAndDropContainerExtension CanBeSorted(DragAndDropSystem drag) =>
            list.Above<ScrollArea>() is { } around
                ? list.Node.Add(
                    new DragAndDropScrollExtension
                    {
                        dragSystem = drag,
                        scrollRect = around,
                        Container = list,
                    }
                )
                : list.Node.Add(new DragAndDropContainerExtension { dragSystem = drag, Container = list });
    }
}
