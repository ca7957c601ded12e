using Tarnhook.Fishing.Fight;

namespace Tarnhook.Tests.Fishing;

/// <summary>
/// What the fight is about: skill lands the fish, quick hands earn more, and idle ones lose it. These here look at the bar
/// alone; what it brings to look at the fish, the table of fights shows.
/// </summary>
public class FightBalanceTests
{
    const int Charts = 300;

    [Theory]
    [InlineData("steers", 0.12, 100, 54)]
    [InlineData("steers", 0.20, 100, 40)]
    [InlineData("steers", 0.35, 100, 29)]
    [InlineData("holds the button", 0.2, 26, 11)]
    [InlineData("never presses again", 0.2, 27, 11)]
    public void A_player_gets_what_his_hands_deserve(
        string player,
        double reaction,
        int caughtPercent,
        int comboPercent
    )
    {
        Func<float, bool> hand = player switch
        {
            "steers" => tension => tension < 0.5f,
            "holds the button" => _ => true,
            _ => _ => false,
        };
        var ends = Enumerable
            .Range(0, Charts)
            .Select(chart => FightPlayer.Cast(FightPlayer.Terms((ulong)chart)).Play(reaction, hand))
            .ToList();

        var caught = 100.0 * ends.Count(end => end.Result == MinigameResult.SUCCESS) / Charts;
        var combo = 100.0 * ends.Average(end => end.ComboProgressFraction);
        TestContext.Current.TestOutputHelper?.WriteLine(
            $"{player} {reaction}: caught {caught:0.0} %, combo {combo:0.0} %"
        );
        Assert.InRange(caught, caughtPercent - 5, caughtPercent + 5);
        Assert.InRange(combo, comboPercent - 5, comboPercent + 5);
    }
}
