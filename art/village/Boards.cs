using SkiaSharp;
using Tarnhook.Tools.Art.Fisheries;

namespace Tarnhook.Tools.Art.Village;

/// <summary>What is seen once on the way in, and the inside of the workshop.</summary>
static class Boards
{
    const int Wide = 1200,
        High = 640;

    public static IEnumerable<Recipe> Recipes =>
        [
            Story(1, 300, ("scaffold", 640)),
            Story(2, 1500, ("sawmill-1", -40), ("forge-2", 560)),
            Story(3, 2560, ("workshop-3", -10), ("library-3", 505)),
            new("village/bench", Inside(), ["Village/VillagePainter.cs", "Fisheries/brush.sksl"], PaintInside),
        ];

    /// <summary>A piece of the shore with these houses on it.</summary>
    static Recipe Story(int number, int from, params (string House, int X)[] houses)
    {
        var layers = Panorama.Layers.ToList();
        var drawn = houses.Select(house => (Svg: Houses.DrawingOf(house.House), house.X)).ToList();
        return new(
            $"village/story-{number}",
            string.Concat(layers.Select(layer => layer.Svg))
                + from
                + string.Concat(drawn.Select(each => each.Svg + each.X)),
            ["Village/VillagePainter.cs", "Fisheries/brush.sksl"],
            () =>
            {
                using var surface = SKSurface.Create(new SKImageInfo(Wide, High));
                foreach (var (_, width, svg, touch) in layers)
                {
                    int x = Math.Clamp(from * (width - Wide) / (Panorama.Ground - Wide), 0, width - Wide);
                    using var layer = VillagePainter.Paint(svg, touch, SKRectI.Create(x, 240, Wide, High));
                    surface.Canvas.DrawImage(layer, 0, 0, SKSamplingOptions.Default);
                }
                foreach (var (svg, x) in drawn)
                {
                    using var house = Houses.Paint(svg);
                    surface.Canvas.DrawImage(
                        house,
                        x,
                        Panorama.Street - 240 - Houses.Stands,
                        SKSamplingOptions.Default
                    );
                }
                return surface.Snapshot();
            }
        );
    }

    static SKImage PaintInside() =>
        VillagePainter.Paint(Inside(), new(1.4f, .1f, 0, .16f), SKRectI.Create(0, 0, 1920, 1080));

    /// <summary>Planks in the light of a lamp, a window on the harbour, tools on their nails, the bench.</summary>
    static string Inside()
    {
        var s = new Scenery(31, 1920);
        s.Layer("inside");
        s.Fill("#4A3226");
        s.Planks(0, 1920, 0, 760, 96, "#6E4A34", "#3A261E");
        s.Disc(960, 250, 980, s.Round(960, 250, 980, (0, "#FFD890", .5), (.4, "#FFB860", .2), (1, "#FFB860", 0)));
        (double, double) Wall(double u, double v) => (u * 1920, 700 - v);
        s.Window(Wall, .06, 250, .13, 240, "#D9B07A", "#F0543A", "#9CD0D0");
        s.Window(Wall, .81, 250, .13, 240, "#D9B07A", "#FFC23C", "#9CD0D0");
        foreach (double x in (double[])[560, 700, 840, 1080, 1220, 1360])
            s.Tool(x, 210, 1.5, (int)x / 140 % 3);
        s.Shape("M0 740H1920V800H0Z", "#C08A50");
        s.Shape("M0 740H1920V752H0Z", "#F0CE92");
        s.Shape("M0 800H1920V1080H0Z", "#5A3A26");
        s.Planks(0, 1920, 800, 1080, 130, "#7A5234", "#402A1E");
        s.Shape("M0 800H1920V840H0Z", "#20140E", .45);
        s.Lantern(960, 330, 120);
        return s.Layers.Single().Svg;
    }
}
