using System.Numerics;
using Tarnhook.Ui.Toolkit;

namespace Tarnhook.Ui.Shared;

/// <summary>What has happened to a <see cref="MenuElement"/>, and its values by their names.</summary>
public delegate void EventDelegate(string type, IReadOnlyDictionary<string, object> parameters);

/// <summary>
/// A part that hears every gesture on it, and tells of what that comes to by name. Listeners in the layout make looks of
/// it: <see cref="SingleMenuElementListener"/>.
/// </summary>
public class MenuElement : Component
{
    public event EventDelegate? onEvent;

    /// <summary>Gestures also reach what it stands on.</summary>
    public bool isTransparent = true;

    /// <summary>Only built when somebody listens.</summary>
    /// <param name="parameters">Names, each with its value.</param>
    public void BroadcastEvent(string type, params (string Name, object Value)[] parameters) =>
        onEvent?.Invoke(type, parameters.ToDictionary(p => p.Name, p => p.Value));

    protected override void WhenCreated()
    {
        var gestures = this.Get<GestureHandlers>() ?? Node.Add(new GestureHandlers());
        gestures.touchDown.Add(OnTouchDown);
        gestures.touchUp.Add(OnTouchUp);
        gestures.tap.Add(OnTap);
        gestures.longPress.Add(OnLongPress);
        gestures.fling.Add(OnFling);
        gestures.move.Add(OnPan);
        gestures.moveOut.Add(OnMoveOut);
    }

    // Each says whether the gesture ends here.
    protected virtual bool OnTouchDown(TouchInfo touch) => !isTransparent;

    protected virtual bool OnTouchUp(TouchInfo touch) => !isTransparent;

    protected virtual bool OnTap(TouchInfo touch) => !isTransparent;

    protected virtual bool OnLongPress(TouchInfo touch) => !isTransparent;

    protected virtual bool OnFling(FlingInfo fling) => !isTransparent;

    protected virtual bool OnPan(PanInfo pan) => !isTransparent;

    protected virtual bool OnMoveOut(TouchInfo touch) => !isTransparent;
}

/// <summary>Says where something that is dragged may go.</summary>
public abstract class DragableElementLimit : Component
{
    /// <param name="position">In the parent of the element.</param>
    public virtual Vector2 Filter(DragableElement element, Vector2 position) => position;
}

/// <summary>Follows the pointer, within the limits on its node, and tells of each new place as "drag".</summary>
/// <remarks>Its values are "position" in the world and "localPosition" in its parent, and the ".x", ".y" and ".z" of both.</remarks>
public sealed class DragableElement : MenuElement
{
    public const string DRAG = "drag";

    Vector2 offsetFromCenter;

    public bool moveX = true;
    public bool moveY = true;
    public Action? onDragStart;
    public Action? onDragEnd;

    /// <summary>Its size while it is held, for who changes that: it stays under the pointer where it was taken.</summary>
    public float heldScale = 1;

    /// <summary>Meanwhile no stroke opens the makers' panel.</summary>
    public bool IsPressed
    {
        get;
        private set => Debug.KilnReporterGestureDetector.DisableGesture = field = value;
    }

    protected override bool OnTouchDown(TouchInfo touch)
    {
        if (!On)
            return false;
        IsPressed = true;
        offsetFromCenter = Node.Parent!.FromScreen(touch.Position) - Place;
        onDragStart?.Invoke();
        return base.OnTouchDown(touch);
    }

    protected override bool OnPan(PanInfo pan)
    {
        if (!On)
            return false;
        if (IsPressed)
            Drag(Node.Parent!.FromScreen(pan.Position) - offsetFromCenter * heldScale);
        return base.OnPan(pan);
    }

    protected override bool OnTouchUp(TouchInfo touch)
    {
        IsPressed = false;
        onDragEnd?.Invoke();
        return base.OnTouchUp(touch);
    }

    void Drag(Vector2 wanted)
    {
        var to = new Vector2(moveX ? wanted.X : Place.X, moveY ? wanted.Y : Place.Y);
        List<DragableElementLimit> limits = [];
        Node.All(limits);
        foreach (var limit in limits.Where(limit => limit.Node == Node))
            to = limit.Filter(this, to);
        Node.Position = new(to, Node.Position.Z);
        BroadcastEvent(DRAG, [.. Named("position", Node.WorldPosition), .. Named("localPosition", Node.Position)]);
    }

    static IEnumerable<(string, object)> Named(string name, Vector3 place) =>
        [(name, place), (name + ".x", place.X), (name + ".y", place.Y), (name + ".z", place.Z)];

    Vector2 Place => new(Node.Position.X, Node.Position.Y);
}
