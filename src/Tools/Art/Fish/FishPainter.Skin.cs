using SkiaSharp;

namespace Tarnhook.Tools.Art.Fish;

/// <summary>The skin: colours, scales and markings of the species, for the shader that paints them.</summary>
public sealed partial class FishPainter
{
    const int MostPatterns = 3;

    SKShader SkinShader(SKColor back, SKColor flank, SKColor belly, float detail)
    {
        // four numbers for each pattern
        float[] kind = new float[4 * MostPatterns],
            area = new float[4 * MostPatterns],
            ink = new float[4 * MostPatterns],
            more = new float[4 * MostPatterns];
        for (int i = 0; i < Math.Min(MostPatterns, spec.Patterns.Length); i++)
        {
            var pattern = spec.Patterns[i];
            new[] { (float)pattern.Kind, pattern.Count, pattern.Size, pattern.Stretch }.CopyTo(kind, i * 4);
            new[] { pattern.U0, pattern.U1, pattern.V0, pattern.V1 }.CopyTo(area, i * 4);
            ((float[])[.. Sksl.Rgb(pattern.Colour), pattern.Alpha]).CopyTo(ink, i * 4);
            more[i * 4] = pattern.Wobble;
        }
        // no two species have their spots in the same places
        int seed = 0;
        foreach (char letter in spec.Id)
            seed = seed * 31 + letter & 1023;
        var uniforms = new SKRuntimeEffectUniforms(Skin)
        {
            ["back"] = Sksl.Rgb(back),
            ["flank"] = Sksl.Rgb(flank),
            ["belly"] = Sksl.Rgb(belly),
            ["sheen"] = Sksl.Rgb(Paints.Colour(spec.Sheen)),
            ["rim"] = new[] { .93f, .97f, .92f },
            ["tone"] = new[] { spec.BackLine, spec.BellyLine, spec.Soft, spec.Gloss },
            ["scale"] = new[] { spec.Scales, spec.ScaleDepth, girth, detail },
            ["head"] = new[]
            {
                spec.Gill,
                spec.GillSlits,
                seed % 97,
                spec.Solid ? 2f
                : spec.Ray ? 1f
                : 0f,
            },
            ["kind"] = kind,
            ["area"] = area,
            ["ink"] = ink,
            ["more"] = more,
        };
        return Skin.ToShader(uniforms);
    }
}
