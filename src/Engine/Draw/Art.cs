using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>A picture that can be shown: pixels, or a drawing that is turned into pixels of the size it is shown in.</summary>
public sealed class Art : IDisposable
{
    // What is seen in more sizes than this at once is made anew each time.
    const int MostSizes = 6;

    // From here on a smaller copy is far cheaper to show than the whole, and no worse to look at.
    const float Smaller = 0.7f;
    readonly SKPicture? drawing;
    readonly List<SKImage> sizes = [];
    readonly Lock gate = new();
    readonly SKSizeI pixels;
    readonly Func<SKImage>? make;
    Task<SKImage>? coming;

    SKImage? Original
    {
        get => field ??= IsGone ? null : Begin()?.GetAwaiter().GetResult();
        set;
    }

    Art(SKImage image)
    {
        Original = image;
        pixels = new SKSizeI(image.Width, image.Height);
    }

    Art(Func<SKImage> make, SKSizeI pixels) => (this.make, this.pixels) = (make, pixels);

    Art(SKPicture drawing)
    {
        this.drawing = drawing;
        pixels = new SKSizeI((int)MathF.Ceiling(drawing.CullRect.Width), (int)MathF.Ceiling(drawing.CullRect.Height));
    }

    /// <summary>In units.</summary>
    public Vector2 Size => new Vector2(pixels.Width, pixels.Height) / PixelsPerUnit;

    /// <summary>For <see cref="PictureMode.Nine"/>, in pixels: what lies outside of them is not stretched.</summary>
    public Insets Borders { get; set; }

    public float PixelsPerUnit
    {
        get;
        set => field = value > 0 ? value : 1;
    } = 1;

    internal bool IsGone { get; private set; }

    /// <summary>Until then whoever needs its pixels has to wait for another thread.</summary>
    internal Task Ready => coming ?? Task.CompletedTask;

    /// <summary>
    /// The pixels of a file are made as soon as it is loaded: nobody who paints it is to wait. Where hardly anything is
    /// painted they are most of the work, and can wait until somebody asks for them.
    /// </summary>
    internal static bool ReadsAhead { get; set; } = true;

    /// <summary>Of the threads that make pixels beside the frames, where the system heeds that.</summary>
    public static ThreadPriority Priority { get; set; } = ThreadPriority.Normal;

    /// <summary>Bytes of all its pixels.</summary>
    internal long Weight
    {
        get
        {
            lock (gate)
                return sizes.Sum(i => (long)i.Info.BytesSize)
                    + (drawing is null && !IsGone ? 4L * pixels.Width * pixels.Height : 0);
        }
    }

    internal int Width => pixels.Width;
    internal int Height => pixels.Height;

    /// <summary>From rows of red, green, blue and alpha bytes, not premultiplied.</summary>
    public static Art FromPixels(int w, int h, ReadOnlySpan<byte> rgba)
    {
        if (w <= 0 || h <= 0 || rgba.Length < w * h * 4)
            throw new ArgumentException($"{rgba.Length} bytes are no picture of {w} × {h}.");
        var info = new SKImageInfo(w, h, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        using var bitmap = new SKBitmap(info);
        rgba[..(w * h * 4)].CopyTo(bitmap.GetPixelSpan());
        return new Art(Premultiplied(SKImage.FromBitmap(bitmap))!);
    }

    public static Art FromPicture(SKPicture p) => new(p);

    /// <summary>From the bytes of a PNG, JPEG or WebP file; null when they are none.</summary>
    public static Art? FromFile(ReadOnlySpan<byte> file)
    {
        using var data = SKData.CreateCopy(file);
        return FromFile(data);
    }

    /// <summary>The same from memory that nobody has to clear up: what a start reads is many megabytes.</summary>
    internal static Art? FromFile(SKData file)
    {
        var codec = SKCodec.Create(file);
        if (codec is null)
            return null;
        // Now and in the form the painter reads fastest, not at the first sight of it.
        var info = new SKImageInfo(
            codec.Info.Width,
            codec.Info.Height,
            SKImageInfo.PlatformColorType,
            // Where one sees through nothing, it is only copied to the window.
            codec.Info.AlphaType == SKAlphaType.Opaque
                ? SKAlphaType.Opaque
                : SKAlphaType.Premul
        );
        return Meanwhile(info.Size, () => Read(codec, info), ReadsAhead);
    }

    static SKImage Read(SKCodec codec, SKImageInfo info)
    {
        using (codec)
        {
            var memory = Marshal.AllocHGlobal(info.BytesSize);
            if (codec.GetPixels(info, memory) is SKCodecResult.Success or SKCodecResult.IncompleteInput)
                return Owning(info, memory);
            Marshal.FreeHGlobal(memory);
        }
        EngineLog.Write(LogKind.Warning, $"A picture of {info.Width} × {info.Height} is damaged");
        return SKImage.Create(new(1, 1));
    }

    /// <summary>The main thread has the picture at once; whoever needs its pixels before they are made waits for them.</summary>
    /// <param name="ahead">Else they are made for the first who needs them.</param>
    internal static Art Meanwhile(SKSizeI size, Func<SKImage> make, bool ahead = true)
    {
        var art = new Art(make, size);
        if (ahead)
            art.coming = MainThread.IsCurrent ? Beside(make) : Task.FromResult(make());
        return art;
    }

    Task<SKImage>? Begin()
    {
        lock (gate)
            return coming ??= make is null ? null : Beside(make);
    }

    static Task<SKImage> Beside(Func<SKImage> make) =>
        Task.Run(() =>
        {
            // The next job of this thread has the usual one again.
            if (Priority != ThreadPriority.Normal)
                Thread.CurrentThread.Priority = Priority;
            return make();
        });

    internal static Art FromImage(SKImage image) => new(image);

    /// <summary>Its pixels in other colours.</summary>
    /// <param name="coats">
    /// How much red, green, blue, alpha and light goes into each of red, green, blue and alpha. Each further one covers the
    /// one before it as far as its alpha says.
    /// </param>
    /// <param name="light">What is darker than this in the new colours is made lighter as a whole.</param>
    /// <param name="part">Only what this one covers; all else keeps its colours.</param>
    internal SKImage Dyed(float[][] coats, float light = 0, Art? part = null)
    {
        if (light > 0)
        {
            using var sample = Dyed(coats, new SKSizeI(Sample, Sample), part);
            float more = Math.Clamp(light / LightOf(sample), 1, MostLight);
            coats = [.. coats.Select(coat => coat.Select((part, i) => i < AlphaRow ? part * more : part).ToArray())];
        }
        return Premultiplied(Dyed(coats, new SKSizeI(Width, Height), part, isWhole: true))!;
    }

    /// <summary>The side of the small picture that tells how light one is, and how much lighter one gets at most.</summary>
    const int Sample = 64;
    const float MostLight = 1.8f;

    /// <summary>In a matrix of colours the numbers for alpha begin here.</summary>
    const int AlphaRow = 15;

    SKImage Dyed(float[][] coats, SKSizeI size, Art? part, bool isWhole = false)
    {
        var info = new SKImageInfo(size.Width, size.Height, SKImageInfo.PlatformColorType, SKAlphaType.Premul);
        using var surface = SKSurface.Create(info);
        using var paint = new SKPaint();
        surface.Canvas.Clear(SKColors.Transparent);
        foreach (var coat in coats)
        {
            using var dye = SKColorFilter.CreateColorMatrix(coat);
            paint.ColorFilter = dye;
            surface.Canvas.DrawImage(
                Image(1),
                SKRect.Create(size.Width, size.Height),
                default(SKSamplingOptions),
                paint
            );
            // Never beyond the edge of the picture.
            paint.BlendMode = SKBlendMode.SrcATop;
        }
        if (part is not null)
        {
            paint.ColorFilter = null;
            Blend(part, SKBlendMode.DstIn);
            if (isWhole)
                Blend(this, SKBlendMode.DstOver);
        }
        return surface.Snapshot();

        void Blend(Art art, SKBlendMode mode)
        {
            paint.BlendMode = mode;
            surface.Canvas.DrawImage(
                art.Image(1),
                SKRect.Create(size.Width, size.Height),
                default(SKSamplingOptions),
                paint
            );
        }
    }

    /// <summary>From 0 to 1: that of its light places, as outlines and patterns are dark in a light fish, too.</summary>
    static float LightOf(SKImage image)
    {
        using var pixels = SKBitmap.FromImage(image);
        var lights = pixels
            .Pixels.Where(pixel => pixel.Alpha > 128)
            .Select(pixel => (.3f * pixel.Red + .59f * pixel.Green + .11f * pixel.Blue) / 255)
            .Order()
            .ToList();
        return lights.Count > 0 ? Math.Max(.01f, lights[lights.Count * 7 / 10]) : 1;
    }

    public byte[] ToPng()
    {
        using var data = Image(1).Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    /// <summary>The pixels, for visuals that draw them by themselves. They go with the art.</summary>
    public SKImage Pixels => Image(1);

    /// <summary>The pixels, for a picture shown with so many screen pixels to one of its own.</summary>
    /// <param name="steady">It will be seen again in this size, which is then worth keeping.</param>
    internal SKImage Image(float scale, bool steady = true)
    {
        if (drawing is null && (scale >= Smaller || !steady))
            return Original ?? Nothing;
        return Fitted(scale);
    }

    /// <summary>The pixels in exactly the size they are shown in, kept for the next time; any thread may have them made.</summary>
    public SKImage Fitted(float scale)
    {
        lock (gate)
            return IsGone ? Nothing
                : drawing is null && scale == 1 ? Original ?? Nothing
                : Fit(scale);
    }

    /// <summary>Makes ahead, on any thread, what a picture of this size will show.</summary>
    public void Prepare(float scale)
    {
        if (ReadsAhead)
            Image(scale);
    }

    SKImage Fit(float scale)
    {
        int w = Math.Clamp((int)MathF.Ceiling(pixels.Width * scale), 1, 4096),
            h = Math.Clamp((int)MathF.Ceiling(pixels.Height * scale), 1, 4096);
        int at = sizes.FindIndex(i => i.Width == w && i.Height == h);
        var fitting =
            at >= 0 ? sizes[at]
            : drawing is not null ? Draw(drawing, w, h)
            : Shrink(Original ?? Nothing, w, h);
        // The one used last stands last.
        if (at >= 0)
            sizes.RemoveAt(at);
        sizes.Add(fitting);
        if (sizes.Count > MostSizes)
        {
            // Pictures recorded earlier hold the old image themselves.
            sizes[0].Dispose();
            sizes.RemoveAt(0);
        }
        return fitting;
    }

    static SKImage Shrink(SKImage whole, int w, int h)
    {
        var info = new SKImageInfo(w, h, SKImageInfo.PlatformColorType, whole.AlphaType);
        using var smaller = new SKBitmap(info);
        using var to = smaller.PeekPixels();
        using var from = whole.PeekPixels();
        if (from is not null && from.ColorType == info.ColorType && w <= whole.Width && h <= whole.Height)
            Shrinking.Copy(from, to);
        else
            whole.ScalePixels(to, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        smaller.SetImmutable();
        return SKImage.FromBitmap(smaller);
    }

    static SKImage Draw(SKPicture drawing, int w, int h)
    {
        using var surface = SKSurface.Create(new SKImageInfo(w, h, SKImageInfo.PlatformColorType, SKAlphaType.Premul));
        var box = drawing.CullRect;
        surface.Canvas.Clear(SKColors.Transparent);
        surface.Canvas.Scale(w / box.Width, h / box.Height);
        surface.Canvas.Translate(-box.Left, -box.Top);
        surface.Canvas.DrawPicture(drawing);
        return surface.Snapshot();
    }

    public void Dispose()
    {
        if (IsGone)
            return;
        lock (gate)
        {
            IsGone = true;
            // Nobody waits for pixels that he no longer wants.
            if (coming is null)
                Original?.Dispose();
            else
                _ = coming.ContinueWith(static late => late.Result.Dispose(), TaskScheduler.Default);
            drawing?.Dispose();
            sizes.ForEach(i => i.Dispose());
            sizes.Clear();
            Original = null;
        }
    }

    static SKImage Nothing { get; } = SKImage.Create(new SKImageInfo(1, 1));

    // Decoded now and in the form the painter reads fastest, not at the first sight of it. Null when that fails.
    static SKImage? Premultiplied(SKImage source)
    {
        var info = new SKImageInfo(source.Width, source.Height, SKImageInfo.PlatformColorType, SKAlphaType.Premul);
        var memory = Marshal.AllocHGlobal(info.BytesSize);
        var pixmap = new SKPixmap(info, memory);
        bool read = source.ReadPixels(pixmap, 0, 0);
        source.Dispose();
        if (!read)
        {
            Marshal.FreeHGlobal(memory);
            return null;
        }
        return Owning(info, memory);
    }

    /// <summary>The memory goes with the image.</summary>
    internal static SKImage Owning(SKImageInfo info, nint memory) =>
        SKImage.FromPixels(new SKPixmap(info, memory), static (address, _) => Marshal.FreeHGlobal(address));
}
