using SkiaSharp;

namespace Tarnhook.Tools.Art.Gear;

/// <summary>What a rod is built for. All have grip, guides and tip at the same places, so that the game bends any of them.</summary>
public enum RodForm
{
    /// <summary>A cane with a wooden wheel.</summary>
    Willow,
    Spinning,

    /// <summary>Thick, with a drum.</summary>
    Sea,

    /// <summary>A wheel in its grip, a nod at its end.</summary>
    Ice,
}

/// <summary>A rod by its form and the colours of its parts.</summary>
public sealed record RodSpec(
    string Id,
    RodForm Form,
    string Blank,
    string Trim,
    string Metal,
    string Grip,
    string Reel
);

/// <summary>
/// Each rod stretched out, for the game to bend, and as an icon. What is painted of its reel stands beside both: the game
/// gives that other colours.
/// </summary>
static class RodPictures
{
    static readonly string[] Code = ["Gear/RodPictures.cs", "Gear/Recolour.cs"];

    /// <summary>The icon shows the rod from end to end, its long parts shortened: from where to where, and how much is left.</summary>
    static (float From, float To, float Left)[] Parts(RodForm form) =>
        form == RodForm.Ice
            ? [(100, 284, .8f), (284, 584, 1), (584, 704, .6f), (1236, 1420, .6f)]
            : [(0, 284, .38f), (284, 612, 1), (612, 1420, .22f)];

    public static IEnumerable<Recipe> Recipes =>
        Rods.All.SelectMany(rod =>
        {
            string[] code = [.. Code, File(rod)];
            return new Recipe[]
            {
                new($"rods/{rod.Id}", rod.ToString(), code, () => SvgPictures.Paint(Drawing(rod), 1)),
                new($"rods/{rod.Id}-icon", rod.ToString(), code, () => Icon(rod)),
                new($"rods/{rod.Id}-reel", $"{rod.Form}", code, () => Reel(rod, 1)),
                new($"rods/{rod.Id}-icon-reel", $"{rod.Form}", code, () => ReelOfIcon(rod)),
            };
        });

    static string File(RodSpec rod) => $"Gear/rod-{rod.Form.ToString().ToLowerInvariant()}.svg";

    static string Drawing(RodSpec rod)
    {
        string svg = SourceText.File(File(rod));
        foreach (
            var (id, colour) in new[]
            {
                ("blank", rod.Blank),
                ("red", rod.Trim),
                ("gold", rod.Metal),
                ("cork", rod.Grip),
                ("body", rod.Reel),
            }
        )
            svg = Recolour.Gradient(svg, id, colour);
        return svg;
    }

    /// <summary>What lies in the ring of such a rod: the ring alone would be too thin to tell one colour from another.</summary>
    const string WheelOfIce = "#0E3A4C";

    /// <summary>Only where the colour of the reel is to be seen.</summary>
    static SKImage Reel(RodSpec rod, float scale)
    {
        using var light = InColour("#FFFFFF");
        using var dark = InColour("#000000");
        return Canvas.Paint(
            light.Width,
            light.Height,
            1,
            c =>
            {
                using var part = new SKPaint { ColorFilter = SKColorFilter.CreateLumaColor() };
                c.SaveLayer(part);
                c.DrawImage(light, 0, 0, default(SKSamplingOptions));
                using var difference = new SKPaint { BlendMode = SKBlendMode.Difference };
                c.DrawImage(dark, 0, 0, default(SKSamplingOptions), difference);
                c.Restore();
            }
        );

        SKImage InColour(string colour) =>
            SvgPictures.Paint(Drawing(rod).Replace("url(#body)", colour).Replace(WheelOfIce, colour), scale);
    }

    /// <summary>Pixels to a unit of the drawing that an icon is made from.</summary>
    const float Dense = 2;

    static SKImage Icon(RodSpec rod)
    {
        using var drawing = SvgPictures.Paint(Drawing(rod), Dense);
        return Canvas.Paint(
            256,
            256,
            1,
            c =>
            {
                using var edge = new SKPaint
                {
                    ColorFilter = SKColorFilter.CreateBlendMode(Paints.Ink, SKBlendMode.SrcIn),
                    ImageFilter = SKImageFilter.CreateDilate(3.5f, 3.5f),
                };
                c.SaveLayer(edge);
                Shorten(rod, drawing, c);
                c.Restore();
                Shorten(rod, drawing, c);
            }
        );
    }

    static SKImage ReelOfIcon(RodSpec rod)
    {
        using var reel = Reel(rod, Dense);
        return Canvas.Paint(256, 256, 1, c => Shorten(rod, reel, c));
    }

    static void Shorten(RodSpec rod, SKImage drawing, SKCanvas c)
    {
        const float Size = .49f;
        c.Save();
        c.Translate(17, 223);
        c.RotateDegrees(-45);
        c.Scale(Size);
        float at = 0;
        foreach (var (from, to, left) in Parts(rod.Form))
        {
            float wide = (to - from) * left;
            c.DrawImage(
                drawing,
                SKRect.Create(from * Dense, 0, (to - from) * Dense, drawing.Height),
                // a little over the next one, or a gap would show
                SKRect.Create(at, -76, wide + .6f, drawing.Height / Dense),
                new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)
            );
            at += wide;
        }
        c.Restore();
    }
}
