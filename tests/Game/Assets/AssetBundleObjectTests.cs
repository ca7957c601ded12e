/*
 * Asks one holder for pictures of fish from the bundles and checks which of three callbacks
 * answers each request. The list notes the bare name for a loaded picture, "no" for one that
 * failed and "not" for a request overtaken by the next.
 */
using Tarnhook.Assets;

namespace Tarnhook.Tests.Assets;

public sealed class AssetBundleObjectTests : IDisposable
{
    readonly Headless screen = new();
    readonly List<string> told = [];
    readonly AssetBundleTextureObject holder;

    public AssetBundleObjectTests()
    {
        holder = SceneTree.Top.Child("Holder").Add(new AssetBundleTextureObject());
        screen.Run();
    }

    public void Dispose() => screen.Dispose();

    void Ask(string fish) =>
        holder.Setup(
            new LoadEntry("fish", fish, LoadingSource.AssetBundle),
            () => told.Add(fish),
            () => told.Add("no " + fish),
            () => told.Add("not " + fish)
        );

    /// <summary>
    /// Runs frames until loading ends, with a short sleep to let work outside the frames go on. The
    /// limit keeps a stuck load from hanging the test.
    /// </summary>
    void Wait()
    {
        for (var i = 0; i < 30_000 && holder.IsLoading; i++)
        {
            screen.Run();
            Thread.Sleep(1);
        }
    }

    [Fact]
    public void Everybody_hears_how_his_wish_went()
    {
        // No other test shows it: it cannot be there at once.
        Ask("bowfin");
        Ask("perch");
        Wait();
        Ask("perch");
        Ask("unicorn");
        Wait();
        // The second "perch" was answered before "unicorn" was asked for; otherwise it would have
        // been overtaken like "bowfin".
        Assert.Equal(["not bowfin", "perch", "perch", "no unicorn"], told);
        Assert.Equal((AssetBundleTextureObject.LoadingState.Failed, null), (holder.State, holder.Texture));
    }

    [Fact]
    public void What_is_switched_off_loads_when_it_comes_back()
    {
        holder.Node.Active = false;
        Ask("pike");
        // While its node is inactive, the holder keeps the request without starting to load.
        Assert.Equal(AssetBundleTextureObject.LoadingState.None, holder.State);
        holder.Node.Active = true;
        Wait();
        Assert.Equal(["pike"], told);
        Assert.NotNull(holder.Texture);
    }
}
