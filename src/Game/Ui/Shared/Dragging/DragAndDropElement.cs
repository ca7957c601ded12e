using System.Numerics;

namespace Tarnhook.Ui.Shared;

/// <summary>Moves while something else of its container is carried.</summary>
public interface IDragAnimation
{
    void EnableAnimation(bool isEnabled);
}

/// <summary>Makes a thing of a container one that can be picked up by holding it. A swipe still scrolls the list.</summary>
public sealed class DragAndDropElement
    : Component,
        IPointerDown,
        IPointerUp,
        IPointerEnter,
        IPointerExit,
        IPointerClick,
        IDragPossible,
        IDragBegin,
        IDrag,
        IDragEnd,
        ISubmit
{
    /// <summary>Units by which a list may move under a hand that only holds.</summary>
    const float Unsteady = 12;

    /// <summary>Seconds of holding.</summary>
    public float dragTime = .35f;

    /// <summary>Who moves more than that at once wants to scroll.</summary>
    public float dragThreshold = 30;

    /// <summary>It comes along with the first movement. Who wants to scroll does it elsewhere, or by the wheel.</summary>
    public bool comesAtOnce;

    /// <summary>The thing's own button: it hears what is meant for it from here.</summary>
    public TkButton? overrideButton;
    public float onPressScale = .95f;
    public float onDragScale = 1.1f;
    public IDragAndDropContainer? parentContainer;

    Vector3 defaultScale;
    Sequence? scaling;
    float startDragTime;
    bool canClick;
    bool isPickedUp;
    bool isSelected;

    /// <summary>The list has taken the movement for its own.</summary>
    PointerEvent? scrolling;
    ScrollArea? list;
    Vector2 placeOfList;
    bool hasScrolled;

    /// <summary>What it lay in when it was picked up, and where there.</summary>
    (Node? Parent, Vector3 Place) home;
    Sequence? comingHome;

    public bool IsDragEnabled => parentContainer?.DragEnabled == true;
    public bool IsDragging { get; private set; }

    /// <summary>Its middle in the world.</summary>
    public Vector2 Place
    {
        get
        {
            var middle = Node.ToWorld(new(Node.Rect.At(.5f, .5f), 0));
            return new(middle.X, middle.Y);
        }
    }

    public void SetupContainer(IDragAndDropContainer container) => parentContainer = container;

    void IPointerDown.PointerDown(PointerEvent e)
    {
        if (e.Button != 0)
            return;
        (isSelected, canClick, startDragTime) = (true, true, Clock.Now);
        Grow(onPressScale);
        overrideButton.Live?.Pressed.Invoke();
    }

    void IPointerUp.PointerUp(PointerEvent e)
    {
        if (e.Button != 0)
            return;
        isSelected = false;
        StopDragging();
        Grow(1);
        overrideButton.Live?.Released.Invoke();
    }

    void IPointerEnter.PointerEnter(PointerEvent e) => overrideButton.Live?.PointerEnter(e);

    void IPointerExit.PointerExit(PointerEvent e) => overrideButton.Live?.PointerExit(e);

    void IPointerClick.PointerClick(PointerEvent e)
    {
        if (canClick)
            Press();
    }

    void ISubmit.Submit(PointerEvent e) => Press();

    void Press()
    {
        if (overrideButton.Live is { } button && button.IsInteractable())
            button.OnPress();
    }

    void IDragPossible.DragPossible(PointerEvent e) => Pointer.Pass<IDragPossible>(this, e);

    void IDragBegin.DragBegin(PointerEvent e)
    {
        canClick = false;
        if (!isPickedUp && comesAtOnce && IsDragEnabled)
            PickUp();
        if (isPickedUp)
            return;
        (scrolling, list, hasScrolled) = (e, Node.Above<ScrollArea>(), false);
        placeOfList = list?.Content.AnchoredPosition ?? default;
        Pointer.Pass<IDragBegin>(this, e);
    }

    void IDrag.Drag(PointerEvent e)
    {
        if (!IsDragging)
        {
            if (e.Delta.Length() > dragThreshold)
                startDragTime = float.MaxValue;
            Pointer.Pass<IDrag>(this, e);
            return;
        }
        Node.Position += new Vector3(e.In(Node.Parent!) - MiddleIn(Node.Parent!), 0);
        parentContainer?.OnDrag(this);
    }

    void IDragEnd.DragEnd(PointerEvent e)
    {
        scrolling = null;
        if (IsDragging)
            StopDragging();
        else
            Pointer.Pass<IDragEnd>(this, e);
    }

    protected override void WhenCreated()
    {
        defaultScale = Node.Scale;
        if (overrideButton.Live is { } button)
            button.On = false;
    }

    protected override void EachFrame()
    {
        if (isSelected && !isPickedUp && IsDragEnabled && !IsScrolling() && Clock.Now - startDragTime > dragTime)
            PickUp();
    }

    /// <summary>Who pulls the list along wants to see more of it, however slowly, until he leaves it.</summary>
    bool IsScrolling()
    {
        if (scrolling is not { } movement || list.Live is not { } around)
            return false;
        hasScrolled |= Vector2.Distance(around.Content.AnchoredPosition, placeOfList) > Unsteady;
        return hasScrolled && around.Viewport.Rect.Contains(movement.In(around.Viewport));
    }

    void PickUp()
    {
        if (scrolling is { } movement)
            Pointer.Pass<IDragEnd>(this, movement);
        scrolling = null;
        isPickedUp = true;
        Grow(onDragScale);
        IsDragging = true;
        parentContainer!.BeginDrag(this);
    }

    internal void Lift(Node to)
    {
        comingHome.Live?.Complete();
        home = (Node.Parent, Node.Position);
        Node.SetParent(to, keepWorld: true);
    }

    /// <summary>Back to its slot; what lay in a list there has its own place in that.</summary>
    internal void ComeHome(Node slot, bool animate)
    {
        if (home.Parent.Live is { } list && list != slot)
            ComeHome(list, () => home.Place, animate);
        else
            ComeHome(slot, slot.Rect.At(.5f, .5f), animate);
    }

    /// <param name="middle">Where its own then is.</param>
    internal void ComeHome(Node slot, Vector2 middle, bool animate) =>
        ComeHome(slot, () => new(middle - Node.Rect.At(.5f, .5f), Node.Position.Z), animate);

    void ComeHome(Node to, Func<Vector3> place, bool animate)
    {
        const float Seconds = .1f;
        Node.SetParent(to, keepWorld: true);
        if (animate)
            comingHome = Sequence.Run(Node, Step.Move(Node, place(), Seconds));
        else
            Node.Position = place();
    }

    /// <summary>The finger has lost it.</summary>
    internal void LetGo()
    {
        IsDragging = isPickedUp = isSelected = false;
        Grow(1);
    }

    protected override void WhenDisabled()
    {
        IsDragging = isPickedUp = isSelected = false;
        scaling.Live?.Kill();
        Node.Scale = defaultScale;
    }

    Vector2 MiddleIn(Node parent)
    {
        var middle = parent.FromWorld(new(Place, Node.WorldPosition.Z));
        return new(middle.X, middle.Y);
    }

    void StopDragging()
    {
        parentContainer?.EndDrag(this);
        IsDragging = isPickedUp = false;
    }

    void Grow(float to)
    {
        scaling.Live?.Kill();
        scaling = Sequence.Run(this, Step.Scale(this, defaultScale.X * to, dragTime, Curve.EaseInOut));
    }
}

/// <summary>Shakes, each thing at its own moment.</summary>
public sealed class DragAndDropShakeAnimation : Component, IDragAnimation
{
    /// <summary>Seconds.</summary>
    public float duration = .7f;

    /// <summary>Degrees.</summary>
    public float strength = 5;
    public int vibrato = 5;

    Sequence? shaking;

    public void EnableAnimation(bool isEnabled)
    {
        if (isEnabled == shaking.Live is { IsPlaying: true })
            return;
        shaking.Live?.Kill();
        shaking.Live?.Node.Remove(shaking!);
        shaking = null;
        Node.Euler = Vector3.Zero;
        if (!isEnabled)
            return;
        shaking = Node.Add(
            new Sequence(Step.Value(0, 1, duration, Turn, Curve.Line), Step.Wait(Dice.Common.Range(0f, .4f)))
            {
                Loops = -1,
            }
        );
        shaking.Play();
    }

    void Turn(float at) => Node.Euler = new(0, 0, strength * (1 - at) * MathF.Sin(at * vibrato * MathF.Tau));
}
