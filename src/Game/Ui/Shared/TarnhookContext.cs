using Tarnhook.Features.Shop;

namespace Tarnhook.Ui.Shared;

/// <summary>What the controllers of every window can reach. A feature's context adds its own managers.</summary>
public class TarnhookContext : BaseContext
{
    [Inject]
    public ModelHandlers ModelHandlers { get; private set; } = null!;

    [Inject]
    public NativeManager NativeManager { get; private set; } = null!;

    [Inject]
    public PopupsManager PopupsManager { get; private set; } = null!;

    [Inject]
    public GameStateMachine GameStateMachine { get; private set; } = null!;

    /// <inheritdoc cref="GameStateMachine.BackToMainscreen"/>
    public void BackToMainScreen() => GameStateMachine.BackToMainscreen();

    public void QuitApplication() => NativeManager.Quit();
}
