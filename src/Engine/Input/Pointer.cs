using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>Mouse and fingers.</summary>
public static class Pointer
{
    const int Primary = 0;

    // Window pixels at density 1: a hand is never quite still.
    const float DragThreshold = 10;

    // Seconds in which a second click is one of the same hand, which has not seen yet what the first one did.
    const float DoubleClick = .4f;

    // Seconds in which it has seen that, but not read it.
    const float Unread = .8f;

    static readonly List<Touch> Now = [];
    static readonly List<Hit> Under = [];
    static readonly List<Grip> Grips = [];
    static readonly PointerEvent Hover = new();
    static Node? over;
    static bool hovers;

    /// <summary>The last one, and those before it of which nobody has read yet what they did.</summary>
    static readonly List<(Vector2 At, float Time, bool IsDouble)> Clicks = [];

    /// <summary>Of the mouse, or of the finger that moved last.</summary>
    public static Vector2 Position { get; private set; }

    /// <summary>The left button or a finger was pressed in this frame; so for the others.</summary>
    public static bool Down { get; private set; }
    public static bool Held { get; private set; }
    public static bool Up { get; private set; }
    public static float Wheel { get; private set; }

    /// <summary>All fingers, and the mouse while its left button is held. One that was lifted is there for one frame more.</summary>
    public static IReadOnlyList<Touch> Touches => Now;

    /// <summary>
    /// While it records it gets all touches, and while it plays it gives them, and nobody else does. Its frames have to be
    /// those of the engine: whoever owns it ends one and begins the next after each.
    /// </summary>
    public static Replay? Replay { get; set; }

    /// <summary>
    /// Called once, at the next press anywhere, before whatever is pressed hears of it. The second half of a double click does
    /// not count as one.
    /// </summary>
    public static event Action? NextPress;

    /// <summary>Everything under a point, nearest first, up to the first canvas element that blocks.</summary>
    public static void Hits(Vector2 screen, List<Hit> into) =>
        FrameLoop.Shown.Search(new Vector2(screen.X, Screen.Height - screen.Y), into);

    /// <summary>Hands an event on to the nearest ancestor of a node that takes it.</summary>
    public static void Pass<T>(INode from, PointerEvent e) =>
        PointerHandlers.Tell<T>(PointerHandlers.Find<T>(from.Node.Parent), e);

    internal static void Clear()
    {
        Now.Clear();
        Grips.Clear();
        over = null;
        Clicks.Clear();
        NextPress = null;
        Replay = null;
        Down = Held = Up = hovers = false;
        Wheel = 0;
        Position = default;
    }

    internal static void BeginFrame()
    {
        Down = Up = false;
        Wheel = 0;
        Now.RemoveAll(static t => t.Up);
        for (int i = 0; i < Now.Count; i++)
            Now[i] = Now[i] with { Down = false, Delta = default };
    }

    /// <summary>After the events of a frame: what is under a resting mouse can have changed.</summary>
    internal static void EndFrame()
    {
        if (hovers)
            Enter(TopAt(Position));
    }

    internal static void Take(InputEvent e)
    {
        switch (e.Kind)
        {
            case InputKind.Move:
                Move(e.Id, e.At);
                break;
            case InputKind.Press:
                Move(e.Id, e.At);
                Press(e);
                break;
            case InputKind.Release:
                Move(e.Id, e.At);
                Release(e);
                break;
            case InputKind.Cancel:
                Lose(e);
                break;
            case InputKind.Wheel:
                Wheel += e.At.Y;
                Hover.Wheel = e.At;
                Hover.Screen = Position;
                Hover.Target = TopAt(Position) ?? SceneTree.Top;
                PointerHandlers.Tell<IScroll>(PointerHandlers.Find<IScroll>(Hover.Target), Hover);
                break;
        }
    }

    /// <summary>Presses an element as Enter does where it has the focus.</summary>
    public static void Submit(Node node) =>
        PointerHandlers.Tell<ISubmit>(PointerHandlers.Find<ISubmit>(node), new PointerEvent { Target = node });

    /// <summary>The topmost node that catches the pointer there.</summary>
    internal static Node? TopAt(Vector2 at)
    {
        Under.Clear();
        Hits(at, Under);
        return Under.Count > 0 ? Under[0].Node : null;
    }

    static void Move(int id, Vector2 at)
    {
        Position = at;
        int touch = TouchOf(id);
        if (touch >= 0)
            Now[touch] = Now[touch] with { Position = at, Delta = Now[touch].Delta + at - Now[touch].Position };

        for (int i = 0; i < Grips.Count; i++)
            if (Grips[i].Event.Id == id)
                Drag(Grips[i], at);
        hovers = id == 0;
        Hover.Delta = at - Hover.Screen;
        Hover.Screen = at;
        Enter(TopAt(at));
    }

    static int TouchOf(int id)
    {
        for (int i = 0; i < Now.Count; i++)
            if (Now[i].Id == id)
                return i;
        return -1;
    }

    static void Drag(Grip grip, Vector2 at)
    {
        var e = grip.Event;
        if (at == e.Screen)
            return;
        HandOver(grip);
        e.Delta = at - e.Screen;
        e.Screen = at;
        PointerHandlers.Capture(e.Target, e, static (taker, e) => taker.MoveCapture(e));
        if (grip.Dragged is null)
            return;
        if (!e.Dragging)
        {
            if (Vector2.Distance(at, e.PressedAt) < (e.DragThreshold ?? DragThreshold) * Screen.Density)
                return;
            e.Dragging = true;
            e.EligibleForClick = false;
            // What moves along with something larger is let go.
            if (grip.Dragged != grip.Pressed)
            {
                PointerHandlers.Tell<IPointerUp>(grip.Pressed, e);
                grip.Pressed = null;
            }
            PointerHandlers.Tell<IDragBegin>(grip.Dragged, e);
        }
        PointerHandlers.Tell<IDrag>(grip.Dragged, e);
    }

    /// <summary>An element that leaves its list as that scrolls leaves it the drag, too.</summary>
    static void HandOver(Grip grip)
    {
        var taker = PointerHandlers.Find<IDrag>(grip.Dragged);
        if (ReferenceEquals(taker, grip.Dragged))
            return;
        grip.Dragged = taker;
        if (grip.Event.Dragging)
            PointerHandlers.Tell<IDragBegin>(taker, grip.Event);
    }

    static void Enter(Node? top)
    {
        var node = Nearest(PointerHandlers.Find<IPointerEnter>(top), PointerHandlers.Find<IPointerExit>(top));
        if (ReferenceEquals(node, over))
            return;
        var old = over;
        over = node;
        Hover.Target = top ?? SceneTree.Top;
        PointerHandlers.Tell<IPointerExit>(old, Hover);
        PointerHandlers.Tell<IPointerEnter>(node, Hover);
    }

    static void Press(InputEvent input)
    {
        // Nobody has seen it go up: that was elsewhere.
        if (GripOf(input) >= 0)
            Lose(input);
        if (input.Button == Primary)
        {
            Down = Held = true;
            Now.RemoveAll(t => t.Id == input.Id);
            Now.Add(new Touch(input.Id, input.At, default, true, false));
        }
        var doubled = DoubledBy(input);
        if (doubled is null)
            TellNextPress();

        var target = TopAt(input.At);
        Keyboard.PointerPressed(target);
        // A finger has no rest before it presses.
        if (input.Id != 0)
            Enter(target);
        if (target is null)
            return;
        var e = new PointerEvent
        {
            Id = input.Id,
            Button = input.Button,
            Screen = input.At,
            PressedAt = input.At,
            Target = target,
            EligibleForClick = input.Button == Primary,
            Doubles = doubled,
        };
        if (input.Button == Primary && Clicks is [.., var last] && IsSamePlace(input.At, last.At))
            e.Unread = FirstUnread(input.At);
        var clicked = PointerHandlers.Find<IPointerClick>(target);
        var grip = new Grip(e)
        {
            Clicked = clicked,
            Pressed =
                Nearest(PointerHandlers.Find<IPointerDown>(target), PointerHandlers.Find<IPointerUp>(target))
                ?? clicked,
            Dragged = input.Button == Primary ? PointerHandlers.Find<IDrag>(target) : null,
        };
        Grips.Add(grip);
        PointerHandlers.Capture(target, e, static (taker, e) => taker.PointerCapture(e));
        PointerHandlers.Tell<IPointerDown>(grip.Pressed, e);
        PointerHandlers.Tell<IDragPossible>(grip.Dragged, e);
    }

    /// <summary>It goes up without having pressed anything.</summary>
    static void Lose(InputEvent input)
    {
        if (GripOf(input) is var lost and >= 0)
            Grips[lost].Event.EligibleForClick = false;
        Release(input);
    }

    static void Release(InputEvent input)
    {
        if (input.Button == Primary)
        {
            int touch = TouchOf(input.Id);
            if (touch >= 0)
                Now[touch] = Now[touch] with { Up = true };
            Up = true;
            Held = Now.Exists(static t => !t.Up);
        }
        int at = GripOf(input);
        if (at >= 0)
        {
            var grip = Grips[at];
            var e = grip.Event;
            Grips.RemoveAt(at);
            PointerHandlers.Capture(e.Target, e, static (taker, e) => taker.ReleaseCapture(e));
            PointerHandlers.Tell<IPointerUp>(grip.Pressed, e);
            if (e.EligibleForClick)
            {
                Clicks.RemoveAll(static click => Clock.Now - click.Time >= Unread);
                Clicks.Add((input.At, Clock.Now, e.Doubles is not null));
            }
            if (
                e.EligibleForClick
                && grip.Clicked is { IsDestroyed: false } clicked
                && ReferenceEquals(PointerHandlers.Find<IPointerClick>(TopAt(input.At)), clicked)
                && CanvasGroup.InteractableAbove(clicked)
            )
            {
                PointerHandlers.Capture(e.Target, e, static (taker, e) => taker.ClickCapture(e));
                PointerHandlers.Tell<IPointerClick>(clicked, e);
            }
            if (e.Dragging)
            {
                HandOver(grip);
                PointerHandlers.Tell<IDragEnd>(grip.Dragged, e);
            }
        }
        Hover.Screen = input.At;
        Enter(input.Id == 0 ? TopAt(input.At) : null);
    }

    static bool IsSamePlace(Vector2 a, Vector2 b) => Vector2.Distance(a, b) < DragThreshold * Screen.Density;

    /// <summary>When the click was of which this is the second half: of many in a row each second one doubles the one before.</summary>
    static float? DoubledBy(InputEvent press) =>
        press.Button == Primary
        && Clicks is [.., { IsDouble: false } last]
        && Clock.Now - last.Time < DoubleClick
        && IsSamePlace(press.At, last.At)
            ? last.Time
            : null;

    static float? FirstUnread(Vector2 at)
    {
        foreach (var click in Clicks)
            if (Clock.Now - click.Time < Unread && IsSamePlace(at, click.At))
                return click.Time;
        return null;
    }

    static int GripOf(InputEvent input) =>
        Grips.FindIndex(g => g.Event.Id == input.Id && g.Event.Button == input.Button);

    static void TellNextPress()
    {
        var told = NextPress;
        NextPress = null;
        foreach (var listener in Delegate.EnumerateInvocationList(told))
        {
            try
            {
                listener();
            }
            catch (Exception failure)
            {
                EngineLog.Exception(failure);
            }
        }
    }

    /// <summary>Of two nodes above the same one the lower.</summary>
    static Node? Nearest(Node? a, Node? b)
    {
        for (var node = b; node is not null; node = node.Parent)
            if (ReferenceEquals(node, a))
                return b;
        return a ?? b;
    }

    /// <summary>A button or finger that is down, and who has it until it goes up.</summary>
    sealed class Grip(PointerEvent e)
    {
        public PointerEvent Event => e;
        public Node? Pressed;
        public Node? Clicked;
        public Node? Dragged;
    }
}
