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

/// <summary>Takes the width of all its active sources together, and the height of the last one.</summary>
public class RectSizeManualGroupMimic : Component
{
    public bool matchWidth;
    public bool matchHeight;

    /// <summary>The target gets the size; otherwise it is only told.</summary>
    public bool setNewSizeManually;
    public List<RectTransformSizeChangedSource> sources = [];
    public Node? target;

    /// <summary>After each source, the last one too.</summary>
    public float spacingX;
    public float spacingY;

    public OrderedDelegate<Vector2> OnSizeChangedEvent { get; } = new();

    public void Refresh()
    {
        if (target.Live is not { } node)
            return;
        float width = matchWidth ? 0 : node.Size.X,
            height = matchHeight ? 0 : node.Size.Y;
        foreach (var source in sources)
        {
            if (source is not { IsDestroyed: false, Node.Active: true })
                continue;
            if (matchWidth)
                width += source.Node.Size.X + spacingX;
            if (matchHeight)
                height = source.Node.Size.Y + spacingY;
        }
        if (setNewSizeManually)
            node.SetSize(width, height);
        OnSizeChangedEvent.Invoke(new(width, height));
    }

    protected override void WhenEnabled()
    {
        foreach (var source in sources)
            source.SetListener(Refresh);
        Refresh();
    }

    protected override void WhenDisabled()
    {
        foreach (var source in sources)
            source.SetListener(null);
    }
}

/// <summary>Gives a node a width or height from outside.</summary>
public class ForceSizeLayoutElement : Component
{
    public Node? target;
    public bool hasForceWidth;
    public bool hasForceHeight;

    public void ForceSize(float width, float height) =>
        (target.Live ?? Node).SetSize(hasForceWidth ? width : null, hasForceHeight ? height : null);
}

/// <summary>Scales a part so that it fits the box of this node, which changes.</summary>
public class ForceScaleToFitSizeLayoutElement : Component
{
    public enum ScaleMode
    {
        None = 0,
        ScaleToFitWidth = 1,
        ScaleToFitHeight = 2,
        ScaleToSize = 3,
    }

    public bool scalerEnabled = true;
    public ScaleMode scaleMode = ScaleMode.ScaleToFitWidth;
    public bool keepAspectRatio = true;
    public Node? sizeSource;

    Node? target;
    LayoutItem? layoutElement;

    public void SetTarget(Node? newTarget, LayoutItem? newLayoutElement)
    {
        (target, layoutElement) = (newTarget, newLayoutElement);
        if (target is null || layoutElement is null)
            EngineLog.Write(LogKind.Error, "Target or LayoutElement is null for dynamic main screen element", this);
        else
            Fit();
    }

    protected override void WhenResized()
    {
        if (scalerEnabled)
            Fit();
    }

    void Fit()
    {
        var size = (sizeSource.Live ?? Node).Size;
        if (target.Live is not { } node || layoutElement.Live is not { } wish || size.X * size.Y < 0.01f)
            return;
        var factor =
            !keepAspectRatio ? 1
            : scaleMode == ScaleMode.None ? node.Scale.X
            : scaleMode == ScaleMode.ScaleToFitHeight ? size.Y / wish.Preferred.Y
            : size.X / wish.Preferred.X;
        if (float.IsFinite(factor) && factor > 0)
            node.Scale = new(factor, factor, 1);
    }
}

/// <summary>Scales a part with the node, from the size that it was drawn for.</summary>
public class RectTransformLayoutElementScaling : Component
{
    public enum ScaleMode
    {
        Horizontal = 0,
        Vertical = 1,
    }

    public ScaleMode scaleMode;

    protected virtual Node? RectTransformTarget => Node;

    protected override void WhenResized()
    {
        if (RectTransformTarget.Live is not { } target || this.Get<LayoutItem>() is not { } wish)
            return;
        var factor = scaleMode == ScaleMode.Vertical ? Node.Size.Y / wish.Preferred.Y : Node.Size.X / wish.Preferred.X;
        if (float.IsFinite(factor) && factor > 0)
            target.Scale = new(factor, factor, 1);
    }
}
