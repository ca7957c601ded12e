using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>Mouse and fingers.</summary>
public static class Pointer
{
    const float DragThreshold = 10;
    static readonly List<Touch> Now = [];
    static readonly List<Hit> Under = [];
    static readonly Dictionary<int, PointerEvent> Pressed = [];
    static readonly PointerEvent Hover = new();
    static Node? over;

    public static Vector2 Position { get; private set; }
    public static bool Down { get; private set; }
    public static bool Held { get; private set; }
    public static bool Up { get; private set; }
    public static float Wheel { get; private set; }

    public static IReadOnlyList<Touch> Touches => Now;

    /// <summary>Called once, at the next press anywhere, before whatever is pressed hears of it.</summary>
    public static event Action? NextPress;

    /// <summary>Everything under a point, nearest first, up to the first canvas element that blocks.</summary>
    public static void Hits(Vector2 screen, List<Hit> into) =>
        FrameLoop.Shown.Search(new Vector2(screen.X, Screen.Height - screen.Y), into);

    /// <summary>Hands an event to the nearest ancestor of a node that takes it.</summary>
    public static void Pass<T>(INode from, PointerEvent e)
    {
        if (from.Node.Parent is { } above)
            Tell<T>(above, e);
    }

    internal static void Clear()
    {
        Now.Clear();
        Pressed.Clear();
        over = null;
        NextPress = null;
        Down = Held = Up = false;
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
            case InputKind.Wheel:
                Wheel += e.At.Y;
                Hover.Wheel = e.At;
                Hover.Screen = Position;
                if (TopAt(Position) is { } node)
                    Tell<IScroll>(node, Hover);
                break;
        }
    }

    static void Move(int id, Vector2 at)
    {
        var delta = at - Position;
        Position = at;
        int i = Now.FindIndex(t => t.Id == id);
        if (i >= 0)
            Now[i] = Now[i] with { Position = at, Delta = Now[i].Delta + delta };
        if (Pressed.TryGetValue(id, out var e))
        {
            e.Delta = at - e.Screen;
            e.Screen = at;
            if (!e.Dragging && Vector2.Distance(at, e.PressedAt) > DragThreshold * Screen.Density)
            {
                e.Dragging = true;
                if (Tell<IDragBegin>(e.Target, e) || Takes<IDrag>(e.Target))
                    e.EligibleForClick = false;
            }
            if (e.Dragging && e.Delta != default)
                Tell<IDrag>(e.Target, e);
            return;
        }
        Hover.Screen = at;
        Enter(TopAt(at));
    }

    static void Enter(Node? node)
    {
        if (ReferenceEquals(node, over))
            return;
        if (over.Live is { } old)
            Tell<IPointerExit>(old, Hover);
        over = node;
        if (node is not null)
            Tell<IPointerEnter>(node, Hover);
    }

    static void Press(InputEvent input)
    {
        Down = Held = true;
        Now.Add(new Touch(input.Id, input.At, default, true, false));
        var told = NextPress;
        NextPress = null;
        try
        {
            told?.Invoke();
        }
        catch (Exception failure)
        {
            EngineLog.Exception(failure);
        }
        if (TopAt(input.At) is not { } target)
            return;
        var e = new PointerEvent
        {
            Id = input.Id,
            Button = input.Button,
            Screen = input.At,
            PressedAt = input.At,
            Target = target,
            EligibleForClick = true,
        };
        Pressed[input.Id] = e;
        Tell<IPointerDown>(target, e);
        Tell<IDragPossible>(target, e);
    }

    static void Release(InputEvent input)
    {
        Up = true;
        Held = false;
        int i = Now.FindIndex(t => t.Id == input.Id);
        if (i >= 0)
            Now[i] = Now[i] with { Up = true };
        if (!Pressed.Remove(input.Id, out var e) || e.Target.IsDestroyed)
            return;
        Tell<IPointerUp>(e.Target, e);
        if (e.Dragging)
            Tell<IDragEnd>(e.Target, e);
        var now = TopAt(input.At);
        if (
            e.EligibleForClick
            && now is not null
            && ReferenceEquals(Taker<IPointerClick>(now), Taker<IPointerClick>(e.Target))
            && CanvasGroup.InteractableAbove(e.Target)
        )
            Tell<IPointerClick>(e.Target, e);
    }

    static Node? TopAt(Vector2 at)
    {
        Under.Clear();
        Hits(at, Under);
        return Under.Count > 0 ? Under[0].Node : null;
    }

    static bool Takes<T>(Node node) => Taker<T>(node) is not null;

    static object? Taker<T>(Node node)
    {
        for (Node? n = node; n is not null; n = n.Parent)
            foreach (var c in n.Components)
                if (c is T && c.Enabled)
                    return c;
        return null;
    }

    static bool Tell<T>(Node node, PointerEvent e)
    {
        if (Taker<T>(node) is not T taker)
            return false;
        try
        {
            switch (taker)
            {
                case IPointerDown t when typeof(T) == typeof(IPointerDown):
                    t.PointerDown(e);
                    break;
                case IPointerUp t when typeof(T) == typeof(IPointerUp):
                    t.PointerUp(e);
                    break;
                case IPointerEnter t when typeof(T) == typeof(IPointerEnter):
                    t.PointerEnter(e);
                    break;
                case IPointerExit t when typeof(T) == typeof(IPointerExit):
                    t.PointerExit(e);
                    break;
                case IPointerClick t when typeof(T) == typeof(IPointerClick):
                    t.PointerClick(e);
                    break;
                case IScroll t when typeof(T) == typeof(IScroll):
                    t.Scroll(e);
                    break;
                case IDragPossible t when typeof(T) == typeof(IDragPossible):
                    t.DragPossible(e);
                    break;
                case IDragBegin t when typeof(T) == typeof(IDragBegin):
                    t.DragBegin(e);
                    break;
                case IDrag t when typeof(T) == typeof(IDrag):
                    t.Drag(e);
                    break;
                case IDragEnd t when typeof(T) == typeof(IDragEnd):
                    t.DragEnd(e);
                    break;
                case ISubmit t when typeof(T) == typeof(ISubmit):
                    t.Submit(e);
                    break;
            }
        }
        catch (Exception failure)
        {
            EngineLog.Exception(failure, taker);
        }
        return true;
    }

    internal static void Submit(Node node) => Tell<ISubmit>(node, new PointerEvent { Target = node });
}
