using SkiaSharp;

namespace Tarnhook.Rendering;

/// <summary>
/// A thin line of several colours, read from a picture that runs along it again and again. The processor paints its marks
/// four times as fast as the picture itself.
/// </summary>
sealed class Strand
{
    readonly SKColor ground;
    readonly List<(float From, float To, SKColor Colour)> marks = [];
    readonly float length;

    public Strand(Art picture)
    {
        using var pixels = picture.Pixels.PeekPixels();
        length = picture.Size.X;
        ground = ColourAt(0);
        for (int x = 0, from = -1; x <= pixels.Width; x++)
        {
            bool isMark = x < pixels.Width && !IsLike(ColourAt(x), ground);
            if (isMark && from < 0)
                from = x;
            if (isMark || from < 0)
                continue;
            var colour = ColourAt((from + x) / 2);
            var known = marks.FindIndex(mark => IsLike(mark.Colour, colour));
            marks.Add(
                (from / picture.PixelsPerUnit, x / picture.PixelsPerUnit, known < 0 ? colour : marks[known].Colour)
            );
            from = -1;
        }

        SKColor ColourAt(int x) => pixels.GetPixelColor(x, pixels.Height / 2);
    }

    /// <summary>A packed picture has no two pixels quite alike.</summary>
    static bool IsLike(SKColor a, SKColor b) =>
        Math.Abs(a.Red - b.Red) + Math.Abs(a.Green - b.Green) + Math.Abs(a.Blue - b.Blue) < 80;

    /// <param name="paint">As the line is drawn without it.</param>
    public void Paint(SKCanvas c, SKPath line, SKPaint paint)
    {
        var alpha = paint.Color.Alpha;
        paint.Color = ground.WithAlpha(alpha);
        c.DrawPath(line, paint);
        if (marks.Count == 0)
            return;
        using var way = new SKPathMeasure(line);
        foreach (var same in marks.GroupBy(mark => mark.Colour))
        {
            using var all = new SKPathBuilder();
            foreach (var (from, to, _) in same)
                for (float at = 0; at + from < way.Length; at += length)
                    way.GetSegment(at + from, Math.Min(at + to, way.Length), all, startWithMoveTo: true);
            using var path = all.Detach();
            paint.Color = same.Key.WithAlpha(alpha);
            c.DrawPath(path, paint);
        }
    }
}
