namespace Tarnhook.Engine;

/// <summary>A behaviour or a picture on a node. The hooks run in the order they stand here.</summary>
public abstract class Component : EngineObject, INode
{
    internal readonly HookTable Table;
    internal bool Built,
        Created,
        Enabled,
        Started;

    /// <summary>Changes whenever the component is enabled or disabled: entries of the passes with an older one are void.</summary>
    internal long Stamp;

    internal Node? Owner;

    protected Component() => Table = HookTable.For(GetType());

    public Node Node =>
        Owner
        ?? throw new InvalidOperationException(
            $"{GetType().Name} is on no node yet; use WhenBuilt for what needs one."
        );

    public bool On
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            UpdateEnabled();
        }
    } = true;

    public static implicit operator Node(Component c) => c.Node;

    /// <summary>All references are set, the creator has not set it up yet. Outside a template: inside Add.</summary>
    protected virtual void WhenBuilt() { }

    /// <summary>For the first time active in the tree.</summary>
    protected virtual void WhenCreated() { }

    /// <summary>All components of the activated tree are created by now.</summary>
    protected virtual void WhenEnabled() { }

    /// <summary>Before its first frame.</summary>
    protected virtual void WhenStarted() { }

    /// <summary>60 times a second.</summary>
    protected virtual void EachStep() { }

    protected virtual void EachFrame() { }

    protected virtual void AfterFrames() { }

    protected virtual void WhenDisabled() { }

    protected virtual void WhenDestroyed() { }

    /// <summary>The size of the node's box has changed.</summary>
    protected virtual void WhenResized() { }

    /// <summary>The node or one above it has another parent.</summary>
    protected virtual void WhenReparented() { }

    protected virtual void WhenChildrenChanged() { }

    /// <summary>A canvas above has changed its place in the order, or is another one.</summary>
    protected virtual void WhenCanvasChanged() { }

    /// <summary>A canvas group above has changed.</summary>
    protected virtual void WhenGroupChanged() { }

    /// <summary>A sequence or animator has changed values of this node.</summary>
    protected virtual void WhenAnimated() { }

    internal void Call(Hooks hook)
    {
        if ((Table.Used & hook) == 0)
            return;
        try
        {
            switch (hook)
            {
                case Hooks.WhenBuilt:
                    WhenBuilt();
                    break;
                case Hooks.WhenCreated:
                    WhenCreated();
                    break;
                case Hooks.WhenEnabled:
                    WhenEnabled();
                    break;
                case Hooks.WhenStarted:
                    WhenStarted();
                    break;
                case Hooks.EachStep:
                    EachStep();
                    break;
                case Hooks.EachFrame:
                    EachFrame();
                    break;
                case Hooks.AfterFrames:
                    AfterFrames();
                    break;
                case Hooks.WhenDisabled:
                    WhenDisabled();
                    break;
                case Hooks.WhenDestroyed:
                    WhenDestroyed();
                    break;
                case Hooks.WhenResized:
                    WhenResized();
                    break;
                case Hooks.WhenReparented:
                    WhenReparented();
                    break;
                case Hooks.WhenChildrenChanged:
                    WhenChildrenChanged();
                    break;
                case Hooks.WhenCanvasChanged:
                    WhenCanvasChanged();
                    break;
                case Hooks.WhenGroupChanged:
                    WhenGroupChanged();
                    break;
                case Hooks.WhenAnimated:
                    WhenAnimated();
                    break;
            }
        }
        catch (Exception e)
        {
            EngineLog.Exception(e, this);
        }
    }

    internal void Build()
    {
        if (Built)
            return;
        Built = true;
        Call(Hooks.WhenBuilt);
    }

    internal void Create()
    {
        if (Created || IsDestroyed || Owner is not { ActiveInTree: true })
            return;
        Created = true;
        Call(Hooks.WhenCreated);
    }

    internal void UpdateEnabled()
    {
        bool wanted = Created && On && !IsDestroyed && Owner is { ActiveInTree: true };
        if (wanted == Enabled)
            return;
        Enabled = wanted;
        Stamp = Passes.NextStamp();
        if (wanted)
            Passes.Join(this);
        EnabledChanged();
        Call(wanted ? Hooks.WhenEnabled : Hooks.WhenDisabled);
    }

    /// <summary>For the engine's own components: runs before the hook, so that a game class need not call its base.</summary>
    internal virtual void EnabledChanged() { }

    /// <summary>
    /// Once, when it has been destroyed, also when it was never active: gives back what the garbage collector does not know
    /// of, and lets go those who live longer.
    /// </summary>
    protected internal virtual void WhenFreed() { }
}
