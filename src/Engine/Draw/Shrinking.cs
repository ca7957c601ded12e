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

    /// <summary>So many rows are worth a core of their own, in pictures of some width.</summary>
    const int Band = 100;
    const int Wide = 600;

    /// <summary>Both hold premultiplied pixels of four bytes; the second is no larger in any direction.</summary>
    public static void Copy(SKPixmap from, SKPixmap to)
    {
        Pixels whole = new(from),
            smaller = new(to);
        int bands = whole.Width < Wide ? 1 : (smaller.Height + Band - 1) / Band;
        if (bands == 1)
            Copy(whole, smaller, 0, smaller.Height);
        else
            Parallel.For(
                0,
                bands,
                band => Copy(whole, smaller, band * Band, Math.Min((band + 1) * Band, smaller.Height))
            );
    }

    static void Copy(in Pixels from, in Pixels to, int firstRow, int endRow)
    {
        float across = from.Width / (float)to.Width,
            down = from.Height / (float)to.Height;
        var share = Vector128.Create(1 / (across * down));
        var half = Vector128.Create(.5f);
        var row = new float[from.Width * Parts];
        fixed (float* sums = row)
            for (int y = firstRow; y < endRow; y++)
            {
                Array.Clear(row);
                float top = y * down,
                    end = Math.Min(top + down, from.Height);
                for (int line = (int)top; line < end; line++)
                    Add(from.Row(line), sums, from.Width, Shared(line, top, end));
                var pixels = to.Row(y);
                for (int x = 0; x < to.Width; x++)
                {
                    float left = x * across;
                    pixels[x] = Pixel(Sum(sums, left, Math.Min(left + across, from.Width)) * share + half);
                }
            }
    }

    /// <summary>Adds a row of pixels, of which only a part may belong to the sums.</summary>
    static void Add(uint* line, float* sums, int width, float part)
    {
        for (int x = 0; x < width; x++, sums += Parts)
            (Vector128.Load(sums) + Colour(line[x]) * part).Store(sums);
    }

    /// <summary>Of the columns between two edges, of which only a part may belong to it at either end.</summary>
    static Vector128<float> Sum(float* columns, float left, float right)
    {
        int first = (int)left;
        var sum = Vector128.Load(columns + first * Parts) * Shared(first, left, right);
        int at = first + 1;
        for (; at + 1 <= right; at++)
            sum += Vector128.Load(columns + at * Parts);
        return at < right ? sum + Vector128.Load(columns + at * Parts) * (right - at) : sum;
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

    /// <summary>The library tells these slowly.</summary>
    readonly struct Pixels(SKPixmap picture)
    {
        readonly byte* first = (byte*)picture.GetPixels();
        readonly int rowBytes = picture.RowBytes;

        public int Width { get; } = picture.Width;
        public int Height { get; } = picture.Height;

        public uint* Row(int y) => (uint*)(first + (long)y * rowBytes);
    }
}
