using SkiaSharp;

namespace Tarnhook.Tools.Art.Interface;

/// <summary>The world below the surface, as it stands behind cards and in the album.</summary>
static class Underwater
{
    public static void Water(this SKCanvas c, SKRect r, string top, string mid, string low, float light = 1)
    {
        var effect = Sksl.Effect("Interface/deep.sksl");
        var uniforms = new SKRuntimeEffectUniforms(effect)
        {
            ["o"] = new[] { r.Left, r.Top },
            ["size"] = new[] { r.Width, r.Height },
            ["top"] = Sksl.Rgb(top),
            ["mid"] = Sksl.Rgb(mid),
            ["low"] = Sksl.Rgb(low),
            ["time"] = 2f,
            ["k"] = light,
        };
        c.Shade(r, uniforms, effect);
    }

    /// <summary>Weeds along the bed, in three depths.</summary>
    public static void Weeds(
        this SKCanvas c,
        float from,
        float to,
        float bed,
        float height,
        string far,
        string near,
        int count,
        int seed
    )
    {
        var dice = new Random(seed);
        for (int depth = 0; depth < 3; depth++)
        {
            using var paint = new SKPaint
            {
                IsAntialias = true,
                Color = Paints
                    .Mix(Paints.Colour(far), Paints.Colour(near), depth / 2f)
                    .WithAlpha((byte)(150 + depth * 50)),
            };
            for (int i = 0; i < count; i++)
            {
                float x = from + (to - from) * dice.NextSingle(),
                    length = height * (.35f + .75f * dice.NextSingle()) * (.7f + depth * .2f),
                    width = length * .035f + 3,
                    sway = (dice.NextSingle() - .5f) * length * .5f,
                    tip = bed - length;
                var blade = new SKPathBuilder();
                blade.MoveTo(x - width, bed);
                blade.CubicTo(x - width + sway, bed - length * .4f, x - sway, bed - length * .7f, x + sway * .6f, tip);
                blade.CubicTo(
                    x - sway + width,
                    bed - length * .65f,
                    x + width + sway,
                    bed - length * .35f,
                    x + width,
                    bed
                );
                blade.Close();
                using var path = blade.Detach();
                c.DrawPath(path, paint);
            }
        }
    }
}
