using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>Decides which elements of a list lie above the others.</summary>
public interface ISiblingIndexControl
{
    void PreUpdate();

    /// <summary>For each element that has a view, in order.</summary>
    void UpdateElement(int position, Node element, int siblingOffset);
    void PostUpdate();
}

/// <summary>A list of any length: only the elements that can be seen have a view.</summary>
public class RecycleViewContainer : ViewContainer
{
    /// <summary>Units from its end at which a list still counts as being there.</summary>
    const float AtEnd = 2;

    readonly RecycleViewLayoutGeneratorData layout = new();
    readonly List<ViewContainerCreatedElement> created = [];
    readonly List<ViewContainerCreatedElement> createdElements = [];
    readonly List<int> wanted = [];
    readonly List<int> reversed = [];
    readonly SortedSet<int> elementsForced = [];
    ISiblingIndexControl? siblingIndexControl;
    Adapter? shown;
    Vector2 generatedFor;
    Rect lastWindow;
    bool wasAtEnd;
    bool isStale;
    bool mustMeasure;

    /// <summary>So many elements beyond the visible ones have a view too.</summary>
    public int ElementVisibilityDistance { get; set; }

    /// <summary>What lies below the elements on the same node.</summary>
    public int SiblingOffset { get; set; }
    public bool CreateAllElements { get; set; }

    /// <summary>Also at its beginning the list shows the same elements when others come before them, as older messages do in a chat.</summary>
    public bool HoldsAtStart { get; set; }

    /// <summary>It begins at its end, and while it stands there new elements come into sight.</summary>
    public bool FollowsEnd { get; set; }

    public override int ElementsCount => layout.Elements.Count;

    public override List<ViewContainerCreatedElement> CreatedElements
    {
        get
        {
            createdElements.Clear();
            createdElements.AddRange(created);
            return createdElements;
        }
    }

    /// <summary>For whoever wants to know where everything is.</summary>
    public string LayoutText => $"{layout}";

    public override Rect GetRectForElement(int position) => layout.Elements[position];

    public override void ForceElementCreated(int position, bool force)
    {
        if (force ? elementsForced.Add(position) : elementsForced.Remove(position))
            ForceManualVisibleElementsCheck();
    }

    public override void SetSiblingIndexControl(ISiblingIndexControl? control)
    {
        siblingIndexControl = control;
        isStale = true;
    }

    /// <summary>After elements have got other sizes: what is seen keeps its place.</summary>
    public void MeasureAgain()
    {
        mustMeasure = true;
        Measure();
    }

    void Measure()
    {
        if (!mustMeasure || Adapter is null || !this.Running || IsAnimating || IsBehind)
            return;
        mustMeasure = false;
        Cache.Clear();
        IsFilling = true;
        OnReordered([.. Enumerable.Range(0, Adapter.Count)], null);
        IsFilling = false;
    }

    public void ForceManualVisibleElementsCheck()
    {
        isStale = true;
        if (this.Running && !IsFilling)
            ManageVisibleElements();
    }

    public override void FlushChanges()
    {
        if (this.Running && !IsFilling)
            ManageVisibleElements();
    }

    protected override void BeforeAdapterChanged()
    {
        wasAtEnd = IsAtEnd(Window());
        // The view let go last is used first: each place gets the same one again.
        for (var i = created.Count - 1; i >= 0; i--)
            Cache.Push(created[i].Element);
        created.Clear();
        elementsForced.Clear();
        layout.Clear();
    }

    protected override void OnAdapterChanged()
    {
        ChangeContent(CreateLayout);
        if (FollowsEnd && (wasAtEnd || !ReferenceEquals(shown, Adapter)))
            GoToEnd();
        shown = Adapter;
        ManageVisibleElements();
    }

    protected override void OnReordered(List<int> reorderList, List<ViewContainerReorderElement>? moved) =>
        ChangeContent(() => Reorder(reorderList, moved));

    void ChangeContent(Action change)
    {
        if (this.Above<ScrollArea>() is { } scroll)
            scroll.ChangeContent(change);
        else
            change();
    }

    void Reorder(List<int> reorderList, List<ViewContainerReorderElement>? moved)
    {
        var window = Window();
        var wasAtEnd = FollowsEnd && IsAtEnd(window);
        ListReorderHelper.ReverseReorderList(reorderList, reversed);
        var (held, heldAt) = FindHeld(reorderList.Count, window);
        var oldPlaces = moved is null ? null : layout.Elements.ToArray();

        Cache.Reorder(reorderList);
        CreateLayout();
        elementsForced.Clear();
        var removed = MoveCreated(reorderList.Count, areSeenMoving: moved is not null);
        if (wasAtEnd)
            GoToEnd();
        else if (held >= 0)
            Hold(held, heldAt, window);
        isStale = true;
        ManageVisibleElements();
        // The old places as they are seen now, when the list itself has moved.
        if (moved is not null)
            ListMoves(moved, removed, reorderList, oldPlaces!, Window().Min - window.Min);
    }

    /// <summary>Puts the views where their elements are now. Those that are gone are let go at once, unless they are still seen.</summary>
    List<ViewContainerCreatedElement> MoveCreated(int count, bool areSeenMoving)
    {
        List<ViewContainerCreatedElement> removed = [];
        for (var i = created.Count - 1; i >= 0; i--)
        {
            var (position, element) = created[i];
            var now = position < reversed.Count ? reversed[position] : int.MaxValue;
            if (now >= count)
            {
                created.RemoveAt(i);
                if (areSeenMoving)
                    removed.Add(new(position, element));
                else
                    Cache.Push(element);
                continue;
            }
            Cache.Move(element, now);
            Emplace(element, layout.Elements[now]);
            created[i] = new(now, element);
            // It is seen on its way out.
            if (areSeenMoving)
                elementsForced.Add(now);
        }
        created.Sort(static (a, b) => a.Position.CompareTo(b.Position));
        return removed;
    }

    /// <summary>From where to where each view goes, for the animation.</summary>
    void ListMoves(
        List<ViewContainerReorderElement> moved,
        List<ViewContainerCreatedElement> removed,
        List<int> reorderList,
        Rect[] oldPlaces,
        Vector2 by
    )
    {
        foreach (var (from, element) in removed)
            moved.Add(new(ReorderType.Removed, element, from, -1, Seen(oldPlaces[from]), default));
        foreach (var (position, element) in created)
        {
            var from = reorderList[position];
            var isNew = from >= oldPlaces.Length;
            moved.Add(
                new(
                    isNew ? ReorderType.Added : TypeOfMove(from),
                    element,
                    from,
                    position,
                    isNew ? default : Seen(oldPlaces[from]),
                    layout.Elements[position]
                )
            );
        }

        Rect Seen(Rect old) => RecycleViewLayoutGenerator.Moved(old, by);
    }

    /// <summary>The first element that can be seen and is still there keeps its place, unless the list stands at its beginning.</summary>
    (int Position, Rect Before) FindHeld(int count, Rect window)
    {
        // One that does not scroll stands where it was put.
        if (this.Above<ScrollArea>()?.Content == Node && (HoldsAtStart || window.Y > 0.5f || window.X > 0.5f))
            foreach (var each in created)
                if (each.Position < reversed.Count && reversed[each.Position] < count)
                {
                    var box = layout.Elements[each.Position];
                    if (Meets(box, window))
                        return (reversed[each.Position], box);
                }
        return (-1, default);
    }

    bool IsAtEnd(Rect window) =>
        window.YMax >= Node.Size.Y - AtEnd && window.XMax >= Node.Size.X - AtEnd || ElementsCount == 0;

    void GoToEnd()
    {
        if (this.Above<ScrollArea>() is { } scroll)
            scroll.Normalized = new(scroll.Horizontal && !Node.IsMirrored ? 1 : 0, 0);
    }

    protected override void LetGo(Node element) => Cache.Push(element);

    protected override void SetManualPositioningMode(bool enabled)
    {
        if (enabled)
            return;
        elementsForced.Clear();
        PlaceAll();
        isStale = true;
    }

    void PlaceAll()
    {
        foreach (var (position, element) in created)
            Emplace(element, layout.Elements[position]);
    }

    protected override void AfterFrames()
    {
        base.AfterFrames();
        Measure();
        if (Adapter is null || ElementsCount == 0 || IsBehind)
            return;
        // A list that grew because of its own elements is no reason to place them anew.
        if (!IsAnimating && Vector2.DistanceSquared(RoomGiven(), generatedFor) > 0.01f)
        {
            IsFilling = true;
            CreateLayout();
            PlaceAll();
            IsFilling = false;
        }
        ManageVisibleElements();
    }

    /// <summary>What the layout depends on, without what it decides itself.</summary>
    Vector2 RoomGiven()
    {
        var window = layout.FitsWindow && this.Above<ScrollArea>() is { } scroll ? scroll.Viewport.Size : default;
        return new(layout.OverrideWidth ? window.X : Node.Size.X, layout.OverrideHeight ? window.Y : Node.Size.Y);
    }

    void CreateLayout()
    {
        layout.Clear();
        this.Get<RecycleViewLayoutGenerator>()?.Generate(Node.Size, Cache, layout);
        if (layout.OverrideWidth)
            SetupWidth(layout.Width);
        if (layout.OverrideHeight)
            SetupHeight(layout.Height);
        generatedFor = RoomGiven();
        isStale = true;
    }

    void ManageVisibleElements()
    {
        var window = Window();
        if (window == lastWindow && !isStale || IsBehind)
            return;
        lastWindow = window;
        isStale = false;
        FindWanted(window);

        var wasFilling = IsFilling;
        IsFilling = true;
        for (var i = created.Count - 1; i >= 0; i--)
            if (wanted.BinarySearch(created[i].Position) < 0)
            {
                Cache.Push(created[i].Element);
                created.RemoveAt(i);
            }
        // What an element shows may change the list.
        for (var i = 0; i < wanted.Count && !IsBehind; i++)
        {
            var position = wanted[i];
            if (i < created.Count && created[i].Position == position)
                continue;
            var element = Cache.Pop(position);
            Emplace(element, layout.Elements[position]);
            created.Insert(i, new(position, element));
        }
        if (siblingIndexControl is { } control)
        {
            control.PreUpdate();
            foreach (var (position, element) in created)
                control.UpdateElement(position, element, SiblingOffset);
            control.PostUpdate();
        }
        else
            for (var i = 0; i < created.Count; i++)
                created[i].Element.SiblingIndex = i + SiblingOffset;
        IsFilling = wasFilling;
    }

    /// <summary>The positions that need a view, in order.</summary>
    void FindWanted(Rect window)
    {
        wanted.Clear();
        var elements = layout.Elements;
        for (var i = 0; i < elements.Count; i++)
            if (Meets(elements[i], window))
            {
                // Some of those before it may be there already, in parts.
                var near = Math.Max(0, i - ElementVisibilityDistance);
                while (wanted.Count > 0 && wanted[^1] >= near)
                    wanted.RemoveAt(wanted.Count - 1);
                for (; near <= Math.Min(i + ElementVisibilityDistance, elements.Count - 1); near++)
                    wanted.Add(near);
            }
            else if (
                (CreateAllElements || elementsForced.Count > 0 && elementsForced.Contains(i))
                && (wanted.Count == 0 || wanted[^1] < i)
            )
                wanted.Add(i);
    }

    /// <summary>Moves the list so that an element stays where it was seen.</summary>
    void Hold(int position, Rect before, Rect windowBefore)
    {
        var box = layout.Elements[position];
        var window = Window();
        var by = new Vector2(
            box.X - window.X - (before.X - windowBefore.X),
            box.Y - window.Y - (before.Y - windowBefore.Y)
        );
        // In a grid it may have come into another column.
        var scroll = this.Above<ScrollArea>()!;
        Node.AnchoredPosition += new Vector2(scroll.Horizontal ? -by.X : 0, scroll.Vertical ? by.Y : 0);
    }
}
