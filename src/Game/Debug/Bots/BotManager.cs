/*
 * Runs a group of bots against the configured server, each a BattleClient with its own panel in a
 * grid over the game. SendBots replaces the former group with a new one, and UpdateManager drives
 * each bot once per frame. Dismiss disposes of the clients and destroys the layer that holds their
 * panels; it runs before each new group and when the game stops.
 */
using System.Globalization;
using Tarnhook.Debug;
using static Tarnhook.Engine.At;

namespace Tarnhook
{
    public partial class Game
    {
        public BotManager BotManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Debug
{
    /// <summary>For makers: fills the battle royales of the server with anglers who play by themselves.</summary>
    public sealed class BotManager : AbstractGameManager
    {
        const int MostBots = 20;
        const int InAColumn = 3;

        readonly List<BattleClient> bots = [];
        Node? layer;

        public IReadOnlyList<BattleClient> Bots => bots;

        /// <param name="amount">With none those that are there go.</param>
        /// <param name="fishingTime">Seconds for each fish: who is quicker than any hand loses it. Below zero they only watch.</param>
        [Cheat(CheatTab.FEATURES, 91, "BOTS FOR THE ROYALE")]
        public string SendBots(int amount = 3, int level = 30, int fishingTime = 15, int lureLevel = 5)
        {
            // Comes before the checks, so an amount of 0 sends the present bots away, and a new
            // group never joins an old one.
            Dismiss();
            if (Game.ConfigManager.ConnectionConfigModel is not { } server || amount < 1)
                return "No bots play";
            layer = DiagnosticManager.Layer("Bots");
            // More than 20 are cut to 20. Places fill column by column, three in each: i = 4 is
            // column 1, row 1, so its panel stands 12 + 430 = 442 from the left and 12 + 340 = 352
            // from the top.
            for (int i = 0; i < Math.Min(amount, MostBots); i++)
                bots.Add(
                    new(
                        new("bot-" + (i + 1).ToString(CultureInfo.InvariantCulture), level, fishingTime, lureLevel),
                        server,
                        BattleView.Create(
                            layer,
                            Spot(0, 1, BattleView.Width, BattleView.Height)
                                .Inset(
                                    12 + i / InAColumn * (BattleView.Width + 10),
                                    12 + i % InAColumn * (BattleView.Height + 10),
                                    0,
                                    0
                                )
                        )
                    )
                );
            return $"{bots.Count} bots are on their way to the royale";
        }

        public override void UpdateManager()
        {
            base.UpdateManager();
            foreach (var bot in bots)
                bot.Update();
        }

        public override void OnGameStopped()
        {
            Dismiss();
            base.OnGameStopped();
        }

        void Dismiss()
        {
            bots.ForEach(bot => bot.Dispose());
            bots.Clear();
            // The field is null before the first group and keeps the old node after a dismissal,
            // hence the way through Live.
            layer.Live?.Destroy();
        }
    }
}
