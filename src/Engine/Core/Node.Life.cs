namespace Tarnhook.Engine;

// Becoming active, and being destroyed.
public sealed partial class Node
{
    static readonly List<Node> Doomed = [];

    internal bool IsTop { get; init; }

    /// <summary>Switches the node and all below on or off. The hooks run inside the call.</summary>
    public bool Active
    {
        get;
        set
        {
            if (field == value || IsDestroyed)
                return;
            field = value;
            Parent?.ActivityOfChildChanged();
            RefreshActive();
        }
    } = true;

    /// <summary>Active, as is everything above it up to the top of the tree.</summary>
    public bool ActiveInTree { get; private set; }

    void ActivityOfChildChanged() => Layouts.ChildrenChanged(this);

    internal void RefreshActive()
    {
        bool now = Active && !IsDestroyed && (IsTop || Parent is { ActiveInTree: true });
        if (now == ActiveInTree)
            return;
        var all = Scratch<Component>.Rent();
        Mark(now, all);
        if (now)
            foreach (var c in all)
                c.Create();
        foreach (var c in all)
            c.UpdateEnabled();
        Scratch<Component>.Return(all);
    }

    void Mark(bool activeInTree, List<Component> touched)
    {
        ActiveInTree = activeInTree;
        touched.AddRange(Components);
        foreach (var child in Below)
            if (child.Active && child.ActiveInTree != activeInTree)
                child.Mark(activeInTree, touched);
    }

    /// <summary>Goes at the end of this frame's updates, before anything is drawn.</summary>
    public void Destroy()
    {
        if (!IsDestroyed && !IsTop)
            Doomed.Add(this);
    }

    public void DestroyNow()
    {
        if (IsDestroyed || IsTop)
            return;
        var parent = Parent;
        if (Active)
        {
            // Everything below is told that it stops before anything is told that it goes.
            Active = false;
        }
        var all = Scratch<Component>.Rent();
        Collect(all, Hooks.None);
        // What a hook takes out of here, such as a borrowed part that goes back to its pool, lives on.
        foreach (var c in all)
            if (c.Created && !c.IsDestroyed && c.Owner!.IsWithin(this))
                c.Call(Hooks.WhenDestroyed);
        foreach (var c in all)
        {
            if (c.IsDestroyed || !c.Owner!.IsWithin(this))
                continue;
            c.IsDestroyed = true;
            c.WhenFreed();
        }
        Scratch<Component>.Return(all);

        parent?.Below.Remove(this);
        Parent = null;
        End();
        parent?.ChildrenChanged();
    }

    bool IsWithin(Node top)
    {
        var n = this;
        while (n is not null && !ReferenceEquals(n, top))
            n = n.Parent;
        return n is not null;
    }

    void End()
    {
        IsDestroyed = true;
        ActiveInTree = false;
        foreach (var child in Below)
        {
            child.Parent = null;
            child.End();
        }
        Below.Clear();
        Components.Clear();
        try
        {
            lifetime?.Cancel();
        }
        catch (Exception e)
        {
            EngineLog.Exception(e, this);
        }
    }

    internal static void DestroyMarked()
    {
        // What goes may mark more.
        for (int i = 0; i < Doomed.Count; i++)
            Doomed[i].DestroyNow();
        Doomed.Clear();
    }
}
