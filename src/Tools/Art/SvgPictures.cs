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
        float[] box = Box(text);
        // Without a size of its own the drawing comes as large as its box, and begins where that does.
        var drawing = XDocument.Parse(text, LoadOptions.PreserveWhitespace);
        drawing.Root!.SetAttributeValue("width", null);
        drawing.Root.SetAttributeValue("height", null);
        using var svg = new SKSvg();
        svg.FromSvg(drawing.ToString(SaveOptions.DisableFormatting));
        var size = new SKImageInfo((int)MathF.Ceiling(box[2] * scale), (int)MathF.Ceiling(box[3] * scale));
        using var surface = SKSurface.Create(size);
        surface.Canvas.Scale(scale);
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
