namespace Tarnhook.Framework.Lists;

/// <summary>Another one each time.</summary>
public sealed class RandomOrder : IElementOrder
{
    readonly Dictionary<int, int> lots = [];

    public void Begin() => lots.Clear();

    public int Compare(ViewContainerCreatedElement a, ViewContainerCreatedElement b) => Lot(a).CompareTo(Lot(b));

    int Lot(ViewContainerCreatedElement element) =>
        lots.TryGetValue(element.Position, out var lot) ? lot : lots[element.Position] = Random.Shared.Next();
}

/// <summary>The last element of the list moves first.</summary>
public sealed class SwapAnimationOrder : IElementOrder
{
    public int Compare(ViewContainerCreatedElement a, ViewContainerCreatedElement b) =>
        b.Position.CompareTo(a.Position);
}

/// <summary>From the top down, or from left to right, wherever the list has them.</summary>
public sealed class WorldPositionOrder(bool across = false, bool reverse = false) : IElementOrder
{
    public int Compare(ViewContainerCreatedElement a, ViewContainerCreatedElement b) =>
        (reverse ? -1 : 1)
        * (
            across
                ? a.Element.WorldPosition.X.CompareTo(b.Element.WorldPosition.X)
                : b.Element.WorldPosition.Y.CompareTo(a.Element.WorldPosition.Y)
        );
}

/// <summary>It is there in half the time, and jumps once with what is left of it.</summary>
public sealed class PerItemScaleAndPunchAnimation : IElementAnimation
{
    public float Time { get; init; } = .3f;
    public Curve Easing { get; init; } = Curve.Line;
    public float InitScale { get; init; }

    /// <summary>By which part of its size it jumps.</summary>
    public float Punch { get; init; } = .2f;

    public Action<float> Init(Node element) =>
        at =>
        {
            var size =
                at < .5f
                    ? float.Lerp(InitScale, 1, at * 2)
                    : 1 + Punch * MathF.Sin((at - .5f) * MathF.Tau) * (2 - 2 * at);
            element.Scale = new(size, size, 1);
        };
}
