/*
 * Paints the water below the horizon, either with a shader or, without a graphics card, through
 * PlainWater. The constructor draws the layers behind the water into one small image, which the
 * shader reads as its mirror. EachFrame counts the time and asks for a repaint only when Swell
 * lets the water move. Paint then chooses by Level, whose getter falls back to Plain if the shader
 * or the mirror image is missing; PaintLiving relies on that. Shader and noise are made once, when
 * first needed, and shared by all views.
 */
using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Rendering;

/// <summary>The water of a fishery, from its line down. It mirrors what stands behind it.</summary>
sealed class WaterView : Visual
{
    const int Width = FisheryScene.LayerWidth;
    const int Height = FisheryScene.Height - FisheryScene.Horizon;
    /// <summary>
    /// Null if the shader is missing or does not build, and that result is kept: it is not tried
    /// again.
    /// </summary>
    static readonly Lazy<SKRuntimeEffect?> Living = new(Compile);
    static readonly Lazy<SKImage> Noise = new(WaveNoise);

    readonly FisheryLight light;
    readonly Art still;
    /// <summary>
    /// Null without a graphics card. It is drawn once, so later changes to the layers do not show
    /// in it.
    /// </summary>
    readonly SKImage? mirrored;
    readonly PlainWater plain;
    /// <summary>
    /// Runs on in every frame, while shown follows only when the water moves. A repaint in between
    /// therefore paints the same moment again.
    /// </summary>
    float time;

    /// <summary>The moment that is painted.</summary>
    float shown;

    /// <param name="still">the water at one moment</param>
    /// <param name="behind">the layers behind it, back to front</param>
    public WaterView(FisheryLight light, Art still, IEnumerable<Art> behind)
    {
        this.light = light;
        this.still = still;
        plain = new PlainWater(light, Height);
        CatchesPointer = false;
        mirrored = Mirror(behind);
    }

    /// <summary>The processor alone paints the plain one, whatever is asked.</summary>
    public WaterLevel Level
    {
        // The level asked for is kept, but both parts must be there for it to count. The
        // null-forgiving marks in PaintLiving rest on this check.
        get => Living.Value is null || mirrored is null ? WaterLevel.Plain : field;
        set;
    } = WaterLevel.Full;

    protected override void EachFrame()
    {
        time += Clock.Delta;
        if (!Swell.Moves)
            return;
        shown = time;
        Changed();
    }

    protected override void WhenDestroyed()
    {
        mirrored?.Dispose();
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        switch (Level)
        {
            case WaterLevel.Plain:
                plain.Paint(c, still, shown, paint);
                break;
            case WaterLevel.Half:
                // The layer is half as large, and the filter brings it back to its size.
                using (
                    var doubled = SKImageFilter.CreateMatrix(
                        SKMatrix.CreateScale(2, 2),
                        new SKSamplingOptions(SKFilterMode.Linear),
                        null
                    )
                )
                using (var layer = new SKPaint { ImageFilter = doubled })
                    c.SaveLayer(layer);
                // Drawing at half scale into the layer leaves a quarter of the pixels to the
                // shader. Restore is what puts the layer on the canvas, through the filter that
                // doubles it.
                c.Scale(.5f);
                PaintLiving(c, paint);
                c.Restore();
                break;
            default:
                PaintLiving(c, paint);
                break;
        }
    }

    void PaintLiving(SKCanvas c, SKPaint paint)
    {
        var effect = Living.Value!;
        var smooth = new SKSamplingOptions(SKFilterMode.Linear);
        // The image has half the size of the scene, so it is scaled by 2 to be read in scene
        // units. Beyond its edges the border pixels go on.
        using var scene = mirrored!.ToShader(
            SKShaderTileMode.Clamp,
            SKShaderTileMode.Clamp,
            smooth,
            SKMatrix.CreateScale(2, 2)
        );
        // Raw, because these are numbers and not colours: no colour conversion may change them.
        // They repeat in both directions.
        using var waves = Noise.Value.ToRawShader(SKShaderTileMode.Repeat, SKShaderTileMode.Repeat, smooth);
        using var uniforms = new SKRuntimeEffectUniforms(effect)
        {
            ["time"] = shown,
            ["sun"] = light.Sun,
            ["sunCol"] = Rgb(light.SunColour),
            ["deep"] = Rgb(light.Deep),
            ["shallow"] = Rgb(light.Shallow),
            ["glint"] = Rgb(light.Glint),
            ["k"] = new[] { light.Wave, light.Mirror, light.Caustics, light.Glitter },
            ["horizon"] = (float)FisheryScene.Horizon,
        };
        using var children = new SKRuntimeEffectChildren(effect) { ["scene"] = scene, ["waves"] = waves };
        using var shader = effect.ToShader(
            uniforms,
            children,
            // The shader counts in the whole painted view.
            SKMatrix.CreateTranslation(0, -FisheryScene.Horizon)
        );
        paint.Shader = shader;
        c.DrawRect(0, 0, Width, Height, paint);
        // The paint belongs to the caller, and the shader is disposed on return.
        paint.Shader = null;
    }

    /// <summary>Half the size will do: the waves break the image anyway.</summary>
    static SKImage? Mirror(IEnumerable<Art> layers)
    {
        if (!Screen.HasCard)
            return null;
        // The 6 extra rows hold 12 units below the horizon at half scale.
        using var surface = SKSurface.Create(
            new SKImageInfo(Width / 2, FisheryScene.Horizon / 2 + 6, SKImageInfo.PlatformColorType, SKAlphaType.Premul)
        );
        surface.Canvas.Scale(.5f);
        // Later layers cover earlier ones, so the order counts. Each has its lower edge at Horizon
        // + Overlap: with 400 and 10, a layer 300 high starts at 110.
        foreach (var layer in layers)
            surface.Canvas.DrawImage(
                layer.Pixels,
                0,
                FisheryScene.Horizon + FisheryScene.Overlap - layer.Size.Y,
                new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)
            );
        return surface.Snapshot();
    }

    static SKRuntimeEffect? Compile()
    {
        if (AssetFiles.Load<string>("shaders/water.sksl") is not { } source)
            return null;
        var effect = SKRuntimeEffect.CreateShader(source, out string errors);
        if (effect is null)
            EngineLog.Write(LogKind.Error, $"The water's shader does not build: {errors}");
        return effect;
    }

    /// <summary>Four noises in one texture, always the same.</summary>
    static unsafe SKImage WaveNoise()
    {
        const int Size = 256;
        // The fixed seed gives the same waves in every run.
        var dice = new Random(12);
        using var map = new SKBitmap(new SKImageInfo(Size, Size, SKColorType.RgbaF16, SKAlphaType.Unpremul));
        var value = (Half*)map.GetPixels();
        // Four halves for each pixel, 256 * 256 * 4 = 262,144 values, written in one go as rows of
        // 2,048 bytes without gaps.
        for (int i = 0; i < Size * Size * 4; i++)
            value[i] = (Half)dice.NextSingle();
        return SKImage.FromBitmap(map);
    }

    /// <summary>
    /// The shader's colours have three parts, so the alpha is dropped.
    /// </summary>
    static float[] Rgb(string code)
    {
        var colour = Colour.Hex(code);
        return [colour.R, colour.G, colour.B];
    }
}
