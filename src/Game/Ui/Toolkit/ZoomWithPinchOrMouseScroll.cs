using System.Numerics;

namespace Tarnhook.Ui.Toolkit;

/// <summary>
/// Makes the content of a list larger or smaller with two fingers or the wheel; one finger moves the list. It stands on
/// the content. With positive speeds that becomes smaller when the fingers part or the wheel is turned away, with
/// negative ones larger.
/// </summary>
public sealed class ZoomWithPinchOrMouseScroll : Component, IDragPossible, IDragBegin, IDrag, IDragEnd, IScroll
{
    const float LeastWheel = .01f;

    /// <summary>Hears of one finger what this does.</summary>
    public ScrollArea? scrollView;

    /// <summary>What changes its size; without one it is the content of the list.</summary>
    public Node? zoomTargetTransform;

    /// <summary>For a pixel that the fingers part or meet.</summary>
    public float zoomSpeed = .1f;

    /// <summary>For a notch of the wheel.</summary>
    public float zoomSpeedMouse = 1;
    public float minZoom = 1;
    public float maxZoom = 3;

    bool isPinching;
    PointerEvent? dragging;
    Vector2 initialPinchPos1;
    Vector2 initialPinchPos2;

    Node Target => zoomTargetTransform ??= scrollView?.Content ?? Node;

    /// <summary>The player has changed the size.</summary>
    public OrderedDelegate<float> Zoomed { get; } = new();

    protected override void EachFrame()
    {
        if (isPinching)
            UpdatePinchZoom();
    }

    void IDragPossible.DragPossible(PointerEvent e)
    {
        if (Pointer.Touches is [{ Up: false } first, { Up: false } second])
        {
            StopDragging();
            (isPinching, initialPinchPos1, initialPinchPos2) = (true, first.Position, second.Position);
        }
        else
            Pointer.Pass<IDragPossible>(this, e);
    }

    void IDragBegin.DragBegin(PointerEvent e)
    {
        if (isPinching)
            return;
        dragging = e;
        Pointer.Pass<IDragBegin>(this, e);
    }

    void IDrag.Drag(PointerEvent e)
    {
        if (isPinching)
            return;
        // The finger that is left after a pinch goes on from where it is.
        if (dragging is null)
            ((IDragBegin)this).DragBegin(e);
        Pointer.Pass<IDrag>(this, e);
    }

    void IDragEnd.DragEnd(PointerEvent e)
    {
        if (e == dragging)
            StopDragging();
    }

    void StopDragging()
    {
        if (dragging is not null)
            Pointer.Pass<IDragEnd>(this, dragging);
        dragging = null;
    }

    void UpdatePinchZoom()
    {
        if (Pointer.Touches is not [{ Up: false, Position: var first }, { Up: false, Position: var second }])
        {
            isPinching = false;
            return;
        }
        float amount =
            (Vector2.Distance(initialPinchPos1, initialPinchPos2) - Vector2.Distance(first, second)) * zoomSpeed;
        (initialPinchPos1, initialPinchPos2) = (first, second);
        ZoomAtPosition(amount, (first + second) / 2);
    }

    void IScroll.Scroll(PointerEvent e)
    {
        if (MathF.Abs(e.Wheel.Y) > LeastWheel)
            ZoomAtPosition(zoomSpeedMouse * -e.Wheel.Y, e.Screen);
    }

    /// <param name="centre">Window pixels.</param>
    void ZoomAtPosition(float amount, Vector2 centre)
    {
        if (amount == 0 || Target.Parent is not { } parent)
            return;
        ZoomTo(Target.Scale.X + amount, parent.FromScreen(centre));
        Zoomed.Invoke(Target.Scale.X);
    }

    /// <param name="fixedPoint">Stays where it is; in the space of what the target lies in.</param>
    public void ZoomTo(float scale, Vector2 fixedPoint)
    {
        scale = Math.Clamp(scale, minZoom, maxZoom);
        if (scrollView is null)
            Change();
        else
            scrollView.ChangeContent(Change);

        void Change()
        {
            var place = new Vector2(Target.Position.X, Target.Position.Y);
            Target.AnchoredPosition += (place - fixedPoint) * (scale / Target.Scale.X - 1);
            Target.Scale = new(scale, scale, 1);
        }
    }
}
