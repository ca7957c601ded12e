using Tarnhook.Content;
using Tarnhook.Features.Calendar;
using Tarnhook.Protocol;
using Tarnhook.Tests.Content;

namespace Tarnhook.Tests.Rewards;

/// <summary>The calendars of gifts as any server may tell of them.</summary>
public sealed class CalendarModelTests : IDisposable
{
    readonly RetentionCalendarProto design;
    readonly RetentionCalendarMainModel all = new();

    public CalendarModelTests()
    {
        var content = ShippedContent.Read();
        design = content.retentionCalendarsTable[0];
        // What the server tells of is on, whatever the design says.
        design.enabled = false;
        LiveContent.Init(content);
    }

    public void Dispose()
    {
        all.Dispose();
        LiveContent.Reset();
    }

    [Theory]
    [InlineData("open", true)]
    [InlineData("taken open", true)]
    [InlineData("taken closed", true)]
    [InlineData("taken lost", false)]
    [InlineData("", false)]
    public void A_calendar_is_there_while_something_is_left_of_what_is_told(string gifts, bool isThere)
    {
        Tell("open");
        Tell(gifts);
        Assert.Equal(isThere, all.SortedAvailableCalendars.Count == 1);
    }

    [Fact]
    public void A_gift_that_was_taken_waits_no_longer_though_nothing_more_is_told()
    {
        Tell("open");
        Assert.True(all.HasUnclaimedRewards);
        all.Rewards.First().NotifyClaimed();
        Assert.False(all.HasUnclaimedRewards);
    }

    void Tell(string gifts)
    {
        var told = new RetentionCalendar { id = design.id };
        foreach (var (place, gift) in gifts.Split(' ', StringSplitOptions.RemoveEmptyEntries).Index())
            told.rewards.Add(
                new()
                {
                    id = design.rewards[place].id,
                    unlocked = gift is "open" or "taken",
                    claimed = gift == "taken",
                    lost = gift == "lost",
                }
            );
        all.UpdateModel([told]);
    }
}
