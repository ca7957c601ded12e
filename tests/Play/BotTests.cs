using Tarnhook.Debug;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play;

/// <summary>Anglers who know nothing but messages, each on a connection of his own beside the game.</summary>
public sealed class BotTests : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 20, DayOfWeek.Monday));

    public void Dispose() => played.Dispose();

    [Fact]
    public void Bots_fish_in_the_royale_of_the_day_and_go_when_they_are_sent_away()
    {
        played.ReachMainScreen();
        var manager = played.Game.BotManager;
        // Enough for the heaviest of them: what is landed sooner doesn't count.
        manager.SendBots(amount: 2, level: 25, fishingTime: 35);
        // Each round begins at nothing, and not for both at once.
        HashSet<BattleClient> scored = [];
        played.Until(() =>
        {
            scored.UnionWith(manager.Bots.Where(bot => bot.Points > 0));
            return scored.Count == 2;
        });
        played.Shoot("bots");
        manager.SendBots(amount: 0);
        Assert.Empty(manager.Bots);
        // The player is still who he was.
        Assert.Empty(played.Refusals);
    }
}
