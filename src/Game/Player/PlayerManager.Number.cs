using Tarnhook.Localization;

namespace Tarnhook.Player;

// The player's number, by which support finds him. It is known before the server has answered.
public partial class PlayerManager
{
    const string PLAYER_NUMBER_CACHE_KEY = "player_number_cache";
    const string PLAYER_NUMBER_TEXT_CACHE_KEY = "player_number_text_cache";
    const string SPLASHSCREEN_PLAYER_ID_TEXT = "loadingScreen_PlayerId";

    public static int GetCachedPlayerNumber() => Prefs.Int(PLAYER_NUMBER_CACHE_KEY, -1);

    public static bool HasCachedPlayerNumber() => GetCachedPlayerNumber() >= 0;

    public static string GetCachedPlayerNumberLocalizedText() =>
        Prefs.Text(PLAYER_NUMBER_TEXT_CACHE_KEY).Replace("{PLAYERID}", GetCachedPlayerNumber().ToString());

    public static void ForgetCachedPlayerNumber()
    {
        Prefs.Delete(PLAYER_NUMBER_CACHE_KEY);
        Prefs.Delete(PLAYER_NUMBER_TEXT_CACHE_KEY);
    }

    void CachePlayerNumber()
    {
        if (GetCachedPlayerNumber() != PlayerNumber)
            Prefs.Set(PLAYER_NUMBER_CACHE_KEY, PlayerNumber);
        var text = Phrasel.GetPhraselWithDefault(SPLASHSCREEN_PLAYER_ID_TEXT, "ID: {PLAYERID}")!;
        Prefs.Set(PLAYER_NUMBER_TEXT_CACHE_KEY, text);
    }
}
