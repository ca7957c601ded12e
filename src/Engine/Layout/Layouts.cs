using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>Asks for sizes and places to be worked out again.</summary>
public static class Layouts
{
    /// <summary>Windows that are built from now on are mirrored: whoever reads from right to left begins there.</summary>
    public static bool RightToLeft { get; set; }

    const int MostRounds = 8;
    static readonly List<Node> Marked = [];
    static readonly Comparison<Node> ByDepth = static (a, b) => Depth(a).CompareTo(Depth(b));

    /// <summary>The size that is just being set is the result of a layout.</summary>
    static bool giving;

    /// <summary>In the next layout step the groups around this node place their children anew.</summary>
    public static void Mark(INode n)
    {
        if (n.NodeOrNone() is not { IsDestroyed: false } node)
            return;
        // The wish of a group can change that of the one above it, so the topmost begins.
        var root = node;
        while (root.Parent is { } above && Arranges(above))
            root = above;
        if (Arranges(root) && !Marked.Contains(root))
            Marked.Add(root);
    }

    /// <summary>Places everything in and below this node at once.</summary>
    public static void Rebuild(INode n)
    {
        if (n.NodeOrNone() is not { IsDestroyed: false } node)
            return;
        // First, as what changes meanwhile needs another round.
        Marked.Remove(node);
        for (int axis = 0; axis < 2; axis++)
        {
            Measure(node, axis);
            Place(node, axis);
        }
    }

    /// <summary>What a cell asks for on an axis.</summary>
    public static (float Min, float Preferred, float Flexible) Wish(INode n, int axis)
    {
        if (n.NodeOrNone() is not { } node)
            return default;
        float min = Best(node, axis, 0),
            preferred = Best(node, axis, 1),
            flexible = Best(node, axis, 2);
        return (min, Math.Max(min, preferred), flexible);
    }

    internal static void Run()
    {
        for (int round = 0; round < MostRounds && Marked.Count > 0; round++)
        {
            Marked.Sort(ByDepth);
            var now = Scratch<Node>.Rent();
            now.AddRange(Marked);
            Marked.Clear();
            foreach (var root in now)
                if (root.ActiveInTree)
                    Rebuild(root);
            Scratch<Node>.Return(now);
        }
    }

    internal static void Reset() => Marked.Clear();

    /// <summary>A child came, went, moved in the order or changed its activity.</summary>
    internal static void ChildrenChanged(Node n)
    {
        if (Arranges(n))
            Mark(n);
    }

    /// <summary>Sets a box as the result of a layout.</summary>
    internal static void Give(Node n, Vector2 min, Vector2 max, Vector2 place, Vector2 delta)
    {
        giving = true;
        n.SetBox(min, max, n.Pivot, place, delta);
        giving = false;
    }

    /// <summary>Boxes have got other sizes; the hooks that hear of it may set more.</summary>
    internal static void Resized(List<Node> all)
    {
        bool given = giving;
        giving = false;
        foreach (var n in all)
            // The group that gave a size places what is directly below it anyway.
            if (Arranges(n) && !(given && n.Parent is { } above && Arranges(above)))
                Mark(n);
    }

    static bool Arranges(Node n)
    {
        foreach (var c in n.Components)
            if (c is LayoutGroup or FitContent && c.On)
                return true;
        return false;
    }

    // A size that is given is told at once, and who hears of it may add or remove parts: so these walks go by index.
    static void Measure(Node n, int axis)
    {
        if (!Arranges(n))
            return;
        for (int i = 0; i < n.Below.Count; i++)
            if (n.Below[i].Active)
                Measure(n.Below[i], axis);
        for (int i = 0; i < n.Components.Count; i++)
            if (n.Components[i] is LayoutGroup { On: true } group)
                Guarded(group, axis, measure: true);
    }

    static void Place(Node n, int axis)
    {
        if (!Arranges(n))
            return;
        for (int i = 0; i < n.Components.Count; i++)
            if (n.Components[i] is FitContent { On: true } fit && (axis == 0 ? fit.Width : fit.Height))
            {
                var delta = n.SizeDelta;
                delta[axis] += Wish(n, axis).Preferred - n.Size[axis];
                Give(n, n.AnchorMin, n.AnchorMax, n.AnchoredPosition, delta);
            }
        for (int i = 0; i < n.Components.Count; i++)
            if (n.Components[i] is LayoutGroup { On: true } group)
                Guarded(group, axis, measure: false);
        for (int i = 0; i < n.Below.Count; i++)
            if (n.Below[i].Active)
                Place(n.Below[i], axis);
    }

    static void Guarded(LayoutGroup group, int axis, bool measure)
    {
        try
        {
            if (measure)
                group.DoMeasure(axis);
            else
                group.DoPlace(axis);
        }
        catch (Exception e)
        {
            EngineLog.Exception(e, group);
        }
    }

    /// <summary>Of those with an opinion the highest priority counts, among equals the largest size.</summary>
    static float Best(Node node, int axis, int which)
    {
        float best = 0;
        int priority = int.MinValue;
        foreach (var c in node.Components)
        {
            if (!c.On || c is not ILayoutSize size || size.Priority < priority)
                continue;
            float value = which switch
            {
                0 => size.Min[axis],
                1 => size.Preferred[axis],
                _ => size.Flexible[axis],
            };
            if (value < 0)
                continue;
            best = size.Priority > priority ? value : Math.Max(best, value);
            priority = size.Priority;
        }
        return best;
    }

    static int Depth(Node n)
    {
        int depth = 0;
        for (var above = n.Parent; above is not null; above = above.Parent)
            depth++;
        return depth;
    }
}
