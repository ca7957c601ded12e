using Tarnhook.Features.Shop;

namespace Tarnhook.Ui.Shared;

/// <summary>What the controllers of every window can reach: all managers, as <c>Context.Game.BoatManager</c>.</summary>
public class TarnhookContext : BaseContext
{
    [Inject]
    public Game Game { get; private set; } = null!;

    /// <inheritdoc cref="GameStateMachine.BackToMainscreen"/>
    public void BackToMainScreen() => BackToMainScreen(true);

    /// <param name="allowContestMainScreen">That of a duel or a match will do, where the player is in one.</param>
    public void BackToMainScreen(bool allowContestMainScreen) =>
        Game.GameStateMachine.BackToMainscreen(allowContestMainScreen);

    public void QuitApplication() => Game.NativeManager.Quit();
}
