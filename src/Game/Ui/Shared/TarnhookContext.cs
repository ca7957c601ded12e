using Tarnhook.Features.Shop;

namespace Tarnhook.Ui.Shared;

/// <summary>What the controllers of every window can reach: all managers, as <c>Context.Game.BoatManager</c>.</summary>
public class TarnhookContext : BaseContext
{
    [Inject]
    public Game Game { get; private set; } = null!;

    /// <inheritdoc cref="GameStateMachine.BackToMainscreen"/>
    public void BackToMainScreen() => Game.GameStateMachine.BackToMainscreen();

    public void QuitApplication() => Game.NativeManager.Quit();
}
