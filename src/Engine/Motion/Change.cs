using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>What a step does to the world, from its begin (0) to its end (1).</summary>
abstract class Change
{
    /// <summary>The node whose values change, once the step has begun.</summary>
    public Node? Node { get; protected set; }

    /// <summary>How long it takes when the step was given no length.</summary>
    public virtual float Seconds => 0;

    /// <summary>Remembers the values it starts from.</summary>
    public virtual void Begin() { }

    /// <summary>Sets the value of that moment. A blend below 1 goes only so far from the present value towards it.</summary>
    public virtual void Apply(float t, float blend) { }

    /// <summary>Brings back the values from before the first begin.</summary>
    public virtual void Restore() { }
}

/// <summary>How values of a type are read from a node, written and mixed.</summary>
sealed record Property<T>(Func<Node, T> Get, Action<Node, T> Set, Func<T, T, float, T> Mix);

static class Properties
{
    static readonly Func<Vector3, Vector3, float, Vector3> Mix3 = Vector3.Lerp;
    static readonly Func<Vector2, Vector2, float, Vector2> Mix2 = Vector2.Lerp;

    public static readonly Property<Vector3> Position = new(
        static n => n.Position,
        static (n, v) => n.Position = v,
        Mix3
    );
    public static readonly Property<Vector3> Scale = new(static n => n.Scale, static (n, v) => n.Scale = v, Mix3);
    public static readonly Property<Vector3> Euler = new(static n => n.Euler, static (n, v) => n.Euler = v, Mix3);
    public static readonly Property<Vector2> Anchored = new(
        static n => n.AnchoredPosition,
        static (n, v) => n.AnchoredPosition = v,
        Mix2
    );
    public static readonly Property<float> Alpha = new(
        static n => n.Get<CanvasGroup>()?.Alpha ?? 1,
        static (n, v) => (n.Get<CanvasGroup>() ?? n.Add(new CanvasGroup())).Alpha = v,
        float.Lerp
    );
    public static readonly Property<Vector2> Size = new(static n => n.Size, static (n, v) => n.SetSize(v.X, v.Y), Mix2);
}

/// <summary>A value of a node on its way: where it is at t, seen from where it began.</summary>
sealed class NodeChange<T>(INode target, Property<T> property, Func<T, float, T> way, bool fromFirst = false) : Change
{
    T from = default!;
    T first = default!;
    bool begun;

    public override void Begin()
    {
        Node = target.Node;
        from = property.Get(Node);
        if (!begun)
            first = from;
        // What swings around its start must not take a half-finished swing for it.
        else if (fromFirst)
            from = first;
        begun = true;
    }

    public override void Apply(float t, float blend)
    {
        if (Node is not { IsDestroyed: false } node)
            return;
        var value = way(from, t);
        property.Set(node, blend >= 1 ? value : property.Mix(property.Get(node), value, blend));
    }

    public override void Restore()
    {
        if (begun && Node is { IsDestroyed: false } node)
            property.Set(node, first);
    }
}

sealed class TintChange(Visual visual, Colour to) : Change
{
    Colour from;
    Colour? first;

    public override void Begin()
    {
        Node = visual.Node;
        from = visual.Tint;
        first ??= from;
    }

    public override void Apply(float t, float blend)
    {
        if (!visual.IsDestroyed)
            visual.Tint = Colour.Mix(visual.Tint, Colour.Mix(from, to, t), Math.Min(blend, 1));
    }

    public override void Restore()
    {
        if (first is { } value && !visual.IsDestroyed)
            visual.Tint = value;
    }
}

/// <summary>A number that somebody else puts to use.</summary>
sealed class ValueChange(float from, float to, Action<float> set) : Change
{
    float last;
    bool begun;

    public override void Begin() => (begun, last) = (true, from);

    public override void Apply(float t, float blend) =>
        set(last = float.Lerp(last, float.Lerp(from, to, t), Math.Min(blend, 1)));

    public override void Restore()
    {
        if (begun)
            set(last = from);
    }
}

sealed class WaitChange : Change;

sealed class CallChange(Action call) : Change
{
    public void Call() => call();
}

/// <summary>A whole sequence as one step.</summary>
sealed class InnerChange(Sequence inner) : Change
{
    public override float Seconds => inner.InnerSeconds;

    public override void Begin() => inner.BeginInner();

    public override void Apply(float t, float blend) => inner.MoveInner(t);

    public override void Restore() => inner.Rewind();
}
