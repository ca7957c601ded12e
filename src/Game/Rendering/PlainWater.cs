using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Tarnhook.Rendering;

/// <summary>
/// The painted water in strips that waves pull to and fro, with the sun twinkling on them: for the processor alone.
/// Strips are copied pixel by pixel; anything that blends neighbouring pixels takes twenty times as long.
/// </summary>
sealed class PlainWater(FisheryLight light, int height)
{
    const int Sparks = 70;
    static readonly ConditionalWeakTable<SKImage, SKImage> turned = [];
    readonly (SKPoint Place, float Size, float Speed, float Phase)[] sparks = Scatter(light, height);

    public void Paint(SKCanvas c, Art still, float time, SKPaint paint)
    {
        var m = c.TotalMatrix;
        if (m.ScaleX == 0 || m.SkewX != 0)
            return;
        var scale = MathF.Abs(m.ScaleX);
        var picture = still.Fitted(scale);
        c.Save();
        c.StandOnPixel();
        if (m.ScaleX < 0)
        {
            // The whole view is mirrored, and this is no time to turn pixels round.
            picture = turned.GetValue(picture, static from => Turn(from));
            c.Translate(-picture.Width, 0);
        }
        paint.IsAntialias = false;
        int from = 0;
        var pull = Pull(0, picture.Height, scale, time);
        for (int y = 0; y < picture.Height; )
        {
            y += Strip(y, picture.Height);
            // Many of those far away are pulled alike, and are one.
            (int, int)? next = y < picture.Height ? Pull(y, picture.Height, scale, time) : null;
            if (next == pull)
                continue;
            var (aside, rise) = pull;
            int rows = Math.Min(y, picture.Height) - from;
            c.DrawImage(
                picture,
                SKRect.Create(0, from - rise, picture.Width, rows),
                SKRect.Create(aside, from, picture.Width, rows),
                SKSamplingOptions.Default,
                paint
            );
            (from, pull) = (y, next ?? default);
        }
        paint.IsAntialias = true;
        c.Restore();
        Twinkle(c, time, paint);
    }

    /// <summary>Waves are lower and closer together towards the far shore.</summary>
    static int Strip(int y, int height) => 3 + 6 * y / height;

    /// <summary>By how many pixels a strip lies aside, and how much lower.</summary>
    static (int Aside, int Rise) Pull(int y, int height, float scale, float time)
    {
        float near = y / (float)height,
            reach = (.8f + 9 * near) * scale,
            wave = MathF.Sin(time * 1.1f + y * .11f / (.3f + near)) + .6f * MathF.Sin(time * 1.7f - y * .05f),
            swell = MathF.Sin(time * .7f - y * .03f / (.2f + near));
        // Nothing is taken from beyond the picture.
        int rise = Math.Clamp((int)MathF.Round(reach * .4f * swell), y + Strip(y, height) - height, y);
        return ((int)MathF.Round(reach * wave), rise);
    }

    static SKImage Turn(SKImage picture)
    {
        using var bitmap = new SKBitmap(
            new SKImageInfo(picture.Width, picture.Height, SKImageInfo.PlatformColorType, picture.AlphaType)
        );
        using var canvas = new SKCanvas(bitmap);
        canvas.Scale(-1, 1, picture.Width / 2f, 0);
        canvas.DrawImage(picture, 0, 0, SKSamplingOptions.Default);
        return SKImage.FromBitmap(bitmap);
    }

    void Twinkle(SKCanvas c, float time, SKPaint paint)
    {
        var colour = Colour.Mix(Colour.Hex(light.SunColour), Colour.White, .4f);
        foreach (var (place, size, speed, phase) in sparks)
        {
            float glow = MathF.Sin(time * speed + phase);
            if (glow <= .2f)
                continue;
            paint.Color = colour with { A = .85f * glow * light.Glitter };
            c.DrawOval(place.X, place.Y, size * (1 + 2 * glow), size * .3f, paint);
        }
    }

    /// <summary>Along the path of light under the sun, which widens towards us.</summary>
    static (SKPoint, float, float, float)[] Scatter(FisheryLight light, int height)
    {
        var dice = new Random(4);
        var sparks = new (SKPoint, float, float, float)[Sparks];
        for (int i = 0; i < Sparks; i++)
        {
            float near = dice.NextSingle() * .8f,
                aside = (dice.NextSingle() + dice.NextSingle() - 1) * (50 + 420 * near);
            sparks[i] = (
                new SKPoint(light.Sun[0] + aside, 6 + near * height),
                2 + 6 * near,
                1.2f + 2.2f * dice.NextSingle(),
                dice.NextSingle() * MathF.Tau
            );
        }
        return sparks;
    }
}
