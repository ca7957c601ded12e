using System.Globalization;
using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;

namespace Tarnhook.Tools.Art;

/// <summary>
/// Every SVG file under art/ becomes a picture of the same name: as wide as its width says, else at twice the size of its
/// drawing.
/// </summary>
static class SvgPictures
{
    const float Scale = 2;

    public static IEnumerable<Recipe> Recipes(string folder) =>
        from file in Directory
            .EnumerateFiles(folder, "*.svg", SearchOption.AllDirectories)
            .Order(StringComparer.Ordinal)
        let asset = Path.ChangeExtension(Path.GetRelativePath(folder, file), null).Replace('\\', '/')
        let text = File.ReadAllText(file)
        select new Recipe(asset, text, ["SvgPictures.cs"], () => Paint(text, ScaleOf(text)))
        {
            // Small ones keep every edge.
            Quality = Box(text)[2] > 200 ? 94 : 101,
        };

    public static SKImage Paint(string text, float scale)
    {
        string box =
            (string?)XDocument.Parse(text).Root!.Attribute("viewBox") ?? throw new FormatException("no viewBox");
        float[] at = [.. box.Split(' ').Select(n => float.Parse(n, CultureInfo.InvariantCulture))];
        using var svg = new SKSvg();
        svg.FromSvg(text);
        var size = new SKImageInfo((int)MathF.Ceiling(at[2] * scale), (int)MathF.Ceiling(at[3] * scale));
        using var surface = SKSurface.Create(size);
        surface.Canvas.Scale(scale);
        surface.Canvas.Translate(-at[0], -at[1]);
        surface.Canvas.DrawPicture(svg.Picture);
        return surface.Snapshot();
    }

    static float ScaleOf(string text) =>
        (float?)XDocument.Parse(text).Root!.Attribute("width") is { } width ? width / Box(text)[2] : Scale;

    /// <summary>Left, top, width and height of the drawing.</summary>
    static float[] Box(string text)
    {
        string box =
            (string?)XDocument.Parse(text).Root!.Attribute("viewBox") ?? throw new FormatException("no viewBox");
        return [.. box.Split(' ').Select(n => float.Parse(n, CultureInfo.InvariantCulture))];
    }
}
