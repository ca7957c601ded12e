using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>A list as a carousel: it rests with one element in the middle, which lies above the others. <c>list.Snap()</c></summary>
public class ScrollSnap : ViewContainerExtension, ISiblingIndexControl
{
    /// <summary>It is in its place after a good quarter of a second.</summary>
    const float Haste = 100;

    readonly List<(Node Element, float Away)> order = [];
    ViewContainerAnchor anchor = null!;
    ScrollArea scroll = null!;
    Sequence? animation;

    /// <summary>Where the list is going to rest.</summary>
    public event Action<int>? TargetSet;

    /// <summary>The list rests at another element.</summary>
    public event Action<int>? CurrentChanged;

    /// <summary>Shows an element by its distance from the middle: 0 there, -1 and 1 at the edges of the window.</summary>
    public Action<Node, float>? Effect { get; set; }

    /// <summary>-1 while it moves.</summary>
    public int CurrentItem { get; private set; }
    public int TargetItem { get; private set; }

    bool IsHorizontal => scroll.Horizontal;

    /// <summary>Elements are larger the nearer they stand to the middle, and fade towards the edges.</summary>
    /// <param name="middle">The size there, 1 for that of the template.</param>
    /// <param name="tilt">Degrees by which an element leans at the edge.</param>
    public static Action<Node, float> Grow(float middle = 1, float edge = .8f, float alphaAtEdge = 1, float tilt = 0) =>
        (element, away) =>
        {
            var far = Math.Min(1, MathF.Abs(away));
            var size = float.Lerp(middle, edge, far);
            element.Scale = new(size, size, 1);
            if (tilt != 0)
                element.Euler = new(0, 0, -tilt * Math.Clamp(away, -1, 1));
            if (alphaAtEdge < 1)
                (element.Get<CanvasGroup>() ?? element.Add(new CanvasGroup())).Alpha = float.Lerp(1, alphaAtEdge, far);
        };

    public void SnapTo(int item) => anchor.MoveToElementImmediately(item);

    public void MoveTo(int item) => anchor.MoveToElement(item);

    /// <summary>The next one, or with -1 the one before; at the end of a list without repetition nothing.</summary>
    public void Step(int by)
    {
        var count = Container!.ElementsCount;
        if (count == 0)
            return;
        var next = TargetItem + by;
        MoveTo(Container is LoopedRecycleViewContainer ? (next % count + count) % count : next);
    }

    /// <summary>Goes to an element, in a list without ends after so many whole turns.</summary>
    public async Task AnimateTo(int item, int loopCount, float duration, Curve? curve = null)
    {
        animation?.Kill();
        SetTarget(item);
        var from = scroll.Normalized;
        var room = scroll.Room;
        var turns = Container!.Period * loopCount;
        var to =
            anchor.GetPositionForElement(item)
            + new Vector2(turns.X == 0 ? 0 : turns.X / room.X, turns.Y == 0 ? 0 : -turns.Y / room.Y);
        var controller = anchor.Controller!;
        // It would hold the list at every element on the way.
        controller.On = false;
        animation = Sequence.Run(
            this,
            Engine.Step.Value(0, 1, duration, t => scroll.Normalized = Vector2.Lerp(from, to, t), curve ?? Curve.Line)
        );
        var mine = animation;
        await Frames.Until(() => !mine.IsPlaying);
        if (IsDestroyed || animation != mine)
            return;
        controller.On = true;
        Arrive();
    }

    public override void OnAttach(ViewContainer container)
    {
        base.OnAttach(container);
        scroll = container.Above<ScrollArea>()!;
        anchor = Node.Get<ViewContainerAnchor>() ?? Node.Add(new ViewContainerAnchor { Container = container });
        anchor.ConstrainAnchoring = true;
        var controller = anchor.Controller!;
        controller.EnableDynamicConstraintOnManualScroll = true;
        controller.Speed = Haste;
        controller.OnAnchorStarted += OnStarted;
        controller.OnAnchorFinished += Arrive;
        container.SetSiblingIndexControl(this);
    }

    public override void OnDetach(ViewContainer container)
    {
        base.OnDetach(container);
        container.SetSiblingIndexControl(null);
        if (anchor.Controller is not { } controller)
            return;
        controller.OnAnchorStarted -= OnStarted;
        controller.OnAnchorFinished -= Arrive;
    }

    public override void OnAdapterApplied(Adapter? adapter)
    {
        if (adapter is { Count: > 0 })
            SnapTo(Math.Min(TargetItem, adapter.Count - 1));
    }

    public override void OnElementDisabled(int position, Node element)
    {
        Effect?.Invoke(element, 0);
        // It may be measured next: in the middle it was larger than its place.
        element.Scale = Vector3.One;
    }

    void OnStarted(Vector2 target) => SetTarget(anchor.GetNearestElement(target));

    void SetTarget(int item)
    {
        CurrentItem = -1;
        TargetItem = item;
        TargetSet?.Invoke(item);
    }

    void Arrive()
    {
        var item = anchor.GetNearestElement();
        if (item == CurrentItem)
            return;
        CurrentItem = TargetItem = item;
        CurrentChanged?.Invoke(item);
    }

    void ISiblingIndexControl.PreUpdate() => order.Clear();

    void ISiblingIndexControl.UpdateElement(int position, Node element, int siblingOffset)
    {
        var axis = IsHorizontal ? 0 : 1;
        var window = scroll.Viewport.Rect;
        var away = (element.RectIn(scroll.Viewport).At(.5f, .5f) - window.At(.5f, .5f))[axis] / (window.Size[axis] / 2);
        Effect?.Invoke(element, away);
        order.Add((element, MathF.Abs(away)));
    }

    void ISiblingIndexControl.PostUpdate()
    {
        order.Sort(static (a, b) => b.Away.CompareTo(a.Away));
        for (var i = 0; i < order.Count; i++)
            order[i].Element.SiblingIndex = i;
    }
}
