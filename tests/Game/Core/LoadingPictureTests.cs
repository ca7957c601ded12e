using SkiaSharp;
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Loading;
using Tarnhook.Rendering;
using Tarnhook.Tests.Content;

namespace Tarnhook.Tests.Core;

public sealed class LoadingPictureTests : IDisposable
{
    const string Key = "loading.screen.settings";
    readonly Headless engine = new(640, 360);

    public LoadingPictureTests()
    {
        LiveContent.Init(ShippedContent.Read());
        Forget();
    }

    public void Dispose()
    {
        Forget();
        engine.Dispose();
        LiveContent.Reset();
    }

    static void Forget()
    {
        Prefs.Delete(Key);
        LoadingScreenLayout.Feature(null);
        foreach (var asset in (string[])["card", "perch"])
            Files.Delete($"LoadingScreens/{asset}.fishSplash");
    }

    static byte[] Pixels(Art art)
    {
        using var bitmap = SKBitmap.FromImage(art.Pixels);
        return bitmap.Bytes;
    }

    void Save(string bundle, string asset) =>
        engine.Await(LoadingPictures.Save(AssetBundleSingleEntryModel.Create(bundle, asset, null)));

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_next_start_shows_the_picture_chosen_last_and_only_that_is_kept(bool isSparing)
    {
        LiveContent.OptimizationSettings.OptimizeSplashScreenLoading = isSparing;
        Assert.Null(LoadingPictures.LoadFromCache());
        Save("fish", "perch");
        Save("fishery-lake", "card");
        Assert.False(Files.Exists("LoadingScreens/perch.fishSplash"));
        using (var picture = LoadingPictures.LoadFromCache())
        {
            var card = AssetFiles.Load<Art>("fishery-lake/card")!;
            Assert.Equal(card.Size, picture!.Size);
            Assert.Equal(Pixels(card), Pixels(picture));
            AssetFiles.Release(card);
        }
        // What is not there leaves the last one in its place.
        Save("fishery-lake", "none");
        Assert.Contains("card", Prefs.Text(Key));
        engine.Faults.Clear();
    }

    [Fact]
    public void What_moves_can_be_a_scene_of_its_own_and_one_that_fails_gives_way_to_a_water()
    {
        Templates.Collect(typeof(Lantern));
        LoadingScreenLayout.Feature(AssetBundleSingleEntryModel.Create("tests", "lantern", null));
        Assert.NotNull(Begin().Below<Lantern>());
        Lantern.IsBroken = true;
        var instead = Begin();
        Lantern.IsBroken = false;
        Assert.NotNull(instead.Below<FisheryScene>());
        // Nor is it tried again.
        Assert.Null(Begin().Below<Lantern>());
        engine.Faults.Clear();

        static LoadingScreenView Begin() => LoadingScreenLayout.Screen.Make(SceneTree.Top);
    }

    sealed class Lantern : Component
    {
        public static bool IsBroken { get; set; }

        public static readonly Template<Lantern> Scene = new(
            "tests/lantern",
            _ => IsBroken ? throw new NotSupportedException() : new()
        );
    }

    [Theory]
    [InlineData(12)]
    [InlineData(2000)]
    public void A_file_cut_short_is_not_tried_again(int length)
    {
        Save("fishery-lake", "card");
        Files.Write("LoadingScreens/card.fishSplash", Files.Read("LoadingScreens/card.fishSplash")!.AsSpan(0, length));
        Assert.Null(LoadingPictures.LoadFromCache());
        Assert.False(Prefs.Has(Key));
    }
}
