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

    /// <summary>Closes everything above it.</summary>
    public void BackToMainScreen() => PopManyStates(static state => state is IMainscreen);

    public void QuitApplication() => NativeManager.Quit();
}
