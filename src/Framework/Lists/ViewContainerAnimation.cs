using System.Numerics;
using Tarnhook.Engine;
using Tarnhook.Framework.Common;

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
    public override async Task Play(
        ViewContainer container,
        Adapter adapter,
        ViewContainerAnimationMode mode,
        CancellationToken ct
    )
    {
        var group = container.Get<CanvasGroup>() ?? container.Node.Add(new CanvasGroup());
        var (from, to) = mode == ViewContainerAnimationMode.Show ? (0, 1) : (1, 0);
        group.Alpha = from;
        try
        {
            await Sequence.RunAsync(
                container,
                ct,
                Step.Value(from, to, time, a => group.Alpha = a, easing ?? Curve.Line)
            );
        }
        finally
        {
            // What the list shows next may come without an animation.
            if (!group.IsDestroyed)
                group.Alpha = 1;
        }
    }
}

/// <summary>One element after another comes or goes.</summary>
public abstract class ViewContainerOrderedAnimation : ViewContainerAnimation
{
    /// <summary>Elements that one of them refuses are there at once.</summary>
    public IReadOnlyList<IElementFilter> Filters { get; init; } = [];

    /// <summary>Who comes first; without it, in the order of the list.</summary>
    public IElementOrder? Order { get; init; }
    public IElementSequencer Sequencer { get; init; } = new LinearSequencer();

    /// <summary>
    /// Asked each time: until that is done all stand ready, and nothing moves. What the list is given meanwhile ends the wait.
    /// </summary>
    public Func<Task>? Waits { get; init; }

    protected List<ViewContainerCreatedElement> Arrange(
        ViewContainer container,
        Adapter adapter,
        ViewContainerAnimationMode mode
    )
    {
        var elements = container
            .CreatedElements.Where(each => Filters.All(filter => filter.ShouldElementBeAnimated(adapter, mode, each)))
            .ToList();
        Order?.Begin();
        elements.Sort(Order is { } order ? order.Compare : static (a, b) => a.Position.CompareTo(b.Position));
        return elements;
    }

    protected async Task WaitFor(ViewContainer container, CancellationToken ct)
    {
        if (Waits?.Invoke() is { IsCompleted: false } task)
            await Frames.Until(() => task.IsCompleted || container.HasNews, ct);
    }
}

/// <summary>All of them do the same: <c>list.Animations.Show = ViewContainerPerElementAnimation.Grow()</c>.</summary>
/// <param name="animation">What each of them does.</param>
public sealed class ViewContainerPerElementAnimation(IElementAnimation animation) : ViewContainerOrderedAnimation
{
    public static ViewContainerPerElementAnimation Grow(float time = .2f, float delayBetweenElements = .1f) =>
        new(new PerItemScaleAnimation { Time = time, Easing = Curve.OutBack })
        {
            Sequencer = new LinearSequencer(delayBetweenElements),
        };

    public static ViewContainerPerElementAnimation Fade(float time = .2f, float delayBetweenElements = .1f) =>
        new(new PerItemFadeAnimation { Time = time }) { Sequencer = new LinearSequencer(delayBetweenElements) };

    /// <param name="from">Where each comes from, seen from its place.</param>
    public static ViewContainerPerElementAnimation Move(
        Vector2 from,
        float time = .2f,
        float delayBetweenElements = .1f
    ) =>
        new(new PerItemMoveAnimation { Time = time, TargetOffset = from })
        {
            Sequencer = new LinearSequencer(delayBetweenElements),
        };

    public override async Task Play(
        ViewContainer container,
        Adapter adapter,
        ViewContainerAnimationMode mode,
        CancellationToken ct
    )
    {
        var elements = Arrange(container, adapter, mode);
        var (from, to) = mode == ViewContainerAnimationMode.Show ? (0, 1) : (1, 0);
        var shown = elements.ConvertAll(e => (e.Element, Show: animation.Init(e.Element)));
        foreach (var (_, show) in shown)
            show(from);
        try
        {
            await WaitFor(container, ct);
            await Sequence.RunAsync(
                container,
                ct,
                [
                    .. shown.Select(
                        (each, i) =>
                            Step.Insert(
                                Sequencer.GetTimeShift(elements[i], i),
                                Step.Value(from, to, animation.Time, each.Show, animation.Easing)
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
