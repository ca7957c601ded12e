using Tarnhook.Rendering;

namespace Tarnhook.Tests.Rendering;

public sealed class PostprocessTests : IDisposable
{
    static readonly PostprocessEffect dusk = new() { Color = Colour.White },
        fog = new() { Blur = 1, VisibilityChangeTime = 0 };

    readonly Headless screen = new(640, 360);

    public void Dispose() => screen.Dispose();

    [Fact]
    public void One_effect_waits_until_the_one_before_has_gone()
    {
        var window = SceneTree.Top.Child("Window");
        window.Add(new Canvas());
        var manager = window.Add(new PostprocessManager { Still = "fishery-lake/card" });
        manager.EnableEffect(dusk);
        manager.EnableEffect(fog);
        Pass(.5f);
        Assert.Equal(dusk, manager.CurrentEffect);
        manager.DisableEffect(dusk);
        Pass(.1f);
        Assert.Equal(dusk, manager.CurrentEffect);
        Pass(.4f);
        Assert.Equal(fog, manager.CurrentEffect);
        manager.DisableEffect(fog);
        Pass(.1f);
        Assert.Null(manager.CurrentEffect);
    }

    [Fact]
    public void An_effect_moves_the_values_of_its_material()
    {
        var window = SceneTree.Top.Child("Window");
        window.Add(new Canvas());
        var manager = window.Add(new PostprocessManager { Still = "fishery-lake/card" });
        using var water = AssetFiles.Load<Material>("shaders/light-net")!.Copy();
        var heat = new PostprocessEffect
        {
            Blur = 1,
            Material = water,
            Parameters = [("strength", [0], [2]), ("tone", [0, 0, 1], [1, 0, 0])],
        };
        manager.EnableEffect(heat);
        Assert.Equal([0], water.Get("strength")!);
        Pass(.4f);
        Assert.Equal([2], water.Get("strength")!);
        Assert.Equal([1, 0, 0], water.Get("tone")!);
        manager.DisableEffect(heat);
        Pass(.4f);
        Assert.Equal([0], water.Get("strength")!);
    }

    void Pass(float seconds) => screen.Run((int)MathF.Round(seconds * 60));
}
