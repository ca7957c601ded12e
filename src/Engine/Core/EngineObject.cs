/*
 * Gives nodes and components a lifetime of their own, so that a destroyed object still in memory
 * tests as null and false.
 */
using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Tarnhook.Engine;

/// <summary>What lives in the node tree. A destroyed one equals null and counts as false.</summary>
public abstract class EngineObject
{
    public bool IsDestroyed { get; internal set; }

    public static implicit operator bool([NotNullWhen(true)] EngineObject? o) => o is { IsDestroyed: false };

    /// <summary>
    /// Two different destroyed objects stay unequal, as one side must really be null; Equals and
    /// the hash go by reference, so destruction changes neither.
    /// </summary>
    public static bool operator ==(EngineObject? a, EngineObject? b) =>
        ReferenceEquals(a, b)
        || (a is null or { IsDestroyed: true } && b is null or { IsDestroyed: true } && (a is null || b is null));

    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    public override bool Equals(object? other) => ReferenceEquals(this, other);

    public override int GetHashCode() => RuntimeHelpers.GetHashCode(this);
}
