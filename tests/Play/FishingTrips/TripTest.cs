using System.Numerics;
using Tarnhook.Engine;
using Tarnhook.Features.Events;
using Tarnhook.Features.FishingTrips;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Tutorials;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play.FishingTrips;

/// <summary>A trip as players meet it. Pictures of the way lie in "out/film/trip" afterwards.</summary>
[Trait("Speed", "Slow")]
public sealed class TripTest : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 30, Day: DayOfWeek.Friday));

    public void Dispose() => played.Dispose();

    FishingTripEventModel Trip => played.Game.FishingTripManager.AvailableTrips.GetFirstActiveOrDefault()!;
    FishingTripModel Model => Trip.FishingTripModel;
    FishingTripScene Scene => played.Game.FishingTripMapManager.CurrentMap!.Scene!;
    FishingTripTargetsModel Targets
    {
        get
        {
            Assert.True(played.Game.FishingTripTargetManager.GetFishingTripTargetsModel(Trip.Id, out var targets));
            return targets;
        }
    }

    int Pearls => played.Game.PlayerManager.Player.Resources.HardCurrency.Amount;

    void Open()
    {
        played.ReachMainScreen();
        played.Until(() => Trip is not null);
        // Who has been there needs no explanation.
        Trip.HasBeenSeenInCurrentSession = true;
        played.Game.FishingTripManager.OpenFishingTrip(Trip.Id);
        played.UntilOpen<FishingTripWindowState>();
        played.Engine.Run(30);
    }

    void Tap(int x, int y) => played.Engine.Tap(Scene.OnScreen(Model.Content.MapContentModel.At(x, y)));

    void UntilAtRest()
    {
        played.Until(() => !Scene.Boat.IsDuringMove);
        played.Engine.Run(30);
    }

    /// <summary>Where the server has the boat.</summary>
    (int X, int Y) Boat
    {
        get
        {
            var asked = played.Game.FishingTripManager.RefreshSingleInfo(Trip.Id);
            played.Until(() => asked.IsCompleted);
            var (x, y, _) = Model.CurrentField.WithoutOffset();
            return (x, y);
        }
    }

    [Fact]
    public void A_tap_while_the_boat_sails_stops_it_and_the_server_knows_where()
    {
        Open();
        Shoot("1-open");
        Tap(4, 0);
        played.Until(() => Scene.Boat.IsDuringMove);
        played.Engine.Run(20);
        Tap(2, 1);
        UntilAtRest();
        Assert.Equal((3, 0), Boat);
        Tap(2, 1);
        UntilAtRest();
        Assert.Equal((2, 1), Boat);

        // What the server has elsewhere is put there, in a window that has begun anew.
        played.Game.FishingTripManager.DebugMoveBoat(Trip.Id, new(4, 0, 0));
        Assert.Equal((4, 0), Boat);
        played.Engine.Run(30);
        var before = played.Window;
        Tap(2, 0);
        played.Until(() => played.Window is FishingTripWindowState { IsActive: true } now && now != before);
        played.Engine.Run(60);
        Assert.Equal((4, 0), Boat);
        Tap(2, 0);
        UntilAtRest();
        Assert.Equal((2, 0), Boat);
        Assert.Empty(played.Refusals);
    }

    [Fact]
    public void Who_has_left_the_sea_is_not_called_back_when_his_boat_could_not_sail()
    {
        Open();
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
        var told = played.Game.FishingTripManager.OnBoatMoved(Trip.Id, new(9, 9, 0), new(8, 9, 0));
        played.Until(() => told.IsCompleted);
        played.Engine.Run(120);
        Assert.IsType<MainScreenWindowState>(played.Window);
    }

    [Fact]
    public void The_sea_comes_nearer_by_one_step_at_a_time()
    {
        Open();
        var protocol = played.Game.FishingTripMapManager.CurrentMap!.Protocol;
        var levels = new List<int>();
        protocol.OnZoomLevelChanged.Add(levels.Add);
        int start = Model.CurrentZoomLevel;
        int delta = start > 0 ? -1 : 1;
        protocol.ChangeZoom.Invoke(delta);
        played.Engine.Run(3);
        protocol.ChangeZoom.Invoke(delta);
        played.Engine.Run(60);
        protocol.ChangeZoom.Invoke(-delta);
        played.Engine.Run(60);
        Assert.Equal([start + delta, start], levels);
    }

    [Fact]
    public void Two_fingers_on_open_water_bring_the_sea_nearer()
    {
        Open();
        var map = Model.Content.MapContentModel;
        Vector2 left = Scene.OnScreen(map.At(2, 0)),
            right = Scene.OnScreen(map.At(4, 0));
        var apart = right - left;
        played.Engine.Press(left, finger: 1);
        played.Engine.Press(right, finger: 2);
        played.Engine.MoveTo(right + apart / 2, finger: 2);
        Assert.True(Vector2.Distance(Scene.OnScreen(map.At(2, 0)), Scene.OnScreen(map.At(4, 0))) > apart.Length() + 1);
    }

    [Fact]
    public void The_button_of_a_task_far_away_shows_where_it_is_and_sails_there_when_there_is_a_way()
    {
        Open();
        var button = played.Find<FishingTripMainTargetProgressView>().activationView;
        // The first task still lies in the way: whoever is on his way there sails on.
        Tap(2, 1);
        played.Until(() => Scene.Boat.IsDuringMove);
        played.Engine.Tap(button.activateButton);
        played.Engine.Run(20);
        Shoot("8-points");
        UntilAtRest();
        Assert.Equal((2, 1), Boat);
        Assert.Equal((true, false), (button.farAway.Active, button.sail.Active));

        played.Game.FishingTripManager.DebugCompleteTarget(Trip.Id, "1");
        played.Until(() => Targets.GetAmountNotification() == 1);
        var seen = played.Game.FishingTripTargetManager.SetTargetsSeen(Trip.Id, ["1"]);
        played.Until(() => seen.IsCompleted);
        played.Engine.Run(60);
        Shoot("8-free");
        // It doesn't call too far away what it leads to.
        Assert.Equal((false, true), (button.farAway.Active, button.sail.Active));
        // Of two quick presses the second has not begun it unseen.
        played.Engine.Tap(button.activateButton);
        played.Engine.Tap(button.activateButton);
        played.Engine.Run(20);
        Shoot("8-sails");
        UntilAtRest();
        Shoot("8-there");
        Assert.Equal((false, false), (button.farAway.Active, button.sail.Active));
        Assert.True(Targets.TryGetMainTargetModel(out var task));
        Assert.Equal((false, false), (task.IsTargetActive, task.Seen));
        played.Engine.Tap(button.activateButton);
        played.Until(() => task.IsTargetActive);
        Assert.Empty(played.Refusals);
    }

    [Fact]
    public void The_last_task_and_the_last_chest_in_one_minute_bring_each_reward_once()
    {
        Open();
        int before = Pearls;
        foreach (var task in (string[])["1", "M", "2", "3", "4", "N"])
            played.Game.FishingTripManager.DebugCompleteTarget(Trip.Id, task);
        played.Until(() => Targets.GetAmountNotification() == 6);
        Assert.Equal(Model.Content.MaxPoints, Model.Points.Value);
        played.Engine.Run(60);
        Assert.Equal(
            Phrasel.GetPhrasel("trip.prize.waits"),
            played.Find<FishingTripMainRewardProgressView>().progressText.Text
        );
        Shoot("2-done");
        // The boat gets to what lies behind a main task when it has passed that.
        foreach (var (i, isMain) in ((bool[])[false, true, false, false, false, true]).Index())
        {
            if (i == 2)
                Fetch("a");
            var done = isMain
                ? played.Find<FishingTripMainTargetProgressView>().shortcutView
                : played.Find<FishingTripTargetsListElementView>().shortcutView;
            played.Until(() => done.Node.ActiveInTree && !played.Game.WindowManager.IsBlocking);
            played.Engine.Tap(done.shortcutButton);
            played.Until(() => Targets.GetAmountNotification() < 6 - i);
            // Its panel makes room for the next one also below another window.
            if (i == 1)
                ReadHelp();
            played.Engine.Run(90);
            Shoot($"3-{i}");
        }
        // The window of the reward closes by itself.
        played.Until(() => played.Window is RewardsWindowState { IsActive: true });
        Assert.True(Model.WasRewardClaimed);
        played.Engine.Run(60);
        Shoot("4-won");
        played.Until(() => played.Window is FishingTripWindowState { IsActive: true });
        Assert.Equal(before + 4, Pearls);
        Assert.True(played.Game.FishingTripRewardManager.GetFishingTripRewardsModel(Trip.Id, out var rewards));
        Assert.Equal("a", Assert.Single(rewards.RewardModels, reward => reward.IsClaimed).Id);
        Assert.Empty(played.Refusals);
    }

    [Fact]
    public void The_main_reward_is_called_the_players_only_when_the_server_says_so()
    {
        Open();
        string[] tasks = ["1", "M", "2", "3", "4", "N"];
        foreach (var task in tasks)
            played.Game.FishingTripManager.DebugCompleteTarget(Trip.Id, task);
        played.Until(() => Targets.GetAmountNotification() == 6);
        played.Refuse<FishingTripClaimMainRewardRequest>();
        MainThread.Forget(played.Game.FishingTripTargetManager.SetTargetsSeen(Trip.Id, tasks));
        played.Until(() => played.Find<FishingTripMainRewardProgressView>().rays.Active);
        played.Until(() => !played.Refusals.IsEmpty);
        played.Until(() =>
            played.Find<FishingTripMainRewardProgressView>().rewardClaimedStateSwitch.CurrentState == "off"
        );
    }

    void ReadHelp()
    {
        played.Engine.Tap(played.Find<FishingTripWindowView>().infoButton);
        played.UntilOpen<FeatureTutorialWindowState>();
        played.Engine.Run(150);
        played.Game.GameStateMachine.CurrentState!.OnNativeBackButtonClicked();
        played.UntilOpen<FishingTripWindowState>();
    }

    void Fetch(string reward)
    {
        var field = Model.Content.MapContentModel.MapFields.First(each => each.RewardId == reward);
        played.Engine.Tap(Scene.OnScreen(field.Position));
        played.Until(() => played.Find<FishingTripFieldPanelView>().fieldRewardPanelView.Node.ActiveInTree);
        UntilAtRest();
        Shoot("3-chest");
        played.Engine.Tap(played.Find<FishingTripFieldRewardPanelView>().claimButton);
        played.Until(() =>
            played.Game.FishingTripRewardManager.GetFishingTripRewardsModel(Trip.Id, out var rewards)
            && rewards.TryGetModel(reward, out var fetched)
            && fetched.IsClaimed
        );
        played.Engine.Run(60);
    }

    [Fact]
    public void When_a_trip_ends_its_map_closes_and_what_was_earned_comes()
    {
        Open();
        int before = Pearls;
        foreach (var task in (string[])["1", "M", "2", "3", "4", "N"])
            played.Game.FishingTripManager.DebugCompleteTarget(Trip.Id, task);
        played.Until(() => Model.Points.Value == Model.Content.MaxPoints);
        var trip = Trip;
        played.Game.Command("Maker.Wait", ("hours", 50));
        played.Until(() => played.Window is not FishingTripWindowState);
        Assert.Equal(Features.Events.EventState.Finished, trip.Status.State);
        played.Until(() => played.Window is not (FishingTripWindowState or MainScreenWindowState));
        played.Engine.Run(60);
        Shoot("5-after");
        played.ReachMainScreen();
        Assert.Equal(before + 6, Pearls);
        // Nothing calls there any longer.
        Assert.DoesNotContain(played.Game.MainScreenWindowManager.GetPlanks(), plank => plank.Name == trip.PlankName);
        // Who was on his way there hears why he does not arrive.
        played.Game.FishingTripManager.OpenFishingTrip(trip.Id);
        played.Until(() => SceneTree.Top.Below<ToastElement>()?.messageText.TranslationId == "events.over");
    }

    [Fact]
    public void A_catch_says_how_far_its_task_is()
    {
        played.ReachMainScreen();
        played.Until(() => Trip is not null);
        List<CatchNewsView> news = [];
        var player = new Newcomer(played)
        {
            Meets = window =>
            {
                if (window is not MinigameOutcomeState)
                    return;
                played.Engine.Run(120);
                Shoot("6-catch");
                SceneTree.Top.All(news);
            },
        };
        player.Fish();
        Assert.Contains(news, each => each is { title.Text: "Fishing trip", gain.Text: "1 of 4" });
    }

    [Fact]
    public void The_catch_that_ends_a_task_leads_to_the_boat()
    {
        played.ReachMainScreen();
        played.Until(() => Trip is not null);
        // Whose first trip it is reads how it works.
        Trip.HasBeenSeenInCurrentSession = true;
        Fishing.Angler angler = new(played);
        angler.Catch();
        for (int fish = 1; fish < 4; fish++)
        {
            angler.CastAgain();
            angler.Land();
            angler.WaitFor<MinigameOutcomeState>();
        }
        var window = played.Find<MinigameOutcomeWindow>();
        played.Until(() => !window.blende.Node.ActiveInTree);
        Shoot("7-done");
        List<CatchNewsView> news = [];
        SceneTree.Top.All(news);
        var way = news.Single(each => each.way.Node.ActiveInTree).way;
        played.Engine.Tap(way);
        played.UntilOpen<FishingTripWindowState>();
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<MinigameOutcomeState>();
        played.Engine.Run(60);
        played.Engine.Tap(way);
        played.UntilOpen<FishingTripWindowState>();
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
        played.Engine.Run(60);
        angler.Cast();
    }

    void Shoot(string name) => played.Shoot("trip/" + name);
}
