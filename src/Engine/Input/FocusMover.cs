using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>Finds where the focus can go: to all that can be pressed with Enter, is seen and is not covered.</summary>
static class FocusMover
{
    static readonly List<(Node Node, Rect Box)> Places = [];
    static Node? focus;
    static FocusFrame? frame;

    // Where the player was last, for the next key after a press of the pointer.
    static Node? last;
    static Vector2 pending;
    static int pendingSince;

    public static Node? Focus
    {
        get => focus.Live;
        set
        {
            if (ReferenceEquals(focus, value))
                return;
            focus = value;
            if (value is null)
                return;
            last = value;
            foreach (var list in ListsAround(value))
                list.Reveal(value);
            if (frame is not { IsDestroyed: false })
                frame = FocusFrame.Make();
        }
    }

    /// <summary>The player finds his way by keys: only then he needs to see where he is.</summary>
    public static bool IsByKey { get; private set; }

    public static void Lead(Node to) => (IsByKey, Focus) = (true, to);

    public static void Clear() => (focus, last, frame, pending, IsByKey) = (null, null, null, default, false);

    /// <summary>The pointer was pressed: the frame goes, the place is remembered.</summary>
    public static void Leave(Node? target)
    {
        last = PointerHandlers.Find<ISubmit>(target) ?? last;
        focus = null;
        IsByKey = false;
    }

    /// <summary>Once a frame: a focus that is gone, switched off or covered is none.</summary>
    public static void Check()
    {
        // The list has moved; what it shows now is known in the next frame.
        if (pending != default && Clock.Frame > pendingSince)
        {
            var way = pending;
            pending = default;
            Move(way, false);
        }
        if (focus is not null && (focus.IsDestroyed || !focus.ActiveInTree || !IsShown(focus)))
            focus = null;
    }

    /// <summary>In the order of the tree, round and round.</summary>
    public static void Next(int step)
    {
        IsByKey = true;
        FindPlaces();
        if (Places.Count == 0)
            return;
        int now = IndexOf(focus ?? last);
        Focus = Places[now < 0 ? (step > 0 ? 0 : Places.Count - 1) : (now + step + Places.Count) % Places.Count].Node;
    }

    public static void Move(Vector2 way, bool mayScroll = true)
    {
        IsByKey = true;
        FindPlaces();
        int now = IndexOf(focus ?? last);
        if (now < 0 || focus is null)
        {
            if (Places.Count > 0)
                Focus = Places[Math.Max(0, now < 0 ? IndexOf(Keyboard.ArrowsBegin?.Invoke()) : now)].Node;
            return;
        }
        var from = Places[now].Box;
        Node? nearest = null;
        float least = float.MaxValue;
        foreach (var (node, box) in Places)
        {
            if (ReferenceEquals(node, focus))
                continue;
            var cost = Cost(from, box, way);
            if (cost < least)
                (least, nearest) = (cost, node);
        }
        // A list goes on before the focus leaves it.
        if (mayScroll && ListsAround(focus).Except(ListsAround(nearest)).Any(list => list.Nudge(way, focus)))
            (pending, pendingSince) = (way, Clock.Frame);
        else if (nearest is not null)
            Focus = nearest;
    }

    /// <summary>From the inside outwards: a row may stand in a list.</summary>
    static IEnumerable<ScrollArea> ListsAround(Node? element)
    {
        for (var list = element?.Above<ScrollArea>(); list is not null; list = list.Node.Parent?.Above<ScrollArea>())
            yield return list;
    }

    // The way there counts, and what one would have to go aside counts twice.
    static float Cost(Rect from, Rect to, Vector2 way)
    {
        Vector2 a = from.At(0.5f, 0.5f),
            b = to.At(0.5f, 0.5f),
            side = new(way.Y, way.X);
        float ahead = Vector2.Dot(b - a, way);
        if (ahead <= 1)
            return float.MaxValue;
        // Elements in the same row or column are not aside.
        float aside = MathF.Abs(Vector2.Dot(b - a, side)),
            shared = Vector2.Dot((from.Size + to.Size) / 2, Vector2.Abs(side));
        // What stands beside it, only a little further on, as the next card of a fan, is not the way there.
        if (aside > 2 * ahead && ahead < Vector2.Dot(from.Size + to.Size, Vector2.Abs(way)) / 4)
            return float.MaxValue;
        // Left and right stay in their row. Up and down lead to the next one, even if what stands there is a little aside.
        float allowed = way.X == 0 ? MathF.Min(shared, 0.45f * ahead) : 0;
        return ahead + (aside > shared ? 2 * (aside - allowed) : 0.1f * aside);
    }

    static void FindPlaces()
    {
        Places.Clear();
        Node? before = null;
        foreach (ref readonly var item in FrameLoop.Shown.Items)
        {
            if (
                !item.Catches
                || item.Visual.IsDestroyed
                || PointerHandlers.Find<ISubmit>(item.Visual.Node) is not { } node
            )
                continue;
            if (ReferenceEquals(node, before) || IndexOf(node) >= 0)
                continue;
            before = node;
            if (CanvasGroup.InteractableAbove(node) && IsReachable(item, node))
                Places.Add((node, BoxOf(node)));
        }
    }

    static int IndexOf(Node? node) => Places.FindIndex(p => ReferenceEquals(p.Node, node));

    static bool IsShown(Node node)
    {
        foreach (ref readonly var item in FrameLoop.Shown.Items)
            if (
                item.Catches
                && !item.Visual.IsDestroyed
                && ReferenceEquals(PointerHandlers.Find<ISubmit>(item.Visual.Node), node)
                && IsReachable(item, node)
            )
                return true;
        return false;
    }

    // Whatever the pointer would press there is what the keys may press. Asked where it was seen, as it may have moved since.
    static bool IsReachable(in DrawItem item, Node node)
    {
        for (float x = 0.1f; x < 1; x += 0.4f)
        {
            var pixel = Vector2.Transform(item.Size * new Vector2(x, 0.5f), item.Paper);
            var top = Pointer.TopAt(new Vector2(pixel.X, Screen.Height - pixel.Y));
            if (ReferenceEquals(PointerHandlers.Find<ISubmit>(top), node))
                return true;
        }
        return false;
    }

    /// <summary>Window pixels.</summary>
    public static Rect BoxOf(Node node)
    {
        var box = node.Rect;
        Vector2 a = node.ToScreen(new Vector3(box.X, box.Y, 0)),
            b = node.ToScreen(new Vector3(box.XMax, box.YMax, 0)),
            low = Vector2.Min(a, b),
            size = Vector2.Abs(b - a);
        return new Rect(low.X, low.Y, size.X, size.Y);
    }
}
