using System.Diagnostics.CodeAnalysis;

namespace Tarnhook.Engine;

/// <summary>What can be done with a node or with any of its components.</summary>
public static class NodeExtensions
{
    extension<T>(T? o)
        where T : EngineObject
    {
        /// <summary>The object, or null when it is absent or destroyed: <c>view.Live?.Title</c>.</summary>
        public T? Live => o is { IsDestroyed: false } ? o : null;
    }

    extension([NotNullWhen(false)] object? o)
    {
        /// <summary>Absent or destroyed: for variables of an interface type, which cannot see destruction with ==.</summary>
        public bool IsGone => o is null or EngineObject { IsDestroyed: true };
    }

    extension(INode? n)
    {
        /// <summary>The node, or null for a component that is on none yet.</summary>
        internal Node? NodeOrNone() =>
            n switch
            {
                Node node => node,
                Component c => c.Owner,
                null => null,
                _ => n.Node,
            };
    }

    extension(INode n)
    {
        public T Add<T>(T component)
            where T : Component
        {
            n.Node.Attach(component);
            return component;
        }

        /// <summary>A new last child, which fills this node.</summary>
        public Node Child(string name = "") => n.Child(At.Fill, name);

        public Node Child(At at, string name = "")
        {
            var child = new Node(name);
            child.Place(at, n.Node.IsMirrored);
            if (n.Node.IsDestroyed)
                child.IsDestroyed = true;
            else
                child.SetParent(n);
            return child;
        }

        /// <summary>The first component of a class or interface on this node.</summary>
        public T? Get<T>()
        {
            if (n.NodeOrNone() is { } node)
                foreach (var c in node.Components)
                    if (c is T found)
                        return found;
            return default;
        }

        /// <summary>The nearest one on this node or above it.</summary>
        public T? Above<T>()
        {
            for (var node = n.NodeOrNone(); node is not null; node = node.Parent)
                foreach (var c in node.Components)
                    if (c is T found)
                        return found;
            return default;
        }

        /// <summary>The first one on this node or below it, depth first.</summary>
        public T? Below<T>(bool inactive = false)
        {
            return n.NodeOrNone() is { } node && First(node, inactive, out T? found) ? found : default;
        }

        /// <summary>Adds all on this node and below it to a list, depth first.</summary>
        public void All<T>(List<T> into, bool inactive = false)
        {
            if (n.NodeOrNone() is { } node)
                Gather(node, into, inactive);
        }

        /// <summary>The first node of this name: this one, or any below it.</summary>
        public Node? Find(string name) => n.NodeOrNone() is { } node ? Named(node, name) : null;
    }

    extension(Component c)
    {
        /// <summary>On, and active in the tree.</summary>
        public bool Running => c.Enabled;
    }

    static bool First<T>(Node node, bool inactive, [MaybeNullWhen(false)] out T found)
    {
        foreach (var c in node.Components)
            if (c is T hit)
            {
                found = hit;
                return true;
            }
        foreach (var child in node.Below)
            if ((inactive || child.Active) && First(child, inactive, out found))
                return true;
        found = default;
        return false;
    }

    static void Gather<T>(Node node, List<T> into, bool inactive)
    {
        foreach (var c in node.Components)
            if (c is T hit)
                into.Add(hit);
        foreach (var child in node.Below)
            if (inactive || child.Active)
                Gather(child, into, inactive);
    }

    static Node? Named(Node node, string name)
    {
        if (node.Name == name)
            return node;
        foreach (var child in node.Below)
            if (Named(child, name) is { } found)
                return found;
        return null;
    }
}
