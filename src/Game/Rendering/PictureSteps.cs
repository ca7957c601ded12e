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

    static readonly ConditionalWeakTable<SKImage, PictureSteps> known = [];

    readonly List<SKImage> sizes;
    readonly Lock gate = new();

    PictureSteps(SKImage whole) => sizes = [whole];

    public static PictureSteps Of(SKImage picture) => known.GetValue(picture, static whole => new(whole));

    /// <summary>Makes them all on another thread. Whoever asks holds the art until it is done.</summary>
    public static Task Prepare(Art art)
    {
        var picture = art.Pixels;
        return Task.Run(() => Of(picture).For(0));
    }

    /// <summary>The smallest that has at least this part of the whole width.</summary>
    public SKImage For(float scale)
    {
        lock (gate)
            return Find(scale);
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
