using Tarnhook.Engine;
using Tarnhook.Features.Clans;
using Tarnhook.Features.MainScreen;
using Tarnhook.Framework.Common;
using Tarnhook.Framework.Mvc;
using Tarnhook.Framework.Root;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play;

/// <summary>Somebody opens a window, goes away from his machine, and comes back to it the next day.</summary>
[Trait("Speed", "Slow")]
public sealed class HoursTest : IDisposable
{
    readonly PlayedGame played = new(new Trial(45, DayOfWeek.Saturday)) { MostMinutes = 10 };

    public HoursTest()
    {
        played.ReachMainScreen();
        played.Game.Command("Membership.Join", ("clan", 3));
        MainThread.Forget(played.Game.ClanManager.Refresh());
        played.Until(() => Seasons.ClanSeasonModel.PlayerLeague is not null && played.Game.ClanManager.IsInClan);
    }

    public void Dispose() => played.Dispose();

    ClanSeasonManager Seasons => played.Game.ClanSeasonManager;

    [Fact]
    public void Whatever_stands_open_for_a_day_can_be_left_and_counts_no_time_that_is_over()
    {
        const int Days = 30;
        HashSet<string> met = [];
        List<string> still = [];
        for (int day = 0; day < Days; day++)
        {
            // What ends first goes first: it may not come again for weeks.
            var plank = played
                .Game.MainScreenWindowManager.GetPlanks()
                .Where(each => each is { BeginsMatch: false, Begins: null })
                .Where(each => !LockFeature.GetLockModel(each.Lock).Locked)
                .OrderBy(each => each.Until?.TimeToEnd ?? float.MaxValue)
                .FirstOrDefault(each => met.Add(each.Name));
            if (plank is not null)
            {
                plank.Open();
                // What has ended just now only says so, and a water is the main screen itself.
                for (int frame = 0; frame < 300 && played.Window is MainScreenWindowState; frame++)
                    played.Engine.Run();
            }
            played.Pass(TimeSpan.FromHours(25));
            List<TimerTextCanvas> countdowns = [];
            CanvasWindow.GetActiveCanvasWindow()?.Node.All(countdowns);
            if (countdowns.Exists(each => each is { Node.ActiveInTree: true, Text: "0 s" }))
                still.Add($"{plank?.Name}: {played.Window?.Name}");
            GoHome();
        }
        Assert.Empty(still);
        Assert.Empty(played.Refusals);
    }

    void GoHome()
    {
        int frame = 0;
        played.Until(() =>
        {
            if (played.Game.GameStateMachine is { IsChanging: true } or { HasMoreToCome: true })
                return false;
            if (played.Window is MainScreenWindowState { IsActive: true })
                return true;
            // Some windows have one button, and some ask first.
            if (++frame % 30 == 0)
                played.Engine.Tap(frame % 120 == 0 ? KeyCode.Return : KeyCode.Escape);
            return false;
        });
    }

    /// <summary>Clans meet two by two in one week, and in the next one all of a league play for a table.</summary>
    [Fact]
    public void The_window_of_the_league_goes_on_also_when_the_next_week_is_played_otherwise()
    {
        MainThread.Forget(Seasons.OpenLeague());
        played.Until(IsShown);
        for (int week = 0; week < 3; week++)
        {
            var before = Seasons.ClanSeasonModel.SeasonId;
            played.Game.Command("Maker.Wait", ("hours", 7 * 24));
            played.Until(() => Seasons.ClanSeasonModel.SeasonId != before);
            played.Until(IsShown);
        }
    }

    bool IsShown() =>
        Seasons.ClanSeasonModel.MatchmakingType == ClanSeasonMatchmakingType.CLASSIC
            ? played.Window is ClanSeasonDashboardWindowState { IsActive: true }
                && !played.Find<ClanSeasonDashboardWindow>().Model.IsOld
            : played.Window is ClanGamesWindowState { IsActive: true }
                && played.Find<ClanGamesMainView>().Model.ClanGamesDashboardModel.SeasonId
                    == Seasons.ClanSeasonModel.SeasonId;
}
