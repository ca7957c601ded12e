using System.Globalization;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Common;

/// <summary>Colours as the design writes them.</summary>
public static class ColorHelper
{
    static readonly Colour magenta = new(1, 0, 1);

    public static readonly Colour pleasantWhite = Colour.Hex("#FFFFEE");
    public static readonly Colour pleasantBlack = Colour.Hex("#222222");
    public static readonly Colour pleasantRed = Colour.Hex("#BA0020");
    public static readonly Colour pleasantBlue = Colour.Hex("#42ABC5");
    public static readonly Colour pleasantYellow = Colour.Hex("#FDFD97");
    public static readonly Colour pleasantGreen = Colour.Hex("#73A657");
    public static readonly Colour pleasantOrange = Colour.Hex("#F9804D");

    public static string ToHex(Colour colour) => ToHexOpaque(colour) + Digits(colour.A);

    public static string ToHexOpaque(Colour colour) => Digits(colour.R) + Digits(colour.G) + Digits(colour.B);

    /// <summary>A text that names no colour is a striking magenta; none at all is the default.</summary>
    public static Colour FromHex(string? text, Colour? defaultColour = null)
    {
        if (string.IsNullOrWhiteSpace(text))
            return defaultColour ?? magenta;
        var hex = text.StartsWith('#') ? text[1..] : text;
        var alpha = Part(3) ?? 1;
        return (Part(0), Part(1), Part(2)) is ({ } red, { } green, { } blue)
            ? new(red, green, blue, alpha)
            : GetWithAlpha(magenta, alpha);

        float? Part(int i) =>
            hex.Length >= 2 * i + 2
            && byte.TryParse(
                hex.AsSpan(2 * i, 2),
                NumberStyles.AllowHexSpecifier,
                CultureInfo.InvariantCulture,
                out var part
            )
                ? part / 255f
                : null;
    }

    public static Colour GetWithAlpha(Colour colour, float alpha) => colour with { A = alpha };

    static string Digits(float part) => ((int)MathF.Round(Math.Clamp(part, 0, 1) * 255)).ToString("X2");
}
