using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>Changes how a visual is laid on what lies below it.</summary>
public sealed class PaintEffect
{
    static readonly float[] Greys =
    [
        0.2126f,
        0.7152f,
        0.0722f,
        0,
        0,
        0.2126f,
        0.7152f,
        0.0722f,
        0,
        0,
        0.2126f,
        0.7152f,
        0.0722f,
        0,
        0,
        0,
        0,
        0,
        1,
        0,
    ];

    readonly SKBlendMode mode;
    readonly SKColorFilter? filter;
    readonly SKImageFilter? shadow;
    readonly SKRuntimeEffect? shader;
    readonly SKRuntimeEffectUniforms? values;
    readonly Dictionary<string, SKShader> pictures = [];

    PaintEffect(SKBlendMode mode, SKColorFilter? filter) => (this.mode, this.filter) = (mode, filter);

    PaintEffect(SKRuntimeEffect shader)
    {
        this.shader = shader;
        mode = SKBlendMode.SrcOver;
        values = new SKRuntimeEffectUniforms(shader);
    }

    PaintEffect(float down, float blur, Colour colour)
    {
        mode = SKBlendMode.SrcOver;
        shadow = SKImageFilter.CreateDropShadow(0, down, blur, blur, colour);
        Spill = down + 3 * blur;
    }

    public static PaintEffect Additive { get; } = new(SKBlendMode.Plus, null);
    public static PaintEffect Grey { get; } = new(SKBlendMode.SrcOver, SKColorFilter.CreateColorMatrix(Greys));

    /// <summary>With a soft shadow below it, as a thing has that lies or stands somewhere.</summary>
    public static PaintEffect Raised { get; } = new(6, 4, Colour.Hex("#02121A8C"));

    /// <summary>With a light around it, as something has that has just been won.</summary>
    public static PaintEffect Glowing { get; } = new(0, 4, Colour.Hex("#FFF3B0"));

    /// <summary>Units that it paints outside of the visual.</summary>
    internal float Spill { get; }

    /// <summary>Only changes the visual itself, not how it meets what lies below.</summary>
    internal bool IsOwn => mode == SKBlendMode.SrcOver;

    /// <summary>Can be laid on as an image that was painted before.</summary>
    internal bool Keeps => IsOwn || filter is null && shader is null;

    internal SKBlendMode Mode => mode;

    /// <summary>Counts the changes of values.</summary>
    internal int Version { get; private set; }

    /// <summary>One colour in the shape of the visual.</summary>
    public static PaintEffect Silhouette(Colour c) =>
        new(SKBlendMode.SrcOver, SKColorFilter.CreateBlendMode(c, SKBlendMode.SrcIn));

    /// <summary>Turns the hue by degrees, and multiplies saturation and value.</summary>
    public static PaintEffect Shift(float hue, float saturation, float value)
    {
        var (sin, cos) = MathF.SinCos(hue * MathF.PI / 180);
        const float R = 0.2126f,
            G = 0.7152f,
            B = 0.0722f;
        float c = cos * saturation,
            s = sin * saturation;
        float[] m =
        [
            R + c * (1 - R) - s * R,
            G - c * G - s * G,
            B - c * B + s * (1 - B),
            0,
            0,
            R - c * R + s * 0.143f,
            G + c * (1 - G) + s * 0.140f,
            B - c * B - s * 0.283f,
            0,
            0,
            R - c * R - s * (1 - R),
            G - c * G + s * G,
            B + c * (1 - B) + s * B,
            0,
            0,
            0,
            0,
            0,
            1,
            0,
        ];
        for (int i = 0; i < 15; i++)
            m[i] *= value;
        return new PaintEffect(SKBlendMode.SrcOver, SKColorFilter.CreateColorMatrix(m));
    }

    public static PaintEffect Blend(SKBlendMode mode, float[]? colourMatrix = null) =>
        new(mode, colourMatrix is null ? null : SKColorFilter.CreateColorMatrix(colourMatrix));

    /// <summary>A program in Skia's shading language; "source" is the visual itself. One that fails to build shows the visual plainly.</summary>
    public static PaintEffect Shader(string sksl)
    {
        var effect = SKRuntimeEffect.CreateShader(sksl, out string errors);
        if (effect is not null)
            return new PaintEffect(effect);
        EngineLog.Write(LogKind.Error, $"A shader does not build: {errors}");
        return new PaintEffect(SKBlendMode.SrcOver, null);
    }

    public void Set(string name, params ReadOnlySpan<float> v)
    {
        if (values is null || !values.Contains(name))
            return;
        values[name] = v.Length == 1 ? v[0] : v.ToArray();
        Version++;
    }

    public void Set(string name, Colour v) => Set(name, v.R, v.G, v.B, v.A);

    public void Set(string name, Art art, bool repeat = false)
    {
        var tile = repeat ? SKShaderTileMode.Repeat : SKShaderTileMode.Clamp;
        pictures[name] = art.Image(1).ToShader(tile, tile, new SKSamplingOptions(SKFilterMode.Linear));
        Version++;
    }

    /// <summary>Draws a visual through the effect; the canvas stands at its box.</summary>
    internal void Draw(SKCanvas c, Visual visual, Vector2 size, SKPaint paint, Colour tint)
    {
        var box = Painter.ToSkia(visual.Reach(size));
        if (shader is null)
        {
            using var layer = new SKPaint
            {
                BlendMode = mode,
                ColorFilter = filter,
                ImageFilter = shadow,
            };
            c.SaveLayer(box, layer);
            visual.Render(c, size, paint, tint);
            c.Restore();
            return;
        }
        using var recorder = new SKPictureRecorder();
        visual.Render(recorder.BeginRecording(box), size, paint, tint);
        using var picture = recorder.EndRecording();
        using var source = picture.ToShader(
            SKShaderTileMode.Decal,
            SKShaderTileMode.Decal,
            SKFilterMode.Linear,
            // It would begin at the corner of the visual, and one that reaches out of its box would be moved.
            SKMatrix.CreateTranslation(box.Left, box.Top),
            box
        );
        using var children = new SKRuntimeEffectChildren(shader);
        foreach (string name in shader.Children)
            if (name == "source")
                children[name] = new SKRuntimeEffectChild(source);
            else if (pictures.TryGetValue(name, out var other))
                children[name] = new SKRuntimeEffectChild(other);
        using var result = shader.ToShader(values!, children);
        using var fill = new SKPaint { Shader = result };
        c.DrawRect(box, fill);
    }
}
