using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Tarnhook.Rendering;

/// <summary>
/// A picture in ever smaller sizes, each made once. What swims, flies or bends is seen in another size in every frame, and
/// none is worth making for one frame; the next larger of a few looks the same.
/// </summary>
sealed class PictureSteps
{
    /// <summary>Each step has half as many pixels as the one before.</summary>
    const float Step = .7071f;
    const int Smallest = 24;

    /// <summary>Where a picture has its edges is seen as well in one of this width.</summary>
    const int EnoughForEdges = 400;

    static readonly ConditionalWeakTable<SKImage, PictureSteps> known = [];

    readonly List<SKImage> sizes;
    readonly Lock gate = new();
    (int Top, int Bottom)[]? edges;
    int edgesHeight;

    PictureSteps(SKImage whole) => sizes = [whole];

    public static PictureSteps Of(SKImage picture) => known.GetValue(picture, static whole => new(whole));

    /// <summary>Makes them all on another thread, with the edges. Whoever asks holds the art until it is done.</summary>
    public static Task Prepare(Art art) =>
        Task.Run(() =>
        {
            var steps = Of(art.Pixels);
            steps.For(0);
            steps.Painted(0, 1);
        });

    /// <summary>The smallest that has at least this part of the whole width.</summary>
    public SKImage For(float scale)
    {
        lock (gate)
            return Find(scale);
    }

    /// <summary>
    /// The heights between which anything is painted from one place to another, in parts of height and width. Whatever is
    /// laid on a mesh takes its time for each pixel, also for those that are empty.
    /// </summary>
    public (float Top, float Bottom) Painted(float left, float right)
    {
        lock (gate)
            edges ??= FindEdges();
        int first = Math.Clamp((int)(left * edges.Length) - 1, 0, edges.Length - 1),
            last = Math.Clamp((int)(right * edges.Length) + 1, first, edges.Length - 1),
            top = edgesHeight,
            bottom = 0;
        for (int x = first; x <= last; x++)
            (top, bottom) = (Math.Min(top, edges[x].Top), Math.Max(bottom, edges[x].Bottom));
        return (top / (float)edgesHeight, bottom / (float)edgesHeight);
    }

    /// <summary>The box that holds all that is painted in a part of the picture, in parts of that; both are from 0 to 1.</summary>
    public SKRect Painted(SKRect part)
    {
        lock (gate)
        {
            using var map = Alpha();
            var alpha = map.GetPixelSpan();
            var cell = SKRectI.Round(Scaled(part, map.Width, map.Height));
            var (left, top, right, bottom) = (cell.Right, cell.Bottom, cell.Left, cell.Top);
            for (int y = cell.Top; y < cell.Bottom; y++)
            for (int x = cell.Left; x < cell.Right; x++)
                if (alpha[y * map.RowBytes + x] != 0)
                {
                    (left, right) = (Math.Min(left, x), Math.Max(right, x + 1));
                    (top, bottom) = (Math.Min(top, y), Math.Max(bottom, y + 1));
                }
            if (right <= left)
                return SKRect.Empty;
            // With a pixel more for smoothed edges.
            var found = SKRect.Intersect(new(left - 1, top - 1, right + 1, bottom + 1), cell);
            found.Offset(-cell.Left, -cell.Top);
            return Scaled(found, 1f / cell.Width, 1f / cell.Height);
        }
    }

    static SKRect Scaled(SKRect r, float across, float down) =>
        new(r.Left * across, r.Top * down, r.Right * across, r.Bottom * down);

    SKBitmap Alpha()
    {
        var image = Find(EnoughForEdges / (float)sizes[0].Width);
        var map = new SKBitmap(new SKImageInfo(image.Width, image.Height, SKColorType.Alpha8));
        image.ReadPixels(map.Info, map.GetPixels(), map.RowBytes, 0, 0);
        return map;
    }

    (int Top, int Bottom)[] FindEdges()
    {
        using var map = Alpha();
        var alpha = map.GetPixelSpan();
        var found = new (int Top, int Bottom)[map.Width];
        for (int x = 0; x < map.Width; x++)
        {
            int top = 0,
                bottom = map.Height;
            while (top < bottom && alpha[top * map.RowBytes + x] == 0)
                top++;
            while (bottom > top && alpha[(bottom - 1) * map.RowBytes + x] == 0)
                bottom--;
            // With a pixel more for smoothed edges.
            found[x] = top < bottom ? (Math.Max(0, top - 1), Math.Min(map.Height, bottom + 1)) : (map.Height, 0);
        }
        edgesHeight = map.Height;
        return found;
    }

    SKImage Find(float scale)
    {
        float wanted = sizes[0].Width * scale;
        int i = 0;
        while (sizes[i].Width * Step >= wanted && Math.Min(sizes[i].Width, sizes[i].Height) * Step >= Smallest)
            if (++i == sizes.Count)
                sizes.Add(Shrink(sizes[^1]));
        return sizes[i];
    }

    static SKImage Shrink(SKImage image)
    {
        var info = new SKImageInfo(
            (int)MathF.Ceiling(image.Width * Step),
            (int)MathF.Ceiling(image.Height * Step),
            SKImageInfo.PlatformColorType,
            SKAlphaType.Premul
        );
        using var smaller = new SKBitmap(info);
        image.ScalePixels(smaller.PeekPixels(), new SKSamplingOptions(SKCubicResampler.Mitchell));
        smaller.SetImmutable();
        return SKImage.FromBitmap(smaller);
    }
}
