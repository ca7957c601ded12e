using Tarnhook.Protocol;
using Tarnhook.Tests;

namespace Tarnhook.Server.Tests.Gifts;

/// <summary>Each day of play has one gift, whatever the clock does.</summary>
public sealed class GiftCalendarTest : IDisposable
{
    const double Day = 24 * 3600;
    readonly PlayedServer played = new(typeof(GiftCalendarTest).Assembly);

    public void Dispose() => played.Dispose();

    [Fact]
    public void Days_away_cost_no_gift_and_after_the_last_a_new_week_begins()
    {
        using var client = played.Enter(3);
        List<string> taken = [];
        foreach (int away in new[] { 1, 1, 4, 1, 40, 1, 1 })
        {
            taken.Add(Open(client)!.id!);
            Assert.NotNull(Claim(client, taken[^1]));
            Assert.Null(Claim(client, taken[^1]));
            Assert.Null(Open(client));
            played.Clock.Advance(away * Day);
        }
        Assert.Equal(["day1", "day2", "day3", "day4", "day5", "day6", "day7"], taken);
    }

    [Fact]
    public void A_month_takes_the_place_of_the_week_and_begins_anew()
    {
        using var client = played.Enter(3);
        for (int day = 1; day <= 7; day++, played.Clock.Advance(Day))
            Assert.NotNull(Claim(client, $"day{day}"));
        for (int day = 1; day <= 28; day++, played.Clock.Advance(Day))
        {
            Assert.Null(Open(client));
            Assert.Equal($"day{day}", Open(client, "month")?.id);
            Assert.NotNull(Claim(client, $"day{day}", "month"));
            Assert.Null(Claim(client, $"day{day + 1}", "month"));
        }
        Assert.Equal("day1", Open(client, "month")?.id);
    }

    [Fact]
    public void One_that_is_off_makes_way_for_the_next_and_leaves_the_gift_that_waits()
    {
        using (var client = played.Enter(3))
            Assert.Equal("day1", Open(client)?.id);
        played.Restart(OtherDesign.With(design => design.retentionCalendarsTable[0].enabled = false));
        using var back = played.LogIn();
        Assert.NotNull(Claim(back, "day1"));
        played.Clock.Advance(Day);
        Assert.Null(Claim(back, "day2"));
        Assert.Equal("day1", Open(back, "month")?.id);
        Assert.Single(back.Ask<RetentionCalendarsReply>(new RetentionCalendarsRequest()).calendars);
    }

    [Fact]
    public void A_restart_before_the_gift_is_unpacked_brings_it_once()
    {
        using (var client = played.Enter(3))
            Assert.NotNull(Claim(client, "day1"));
        played.Restart();
        using (var client = played.LogIn())
        {
            Assert.Null(Claim(client, "day1"));
            Assert.Null(Claim(client, "day2"));
            var reward = client.Heard.OfType<AfterLoginClaimableRewards>().Single().rewards.Single();
            client.Send(new ClaimRewardPartRequest { rewardId = reward.id, partId = 1 });
        }
        played.Restart();
        using var last = played.LogIn();
        Assert.Empty(last.Heard.OfType<AfterLoginClaimableRewards>());
    }

    [Fact]
    public void A_clock_set_back_opens_nothing_twice()
    {
        using var client = played.Enter(3);
        Assert.NotNull(Claim(client, "day1"));
        played.Clock.Advance(Day);
        Assert.NotNull(Claim(client, "day2"));
        played.Clock.Advance(-2 * Day);
        for (int day = 0; day < 2; day++, played.Clock.Advance(Day))
            Assert.Null(Open(client));
        Assert.Null(Open(client));
        played.Clock.Advance(Day);
        Assert.Equal("day3", Open(client)?.id);
    }

    [Fact]
    public void Before_its_level_there_is_none()
    {
        using var client = played.LogIn();
        played.Clock.Advance(Day);
        Assert.Null(Open(client));
        Assert.Null(Claim(client, "day1"));
    }

    static RetentionCalendarReward? Open(BareClient client, string calendar = "week") =>
        client
            .Ask<RetentionCalendarsReply>(new RetentionCalendarsRequest())
            .calendars.Single(each => each.id == calendar)
            .rewards.SingleOrDefault(reward => reward is { unlocked: true, claimed: false });

    static ClaimableReward? Claim(BareClient client, string id, string calendar = "week") =>
        client
            .Send(new RetentionCalendarClaimRequest { calendarId = calendar, rewardId = id })
            .OfType<RetentionCalendarClaimReply>()
            .SingleOrDefault()
            ?.reward;
}
