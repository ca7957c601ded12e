using System.Numerics;
using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Lists;

/// <summary>A model that wants to know whether it is the chosen one of a list.</summary>
public interface IVirtualElementDataSelectable
{
    void Select();
    void Deselect();
}

/// <summary>One chosen entry of a list: by a tap, by code, or where the list comes to rest. <c>list.Selection&lt;BossModel&gt;()</c></summary>
/// <remarks>
/// Entries that show no T are never chosen, nor are those with the value <see cref="IGNORE_TAG"/>. The choice outlives a
/// new adapter, until the next one or <see cref="ResetSelection"/>.
/// </remarks>
public sealed class VirtualElementScrollSelection<T> : ViewContainerExtension
    where T : notnull
{
    /// <summary>An entry with this value can't be chosen.</summary>
    public const string IGNORE_TAG = "selectionIgnore";

    Adapter? filled;
    Action<INode>? tapped;
    T? nearest;
    bool hasSelection;

    /// <summary>The chosen model, by whomever it was chosen.</summary>
    public OrderedDelegate<T> selectionChanged { get; } = new();

    /// <summary>Another entry stands in the middle, while the list still moves.</summary>
    public OrderedDelegate<T> nearestElementChanged { get; } = new();

    /// <summary>An entry that can be seen is the chosen one now, or has come into sight as such; so for the other.</summary>
    public OrderedDelegate<T, Node> OnElementSelected { get; } = new();
    public OrderedDelegate<T, Node> OnElementDeselected { get; } = new();

    /// <summary>A new list begins with its first entry chosen.</summary>
    public bool SetInitialSelection { get; set; } = true;

    /// <summary>The entry at which the list comes to rest is chosen; for lists that rest at entries only.</summary>
    public bool ShouldSelectNearest { get; set; } = true;

    public T? SelectedModel { get; private set; }

    ViewContainerAnchor Anchor =>
        field.Live
        ?? (field = Node.Get<ViewContainerAnchor>() ?? Node.Add(new ViewContainerAnchor { Container = Container }));

    /// <summary>Nothing happens when the list does not have it, or it is chosen already.</summary>
    public void SetSelection(T data, bool animate = true, bool shouldNotify = true)
    {
        if (PositionOf(data) is var position and >= 0 && TryChangeSelection(data, shouldNotify))
            MoveTo(position, animate);
    }

    public void SetSelectionSilent(T data, bool animate = true) => SetSelection(data, animate, shouldNotify: false);

    public void SetSelection(Predicate<T> predicate, bool animate = true)
    {
        for (var i = 0; i < Count; i++)
            if (ModelAt(i, out var data) && predicate(data))
            {
                SetSelection(data, animate);
                return;
            }
    }

    public void SelectFirst(bool animate = false) => SetSelection(static _ => true, animate);

    /// <summary>Chooses it, and scrolls so that this point of it stands in the middle: parts of its size from there.</summary>
    public void SelectElementRelativePosition(T data, Vector2 position, bool animate, bool shouldNotify = true)
    {
        if (PositionOf(data) is not (var at and >= 0))
            return;
        TryChangeSelection(data, shouldNotify);
        if (at >= Container!.ElementsCount)
        {
            MoveTo(at, animate);
            return;
        }
        var place = Anchor.GetPositionForElement(at, position);
        if (animate)
            Anchor.Controller?.Move(place);
        else
            Anchor.Controller?.MoveImmediately(place);
    }

    /// <summary>As a tap on this element does; for buttons within it.</summary>
    public void NotifyClicked(INode element)
    {
        var at = Container!.CreatedElements.FindIndex(each => each.Element == element.Node);
        if (at >= 0 && ModelAt(Container.CreatedElements[at].Position, out var data))
            SetSelection(data);
    }

    public void MoveToTop() => Anchor.Controller?.MoveImmediately(Container!.Beginning);

    /// <summary>Nothing is chosen any more; nobody is told.</summary>
    public void ResetSelection()
    {
        hasSelection = false;
        SelectedModel = default;
        ShowSelection();
    }

    /// <summary>The view that shows the model now.</summary>
    public TView? GetCreatedElement<TView>(T data)
        where TView : class
    {
        foreach (var (position, view) in Container!.CreatedElements)
            if (ModelAt(position, out var shown) && IsSame(shown, data))
                return view.Get<TView>();
        return null;
    }

    public override void OnAttach(ViewContainer container)
    {
        base.OnAttach(container);
        if (Anchor.Controller is { } controller)
            controller.OnAnchorStarted += OnAnchorStarted;
    }

    public override void OnDetach(ViewContainer container)
    {
        base.OnDetach(container);
        if (container.Above<ScrollRectController>() is { } controller)
            controller.OnAnchorStarted -= OnAnchorStarted;
    }

    public override void OnAdapterApplied(Adapter? adapter)
    {
        var isNew = !ReferenceEquals(filled, adapter);
        filled = adapter;
        if (isNew && SetInitialSelection && !(hasSelection && PositionOf(SelectedModel!) >= 0))
            SelectFirst();
    }

    public override void OnElementEnabled(int position, Node element)
    {
        if (!ModelAt(position, out var data))
            return;
        (element.Get<ElementTap>() ?? element.Add(new ElementTap())).Tapped = tapped ??= NotifyClicked;
        var isSelected = IsSelected(data);
        Highlight(element, isSelected);
        (isSelected ? OnElementSelected : OnElementDeselected).Invoke(data, element);
    }

    public override void OnElementDisabled(int position, Node element) => element.Get<ElementTap>()?.Tapped = null;

    protected override void AfterFrames()
    {
        if (nearestElementChanged.IsEmpty || Container is not { ElementsCount: > 0 })
            return;
        if (ModelAt(Anchor.GetNearestElement(), out var data) && !(nearest is not null && IsSame(nearest, data)))
        {
            nearest = data;
            nearestElementChanged.Invoke(data);
        }
    }

    int Count => Container?.newestAdapter?.Count ?? 0;

    void MoveTo(int position, bool animate)
    {
        if (animate)
            Anchor.MoveToElement(position);
        else
            Anchor.MoveToElementImmediately(position);
    }

    void OnAnchorStarted(Vector2 target)
    {
        if (!ShouldSelectNearest || !Anchor.ConstrainAnchoring || Container is not { ElementsCount: > 0 })
            return;
        var position = Anchor.GetNearestElement(target);
        // At the ends of a list several entries are in place at once: the chosen one stays it.
        if (
            hasSelection
            && PositionOf(SelectedModel!) is var chosen and >= 0
            && chosen < Container.ElementsCount
            && Anchor.GetPositionForElement(chosen) == Anchor.GetPositionForElement(position)
        )
            return;
        if (ModelAt(position, out var data))
            TryChangeSelection(data, shouldNotify: true);
    }

    bool TryChangeSelection(T data, bool shouldNotify)
    {
        if (IsSelected(data))
            return false;
        var before = SelectedModel;
        var had = hasSelection;
        (SelectedModel, hasSelection) = (data, true);
        ShowSelection();
        if (had)
        {
            (before as IVirtualElementDataSelectable)?.Deselect();
            Tell(OnElementDeselected, before!);
        }
        (data as IVirtualElementDataSelectable)?.Select();
        if (!shouldNotify)
            return true;
        selectionChanged.Invoke(data);
        Tell(OnElementSelected, data);
        return true;
    }

    /// <summary>If the entry can be seen.</summary>
    void Tell(OrderedDelegate<T, Node> change, T data)
    {
        // Who hears of it may change the list.
        foreach (var (position, element) in Container!.CreatedElements.ToArray())
            if (ModelAt(position, out var shown) && IsSame(shown, data))
                change.Invoke(data, element);
    }

    void ShowSelection()
    {
        foreach (var (position, element) in Container!.CreatedElements)
            if (ModelAt(position, out var data))
                Highlight(element, IsSelected(data));
    }

    static void Highlight(Node element, bool isSelected) =>
        element.Below<VirtualElementScrollSelectionHighlighter>(inactive: true)?.Show(isSelected);

    int PositionOf(T data)
    {
        for (var i = 0; i < Count; i++)
            if (ModelAt(i, out var shown) && IsSame(shown, data))
                return i;
        return -1;
    }

    bool ModelAt(int position, out T data)
    {
        if (
            position < Count
            && Container!.newestAdapter is { } adapter
            && adapter.GetModel(position) is T model
            && !adapter.HasElementValue(position, IGNORE_TAG)
        )
        {
            data = model;
            return true;
        }
        data = default!;
        return false;
    }

    bool IsSelected(T data) => hasSelection && IsSame(SelectedModel!, data);

    static bool IsSame(T a, T b) => EqualityComparer<T>.Default.Equals(a, b);

    /// <summary>By pointer, or by keys.</summary>
    sealed class ElementTap : Component, IPointerClick, ISubmit
    {
        public Action<INode>? Tapped
        {
            get;
            set
            {
                field = value;
                On = value is not null;
            }
        }

        void IPointerClick.PointerClick(PointerEvent e) => Tapped?.Invoke(this);

        void ISubmit.Submit(PointerEvent e) => Tapped?.Invoke(this);
    }
}

/// <summary>In an entry: shows whether it is the chosen one.</summary>
public sealed class VirtualElementScrollSelectionHighlighter(Action<bool> show) : Component
{
    internal void Show(bool isSelected) => show(isSelected);
}
