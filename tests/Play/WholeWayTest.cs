using System.Globalization;
using Tarnhook.Player;

namespace Tarnhook.Tests.Play;

/// <summary>An evening of a new player, and the next day.</summary>
[Trait("Speed", "Slow")]
public sealed class WholeWayTest : IDisposable
{
    const int Catches = 30;

    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    PlayerModel Player => played.Game.PlayerManager.Player;

    [Fact]
    public void Thirty_catches_and_all_they_have_brought_are_there_after_a_restart()
    {
        played.ReachMainScreen();
        var player = new Newcomer(played);
        for (var casts = 0; Player.Profile.CaughtFishAmount < Catches; casts++)
        {
            Assert.True(casts < 2 * Catches, "too many fish get away");
            player.Fish();
            player.Upgrade();
            player.TakeAll();
        }
        var evening = Everything();
        Assert.True(Player.Profile.Level > 1);
        Assert.Contains(Player.Backpack.Lures, lure => lure.Level > 1);

        played.Restart();
        played.ReachMainScreen();
        Assert.Equal(evening, Everything());

        // And it goes on.
        new Newcomer(played).Fish();
        Assert.True(Player.Profile.CaughtFishAmount >= Catches);
    }

    string Everything()
    {
        var lines = new List<string>
        {
            Invariant($"{Player.Profile.Name}, level {Player.Profile.Level}, {Player.Profile.CaughtFishAmount} fish"),
            Invariant($"{Player.Resources.SoftCurrency.Amount} coins, {Player.Resources.HardCurrency.Amount} pearls"),
            Invariant($"at {Player.CurrentFisheryId}"),
        };
        lines.AddRange(
            Player
                .Backpack.Lures.Where(lure => lure.Amount > 0)
                .Select(lure => Invariant($"{lure.Id} x {lure.Amount}, level {lure.Level}"))
                .Order(StringComparer.Ordinal)
        );
        return string.Join('\n', lines);
    }

    static string Invariant(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
}
