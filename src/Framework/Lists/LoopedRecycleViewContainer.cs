/*
 * Lays the elements out once and shows that layout again and again along the looped axes, with
 * views only for what the window meets. The layout comes from the generator on the same node when
 * the adapter is set or the list is reordered, and its size is the Period at which it repeats.
 * ManageVisibleElements then compares the window with the views in created, returns those no
 * longer needed to Cache and takes new ones from it. AfterFrames calls it again whenever there is
 * an adapter, so scrolling needs no other signal.
 */
using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>A list without ends: behind its last element the first one comes again. The scroll area around it is one without edges.</summary>
public class LoopedRecycleViewContainer : ViewContainer
{
    const float SmallestFrame = 0.01f;

    readonly RecycleViewLayoutGeneratorData layout = new();
    /// <summary>
    /// One view for each pair of repetition and position, so the same position can be a key several
    /// times.
    /// </summary>
    readonly Dictionary<FullPosition, Node> created = [];
    readonly List<ViewContainerCreatedElement> createdElements = [];
    readonly List<FullPosition> toDelete = [];
    readonly HashSet<int> elementsForced = [];
    ISiblingIndexControl? siblingIndexControl;
    Vector2 generatedFor;
    Rect lastWindow;
    bool isStale;

    public bool LoopX { get; set; }
    public bool LoopY { get; set; }
    public bool CreateAllElements { get; set; }

    /// <summary>What lies below the elements on the same node.</summary>
    public int SiblingOffset { get; set; }
    public override int ElementsCount => layout.Elements.Count;

    /// <summary>An element stands here once for each of its repetitions that can be seen.</summary>
    public override List<ViewContainerCreatedElement> CreatedElements
    {
        // The same list is refilled on each read, so a caller that keeps it sees it change.
        get
        {
            createdElements.Clear();
            foreach (var (at, element) in created)
                createdElements.Add(new(at.Position, element));
            return createdElements;
        }
    }

    /// <summary>
    /// Zero on an axis that does not loop or has next to no length; Frames then answers with
    /// repetition 0 alone and does not divide by it.
    /// </summary>
    internal override Vector2 Period =>
        new(
            LoopX && layout.Width > SmallestFrame ? layout.Width : 0,
            LoopY && layout.Height > SmallestFrame ? layout.Height : 0
        );

    /// <summary>The view of an element in one repetition; (0, 0) is the list itself.</summary>
    public Node? GetCreatedElement(int x, int y, int position) => created.GetValueOrDefault(new(x, y, position));

    public override Rect GetRectForElement(int position) => layout.Elements[position];

    public override void ForceElementCreated(int position, bool force)
    {
        // Add and Remove tell whether the set has changed, so forcing an element twice causes no
        // new pass.
        if (force ? elementsForced.Add(position) : elementsForced.Remove(position))
            isStale = true;
        FlushChanges();
    }

    public override void SetSiblingIndexControl(ISiblingIndexControl? control)
    {
        siblingIndexControl = control;
        isStale = true;
    }

    public override void FlushChanges()
    {
        if (this.Running && !IsFilling)
            ManageVisibleElements();
    }

    protected override void BeforeAdapterChanged()
    {
        foreach (var element in created.Values)
            Cache.Push(element);
        created.Clear();
        elementsForced.Clear();
        layout.Clear();
    }

    protected override void OnAdapterChanged()
    {
        // The generator's size is applied to the node first, then the node's size is read back as
        // the period, which also covers an axis that the generator left open.
        this.Get<RecycleViewLayoutGenerator>()?.Generate(Node.Size, Cache, layout);
        if (layout.OverrideWidth)
            SetupWidth(layout.Width);
        if (layout.OverrideHeight)
            SetupHeight(layout.Height);
        (layout.Width, layout.Height) = (Node.Size.X, Node.Size.Y);
        generatedFor = Across();
        isStale = true;
        ManageVisibleElements();
    }

    protected override void OnReordered(List<int> reorderList, List<ViewContainerReorderElement>? moved)
    {
        // Everything is built anew and moved stays unfilled, so both arguments may be empty, as in
        // AfterFrames. The views must go back before Cache is cleared, and forced elements are
        // forgotten.
        BeforeAdapterChanged();
        Cache.Clear();
        OnAdapterChanged();
    }

    protected override void LetGo(Node element) => Cache.Push(element);

    protected override void AfterFrames()
    {
        base.AfterFrames();
        if (Adapter is null)
            return;
        // Only the axis that does not loop counts: for a row with LoopX that is the height, so its
        // own length never causes a new layout.
        if (!IsAnimating && !IsBehind && Across() != generatedFor)
        {
            IsFilling = true;
            OnReordered([], null);
            IsFilling = false;
        }
        ManageVisibleElements();
    }

    /// <summary>The room for its elements where it does not repeat them.</summary>
    Vector2 Across() => new(LoopX ? 0 : Node.Size.X, LoopY ? 0 : Node.Size.Y);

    void ManageVisibleElements()
    {
        var window = Window();
        if (ElementsCount == 0 || window == lastWindow && !isStale || IsBehind)
            return;
        lastWindow = window;
        // Reset before the views are filled, so that a change made during the filling marks the
        // list again for the next pass.
        isStale = false;
        var wasFilling = IsFilling;
        // Meanwhile FlushChanges returns at once, so a view being filled cannot start a second
        // pass inside this one. The old value comes back at the end because AfterFrames may have
        // set it already.
        IsFilling = true;
        foreach (var at in created.Keys)
            if (!IsVisible(at, window))
                toDelete.Add(at);
        foreach (var at in toDelete)
            if (created.Remove(at, out var element))
                Cache.Push(element);
        toDelete.Clear();
        var (firstX, lastX) = Frames(Period.X, window.X, window.XMax);
        var (firstY, lastY) = Frames(Period.Y, window.Y, window.YMax);
        for (var x = firstX; x <= lastX; x++)
        for (var y = firstY; y <= lastY; y++)
        for (var position = 0; position < ElementsCount; position++)
            Show(new(x, y, position), window);
        siblingIndexControl?.PreUpdate();
        foreach (var (at, element) in created)
            if (siblingIndexControl is { } control)
                control.UpdateElement(at.Position, element, SiblingOffset);
            else
                element.SiblingIndex = at.Position + SiblingOffset;
        siblingIndexControl?.PostUpdate();
        IsFilling = wasFilling;
    }

    void Show(FullPosition at, Rect window)
    {
        if (created.ContainsKey(at) || !IsVisible(at, window))
            return;
        var element = Cache.Pop(at.Position);
        Emplace(element, BoxOf(at));
        created.Add(at, element);
    }

    bool IsVisible(FullPosition at, Rect window)
    {
        // The range is tested first, so even a forced element loses its view once its repetition
        // is left behind.
        var (firstX, lastX) = Frames(Period.X, window.X, window.XMax);
        var (firstY, lastY) = Frames(Period.Y, window.Y, window.YMax);
        return at.X >= firstX
            && at.X <= lastX
            && at.Y >= firstY
            && at.Y <= lastY
            && (CreateAllElements || elementsForced.Contains(at.Position) || Meets(BoxOf(at), window));
    }

    /// <summary>
    /// With a period of 300 along X, an element at 40 stands at 640 in repetition 2.
    /// </summary>
    Rect BoxOf(FullPosition at) =>
        RecycleViewLayoutGenerator.Moved(layout.Elements[at.Position], new Vector2(at.X, at.Y) * Period);

    /// <summary>The repetitions that can be seen on an axis.</summary>
    static (int First, int Last) Frames(float period, float from, float to) =>
        period > 0 ? ((int)MathF.Floor(from / period), (int)MathF.Ceiling(to / period)) : (0, 0);

    readonly record struct FullPosition(int X, int Y, int Position);
}
