using System.Numerics;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Rendering;

namespace Tarnhook.Tests.Fishing;

public sealed class FightCameraTests
{
    /// <summary>A fresh fish at the right of the water, as seen before the fight and some seconds into it.</summary>
    [Theory]
    [InlineData(true, true, 1)]
    [InlineData(true, false, 0)]
    [InlineData(false, true, 1)]
    [InlineData(false, false, 1)]
    public void The_eye_comes_near_to_the_fish_or_goes_with_it_as_the_fight_is_set(
        bool comesNear,
        bool keepsPlace,
        float away
    )
    {
        using var screen = new Headless(1920, 1080);
        var window = SceneTree.Top.Child("Window");
        window.Add(new CanvasScaler());
        window.Add(new Canvas());
        var scene = FisheryScenes.Lake.Make(window);
        var ground = FisheryElements.Of(scene.Bundle);
        Vector2 place = new(.6f, .3f);
        var (fish, other) = (scene.World.Child(At.Centre(1, 1)), scene.World.Child(At.Centre(1, 1)));
        fish.Position = ground.PointFromFishToWorld(place);
        other.Position = ground.PointFromFishToWorld(new(-.6f, .3f));
        screen.Run(2);
        var before = See();

        var camera = new MinigameCameraManager(scene, place)
        {
            UseFovProgression = comesNear,
            UseScreenRectTargeting = keepsPlace,
        };
        for (var i = 0; i < 300; i++)
            camera.Move(
                new()
                {
                    Status = MinigameStatus.FIGHTING,
                    FishPosition = place,
                    FishHp = 80,
                    FishMaxHp = 100,
                },
                1 / 60f
            );
        screen.Run(2);
        var now = See();
        Assert.Equal(comesNear, now.Apart > 1.3f * before.Apart);
        Assert.Equal(away, now.Away / before.Away, .02f);

        // How far the fish is from the middle of the window, and from something else on the water.
        (float Away, float Apart) See()
        {
            var at = fish.ToScreen(Vector3.Zero).X;
            return (at - 960, at - other.ToScreen(Vector3.Zero).X);
        }
    }
}
