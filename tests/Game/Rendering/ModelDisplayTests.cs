using Tarnhook.Rendering;

namespace Tarnhook.Tests.Rendering;

public sealed class ModelDisplayTests : IDisposable
{
    readonly Headless screen = new();
    readonly ModelDisplay model;

    public ModelDisplayTests()
    {
        var ui = SceneTree.Top.Child("Ui");
        ui.Add(new Canvas());
        model = ui.Model(At.Centre(600, 300));
        screen.Run();
    }

    public void Dispose() => screen.Dispose();

    static LoadEntry Entry(string bundle, string name) => new(bundle, name, LoadingSource.AssetBundle);

    bool Await(Task<bool> shown)
    {
        screen.Await(shown);
        return shown.Result;
    }

    [Fact]
    public void Only_what_was_wanted_last_is_shown()
    {
        var pike = model.Show(Entry("fish", "pike"));
        // A quick disk has it before anything else is wanted.
        var wasThere = pike.IsCompleted;
        var perch = model.Show(Entry("fish", "perch"));
        Assert.Equal(wasThere, Await(pike));
        Assert.True(Await(perch));
    }

    [Fact]
    public void What_is_not_there_leaves_the_place_empty()
    {
        Assert.True(Await(model.Show(Entry("lures", "pike"))));
        Assert.False(Await(model.Show(Entry("fish", "unicorn"))));
        Assert.Null(model.Node.Get<Picture>()!.Art);
    }

    [Fact]
    public void A_drag_turns_it_and_is_no_tap()
    {
        int taps = 0;
        model.Tapped += () => taps++;
        Assert.True(Await(model.Show(Entry("fish", "pike"))));
        var middle = model.Node.ToScreen(default);
        screen.Drag(middle, middle + new System.Numerics.Vector2(100, 0), 0.2f);
        Assert.NotEqual(0, model.Yaw);
        Assert.Equal(0, taps);
        screen.Tap(middle);
        Assert.Equal(1, taps);
    }

    [Theory]
    [InlineData(.2f)]
    [InlineData(0)]
    public void Only_some_fish_blow_themselves_up(float share)
    {
        Assert.True(Await(model.Show(Entry("fish", "perch"))));
        var view = model.Get<FishView>()!;
        var shape = view.Shape!;
        shape.Swells = share;
        model.Play("swell");
        screen.Run(120);
        Assert.Equal(share > 0, view.Swollen > .5f);
        shape.Swells = 0;
        // The next one begins slim.
        model.Clear();
        screen.Run(10);
        Assert.Equal(0, view.Swollen);
    }
}
