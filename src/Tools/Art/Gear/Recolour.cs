using System.Text.RegularExpressions;
using SkiaSharp;

namespace Tarnhook.Tools.Art.Gear;

/// <summary>Drawings that exist in many colours are drawn once, and their colours exchanged.</summary>
static class Recolour
{
    static readonly SKColor Shade = Paints.Colour("#04141C");

    /// <summary>A colour by its place between shade (-1), itself (0) and white (1).</summary>
    public static string Tone(string colour, float light)
    {
        var own = Paints.Colour(colour);
        return Paints.Code(light < 0 ? Paints.Mix(own, Shade, -light) : Paints.Mix(own, SKColors.White, light));
    }

    public static string Colours(string svg, params (string Old, string New)[] pairs) =>
        Regex.Replace(
            svg,
            "#[0-9A-F]{6}",
            code => Array.Find(pairs, pair => pair.Old == code.Value) is { New: { } found } ? found : code.Value
        );

    /// <summary>Gives a gradient three new stops: lit, itself, shaded.</summary>
    public static string Gradient(string svg, string id, string colour)
    {
        string[] stops = [Tone(colour, .5f), colour, Tone(colour, -.62f)];
        return Regex.Replace(
            svg,
            $"<linearGradient id=\"{id}\".*?</linearGradient>",
            gradient =>
            {
                int stop = 0;
                return Regex.Replace(
                    gradient.Value,
                    "stop-color=\"[^\"]*\"",
                    _ => $"stop-color=\"{stops[Math.Min(stop++, 2)]}\""
                );
            }
        );
    }
}
