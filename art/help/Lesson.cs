using SkiaSharp;

namespace Tarnhook.Tools.Art.Help;

/// <summary>One picture of the help: a place of the game, and on it what the page is about. Words have no place in it.</summary>
/// <param name="Waters">Side by side. Below the surface with "/deep" behind the name.</param>
/// <param name="Drawing">In SVG, beneath the things.</param>
sealed record Lesson(string Name, string[] Waters, string Drawing, params Thing[] Things)
{
    const int Width = 1008,
        Height = 330,
        Horizon = 118;

    public const string Ink = "#0A2530";
    public const string Line =
        $"stroke=\"{Ink}\" stroke-width=\"5\" stroke-linejoin=\"round\" stroke-linecap=\"round\"";

    public Recipe Recipe(string folder)
    {
        string svg = $"<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 {Width} {Height}\">{Drawing}</svg>";
        return new(
            $"help/{Name}",
            string.Join(' ', Waters) + svg + string.Join(';', Things.AsEnumerable()),
            ["SvgPictures.cs"],
            () => Paint(folder, svg)
        );
    }

    SKImage Paint(string folder, string svg)
    {
        using var surface = SKSurface.Create(new SKImageInfo(Width, Height));
        var c = surface.Canvas;
        PaintWaters(c, folder);
        using var drawing = SvgPictures.Paint(svg, 1);
        Draw(c, drawing, SKRect.Create(Width, Height));
        foreach (var thing in Things)
            Draw(c, folder, thing);
        return surface.Snapshot();
    }

    void PaintWaters(SKCanvas c, string folder)
    {
        float wide = (float)Width / Waters.Length;
        for (int i = 0; i < Waters.Length; i++)
        {
            c.Save();
            c.ClipRect(SKRect.Create(i * wide, 0, wide, Height));
            // Each shows its middle.
            c.Translate((i - (Waters.Length - 1) / 2f) * wide, 0);
            PaintWater(c, Path.Combine(folder, "fishery-" + Waters[i]));
            c.Restore();
            if (i > 0)
                c.DrawRect(SKRect.Create(i * wide - 3, 0, 6, Height), new() { Color = SKColor.Parse(Ink) });
        }
    }

    static void PaintWater(SKCanvas c, string water)
    {
        if (File.Exists(water + ".webp"))
        {
            using var below = SKImage.FromEncodedData(water + ".webp");
            Draw(c, below, SKRect.Create(0, 0, Width, (float)Width * below.Height / below.Width));
            return;
        }
        foreach (string layer in (string[])["water", "sky", "far", "mid"])
        {
            using var picture = SKImage.FromEncodedData(Path.Combine(water, layer + ".webp"));
            float scale = (float)Width / picture.Width,
                high = picture.Height * scale,
                top = layer == "water" ? Horizon : Horizon + 12 * scale - high;
            Draw(c, picture, SKRect.Create(0, top, Width, high));
        }
    }

    static void Draw(SKCanvas c, string folder, Thing thing)
    {
        string file = Path.Combine(folder, thing.Path);
        using var small = SKImage.FromEncodedData(file + ".webp");
        // What would have to grow is drawn anew.
        using var large =
            small.Width < thing.Wide && File.Exists(file + ".svg")
                ? SvgPictures.Paint(File.ReadAllText(file + ".svg"), 4)
                : null;
        var picture = large ?? small;
        float high = thing.Wide * picture.Height / picture.Width;
        c.Save();
        c.Translate(thing.At.X, thing.At.Y);
        c.RotateDegrees(thing.Turn);
        if (thing.LooksBack)
            c.Scale(-1, 1);
        Draw(c, picture, SKRect.Create(-thing.Wide / 2, -high / 2, thing.Wide, high), thing.Alpha);
        c.Restore();
    }

    static void Draw(SKCanvas c, SKImage picture, SKRect place, float alpha = 1)
    {
        using var paint = new SKPaint { Color = SKColors.White.WithAlpha((byte)(255 * alpha)) };
        c.DrawImage(picture, place, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), paint);
    }

    public static string Rings(int x, int y) =>
        $"<g fill=\"none\" stroke=\"#FFF\" stroke-width=\"4\"><ellipse cx=\"{x}\" cy=\"{y}\" rx=\"70\" ry=\"17\" opacity=\".8\"/><ellipse cx=\"{x}\" cy=\"{y}\" rx=\"120\" ry=\"29\" opacity=\".45\"/></g>";

    /// <summary>The way of something, in dots.</summary>
    public static string Way(string path) =>
        $"<path d=\"{path}\" fill=\"none\" stroke=\"#FFF\" stroke-width=\"7\" stroke-linecap=\"round\" stroke-dasharray=\"1 19\"/>";

    /// <summary>Holds a small thing together before a restless ground.</summary>
    public static string Disc(int x, int y, int radius, string fill = "#FFF6E0") =>
        $"<circle cx=\"{x}\" cy=\"{y}\" r=\"{radius}\" fill=\"{fill}\" {Line}/>";

    public static string Arrow(int x, int y, string fill = "#62AC2E") =>
        $"<path d=\"M{x - 44} {y - 16}H{x + 2}V{y - 42}L{x + 48} {y}L{x + 2} {y + 42}V{y + 16}H{x - 44}Z\" fill=\"{fill}\" {Line}/>";
}

/// <param name="Path">Below the folder of all pictures, without its kind.</param>
/// <param name="At">Its middle, in the lesson.</param>
/// <param name="LooksBack">The other way round.</param>
sealed record Thing(string Path, SKPoint At, float Wide, float Turn = 0, float Alpha = 1, bool LooksBack = false);
