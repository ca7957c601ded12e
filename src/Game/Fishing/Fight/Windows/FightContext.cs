using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;

namespace Tarnhook.Fishing.Fight;

/// <summary>What the windows of a fight need.</summary>
public class FightContext : BaseContext
{
    [Inject]
    public FishingManager FishingManager { get; private set; } = null!;

    [Inject]
    public PlayerManager PlayerManager { get; private set; } = null!;

    [Inject]
    public StarMeterManager StarMeterManager { get; private set; } = null!;
}

/// <summary>Any window of a fight, from the cast to its outcome.</summary>
public interface IFightWindowState : IState;

/// <summary>A window in which a fish is fought.</summary>
public interface IMinigameWindowState : IFightWindowState;

/// <summary>A window in which the player waits for the bite.</summary>
public interface IMinigameWaitForCatchState : IFightWindowState;

/// <summary>A window that tells how a fight has ended.</summary>
public interface IMinigameOutcomeState : IFightWindowState;
