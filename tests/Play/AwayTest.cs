/*
 * Plays a while at level 45, leaves prizes and unfinished events behind, and restarts the game
 * days later. What counts is how many windows stand between the player and his main screen on
 * return.
 */
using Tarnhook.Features.MainScreen;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play;

public sealed class AwayTest
{
    /// <summary>Meanwhile a match, a championship, a hunt, the week of the league and the season of duels have ended.</summary>
    [Theory]
    [InlineData(8)]
    [InlineData(33)]
    public void Whoever_comes_back_is_greeted_by_one_window(int days)
    {
        using var played = new PlayedGame(new Trial(Level: 45, DayOfWeek.Monday));
        played.ReachMainScreen();
        var angler = new Newcomer(played);
        angler.TakeAll();
        played.Game.Command("Membership.Join", ("clan", "3"));
        played.Game.Command("DuelBook.Place", ("trophies", "900"));
        played.Game.Command("Championship.Shine");
        played.Game.Command("BossHunts.GivePoints", ("points", "400"));
        played.Game.Command("ClanMatch.Work", ("times", "10"));
        angler.TakeAll();

        // Eight days are more than a week and 33 are longer than any month.
        played.Restart(TimeSpan.FromDays(days));
        // ReachMainScreen returns a count, which must be exactly one here. The long run afterwards
        // gives a late window time to show itself.
        Assert.Equal(1, played.ReachMainScreen());
        played.Engine.Run(300);
        Assert.IsType<MainScreenWindowState>(played.Window);
    }
}
