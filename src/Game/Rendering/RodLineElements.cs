using System.Numerics;

namespace Tarnhook.Rendering;

public enum LineShapeTypes
{
    THROWING = 0,
    FIGHTING = 1,
}

/// <summary>
/// How a fishing line lies between its two ends: the way from one to the other goes from 0 to 1, heights are shares of the
/// farthest that it can hang or rise. Its curves are read once, since the line is drawn anew in each frame.
/// </summary>
public sealed class RodLineElements
{
    readonly LinePosition[] throwingLineShapes,
        fightingLineShapes;
    readonly float[][] throwingShapesSamples,
        fightingShapesSamples;
    readonly float[] ends;
    readonly Vector2[] currentLineShape;

    /// <param name="throwing">In the order of their progress, as those of the fight; at least one of each.</param>
    /// <param name="nextPartLengthRatio">Each part is so many times as long as the one before it.</param>
    public RodLineElements(
        IEnumerable<LinePosition> throwing,
        IEnumerable<LinePosition> fighting,
        int numberOfLineParts = 100,
        float nextPartLengthRatio = 1.01f
    )
    {
        (throwingLineShapes, fightingLineShapes) = ([.. throwing], [.. fighting]);
        ends = new float[numberOfLineParts];
        currentLineShape = new Vector2[numberOfLineParts + 1];
        // The last part may reach beyond the end: a line can be cut anywhere up to there.
        var length =
            nextPartLengthRatio == 1
                ? 1f / numberOfLineParts
                : (1 - nextPartLengthRatio) / (1 - MathF.Pow(nextPartLengthRatio, numberOfLineParts - 1));
        float end = 0;
        for (var i = 0; i < numberOfLineParts; i++)
        {
            ends[i] = end += length;
            length = Math.Clamp(length * nextPartLengthRatio, 0, 1);
        }
        throwingShapesSamples = [.. throwingLineShapes.Select(Sample)];
        fightingShapesSamples = [.. fightingLineShapes.Select(Sample)];

        float[] Sample(LinePosition shape) => [.. ends.Select(shape.Curve.At)];
    }

    /// <summary>A height of 1, as a share of the distance between the ends.</summary>
    public float MaxHeightToLengthRatio { get; init; } = .25f;
    public int NumberOfLineParts => ends.Length;

    /// <param name="lineShape">The same array each time.</param>
    /// <param name="length">How much of the way is drawn.</param>
    public void EvaluateLineShape(
        float progress,
        LineShapeTypes shapeType,
        out IReadOnlyList<Vector2> lineShape,
        out float length
    )
    {
        var (shapes, samples) =
            shapeType == LineShapeTypes.THROWING
                ? (throwingLineShapes, throwingShapesSamples)
                : (fightingLineShapes, fightingShapesSamples);
        var next = 0;
        while (next < shapes.Length - 1 && shapes[next].Progress < progress)
            next++;
        var (from, to) = (shapes[Math.Max(next - 1, 0)], shapes[next]);
        var way = next == 0 ? 1 : Math.Clamp((progress - from.Progress) / (to.Progress - from.Progress), 0, 1);
        var (before, after) = (samples[Math.Max(next - 1, 0)], samples[next]);
        for (var i = 0; i < ends.Length; i++)
            currentLineShape[i + 1] = new(ends[i], float.Lerp(before[i], after[i], way));
        length = float.Lerp(from.Length, to.Length, way);
        // Before the first shape the line has not run out that far.
        if (next == 0 && to.Progress > 0)
            length *= Math.Clamp(progress / to.Progress, 0, 1);
        lineShape = currentLineShape;
    }

    public float GetProgressForLastFightingLineShape() => fightingLineShapes[^1].Progress;

    /// <summary>A cast begins with a straight line to where the bait hangs, seen on the way to where it will fall.</summary>
    public void ChangeThrowingStartShape(Vector3 startLinePosition, Vector3 endLinePosition, Vector3 targetPosition)
    {
        Vector3 end = endLinePosition - startLinePosition,
            target = targetPosition - startLinePosition;
        float toEnd = MathF.Sqrt(end.X * end.X + end.Z * end.Z),
            toTarget = MathF.Sqrt(target.X * target.X + target.Z * target.Z),
            slope = (end.Y / toEnd - target.Y / toTarget) / MaxHeightToLengthRatio;
        for (var i = 0; i < ends.Length; i++)
            throwingShapesSamples[0][i] = slope * ends[i];
        throwingLineShapes[0] = throwingLineShapes[0] with { Progress = 0, Length = toEnd / toTarget };
    }

    /// <param name="Progress">Of the cast, or how taut the line is.</param>
    /// <param name="Length">How much of the way is drawn then.</param>
    public readonly record struct LinePosition(Curve Curve, float Progress, float Length = 1);
}
