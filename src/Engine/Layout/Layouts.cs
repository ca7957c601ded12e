namespace Tarnhook.Engine;

/// <summary>Asks for sizes and places to be worked out again.</summary>
public static class Layouts
{
    /// <summary>A child came, went, moved in the order or changed its activity.</summary>
    internal static void ChildrenChanged(Node n) { }

    internal static void Resized(Node n) { }
}
