using System.Numerics;
using Tarnhook.Engine;
using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Lists;

/// <summary>One view of a list, and the position it shows.</summary>
public readonly record struct ViewContainerCreatedElement(int Position, Node Element);

/// <summary>Shows the elements of an adapter. This part knows when what is shown changes; where elements stand is up to the others.</summary>
/// <remarks>While an animation runs, the list takes no input, and a newer adapter waits for its end.</remarks>
[Order(1000)]
public abstract class ViewContainer : Component, ISetupable<Adapter?>, ILayoutSize, IRecycleViewLayoutGeneratorListener
{
    readonly List<IViewContainerExtension> extensions = [];
    readonly List<int> newOrderToAnimate = [];
    readonly List<int> tmpNewOrder = [];
    Adapter? adapterToApply;
    bool hasAdapterToApply;
    bool hasNewOrder;
    bool needRebuild;
    bool needAdapterChangedAfterEnable;
    bool suppressNextAnimation;
    CancellationTokenSource? animation;
    Vector2 wish;

    public Adapter? Adapter { get; private set; }

    /// <summary>What the list shows, or will show after the present animation.</summary>
    public Adapter? newestAdapter => hasAdapterToApply ? adapterToApply : Adapter;
    public ViewContainerAnimationLibrary Animations { get; init; } = new();

    /// <summary>Where its views come from; without one the list makes and keeps its own.</summary>
    public Pool? Pool
    {
        get => Cache.Pool;
        init => Cache.Pool = value;
    }

    /// <summary>Through which the list is seen; without it the node above.</summary>
    public Node? ParentRectOverride { get; set; }
    public abstract int ElementsCount { get; }

    /// <summary>After how many units the list begins again on each axis; 0 where it ends.</summary>
    internal virtual Vector2 Period => default;

    /// <summary>The views that exist now, by position.</summary>
    public abstract List<ViewContainerCreatedElement> CreatedElements { get; }

    Vector2 ILayoutSize.Min => wish;
    Vector2 ILayoutSize.Preferred => wish;
    Vector2 ILayoutSize.Flexible => wish;
    int ILayoutSize.Priority => 0;

    protected ViewContainerCache Cache => field ??= new(this);
    protected Node? Viewport => ParentRectOverride.Live ?? Node.Parent;

    /// <summary>The container is busy with elements: what they change about the list waits for the next frame.</summary>
    protected bool IsFilling { get; set; }

    /// <summary>The adapter has moved on, and the places here are still those from before.</summary>
    protected bool IsBehind => hasNewOrder || hasAdapterToApply && ReferenceEquals(adapterToApply, Adapter);

    /// <summary>Elements may have any size now.</summary>
    protected bool IsAnimating => animation is not null;

    /// <summary>Shows another adapter; null shows nothing.</summary>
    public void Setup(Adapter? adapter)
    {
        if (newestAdapter is { } old)
            old.reordered -= OnOrderedChanged;
        adapterToApply = adapter;
        hasAdapterToApply = true;
        if (adapter is not null)
            adapter.reordered += OnOrderedChanged;
        if (animation is not null || IsFilling)
            return;
        if (!suppressNextAnimation && this.Running && Adapter is { Count: > 0 } && Animations.Hide is { } hide)
            MainThread.Forget(
                Animate(ct => hide.Play(this, Adapter, ViewContainerAnimationMode.Hide, ct), ApplyAdapter)
            );
        else
            ApplyAdapter();
    }

    /// <summary>Done when all that the list was given is there, and what it showed before is gone.</summary>
    public Task Settled() => Frames.Until(() => IsDestroyed || !IsAnimating && !HasNews);

    /// <summary>It has been given something that it does not show yet.</summary>
    internal bool HasNews => hasAdapterToApply || hasNewOrder;

    /// <summary>Fills the list anew in the next frame, however often it is asked for.</summary>
    public void MarkForRebuild() => needRebuild = true;

    public void Rebuild()
    {
        needRebuild = false;
        if (newestAdapter is { } adapter)
            Setup(adapter);
    }

    /// <summary>Back to the first element.</summary>
    public void GoToInitialPosition()
    {
        if (this.Above<ScrollArea>() is { } scroll)
            scroll.Normalized = Beginning;
    }

    /// <summary>Where its first element is seen: 0 to 1 on each axis, from the lower left.</summary>
    internal Vector2 Beginning => new(Node.IsMirrored && this.Above<ScrollArea>() is { Horizontal: true } ? 1 : 0, 1);

    /// <summary>Sets up the element anew that can be seen there, after its model has changed without telling.</summary>
    public void Refresh(int position)
    {
        if (TryGetCreateElement(position, out var shown))
            Cache.Move(shown.Element, position);
    }

    /// <summary>So many parts of an element, counted from below, lie higher than what can be seen.</summary>
    public bool IsElementAbove(int position, float fraction = 0) =>
        GetRectForElement(position) is var box && box.YMax - fraction * box.Height < Window().Y;

    public bool IsElementBelow(int position, float fraction = 1) =>
        GetRectForElement(position) is var box && box.YMax - fraction * box.Height > Window().YMax;

    /// <summary>Makes the views for one windowful now, so that the list opens without a hitch.</summary>
    public void PrewarmByType(Adapter adapter, Vector2 elementSize)
    {
        var room = Viewport?.Size ?? default;
        var most = (int)((room.X / elementSize.X + 1) * (room.Y / elementSize.Y + 1)) + 1;
        for (var position = 0; position < Math.Min(most, adapter.Count); position++)
            Cache.Alloc(adapter.GetPrefabForType(adapter.GetType(position)));
    }

    /// <summary>The next change of the adapter is seen at once.</summary>
    public void SuppressNextAnimation() => suppressNextAnimation = true;

    /// <summary>x from the left edge of the list, y down from its upper one.</summary>
    public abstract Rect GetRectForElement(int position);

    public bool TryGetCreateElement(int position, out ViewContainerCreatedElement element)
    {
        foreach (var each in CreatedElements)
            if (each.Position == position)
            {
                element = each;
                return true;
            }
        element = new(-1, null!);
        return false;
    }

    /// <summary>Brings all places up to date at once.</summary>
    public virtual void FlushChanges() { }

    /// <summary>Instead of the usual order, in which each element lies above the one before.</summary>
    public virtual void SetSiblingIndexControl(ISiblingIndexControl? control) { }

    /// <summary>Keeps the view of a position, seen or not.</summary>
    public virtual void ForceElementCreated(int position, bool force) { }

    public void AddExtension(IViewContainerExtension extension)
    {
        if (extensions.Contains(extension))
            return;
        extensions.Add(extension);
        extension.OnAttach(this);
        Cache.AddExtension(extension);
    }

    public void RemoveExtension(IViewContainerExtension extension)
    {
        if (!extensions.Remove(extension))
            return;
        Cache.RemoveExtension(extension);
        extension.OnDetach(this);
    }

    void IRecycleViewLayoutGeneratorListener.OnLayoutGeneratorChanged() => MarkForRebuild();

    /// <summary>Give all views back.</summary>
    protected abstract void BeforeAdapterChanged();

    /// <summary>Show the elements of the adapter.</summary>
    protected abstract void OnAdapterChanged();

    /// <summary>The adapter has changed; what was there before keeps its view. Null when nobody wants to know what has moved.</summary>
    protected abstract void OnReordered(List<int> reorderList, List<ViewContainerReorderElement>? moved);

    /// <summary>How an element moves that is still there.</summary>
    protected ReorderType TypeOfMove(int oldPosition) =>
        Adapter!.HasElementValue(oldPosition, DynamicLayoutReorderAnimation.MANUAL_ORDER_TAG)
            ? ReorderType.Manual
            : ReorderType.Normal;

    /// <summary>After an animation that had removed elements in it.</summary>
    protected abstract void LetGo(Node element);

    /// <summary>While an animation moves the elements, the list places none.</summary>
    protected virtual void SetManualPositioningMode(bool enabled) { }

    /// <summary>What is seen of the list: x from its left edge, y down from its upper one.</summary>
    protected Rect Window()
    {
        if (Viewport is not { } viewport)
            return default;
        var seen = viewport.RectIn(this);
        var own = Node.Rect;
        return new(seen.X - own.X, own.YMax - seen.YMax, seen.Width, seen.Height);
    }

    // What only touches the edge counts as seen.
    protected static bool Meets(Rect box, Rect window) =>
        box.YMax >= window.Y && box.Y <= window.YMax && box.XMax >= window.X && box.X <= window.XMax;

    protected static void Emplace(Node element, Rect box)
    {
        var size = element.Size;
        element.AnchorMin = element.AnchorMax = new(0, 1);
        element.SizeDelta = size;
        element.AnchoredPosition = DynamicLayoutReorderAnimation.GetAnchoredPosition(box, element);
    }

    protected void SetupWidth(float width) => Ask(0, width);

    protected void SetupHeight(float height) => Ask(1, height);

    protected override void WhenEnabled()
    {
        if (needAdapterChangedAfterEnable && Adapter is not null)
            Fill();
        needAdapterChangedAfterEnable = false;
    }

    protected override void WhenDestroyed()
    {
        animation?.Cancel();
        if (newestAdapter is { } adapter)
            adapter.reordered -= OnOrderedChanged;
        if (Adapter is not null)
            BeforeAdapterChanged();
        Cache.GiveBack();
        Adapter = null;
    }

    protected override void AfterFrames()
    {
        if (needRebuild)
            Rebuild();
        if (animation is null)
            Next();
        if (Adapter is not null)
            Cache.Update();
    }

    void Ask(int axis, float size)
    {
        if (wish[axis] != size)
        {
            wish = axis == 0 ? wish with { X = size } : wish with { Y = size };
            Layouts.Mark(this);
        }
        // A group around the list gives it its size; alone it takes what it needs.
        if (Node.Parent?.Get<LayoutGroup>() is null)
            Node.SetSize(axis == 0 ? size : null, axis == 1 ? size : null);
    }

    void ApplyAdapter()
    {
        if (!hasAdapterToApply)
            return;
        if (Adapter is not null)
        {
            BeforeAdapterChanged();
            Cache.Clear();
        }
        Adapter = adapterToApply;
        adapterToApply = null;
        hasAdapterToApply = hasNewOrder = false;
        needAdapterChangedAfterEnable = false;
        if (Adapter is not null)
        {
            Cache.Setup(Adapter);
            if (this.Running)
                Fill();
            else
                needAdapterChangedAfterEnable = true;
        }
        Cache.GiveBack();
        Cache.NotifyAdapterApplied(Adapter);
        if (Adapter is { } shown && !suppressNextAnimation && this.Running && Animations.Show is { } show)
            MainThread.Forget(Animate(ct => show.Play(this, shown, ViewContainerAnimationMode.Show, ct), null));
        suppressNextAnimation = false;
    }

    void Fill()
    {
        IsFilling = true;
        Faults.Run(this, static c => c.OnAdapterChanged());
        IsFilling = false;
    }

    void OnOrderedChanged(List<int> newOrder)
    {
        // It will be shown as it is then.
        if (hasAdapterToApply)
            return;
        if (hasNewOrder)
        {
            ListReorderHelper.CombineReorderLists(newOrderToAnimate, newOrder, tmpNewOrder, ElementsCount);
            newOrderToAnimate.Clear();
            newOrderToAnimate.AddRange(tmpNewOrder);
        }
        else
        {
            newOrderToAnimate.Clear();
            newOrderToAnimate.AddRange(newOrder);
        }
        hasNewOrder = true;
        if (animation is null && !IsFilling)
            Next();
    }

    // What has waited for an animation, or for the elements to be filled.
    void Next()
    {
        if (hasAdapterToApply)
            Setup(adapterToApply);
        else if (hasNewOrder && Adapter is not null)
            ApplyNewOrder();
    }

    void ApplyNewOrder()
    {
        hasNewOrder = false;
        if (!this.Running)
        {
            // Nobody sees it: the views are made when the list is enabled.
            if (!needAdapterChangedAfterEnable)
                BeforeAdapterChanged();
            Cache.Clear();
            needAdapterChangedAfterEnable = true;
            return;
        }
        var reorder = Animations.Reorder;
        var moved = reorder is null ? null : new List<ViewContainerReorderElement>();
        IsFilling = true;
        Faults.Run(this, moved, static (c, m) => c.OnReordered(c.newOrderToAnimate, m));
        IsFilling = false;
        if (moved is null)
            return;
        SetManualPositioningMode(true);
        MainThread.Forget(
            Animate(
                ct => reorder!.Play(this, new(moved), ct),
                () =>
                {
                    foreach (var each in moved)
                        if (each.Type == ReorderType.Removed)
                            LetGo(each.Element);
                    SetManualPositioningMode(false);
                }
            )
        );
    }

    /// <summary>However it ends, the list takes input again and goes on with what has come meanwhile.</summary>
    async Task Animate(Func<CancellationToken, Task> play, Action? then)
    {
        using var mine = new CancellationTokenSource();
        animation = mine;
        var group = this.Get<CanvasGroup>() ?? Node.Add(new CanvasGroup());
        group.BlocksPointer = false;
        try
        {
            await play(mine.Token);
        }
        catch (OperationCanceledException) { }
        catch (Exception e)
        {
            Faults.Report(e, this);
        }
        if (IsDestroyed)
            return;
        animation = null;
        group.BlocksPointer = true;
        then?.Invoke();
        if (animation is null)
            Next();
    }
}
