using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>What has happened to an element of a list whose order has changed.</summary>
public enum ReorderType
{
    Normal = 0,
    Added = 1,
    Removed = 2,

    /// <summary>It has been put in its place by hand: an animation leaves it alone.</summary>
    Manual = 3,
}

/// <summary>An element on its way from one place to another.</summary>
/// <param name="OriginalRect">In the list: x from its left edge, y down from its upper one.</param>
public readonly record struct ViewContainerReorderElement(
    ReorderType Type,
    Node Element,
    int OriginalPosition,
    int TargetPosition,
    Rect OriginalRect,
    Rect TargetRect
);

/// <summary>A change of order, as far as it can be seen.</summary>
public sealed record ViewContainerReorder(IReadOnlyList<ViewContainerReorderElement> Elements);

/// <summary>Moves the elements of a list to their new places. They stand at their new places already.</summary>
public abstract class DynamicLayoutReorderAnimation
{
    /// <summary>An element whose old place carries this value is put in its new one by hand.</summary>
    public const string MANUAL_ORDER_TAG = "ReorderElement_Manual";

    public abstract Task Play(ViewContainer layout, ViewContainerReorder data, CancellationToken ct);

    /// <summary>The anchored position that puts the element at a rectangle of the list.</summary>
    public static Vector2 GetAnchoredPosition(Rect rect, Node element)
    {
        var pivot = element.Pivot;
        return new(
            rect.X + rect.Width * pivot.X,
            element.Size.Y * (2 * pivot.Y - 1) - (rect.Y + rect.Height * pivot.Y)
        );
    }
}

/// <summary>All elements move, grow and shrink together.</summary>
public sealed class ConstantTimeReorderAnimation(float time = .25f, Curve? easing = null)
    : DynamicLayoutReorderAnimation
{
    public override async Task Play(ViewContainer layout, ViewContainerReorder data, CancellationToken ct)
    {
        // Who goes the longest way is seen above the others.
        foreach (var each in data.Elements.OrderBy(e => Math.Abs(e.TargetPosition - e.OriginalPosition)))
            if (each.Type == ReorderType.Normal)
                each.Element.SiblingIndex = int.MaxValue;
        UpdateData(data, 0);
        try
        {
            await Sequence.RunAsync(layout, ct, Step.Value(0, 1, time, at => UpdateData(data, at), easing));
        }
        finally
        {
            UpdateData(data, 1);
            // Its view is used again.
            foreach (var each in data.Elements)
                if (each is { Type: ReorderType.Removed, Element.IsGone: false })
                    each.Element.Scale = Vector3.One;
        }
    }

    static void UpdateData(ViewContainerReorder data, float at)
    {
        foreach (var each in data.Elements)
        {
            if (each.Type == ReorderType.Manual || each.Element.IsGone)
                continue;
            if (each.Type == ReorderType.Normal)
                each.Element.AnchoredPosition = Vector2.Lerp(
                    GetAnchoredPosition(each.OriginalRect, each.Element),
                    GetAnchoredPosition(each.TargetRect, each.Element),
                    at
                );
            else
                each.Element.Scale = new(new Vector2(each.Type == ReorderType.Added ? at : 1 - at), 1);
        }
    }
}
