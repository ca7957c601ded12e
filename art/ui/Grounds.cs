using SkiaSharp;

namespace Tarnhook.Tools.Art.Interface;

/// <summary>What the interface lies on, where strokes alone would be too dear in the game.</summary>
static class Grounds
{
    static readonly string[] Code = ["Interface/", "Canvas.cs", "recipes/ui/Grounds.cs"];

    public static IEnumerable<Recipe> Recipes =>
        [
            new("ui/nets", "", Code, () => Canvas.Paint(960, 480, 1, Nets)),
            new("ui/shine", "", Code, () => Canvas.Paint(860, 860, 1, Shine)),
            new("ui/underwater", "", Code, () => Canvas.Paint(1920, 1080, 1, Album)),
        ];

    /// <summary>Light in the upper left of panels.</summary>
    static void Nets(SKCanvas c)
    {
        var effect = Sksl.Effect("Interface/nets.sksl");
        c.Shade(new(0, 0, 960, 480), new(effect) { ["size"] = new[] { 960f, 480f } }, effect);
    }

    /// <summary>White rays behind a catch or a reward; the game tints them.</summary>
    static void Shine(SKCanvas c)
    {
        var effect = Sksl.Effect("Interface/burst.sksl");
        var uniforms = new SKRuntimeEffectUniforms(effect)
        {
            ["o"] = new[] { 430f, 430f },
            ["r"] = 430f,
            ["col"] = new[] { 1f, 1f, 1f },
            ["time"] = 2f,
            ["a"] = 1f,
        };
        c.Shade(new(0, 0, 860, 860), uniforms, effect);
    }

    /// <summary>The world of the lures: bright above, weeds in the dark below.</summary>
    static void Album(SKCanvas c)
    {
        c.Water(new(0, 0, 1920, 1080), "#A2EBDC", "#1F8791", "#05303E", 1.1f);
        c.Weeds(-40, 1960, 1100, 300, "#1B6E70", "#06303A", 26, 5);
        using var dark = new SKPaint
        {
            Shader = SKShader.CreateLinearGradient(
                new(0, 560),
                new(0, 1080),
                [Paints.Colour("#04202A", 0), Paints.Colour("#04202A", .72f)],
                SKShaderTileMode.Clamp
            ),
        };
        c.DrawRect(0, 560, 1920, 520, dark);
    }
}
