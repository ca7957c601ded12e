using SkiaSharp;

namespace Tarnhook.Engine;

public static class CanvasExtensions
{
    /// <summary>
    /// From here on units are pixels of the window, and the origin stands on one. Exactly so, as what is off by the least
    /// fraction is no longer copied, which is many times as quick.
    /// </summary>
    public static void StandOnPixel(this SKCanvas c)
    {
        var m = c.TotalMatrix;
        c.SetMatrix(SKMatrix.CreateTranslation(MathF.Round(m.TransX), MathF.Round(m.TransY)));
    }
}
