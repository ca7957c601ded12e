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
}
