using Tarnhook.Engine;
using Tarnhook.Features.Clans;
using Tarnhook.Features.Cups;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fight;
using Tarnhook.Framework.Root;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>A week among clans, looked at on its first day and in the ladder, and settled at its end.</summary>
public sealed class CupTests
{
    [Fact]
    public void A_catch_says_what_it_has_brought_in_the_cup()
    {
        using var played = new PlayedGame(new(Level: 30, Day: DayOfWeek.Monday));
        played.ReachMainScreen();
        played.Game.Command("Membership.Join", ("clan", "7"));
        played.Game.Command("Maker.Wait", ("hours", "168"));
        played.Until(() => played.Game.CupManager.CurrentMatch is not null);
        new Newcomer(played).TakeAll();
        played.UntilOpen<MainScreenWindowState>();
        var angler = new Fishing.Angler(played);
        angler.Catch();
        var title = played.Game.CupManager.CurrentCup!.Title;
        List<CatchNewsView> news = [];
        played.Engine.Run(120);
        played.Shoot("cup-catch");
        SceneTree.Top.All(news);
        Assert.Contains(news, each => each.title.Text == title);
    }

    /// <summary>In the week of a cup the league has no matches of two.</summary>
    [Fact]
    public void Where_all_clans_of_a_league_meet_a_press_shows_each()
    {
        using var played = new PlayedGame(new(Level: 30, Day: DayOfWeek.Monday));
        played.ReachMainScreen();
        played.Game.Command("Membership.Join", ("clan", "7"));
        played.Game.Command("Maker.Wait", ("hours", "168"));
        var matches = played.Game.ClanEventManager;
        played.Until(() => matches.MainEventModel is { ClanRanking.Count: > 2 });
        new Newcomer(played).TakeAll();
        played.UntilOpen<MainScreenWindowState>();
        MainThread.Forget(matches.Open());
        played.UntilOpen<ClanEventsWindowState>();
        played.Find<TabPages>().Selected.Value = "clans";
        played.Until(() => SceneTree.Top.Below<ClanEventTimelineSingleElementView>() is not null);
        played.Engine.Run(60);
        played.Shoot("cup-league-match");
        List<ClanEventTimelineSingleElementView> clans = [];
        SceneTree.Top.All(clans);
        Assert.All(clans, clan => Assert.NotEmpty(clan.powerScore.points.Text));
        played.Engine.Tap(clans.Find(clan => !clan.Model.IsMyClan)!.button);
        played.UntilOpen<ClanDetailWindowState>();
    }

    [Fact]
    public void A_clan_goes_through_a_week_and_its_best_angler_gets_a_prize()
    {
        using var played = new PlayedGame(new(Level: 30, Day: DayOfWeek.Monday));
        played.ReachMainScreen();
        played.Game.Command("Membership.Join", ("clan", "7"));
        played.Game.Command("Maker.Wait", ("hours", "168"));
        var cups = played.Game.CupManager;
        played.Until(() => cups.CurrentCup is not null);
        var angler = new Newcomer(played);
        angler.TakeAll();
        played.UntilOpen<MainScreenWindowState>();
        played.Shoot("cup-main");
        Look("monday");
        for (int day = 0; day < 3; day++)
        {
            played.Game.Command("Cup.FishAll");
            played.Game.Command("Maker.Wait", ("hours", "24"));
        }
        played.Until(() => cups.CurrentCup?.CurrentRound is { IsPlayoff: true });
        angler.TakeAll();
        Look("thursday");
        Assert.Equal(8, cups.CurrentCup!.CurrentRound!.Matches.Count);

        played.Game.Command("Maker.Wait", ("hours", "96"));
        played.UntilOpen<CupEndedWindowState>();
        played.Engine.Run(120);
        played.Shoot("cup-ended");
        played.Engine.Tap(played.Find<CupEndedWindow>().button);
        played.UntilOpen<RewardsWindowState>();
        played.Engine.Run(60);
        played.Shoot("cup-prize");
        angler.TakeAll();
        Assert.Null(cups.CurrentCup);

        void Look(string day)
        {
            played.Game.EventManager.OpenEventWindow(cups.CurrentCup!);
            played.UntilOpen<CupWindowState>();
            var panels = played.Find<CupView>().panels;
            foreach (var page in (string[])["matches", "tasks", "clans", "ladder", "anglers"])
            {
                panels.Selected.Value = page;
                played.Engine.Run(60);
                played.Shoot($"cup-{day}-{page}");
            }
            played.Game.GameStateMachine.BackToMainscreen();
            played.UntilOpen<MainScreenWindowState>();
        }
    }
}
