namespace Tarnhook.Engine.Tests;

public sealed class FileTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("tarnhook-files").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void Assets_exist_once_until_everybody_has_released_them()
    {
        using var host = new Headless();
        Directory.CreateDirectory(Path.Combine(folder, "fish"));
        File.WriteAllBytes(Path.Combine(folder, "fish", "pike.png"), Art.FromPixels(2, 2, new byte[16]).ToPng());
        AssetFiles.AddRoot(folder);
        Assert.True(AssetFiles.Exists("fish/pike"));

        var first = AssetFiles.Load<Art>("fish/pike")!;
        var loading = AssetFiles.LoadAsync<Art>("fish/pike");
        host.Await(loading);
        Assert.Same(first, loading.Result);
        Assert.Equal(2, first.Width);
        AssetFiles.Release(first);
        Assert.False(first.IsGone);
        AssetFiles.Release(first);
        Assert.True(first.IsGone);
        Assert.NotSame(first, AssetFiles.Load<Art>("fish/pike"));
    }

    [Fact]
    public void What_is_missing_or_broken_is_replaced_and_reported_once()
    {
        using var host = new Headless();
        AssetFiles.AddRoot(folder);
        File.WriteAllText(Path.Combine(folder, "broken.png"), "no picture");
        var warnings = new List<string>();
        void Listen(LogKind kind, string text, string from) => warnings.Add(text);
        EngineLog.Line += Listen;
        foreach (string path in (string[])["nothing", "broken", "nothing", "broken", "../../etc/passwd"])
            Assert.NotNull(AssetFiles.Load<Art>(path));
        Assert.NotNull(AssetFiles.Load<SoundClip>("nothing"));
        Assert.Null(AssetFiles.Load<string>("nothing"));
        EngineLog.Line -= Listen;
        Assert.Equal(3, warnings.Count);
    }

    [Theory]
    [InlineData(".png", 60)]
    [InlineData(".webp", 60)]
    [InlineData(".png", 400)]
    public void A_picture_that_was_cut_short_can_be_loaded_and_released_again_and_again(string ending, int kept)
    {
        using var host = new Headless();
        AssetFiles.AddRoot(folder);
        var pixels = new byte[64 * 64 * 4];
        new Random(1).NextBytes(pixels);
        using (var whole = Art.FromPixels(64, 64, pixels))
        using (
            var file = whole.Pixels.Encode(
                ending == ".png" ? SkiaSharp.SKEncodedImageFormat.Png : SkiaSharp.SKEncodedImageFormat.Webp,
                100
            )
        )
            File.WriteAllBytes(Path.Combine(folder, "half" + ending), file.ToArray()[..kept]);
        for (int i = 0; i < 3; i++)
        {
            var half = AssetFiles.Load<Art>("half")!;
            Assert.NotEmpty(half.ToPng());
            AssetFiles.Release(half);
        }
    }

    [Fact]
    public void Settings_and_files_outlive_the_program_and_stay_in_their_folder()
    {
        Files.Use(folder);
        Prefs.Set("volume", 0.25f);
        Prefs.Set("name", "Ann");
        Files.Write("deep/save", [1, 2, 3]);
        Files.Write("../../out", [1]);
        Files.Use(folder);
        Assert.Equal((0.25f, "Ann", 7), (Prefs.Float("volume"), Prefs.Text("name"), Prefs.Int("none", 7)));
        Assert.Equal([1, 2, 3], Files.Read("deep/save")!);
        var kept = Directory.GetFiles(folder, "*", SearchOption.AllDirectories);
        Assert.Equal(["prefs.json", "prefs.spare.json", "save"], kept.Select(Path.GetFileName).Order());
        foreach (string file in kept)
            if (!OperatingSystem.IsWindows())
                Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));

        // Settings outlive a damaged file; when both are unreadable, they start anew.
        File.WriteAllText(Path.Combine(Files.Persistent, "prefs.json"), "{ half");
        Files.Use(folder);
        Assert.Equal("Ann", Prefs.Text("name"));
        File.WriteAllText(Path.Combine(Files.Persistent, "prefs.json"), "");
        File.WriteAllText(Path.Combine(Files.Persistent, "prefs.spare.json"), "{ half");
        Files.Use(folder);
        Assert.False(Prefs.Has("name"));
    }

    [Fact]
    public void A_setting_that_another_program_kept_from_its_file_is_not_lost()
    {
        Files.Use(folder);
        var file = Path.Combine(Files.Persistent, "prefs.json");
        Directory.CreateDirectory(file);
        Prefs.Set("name", "Ann");
        Prefs.Flush();
        Directory.Delete(file);
        Prefs.Flush();
        Assert.True(File.Exists(file));

        // It never let go: the other file is the newer one.
        File.WriteAllText(file, """{"name":"Bob"}""");
        File.SetLastWriteTimeUtc(file, DateTime.UtcNow.AddHours(-1));
        Files.Use(folder);
        Assert.Equal("Ann", Prefs.Text("name"));
    }
}
