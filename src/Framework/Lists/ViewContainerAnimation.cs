using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>Whether the elements of a list come or go.</summary>
public enum ViewContainerAnimationMode
{
    Show,
    Hide,
}

/// <summary>How the elements of a list come, or go.</summary>
public abstract class ViewContainerAnimation
{
    public abstract Task Play(
        ViewContainer container,
        Adapter adapter,
        ViewContainerAnimationMode mode,
        CancellationToken ct
    );
}

/// <summary>What has happened to an element of a list whose order has changed.</summary>
public enum ViewContainerReorderType
{
    Normal = 0,
    Added = 1,
    Removed = 2,

    /// <summary>It has been put in its place by hand: an animation leaves it alone.</summary>
    Manual = 3,
}

/// <summary>An element on its way from one place to another.</summary>
public readonly record struct ViewContainerReorderElement(
    ViewContainerReorderType Type,
    Node Element,
    int OldPosition,
    int NewPosition,
    Rect OldRect,
    Rect NewRect
);

/// <summary>Moves the elements of a list to their new places. They stand at their new places already.</summary>
public abstract class DynamicLayoutReorderAnimation
{
    /// <summary>An element whose old place carries this value is put in its new one by hand.</summary>
    public const string MANUAL_ORDER_TAG = "ReorderElement_Manual";

    public abstract Task Play(
        ViewContainer container,
        IReadOnlyList<ViewContainerReorderElement> reorder,
        CancellationToken ct
    );
}

/// <summary>The animations of a list, each of which may be absent.</summary>
public sealed class ViewContainerAnimationLibrary
{
    public ViewContainerAnimation? Show { get; set; }
    public ViewContainerAnimation? Hide { get; set; }
    public DynamicLayoutReorderAnimation? Reorder { get; set; }
}

/// <summary>One element after another comes or goes: <c>list.Animations.Show = ViewContainerPerElementAnimation.Grow()</c>.</summary>
/// <param name="show">Shows an element so far: 0 for not at all, 1 as it stands in the list.</param>
public sealed class ViewContainerPerElementAnimation(
    Action<Node, float> show,
    float time = .2f,
    float delayBetweenElements = .1f,
    Curve? easing = null
) : ViewContainerAnimation
{
    public static ViewContainerPerElementAnimation Grow(float time = .2f, float delayBetweenElements = .1f) =>
        new(static (e, at) => e.Scale = new(at, at, 1), time, delayBetweenElements, Curve.OutBack);

    public override async Task Play(
        ViewContainer container,
        Adapter adapter,
        ViewContainerAnimationMode mode,
        CancellationToken ct
    )
    {
        var elements = container.CreatedElements.OrderBy(e => e.Position).Select(e => e.Element).ToArray();
        var (from, to) = mode == ViewContainerAnimationMode.Show ? (0, 1) : (1, 0);
        foreach (var element in elements)
            show(element, from);
        try
        {
            await ListMotion.Play(
                container,
                elements.Select(
                    (element, i) =>
                        Step.Insert(
                            i * delayBetweenElements,
                            Step.Value(from, to, time, at => show(element, at), easing)
                        )
                ),
                ct
            );
        }
        finally
        {
            // They are used again.
            foreach (var element in elements)
                if (!element.IsGone)
                    show(element, 1);
        }
    }
}

/// <summary>All elements move, grow and shrink together.</summary>
public sealed class ConstantTimeReorderAnimation(float time = .25f, Curve? easing = null)
    : DynamicLayoutReorderAnimation
{
    public override async Task Play(
        ViewContainer container,
        IReadOnlyList<ViewContainerReorderElement> reorder,
        CancellationToken ct
    )
    {
        var moves = reorder.Where(each => each.Type != ViewContainerReorderType.Manual).Select(Move).ToArray();
        foreach (var move in moves)
            move(0);
        try
        {
            await ListMotion.Play(
                container,
                moves.Select(move => Step.Insert(0, Step.Value(0, 1, time, move, easing))),
                ct
            );
        }
        finally
        {
            foreach (var move in moves)
                move(1);
            // Its view is used again.
            foreach (var each in reorder)
                if (each is { Type: ViewContainerReorderType.Removed, Element.IsGone: false })
                    each.Element.Scale = Vector3.One;
        }
    }

    /// <summary>Shows the element so far on its way.</summary>
    static Action<float> Move(ViewContainerReorderElement each)
    {
        var element = each.Element;
        if (each.Type != ViewContainerReorderType.Normal)
            return at =>
            {
                var size = each.Type == ViewContainerReorderType.Added ? at : 1 - at;
                if (!element.IsGone)
                    element.Scale = new(size, size, 1);
            };
        var home = element.AnchoredPosition;
        // Rectangles of lists count down from the upper edge.
        var way = new Vector2(each.OldRect.X - each.NewRect.X, each.NewRect.Y - each.OldRect.Y);
        return at =>
        {
            if (!element.IsGone)
                element.AnchoredPosition = home + way * (1 - at);
        };
    }
}

static class ListMotion
{
    public static async Task Play(ViewContainer container, IEnumerable<Step> steps, CancellationToken ct)
    {
        var sequence = container.Node.Add(new Sequence([.. steps]));
        await sequence.PlayAsync(ct);
        sequence.Node.Remove(sequence);
    }
}
