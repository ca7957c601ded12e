using Tarnhook.Engine;
using Tarnhook.Features.BossHunt;
using Tarnhook.Features.Events;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Monsters;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fight;
using Tarnhook.Framework.Common;
using Tarnhook.Protocol;
using Tarnhook.Server;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>A derby, from its first goal to its first reward and to its place, in the windows that players have.</summary>
public sealed class EventsTest
{
    [Fact]
    public void Fish_bring_points_and_points_a_reward_and_in_the_end_the_place_another()
    {
        using var played = new PlayedGame(new(Level: 30, Day: DayOfWeek.Saturday));
        played.ReachMainScreen();
        var events = played.Game.EventManager;
        played.Until(() => events.EventsOnMainscreen.FirstOrDefault() is ShortEventModel);
        var derby = (ShortEventModel)events.EventsOnMainscreen[0];
        var first = derby.Thresholds[0];
        // He has never looked into it.
        EventIntroductions.On = true;
        var met = new List<string>();
        List<CatchNewsView> news = [];
        var angler = new Newcomer(played)
        {
            Meets = window =>
            {
                met.Add(window.GetType().Name);
                played.Engine.Run(50);
                if (window is MinigameOutcomeState)
                    SceneTree.Top.All(news);
                played.Shoot($"derby-{met.Count}-{met[^1]}");
            },
        };
        angler.Fish();
        // Five for the first goal, and one that each fish brings.
        Assert.Equal(6, derby.Progress);
        Assert.Contains(news, each => each.title.Text == derby.Title && each.gain.Text == "+6");
        played.Shoot("derby-after-a-fish");
        for (int fish = 0; fish < 15 && !first.IsAchieved; fish++)
            angler.Fish();
        Assert.True(first.IsAchieved, $"{derby.Progress} points after 16 fish");
        Assert.Contains(nameof(RewardsWindowState), met);
        Assert.DoesNotContain(nameof(InfoPopupState), met);
        Assert.InRange(derby.MyPlace, 1, 50);

        Assert.True(events.OpenHub());
        played.UntilOpen<ShortEventHubState>();
        List<EventElement> cards = [];
        SceneTree.Top.All(cards);
        // The words behind a time make room when it gets longer.
        var next = cards.First(card => card.Model.Status.State == EventState.Approaching);
        next.timer.Setup(TimeModel.FromSecondsFromNow(4 * 3600 - 1));
        played.Engine.Run(2);
        Assert.InRange(next.timer.TextComponent!.Measure().X, 0, next.afterTime[0].Node.RoomBefore - Countdowns.Before);
        played.Engine.Tap(cards.Single(card => card.Model == derby).button);
        // What a derby is he reads where he looks for it.
        played.UntilOpen<InfoPopupState>();
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<EventsWindowState>();
        var window = played.Find<EventsWindowMainView>();
        foreach (var page in new[] { "rewards", "ranking" })
        {
            window.panels.Selected.Value = page;
            played.Engine.Run(60);
            played.Until(() =>
                page == "rewards" || SceneTree.Top.Below<RankingPage>()?.Ranking.Lines.ElementsCount > 0
            );
            played.Shoot($"derby-{page}");
        }
        played.Engine.Tap(window.closeButton);
        played.UntilOpen<MainScreenWindowState>();

        // All that is left of it, and three days later.
        for (int goal = 0; goal < 12; goal++)
            played.Game.Command("Derby.FillGoal");
        angler.TakeAll();
        played.Game.Command("Maker.Wait", ("hours", "72"));
        played.Until(() => played.Window is RewardsWindowState or SingleRewardWindowState);
        played.Shoot("derby-end");
        angler.TakeAll();

        // On the board with its result, also for who has read it.
        bool Hangs()
        {
            cards.Clear();
            SceneTree.Top.All(cards);
            return cards.Exists(card => card.Model == derby);
        }
        Assert.True(events.OpenHub());
        played.UntilOpen<ShortEventHubState>();
        played.Engine.Run(30);
        played.Shoot("derby-over-on-the-board");
        Assert.True(Hangs());
        played.Engine.Tap(cards.Single(card => card.Model == derby).button);
        played.UntilOpen<EventsWindowState>();
        played.Engine.Tap(played.Find<EventsWindowMainView>().closeButton);
        played.UntilOpen<MainScreenWindowState>();
        Assert.True(events.OpenHub());
        played.UntilOpen<ShortEventHubState>();
        Assert.True(Hangs());
    }

    /// <summary>No other hangs there for the same one.</summary>
    [Fact]
    public void On_the_board_a_hunt_shows_the_boss_that_it_is_named_after()
    {
        using var played = new PlayedGame(new(Level: 30, Day: DayOfWeek.Wednesday));
        played.ReachMainScreen();
        Assert.True(played.Game.EventManager.OpenHub());
        played.UntilOpen<ShortEventHubState>();
        played.Engine.Run(30);
        played.Shoot("board");
        List<EventElement> cards = [];
        SceneTree.Top.All(cards);
        Assert.False(cards.Single(card => card.Model is BossHuntEventModel).ShowsIcon);
    }

    [Fact]
    public void The_fish_that_opens_an_hour_says_so_and_the_way_to_its_first_prize_has_a_clock()
    {
        using var played = new PlayedGame(new(Level: 30, Day: DayOfWeek.Wednesday));
        played.ReachMainScreen();
        var events = played.Game.ShortEventManager;
        FlashEventModel? Hour() => events.AllEvents.Values.OfType<FlashEventModel>().FirstOrDefault();
        played.Until(() => Hour()?.Status.State == EventState.Locked);
        var entrance = Hour()!.GetEntranceRequirementGoal()!;
        while (entrance.Contributions < entrance.Content.ContributionLimit - 1)
        {
            int before = entrance.Contributions;
            events.RequestCompleteGoalWithDebug(entrance, fillGoal: false);
            played.Until(() => entrance.Contributions > before);
        }
        // He has never looked into it.
        EventIntroductions.On = true;
        List<string> met = [];
        List<CatchNewsView> news = [];
        var angler = new Newcomer(played)
        {
            Meets = window =>
            {
                met.Add(window.GetType().Name);
                played.Engine.Run(50);
                if (window is InfoPopupState)
                    played.Shoot("hour-explained");
                if (window is not MinigameOutcomeState)
                    return;
                SceneTree.Top.All(news);
                played.Shoot("hour-begun");
            },
        };
        angler.Fish();
        Assert.Contains(news, each => each.title.Text == Hour()!.Title && each.gain.Text.StartsWith("60"));
        // With this fish, and not with the first prize.
        Assert.True(met.IndexOf(nameof(InfoPopupState)) > met.IndexOf(nameof(MinigameOutcomeState)));
        played.Until(() => SceneTree.Top.Below<TipPanelView>()?.points.Text.Contains("59:") == true);
        played.Shoot("hour-counted-down");
    }

    [Fact]
    public void Whoever_waits_in_its_window_for_an_event_to_begin_has_its_goals_then()
    {
        using var played = new PlayedGame(new(Level: 30, Day: DayOfWeek.Friday));
        played.ReachMainScreen();
        ShortEventModel? Derby() =>
            played.Game.ShortEventManager.AllEvents.Values.FirstOrDefault(each => each is not FlashEventModel);
        played.Until(() => Derby()?.Status.State == EventState.Approaching);
        played.Game.EventManager.OpenEventWindow(Derby()!);
        played.UntilOpen<EventsWindowState>();
        played.Engine.Run(60);
        played.Game.Command("Maker.GoTo", ("day", "sat"), ("hour", 6));
        played.Until(() => SceneTree.Top.Below<EventGoalElement>() is not null);
        played.Engine.Run(60);
        played.Shoot("derby-begun");
    }

    [Fact]
    public void A_token_that_a_goal_has_brought_flies_into_the_purse()
    {
        using var played = new PlayedGame(new(Level: 30, Day: DayOfWeek.Saturday));
        played.ReachMainScreen();
        var events = played.Game.EventManager;
        played.Until(() => events.EventsOnMainscreen.FirstOrDefault() is ShortEventModel);
        var derby = (ShortEventModel)events.EventsOnMainscreen[0];
        while (derby.GoalRewardsToClaim == 0)
        {
            played.Game.Command("Derby.FillGoal");
            played.Engine.Run(20);
        }
        new Newcomer(played).TakeAll();
        var purse = played.Game.PlayerManager.Player.Resources.GetOrCreateResource("default");
        int tokens = purse.Amount;
        events.OpenEventWindow(derby);
        played.UntilOpen<EventsWindowState>();
        played.Press(
            () =>
            {
                List<EventGoalElement> tickets = [];
                SceneTree.Top.All(tickets);
                return tickets.Find(ticket => ticket.Model is { CanClaim: true })?.claimButton;
            },
            () => purse.Amount == tokens + 1
        );
        Assert.IsType<EventsWindowState>(played.Window);
    }

    [Fact]
    public void A_prize_that_has_let_the_player_cast_first_is_still_his_if_the_game_ends_meanwhile()
    {
        using var played = new PlayedGame(new(Level: 30, Day: DayOfWeek.Saturday));
        played.ReachMainScreen();
        bool Waits() => played.Game.MessagesManager.HasMessage(AsynchronousMessageType.SHORT_EVENT_CLAIM_REWARD);
        played.Game.GameStateMachine.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(
            new(startFromTop: false)
        );
        played.UntilOpen<LuresAlbumWindowState>();
        while (!Waits())
        {
            played.Game.Command("Derby.FillGoal");
            played.Engine.Run(20);
        }
        played.Game.LureManager.GoFishing(played.Game.PlayerManager.Player.Equipment.LureModel!);
        played.UntilOpen<MainScreenWindowState>();
        played.Engine.Run(120);
        Assert.True(played.Window is MainScreenWindowState && Waits());
        played.Restart();
        played.Until(() => played.Window is RewardsWindowState or SingleRewardWindowState);
    }

    [Fact]
    public void A_goal_that_is_paid_for_is_seen_to_be_done()
    {
        using var played = new PlayedGame(new(Level: 30, Day: DayOfWeek.Saturday));
        played.ReachMainScreen();
        var events = played.Game.EventManager;
        played.Until(() => events.EventsOnMainscreen.FirstOrDefault() is ShortEventModel);
        var derby = (ShortEventModel)events.EventsOnMainscreen[0];
        events.OpenEventWindow(derby);
        played.UntilOpen<EventsWindowState>();
        List<EventGoalElement> tickets = [];
        SceneTree.Top.All(tickets);
        var ticket = tickets.First(each => each.skipButton.Node.Active);
        var goal = ticket.Model;
        // The window asks how things stand when the question closes, and is told so before the goal is done.
        played.Press(() => ticket.skipButton, () => played.Window is ConfirmBuyPopupState);
        played.Press(() => played.Find<ConfirmBuyPopup>().priceButton, () => played.Window is EventsWindowState);
        played.Engine.Run(60);
        played.Shoot("derby-paid-for");
        Assert.True(goal.IsFinished);
        Assert.Equal(goal.Content.Points * goal.Content.ContributionLimit, derby.Progress);
    }

    [Fact]
    public void Nobody_is_asked_to_pay_for_a_goal_when_the_derby_is_over()
    {
        using var played = new PlayedGame(new(Level: 30, Day: DayOfWeek.Saturday));
        played.ReachMainScreen();
        var events = played.Game.EventManager;
        played.Until(() => events.EventsOnMainscreen.FirstOrDefault() is ShortEventModel);
        events.OpenEventWindow(events.EventsOnMainscreen[0]);
        played.UntilOpen<EventsWindowState>();
        List<EventGoalElement> tickets = [];
        SceneTree.Top.All(tickets);
        var ticket = tickets.First(each => each.skipButton.Node.Active);
        played.Press(() => ticket.skipButton, () => played.Window is ConfirmBuyPopupState);
        played.Pass(TimeSpan.FromHours(48));
        played.UntilOpen<EventsWindowState>();
    }

    [Theory]
    [InlineData(typeof(GetEventsRequest))]
    [InlineData(typeof(EventDynamicModelRequest))]
    public void Events_of_which_the_server_would_not_tell_are_asked_for_again(Type question)
    {
        using var played = new PlayedGame(new(Level: 30, Day: DayOfWeek.Saturday));
        played.Server.Trouble = request => RefusedException.Unless(request.GetType() != question, "not now");
        played.ReachMainScreen();
        if (question == typeof(GetEventsRequest))
            MainThread.Forget(played.Game.ShortEventManager.Refresh());
        played.Until(() => !played.Refusals.IsEmpty);
        bool isAsked = false;
        played.Server.Trouble = request => isAsked |= request.GetType() == question;
        played.Until(() => isAsked && played.Game.EventManager.EventsOnMainscreen.Any(e => e is ShortEventModel));
    }

    [Fact]
    public void A_ranking_that_was_refused_comes_while_the_player_waits()
    {
        using var played = new PlayedGame(new(Level: 30, Day: DayOfWeek.Saturday));
        played.ReachMainScreen();
        var events = played.Game.EventManager;
        played.Until(() => events.EventsOnMainscreen.FirstOrDefault() is ShortEventModel);
        played.RefuseOnce<GetEventRankingRequrest>();
        events.OpenEventWindow(events.EventsOnMainscreen[0]);
        played.UntilOpen<EventsWindowState>();
        played.Find<EventsWindowMainView>().panels.Selected.Value = "ranking";
        played.Until(() => SceneTree.Top.Below<RankingPage>()?.Ranking.Lines.ElementsCount > 0);
        Assert.Single(played.Refusals);
    }

    /// <summary>The page is made anew with the tabs, and has to ask although the old one still waits.</summary>
    [Fact]
    public void A_ranking_comes_also_when_the_days_change_while_it_is_asked_for()
    {
        using var played = new PlayedGame(new(Level: 30, Day: DayOfWeek.Saturday));
        played.ReachMainScreen();
        var events = played.Game.EventManager;
        played.Until(() => events.EventsOnMainscreen.FirstOrDefault() is ShortEventModel);
        var derby = (ShortEventModel)events.EventsOnMainscreen[0];
        played.RefuseOnce<GetEventRankingRequrest>();
        events.OpenEventWindow(derby);
        played.UntilOpen<EventsWindowState>();
        played.Find<EventsWindowMainView>().panels.Selected.Value = "ranking";
        played.Until(() => !played.Refusals.IsEmpty);
        var before = SceneTree.Top.Below<RankingPage>();
        derby.Update(
            new SingleEventInfo
            {
                id = derby.Id,
                status = SingleEventInfo.Status.ACTIVE,
                timeToEnd = 3600,
                basketId = "another",
            }
        );
        played.Engine.Run(2);
        Assert.NotSame(before, SceneTree.Top.Below<RankingPage>());
        played.Until(() => SceneTree.Top.Below<RankingPage>()?.Ranking.Lines.ElementsCount > 0);
    }

    [Fact]
    public void Whoever_has_won_no_prize_hears_his_place()
    {
        using var played = new PlayedGame(new(Level: 30, Day: DayOfWeek.Saturday));
        played.ReachMainScreen();
        var events = played.Game.EventManager;
        played.Until(() => events.EventsOnMainscreen.FirstOrDefault() is ShortEventModel);
        var derby = (ShortEventModel)events.EventsOnMainscreen[0];
        played.Game.ConnectionManager.SendData(
            new SetEventScoreRequest { eventId = derby.Id, score = (uint)derby.Thresholds[0].GoalPoints }
        );
        played.Until(() => derby.Progress > 0);
        played.Game.Command("Maker.Wait", ("hours", "72"));
        int frame = 0;
        played.Until(() =>
        {
            // Past all that a new day has to say.
            if (played.Window is { IsActive: true } and not (MainScreenWindowState or FlashEventRankRewardsWindowState))
                if (++frame % 60 == 0)
                    played.Engine.Tap(KeyCode.Return);
            return played.Window is FlashEventRankRewardsWindowState { IsActive: true };
        });
        played.Engine.Run(60);
        played.Shoot("derby-no-prize");
        var view = played.Find<FlashEventRankRewardsView>();
        // And how near he was to one.
        Assert.Contains($"{derby.NextThreshold!.GoalPoints - derby.Progress} more", view.consolation.Text);
        played.Engine.Tap(view.closeWithoutPrize);
        played.Until(() => played.Window is not FlashEventRankRewardsWindowState);
    }

    /// <summary>A press on a prize says where there is more of it, and leads there.</summary>
    [Fact]
    public void Whoever_is_led_away_from_his_prize_has_it_all_the_same()
    {
        using var played = new PlayedGame();
        played.ReachMainScreen();
        GivenShortEventReward won = new()
        {
            rankingReward = new()
            {
                place = 1,
                reward = new()
                {
                    id = 4711,
                    mainPart = new() { id = 1 },
                },
            },
        };
        played.Game.GameStateMachine.ChangeState<FlashEventRankRewardsWindowState, FlashEventRankRewardModel>(
            new(played.Game, won)
        );
        played.UntilOpen<FlashEventRankRewardsWindowState>();
        played.RefuseOnce<ClaimRewardPartRequest>();
        played.Game.GameStateMachine.BackToMainscreen();
        played.Until(() => played.Refusals.Any());
    }

    /// <summary>Every second derby, on its second day.</summary>
    [Fact]
    public void A_goal_leads_to_a_monster()
    {
        using var played = new PlayedGame(new(Level: 30, Day: DayOfWeek.Sunday));
        played.ReachMainScreen();
        played.Game.Command("Maker.Wait", ("hours", 7 * 24));
        var events = played.Game.EventManager;
        ShortEventModel? derby = null;
        int frame = 0;
        played.Until(() =>
        {
            // Past all that a new day has to say.
            if (++frame % 60 == 0 && played.Window is { IsActive: true } and not MainScreenWindowState)
                played.Engine.Tap(KeyCode.Return);
            derby = events
                .EventsOnMainscreen.OfType<ShortEventModel>()
                .FirstOrDefault(each => each.TargetGroups.Any(day => day.Goals.Any(LeadsToMonster)));
            return derby != null && played.Window is MainScreenWindowState { IsActive: true };
        });
        events.OpenEventWindow(derby!);
        played.UntilOpen<EventsWindowState>();
        played.Engine.Run(60);
        List<EventGoalElement> goals = [];
        SceneTree.Top.All(goals);
        // Whoever doesn't want to choose presses the only button.
        Assert.Single(goals, each => each.stateSwitch.CurrentState is "fish" or "go");
        var goal = goals.Single(each => LeadsToMonster(each.Model));
        played.Shoot("derby-monster");
        played.Engine.Tap(goal.sheet);
        played.UntilOpen<StandaloneMonsterMinigameBetWindowState>();

        static bool LeadsToMonster(ShortEventGoalModel goal) =>
            goal.Content.TargetType == EventGoalType.STANDALONE_MINIGAME_FINISHED;
    }

    /// <summary>Before anything has opened, with the first derby, and when nearly everything is open.</summary>
    [Theory]
    [InlineData(4, 0)]
    [InlineData(6, 1)]
    [InlineData(30, 8)]
    public void The_hub_shows_what_is_on_and_says_when_nothing_is(int level, int least)
    {
        using var played = new PlayedGame(new(level, DayOfWeek.Saturday));
        played.ReachMainScreen();
        // Clans have a challenge of their own.
        if (level >= 30)
            played.Game.Command("Membership.Join", ("clan", "3"));
        var events = played.Game.EventManager;
        played.Until(() => events.AllEvents.Count() >= least);
        Assert.True(events.OpenHub());
        played.UntilOpen<ShortEventHubState>();
        played.Engine.Run(60);
        var hub = played.Find<ShortEventHubWindow>();
        Assert.Equal(least == 0, hub.noEvent.Active);
        Assert.Equal(least > 0, hub.featured.Node.Active);
        Assert.InRange(hub.posters.ElementsCount, Math.Max(0, least - 1), 20);
        played.Shoot($"hub-{least}");
    }
}
