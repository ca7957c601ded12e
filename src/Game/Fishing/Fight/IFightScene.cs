using System.Numerics;
using Tarnhook.Fishing.Fight.Simulation;

namespace Tarnhook.Fishing.Fight;

/// <summary>What a fight needs of the picture, and what the picture is told of the fight.</summary>
public interface IFightScene
{
    /// <summary>Places and times of the water that is shown.</summary>
    FightStaging Staging { get; }

    /// <summary>In window pixels, for what follows the fish; none while there is nothing to see.</summary>
    Vector2? FishOnScreen => null;

    /// <summary>The same while it leaps: where it will come down.</summary>
    Vector2? FishOnWater => FishOnScreen;

    /// <summary>
    /// Around a large fish while it is in the air, in window pixels: all else makes way for it. Small ones can be seen as they are.
    /// </summary>
    Rect? LargeLeap => null;

    /// <summary>A place on the fishing ground, in window pixels; none without a picture.</summary>
    Vector2? OnScreen(Vector2 place) => null;

    /// <summary>Ends when fishery, rod, line and lure are there.</summary>
    Task WhenReady();

    /// <summary>Ends when the fish can be shown.</summary>
    Task LoadFish(MinigameFishModel fish);

    /// <summary>Once a frame while there is a fight.</summary>
    void OnFrame(in FightFrame frame) { }

    void OnEvent(FightEvent happened) { }

    /// <summary>Nothing is left of the fight.</summary>
    void OnOver() { }

    /// <summary>The player does not want to see it slowly.</summary>
    void SpeedUp() { }

    /// <summary>The catch is one to remember: all light on it.</summary>
    void Celebrate() { }

    /// <summary>Another fish of the same catch takes the place of the one that hangs there. Ends when it does.</summary>
    Task ShowCatch(MinigameFishModel fish) => Task.CompletedTask;

    /// <summary>The player turns the fish that hangs there, by degrees.</summary>
    void TurnCatch(float degrees) { }

    /// <summary>The player has touched it.</summary>
    void WiggleCatch() { }
}

/// <summary>A fight that nobody sees.</summary>
public sealed class NoFightScene : IFightScene
{
    public FightStaging Staging { get; init; } = new();

    public Task WhenReady() => Task.CompletedTask;

    public Task LoadFish(MinigameFishModel fish) => Task.CompletedTask;
}
