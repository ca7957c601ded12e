using SkiaSharp;
using Tarnhook.Assets;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Tests.Ui;

public sealed class GroundTests : IDisposable
{
    static readonly string[] layers = ["sky", "far", "mid", "deep"];

    readonly string folder = Directory.CreateTempSubdirectory("tarnhook-ground-").FullName;

    /// <summary>Nobody else holds the waters of this test.</summary>
    public GroundTests()
    {
        using var drop = new SKBitmap(8, 20);
        using var picture = drop.Encode(SKEncodedImageFormat.Webp, 80);
        foreach (var water in (ReadOnlySpan<string>)["first", "last"])
        {
            Directory.CreateDirectory(Path.Combine(folder, water));
            foreach (var layer in layers)
                File.WriteAllBytes(Path.Combine(folder, water, layer + ".webp"), picture.ToArray());
        }
        AssetFiles.AddRoot(folder);
    }

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void A_ground_holds_the_water_that_was_wanted_last_and_lets_go_of_it()
    {
        using var engine = new Headless();
        var ground = SceneTree.Top.Child("Window").Add(new Canvas()).Ground(Fill, Ground.CutWater);
        ground.Show(AssetBundleEntryModel.Create("first", "card"));
        ground.Show(AssetBundleEntryModel.Create("last", "card"));
        engine.Await(Frames.Until(() => Held("last/") == layers.Length && Held("first/") == 0));
        ground.Node.DestroyNow();
        engine.Await(Frames.Until(() => Held("last/") == 0));

        static int Held(string water) =>
            AssetFiles.PathsOf<Art>().Count(path => path.StartsWith(water, StringComparison.Ordinal));
    }
}
