using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Rendering;

/// <summary>A smooth line through all of its points: a path on a map, the way of a hunt.</summary>
public sealed class CurvedLineRenderer : Visual
{
    Vector2[] smooth = [];

    public CurvedLineRenderer() => CatchesPointer = false;

    /// <summary>From the middle of its box, y up.</summary>
    public IReadOnlyList<Vector2> Points
    {
        get;
        set
        {
            field = [.. value];
            smooth = LineSmoother.SmoothLine(field, LineSegmentSize);
            Changed();
        }
    } = [];

    /// <summary>Between two points of the smooth line, in units.</summary>
    public float LineSegmentSize { get; init; } = 8;
    public float LineWidth { get; init; } = 10;

    /// <summary>None for one that is equally wide throughout.</summary>
    public float? EndWidth { get; init; }
    public Colour Colour { get; init; } = Colour.White;

    /// <summary>A picture that runs along it, as wide as the line; without one it has its colour alone.</summary>
    public Art? Background
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>How much of it is drawn, from its beginning.</summary>
    public float FillRatio
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    } = 1;

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var count = (int)MathF.Round(Math.Clamp(FillRatio, 0, 1) * (smooth.Length - 1));
        (paint.Style, paint.StrokeCap, paint.Color) = (SKPaintStyle.Stroke, SKStrokeCap.Round, Colour);
        var passed = 0f;
        for (var i = 0; i < count; i++)
        {
            paint.StrokeWidth = float.Lerp(LineWidth, EndWidth ?? LineWidth, i / (float)(smooth.Length - 1));
            var (from, to) = (At(smooth[i]), At(smooth[i + 1]));
            using var background = Background is { } picture
                ? Along(picture, from, to, paint.StrokeWidth, passed)
                : null;
            paint.Shader = background;
            c.DrawLine(from, to, paint);
            passed += SKPoint.Distance(from, to);
        }
        paint.Shader = null;

        SKPoint At(Vector2 point) => new(size.X / 2 + point.X, size.Y / 2 - point.Y);
    }

    /// <param name="passed">So much of the line lies before this piece.</param>
    static SKShader Along(Art picture, SKPoint from, SKPoint to, float width, float passed)
    {
        var way = to - from;
        var scale = width / picture.Size.Y;
        return picture.Pixels.ToShader(
            SKShaderTileMode.Repeat,
            SKShaderTileMode.Clamp,
            new SKSamplingOptions(SKFilterMode.Linear),
            SKMatrix
                .CreateTranslation(from.X, from.Y)
                .PreConcat(SKMatrix.CreateRotation(MathF.Atan2(way.Y, way.X)))
                .PreConcat(SKMatrix.CreateScaleTranslation(scale, scale, -passed, -width / 2))
        );
    }
}

/// <summary>Rounds off a chain of points without leaving out any.</summary>
public static class LineSmoother
{
    public static Vector2[] SmoothLine(IReadOnlyList<Vector2> points, float segmentSize)
    {
        var smooth = new List<Vector2>();
        for (var i = 0; i < points.Count; i++)
        {
            smooth.Add(points[i]);
            if (i + 1 == points.Count)
                break;
            var pieces = segmentSize > 0 ? (int)(Vector2.Distance(points[i], points[i + 1]) / segmentSize) : 0;
            for (var j = 1; j < pieces; j++)
                smooth.Add(Between(i, j / (float)pieces));
        }
        return [.. smooth];

        // Each point is passed in the direction from the one before it to the one after.
        Vector2 Between(int i, float t)
        {
            var (from, to) = (points[i], points[i + 1]);
            Vector2 leaving = Slope(i),
                arriving = Slope(i + 1);
            float t2 = t * t,
                t3 = t2 * t;
            return (2 * t3 - 3 * t2 + 1) * from
                + (t3 - 2 * t2 + t) * leaving
                + (3 * t2 - 2 * t3) * to
                + (t3 - t2) * arriving;
        }

        Vector2 Slope(int i) =>
            i == 0 ? points[1] - points[0]
            : i == points.Count - 1 ? points[i] - points[i - 1]
            : (points[i + 1] - points[i - 1]) / 2;
    }
}

/// <summary>Points of a wave, of which each line shows its own share.</summary>
public sealed class SineWaveLineGenerator
{
    public required IReadOnlyList<CurvedLineRenderer> Lines { get; init; }
    public float TotalLength { get; init; } = 600;
    public float Height { get; init; } = 40;

    /// <summary>Waves over the whole length.</summary>
    public float Frequency { get; init; } = 3;

    /// <summary>In radians.</summary>
    public float Phase { get; init; }
    public float PointDistance { get; init; } = 10;

    /// <summary>Which place of the wave lies in the middle of the box, as shares of its length and height.</summary>
    public Vector2 Pivot { get; init; } = new(.5f, 0);

    public IReadOnlyList<float> LineFillRatio
    {
        get;
        set
        {
            field = value;
            foreach (var (line, ratio) in Lines.Zip(value))
                line.Points = Wave(ratio);
        }
    } = [];

    public Vector2 GetPositionAtPointRatio(float location) =>
        new(
            TotalLength * (location - Pivot.X),
            Height * (Pivot.Y + MathF.Sin(Phase + Frequency * MathF.Tau * location))
        );

    Vector2[] Wave(float ratio)
    {
        var count = PointDistance > 0 ? (int)MathF.Ceiling(TotalLength / PointDistance * ratio) : 0;
        return [.. Enumerable.Range(0, count).Select(i => GetPositionAtPointRatio(i / (float)count * ratio))];
    }
}
