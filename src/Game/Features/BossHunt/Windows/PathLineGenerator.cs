using System.Numerics;
using SkiaSharp;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.BossHunt;

/// <summary>The path of a hunt: a rope that sags from float to float, golden as far as the player has come.</summary>
public sealed class PathLineGenerator : Visual
{
    public PathLineGenerator()
    {
        (Keep, CatchesPointer, Spill) = (true, false, 20);
    }

    /// <summary>From the start of the stretch to its end.</summary>
    public float TotalLength { get; init; } = 1760;
    public float Height { get; init; } = 24;

    /// <summary>Waves on the whole way.</summary>
    public float Frequency { get; init; } = 3;

    /// <summary>It begins at its highest, where a float holds it.</summary>
    public float Phase { get; init; } = MathF.PI / 2;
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
    public Vector2 GetPositionAtPointRatio(float ratio)
    {
        float onward = TotalLength * (ratio - Pivot.X);
        return new(
            Node.IsMirrored ? -onward : onward,
            Height * (Pivot.Y + MathF.Sin(Phase + ratio * Frequency * MathF.Tau))
        );
    }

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
        Rope(1, Colour.Hex("#A98458"), Colour.Hex("#C9A679"), Colour.Hex("#5E4325"));
        Rope(LineFillRatio, tone.Body, tone.Light, tone.Deep);
        paint.PathEffect = null;
        paint.Style = SKPaintStyle.Fill;

        void Rope(float fill, Colour body, Colour light, Colour twist)
        {
            Stroke(fill, 22, Skin.Ink with { A = .85f });
            Stroke(fill, 15, body);
            Stroke(fill, 6, light);
            Stroke(fill, 15, twist, isTwist: true);
        }

        void Stroke(float fill, float width, Colour colour, bool isTwist = false)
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
            using var dash = isTwist ? SKPathEffect.CreateDash([3, 15], 0) : null;
            (paint.Style, paint.StrokeWidth, paint.StrokeCap, paint.StrokeJoin) = (
                SKPaintStyle.Stroke,
                width,
                isTwist ? SKStrokeCap.Butt : SKStrokeCap.Round,
                SKStrokeJoin.Round
            );
            (paint.Color, paint.PathEffect) = (colour, dash);
            c.DrawPath(path, paint);
            paint.PathEffect = null;
        }
    }
}
