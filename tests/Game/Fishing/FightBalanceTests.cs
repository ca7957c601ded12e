using Tarnhook.Fishing.Fight;
using Tarnhook.Rules;
using Tarnhook.Rules.Fight;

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

    /// <summary>A new word has to be read before it can be done. The line waits for that, but only for who listens.</summary>
    [Theory]
    [InlineData("reads each word anew", 82, 100)]
    [InlineData("does it late", 90, 100)]
    [InlineData("pulls now and then", 0, 20)]
    public void A_line_waits_for_who_does_as_he_is_told(string player, int fewest, int most)
    {
        var landed = Enumerable
            .Range(0, Charts)
            .Count(chart =>
            {
                var fight = FightPlayer
                    .Cast(FightPlayer.Terms((ulong)chart) with { LineMax = 50, LineBreakDuration = .5f, Threads = 3 })
                    .Until(MinigameStatus.WAIT_FOR_ACTION);
                var hand = player switch
                {
                    "reads each word anew" => SlowHand.Spelling(.45),
                    "does it late" => SlowHand.Obeying(.9),
                    _ => SlowHand.Dozing(new SeededDice((ulong)chart)),
                };
                return hand.Play(fight).Result == MinigameResult.SUCCESS;
            });
        Assert.InRange(100 * landed / Charts, fewest, most);
    }

    /// <summary>Asked for one pull, people press the button once: that is no less than to hold on.</summary>
    [Fact]
    public void Who_gives_one_pull_and_no_more_has_done_as_he_was_told()
    {
        var landed = Enumerable
            .Range(0, 100)
            .Count(chart =>
            {
                List<AggressionPoint> turns = [new(0, 0)];
                for (var (time, dice) = (1f, new SeededDice((ulong)chart)); time < 40; time += dice.Between(1.9f, 2.3f))
                    turns.AddRange([
                        new(time, 0),
                        new(time + .15f, -.62f),
                        new(time + .7f, -.62f),
                        new(time + 1.05f, 0),
                    ]);
                var fight = FightPlayer
                    .Cast(
                        new()
                        {
                            Aggression = [.. turns],
                            LineMax = 47,
                            LineBreakDuration = .5f,
                            Threads = 3,
                            FishHp = 150,
                        }
                    )
                    .Until(MinigameStatus.WAIT_FOR_ACTION);
                return SlowHand.Tapping(.6).Play(fight).Result == MinigameResult.SUCCESS;
            });
        Assert.InRange(landed, 95, 100);
    }
}
