using System.Numerics;
using Tarnhook.Engine;
using Tarnhook.Features.Boats;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Monsters;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Village;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Protocol;
using Tarnhook.Rendering;
using Tarnhook.Tests.Play.Fishing;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play.Monsters;

/// <summary>A hunt with mouse and keyboard, from the signpost to the trophy. Pictures of it lie in "out/film/monsters" afterwards.</summary>
[Trait("Speed", "Slow")]
public sealed class MonsterTest : IDisposable
{
    /// <summary>Frames in which nobody can have reacted yet.</summary>
    const int Reaction = 12;

    readonly PlayedGame played = new(new(Level: 30, Day: DayOfWeek.Wednesday));
    readonly Angler angler;

    public MonsterTest()
    {
        angler = new(played);
        played.ReachMainScreen();
    }

    public void Dispose() => played.Dispose();

    MonsterSpotModel Spot => played.Game.MonstersManager.GetSpotModelForFishery("ocean")!;

    [Fact]
    public void Who_follows_wins_with_mouse_and_keys_and_who_does_not_has_another_try()
    {
        played.Choose("monsters.title");
        played.UntilOpen<MonsterFistEnterWindowState>();
        played.Engine.Tap(played.Find<MonsterFirstEnterWindow>().claimRewardButton);
        BackToHub();
        played.Game.Command("Wallet.Add", ("resource", "TICKET"), ("amount", 20));
        Shoot("10-hub");

        Hunt();
        played.UntilOpen<MonsterFirstMinigameTutorialState>();
        played.Engine.Run(30);
        played.Engine.Tap(KeyCode.Return);
        Follow(WithMouse(), "20-mouse");
        angler.WaitFor<MonstersMinigameSuccessWindowState>();
        played.Engine.Run(90);
        Shoot("30-won");
        // He stands on his own boat.
        Assert.Equal("ocean", played.Find<OwnBow>().Model.FisheryId);
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<MonsterCaughtWindowState>();
        played.Engine.Run(60);
        Shoot("40-first");
        BackToHub();
        played.Until(() => Spot.AllMonstersModel.Caught == 1);
        foreach (var page in (string[])["contracts", "ranking", "allMonsters"])
        {
            played.Find<TabPages>().Selected.Value = page;
            played.Until(() => page != "ranking" || Spot.RankingModel.IsModelLoaded);
            played.Engine.Run(60);
            Shoot($"41-{page}");
        }
        // Looked at, they call no longer.
        played.Until(() => !Spot.AllContractsModel.Contracts.Any(set => set.IsNew));
        played.Engine.Tap(played.Find<MonsterTileView>().monsterButton);
        played.Engine.Run(60);
        Shoot("42-details");
        played.Engine.Tap(played.Find<MonsterDetailsView>().backButton);

        Hunt();
        Follow(WithKeys(), "50-keys");
        angler.WaitFor<MonstersMinigameSuccessWindowState>();
        played.Engine.Run(60);
        played.Engine.Tap(KeyCode.Space);
        BackToHub();

        Hunt();
        Follow(_ => { }, "60-still");
        angler.WaitFor<MonstersMinigameFailWindowState>();
        played.Engine.Run(60);
        Shoot("70-lost");
        var lost = played.Game.MonstersManager.CurrentHunt!.MonsterId;
        played.Engine.Tap(played.Find<MonstersMinigameFailView>().retryButton);
        Follow(WithMouse(), "80-again");
        Assert.Equal(lost, played.Game.MonstersManager.CurrentHunt.MonsterId);
        angler.WaitFor<MonstersMinigameSuccessWindowState>();
    }

    [Fact]
    public void Escape_leads_from_a_monster_of_a_set_back_to_the_set_and_then_to_the_hub()
    {
        played.Choose("monsters.title");
        played.UntilOpen<MonsterFistEnterWindowState>();
        played.Engine.Tap(played.Find<MonsterFirstEnterWindow>().claimRewardButton);
        BackToHub();
        var hub = played.Find<MonstersHubView>();
        played.Press(
            () => hub.Node.Below<MonsterContractElementView>()!.contractButton,
            () => hub.contractDetails.Node.ActiveInTree
        );
        played.Press(
            () => hub.contractDetails.Node.Below<MonsterTileView>()!.monsterButton,
            () => hub.monsterDetails.Node.ActiveInTree
        );
        foreach (var below in new[] { hub.contractDetails.Node, hub.pages.Room })
        {
            played.Engine.Tap(KeyCode.Escape);
            played.Engine.Run(60);
            Assert.IsType<MonstersHubState>(played.Window);
            Assert.True(below.ActiveInTree);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_welcome_that_was_refused_can_be_taken_again_or_left(bool leaves)
    {
        played.Choose("monsters.title");
        played.UntilOpen<MonsterFistEnterWindowState>();
        played.RefuseOnce<MonsterSpotSeenRequest>();
        var welcome = played.Find<MonsterFirstEnterWindow>().claimRewardButton;
        played.Engine.Tap(welcome);
        played.Until(() => played.Refusals.Any());
        played.Engine.Run(10);
        if (leaves)
            played.Engine.Tap(KeyCode.Escape);
        else
            played.Engine.Tap(welcome);
        BackToHub();
        // Who has left it is not asked at once again.
        played.Engine.Run(120);
        Assert.IsType<MonstersHubState>(played.Window);
    }

    /// <summary>Behind a player in the ranking is his best fish, and from there it goes to the water where that lives.</summary>
    [Fact]
    public void Who_is_led_away_from_the_end_of_a_hunt_gets_his_prize()
    {
        ClaimableReward prize = new()
        {
            id = 4711,
            mainPart = new() { id = 1 },
        };
        prize.mainPart.resources.Add(
            new()
            {
                type = new() { id = "TICKET" },
                amount = 1,
            }
        );
        played.Game.GameStateMachine.ChangeState<MonstersSpotEndedState, MonstersManySpotsEndedModel>(
            new([new("ocean", new(), ClaimableRewardModel.Create(prize))])
        );
        played.UntilOpen<MonstersSpotEndedState>();
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<SingleRewardWindowState>();
    }

    [Fact]
    public void Who_is_led_away_from_the_gift_of_the_welcome_keeps_the_window_that_he_was_led_to()
    {
        played.Choose("monsters.title");
        played.UntilOpen<MonsterFistEnterWindowState>();
        played.Engine.Tap(played.Find<MonsterFirstEnterWindow>().claimRewardButton);
        played.Until(() => played.Window is not MonsterFistEnterWindowState and { IsActive: true });
        played.Game.GameStateMachine.BackToMainscreen();
        played.Game.GameStateMachine.ChangeState<LibraryState, LibraryModel>(played.Game.LibraryManager.Model!);
        played.UntilOpen<LibraryState>();
        played.Engine.Run(120);
        Assert.IsType<LibraryState>(played.Window);
    }

    /// <param name="side">-1 where one reads from right to left: the water lies the other way round.</param>
    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void One_monster_can_be_looked_for_by_itself(int side)
    {
        played.Game.Command("Wallet.Add", ("resource", "TICKET"), ("amount", 20));
        played.Game.MonstersManager.NotifyEntranceWindowShown();
        played.Game.ShortcutManager.Open(ShortcutContentModel.ToStandaloneMinigame("seek-ocean"));
        played.UntilOpen<StandaloneMonsterMinigameBetWindowState>();
        var bet = played.Find<StandaloneMonsterMinigameBetView>();
        for (int more = 0; more < 2; more++)
            played.Engine.Tap(bet.priceManipulatorView.addButton);
        played.Engine.Run(30);
        Shoot("a0-seek");
        played.Engine.Tap(bet.playButton);
        Follow(WithMouse(), "a1-follow", side);
        angler.WaitFor<StandaloneMonsterMinigameSuccessWindowState>();
        played.Engine.Run(60);
        Shoot("a2-found");
        Assert.Equal("longneck", played.Game.MonstersManager.CurrentHunt!.MonsterId);
        // The first of its kind is shown with its trophy, whichever key leads on.
        played.Engine.Tap(side > 0 ? KeyCode.Return : KeyCode.Escape);
        played.UntilOpen<MonsterCaughtWindowState>();
        Assert.Equal("on", played.Find<MonsterCaughtWindow>().trophyStateSwitch.CurrentState);
        played.Engine.Run(60);
        Shoot("a3-first");
        played.Engine.Tap(KeyCode.Return);
        played.UntilOpen<MainScreenWindowState>();
        Assert.True(played.Game.StandaloneMonsterMinigameManager.TryGetBetMultiplier("seek-ocean", out int last));
        Assert.Equal(3, last);
    }

    [Fact]
    public void A_server_that_tells_no_trophies_keeps_nobody_from_the_hunt()
    {
        played.Refuse<GetBoatMonsterTrophiesRequest>();
        played.Game.Command("Wallet.Add", ("resource", "TICKET"), ("amount", 20));
        played.Game.MonstersManager.NotifyEntranceWindowShown();
        played.Game.ShortcutManager.Open(ShortcutContentModel.ToStandaloneMinigame("seek-ocean"));
        played.UntilOpen<StandaloneMonsterMinigameBetWindowState>();
        played.Engine.Tap(played.Find<StandaloneMonsterMinigameBetView>().playButton);
        angler.Until(() => angler.Is(MinigameStatus.WAIT_FOR_ACTION));
    }

    [Fact]
    public void A_maker_who_has_tried_a_monster_is_back_in_his_own_water()
    {
        played.Game.MonstersManager.TestFight("longneck", damagePerSecond: 5000, strikeDamage: 5000);
        played.Until(() => played.Game.FisheryManager.TemporaryFisheryEnabled);
        played.Until(() => !played.Game.FisheryManager.TemporaryFisheryEnabled);
        played.UntilOpen<MainScreenWindowState>();
    }

    [Fact]
    public void The_monster_that_completes_a_set_lets_it_be_taken_at_once()
    {
        foreach (var monster in (string[])["rustclaw", "ink-countess"])
            played.Game.Command("MonsterBook.Catch", ("monster", monster));
        var hunt = new MonstersMinigameModel("ocean", "", "", 1);
        hunt.Update(new MonsterStartFishingReply { monsterId = "ink-countess" });
        played.Game.GameStateMachine.ChangeState<MonsterCaughtWindowState, MonstersMinigameModel>(hunt);
        played.UntilOpen<MonsterCaughtWindowState>();
        played.Until(() => SceneTree.Top.Below<CaughtSetView>() is { claim.Node.ActiveInTree: true });
        var set = played.Find<CaughtSetView>();
        played.Engine.Run(60);
        played.Engine.Tap(set.claim);
        played.Until(() => Spot.AllContractsModel.Contracts.Any(each => each is { Id: "set.ocean", IsClaimed: true }));
        int frame = 0;
        played.Until(() =>
        {
            if (++frame % 60 == 0 && played.Window is not MonsterCaughtWindowState)
                played.Engine.Tap(KeyCode.Return);
            return !set.claim.Node.ActiveInTree && played.Window is MonsterCaughtWindowState { IsActive: true };
        });
    }

    /// <summary>Presses on through whatever was won.</summary>
    void BackToHub()
    {
        int frame = 0;
        played.Until(() =>
        {
            if (played.Window is MonstersHubState { IsActive: true })
                return true;
            if (++frame % 60 == 0)
                played.Engine.Tap(KeyCode.Return);
            return false;
        });
    }

    void Hunt()
    {
        played.Engine.Run(30);
        played.Engine.Tap(played.Find<MonsterHunterTabView>().playButton);
    }

    void Follow(Action<FightFrame> hand, string name, int side = 1)
    {
        angler.Until(() => angler.Is(MinigameStatus.FIGHTING));
        played.Find<FisheryScene>().Node.Scale = new(side, 1, 1);
        int frame = 0;
        angler.Until(() =>
        {
            if (angler.Is(MinigameStatus.FIGHTING))
                hand(angler.Frame);
            if (++frame % 300 == 0)
                Shoot($"{name}-{frame / 300}");
            return angler.Fight is not { MinigameResult: MinigameResult.NONE };
        });
        foreach (var key in (KeyCode[])[KeyCode.Left, KeyCode.Right])
            played.Engine.Release(key);
        var seconds = frame / 60f;
        if (name != "60-still")
            Assert.InRange(seconds, 10, 60);
    }

    Action<FightFrame> WithMouse()
    {
        var seen = new Queue<Vector2>();
        return frame =>
        {
            if (angler.Fishing.Scene.OnScreen(frame.FishPosition) is { } place)
                seen.Enqueue(place);
            if (seen.Count > Reaction)
                played.Engine.MoveTo(seen.Dequeue());
        };
    }

    Action<FightFrame> WithKeys()
    {
        var seen = new Queue<float>();
        return frame =>
        {
            if (frame.Own is not MonsterMoment moment)
                return;
            seen.Enqueue(moment.Fish);
            if (seen.Count <= Reaction)
                return;
            var aside = seen.Dequeue() - moment.Aim;
            Hold(KeyCode.Left, aside < -.06f);
            Hold(KeyCode.Right, aside > .06f);
        };
    }

    void Hold(KeyCode key, bool holds)
    {
        if (holds && !Keyboard.Held(key))
            played.Engine.Press(key);
        else if (!holds && Keyboard.Held(key))
            played.Engine.Release(key);
    }

    void Shoot(string name) => played.Shoot($"monsters/{name}");
}
