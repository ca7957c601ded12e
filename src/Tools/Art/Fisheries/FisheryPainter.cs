using SkiaSharp;

namespace Tarnhook.Tools.Art.Fisheries;

/// <summary>Paints the layers of one fishery, and from them its water standing still and its small picture.</summary>
sealed class FisheryPainter
{
    /// <summary>The waterline, from the top.</summary>
    public const int Horizon = 500;
    const int Width = Scenery.W;
    const int Height = Scenery.H;

    /// <summary>Layers behind the water end a little below its line.</summary>
    const int Behind = Horizon + 12;
    static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear, SKMipmapMode.Linear);

    readonly Light light;
    readonly Dictionary<string, Lazy<SKImage>> layers;

    public FisheryPainter(Light light, IEnumerable<(string Id, string Svg)> drawings)
    {
        this.light = light;
        layers = drawings.ToDictionary(d => d.Id, d => new Lazy<SKImage>(() => Light(d.Id, d.Svg)));
    }

    /// <summary>A layer without its empty rows and columns. Those behind the water keep their width and stand on its line;
    /// those of the shore stand in their lower corner.</summary>
    public SKImage Layer(string id)
    {
        var layer = layers[id].Value;
        var used = Used(layer);
        var keep = id switch
        {
            "shore-left" => new SKRectI(0, used.Top, used.Right, layer.Height),
            "shore-right" => new SKRectI(used.Left, used.Top, layer.Width, layer.Height),
            // hangs from the top, as nothing of it stands on the water
            Scenery.Clouds => new SKRectI(0, 0, layer.Width, used.Bottom),
            _ => new SKRectI(0, used.Top, layer.Width, layer.Height),
        };
        return Cut(layer, keep);
    }

    /// <summary>The water at one moment, for machines that cannot paint it anew in every frame.</summary>
    public SKImage Water()
    {
        using var surface = SKSurface.Create(new SKImageInfo(Width, Height - Horizon));
        surface.Canvas.Translate(0, -Horizon);
        PaintWater(surface.Canvas);
        return surface.Snapshot();
    }

    /// <summary>The whole view in the format of a card, for choosing a fishery.</summary>
    public SKImage Card() => Part(SKRect.Create(500, 130, 1270, 508), 720, 288);

    /// <summary>All that one sees of it, for whoever needs it in one picture.</summary>
    public SKImage View() => Part(SKRect.Create(140, 0, 1920, 1080), 1920, 1080);

    SKImage Part(SKRect view, int wide, int high)
    {
        using var surface = SKSurface.Create(new SKImageInfo(wide, high));
        var canvas = surface.Canvas;
        canvas.Scale(wide / view.Width, high / view.Height);
        canvas.Translate(-view.Left, -view.Top);
        DrawBehind(canvas);
        PaintWater(canvas);
        foreach (var (id, layer) in layers)
            if (id.StartsWith("shore"))
                canvas.DrawImage(layer.Value, 0, 0, Smooth);
        return surface.Snapshot();
    }

    void DrawBehind(SKCanvas canvas)
    {
        foreach (var (id, layer) in layers)
            if (!id.StartsWith("shore"))
                canvas.DrawImage(layer.Value, 0, 0, Smooth);
    }

    void PaintWater(SKCanvas canvas)
    {
        // The mirror image is soft, so half the size will do.
        using var half = SKSurface.Create(new SKImageInfo(Width / 2, Horizon / 2 + 6));
        half.Canvas.Scale(.5f);
        DrawBehind(half.Canvas);
        using var behind = half.Snapshot();
        using var scene = behind.ToShader(
            SKShaderTileMode.Clamp,
            SKShaderTileMode.Clamp,
            new SKSamplingOptions(SKFilterMode.Linear),
            SKMatrix.CreateScale(2, 2)
        );
        using var noise = WaveNoise();
        using var waves = noise.ToRawShader(
            SKShaderTileMode.Repeat,
            SKShaderTileMode.Repeat,
            new SKSamplingOptions(SKFilterMode.Linear)
        );
        var effect = Sksl.Effect("shaders/water.sksl");
        var uniforms = new SKRuntimeEffectUniforms(effect)
        {
            ["time"] = 3f,
            ["sun"] = light.Sun,
            ["sunCol"] = Sksl.Rgb(light.SunColour),
            ["deep"] = Sksl.Rgb(light.Deep),
            ["shallow"] = Sksl.Rgb(light.Shallow),
            ["glint"] = Sksl.Rgb(light.Glint),
            ["k"] = new[] { light.Wave, light.Mirror, light.Caustics, light.Glitter },
            ["horizon"] = (float)Horizon,
        };
        using var shader = effect.ToShader(
            uniforms,
            new SKRuntimeEffectChildren(effect) { ["scene"] = scene, ["waves"] = waves }
        );
        using var paint = new SKPaint { Shader = shader };
        canvas.DrawRect(0, Horizon, Width, Height - Horizon, paint);
    }

    static unsafe SKImage WaveNoise()
    {
        const int Size = 256;
        var dice = new Random(12);
        using var map = new SKBitmap(new SKImageInfo(Size, Size, SKColorType.RgbaF16, SKAlphaType.Unpremul));
        var value = (Half*)map.GetPixels();
        for (int i = 0; i < Size * Size * 4; i++)
            value[i] = (Half)dice.NextSingle();
        return SKImage.FromBitmap(map);
    }

    /// <summary>Draws a layer and lays the light of this place on it.</summary>
    SKImage Light(string id, string svg)
    {
        using var drawing = SvgPictures.Paint(svg, 1);
        using var flat =
            id == Scenery.Clouds
                ? CloudStrip.Unroll(drawing, Behind)
                : Cut(drawing, new SKRectI(0, 0, Width, id.StartsWith("shore") ? Height : Behind));
        float[] touch = id switch
        {
            // wandering of the edges, rim light, haze, grain of the brush
            "sky" or Scenery.Clouds => [16, 0, 0, .05f],
            "stars" => [0, 0, 0, 0],
            "far" => [4, light.Rim * .35f, .30f, .10f],
            "mid" => [2.6f, light.Rim * .6f, .10f, .16f],
            _ => [2, light.Rim * .9f, 0, .22f],
        };
        var effect = Sksl.Effect("Fisheries/brush.sksl");
        var uniforms = new SKRuntimeEffectUniforms(effect)
        {
            ["sun"] = light.Sun,
            ["sunCol"] = Sksl.Rgb(light.SunColour),
            ["haze"] = Sksl.Rgb(light.Haze),
            ["k"] = touch,
            ["water"] = (float)Horizon,
            ["soft"] = id is "sky" or Scenery.Clouds ? 1f : 0f,
        };
        using var layer = flat.ToShader(
            SKShaderTileMode.Clamp,
            SKShaderTileMode.Clamp,
            new SKSamplingOptions(SKFilterMode.Linear)
        );
        using var shader = effect.ToShader(uniforms, new SKRuntimeEffectChildren(effect) { ["layer"] = layer });
        using var surface = SKSurface.Create(new SKImageInfo(flat.Width, flat.Height));
        using var paint = new SKPaint { Shader = shader, BlendMode = SKBlendMode.Src };
        surface.Canvas.DrawPaint(paint);
        var lit = surface.Snapshot();
        if (id != Scenery.Clouds)
            return lit;
        using (lit)
            return CloudStrip.Close(lit);
    }

    static SKImage Cut(SKImage image, SKRectI part)
    {
        using var surface = SKSurface.Create(new SKImageInfo(part.Width, part.Height));
        surface.Canvas.DrawImage(image, -part.Left, -part.Top, SKSamplingOptions.Default);
        return surface.Snapshot();
    }

    /// <summary>The smallest box around everything that can be seen.</summary>
    static SKRectI Used(SKImage image)
    {
        using var pixels = image.PeekPixels();
        var span = pixels.GetPixelSpan<uint>();
        int left = image.Width,
            right = 0,
            top = image.Height,
            bottom = 0;
        for (int y = 0; y < image.Height; y++)
        for (int x = 0; x < image.Width; x++)
        {
            if (span[y * image.Width + x] >> 24 < 3)
                continue;
            left = Math.Min(left, x);
            right = Math.Max(right, x + 1);
            top = Math.Min(top, y);
            bottom = Math.Max(bottom, y + 1);
        }
        return right > left ? new SKRectI(left, top, right, bottom) : new SKRectI(0, 0, 1, 1);
    }
}
