using System.Numerics;
using SkiaSharp;
using Tarnhook.Assets;

namespace Tarnhook.Ui.Shared;

/// <summary>The places in which windows are set.</summary>
public enum Ground
{
    /// <summary>Under water, for what has no place of its own.</summary>
    Deep,

    /// <summary>A wall of boards: what one owns, buys or hangs up.</summary>
    Wood,

    /// <summary>A workbench: what is made there.</summary>
    Bench,

    /// <summary>A water behind the planks of a boat: games, cards, whatever is laid out.</summary>
    Deck,

    /// <summary>A water from its shore.</summary>
    Water,

    /// <summary>A water cut open: its shore in the light, and below the surface the deep where something lives.</summary>
    CutWater,
}

/// <summary>A place behind everything else, painted once.</summary>
public sealed class GroundFace : Visual, IWindowPoolPart
{
    /// <summary>Of the painted waters.</summary>
    public const float Width = 2200;

    /// <summary>The upper edge of the painted bench, as a share of its picture.</summary>
    const float BenchLine = .685f;

    /// <summary>So far they reach below their waterline.</summary>
    const float Overlap = 12;

    /// <summary>Where there is no game.</summary>
    const string AnyWater = "fishery-lake";
    static readonly string[] shore = ["sky", "far", "mid"];
    static readonly SKSamplingOptions smooth = new(SKFilterMode.Linear, SKMipmapMode.Linear);

    static readonly Ramp distance = new(
        (0, Colour.Hex("#3B7A97")),
        (.5f, Colour.Hex("#275A76")),
        (1, Colour.Hex("#123347"))
    );

    /// <summary>Lies over the near water, where its waves are so large that words would drown in them.</summary>
    static readonly Colour calm = Colour.Hex("#123F56") with { A = .62f };

    readonly Ground ground;

    /// <summary>Lies over a whole window until its water is loaded: there is nothing behind it.</summary>
    Box? haze;

    /// <summary>From the back to the front; what lies below the line comes first.</summary>
    Art[] layers = [];
    string shown = "";

    /// <summary>Of a ground that is no water.</summary>
    string still = "";

    public GroundFace(Ground ground)
    {
        this.ground = ground;
        Keep = true;
        if (ground == Ground.Deep)
            Tint = Colour.Hex("#7FB4C6");
        Line = ground switch
        {
            Ground.Deck => .72f,
            Ground.CutWater => .22f,
            Ground.Bench => BenchLine,
            _ => .46f,
        };
    }

    /// <summary>Where the water begins, the deck or the top of the bench: a share of the height, from above.</summary>
    public float Line
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Falls on everything: unlike a tint it turns even a blue sea golden.</summary>
    public Colour Light
    {
        get;
        set => Set(ref field, value);
    }

    public float Radius { get; init; }

    /// <summary>Its lower half dissolves into what lies behind it.</summary>
    public bool IsFading { get; init; }

    bool IsWhole => Radius == 0 && !IsFading;
    bool IsWater => ground is Ground.Deck or Ground.Water or Ground.CutWater;

    /// <summary>That where the player is.</summary>
    static string Here => Game.Instance?.FisheryManager.WaterInSight ?? AnyWater;

    /// <summary>Another water than that where the player is.</summary>
    /// <param name="picture">Any of it; without one it is his own again.</param>
    public void Show(AssetBundleEntryModel? picture) =>
        Show(picture?.DefaultModel.BundleName is { Length: > 0 } water ? water : Here);

    /// <summary>Another wall or bench than the usual one.</summary>
    public void Show(ILoadEntry picture)
    {
        if (!IsWater && picture.IsValid())
            ShowStill(picture.Path);
    }

    void ShowStill(string picture)
    {
        if (picture == still || AssetFiles.Load<Art>(picture) is not { } art)
            return;
        still = picture;
        Release(layers);
        layers = [art];
        Changed();
    }

    void Show(string water)
    {
        if (water == shown || !IsWater || !AssetFiles.Exists($"{water}/sky"))
            return;
        shown = water;
        MainThread.Forget(Load(water));
    }

    protected override void WhenBuilt()
    {
        base.WhenBuilt();
        if (!IsWater)
            ShowStill(
                ground switch
                {
                    Ground.Deep => "ui/underwater",
                    Ground.Wood => "ui/stall",
                    _ => "village/bench",
                }
            );
        if (IsWater && IsWhole)
            haze = Node.Child(At.Fill, "Haze")
                .Add(
                    new Box
                    {
                        CatchesPointer = false,
                        Ramp = distance,
                        RampAngle = -90,
                    }
                );
    }

    protected override void WhenStarted()
    {
        base.WhenStarted();
        ReloadOnPop();
    }

    public void ReloadOnPop()
    {
        if (shown.Length == 0)
            Show(Here);
    }

    public void ReleaseOnPush()
    {
        if (!IsWater)
            return;
        shown = "";
        Release(layers);
        layers = [];
        Changed();
        haze?.Node.Active = true;
        haze?.Node.Get<CanvasGroup>()?.Alpha = 1;
    }

    async Task Load(string water)
    {
        // The water where the player is has its pictures already: with this one the place is there at once, not black.
        var planks = ground == Ground.Deck ? AssetFiles.Load<Art>("ui/deck") : null;
        string[] paths =
        [
            $"{water}/{(ground == Ground.CutWater ? "deep" : "water")}",
            .. shore.Select(layer => $"{water}/{layer}"),
        ];
        var loading = Task.WhenAll(
            paths
                .Where(AssetFiles.Exists)
                .Select(path => AssetFiles.LoadAsync<Art>(path))
                .Append(Task.FromResult(planks))
        );
        var isLate = !loading.IsCompleted;
        var arts = await loading;
        // Another one may have been wanted meanwhile.
        if (shown != water || IsDestroyed)
        {
            Release(arts.OfType<Art>());
            return;
        }
        Release(layers);
        layers = [.. arts.OfType<Art>()];
        Changed();
        if (!isLate)
            haze?.Node.Active = false;
        else if (haze is null)
            Sequence.Run(Node, Step.Fade(Node, 0, 0), Step.Fade(Node, 1, .3f));
        else
            Sequence.Run(haze.Node, Step.Fade(haze.Node, 0, .3f), Step.Call(() => haze.Node.Active = false));
    }

    protected override void WhenFreed()
    {
        base.WhenFreed();
        Release(layers);
    }

    static void Release(IEnumerable<Art> arts)
    {
        foreach (var art in arts)
            AssetFiles.Release(art);
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        if (layers.Length == 0)
            return;
        var box = new SKRect(0, 0, size.X, size.Y);
        using var corners = new SKRoundRect(box, Radius);
        c.ClipRoundRect(corners, SKClipOperation.Intersect, true);
        if (IsWater)
            PaintWater(c, size, paint);
        else if (ground == Ground.Bench)
            PaintBench(c, size, paint);
        else
            Cover(c, layers[0], box, paint);
        if (Light.A > 0)
        {
            paint.BlendMode = SKBlendMode.Color;
            c.Fill(box, 0, paint, Light);
            paint.BlendMode = SKBlendMode.SrcOver;
        }
        if (!IsFading)
            return;
        var gone = Colour.White with { A = 0 };
        paint.BlendMode = SKBlendMode.DstIn;
        c.Fill(SKRect.Create(0, size.Y * .45f, size.X, size.Y), 0, paint, Colour.White, gone, gone, gone);
        paint.BlendMode = SKBlendMode.SrcOver;
    }

    /// <summary>As small as it can be with its top where it is wanted.</summary>
    void PaintBench(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var art = layers[0].Size;
        var scale = MathF.Max(
            size.X / art.X,
            size.Y / art.Y * MathF.Max(Line / BenchLine, (1 - Line) / (1 - BenchLine))
        );
        var place = SKRect.Create(
            (size.X - art.X * scale) / 2,
            Line * size.Y - BenchLine * art.Y * scale,
            art.X * scale,
            art.Y * scale
        );
        c.DrawImage(layers[0].Pixels, place, smooth, paint);
    }

    void PaintWater(SKCanvas c, Vector2 size, SKPaint paint)
    {
        // Behind the deck there is as much water as sky.
        var line = size.Y * Line;
        var horizon = ground == Ground.Deck ? line * .6f : line;
        // No larger than the shore that it mirrors.
        Cover(c, layers[0], new(0, horizon, size.X, ground == Ground.Deck ? line : size.Y), paint);
        var scale = MathF.Max(size.X / Width, horizon / (layers[1].Size.Y - Overlap));
        for (var i = 1; i <= shore.Length && i < layers.Length; i++)
        {
            var layer = layers[i].Size * scale;
            var place = SKRect.Create((size.X - layer.X) / 2, horizon + Overlap * scale - layer.Y, layer.X, layer.Y);
            c.DrawImage(layers[i].Pixels, place, smooth, paint);
        }
        if (ground == Ground.Water && IsWhole)
            c.Fill(new(0, horizon, size.X, size.Y), 0, paint, calm with { A = 0 }, calm);
        if (ground == Ground.CutWater)
            PaintSurface(c, size.X, horizon, paint);
        else if (ground == Ground.Deck)
        {
            Cover(c, layers[^1], new(0, line, size.X, size.Y), paint);
            c.Board(SKRect.Create(-12, line - 20, size.X + 24, 34), paint);
        }
    }

    /// <summary>The line between both worlds.</summary>
    static void PaintSurface(SKCanvas c, float width, float horizon, SKPaint paint)
    {
        const float depth = 94;
        c.Save();
        c.Translate(0, horizon - 26);
        using var wave = new SKPathBuilder();
        wave.MoveTo(-10, depth);
        for (float x = -10; x <= width + 10; x += 10)
            wave.LineTo(x, 26 + 7 * MathF.Sin(x / 170 * MathF.Tau) + 3 * MathF.Sin(x / 61));
        wave.LineTo(width + 10, depth);
        using var below = wave.Detach();
        paint.Color = SKColors.White;
        paint.Shader = SKShader.CreateLinearGradient(
            new(0, 14),
            new(0, depth),
            [Colour.Hex("#D8FBFF70"), Colour.Hex("#8CE0F000")],
            SKShaderTileMode.Clamp
        );
        c.DrawPath(below, paint);
        paint.Shader = null;
        c.ClipRect(new(0, 0, width, depth - 40));
        (paint.Style, paint.StrokeWidth, paint.Color) = (SKPaintStyle.Stroke, 5, Colour.Hex("#F2FEFFD0"));
        c.DrawPath(below, paint);
        paint.Style = SKPaintStyle.Fill;
        c.Restore();
    }

    /// <summary>Fills a place from its upper edge on, and leaves out what is too much.</summary>
    static void Cover(SKCanvas c, Art art, SKRect place, SKPaint paint)
    {
        var seen = new Vector2(place.Width, place.Height);
        seen /= MathF.Max(seen.X / art.Size.X, seen.Y / art.Size.Y);
        var part = SKRect.Create((art.Size.X - seen.X) / 2, 0, seen.X, seen.Y);
        c.DrawImage(art.Pixels, part, place, smooth, paint);
    }
}
