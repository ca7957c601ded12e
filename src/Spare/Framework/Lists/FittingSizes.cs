namespace Tarnhook.Framework.Lists;

/// <summary>Its node fills the one above, also when it comes under another one.</summary>
public sealed class ParentFitter : Component
{
    public void SetDirty()
    {
        // A canvas has the size of the screen, and gives its children theirs.
        if (this.Running && Node.Parent is { } parent && parent.Get<Canvas>() is null)
            Node.Place(At.Fill);
    }

    protected override void WhenEnabled() => SetDirty();

    protected override void WhenReparented() => SetDirty();
}
