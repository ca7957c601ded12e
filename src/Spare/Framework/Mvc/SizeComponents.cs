using System.Numerics;

namespace Tarnhook.Framework.Mvc;

/// <summary>Takes the size of another part and somewhat more: the ground behind a text.</summary>
public sealed class RectSizeMimic(RectTransformSizeChangedSource source) : Component
{
    public Vector2 additionalSize;

    protected override void WhenEnabled()
    {
        source.SetListener(Follow);
        Follow();
    }

    protected override void WhenDisabled() => source.SetListener(null);

    void Follow()
    {
        var size = source is { IsDestroyed: false, Running: true } ? source.Node.Size : default;
        Node.SetSize(size.X + additionalSize.X, size.Y + additionalSize.Y);
    }
}

/// <summary>Keeps its pivot at a corner of another part, wherever that goes: a badge at what lies in another window.</summary>
/// <param name="x">In shares of the other one, from its left; with none it keeps its own place on this axis.</param>
/// <param name="y">From below.</param>
public sealed class RectTransformAnchor(INode followed, float? x, float? y) : Component
{
    public Vector2 padding;

    public void Refresh()
    {
        if (followed.IsGone || Node.Parent is not { } parent)
            return;
        var place = followed.Node.RectIn(parent).At(x ?? 0, y ?? 0) + padding;
        var (ownX, ownY, depth) = (Node.Position.X, Node.Position.Y, Node.Position.Z);
        Node.Position = new(x is null ? ownX : place.X, y is null ? ownY : place.Y, depth);
    }

    protected override void AfterFrames() => Refresh();
}
