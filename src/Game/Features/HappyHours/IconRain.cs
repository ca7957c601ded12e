using System.Numerics;
using SkiaSharp;
using Tarnhook.Assets;

namespace Tarnhook.Features.HappyHours;

/// <summary>A shower of one icon, near ones and far ones, that slows down until it hangs in the air.</summary>
public sealed class IconRain : Visual
{
    const int Drops = 26;

    /// <summary>Seconds until they hang still, and how much of their way they make meanwhile.</summary>
    const float Falling = 1.9f,
        Way = 6;
    static readonly SKSamplingOptions smooth = new(SKFilterMode.Linear, SKMipmapMode.Linear);

    Art? art;
    float since,
        age;

    public IconRain() => CatchesPointer = false;

    public void Show(string icon)
    {
        if (art is not null)
            AssetFiles.Release(art);
        art = AssetFiles.Load<Art>($"icons/{icon}");
        Changed();
    }

    protected override void WhenFreed()
    {
        base.WhenFreed();
        if (art is not null)
            AssetFiles.Release(art);
    }

    protected override void EachFrame()
    {
        if (since >= Falling)
            return;
        since = Math.Min(Falling, since + Clock.Delta);
        var left = 1 - since / Falling;
        age = Way * (1 - left * left * left);
        Changed();
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        if (art is not { IsGone: false })
            return;
        // The far ones first.
        for (var i = 0; i < Drops; i++)
        {
            float near = (i + 1f) / Drops,
                width = 30 + 110 * near * near,
                // Most fall at the sides, where nothing is to be read.
                across = Share(i * .7549f),
                x = across < .5f ? across * .62f : 1 - (1 - across) * .62f,
                y = Share(i * .5698f + age * (.03f + .09f * near)),
                turn = MathF.Abs(MathF.Cos(i + age * (.8f + Share(i * .29f)))) * .8f + .2f;
            var middle = new Vector2(x * size.X, y * (size.Y + 2 * width) - width);
            var half = new Vector2(width * turn, width) / 2;
            c.DrawImage(
                art.Pixels,
                new SKRect(middle.X - half.X, middle.Y - half.Y, middle.X + half.X, middle.Y + half.Y),
                smooth,
                paint
            );
        }
    }

    /// <summary>What is left of a number without its whole part.</summary>
    static float Share(float number) => number - MathF.Floor(number);
}
