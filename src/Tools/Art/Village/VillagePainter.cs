using SkiaSharp;
using Tarnhook.Tools.Art.Fisheries;

namespace Tarnhook.Tools.Art.Village;

/// <summary>Lays the light of an early summer evening on what is drawn for the village.</summary>
static class VillagePainter
{
    static readonly float[] Sun = [900, 250];
    const string Glow = "#FFE0A0";
    const string Haze = "#F6DDBE";

    /// <summary>What the light does to a picture.</summary>
    /// <param name="Wander">how far the brush strays from an edge</param>
    /// <param name="Rim">light along the edges that look to the sun</param>
    /// <param name="Air">what hides the foot of distant things</param>
    public readonly record struct Touch(
        float Wander,
        float Rim,
        float Air,
        float Grain,
        bool Soft = false,
        float Foot = 540
    );

    public static SKImage Paint(string svg, Touch touch, SKRectI part)
    {
        using var drawing = SvgPictures.Paint(svg, 1);
        var effect = Sksl.Effect("Fisheries/brush.sksl");
        var uniforms = new SKRuntimeEffectUniforms(effect)
        {
            ["sun"] = Sun,
            ["sunCol"] = Sksl.Rgb(Glow),
            ["haze"] = Sksl.Rgb(Haze),
            ["k"] = new[] { touch.Wander, touch.Rim, touch.Air, touch.Grain },
            ["water"] = touch.Foot,
            ["soft"] = touch.Soft ? 1f : 0f,
        };
        using var flat = drawing.ToShader(
            SKShaderTileMode.Clamp,
            SKShaderTileMode.Clamp,
            new SKSamplingOptions(SKFilterMode.Linear)
        );
        using var shader = effect.ToShader(uniforms, new SKRuntimeEffectChildren(effect) { ["layer"] = flat });
        using var surface = SKSurface.Create(new SKImageInfo(part.Width, part.Height));
        using var paint = new SKPaint { Shader = shader, BlendMode = SKBlendMode.Src };
        surface.Canvas.Translate(-part.Left, -part.Top);
        surface.Canvas.DrawRect(part, paint);
        return surface.Snapshot();
    }

    /// <summary>What is seen of a picture, in a square that it fills.</summary>
    public static SKImage Icon(SKImage picture, int size)
    {
        using (picture)
        {
            var seen = Seen(picture);
            using var surface = SKSurface.Create(new SKImageInfo(size, size));
            float scale = size / (float)Math.Max(seen.Width, seen.Height);
            surface.Canvas.Translate((size - seen.Width * scale) / 2, (size - seen.Height * scale) / 2);
            surface.Canvas.Scale(scale);
            surface.Canvas.DrawImage(picture, -seen.Left, -seen.Top, new SKSamplingOptions(SKCubicResampler.Mitchell));
            return surface.Snapshot();
        }
    }

    /// <summary>The box around all that is solid; a shadow on the ground does not count.</summary>
    static SKRectI Seen(SKImage picture)
    {
        using var pixels = picture.PeekPixels();
        var span = pixels.GetPixelSpan<uint>();
        var box = SKRectI.Empty;
        for (int y = 0; y < picture.Height; y++)
        for (int x = 0; x < picture.Width; x++)
            if (span[y * picture.Width + x] >> 24 > 200)
                box = box.IsEmpty ? SKRectI.Create(x, y, 1, 1) : SKRectI.Union(box, SKRectI.Create(x, y, 1, 1));
        return box;
    }
}
