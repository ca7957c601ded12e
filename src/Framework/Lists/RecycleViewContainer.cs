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
    readonly RecycleViewLayoutGeneratorData layout = new();
    readonly List<ViewContainerCreatedElement> created = [];
    readonly List<ViewContainerCreatedElement> createdElements = [];
    readonly List<int> wanted = [];
    readonly List<int> reversed = [];
    readonly SortedSet<int> elementsForced = [];
    ISiblingIndexControl? siblingIndexControl;
    Vector2 generatedFor;
    Rect lastWindow;
    bool isStale;

    /// <summary>So many elements beyond the visible ones have a view too.</summary>
    public int ElementVisibilityDistance { get; set; }

    /// <summary>What lies below the elements on the same node.</summary>
    public int SiblingOffset { get; set; }
    public bool CreateAllElements { get; set; }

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

    public override Rect GetRectForElement(int position) => layout.Elements[position];

    public override void ForceElementCreated(int position, bool force)
    {
        if (force ? elementsForced.Add(position) : elementsForced.Remove(position))
            ForceManualVisibleElementsCheck();
    }

    /// <summary>Instead of the usual order, in which each element lies above the one before.</summary>
    public void SetSiblingIndexControl(ISiblingIndexControl? control)
    {
        siblingIndexControl = control;
        isStale = true;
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
        // The view let go last is used first: each place gets the same one again.
        for (var i = created.Count - 1; i >= 0; i--)
            Cache.Push(created[i].Element);
        created.Clear();
        elementsForced.Clear();
        layout.Clear();
    }

    protected override void OnAdapterChanged()
    {
        CreateLayout();
        ManageVisibleElements();
    }

    protected override void OnReordered(List<int> reorderList, List<ViewContainerReorderElement>? moved)
    {
        var window = Window();
        ListReorderHelper.ReverseReorderList(reorderList, reversed);
        // The first element that can be seen stays where it is, unless the list stands at its beginning.
        int held = -1;
        Rect heldAt = default;
        if (window.Y > 0.5f || window.X > 0.5f)
            foreach (var each in created)
                if (each.Position < reversed.Count && reversed[each.Position] < reorderList.Count)
                {
                    var box = layout.Elements[each.Position];
                    if (!Meets(box, window))
                        continue;
                    (held, heldAt) = (reversed[each.Position], box);
                    break;
                }
        var oldPlaces = moved is null ? null : layout.Elements.ToArray();

        Cache.Clear();
        CreateLayout();
        elementsForced.Clear();
        for (var i = created.Count - 1; i >= 0; i--)
        {
            var (position, element) = created[i];
            var now = position < reversed.Count ? reversed[position] : int.MaxValue;
            var isRemoved = now >= reorderList.Count;
            moved?.Add(
                new(
                    isRemoved ? ViewContainerReorderType.Removed : TypeOfMove(position),
                    element,
                    position,
                    isRemoved ? -1 : now,
                    oldPlaces![position],
                    isRemoved ? default : layout.Elements[now]
                )
            );
            if (isRemoved)
            {
                created.RemoveAt(i);
                if (moved is null)
                    Cache.Push(element);
                continue;
            }
            Cache.Move(element, now);
            Emplace(element, layout.Elements[now]);
            created[i] = new(now, element);
        }
        created.Sort(static (a, b) => a.Position.CompareTo(b.Position));
        if (held >= 0)
            Hold(held, heldAt, window);
        isStale = true;
        ManageVisibleElements();
        if (moved is null)
            return;
        foreach (var (position, element) in created)
            if (reorderList[position] >= oldPlaces!.Length)
                moved.Add(
                    new(
                        ViewContainerReorderType.Added,
                        element,
                        reorderList[position],
                        position,
                        default,
                        layout.Elements[position]
                    )
                );
    }

    protected override void LetGo(Node element) => Cache.Push(element);

    protected override void AfterFrames()
    {
        base.AfterFrames();
        if (Adapter is null || ElementsCount == 0)
            return;
        // A list that grew because of its own elements is no reason to place them anew.
        if (Vector2.DistanceSquared(Across(Node.Size), generatedFor) > 0.01f)
        {
            IsFilling = true;
            CreateLayout();
            foreach (var (position, element) in created)
                Emplace(element, layout.Elements[position]);
            IsFilling = false;
        }
        ManageVisibleElements();
    }

    Vector2 Across(Vector2 size) => new(layout.OverrideWidth ? 0 : size.X, layout.OverrideHeight ? 0 : size.Y);

    void CreateLayout()
    {
        layout.Clear();
        this.Get<RecycleViewLayoutGenerator>()?.Generate(Node.Size, Cache, layout);
        if (layout.OverrideWidth)
            SetupWidth(layout.Width);
        if (layout.OverrideHeight)
            SetupHeight(layout.Height);
        generatedFor = Across(Node.Size);
        isStale = true;
    }

    /// <summary>What is seen of the list, in the space of its layout.</summary>
    Rect Window()
    {
        if (Viewport is not { } viewport)
            return default;
        var seen = viewport.RectIn(this);
        var own = Node.Rect;
        return new(seen.X - own.X, own.YMax - seen.YMax, seen.Width, seen.Height);
    }

    // What only touches the edge counts as seen.
    static bool Meets(Rect box, Rect window) =>
        box.YMax >= window.Y && box.Y <= window.YMax && box.XMax >= window.X && box.X <= window.XMax;

    void ManageVisibleElements()
    {
        var window = Window();
        if (window == lastWindow && !isStale)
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
        for (var i = 0; i < wanted.Count; i++)
        {
            var position = wanted[i];
            if (i < created.Count && created[i].Position == position)
                continue;
            var element = Cache.Pop(position);
            Emplace(element, layout.Elements[position]);
            created.Insert(i, new(position, element));
        }
        for (var i = 0; i < created.Count; i++)
            created[i].Element.SiblingIndex = i + SiblingOffset;
        if (siblingIndexControl is { } control)
        {
            control.PreUpdate();
            foreach (var (position, element) in created)
                control.UpdateElement(position, element, SiblingOffset);
            control.PostUpdate();
        }
        IsFilling = wasFilling;
    }

    /// <summary>The positions that need a view, in order.</summary>
    void FindWanted(Rect window)
    {
        wanted.Clear();
        var elements = layout.Elements;
        var next = 0;
        for (var i = 0; i < elements.Count; i++)
        {
            if (CreateAllElements || elementsForced.Count > 0 && elementsForced.Contains(i))
            {
                if (i >= next)
                    wanted.Add(i);
                next = Math.Max(next, i + 1);
            }
            if (!Meets(elements[i], window))
                continue;
            for (
                var near = Math.Max(next, i - ElementVisibilityDistance);
                near <= Math.Min(i + ElementVisibilityDistance, elements.Count - 1);
                near++
            )
                wanted.Add(near);
            next = Math.Max(next, Math.Min(i + ElementVisibilityDistance, elements.Count - 1) + 1);
        }
    }

    static void Emplace(Node element, Rect box)
    {
        var size = element.Size;
        element.AnchorMin = element.AnchorMax = new(0, 1);
        element.SizeDelta = size;
        var pivot = element.Pivot;
        element.AnchoredPosition = new(box.X + box.Width * pivot.X, -(box.Y + box.Height * (1 - pivot.Y)));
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
        Node.AnchoredPosition += new Vector2(-by.X, by.Y);
    }
}
