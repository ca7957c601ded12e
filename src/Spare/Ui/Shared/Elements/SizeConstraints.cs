using System.Numerics;

namespace Tarnhook.Ui.Shared;

/// <summary>Keeps a group that grows with its content within the share of its parent that its anchors give it.</summary>
public sealed class LayoutAnchoredSizeConstraint : Component, ILayoutSize
{
    public required ILayoutSize layoutGroup;
    public bool constraintX;
    public bool constraintY;

    Vector2 ILayoutSize.Min => Of(layoutGroup.Min);
    Vector2 ILayoutSize.Flexible => Of(layoutGroup.Flexible);
    int ILayoutSize.Priority => layoutGroup.Priority + 1;

    Vector2 ILayoutSize.Preferred =>
        Of(Vector2.Min(layoutGroup.Preferred, (Node.Parent?.Size ?? default) * (Node.AnchorMax - Node.AnchorMin)));

    /// <summary>What is below zero is left to the group itself.</summary>
    Vector2 Of(Vector2 size) => new(constraintX ? size.X : -1, constraintY ? size.Y : -1);
}

/// <summary>Beside a text: it takes no more room than this, and wraps. Then it is as wide as its widest line.</summary>
public sealed class TextMeshProSizePreferredConstraint : Component, ILayoutSize
{
    public required Label text;
    public float maxWidth = float.MaxValue;
    public float maxHeight = float.MaxValue;

    Vector2 ILayoutSize.Min => new(-1);
    Vector2 ILayoutSize.Flexible => new(-1);
    int ILayoutSize.Priority => ((ILayoutSize)text).Priority + 1;
    Vector2 ILayoutSize.Preferred => Vector2.Min(text.Measure(maxWidth: maxWidth), new(float.MaxValue, maxHeight));
}
