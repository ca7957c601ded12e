using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Looks;

/// <summary>One property of one object that a switch changes.</summary>
public abstract class Parameter
{
    /// <summary>It still has something to change.</summary>
    internal abstract bool HasTarget { get; }

    /// <summary>The states that have a value of their own.</summary>
    internal abstract IEnumerable<string> States { get; }

    /// <summary>The state is one of them.</summary>
    internal abstract bool Has(string state);

    /// <summary>It switches the node off, or one above it.</summary>
    internal abstract bool Hides(Node node);

    internal abstract void Rename(string oldName, string newName);

    /// <summary>The state takes the value for all that have none.</summary>
    public abstract void RemoveState(string state);

    /// <summary>The same property of the same object, with values of its own.</summary>
    public abstract Parameter CreateCopy();

    internal abstract void ChangeState(string state);

    internal abstract void InitAnimation(string state);

    /// <param name="isFree">See <see cref="StateSwitchPro.IsFree"/>.</param>
    internal abstract void PerformAnimation(float progress, bool isFree);
}

/// <summary>A property with a value for each state, and one for all states that have none.</summary>
/// <param name="blend">The value between two others; without it the value jumps half-way, or at once in a free switch.</param>
public sealed class Parameter<TTarget, TValue>(
    TTarget target,
    Func<TTarget, TValue> getValue,
    Action<TTarget, TValue> setValue,
    Func<TValue, TValue, float, TValue>? blend,
    TValue defaultValue,
    params (string State, TValue Value)[] values
) : Parameter
    where TTarget : class
{
    TValue from = default!;
    TValue to = default!;

    internal override bool HasTarget => !target.IsGone;
    internal override IEnumerable<string> States => values.Select(v => v.State);

    internal override bool Has(string state)
    {
        foreach (var each in values)
            if (each.State == state)
                return true;
        return false;
    }

    internal override bool Hides(Node node)
    {
        if (typeof(TValue) != typeof(bool))
            return false;
        for (var at = node; at is not null; at = at.Parent)
            if (ReferenceEquals(at, target))
                return true;
        return false;
    }

    internal override void Rename(string oldName, string newName)
    {
        for (var i = 0; i < values.Length; i++)
            if (values[i].State == oldName)
                values[i].State = newName;
    }

    public override void RemoveState(string state) => values = [.. values.Where(each => each.State != state)];

    /// <summary>Seen from the next change of look on.</summary>
    public void SetValue(string state, TValue value) =>
        values = [.. values.Where(each => each.State != state), (state, value)];

    public override Parameter CreateCopy() =>
        new Parameter<TTarget, TValue>(target, getValue, setValue, blend, defaultValue, [.. values]);

    internal override void ChangeState(string state) => setValue(target, ValueFor(state));

    internal override void InitAnimation(string state)
    {
        // The live value: a transition that interrupts another goes on from where that was.
        from = getValue(target);
        to = ValueFor(state);
    }

    internal override void PerformAnimation(float progress, bool isFree) =>
        setValue(
            target,
            blend is null
                ? (isFree || progress >= 0.5f ? to : from)
                : blend(from, to, isFree ? progress : Math.Clamp(progress, 0, 1))
        );

    TValue ValueFor(string state)
    {
        foreach (var each in values)
            if (each.State == state)
                return each.Value;
        return defaultValue;
    }
}

/// <summary>The ways to go from one value to another.</summary>
public static class Blends
{
    public static readonly Func<float, float, float, float> Number = static (a, b, t) => a + (b - a) * t;
    public static readonly Func<int, int, float, int> Whole = static (a, b, t) => (int)(a + (b - a) * t);
    public static readonly Func<Vector2, Vector2, float, Vector2> Pair = Vector2.Lerp;
    public static readonly Func<Vector3, Vector3, float, Vector3> Triple = Vector3.Lerp;
    public static readonly Func<Colour, Colour, float, Colour> Colour = Engine.Colour.Mix;
}
