namespace Tarnhook.Engine;

/// <summary>Pressed on this node, or on one below it that has no such interface itself; so for all that follow.</summary>
public interface IPointerDown
{
    void PointerDown(PointerEvent e);
}

/// <summary>
/// Hears of each press on this node or below it, and of what becomes of it, before these do and from the outside inwards.
/// Each answers whether those further inside need not hear of it in this way.
/// </summary>
public interface IPointerCapture
{
    bool PointerCapture(PointerEvent e);

    bool MoveCapture(PointerEvent e) => false;

    /// <summary>Wherever the pointer is by then.</summary>
    bool ReleaseCapture(PointerEvent e) => false;

    bool ClickCapture(PointerEvent e) => false;
}

/// <summary>Released, wherever the pointer is by then.</summary>
public interface IPointerUp
{
    void PointerUp(PointerEvent e);
}

public interface IPointerEnter
{
    void PointerEnter(PointerEvent e);
}

public interface IPointerExit
{
    void PointerExit(PointerEvent e);
}

/// <summary>Pressed and released on the same element, without a drag between.</summary>
public interface IPointerClick
{
    void PointerClick(PointerEvent e);
}

public interface IScroll
{
    void Scroll(PointerEvent e);
}

/// <summary>Pressed on something that can be dragged, before it moves.</summary>
public interface IDragPossible
{
    void DragPossible(PointerEvent e);
}

public interface IDragBegin
{
    void DragBegin(PointerEvent e);
}

public interface IDrag
{
    void Drag(PointerEvent e);
}

public interface IDragEnd
{
    void DragEnd(PointerEvent e);
}

/// <summary>Enter or space while it has the focus.</summary>
public interface ISubmit
{
    void Submit(PointerEvent e);
}
