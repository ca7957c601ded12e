using SkiaSharp;

namespace Tarnhook.Tools.Art.Gear;

/// <summary>A rod by the colours of its parts.</summary>
public sealed record RodSpec(string Id, string Blank, string Trim, string Metal, string Grip, string Reel);

/// <summary>Each rod stretched out, for the game to bend, and as an icon of its reel.</summary>
static class RodPictures
{
    static readonly string[] Code = ["Gear/RodPictures.cs", "Gear/Recolour.cs", "Gear/rod.svg"];

    public static IEnumerable<Recipe> Recipes =>
        Rods.All.SelectMany(rod =>
            new Recipe[]
            {
                new($"rods/{rod.Id}", rod.ToString(), Code, () => SvgPictures.Paint(Drawing(rod), 1)),
                new($"rods/{rod.Id}-icon", rod.ToString(), Code, () => Icon(rod)),
            }
        );

    static string Drawing(RodSpec rod)
    {
        string svg = SourceText.File("Gear/rod.svg");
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

    static SKImage Icon(RodSpec rod)
    {
        using var drawing = SvgPictures.Paint(Drawing(rod), 1);
        return Canvas.Paint(
            256,
            256,
            1,
            c =>
            {
                c.Translate(128, 128);
                c.RotateDegrees(-32);
                c.Scale(.46f);
                c.DrawImage(drawing, -340, -130, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            }
        );
    }
}
