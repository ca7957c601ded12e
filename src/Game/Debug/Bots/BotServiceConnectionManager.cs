/*
 * Asks a web service to start or stop bots for skirmishes and battle royales on the server this
 * game is configured for. The start and stop methods choose the path and the numbers, Send checks
 * that both service and server are known, AddressOf puts everything into the query, and
 * SendPostRequest posts it and logs the outcome. Callers get no result back, so success or failure
 * shows only in the log.
 */
using Tarnhook.Debug;
using Tarnhook.Net;

namespace Tarnhook
{
    public partial class Game
    {
        public BotServiceConnectionManager BotServiceConnectionManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Debug
{
    /// <summary>
    /// For makers: asks a service beside the server for anglers who play by themselves. Where it is stands in the configuration,
    /// "botService = https://…"; without that line nobody is asked.
    /// </summary>
    public sealed class BotServiceConnectionManager : AbstractGameManager
    {
        const string Tag = "HVN";
        /// <summary>
        /// Remembers what the switch last asked for, not what the service does: starting or
        /// stopping directly leaves it as it is.
        /// </summary>
        bool brBotsEnabled;

        int Level => Game.PlayerManager.Player.Profile.Level;

        public void StartSkirmishBots() => Send("skirmish/start", playerLevel: Level);

        /// <summary>They come into the rooms of this player.</summary>
        public void StartBattleRoyaleBots() => Send("br/start", Player.PlayerManager.GetCachedPlayerNumber(), Level);

        public void StopSkirmishBots() => Send("skirmish/stop");

        public void StopBattleRoyaleBots() => Send("br/stop");

        [Cheat(CheatTab.DEBUG, 33, "BR BOTS")]
        public bool ToggleBattleRoyaleBots()
        {
            // Send does nothing without this setting, so the check here tells the maker why and
            // keeps the switch from turning.
            if (string.IsNullOrEmpty(Config.File.GetString("botService")))
                throw new CheatException("No service for bots is configured");
            brBotsEnabled = !brBotsEnabled;
            if (brBotsEnabled)
                StartBattleRoyaleBots();
            else
                StopBattleRoyaleBots();
            return brBotsEnabled;
        }

        void Send(string path, int? masterId = null, int? playerLevel = null)
        {
            // An absent or empty setting, or no server configuration, ends the call quietly. The
            // request itself is not awaited.
            if (
                Config.File.GetString("botService") is { Length: > 0 } service
                && Game.ConfigManager.Config is { } server
            )
                MainThread.Forget(SendPostRequest(AddressOf(service, path, server, masterId, playerLevel)));
        }

        /// <summary>
        /// Service "s/", path "br/stop", server name "My Server" and server path "/a" give
        /// "s/br/stop?server_name=My%20Server&amp;path=/a". The trailing slash is trimmed so that
        /// one slash joins the parts. A null number is left out of the query, while 0 is still
        /// written.
        /// </summary>
        internal static string AddressOf(
            string service,
            string path,
            ConfigModel server,
            int? masterId = null,
            int? playerLevel = null
        ) =>
            $"{service.TrimEnd('/')}/{path}?server_name={Escape(server.ServerName)}&path={Escape(server.TcpServerPath)}"
            + (masterId is { } master ? $"&master_id={master}" : "")
            + (playerLevel is { } level ? $"&player_level={level}" : "");

        /// <summary>A name can't ask for more than it is.</summary>
        static string Escape(string text) => Uri.EscapeDataString(text).Replace("%2F", "/", StringComparison.Ordinal);

        static async Task SendPostRequest(string address)
        {
            // The body is empty, since the address already carries all parameters.
            var answer = await NetworkRequest.Post(address, []).SendRequest();
            if (answer.Result is RequestResult.Code.Success or RequestResult.Code.SuccessNoContent)
                Log.Info(address + " executed correctly", Tag);
            else
                Log.Error(answer.Error, Tag);
        }
    }
}
