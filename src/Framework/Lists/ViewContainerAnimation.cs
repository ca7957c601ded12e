using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>Whether the elements of a list come or go.</summary>
public enum ViewContainerAnimationMode
{
    Show = 0,
    Hide = 1,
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

/// <summary>The animations of a list, each of which may be absent.</summary>
public sealed class ViewContainerAnimationLibrary
{
    public ViewContainerAnimation? Show { get; set; }
    public ViewContainerAnimation? Hide { get; set; }
    public DynamicLayoutReorderAnimation? Reorder { get; set; }
}

/// <summary>The whole list fades in, or out.</summary>
public sealed class ViewContainerFadeAnimation(float time = .2f, Curve? easing = null) : ViewContainerAnimation
{
    public override Task Play(
        ViewContainer container,
        Adapter adapter,
        ViewContainerAnimationMode mode,
        CancellationToken ct
    )
    {
        var group = container.Get<CanvasGroup>() ?? container.Node.Add(new CanvasGroup());
        var (from, to) = mode == ViewContainerAnimationMode.Show ? (0, 1) : (1, 0);
        return Sequence.RunAsync(container, ct, Step.Value(from, to, time, a => group.Alpha = a, easing ?? Curve.Line));
    }
}

/// <summary>One element after another comes or goes: <c>list.Animations.Show = ViewContainerPerElementAnimation.Grow()</c>.</summary>
/// <param name="begin">Takes an element in its place, and gives what shows it so far: 0 for not at all, 1 as it stands in the list.</param>
public sealed class ViewContainerPerElementAnimation(
    Func<Node, Action<float>> begin,
    float time = .2f,
    float delayBetweenElements = .1f,
    Curve? easing = null
) : ViewContainerAnimation
{
    /// <summary>The others are there at once.</summary>
    public Func<ViewContainerCreatedElement, bool>? Filter { get; init; }

    /// <summary>Who comes first; without it, in the order of the list.</summary>
    public Comparison<ViewContainerCreatedElement>? Order { get; init; }

    /// <summary>Seconds before the first one.</summary>
    public float InitialDelay { get; init; }

    /// <summary>Seconds from the first element to the one with this number, where they do not follow evenly.</summary>
    public Func<int, float>? TimeShift { get; init; }

    public static ViewContainerPerElementAnimation Grow(float time = .2f, float delayBetweenElements = .1f) =>
        new(static e => at => e.Scale = new(at, at, 1), time, delayBetweenElements, Curve.OutBack);

    /// <summary>Each is there in half the time, and jumps once with what is left of it.</summary>
    public static ViewContainerPerElementAnimation GrowAndPunch(
        float time = .3f,
        float delayBetweenElements = .1f,
        float punch = .2f
    ) =>
        new(
            e =>
                at =>
                {
                    var size = at < .5f ? at * 2 : 1 + punch * MathF.Sin((at - .5f) * MathF.Tau) * (2 - 2 * at);
                    e.Scale = new(size, size, 1);
                },
            time,
            delayBetweenElements,
            Curve.Line
        );

    public static ViewContainerPerElementAnimation Fade(float time = .2f, float delayBetweenElements = .1f) =>
        new(
            static e =>
            {
                var group = e.Get<CanvasGroup>() ?? e.Add(new CanvasGroup());
                return at => group.Alpha = at;
            },
            time,
            delayBetweenElements,
            Curve.Line
        );

    /// <summary>From so far away to its place, or back there.</summary>
    public static ViewContainerPerElementAnimation Move(
        Vector2 delta,
        float time = .2f,
        float delayBetweenElements = .2f
    ) =>
        new(
            e =>
            {
                var home = e.AnchoredPosition;
                return at => e.AnchoredPosition = home + delta * (1 - at);
            },
            time,
            delayBetweenElements
        );

    /// <summary>From as far away as a part is large when it begins: from beside a panel, whatever its width.</summary>
    /// <param name="offsetMultiplier">How many of its widths and heights.</param>
    public static ViewContainerPerElementAnimation Move(
        INode sizeSource,
        Vector2 offsetMultiplier,
        Vector2 additionalOffset = default,
        float time = .2f,
        float delayBetweenElements = .2f
    ) =>
        new(
            e =>
            {
                var (home, delta) = (e.AnchoredPosition, (sizeSource.Node.Size + additionalOffset) * offsetMultiplier);
                return at => e.AnchoredPosition = home + delta * (1 - at);
            },
            time,
            delayBetweenElements
        );

    /// <summary>The last element of the list comes first.</summary>
    public static Comparison<ViewContainerCreatedElement> SwapAnimationOrder =>
        static (a, b) => b.Position.CompareTo(a.Position);

    /// <summary>Elements from the top down, or from left to right.</summary>
    public static Comparison<ViewContainerCreatedElement> WorldPositionOrder(bool across = false, bool reverse = false)
    {
        var sign = reverse ? -1 : 1;
        return (a, b) =>
            sign
            * (
                across
                    ? a.Element.WorldPosition.X.CompareTo(b.Element.WorldPosition.X)
                    : b.Element.WorldPosition.Y.CompareTo(a.Element.WorldPosition.Y)
            );
    }

    public override async Task Play(
        ViewContainer container,
        Adapter adapter,
        ViewContainerAnimationMode mode,
        CancellationToken ct
    )
    {
        var elements = container.CreatedElements.Where(e => Filter?.Invoke(e) ?? true).ToList();
        elements.Sort(Order ?? (static (a, b) => a.Position.CompareTo(b.Position)));
        var (from, to) = mode == ViewContainerAnimationMode.Show ? (0, 1) : (1, 0);
        var shown = elements.ConvertAll(e => (e.Element, Show: begin(e.Element)));
        foreach (var (_, show) in shown)
            show(from);
        try
        {
            await Sequence.RunAsync(
                container,
                ct,
                [
                    .. shown.Select(
                        (each, i) =>
                            Step.Insert(
                                InitialDelay + (TimeShift?.Invoke(i) ?? i * delayBetweenElements),
                                Step.Value(from, to, time, each.Show, easing)
                            )
                    ),
                ]
            );
        }
        finally
        {
            // They are used again.
            foreach (var (element, show) in shown)
                if (!element.IsGone)
                    show(1);
        }
    }
}
