namespace Tarnhook.Engine;

/// <summary>A node, or a component that stands for its node: most calls take either.</summary>
public interface INode
{
    Node Node { get; }
}
