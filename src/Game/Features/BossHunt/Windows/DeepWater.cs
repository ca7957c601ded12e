using System.Numerics;
using SkiaSharp;
using Tarnhook.Assets;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BossHunt;

/// <summary>A water cut open: its shore in the light, and below the surface the deep where something lives.</summary>
public sealed class DeepWater : Component
{
    /// <summary>From the upper edge.</summary>
    public float Horizon { get; init; } = 236;

    /// <summary>As wide as the painted layers.</summary>
    public const float Width = 2200;
    const float Overlap = 12;

    static readonly string[] shore = ["sky", "far", "mid"];

    /// <summary>The colour of the deep, by water.</summary>
    static readonly Dictionary<string, string> depths = new()
    {
        ["fishery-lake"] = "#6FA8B0",
        ["fishery-reef"] = "#5CC8D0",
        ["fishery-fjord"] = "#7C86C8",
        ["fishery-river"] = "#B0A070",
        ["fishery-jungle"] = "#7CA868",
        ["fishery-ocean"] = "#5A9CD8",
    };

    readonly List<Art> loaded = [];
    Picture deep = null!;
    Node above = null!;
    string shown = "";

    protected override void WhenBuilt()
    {
        deep = this.Child(Fill, "Deep").Add(new Picture { Mode = PictureMode.Cover, Keep = true });
        deep.Art = AssetFiles.Load<Art>("ui/underwater");
        above = this.Child(Top(Horizon), "Shore");
        above.Add(new ClipArea());
        this.Child(Top(120).Up(-Horizon + 26), "Surface").Add(new Surface());
    }

    /// <param name="background">Any picture of the water.</param>
    public void Show(AssetBundleEntryModel? background)
    {
        var bundle = background?.DefaultModel.BundleName ?? "";
        if (bundle == shown)
            return;
        shown = bundle;
        deep.Tint = Colour.Hex(depths.GetValueOrDefault(bundle, "#7FB4C6"));
        MainThread.Forget(Load(bundle));
    }

    async Task Load(string bundle)
    {
        var layers = new List<Art>();
        foreach (var name in shore)
            if (
                AssetFiles.Exists($"{bundle}/{name}")
                && await AssetFiles.LoadAsync<Art>($"{bundle}/{name}", Node.Lifetime) is { } art
            )
                layers.Add(art);
        // Another water may have been wanted meanwhile.
        if (shown != bundle || IsDestroyed)
        {
            layers.ForEach(AssetFiles.Release);
            return;
        }
        Clear();
        Sequence.Run(above, Step.Fade(above, 0, 0), Step.Fade(above, 1, .4f));
        loaded.AddRange(layers);
        foreach (var art in layers)
            above.Child(Bottom(art.Size.Y).Up(-Overlap)).Add(new Picture { Art = art, Keep = true });
    }

    void Clear()
    {
        foreach (var layer in above.Children.ToArray())
            layer.Destroy();
        loaded.ForEach(AssetFiles.Release);
        loaded.Clear();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        loaded.ForEach(AssetFiles.Release);
        loaded.Clear();
    }

    /// <summary>The line between both worlds.</summary>
    sealed class Surface : Visual
    {
        const float WaveLength = 170;

        public Surface()
        {
            Keep = true;
            CatchesPointer = false;
        }

        protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
        {
            using var below = Wave(size, closed: true);
            paint.Color = SKColors.White;
            paint.Shader = SKShader.CreateLinearGradient(
                new(0, 14),
                new(0, size.Y),
                [Colour.Hex("#D8FBFF70"), Colour.Hex("#8CE0F000")],
                SKShaderTileMode.Clamp
            );
            c.DrawPath(below, paint);
            paint.Shader = null;
            using var line = Wave(size, closed: false);
            (paint.Style, paint.StrokeWidth, paint.Color) = (SKPaintStyle.Stroke, 5, Colour.Hex("#F2FEFFD0"));
            c.DrawPath(line, paint);
            paint.Style = SKPaintStyle.Fill;
        }

        static SKPath Wave(Vector2 size, bool closed)
        {
            using var line = new SKPathBuilder();
            for (float x = 0; x <= size.X + 10; x += 10)
            {
                float y = 26 + 7 * MathF.Sin(x / WaveLength * MathF.Tau) + 3 * MathF.Sin(x / 61);
                if (x == 0)
                    line.MoveTo(x, y);
                else
                    line.LineTo(x, y);
            }
            if (closed)
            {
                line.LineTo(size.X + 10, size.Y);
                line.LineTo(0, size.Y);
                line.Close();
            }
            return line.Detach();
        }
    }
}

static class DeepWaterBuilder
{
    extension(INode ui)
    {
        /// <inheritdoc cref="BossHunt.DeepWater"/>
        public DeepWater DeepWater(At at, float horizon = 236) =>
            ui.Child(at, "Water").Add(new DeepWater { Horizon = horizon });

        /// <summary>A boss as large as it is: it swims, and can be turned.</summary>
        public BossDisplay Boss(At at)
        {
            var place = ui.Child(at, "Boss");
            return place.Add(new BossDisplay { Model = place.Model(Fill) });
        }
    }
}

/// <summary>Shows a boss as its design wants it.</summary>
public sealed class BossDisplay : Component
{
    public required ModelDisplay Model { get; init; }

    BossHuntBossContentModel? boss;

    /// <param name="isKnown">Else only its shape is seen.</param>
    public void Show(BossHuntBossContentModel? next, bool isKnown = true)
    {
        Model.Look = isKnown ? ModelLook.Shown : ModelLook.NotCaught;
        if (next == boss)
            return;
        boss = next;
        if (next is null)
        {
            Model.Clear();
            return;
        }
        Model.Node.Scale = new(next.Scale, next.Scale, 1);
        Model.Node.AnchoredPosition = new(next.MainWindowPositionOffset.X, next.MainWindowPositionOffset.Y);
        Model.Yaw = next.Rotation;
        MainThread.Forget(Appear(next));
    }

    async Task Appear(BossHuntBossContentModel next)
    {
        if (!await Model.Show(next.FishModel.ToDefaultEntry()) || boss != next)
            return;
        Model.Play("idle");
        // It comes out of the dark.
        Sequence.Run(
            Model.Node,
            Step.Scale(Model, .8f * next.Scale, 0),
            Step.Fade(Model, 0, 0),
            Step.Scale(Model, next.Scale, .5f, Curve.OutBack),
            Step.Join(Step.Fade(Model, 1, .35f))
        );
    }
}
