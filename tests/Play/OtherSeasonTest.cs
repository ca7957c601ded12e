/*
 * Runs the trips, derbies, flash events, passes and calendar of OtherDesign, each on a weekday of
 * the test's choosing. Play starts the game for that day and keeps it in a field for Dispose. The
 * tests then push progress with developer commands and debug calls, wait until the models or the
 * purse have followed, and look at the windows.
 */
using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.BattlePass;
using Tarnhook.Features.Calendar;
using Tarnhook.Features.Events;
using Tarnhook.Features.FishingTrips;
using Tarnhook.Features.MainScreen;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>What comes and goes, as a design has it that sets what ours leaves alone. Pictures lie in "out/film/other".</summary>
[Trait("Speed", "Slow")]
public sealed class OtherSeasonTest : IDisposable
{
    /// <summary>
    /// Null until a test has called Play, since the day differs between tests and the constructor
    /// cannot know it.
    /// </summary>
    PlayedGame? begun;

    public void Dispose() => begun?.Dispose();

    PlayedGame Play(DayOfWeek day)
    {
        ContentManager.PrepareAhead(Task.FromResult(OtherDesign.Content));
        // Stored before the main screen is reached, so that Dispose also ends a game that gets
        // stuck on the way there.
        begun = new(new Trial(Level: 30, Day: day), design: OtherDesign.Content);
        begun.ReachMainScreen();
        return begun;
    }

    static int Pearls(PlayedGame played) => played.Game.PlayerManager.Player.Resources.HardCurrency.Amount;

    [Fact]
    public void The_main_reward_of_a_trip_is_what_its_map_has_shown()
    {
        var played = Play(DayOfWeek.Friday);
        var trips = played.Game.FishingTripManager;
        played.Until(() => trips.AvailableTrips.GetFirstActiveOrDefault() is not null);
        var trip = trips.AvailableTrips.GetFirstActiveOrDefault()!;
        trip.HasBeenSeenInCurrentSession = true;
        trips.OpenFishingTrip(trip.Id);
        played.UntilOpen<FishingTripWindowState>();
        played.Engine.Run(60);
        var bar = played.Find<FishingTripMainRewardProgressView>();
        played.Engine.Tap(bar.progressBarButton);
        played.Engine.Run(60);
        played.Shoot("other/trip");

        // Taken before any task is completed, so that whatever the trip pays shows up in the
        // difference.
        int before = Pearls(played);
        string[] tasks = ["1", "M", "2", "3", "4", "N"];
        foreach (var task in tasks)
            trips.DebugCompleteTarget(trip.Id, task);
        // The points must be full before the targets are marked as seen; the pearls are awaited
        // only after that.
        played.Until(() => trip.FishingTripModel.Points.Value == trip.FishingTripModel.Content.MaxPoints);
        // Nobody awaits this task. Its effect is noticed through the purse instead.
        MainThread.Forget(played.Game.FishingTripTargetManager.SetTargetsSeen(trip.Id, tasks));
        played.Until(() => Pearls(played) == before + Trips.Pearls);
        played.Engine.Run(60);
        played.Shoot("other/trip-won");
        // The pearls alone would not show that a request had been turned down on the way, so the
        // refusals are checked too.
        Assert.Empty(played.Refusals);
    }

    [Fact]
    public void A_reward_of_a_derby_opens_its_second_day()
    {
        var played = Play(DayOfWeek.Saturday);
        // An empty list gives null, which fails the type test, so the wait goes on. The index and
        // the cast on the next line rely on this.
        played.Until(() => played.Game.EventManager.EventsOnMainscreen.FirstOrDefault() is ShortEventModel);
        var derby = (ShortEventModel)played.Game.EventManager.EventsOnMainscreen[0];
        // Without this check a second day that was open from the start would also pass the wait
        // below.
        Assert.True(derby.TargetGroups[1].IsClosed);
        int before = Pearls(played);
        played.Game.Command("Derby.FillGoal");
        new Newcomer(played).TakeAll();
        // Both must hold at once: the second group is open and exactly the promised pearls have
        // come.
        played.Until(() => !derby.TargetGroups[1].IsClosed && Pearls(played) == before + Events.Pearls);
        played.Game.EventManager.OpenEventWindow(derby);
        played.UntilOpen<EventsWindowState>();
        played.Engine.Run(60);
        played.Shoot("other/derby");
        played.Find<EventsWindowMainView>().panels.Selected.Value = "rewards";
        played.Engine.Run(60);
        played.Shoot("other/derby-rewards");
    }

    [Fact]
    public void A_flash_event_ends_on_its_own_water()
    {
        var played = Play(DayOfWeek.Wednesday);
        played.Game.Command("FlashEvent.BeginOne");
        for (int goal = 0; goal < 9; goal++)
            played.Game.Command("FlashEvent.FillGoal");
        new Newcomer(played).TakeAll();
        // The test opens no window itself; the one with the rank rewards has to come up once these
        // two hours have passed.
        played.Game.Command("Maker.Wait", ("hours", 2));
        played.UntilOpen<FlashEventRankRewardsWindowState>();
        Assert.Equal(
            "fishery-jungle",
            played.Find<FlashEventRankRewardsView>().Model.Background!.DefaultModel.BundleName
        );
        played.Engine.Run(90);
        played.Shoot("other/flash-end");
    }

    [Fact]
    public void Stars_without_a_limit_say_nothing_of_today_and_ten_gifts_stand_in_two_rows()
    {
        var played = Play(DayOfWeek.Monday);
        var passes = played.Game.BattlePassManager;
        // Done for each pass before either is opened, as the waits below are for the passes' own
        // views.
        foreach (var pass in passes.BattlePassModels)
            passes.NotifyInfoWindowShown(pass);
        passes.Open("stars");
        played.UntilOpen<BattlePassWindowState>();
        played.Engine.Run(60);
        var stars = played.Find<FishingPassView>();
        Assert.True(stars.about.Node.ActiveInTree);
        Assert.False(stars.capacityBar.Node.ActiveInTree);
        played.Shoot("other/stars");
        passes.Open("season");
        // As long as there is no mission list the left side is null, and null == true is false, so
        // the wait simply continues.
        played.Until(() => SceneTree.Top.Below<MissionListView>()?.Node.ActiveInTree == true);
        played.Engine.Run(60);
        played.Shoot("other/missions");
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();

        played.Game.RetentionCalendarManager.SynchCalendarsAndOpen();
        played.UntilOpen<RetentionCalendarState>();
        played.Engine.Run(90);
        played.Shoot("other/calendar");
        // The first row is made up of the days whose height differs by less than 50 from that of
        // the first day, which counts itself. Differences of 0 and 49 belong to it, 50 does not.
        List<RetentionCalendarRewardElement> days = [];
        played.Find<RetentionCalendarMainView>().rewardsMultipleWeekLayout.Node.All(days);
        // The sheet hangs a little askew.
        Assert.Equal(
            Calendars.Row,
            days.Count(day => MathF.Abs(day.Node.WorldPosition.Y - days[0].Node.WorldPosition.Y) < 50)
        );
    }
}
