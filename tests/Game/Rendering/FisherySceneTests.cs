using System.Numerics;
using Tarnhook.Assets;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Rendering;

namespace Tarnhook.Tests.Rendering;

public sealed class FisherySceneTests : IDisposable
{
    readonly Headless screen = new(1920, 1080);

    public void Dispose() => screen.Dispose();

    [Fact]
    public void Who_comes_nearer_finds_what_he_looks_at_where_it_was()
    {
        var window = SceneTree.Top.Child("Window");
        window.Add(new CanvasScaler());
        window.Add(new Canvas());
        var scene = FisheryScenes.Lake.Make(window);
        var ground = FisheryElements.Of(scene.Bundle);
        Vector2 place = new(.4f, .3f);
        var (fish, other) = (scene.World.Child(At.Centre(1, 1)), scene.World.Child(At.Centre(1, 1)));
        fish.Position = ground.PointFromFishToWorld(place);
        other.Position = ground.PointFromFishToWorld(new(-.4f, .3f));
        screen.Run(2);
        var (was, away) = (fish.ToScreen(Vector3.Zero), other.ToScreen(Vector3.Zero) - fish.ToScreen(Vector3.Zero));

        scene.ComeNearer(1.5f, -.5f * ground.PointFromFishToView(place));
        screen.Run(2);
        Assert.Equal(was.X, fish.ToScreen(Vector3.Zero).X, 2f);
        Assert.Equal(was.Y, fish.ToScreen(Vector3.Zero).Y, 2f);
        Assert.Equal(1.5f * away.X, other.ToScreen(Vector3.Zero).X - was.X, 3f);
        // Nothing on the water is cut off at an edge inside the window.
        var seen = scene.Eye.Viewport;
        Assert.True(seen.X <= 0 && seen.Y <= 0 && seen.XMax > .999f && seen.YMax > .999f, $"{seen}");
    }

    /// <summary>What lies on the water must lie where the water was painted, in a window of any shape.</summary>
    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(1280, 720)]
    [InlineData(1600, 1200)]
    [InlineData(2560, 1080)]
    public void The_world_lies_on_the_painted_water(int width, int height)
    {
        screen.Resize(width, height);
        var window = SceneTree.Top.Child("Window");
        window.Add(new CanvasScaler());
        window.Add(new Canvas());
        var scene = FisheryScenes.Lake.Make(window);
        screen.Run(2);

        // The painted view covers the window around its middle.
        float scale = MathF.Max(width / 1920f, height / 1080f);
        float Painted(float fromTop) => height / 2f + (540 - fromTop) * scale;
        Assert.Equal(Painted(500), scene.Eye.ToScreen(new Vector3(0, 0, 1e6f) * scale).Y, 1.5f);
        foreach (float distance in new[] { 8f, 20, 60 })
        {
            var mark = scene.World.Child(At.Centre(1, 1));
            mark.Position = new Vector3(0, 0, distance);
            screen.Run();
            float down = FisheryScene.EyeHeight * 1660 / distance;
            Assert.Equal(Painted(500 + down), mark.ToScreen(Vector3.Zero).Y, 3f);
        }
    }

    /// <summary>The first water is still read from the disk when the second one is there already.</summary>
    [Fact]
    public void The_water_that_was_asked_for_last_is_shown()
    {
        var stage = FisheryStage.Make(SceneTree.Top);
        FisheryScenes.Reef.Make(SceneTree.Top.Child("Keeps the pictures of the reef"));
        var river = stage.Show(Assets("river"));
        var reef = stage.Show(Assets("reef"));
        screen.Await(Task.WhenAll(river, reef));
        Assert.Equal("fishery-reef", stage.Scene?.Bundle);

        static FisheryAssetsContentModel Assets(string fishery) =>
            new(AssetBundleEntryModel.Create($"fishery-{fishery}", "scene"), null, null, null);
    }
}
