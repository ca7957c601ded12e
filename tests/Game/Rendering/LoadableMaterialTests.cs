using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Rendering;

public sealed class LoadableMaterialTests : IDisposable
{
    readonly string root = Directory.CreateTempSubdirectory("tarnhook-ice-").FullName;
    readonly PlayedGame played = new();
    readonly Box box = SceneTree
        .Top.Child("Ice")
        .Add(new Canvas { SortingLayer = nameof(WindowLayer.DEBUG) })
        .Node.Box(At.Fill, Colour.White);

    public LoadableMaterialTests()
    {
        Directory.CreateDirectory(Path.Combine(root, "ice"));
        File.WriteAllText(Path.Combine(root, "ice", "thin.material"), """{ "values": { "depth": 0.4 } }""");
        using var picture = Art.FromPixels(
            2,
            2,
            [.. Enumerable.Repeat<byte[]>([0, 0, 255, 255], 4).SelectMany(pixel => pixel)]
        );
        File.WriteAllBytes(Path.Combine(root, "ice", "cracks.png"), picture.ToPng());
        AssetFiles.AddRoot(root);
    }

    public void Dispose()
    {
        played.Dispose();
        Directory.Delete(root, recursive: true);
    }

    [Theory]
    [InlineData("ice/thin", "it is there")]
    [InlineData("ice/thick", "there is none")]
    public void Whoever_asks_for_one_hears_once_whether_it_is_there(string path, string expected)
    {
        var material = box.Node.Add(new LoadableImageMaterial());
        List<string> heard = [];
        material.Setup(
            LoadEntry.CreateFromResource(path),
            () => heard.Add("it is there"),
            () => heard.Add("there is none")
        );
        played.Until(() => heard.Count > 0);
        material.Setup((ILoadEntry?)null);
        played.UntilCalm();
        Assert.Equal([expected], heard);
    }

    [Fact]
    public void A_picture_by_its_entry_is_seen_through_the_material()
    {
        box.Effect = PaintEffect.Shader(
            "uniform shader source; uniform shader cracks; half4 main(float2 at) { return cracks.eval(float2(1)); }"
        );
        var picture = box.Node.Add(new LoadableImageMaterialTexture { textureName = "cracks" });
        picture.Setup(LoadEntry.CreateFromResource("ice/cracks"));
        played.Until(() => picture.LoadedTexture is not null);
        var file = Path.Combine(root, "seen.png");
        played.Engine.Run();
        played.Engine.Png(file);
        using var seen = SkiaSharp.SKBitmap.Decode(file);
        Assert.Equal(SkiaSharp.SKColors.Blue, seen.GetPixel(seen.Width / 2, seen.Height / 2));
    }
}
