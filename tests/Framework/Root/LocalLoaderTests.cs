namespace Tarnhook.Framework.Tests.Root;

public sealed class LocalLoaderTests
{
    [Fact]
    public void A_missing_picture_is_a_failure_and_no_grey_patch()
    {
        using var engine = new Headless();
        var loader = new LocalLoader();
        var nowhere = LoadEntry.CreateFromResource("fish/of-nobody");
        var loading = loader.LoadAsync<Art>(nowhere);
        engine.Await(loading);
        Assert.Equal((false, LoadingErrorType.MissingAsset), (loading.Result.Success, loading.Result.ErrorType));
        Assert.Equal("Resource fish/of-nobody not found", loading.Result.Error);
        Assert.Null(loader.Load<Art>(nowhere));
    }

    /// <param name="there">Folders that have a picture of their own, each wider by a pixel than the one before.</param>
    [Theory]
    [InlineData("fish fish.low", QualityLevel.FASTEST, 2)]
    [InlineData("fish fish.low fish.low_pc", QualityLevel.FASTEST, 3)]
    [InlineData("fish fish.low", QualityLevel.GOOD, 1)]
    // Nobody has asked for this one, but it is all there is.
    [InlineData("fish.huge", QualityLevel.FASTEST, 1)]
    public void A_bundle_can_bring_other_pictures_for_a_level_of_quality(string there, QualityLevel level, int width)
    {
        using var engine = new Headless();
        var root = Directory.CreateTempSubdirectory("tarnhook-variants-").FullName;
        var (loader, entry) = (
            new LocalLoader(each => each < QualityLevel.GOOD ? "low" : ""),
            LoadEntry.CreateFromResource("fish/of-a-pack")
        );
        try
        {
            foreach (var (i, folder) in there.Split(' ').Index())
            {
                using var picture = Art.FromPixels(i + 1, 1, new byte[4 * (i + 1)]);
                Directory.CreateDirectory(Path.Combine(root, folder));
                File.WriteAllBytes(Path.Combine(root, folder, "of-a-pack.png"), picture.ToPng());
            }
            AssetFiles.AddRoot(root);
            loader.UpdateQualityLevel(level);
            Assert.Equal(width, loader.Load<Art>(entry)?.Size.X);
        }
        finally
        {
            loader.Release();
            AssetFiles.Variants = [];
            Directory.Delete(root, recursive: true);
        }
    }

    [Theory]
    [InlineData("false", "^fish/ 3 5; .* 9 9", 0, 0)]
    [InlineData("true", "^fish/ 3 5; .* 9 9", 3, 5)]
    [InlineData("true", "^fish/", 0, 0)]
    public void Makers_can_have_a_slow_line(string isOn, string data, int least, int most)
    {
        try
        {
            SlowConnection.Configure(
                new(
                    $"production = false\nvariant = test\nslowConnectionSimulation = {isOn}\nslowConnectionData = {data}"
                )
            );
            Assert.InRange(AssetFiles.Delay?.Invoke("fish/pike").TotalSeconds ?? 0, least, most);
        }
        finally
        {
            AssetFiles.Delay = null;
        }
    }
}
