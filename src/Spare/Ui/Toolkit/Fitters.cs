using System.Numerics;

namespace Tarnhook.Ui.Toolkit;

/// <summary>Which of several elements counts.</summary>
public enum FitProperty
{
    Highest = 1,
    Lowest = 2,
    Widest = 3,
    Narrowest = 4,
}

/// <summary>Makes a part as high or as wide as one of several others: as the highest of a row, say.</summary>
public sealed class DimensionsFitter(FitProperty property, params INode[] targets) : Component
{
    public bool fitWidth;
    public bool fitHeight;

    /// <summary>Larger than the other by so much.</summary>
    public Vector2 offset;

    /// <summary>The first of those that are alike.</summary>
    public INode GetTargetWidget() =>
        property switch
        {
            FitProperty.Highest => targets.MaxBy(t => t.Node.Size.Y)!,
            FitProperty.Lowest => targets.MinBy(t => t.Node.Size.Y)!,
            FitProperty.Widest => targets.MaxBy(t => t.Node.Size.X)!,
            _ => targets.MinBy(t => t.Node.Size.X)!,
        };

    public void FitToTarget()
    {
        var size = GetTargetWidget().Node.Size + offset;
        Node.SetSize(fitWidth ? size.X : null, fitHeight ? size.Y : null);
    }

    protected override void WhenStarted() => FitToTarget();
}

/// <summary>Stays over the middle of another element, wherever that stands.</summary>
public sealed class AlignWithWidget(INode target) : Component
{
    protected override void AfterFrames()
    {
        if (target.IsGone || Node.Parent is not { } parent)
            return;
        var middle = target.Node.RectIn(parent).At(.5f, .5f);
        if (Vector2.Distance(middle, new(Node.Position.X, Node.Position.Y)) > .01f)
            Node.Position = new(middle, Node.Position.Z);
    }
}
