using Tarnhook.Options;

namespace Tarnhook.Player;

public partial class PlayerManager
{
    public void OpenPlayerSettingsWindow() =>
        Game.GameStateMachine.ChangeState<PlayerSettingsWindowState, PlayerSettingsModel>(
            new(Game.PlayerPreferencesManager.Preferences, PlayerNumber)
        );
}
