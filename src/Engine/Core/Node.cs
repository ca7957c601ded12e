using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>A place in the tree, with a box, a position and components. Runs while it hangs below <see cref="SceneTree.Top"/>.</summary>
public sealed partial class Node : EngineObject, INode
{
    internal readonly List<Node> Below = [];
    internal readonly List<Component> Components = [];
    CancellationTokenSource? lifetime;

    public Node(string name = "") => Name = name;

    Node INode.Node => this;

    public string Name { get; set; }
    public string Tag { get; set; } = "";
    public string Layer { get; set; } = "";

    /// <summary>Stays when another scene is loaded. Only looked at for the nodes directly in a scene.</summary>
    public bool KeepAcrossScenes { get; set; }

    /// <summary>The template whose copy this is.</summary>
    public ITemplate? MadeBy { get; internal set; }

    public Node? Parent { get; private set; }

    public IReadOnlyList<Node> Children => Below;

    /// <summary>Cancelled when the node is destroyed.</summary>
    public CancellationToken Lifetime
    {
        get
        {
            if (lifetime == null)
            {
                lifetime = new CancellationTokenSource();
                if (IsDestroyed)
                    lifetime.Cancel();
            }
            return lifetime.Token;
        }
    }

    public void SetLayer(string layer, bool below)
    {
        Layer = layer;
        if (below)
            foreach (var child in Below)
                child.SetLayer(layer, true);
    }

    /// <summary>The place among the children of the parent; beyond the end is last.</summary>
    public int SiblingIndex
    {
        get => Parent?.Below.IndexOf(this) ?? 0;
        set
        {
            if (Parent is not { } parent)
                return;
            int now = parent.Below.IndexOf(this),
                wanted = Math.Clamp(value, 0, parent.Below.Count - 1);
            if (now == wanted)
                return;
            parent.Below.RemoveAt(now);
            parent.Below.Insert(wanted, this);
            parent.ChildrenChanged();
        }
    }

    /// <summary>Becomes the last child of <paramref name="parent"/>; with null it leaves the tree and nothing on it runs.</summary>
    public void SetParent(INode? parent, bool keepWorld = false)
    {
        var target = parent.NodeOrNone();
        if (IsDestroyed || IsTop || ReferenceEquals(target, Parent) || target is { IsDestroyed: true })
            return;
        for (var n = target; n is not null; n = n.Parent)
            if (ReferenceEquals(n, this))
                throw new InvalidOperationException($"'{Name}' cannot be put below itself.");

        var kept = keepWorld ? KeepWorld() : default;
        var old = Parent;
        old?.Below.Remove(this);
        Parent = target;
        target?.Below.Add(this);
        // A box that follows nothing keeps its place in the new space too.
        if (isFixed)
            anchored = new Vector2(position.X, position.Y) - (target?.Rect.At(0.5f, 0.5f) ?? default);
        if (keepWorld)
            RestoreWorld(kept);
        else
            ResolveBox(true);

        CallBelow(Hooks.WhenReparented);
        old?.ChildrenChanged();
        target?.ChildrenChanged();
        RefreshActive();
    }

    /// <summary>Takes one component away and destroys it.</summary>
    public void Remove(Component c)
    {
        if (!ReferenceEquals(c.Owner, this) || c.IsDestroyed)
            return;
        c.On = false;
        if (c.Created)
            c.Call(Hooks.WhenDestroyed);
        c.IsDestroyed = true;
        Components.Remove(c);
        c.WhenFreed();
    }

    internal void Attach(Component c)
    {
        if (c.Owner is not null)
            throw new InvalidOperationException($"{c.GetType().Name} is already on '{c.Owner.Name}'.");
        c.Owner = this;
        if (IsDestroyed)
        {
            c.IsDestroyed = true;
            return;
        }
        Components.Add(c);
        if (!Templating.Defers(this))
            c.Build();
        c.Create();
        c.UpdateEnabled();
    }

    void ChildrenChanged()
    {
        Layouts.ChildrenChanged(this);
        CallHere(Hooks.WhenChildrenChanged);
    }

    /// <summary>Calls a hook on the created components of this node while it is active.</summary>
    internal void CallHere(Hooks hook)
    {
        if (Components.Count == 0 || !ActiveInTree)
            return;
        if (Components.Count == 1)
        {
            if (Components[0].Created)
                Components[0].Call(hook);
            return;
        }
        var all = Scratch<Component>.Rent();
        all.AddRange(Components);
        foreach (var c in all)
            if (c.Created && !c.IsDestroyed)
                c.Call(hook);
        Scratch<Component>.Return(all);
    }

    /// <summary>Calls a hook on the created components of this node and all active ones below.</summary>
    internal void CallBelow(Hooks hook)
    {
        if (!ActiveInTree)
            return;
        var all = Scratch<Component>.Rent();
        Collect(all, hook);
        foreach (var c in all)
            if (c.Created && !c.IsDestroyed)
                c.Call(hook);
        Scratch<Component>.Return(all);
    }

    void Collect(List<Component> into, Hooks hook)
    {
        foreach (var c in Components)
            if (hook == Hooks.None || (c.Table.Used & hook) != 0)
                into.Add(c);
        foreach (var child in Below)
            if (child.ActiveInTree || hook == Hooks.None)
                child.Collect(into, hook);
    }

    public override string ToString() => Parent is { IsTop: false } ? $"{Parent}/{Name}" : Name;
}
