using SkiaSharp;

namespace Tarnhook.Tools.Art;

/// <summary>Colours by their code, and mixed.</summary>
static class Paints
{
    /// <summary>Outlines of everything that can be held.</summary>
    public static readonly SKColor Ink = Colour("#0A2530");

    public static SKColor Colour(string code, float alpha = 1) => SKColor.Parse(code).WithAlpha((byte)(alpha * 255));

    public static SKColor Mix(SKColor a, SKColor b, float t)
    {
        byte Channel(byte from, byte to) => (byte)(from + (to - from) * t);
        return new(
            Channel(a.Red, b.Red),
            Channel(a.Green, b.Green),
            Channel(a.Blue, b.Blue),
            Channel(a.Alpha, b.Alpha)
        );
    }

    public static SKColor Darker(this SKColor c, float t) => Mix(c, SKColors.Black, t);

    public static SKColor Lighter(this SKColor c, float t) => Mix(c, SKColors.White, t);

    public static string Code(SKColor c) => $"#{c.Red:X2}{c.Green:X2}{c.Blue:X2}";
}
