using Tarnhook.Content;
using Tarnhook.Features.BossHunt;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;
using Tarnhook.Rendering;
using Tarnhook.Tests.Content;

namespace Tarnhook.Tests.Rendering;

public sealed class FishPaintTests : IDisposable
{
    readonly string root = Directory.CreateTempSubdirectory("tarnhook-paint-").FullName;
    readonly Headless screen = new(32, 32);

    public FishPaintTests()
    {
        Write(
            "paint/sea.material",
            """{ "program": "paint/sea.sksl", "values": { "shine": 0.1, "tone": [0, 0, 1, 1], "_DepthMultiplier": 1 } }"""
        );
        Write(
            "paint/sea.sksl",
            "uniform shader source; uniform float shine; uniform float4 tone; half4 main(float2 at) { return half4(tone * source.eval(at).a); }"
        );
        Write("paint/eel.material", """{ "values": { "shine": 0.7, "colour": [1, 0, 0, 1], "spots": 5 } }""");
        AssetFiles.AddRoot(root);
    }

    public void Dispose()
    {
        screen.Dispose();
        Directory.Delete(root, recursive: true);
    }

    void Write(string name, string text)
    {
        Directory.CreateDirectory(Path.Combine(root, Path.GetDirectoryName(name)!));
        File.WriteAllText(Path.Combine(root, name), text);
    }

    Material Mix(string fish)
    {
        var paint = new FishPaint(
            LoadEntry.CreateFromResource("paint/sea"),
            [
                new(new() { name = "shine" }),
                new(
                    new()
                    {
                        name = "colour",
                        nameVariant = "tone",
                        type = MaterialPropEnumProto.COLOR_MAT_PROP,
                    }
                ),
                new(new() { name = "spots" }),
            ]
        );
        var mixing = paint.Mix(LoadEntry.CreateFromResource(fish));
        screen.Await(mixing);
        return mixing.Result!;
    }

    /// <summary>Others swim in the same water.</summary>
    [Fact]
    public void A_water_paints_each_fish_with_what_that_has_of_its_own()
    {
        using var eel = Mix("paint/eel");
        using var other = Mix("paint/none");
        Assert.Equal([.7f], eel.Get("shine")!);
        Assert.Equal([1, 0, 0, 1], eel.Get("tone")!);
        Assert.False(eel.Has("spots"));
        Assert.Equal([.33f], eel.Get("_DepthMultiplier")!);
        Assert.Equal([.1f], other.Get("shine")!);

        var box = SceneTree.Top.Child("Ui").Add(new Canvas()).Node.Box(At.Fill, Colour.White);
        box.Effect = eel.Effect;
        Assert.Equal("#FF0000", Painted());
        box.Effect = other.Effect;
        Assert.Equal("#0000FF", Painted());
    }

    string Painted()
    {
        var file = Path.Combine(root, "seen.png");
        screen.Run();
        screen.Png(file);
        using var seen = SkiaSharp.SKBitmap.Decode(file);
        var colour = seen.GetPixel(16, 16);
        return $"#{colour.Red:X2}{colour.Green:X2}{colour.Blue:X2}";
    }

    [Fact]
    public void A_boss_may_have_colours_of_its_own()
    {
        var design = ShippedContent.Read();
        design.albumMaterialsTable.Add(
            new()
            {
                id = "gold",
                albumMaterial = new() { bundleName = "paint", assetName = "sea" },
            }
        );
        design.bossHuntBossTable[0].fishMaterialId = "gold";
        LiveContent.Init(design);
        Assert.Equal(
            ["paint/sea", null],
            design
                .bossHuntBossTable.Take(2)
                .Select(boss => FishPaint.Of(LiveContent.GetBossHuntBoss(boss.id).FishMaterialSettings)?.Water.Path)
        );
        LiveContent.Reset();
    }
}
