using Tarnhook.Engine;
using Tarnhook.Features.Calendar;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play;

public sealed class CalendarTests
{
    [Fact]
    public void Nobody_is_called_to_a_gift_whose_calendar_is_over()
    {
        using var played = new PlayedGame(new Trial(Level: 30));
        played.ReachMainScreen();
        var manager = played.Game.RetentionCalendarManager;
        played.Until(() => manager.IsRetentionCalendarEnabled);
        foreach (var calendar in manager.RetentionCalendarMainModel.SortedAvailableCalendars)
            calendar.Update(
                new()
                {
                    id = calendar.CalendarId,
                    timeToScheduledCompletion = 1,
                    rewards =
                    {
                        new() { id = calendar.AllRewards[0].Id, unlocked = true },
                    },
                }
            );
        Assert.NotEqual(0, manager.NotificationCounter.GetAmountNotification());
        played.Until(() => !manager.IsRetentionCalendarEnabled);
        Assert.Equal(0, manager.NotificationCounter.GetAmountNotification());
    }

    [Fact]
    public void The_gift_of_a_new_day_is_shown_large_in_the_open_calendar()
    {
        using var played = new PlayedGame(new Trial(Level: 30));
        played.ReachMainScreen();
        var manager = played.Game.RetentionCalendarManager;
        // The first is a week, the second a month.
        played.Game.Command("GiftCalendar.BeginNext");
        played.Game.Command("Maker.Wait", ("hours", 24));
        RetentionCalendarModel? month = null;
        played.Until(() =>
            (month = manager.RetentionCalendarMainModel.SortedAvailableCalendars.Find(each => !each.UseWeekUI))
                is { LastRewardIndex: 1 }
        );
        var taken = manager.ClaimItem(month!.AllRewards[0], month.CalendarId);
        played.Until(() => taken.IsCompleted);
        manager.SynchCalendarsAndOpen(month);
        played.UntilOpen<RetentionCalendarState>();
        List<RetentionCalendarRewardElement> days = [];
        SceneTree.Top.All(days);
        var later = days.First(day => day.Model is { DayNumber: 5 });
        later.RewardClicked!(later, default);
        var large = played.Find<RetentionCalendarMainView>().bonusReward;
        Assert.Equal(5, large.Model.DayNumber);

        played.Game.Command("Maker.Wait", ("hours", 24));
        played.Until(() => large.Model is { DayNumber: 2, IsClaimable: true });
    }
}
