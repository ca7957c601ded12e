using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fight;

/// <summary>What the windows of a fight need.</summary>
public class FightContext : TarnhookContext;

/// <summary>Any window of a fight, from the cast to its outcome.</summary>
public interface IFightWindowState : IState;

/// <summary>A window in which a fish is fought.</summary>
public interface IMinigameWindowState : IFightWindowState;

/// <summary>A window in which the player waits for the bite.</summary>
public interface IMinigameWaitForCatchState : IFightWindowState;

/// <summary>A window that tells how a fight has ended.</summary>
public interface IMinigameOutcomeState : IFightWindowState
{
    /// <summary>Seconds before it can be left: a tap that is left over from the fight costs nobody the sight of his catch.</summary>
    const float Standing = .8f;
}
