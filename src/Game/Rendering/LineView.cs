using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Rendering;

/// <summary>The fishing line between two points of the window, which may belong to different canvases.</summary>
public sealed class LineView : Visual
{
    const float Room = 12;
    const int ManyPieces = 8;
    Vector2 from,
        to,
        low;

    public LineView() => CatchesPointer = false;

    /// <summary>In window pixels.</summary>
    public required Func<Vector2> From { get; init; }

    /// <summary>In window pixels.</summary>
    public required Func<Vector2> To { get; init; }

    /// <summary>0 taut, 1 as slack as a line that nobody holds.</summary>
    public float Slack { get; set; } = .5f;

    /// <summary>Cream, or a warning.</summary>
    public Colour Colour
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    } = Colour.Hex("#FFFDF2D9");

    protected override void AfterFrames()
    {
        if (Node.Parent is not { } parent)
            return;
        Vector2 a = parent.FromScreen(From()),
            b = parent.FromScreen(To()),
            sag = (a + b) / 2 - new Vector2(0, Vector2.Distance(a, b) * .28f * Slack);
        if (a == from && b == to && sag == low)
            return;
        (from, to, low) = (a, b, sag);
        // Only as large as the line, so that little is painted anew.
        Vector2 min = Vector2.Min(Vector2.Min(a, b), sag) - new Vector2(Room),
            max = Vector2.Max(Vector2.Max(a, b), sag) + new Vector2(Room);
        Node.Place(new Rect(min.X, min.Y, max.X - min.X, max.Y - min.Y));
        Pieces = [.. Enumerable.Range(0, ManyPieces).Select(i => Piece(i, new(min.X, max.Y)))];
        Changed();
    }

    /// <summary>Around a part of the line, from the upper left corner of the box.</summary>
    Rect Piece(int number, Vector2 corner)
    {
        Vector2 a = (At(number) - corner) * new Vector2(1, -1),
            b = (At(number + 1) - corner) * new Vector2(1, -1),
            min = Vector2.Min(a, b) - new Vector2(Room),
            size = Vector2.Abs(a - b) + new Vector2(2 * Room);
        return new(min.X, min.Y, size.X, size.Y);

        Vector2 At(int piece)
        {
            float way = piece / (float)ManyPieces;
            return Vector2.Lerp(Vector2.Lerp(from, low, way), Vector2.Lerp(low, to, way), way);
        }
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var corner = Node.Parent is null ? Vector2.Zero : Node.RectIn(Node.Parent).Min;
        SKPoint On(Vector2 p) => new(p.X - corner.X, size.Y - (p.Y - corner.Y));
        using var line = new SKPathBuilder();
        line.MoveTo(On(from));
        line.QuadTo(On(low), On(to));
        using var path = line.Detach();
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = 4.5f;
        paint.Color = Colour.Hex("#061A2340");
        c.DrawPath(path, paint);
        paint.StrokeWidth = 2.2f;
        paint.Color = Colour;
        c.DrawPath(path, paint);
    }
}
