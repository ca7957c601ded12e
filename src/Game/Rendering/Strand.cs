using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Rendering;

/// <summary>A picture that runs along a line, again and again.</summary>
static class Strand
{
    extension(Art picture)
    {
        /// <param name="width">of the line; without it only the middle of the picture is seen, however the line bends</param>
        /// <param name="passed">so much of the line lies before</param>
        public SKShader Along(SKPoint from, SKPoint to, float? width = null, float passed = 0)
        {
            var way = to - from;
            var size = picture.Size;
            // Thousands of units are as good as endless.
            float scale = width / size.Y ?? 1,
                across = width is null ? 9999 : scale;
            return picture.Pixels.ToShader(
                SKShaderTileMode.Repeat,
                SKShaderTileMode.Clamp,
                new SKSamplingOptions(SKFilterMode.Linear),
                SKMatrix
                    .CreateTranslation(from.X, from.Y)
                    .PreConcat(SKMatrix.CreateRotation(MathF.Atan2(way.Y, way.X)))
                    .PreConcat(SKMatrix.CreateScaleTranslation(scale, across, -passed, -size.Y / 2 * across))
            );
        }
    }
}
