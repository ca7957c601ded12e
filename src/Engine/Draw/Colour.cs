using System.Globalization;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>A colour; each part 0 to 1, not premultiplied.</summary>
public readonly record struct Colour(float R, float G, float B, float A = 1)
{
    public static Colour White { get; } = new(1, 1, 1);

    /// <summary>Reads "#RRGGBB", "#RRGGBBAA", "#RGB" or "#RGBA", with or without the sign. Anything else is white.</summary>
    public static Colour Hex(string code)
    {
        var digits = code.AsSpan().Trim().TrimStart('#');
        if (!uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint v))
            return White;
        return digits.Length switch
        {
            3 => new Colour((v >> 8 & 15) / 15f, (v >> 4 & 15) / 15f, (v & 15) / 15f),
            4 => new Colour((v >> 12 & 15) / 15f, (v >> 8 & 15) / 15f, (v >> 4 & 15) / 15f, (v & 15) / 15f),
            6 => new Colour((v >> 16 & 255) / 255f, (v >> 8 & 255) / 255f, (v & 255) / 255f),
            8 => new Colour((v >> 24 & 255) / 255f, (v >> 16 & 255) / 255f, (v >> 8 & 255) / 255f, (v & 255) / 255f),
            _ => White,
        };
    }

    public static Colour Mix(Colour a, Colour b, float t) =>
        new(a.R + (b.R - a.R) * t, a.G + (b.G - a.G) * t, a.B + (b.B - a.B) * t, a.A + (b.A - a.A) * t);

    public static Colour operator *(Colour a, Colour b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public static implicit operator SKColor(Colour c) => new(Byte(c.R), Byte(c.G), Byte(c.B), Byte(c.A));

    static byte Byte(float part) => (byte)Math.Clamp(part * 255 + 0.5f, 0, 255);
}
