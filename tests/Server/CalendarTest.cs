using Tarnhook.Rules;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Tests.Features;

namespace Tarnhook.Server.Tests;

public sealed class CalendarTest : IDisposable
{
    static readonly string[] features =
    [
        .. "hunt flash trip derby championship monsters arena cup wheel slots bonanza bingo".Split(' '),
        .. "royale survival happy-hours little-shop challenge".Split(' '),
    ];

    readonly PlayedWorld played = new(new(PlayedWorld.Monday), features: typeof(SlotsGuest).Assembly);
    readonly State.Player player;

    public CalendarTest()
    {
        player = played.Anna;
        player.Profile.CaughtFish = 1;
    }

    /// <summary>As a server does each second; the client is there all the time.</summary>
    void Pass(int days)
    {
        for (int hour = 0; hour < 24 * days; hour++)
        {
            played.Clock.Advance(3600);
            player.Beat();
        }
    }

    [Fact]
    public void A_feature_comes_when_its_level_is_reached_and_then_on_its_days()
    {
        var guest = player.Part<SlotsGuest>();
        player.Commit();
        Pass(days: 1);
        Assert.Empty(guest.Came);
        // On Tuesday, his own day.
        player.Profile.Rise(15);
        player.Commit();
        player.Beat();
        Assert.Equal(["slots@2030-06-04"], player.Part<SlotsGuest>().Came);
        Pass(days: 1);
        Assert.Empty(player.Part<SlotsGuest>().Went);
        Pass(days: 12);
        Assert.Equal(
            ["slots@2030-06-04", "slots@2030-06-09", "slots@2030-06-11", "slots@2030-06-16"],
            player.Part<SlotsGuest>().Came
        );
        Assert.Equal(player.Part<SlotsGuest>().Came, player.Part<SlotsGuest>().Went);
    }

    public void Dispose() => played.Dispose();

    string On =>
        string.Join(
            ' ',
            features.Where(each =>
                Calendar
                    .For(player, each)
                    .Any(schedule => played.World.Days.Latest(schedule, played.World.Now).IsOn(played.World.Now))
            )
        );

    [Theory]
    [InlineData(5, 0, "")]
    [InlineData(6, 0, "derby")]
    [InlineData(13, 0, "derby championship wheel challenge")]
    [InlineData(30, 0, "hunt championship wheel royale")]
    [InlineData(30, 1, "hunt championship slots survival")]
    [InlineData(30, 2, "flash monsters bonanza happy-hours")]
    [InlineData(30, 3, "trip monsters bingo little-shop")]
    [InlineData(30, 4, "trip championship wheel challenge")]
    [InlineData(30, 6, "derby championship slots happy-hours")]
    public void Each_day_has_its_own(int level, int day, string on)
    {
        player.Profile.Level = level;
        played.Clock.Advance(day * 24 * 3600);
        Assert.Equal(on, On);
    }

    [Fact]
    public void A_clan_has_its_arena_and_its_cup_in_turn()
    {
        (player.Profile.Level, player.Membership.Clan) = (30, 1);
        played.Clock.Advance(4 * 24 * 3600);
        Assert.Equal("trip arena wheel challenge", On);
        played.Clock.Advance(7 * 24 * 3600);
        Assert.Equal("trip cup wheel challenge", On);
    }

    /// <summary>Beginners have one derby after another, each with an end.</summary>
    [Theory]
    [InlineData(0, 2)]
    [InlineData(1, 2)]
    [InlineData(2, 3)]
    [InlineData(5, 2)]
    public void Who_comes_in_the_middle_of_a_run_stays_to_its_end_but_not_for_the_next_ones(int day, int days)
    {
        played.Clock.Advance(day * 24 * 3600);
        player.Profile.Level = 5;
        player.Profile.Rise();
        var first = Calendar.For(player, "derby").First();
        Assert.Equal(days, first.Lasts.TotalDays);
    }

    [Fact]
    public void What_a_level_opens_is_on_at_once_until_the_end_of_the_next_day()
    {
        player.Profile.Level = 15;
        Assert.Equal("hunt championship wheel challenge", On);
        player.Profile.Rise();
        Assert.Contains("slots", On);
        Assert.DoesNotContain("wheel", On);
        played.Clock.Advance(24 * 3600);
        Assert.Contains("slots", On);
        played.Clock.Advance(24 * 3600);
        Assert.DoesNotContain("slots", On);
    }
}
