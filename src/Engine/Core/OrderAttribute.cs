namespace Tarnhook.Engine;

/// <summary>The place of a component in the passes over all components; lower ones run first, 0 is usual.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class OrderAttribute(int place) : Attribute
{
    public int Place { get; } = place;
}
