using Tarnhook.Engine;
using Tarnhook.Features.Arena;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Shop;
using Tarnhook.Features.Tutorials;
using Tarnhook.Fishing.Fight;
using Tarnhook.Framework.Common;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Rendering;
using Tarnhook.Rules.Clans;
using Tarnhook.Server.Developers;
using Tarnhook.Tests.Play.Fishing;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play.Arena;

/// <summary>The arena from its button to the points. Pictures of it lie in "out/film/arena" afterwards.</summary>
[Trait("Speed", "Slow")]
public sealed class ArenaTest : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 22));
    readonly Angler angler;

    public ArenaTest()
    {
        angler = new(played);
        played.ReachMainScreen();
    }

    public void Dispose() => played.Dispose();

    ArenaManager Arena => played.Game.ArenaManager;
    string Water => played.Find<FisheryScene>().Bundle;

    /// <summary>As everybody does who comes here: past the help, and into the water.</summary>
    void GoToWater()
    {
        played.Game.Command("Arenas.Call");
        played.Until(() => Arena.AvailabilityModel.IsAvailable);
        played.Choose("arena.title");
        played.Until(() => played.Window is FeatureTutorialWindowState { IsActive: true });
        played.Engine.Tap(KeyCode.Escape);
        played.Until(() => played.Window is ArenaDashboardState { IsActive: true });
        played.Engine.Run(60);
        Shoot("00-home");
        played.Engine.Tap(KeyCode.Space);
        played.Until(() => played.Window is ArenaFisheryState { IsActive: true });
        played.Engine.Run(60);
    }

    [Fact]
    public void A_steady_hand_wins_and_what_a_lost_fish_has_suffered_stays()
    {
        string home = Water;
        GoToWater();
        Assert.NotEqual(home, Water);
        Assert.Equal(Water, played.Game.FisheryManager.WaterInSight);
        Shoot("05-water");

        Cast();
        Shoot("10-wait");
        angler.Until(() => angler.Is(MinigameStatus.WAIT_FOR_ACTION));
        played.Engine.Run(12);
        Shoot("11-bite");
        int next = 2;
        angler.EachFrame = () =>
        {
            if (next < 9 && angler.Is(MinigameStatus.FIGHTING) && angler.Frame.TimeInStatus > 2.7f * (next - 1))
                Shoot($"1{next++}-fight");
        };
        angler.Land();
        angler.EachFrame = null;
        angler.Until(() => angler.Is(MinigameStatus.PULL_OUT));
        played.Engine.Run(40);
        Shoot("19-lift");
        angler.WaitFor<ArenaMinigameOutcomeSuccessWindowState>();
        played.Engine.Run(120);
        Shoot("20-won");
        var caught = Arena.InfoModel.Find(Arena.MinigameMainModel.FishId)!;
        Assert.InRange(
            int.Parse(played.Find<ArenaMinigameOutcomeSuccessView>().Model.TotalScoreText),
            caught.MinPoints,
            caught.MaxPoints
        );
        // It counts for what opens the strongest fish, before he is back on the water.
        Assert.All(
            Arena.LockedFishModel.LockedFishes.Value,
            fish => Assert.Equal(1, fish.FishLockModel.Requirements[0].Current)
        );
        played.Engine.Tap(played.Find<ArenaMinigameOutcomeSuccessView>().closeButton!);
        // The water of the arena stays, and so does its rod.
        played.Until(() => played.Window is ArenaFisheryState { IsActive: true });
        Assert.NotEqual(home, Water);

        Cast();
        angler.Until(() => angler.Is(MinigameStatus.WAIT_FOR_ACTION));
        angler.Hold(true);
        angler.Until(() => angler.Fight is not { MinigameResult: MinigameResult.NONE });
        angler.Hold(false);
        angler.WaitFor<ArenaMinigameOutcomeFailWindowState>();
        played.Engine.Run(40);
        Shoot("30-lost");
        // It closes by itself.
        played.Until(() => played.Window is ArenaFisheryState { IsActive: true });
        var hurt = Arena.InfoModel.Find(Arena.MinigameMainModel.FishId)!;
        Assert.InRange(hurt.Hp.Value, .3f, .99f);
        played.Engine.Run(60);
        Shoot("31-hurt");
        // In the list beside the water, too.
        Assert.Equal(
            hurt.Hp.Value,
            played
                .Find<ArenaFisheryMainView>()
                .fishListContainer.CreatedElements.Select(each => each.Element.Get<ArenaFishPreviewView>()!)
                .Single(fish => fish.Model == hurt)
                .hpBar.Value
        );

        played.Engine.Tap(KeyCode.Escape);
        played.Until(() => played.Window is ArenaDashboardState { IsActive: true });
        played.Until(() => Water == home);
        Assert.Equal(home, played.Game.FisheryManager.WaterInSight);
        played.Engine.Tap(KeyCode.Escape);
        played.ReachMainScreen();
        Assert.Equal(0, played.Game.ArenaManager.MinigameMainModel.PickedFish?.InstanceId ?? 0);
    }

    [Theory]
    [InlineData(true, "arena.lost.line")]
    [InlineData(false, "arena.lost.slack")]
    public void Whoever_keeps_his_hand_still_reads_what_the_line_has_done(bool pulls, string why)
    {
        GoToWater();
        Cast();
        angler.Until(() => angler.Is(MinigameStatus.WAIT_FOR_ACTION));
        angler.Hold(true);
        angler.Until(() => angler.Is(MinigameStatus.FIGHTING));
        angler.Hold(pulls);
        angler.WaitFor<ArenaMinigameOutcomeFailWindowState>();
        angler.Hold(false);
        played.Engine.Run(40);
        Shoot($"32-{why}");
        List<Label> read = [];
        played.Find<ArenaMinigameOutcomeFailView>().Node.All(read);
        Assert.Contains(Texts.Get(why), read.Select(label => label.Text));
    }

    /// <summary>The first kind of fish brings half a purse, and only whole ones are paid.</summary>
    [Fact]
    public void What_was_landed_before_the_game_was_cut_off_is_paid_once()
    {
        string home = Water;
        GoToWater();
        for (int landed = 0; landed < 2; landed++)
        {
            Cast();
            angler.Until(() => angler.Is(MinigameStatus.WAIT_FOR_ACTION));
            angler.Land();
            angler.WaitFor<ArenaMinigameOutcomeSuccessWindowState>();
            played.Engine.Run(60);
            if (landed > 0)
                break;
            played.Engine.Tap(KeyCode.Return);
            played.Until(() => played.Window is ArenaFisheryState { IsActive: true });
        }
        played.Restart();
        Assert.Equal(1, played.ReachMainScreen());
        played.Until(() => Water == home);
        played.Restart();
        Assert.Equal(0, played.ReachMainScreen());
    }

    [Theory]
    [InlineData("water")]
    [InlineData("fight")]
    [InlineData("draw")]
    [InlineData("shop")]
    public void An_arena_that_ends_leads_back_from_wherever_the_player_is(string place)
    {
        string home = Water;
        GoToWater();
        if (place == "fight")
        {
            Cast();
            angler.Until(() => angler.Is(MinigameStatus.WAIT_FOR_ACTION));
        }
        if (place is "draw" or "shop")
        {
            played.Engine.Tap(KeyCode.Escape);
            played.Until(() => played.Window is ArenaDashboardState { IsActive: true });
            played.Engine.Tap(played.Find<ArenaDashboardView>().rod.button);
            played.Until(() => played.Window is ArenaRodDrawBonusState { IsActive: true });
        }
        if (place == "shop")
        {
            played.Game.ShopManager.OpenShop(ShopEnterModel.FromSC());
            played.UntilOpen<ShopWindowState>();
        }
        played.Game.Command("Maker.Wait", ("hours", 2));
        if (place == "fight")
        {
            angler.Land();
            angler.WaitFor<ArenaUnavailablePopupState>();
            played.Engine.Run(60);
            Shoot("40-closed");
            played.Engine.Tap(KeyCode.Escape);
        }
        else
        {
            // The clock of the server has gone ahead, that of the client has not: it hears of it in its own time.
            Arena.InfoModel.Timeout.Invoke();
            if (place == "shop")
            {
                played.Engine.Run(120);
                played.Engine.Tap(KeyCode.Escape);
            }
            played.Until(() => played.Window is ArenaDashboardState { IsActive: true });
            played.Engine.Run(60);
            Shoot($"41-{place}-over");
            Assert.Equal(ArenaStatus.Finished, Arena.InfoModel.Status);
            played.Engine.Tap(KeyCode.Escape);
        }
        played.ReachMainScreen();
        played.Until(() => Water == home);
        Assert.Null(angler.Fight);
    }

    /// <summary>He reads that it is over, and has something to buy all the same.</summary>
    [Fact]
    public void Nobody_is_torn_out_of_the_shop_by_an_arena_that_is_over()
    {
        GoToWater();
        played.Game.Command("Maker.Wait", ("hours", 2));
        Arena.InfoModel.Timeout.Invoke();
        played.Until(() => Arena.InfoModel.Status == ArenaStatus.Finished);
        played.Engine.Run(30);
        played.Game.ShopManager.OpenShop(ShopEnterModel.FromSC());
        played.UntilOpen<ShopWindowState>();
        played.Engine.Run(240);
        Assert.IsType<ShopWindowState>(played.Window);
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<ArenaDashboardState>();
    }

    [Fact]
    public void Whoever_changes_his_mind_about_the_spot_finds_his_own_water_at_home()
    {
        string home = Water;
        GoToWater();
        var spots = Arena.FishingSpotModel.Content!.FishingSpots;
        foreach (int spot in (int[])[1, 0])
        {
            Arena.ChangeFishingSpot(spots[spot].Id);
            played.Engine.Run(2);
        }
        played.Engine.Run(60);
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<ArenaDashboardState>();
        played.Until(() => Water == home);
    }

    [Fact]
    public void Escape_puts_away_what_lies_over_the_water_before_it_leaves_that()
    {
        GoToWater();
        Arena.SetArenaSonar();
        var cast = played.Find<ArenaFisheryFishingView>();
        played.Press(() => cast.selectFisheryButton, () => cast.fisheries.Active);
        played.Engine.Tap(KeyCode.Escape);
        played.Until(() => !cast.fisheries.Active);
        played.Press(() => cast.sonarToggleButton, () => Arena.SonarModel.IsSonarToggled.Value);
        played.Press(() => cast.sonarFindFishButton, () => Arena.SonarModel.IsDuringSonar);
        played.Engine.Run(30);
        played.Engine.Tap(KeyCode.Escape);
        played.Until(() => !Arena.SonarModel.IsDuringSonar);
        Assert.IsType<ArenaFisheryState>(played.Window);
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<ArenaDashboardState>();
    }

    [Theory]
    [InlineData("fight")]
    [InlineData("cancel")]
    [InlineData("leave")]
    public void After_the_sonar_the_cast_stands_in_its_place_again(string end)
    {
        GoToWater();
        played.Game.Command("Wallet.Add", ("resource", "SOFT_CURRENCY"), ("amount", 100_000));
        var cast = played.Find<ArenaFisheryFishingView>();
        played.Press(() => cast.sonarToggleButton, () => Arena.SonarModel.IsSonarToggled.Value);
        if (end == "leave")
        {
            played.Engine.Tap(KeyCode.Escape);
            played.UntilOpen<ArenaDashboardState>();
            played.Engine.Run(60);
            played.Engine.Tap(KeyCode.Space);
        }
        else
        {
            played.Press(() => cast.sonarFindFishButton, () => Arena.SonarModel.IsDuringSonar);
            played.Engine.Run(60);
            if (end == "cancel")
                played.Engine.Tap(KeyCode.Escape);
            else
            {
                played.Engine.Tap(played.Find<ArenaSonarFishView>().selectButton);
                angler.Until(() => angler.Is(MinigameStatus.WAIT_FOR_ACTION));
                angler.Hold(true);
                angler.WaitFor<ArenaMinigameOutcomeFailWindowState>();
                angler.Hold(false);
            }
        }
        played.UntilOpen<ArenaFisheryState>();
        played.Engine.Run(60);
        cast = played.Find<ArenaFisheryFishingView>();
        Assert.True(cast.catchButton.Node.ActiveInTree);
        Assert.False(cast.sonarFindFishButton.Node.ActiveInTree);
    }

    [Fact]
    public void Whoever_has_brought_enough_for_his_prize_hears_of_it()
    {
        GoToWater();
        played.Game.Command("Wallet.Add", ("resource", "SOFT_CURRENCY"), ("amount", 100_000));
        Arena.ToggleArenaInstantCatch();
        var own = played.Find<ArenaFisheryMainView>().results.ownPoints;
        for (int points = 0; points < ArenaPrize.Points; points = Arena.InfoModel.OwnPoints.Value)
        {
            Assert.Equal(Phrasel.GetPhrasel("arena.ranking.prize", points), own.Text);
            Assert.Null(SceneTree.Top.Below<ToastElement>());
            Cast();
            angler.Until(() => angler.Is(MinigameStatus.WAIT_FOR_ACTION));
            angler.Land();
            angler.WaitFor<ArenaMinigameOutcomeSuccessWindowState>();
            played.Engine.Run(60);
            played.Engine.Tap(KeyCode.Return);
            played.UntilOpen<ArenaFisheryState>();
            played.Until(() => Arena.InfoModel.OwnPoints.Value > points);
        }
        // No note covers the line that says so.
        played.Until(() => own.Node.Scale.X > 1.2f);
        Shoot("60-safe");
        Assert.Null(SceneTree.Top.Below<ToastElement>());
        Assert.Equal(Phrasel.GetPhrasel("arena.prize.safe", Arena.InfoModel.OwnPoints.Value), own.Text);
    }

    /// <summary>The second press would pay for cards before anybody has seen the first ones.</summary>
    [Fact]
    public void While_new_cards_roll_no_others_can_be_drawn()
    {
        GoToWater();
        played.Engine.Tap(KeyCode.Escape);
        played.Until(() => played.Window is ArenaDashboardState { IsActive: true });
        played.Engine.Tap(played.Find<ArenaDashboardView>().rod.button);
        played.Until(() => played.Window is ArenaRodDrawBonusState { IsActive: true });
        played.Engine.Run(60);
        var deck = played.Find<ArenaRodDrawBonusView>();
        played.Press(() => deck.redrawButton, () => !deck.multiRedrawButton.Interactable);
        Assert.False(deck.redrawButton.Interactable);
        played.Until(() => deck.multiRedrawButton.Interactable);
        played.Press(() => deck.multiRedrawButton, () => Arena.RodModel.DrawBonusOptions.Bonuses.Count == 8);
        played.Until(() => deck.redrawButton.Interactable);
        Shoot("50-eight");
    }

    /// <summary>It is paid by then: nobody is told that it has cost nothing.</summary>
    [Fact]
    public void A_level_of_the_rod_is_there_also_when_the_server_draws_no_bonus_for_it()
    {
        played.Game.Command("Wallet.Add", ("resource", "SOFT_CURRENCY"), ("amount", 100_000));
        GoToWater();
        played.Engine.Tap(KeyCode.Escape);
        played.Until(() => played.Window is ArenaDashboardState { IsActive: true });
        played.Engine.Tap(played.Find<ArenaDashboardView>().rod.button);
        played.Until(() => played.Window is ArenaRodDrawBonusState { IsActive: true });
        played.Engine.Run(60);
        var deck = played.Find<ArenaRodDrawBonusView>();
        played.Press(() => played.Find<ArenaRodBonusCardView>().selectButton, () => deck.confirmButton.Interactable);
        played.Press(() => deck.confirmButton, () => played.Window is ArenaRodWindowState { IsActive: true });
        played.Engine.Run(60);

        played.Refuse<ArenaDrawBonusRequest>();
        var rod = played.Find<ArenaRodMainView>();
        played.Press(() => rod.upgradeButton, () => rod.step.CurrentState == "choose");
        Assert.Equal(2, Arena.RodModel.RodLevel);
        played.Engine.Run(30);
        Assert.Null(SceneTree.Top.Below<ToastElement>());
    }

    void Cast()
    {
        // Nobody presses in the moment in which a window comes.
        played.Engine.Run(60);
        played.Engine.Tap(KeyCode.Space);
        angler.Until(() => played.Window is ArenaMinigameState { IsActive: true });
        angler.Until(() => angler.Is(MinigameStatus.WAIT_FOR_CATCH));
    }

    void Shoot(string name) => played.Shoot($"arena/{name}");
}
