using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>What one element of a list does as it comes, and backwards as it goes.</summary>
public interface IElementAnimation
{
    /// <summary>Seconds.</summary>
    float Time { get; }
    Curve Easing { get; }

    /// <summary>Takes an element in its place, and gives what shows it so far: 0 for not at all, 1 as it stands in the list.</summary>
    Action<float> Init(Node element);
}

/// <summary>Leaves elements of a list out of its animation.</summary>
public interface IElementFilter
{
    bool ShouldElementBeAnimated(Adapter adapter, ViewContainerAnimationMode mode, ViewContainerCreatedElement element);
}

/// <summary>Says which of two elements moves first.</summary>
public interface IElementOrder : IComparer<ViewContainerCreatedElement>
{
    /// <summary>An animation is about to ask.</summary>
    void Begin() { }
}

/// <summary>Says when each element begins.</summary>
public interface IElementSequencer
{
    /// <param name="index">Its place in the order of the animation.</param>
    /// <returns>Seconds from the beginning.</returns>
    float GetTimeShift(ViewContainerCreatedElement element, int index);
}

/// <summary>One after another, at even distances.</summary>
public sealed class LinearSequencer(float delayBetweenElements = .1f, float initialDelay = 0) : IElementSequencer
{
    public float GetTimeShift(ViewContainerCreatedElement element, int index) =>
        initialDelay + delayBetweenElements * index;
}

/// <summary>The further down the list, the quicker they follow each other, so that a long one does not keep anybody waiting.</summary>
/// <param name="time">Seconds between the first two.</param>
/// <param name="targetTime">Seconds between two from this place on.</param>
public sealed class TimeDelayBetweenElements(
    float time = .2f,
    float targetTime = .03f,
    int minimalIndexToChangeTime = 2,
    int maximalIndexToChangeTime = 8
) : IElementSequencer
{
    public float GetTimeShift(ViewContainerCreatedElement element, int index)
    {
        var shift = 0f;
        for (var i = 0; i < index; i++)
            shift += GetTime(i);
        return shift;
    }

    /// <summary>Between the element at this place and the next one.</summary>
    public float GetTime(int index) =>
        float.Lerp(
            time,
            targetTime,
            Math.Clamp(
                (index - minimalIndexToChangeTime) / MathF.Max(1, maximalIndexToChangeTime - minimalIndexToChangeTime),
                0,
                1
            )
        );
}

/// <summary>It fades in.</summary>
public sealed class PerItemFadeAnimation : IElementAnimation
{
    public float Time { get; init; } = .2f;
    public Curve Easing { get; init; } = Curve.Line;

    public Action<float> Init(Node element)
    {
        var group = element.Get<CanvasGroup>() ?? element.Add(new CanvasGroup());
        return at => group.Alpha = at;
    }
}

/// <summary>It grows to its size.</summary>
public sealed class PerItemScaleAnimation : IElementAnimation
{
    public float Time { get; init; } = .2f;
    public Curve Easing { get; init; } = Curve.Line;

    /// <summary>A part of its size from which it grows.</summary>
    public float InitScale { get; init; }

    public Action<float> Init(Node element) =>
        at =>
        {
            var size = float.Lerp(InitScale, 1, at);
            element.Scale = new(size, size, 1);
        };
}

/// <summary>Says how far away an element begins.</summary>
public interface IPerItemTargetOffsetSource
{
    Vector2 GetTargetOffset { get; }
}

/// <summary>As far as a part is large: from beside a panel, whatever its width.</summary>
/// <param name="offsetMultiplier">How many of its widths and heights.</param>
public sealed class RectTransformSizeOffsetSource(
    INode sizeSource,
    Vector2 offsetMultiplier,
    Vector2 additionalOffset = default
) : IPerItemTargetOffsetSource
{
    public Vector2 GetTargetOffset => (sizeSource.Node.Size + additionalOffset) * offsetMultiplier;
}

/// <summary>On an element of a list: it comes from elsewhere than the others.</summary>
public sealed class ComesFrom(Vector2 offset) : Component
{
    public Vector2 Offset => offset;
}

/// <summary>It comes to its place from away.</summary>
public sealed class PerItemMoveAnimation : IElementAnimation
{
    public float Time { get; init; } = .2f;
    public Curve Easing { get; init; } = Curve.EaseOut;

    /// <summary>Where it comes from, seen from its place.</summary>
    public Vector2 TargetOffset { get; init; }

    /// <summary>Asked each time, in place of <see cref="TargetOffset"/>.</summary>
    public IPerItemTargetOffsetSource? OffsetSource { get; init; }

    public Action<float> Init(Node element)
    {
        var (home, away) = (
            element.AnchoredPosition,
            element.Get<ComesFrom>()?.Offset ?? OffsetSource?.GetTargetOffset ?? TargetOffset
        );
        var last = home;
        return at =>
        {
            // The list has scrolled, and the element has another place by now.
            if (element.AnchoredPosition != last)
                home = element.AnchoredPosition;
            element.AnchoredPosition = last = home + away * (1 - at);
        };
    }
}
