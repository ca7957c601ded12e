using System.Runtime.Intrinsics;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>
/// Makes pictures smaller, each pixel the mean of those that it covers. The painter's own way takes many times as long, and
/// the first sight of a window waits for it.
/// </summary>
static unsafe class Shrinking
{
    const int Parts = 4;

    /// <summary>Both hold premultiplied pixels of four bytes; the second is no larger in any direction.</summary>
    public static void Copy(SKPixmap from, SKPixmap to)
    {
        float across = from.Width / (float)to.Width,
            down = from.Height / (float)to.Height;
        var share = Vector128.Create(1 / (across * down));
        var half = Vector128.Create(.5f);
        var row = new float[to.Width * Parts];
        fixed (float* sums = row)
            for (int y = 0; y < to.Height; y++)
            {
                Array.Clear(row);
                float top = y * down,
                    end = Math.Min(top + down, from.Height);
                for (int line = (int)top; line < end; line++)
                    Add(Row(from, line), from.Width, sums, to.Width, across, Shared(line, top, end));
                var pixels = Row(to, y);
                for (int x = 0; x < to.Width; x++)
                    pixels[x] = Pixel(Vector128.Load(sums + x * Parts) * share + half);
            }
    }

    static uint* Row(SKPixmap picture, int y) => (uint*)((byte*)picture.GetPixels() + (long)y * picture.RowBytes);

    /// <summary>Adds a row of pixels, of which only a part may belong to the sums.</summary>
    static void Add(uint* line, int width, float* sums, int count, float across, float part)
    {
        for (int x = 0; x < count; x++)
        {
            float left = x * across,
                right = Math.Min(left + across, width);
            int first = (int)left;
            var sum = Colour(line[first]) * Shared(first, left, right);
            int at = first + 1;
            for (; at + 1 <= right; at++)
                sum += Colour(line[at]);
            if (at < right)
                sum += Colour(line[at]) * (right - at);
            (Vector128.Load(sums + x * Parts) + sum * part).Store(sums + x * Parts);
        }
    }

    /// <summary>How much of the pixel at a place lies between two edges.</summary>
    static float Shared(int at, float from, float to) => Math.Min(at + 1, to) - Math.Max(at, from);

    static Vector128<float> Colour(uint pixel) =>
        Vector128.ConvertToSingle(
            Vector128.WidenLower(Vector128.WidenLower(Vector128.CreateScalar(pixel).AsByte())).AsInt32()
        );

    static uint Pixel(Vector128<float> colour)
    {
        var whole = Vector128.ConvertToInt32(colour);
        return Vector128.Narrow(Vector128.Narrow(whole, whole).AsUInt16(), default).AsUInt32().ToScalar();
    }
}
