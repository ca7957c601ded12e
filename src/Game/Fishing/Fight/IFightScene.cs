using Tarnhook.Fishing.Fight.Simulation;

namespace Tarnhook.Fishing.Fight;

/// <summary>What a fight needs of the picture. Everything else the picture reads from the fight.</summary>
public interface IFightScene
{
    /// <summary>Places and times of the water that is shown.</summary>
    FightStaging Staging { get; }

    /// <summary>Ends when fishery, rod, line and lure are there.</summary>
    Task WhenReady();

    /// <summary>Ends when the fish can be shown.</summary>
    Task LoadFish(MinigameFishModel fish);
}

/// <summary>A fight that nobody sees.</summary>
public sealed class NoFightScene : IFightScene
{
    public FightStaging Staging { get; init; } = new();

    public Task WhenReady() => Task.CompletedTask;

    public Task LoadFish(MinigameFishModel fish) => Task.CompletedTask;
}
