using System.Numerics;
using Tarnhook.Features.BossHunt;
using Tarnhook.Rendering;

namespace Tarnhook.Tests.Rendering;

public sealed class FishModelRendererTests : IDisposable
{
    readonly Headless screen = new();
    readonly FishModelRenderer place;

    public FishModelRendererTests()
    {
        var ui = SceneTree.Top.Child("Ui");
        ui.Add(new Canvas());
        place = ui.Add(new FishModelRenderer { Fish = ui.Model(At.Centre(600, 300)) });
        screen.Run();
    }

    public void Dispose() => screen.Dispose();

    static LoadEntry Fish(string name) => new("fish", name, LoadingSource.AssetBundle);

    void Until(FishModelRenderer.State state)
    {
        // A picture is read beside the frames.
        for (var i = 0; i < 5000 && place.Current != state; i++)
        {
            screen.Run();
            Thread.Sleep(1);
        }
        Assert.Equal(state, place.Current);
    }

    [Fact]
    public void The_next_fish_comes_from_where_the_last_one_left()
    {
        place.Setup(Fish("pike"));
        Until(FishModelRenderer.State.Showing);
        Assert.True(place.Fish.Node.AnchoredPosition.X < 0);
        Until(FishModelRenderer.State.Shown);
        Assert.Equal(0, place.Fish.Node.AnchoredPosition.X, .5f);
        Assert.True(place.Fish.CanTurn);

        place.Setup(Fish("perch"));
        Until(FishModelRenderer.State.Hiding);
        Assert.False(place.Fish.CanTurn);
        Until(FishModelRenderer.State.Showing);
        Assert.True(place.Fish.Node.AnchoredPosition.X > 0);

        // Who is still on his way swims on.
        place.Setup(Fish("pike"));
        Until(FishModelRenderer.State.Hiding);
        Until(FishModelRenderer.State.Showing);
        Assert.True(place.Fish.Node.AnchoredPosition.X < 0);
        Until(FishModelRenderer.State.Shown);
    }

    [Fact]
    public void Two_bosses_of_one_fish_have_each_their_own_size()
    {
        static BossHuntBossContentModel Boss(float scale) =>
            new(
                new()
                {
                    scale = scale,
                    assets = new()
                    {
                        model = new() { bundleName = "fish", assetName = "pike" },
                    },
                }
            );
        var display = SceneTree.Top.Child("Bosses").Boss(At.Centre(600, 300));
        display.Show(Boss(1));
        for (var i = 0; i < 5000 && !display.Swimming.ContentLoaded; i++)
        {
            screen.Run();
            Thread.Sleep(1);
        }
        Assert.Equal(1, display.Room.Scale.X);
        display.Show(Boss(2));
        Assert.Equal(2, display.Room.Scale.X);
    }

    [Fact]
    public void What_cannot_be_loaded_is_nothing_to_wait_for()
    {
        var told = 0;
        place.ElementContentLoaded.Add(() => told++);
        place.Setup(Fish("unicorn"));
        for (var i = 0; i < 60 && told == 0; i++)
            screen.Run();
        Assert.Equal((1, true, FishModelRenderer.State.Hidden), (told, place.ContentLoaded, place.Current));
    }

    [Fact]
    public void A_smooth_line_passes_each_of_its_points()
    {
        Vector2[] points = [new(0, 0), new(60, 40), new(64, 40), new(120, -30)];
        var smooth = LineSmoother.SmoothLine(points, 10);
        Assert.All(points, point => Assert.Contains(point, smooth));
        // Seven pieces, none between neighbours, eight.
        Assert.Equal(4 + 6 + 0 + 7, smooth.Length);
    }
}
