using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.Calendar;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Gear.Packs;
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

    /// <summary>Its gifts would all be refused.</summary>
    [Fact]
    public void A_calendar_that_ends_while_one_looks_gives_way_to_the_next()
    {
        using var played = new PlayedGame(new Trial(Level: 30));
        played.ReachMainScreen();
        var all = played.Game.RetentionCalendarManager.RetentionCalendarMainModel;
        string[] ids = [.. played.Design.Root.retentionCalendarsTable.Take(2).Select(each => each.id!)];
        played.Game.RetentionCalendarManager.SynchCalendarsAndOpen();
        played.UntilOpen<RetentionCalendarState>();
        Tell(ids[1]);
        Tell(ids[0]);
        all.SelectedModel.Value = all.SortedAvailableCalendars.Find(each => each.CalendarId == ids[0]);

        Tell(ids[0], endsIn: 1);
        played.Until(() => all.SelectedModel.Value!.CalendarId == ids[1]);
        Assert.False(played.Find<RetentionCalendarMainView>().pickerView.Node.Active);
        Tell(ids[1], endsIn: 1);
        played.UntilOpen<MainScreenWindowState>();

        void Tell(string id, int endsIn = 0)
        {
            var gift = LiveContent.GetRetentionCalendar(id)!.RetentionCalendarRewards[0].Id;
            all.UpdateModel([
                new()
                {
                    id = id,
                    timeToScheduledCompletion = endsIn,
                    rewards =
                    {
                        new() { id = gift, unlocked = true },
                    },
                },
            ]);
        }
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

    /// <summary>Whoever looks on the first day finds all of it closed.</summary>
    [Fact]
    public void Before_the_first_gift_the_calendar_shows_what_comes_tomorrow()
    {
        using var played = new PlayedGame(new Trial(Level: 30));
        played.ReachMainScreen();
        var manager = played.Game.RetentionCalendarManager;
        played.Until(() => manager.IsRetentionCalendarEnabled);
        var week = manager.RetentionCalendarMainModel.SortedAvailableCalendars.First(each => each.UseWeekUI);
        week.Update(
            new()
            {
                id = week.CalendarId,
                rewards =
                {
                    new() { id = week.AllRewards[0].Id, timeToUnlock = 3600 },
                },
            }
        );
        Assert.Equal(1, week.FeaturedReward!.DayNumber);
        manager.RetentionCalendarMainModel.SelectedModel.Value = week;
        played.Game.GameStateMachine.ChangeState<RetentionCalendarState, RetentionCalendarMainModel>(
            manager.RetentionCalendarMainModel
        );
        played.UntilOpen<RetentionCalendarState>();
        var window = played.Find<RetentionCalendarMainView>();
        Assert.True(window.bonusReward.timerText.Node.ActiveInTree);
        Assert.True(window.nextGreatIcon.Node.ActiveInTree);

        // Days go by while he looks.
        week.Update(
            new()
            {
                id = week.CalendarId,
                rewards =
                {
                    new()
                    {
                        id = week.AllRewards[0].Id,
                        unlocked = true,
                        claimed = true,
                    },
                    new() { id = week.AllRewards[1].Id, unlocked = true },
                },
            }
        );
        played.Until(() => window.bonusReward.Model == week.BonusReward);
        Assert.False(window.nextGreatIcon.Node.ActiveInTree);
    }

    /// <summary>He has seen it for a week.</summary>
    [Fact]
    public void The_pack_at_the_end_of_a_week_opens_without_another_window()
    {
        using var played = new PlayedGame(new Trial(Level: 30));
        played.ReachMainScreen();
        var manager = played.Game.RetentionCalendarManager;
        played.Until(() => manager.IsRetentionCalendarEnabled);
        var week = manager.RetentionCalendarMainModel.SortedAvailableCalendars.First(each => each.UseWeekUI);
        foreach (var (day, next) in week.AllRewards.Zip(week.AllRewards.Skip(1)))
        {
            var taken = manager.ClaimItem(day, week.CalendarId);
            played.Until(() => taken.IsCompleted);
            played.Game.Command("Maker.Wait", ("hours", 24));
            played.Until(() => next.IsClaimable);
        }
        manager.SynchCalendarsAndOpen(week);
        played.UntilOpen<RetentionCalendarState>();
        played.Engine.Run(60);
        played.Engine.Tap(played.Find<RetentionCalendarMainView>().bonusReward.claimButton!);
        played.Until(() => played.Window is RewardsWindowState or BoosterCardsState);
        Assert.IsType<BoosterCardsState>(played.Window);
    }
}
