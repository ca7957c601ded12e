using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>Tells whenever its node has got another size.</summary>
public sealed class NotifyRectSizeChanged : Component
{
    public event Action<NotifyRectSizeChanged>? onChanged;

    protected override void WhenResized() => onChanged?.Invoke(this);
}

/// <summary>Beside a group that leaves its children their sizes: it places them anew when one of them grows or shrinks.</summary>
public sealed class TrackChildrenSize : Component
{
    readonly List<NotifyRectSizeChanged> children = [];
    bool updateRequired;

    /// <summary>However many have changed, once in a frame is enough.</summary>
    public void Flush()
    {
        updateRequired = false;
        Layouts.Rebuild(this);
    }

    protected override void WhenCreated() => UpdateChildrenList();

    protected override void WhenChildrenChanged() => UpdateChildrenList();

    protected override void WhenDestroyed() => DetachFromChildren();

    protected override void AfterFrames()
    {
        if (updateRequired)
            Flush();
    }

    void UpdateChildrenList()
    {
        DetachFromChildren();
        foreach (var child in Node.Children)
            if (child.Active)
            {
                var notifier = child.Get<NotifyRectSizeChanged>() ?? child.Add(new NotifyRectSizeChanged());
                notifier.onChanged += OnChildrenRectChanged;
                children.Add(notifier);
            }
    }

    void DetachFromChildren()
    {
        foreach (var child in children)
            child.onChanged -= OnChildrenRectChanged;
        children.Clear();
    }

    void OnChildrenRectChanged(NotifyRectSizeChanged child) => updateRequired = true;
}
