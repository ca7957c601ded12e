using Tarnhook.Protocol;

namespace Tarnhook;

/// <summary>The choices that the server hears of.</summary>
public enum PlayerPreference
{
    SOUND_ENABLED = 1,
    LANGUAGE = 2,
    VIBRATIONS_ENABLED = 3,
    MEASUREMENT_SYSTEM = 4,
    MINIGAME_MODE = 5,
    VIP_STATUS_ENABLED = 6,
}

public partial class PlayerPreferencesManager
{
    static readonly EnumMap<PlayerPreference, Protocol.PlayerPreference> wireNames = new();

    /// <summary>Tells the server of a change that has been made; of none, nothing.</summary>
    public void NotifyPlayerPreferenceUpdate(PlayerPreference which, string? oldValue, string? newValue)
    {
        if (oldValue == newValue)
            return;
        Game.ConnectionManager.SendData(
            new PlayerPreferenceUpdateNotification
            {
                playerPref = wireNames[which],
                oldValue = oldValue ?? "",
                newValue = newValue ?? "",
            }
        );
    }
}
