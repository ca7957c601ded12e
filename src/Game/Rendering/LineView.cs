using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Rendering;

/// <summary>The fishing line between two points of the window, which may belong to different canvases.</summary>
public sealed class LineView : Visual
{
    static readonly Colour Sound = Colour.Hex("#FFFDF2D9");

    const float Room = 12;
    const int Parts = 32,
        PartsInPiece = 4;

    /// <summary>How far the slackest line hangs.</summary>
    const float Lowest = -.56f;

    readonly RodLineElements shapes = new(
        // It runs out behind the bait in a bow, which sinks onto the water.
        [new(Arch(0), 0), new(Arch(.42f), .45f), new(Arch(.3f), .75f), new(Arch(Lowest * LyingSlack), 1)],
        [new(Arch(Lowest), 0), new(Arch(0), 1)],
        Parts,
        1
    );
    readonly Vector2[] points = new Vector2[Parts + 1];
    int count;
    Strand? strand;
    (Vector2 From, Vector2 To, float Progress, LineShapeTypes Type) shown;

    public LineView() => CatchesPointer = false;

    /// <summary>How slack it is where a cast ends.</summary>
    public const float LyingSlack = .45f;

    /// <summary>In window pixels.</summary>
    public required Func<Vector2> From { get; init; }

    /// <summary>In window pixels.</summary>
    public required Func<Vector2> To { get; init; }

    /// <summary>0 taut, 1 as slack as a line that nobody holds.</summary>
    public float Slack
    {
        get;
        set => (field, Thrown) = (value, null);
    } = .5f;

    /// <summary>How far a cast has come, from 0 to 1; none while the line isn't thrown. Slack ends it.</summary>
    public float? Thrown { get; set; }

    /// <summary>How the line itself looks, from left to right and again from the left. Without one it is cream.</summary>
    public Art? Strand
    {
        get;
        set
        {
            if (field == value)
                return;
            strand = value is null ? null : new(value);
            Set(ref field, value);
        }
    }

    /// <summary>Shown in place of its own looks.</summary>
    public Colour? Warning
    {
        get;
        set => Set(ref field, value);
    }

    protected override void AfterFrames()
    {
        if (Node.Parent is not { } parent)
            return;
        var now = (
            parent.FromScreen(From()),
            parent.FromScreen(To()),
            Thrown ?? 1 - Slack,
            Thrown is null ? LineShapeTypes.FIGHTING : LineShapeTypes.THROWING
        );
        if (now == shown)
            return;
        shown = now;
        ConvertNormalizedPointsToShape();
        // Only as large as the line, so that little is painted anew.
        var box = Around(0, count);
        Node.Place(box);
        Pieces =
        [
            .. Enumerable
                .Range(0, (count + PartsInPiece - 2) / PartsInPiece)
                .Select(i => Around(i * PartsInPiece, PartsInPiece + 1))
                .Select(piece => piece with { X = piece.X - box.X, Y = box.YMax - piece.YMax }),
        ];
        Changed();
    }

    void ConvertNormalizedPointsToShape()
    {
        shapes.EvaluateLineShape(shown.Progress, shown.Type, out var shape, out var length);
        var way = shown.To - shown.From;
        var height = way.Length() * shapes.MaxHeightToLengthRatio;
        count = 0;
        if (length <= 0)
            return;
        while (count < Parts && shape[count].X < length)
            points[count] = On(shape[count++]);
        // It ends just where it is cut.
        Vector2 last = shape[count - 1],
            next = shape[count];
        points[count++] = On(Vector2.Lerp(last, next, Math.Clamp((length - last.X) / (next.X - last.X), 0, 1)));

        Vector2 On(Vector2 place) => shown.From + way * place.X + new Vector2(0, height * place.Y);
    }

    Rect Around(int first, int number)
    {
        Vector2 min = shown.From,
            max = shown.From;
        if (first < count)
            min = max = points[first];
        for (var i = first; i < Math.Min(first + number, count); i++)
            (min, max) = (Vector2.Min(min, points[i]), Vector2.Max(max, points[i]));
        return new(min.X - Room, min.Y - Room, max.X - min.X + 2 * Room, max.Y - min.Y + 2 * Room);
    }

    static Curve Arch(float height) => Curve.Of(way => 4 * height * way * (1 - way));

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        if (count < 2)
            return;
        var corner = Node.Parent is null ? Vector2.Zero : Node.RectIn(Node.Parent).Min;
        using var line = new SKPathBuilder();
        line.MoveTo(On(points[0]));
        for (var i = 1; i < count; i++)
            line.LineTo(On(points[i]));
        using var path = line.Detach();
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeJoin = SKStrokeJoin.Round;
        paint.StrokeWidth = 4.5f;
        paint.Color = Colour.Hex("#061A2340");
        c.DrawPath(path, paint);
        paint.StrokeWidth = 2.2f;
        paint.Color = Warning ?? Sound;
        if (strand is not null && Warning is null)
            strand.Paint(c, path, paint);
        else
            c.DrawPath(path, paint);

        SKPoint On(Vector2 p) => new(p.X - corner.X, size.Y - (p.Y - corner.Y));
    }
}
