using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>How a picture fills its box.</summary>
public enum PictureMode
{
    Stretch,
    Contain,
    Cover,
    Nine,
    Tiled,
}

/// <summary>From where a partly filled picture is revealed.</summary>
public enum FillWay
{
    Right,
    Left,
    Up,
    Down,
    Clockwise,
    Anticlockwise,
}

/// <summary>Shows art, whole or in part.</summary>
public class Picture : Visual
{
    Art? art;
    PictureMode mode;
    float nineScale = 1,
        fill = 1;
    bool flipX,
        flipY,
        hasMiddle = true;
    Vector2 tileSize = Vector2.One,
        tileOffset;
    Rect? part;
    FillWay way;
    float lastZoom;

    /// <summary>What only turns has not quite the same size in each frame, as it is reckoned.</summary>
    const float Hair = .0001f;

    public Art? Art
    {
        get => art;
        set => Set(ref art, value);
    }

    public PictureMode Mode
    {
        get => mode;
        set => Set(ref mode, value);
    }

    /// <summary>Size of the borders in <see cref="PictureMode.Nine"/>.</summary>
    public float NineScale
    {
        get => nineScale;
        set => Set(ref nineScale, value);
    }

    /// <summary>False for a frame in <see cref="PictureMode.Nine"/>: one sees through what lies between its borders.</summary>
    public bool HasMiddle
    {
        get => hasMiddle;
        set => Set(ref hasMiddle, value);
    }

    /// <summary>Of each picture in <see cref="PictureMode.Tiled"/>, as a part of its own size.</summary>
    public Vector2 TileSize
    {
        get => tileSize;
        set => Set(ref tileSize, value);
    }

    /// <summary>Units by which all tiles are moved from the lower left corner.</summary>
    public Vector2 TileOffset
    {
        get => tileOffset;
        set => Set(ref tileOffset, value);
    }

    public bool FlipX
    {
        get => flipX;
        set => Set(ref flipX, value);
    }

    public bool FlipY
    {
        get => flipY;
        set => Set(ref flipY, value);
    }

    /// <summary>The piece of the art that is shown, in fractions from its lower left corner.</summary>
    public Rect? Part
    {
        get => part;
        set => Set(ref part, value);
    }

    /// <summary>How much of the box is shown, 0 to 1.</summary>
    public float Fill
    {
        get => fill;
        set => Set(ref fill, Math.Clamp(value, 0, 1));
    }

    public FillWay Way
    {
        get => way;
        set => Set(ref way, value);
    }

    internal override bool StaysInside => true;

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint) => Render(c, size, paint, Colour.White);

    internal override void Render(SKCanvas c, Vector2 size, SKPaint paint, Colour tint)
    {
        if (art is not { IsGone: false } || fill <= 0 || size.X <= 0 || size.Y <= 0)
            return;
        // The paint's colour only gives images their alpha.
        if (tint with { A = 1 } != Colour.White)
            paint.ColorFilter = Filters.Tint(tint);
        else
            paint.Color = tint;
        if (fill < 1)
            ClipToFill(c, size);
        if (flipX || flipY)
            c.Scale(flipX ? -1 : 1, flipY ? -1 : 1, size.X / 2, size.Y / 2);
        Show(c, size, paint, art);
    }

    void Show(SKCanvas c, Vector2 size, SKPaint paint, Art shown)
    {
        var m = c.TotalMatrix;
        float zoom = MathF.Sqrt(MathF.Abs(m.ScaleX * m.ScaleY - m.SkewX * m.SkewY));
        var piece = part ?? new Rect(0, 0, 1, 1);
        Vector2 whole = new(shown.Width * piece.Width, shown.Height * piece.Height);
        var box = new SKRect(0, 0, size.X, size.Y);
        float scale = Math.Max(size.X / whole.X, size.Y / whole.Y);
        if (mode == PictureMode.Contain)
            scale = Math.Min(size.X / whole.X, size.Y / whole.Y);
        else if (mode is PictureMode.Nine or PictureMode.Tiled)
            scale = 1 / shown.PixelsPerUnit;

        // While it grows or shrinks, each size is seen but once.
        bool steady = lastZoom == 0 || MathF.Abs(scale * zoom / lastZoom - 1) < Hair;
        if (!steady || lastZoom == 0)
            lastZoom = scale * zoom;
        var image = shown.Image(lastZoom, steady);
        // A drawing may have more or fewer pixels than it says.
        float dense = image.Width / (float)shown.Width;
        var source = SKRect.Create(
            piece.X * image.Width,
            (1 - piece.YMax) * image.Height,
            piece.Width * image.Width,
            piece.Height * image.Height
        );
        var sampling = Sampling(scale * zoom / dense);
        switch (mode)
        {
            case PictureMode.Stretch:
                c.DrawImage(image, source, box, sampling, paint);
                break;
            case PictureMode.Contain:
                var inner = whole * scale;
                c.DrawImage(
                    image,
                    source,
                    SKRect.Create((size.X - inner.X) / 2, (size.Y - inner.Y) / 2, inner.X, inner.Y),
                    sampling,
                    paint
                );
                break;
            case PictureMode.Cover:
                var seen = size / scale * dense;
                var middle = SKRect.Create(source.MidX - seen.X / 2, source.MidY - seen.Y / 2, seen.X, seen.Y);
                c.DrawImage(image, middle, box, sampling, paint);
                break;
            case PictureMode.Nine:
                ShowNine(c, size, paint, image, shown.Borders, dense, nineScale / shown.PixelsPerUnit / dense);
                break;
            case PictureMode.Tiled:
                ShowTiles(c, size, paint, image, sampling, tileSize * (scale / dense));
                break;
        }
    }

    /// <param name="dense">Pixels of the image for each one that the borders are given in.</param>
    /// <param name="grow">Units for each pixel of the image.</param>
    void ShowNine(SKCanvas c, Vector2 size, SKPaint paint, SKImage image, Insets borders, float dense, float grow)
    {
        var centre = new SKRectI(
            (int)(borders.Left * dense),
            (int)(borders.Top * dense),
            Math.Max((int)(borders.Left * dense) + 1, image.Width - (int)(borders.Right * dense)),
            Math.Max((int)(borders.Top * dense) + 1, image.Height - (int)(borders.Bottom * dense))
        );
        if (!hasMiddle)
            c.ClipRect(
                new SKRect(
                    centre.Left * grow,
                    centre.Top * grow,
                    size.X - (image.Width - centre.Right) * grow,
                    size.Y - (image.Height - centre.Bottom) * grow
                ),
                SKClipOperation.Difference
            );
        c.Scale(grow);
        c.DrawImageNinePatch(image, centre, new SKRect(0, 0, size.X / grow, size.Y / grow), SKFilterMode.Linear, paint);
    }

    /// <param name="unit">Units for each pixel of the image, across and up.</param>
    void ShowTiles(SKCanvas c, Vector2 size, SKPaint paint, SKImage image, SKSamplingOptions sampling, Vector2 unit)
    {
        // The first tile stands in the lower left corner.
        var place = SKMatrix.CreateScaleTranslation(
            unit.X,
            unit.Y,
            tileOffset.X,
            size.Y % (image.Height * unit.Y) - tileOffset.Y
        );
        using var tiles = image.ToShader(SKShaderTileMode.Repeat, SKShaderTileMode.Repeat, sampling, place);
        paint.Shader = tiles;
        c.DrawRect(new SKRect(0, 0, size.X, size.Y), paint);
        paint.Shader = null;
    }

    static SKSamplingOptions Sampling(float scale) =>
        scale < 0.7f
            ? new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)
            : new SKSamplingOptions(SKFilterMode.Linear);

    void ClipToFill(SKCanvas c, Vector2 size)
    {
        switch (way)
        {
            case FillWay.Right:
                c.ClipRect(new SKRect(0, 0, size.X * fill, size.Y));
                break;
            case FillWay.Left:
                c.ClipRect(new SKRect(size.X * (1 - fill), 0, size.X, size.Y));
                break;
            case FillWay.Up:
                c.ClipRect(new SKRect(0, size.Y * (1 - fill), size.X, size.Y));
                break;
            case FillWay.Down:
                c.ClipRect(new SKRect(0, 0, size.X, size.Y * fill));
                break;
            default:
                using (var slice = new SKPathBuilder())
                {
                    float reach = size.Length();
                    slice.MoveTo(size.X / 2, size.Y / 2);
                    slice.ArcTo(
                        SKRect.Create(size.X / 2 - reach, size.Y / 2 - reach, 2 * reach, 2 * reach),
                        -90,
                        way == FillWay.Clockwise ? 360 * fill : -360 * fill,
                        false
                    );
                    slice.Close();
                    using var path = slice.Detach();
                    c.ClipPath(path, SKClipOperation.Intersect, true);
                }
                break;
        }
    }
}
