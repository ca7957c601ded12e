using System.Collections.Concurrent;
using SkiaSharp;

namespace Tarnhook.Tools.Art;

/// <summary>Shaders, compiled once from the files that stand beside the code.</summary>
static class Sksl
{
    static readonly ConcurrentDictionary<string, SKRuntimeEffect> Known = [];

    public static SKRuntimeEffect Effect(string file) =>
        Known.GetOrAdd(
            file,
            _ =>
                SKRuntimeEffect.CreateShader(SourceText.File(file), out string errors)
                ?? throw new InvalidOperationException($"{file}: {errors}")
        );

    /// <summary>A colour as shaders take it.</summary>
    public static float[] Rgb(string colour) => Rgb(SKColor.Parse(colour));

    public static float[] Rgb(SKColor c) => [c.Red / 255f, c.Green / 255f, c.Blue / 255f];
}
