using System.Numerics;
using SkiaSharp;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.BossHunt;

/// <summary>The path of a hunt: a wave of rope through the deep, golden as far as the player has come.</summary>
public sealed class PathLineGenerator : Visual
{
    public PathLineGenerator()
    {
        (Keep, CatchesPointer, Spill) = (true, false, 20);
    }

    /// <summary>From the start of the stretch to its end.</summary>
    public float TotalLength { get; init; } = 1760;
    public float Height { get; init; } = 46;

    /// <summary>Waves on the whole way.</summary>
    public float Frequency { get; init; } = 1.5f;
    public float Phase { get; init; }
    public float PointDistance { get; init; } = 16;

    /// <summary>Where on the way the middle of the line is.</summary>
    public Vector2 Pivot { get; init; } = new(.5f, 0);

    /// <summary>How much of it has been travelled, from 0 to 1.</summary>
    public float LineFillRatio
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>A way that begins anew has a colour of its own.</summary>
    public bool IsRepeatable
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    /// <returns>Seen from the middle of the line, y upwards.</returns>
    public Vector2 GetPositionAtPointRatio(float ratio) =>
        new(TotalLength * (ratio - Pivot.X), Height * (Pivot.Y + MathF.Sin(Phase + ratio * Frequency * MathF.Tau)));

    /// <summary>The points of a line that is filled so far; none for an empty one.</summary>
    public List<Vector2> GetPoints(float fill)
    {
        int count = PointDistance > 0 ? (int)MathF.Ceiling(TotalLength / PointDistance * fill) : 0;
        return count == 0
            ? []
            : [.. Enumerable.Range(0, count + 1).Select(i => GetPositionAtPointRatio(i / (float)count * fill))];
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var tone = IsRepeatable ? Skin.Blue : Skin.Gold;
        Stroke(1, 26, Colour.Hex("#04141CB0"));
        Stroke(1, 16, Colour.Hex("#5E7F88"));
        Stroke(1, 7, Colour.Hex("#A9CBD0"), dashed: true);
        Stroke(LineFillRatio, 18, tone.Deep);
        Stroke(LineFillRatio, 12, tone.Body);
        Stroke(LineFillRatio, 5, tone.Light);
        paint.PathEffect = null;
        paint.Style = SKPaintStyle.Fill;

        void Stroke(float fill, float width, Colour colour, bool dashed = false)
        {
            var points = GetPoints(fill);
            if (points.Count == 0)
                return;
            using var line = new SKPathBuilder();
            foreach (var (i, point) in points.Index())
            {
                var at = new SKPoint(size.X / 2 + point.X, size.Y / 2 - point.Y);
                if (i == 0)
                    line.MoveTo(at);
                else
                    line.LineTo(at);
            }
            using var path = line.Detach();
            using var dash = dashed ? SKPathEffect.CreateDash([14, 16], 0) : null;
            (paint.Style, paint.StrokeWidth, paint.StrokeCap, paint.StrokeJoin) = (
                SKPaintStyle.Stroke,
                width,
                SKStrokeCap.Round,
                SKStrokeJoin.Round
            );
            (paint.Color, paint.PathEffect) = (colour, dash);
            c.DrawPath(path, paint);
            paint.PathEffect = null;
        }
    }
}
