using Tarnhook.Content;
using Tarnhook.Debug;
using Tarnhook.Engine;
using Tarnhook.Features.Contests;
using Tarnhook.Features.Duels;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Tutorials;
using Tarnhook.Features.Vanity;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Framework.Root;
using Tarnhook.Gear.Packs;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Developers;
using Tarnhook.Tests.Play.Fishing;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>Matches against others, played with the keyboard from the button on the main screen to the reward.</summary>
[Trait("Speed", "Slow")]
public sealed class MatchTests : IDisposable
{
    PlayedGame played = null!;
    Angler angler = null!;

    public void Dispose() => played.Dispose();

    void Begin(DayOfWeek day)
    {
        played = new(new Trial(Level: 20, day)) { MostMinutes = Film("") is null ? 5 : 30 };
        angler = new(played);
        played.ReachMainScreen();
    }

    /// <summary>Up to its first round.</summary>
    BattleRoyaleModel BeginRoyale()
    {
        Begin(DayOfWeek.Monday);
        var royales = played.Game.BattleRoyaleManager;
        played.Until(() => royales.Availability.IsAvailable);
        played.Game.ShortcutManager.Open(ShortcutContentModel.ToBattleRoyaleWindow());
        played.UntilOpen<BattleRoyaleMainscreenWindowState>();
        return royales.CurrentBattleRoyale!;
    }

    /// <summary>Casts, fights and goes on wherever he is asked to, until a window of this state is open.</summary>
    void PlayUntil<T>(string? film = null)
        where T : class, IState
    {
        const int Rest = 25,
            EachPicture = 45;
        int frame = 0;
        angler.Until(() =>
        {
            frame++;
            if (film != null && frame % EachPicture == 0)
                played.Shoot($"{film}/{frame / EachPicture:000}");
            if (played.Window is T { IsActive: true })
                return true;
            if (angler.Fight is { MinigameResult: MinigameResult.NONE } && played.Window is DefaultMinigameWindowState)
                // As the button says: who only follows the bar loses one fish in four, and with it the time of the match.
                angler.Hold(
                    !angler.Is(MinigameStatus.FIGHTING)
                        || angler.Frame.Order is HandOrder.ReelIn or HandOrder.Hold or HandOrder.OnePull
                );
            else if (frame % Rest == 0 && !ChangeLure())
                angler.Hold(true);
            else
                angler.Hold(false);
            return false;
        });
        angler.Hold(false);
    }

    /// <summary>Between two casts of a match of two: for the fish that he has least of.</summary>
    bool ChangeLure()
    {
        if (
            played.Window is not (DuelMainscreenState or SkirmishMainscreenWindowState)
            || !played.Window.IsActive
            || SceneTree.Top.Below<MatchScreenWindow>() is not { Model: { IsTimeOver: false } match } window
        )
            return false;
        var wanted = match.MatchLures.Index().MinBy(each => match.Near.PointsFor(each.Index)).Item;
        var card = window.lureCards.FirstOrDefault(card => card.Node.ActiveInTree && card.Model?.LureModel == wanted);
        if (card is null || wanted == played.Game.PlayerManager.Player.Equipment.LureModel)
            return false;
        played.Engine.Tap(card);
        return true;
    }

    LureModel Lure => played.Game.PlayerManager.Player.Equipment.LureModel!;

    /// <summary>A match lends water and lure.</summary>
    void HasHisOwnAgain(LureModel own)
    {
        new Newcomer(played).TakeAll();
        played.Until(() => Lure == own && played.Game.FisheryManager.CurrentFisheryModel?.Id == own.Fishery?.Id);
    }

    static string? Film(string name) => Environment.GetEnvironmentVariable("TARNHOOK_FILM") != null ? name : null;

    [Fact]
    public void A_duel_is_fought_to_its_end()
    {
        Begin(DayOfWeek.Monday);
        var own = Lure;
        played.Game.DuelsManager.StartMatching();
        PlayUntil<DuelChooseFishState>(Film("duel-0"));
        PlayUntil<DuelSummaryWindowState>(Film("duel-1"));
        PlayUntil<MainScreenWindowState>(Film("duel-2"));
        HasHisOwnAgain(own);
    }

    [Fact]
    public void A_royale_ends_with_a_place_and_its_reward()
    {
        Begin(DayOfWeek.Monday);
        var own = Lure;
        var royales = played.Game.BattleRoyaleManager;
        played.Until(() => royales.Availability.IsAvailable);
        played.Game.ShortcutManager.Open(ShortcutContentModel.ToBattleRoyaleWindow());
        played.UntilOpen<BattleRoyaleMatchingWindowState>();
        PlayUntil<RewardsWindowState>(Film("royale"));
        Assert.InRange(royales.CurrentBattleRoyale!.MyFinalPlace, 1, 8);
        played.Shoot("royale-end");
        PlayUntil<MainScreenWindowState>();
        Assert.Null(royales.CurrentBattleRoyale);
        HasHisOwnAgain(own);
    }

    [Fact]
    public void Who_wins_a_royale_is_celebrated_before_he_hears_what_it_brings()
    {
        Begin(DayOfWeek.Monday);
        var game = played.Game;
        played.Until(() => game.BattleRoyaleManager.Availability.IsAvailable);
        game.ShortcutManager.Open(ShortcutContentModel.ToBattleRoyaleWindow());
        played.UntilOpen<BattleRoyaleMainscreenWindowState>();
        while (game.BattleRoyaleManager.CurrentBattleRoyale!.CurrentState == BattleRoyaleModel.State.Game)
        {
            game.Command("RoyaleBook.Score", ("points", 99_999));
            game.Command("RoyaleBook.FinishRound");
            played.Engine.Run(60);
        }
        played.UntilOpen<TriumphState>();
        played.Until(() => played.Find<TriumphWindow>().IsTold);
        played.Engine.Run(20);
        played.Shoot("royale-triumph");
        played.Engine.Tap(KeyCode.Space);
        played.UntilOpen<RewardsWindowState>();
        Assert.Equal(1, game.BattleRoyaleManager.CurrentBattleRoyale.MyFinalPlace);

        // A press on one of its things leads to where there is more of it. That closed with the match.
        game.GameStateMachine.BackToMainscreen();
        var elsewhere = game.PopupsManager.OpenOkPopup("shop.title", "shop.title");
        int frame = 0;
        played.Until(() =>
        {
            // It holds packs, too.
            if (++frame % 30 == 0 && played.Window is BoosterCardsState)
                played.Engine.Tap(KeyCode.Space);
            return game.BattleRoyaleManager.CurrentBattleRoyale is null;
        });
        played.Engine.Run(120);
        Assert.Same(elsewhere, played.Window);
        game.GameStateMachine.RemoveLastState();
        played.UntilOpen<MainScreenWindowState>();
    }

    /// <summary>Other designs ask for more than ours.</summary>
    [Fact]
    public void A_long_run_shows_each_of_its_steps_and_hearts()
    {
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        (design.Root.survivalSkirmishTable[0].winsRequired, design.Root.survivalSkirmishTable[0].lives) = (25, 12);
        played = new(new Trial(Level: 20, DayOfWeek.Tuesday), design: design);
        ContentManager.PrepareAhead(Task.FromResult(design));
        played.Restart();
        played.ReachMainScreen();
        played.Until(() => played.Game.SurvivalManager.Availability.IsAvailable);
        played.Game.ShortcutManager.Open(ShortcutContentModel.ToSurvivalHub());
        played.UntilOpen<SurvivalWindowState>();
        played.Engine.Run(60);
        played.Shoot("survival-long");
        var window = played.Find<SurvivalWindow>();
        // Of the steps one sees as many as there is room for.
        Assert.Equal(20, window.steps.Count(step => step.Node.ActiveInTree));
        Assert.Equal(12, window.hearts.Count(heart => heart.Node.ActiveInTree));
        angler = new(played);
        PlayUntil<SkirmishMainscreenWindowState>();
        played.Game.SkirmishManager.EndSkirmishInstantly();
        PlayUntil<SkirmishSummaryWindowState>();
        played.Engine.Run(200);
        played.Shoot("survival-long-stand");
    }

    /// <inheritdoc cref="A_long_run_shows_each_of_its_steps_and_hearts"/>
    [Fact]
    public void In_a_large_royale_the_player_finds_himself_among_all_others()
    {
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        design.Root.battleRoyaleTable[0].rounds[0].alivePlayers = 18;
        ContentManager.PrepareAhead(Task.FromResult(design));
        played = new(new Trial(Level: 20, DayOfWeek.Monday), design: design);
        played.ReachMainScreen();
        played.Until(() => played.Game.BattleRoyaleManager.Availability.IsAvailable);
        played.Game.ShortcutManager.Open(ShortcutContentModel.ToBattleRoyaleWindow());
        played.UntilOpen<BattleRoyaleMatchingWindowState>();
        played.Engine.Run(90);
        played.Shoot("royale-large-room");
        Assert.Equal(
            18,
            played.Find<BattleRoyaleMatchingWindowMainView>().players.Count(boat => boat.Node.ActiveInTree)
        );
        played.UntilOpen<BattleRoyaleShowPlayersWindowState>();
        played.Engine.Run(150);
        played.Shoot("royale-large-players");
        played.UntilOpen<BattleRoyaleMainscreenWindowState>();
        played.Engine.Run(60);
        played.Shoot("royale-large");
        var list = played.Find<BattleRoyalePlayerListElement>();
        Assert.Equal(18, list.players.Count(row => row.Node.ActiveInTree));
        Assert.True(list.ElementOf(played.Game.BattleRoyaleManager.CurrentBattleRoyale!.Me!)!.Node.ActiveInTree);
    }

    [Fact]
    public void Who_survives_a_whole_run_is_celebrated_once()
    {
        WinWholeRun();
        PlayUntil<TriumphState>();
        played.Until(() => played.Find<TriumphWindow>().IsTold);
        played.Engine.Run(20);
        played.Shoot("survival-triumph");
        PlayUntil<RewardsWindowState>();
        ComeHome();
        played.Game.ShortcutManager.Open(ShortcutContentModel.ToSurvivalHub());
        played.UntilOpen<SurvivalWindowState>();
        played.Engine.Run(150);
        Assert.IsType<SurvivalWindowState>(played.Window);
    }

    /// <summary>A survival run, to the end of its last match.</summary>
    void WinWholeRun()
    {
        Begin(DayOfWeek.Tuesday);
        var game = played.Game;
        played.Until(() => game.SurvivalManager.Availability.IsAvailable);
        for (int win = 1; win < 5; win++)
            game.Command("SurvivalBook.Win");
        game.ShortcutManager.Open(ShortcutContentModel.ToSurvivalHub());
        PlayUntil<SkirmishMainscreenWindowState>();
        game.Command("SkirmishBook.Score", ("points", 9_999_999));
        game.SkirmishManager.EndSkirmishInstantly();
    }

    /// <summary>His boat has not even reached the last float.</summary>
    [Fact]
    public void Who_wants_to_leave_the_run_that_he_has_just_won_is_celebrated_first()
    {
        WinWholeRun();
        PlayUntil<SurvivalWindowState>();
        played.Engine.Tap(played.Find<SurvivalWindow>().closeButton!);
        played.UntilOpen<TriumphState>();
    }

    [Fact]
    public void Who_leaves_a_royale_finds_his_place_after_a_restart()
    {
        Begin(DayOfWeek.Monday);
        played.Until(() => played.Game.BattleRoyaleManager.Availability.IsAvailable);
        played.Game.ShortcutManager.Open(ShortcutContentModel.ToBattleRoyaleWindow());
        PlayUntil<BattleRoyaleMainscreenWindowState>();
        played.Restart();
        angler = new(played);
        played.UntilOpen<RewardsWindowState>();
        played.Shoot("royale-left");
        ComeHome();
        Kill();
        Assert.Equal(0, played.ReachMainScreen());
    }

    [Fact]
    public void A_royale_begins_for_who_reads_its_help_meanwhile()
    {
        Begin(DayOfWeek.Monday);
        played.Until(() => played.Game.BattleRoyaleManager.Availability.IsAvailable);
        played.Game.ShortcutManager.Open(ShortcutContentModel.ToBattleRoyaleWindow());
        played.UntilOpen<BattleRoyaleMatchingWindowState>();
        played.Engine.Tap(played.Find<BattleRoyaleMatchingWindowMainView>().helpButton);
        played.UntilOpen<FeatureTutorialWindowState>();
        played.Until(() => played.Window is BattleRoyaleShowPlayersWindowState);
        Assert.False(played.Game.GameStateMachine.HasState<BattleRoyaleMatchingWindowState>());
        played.Engine.Run(170);
        played.Shoot("royale-rivals");
    }

    /// <summary>The server tells it in whole seconds with each fish that somebody lands.</summary>
    [Fact]
    public void The_clock_of_a_royale_never_goes_back()
    {
        var round = BeginRoyale().CurrentRound!;
        var game = played.Game;
        for (int points = 1; points < 5; points++)
        {
            var end = round.EndTime.Timestamp;
            played.Engine.Run(20);
            game.Command("RoyaleBook.Score", ("points", points), ("seat", 1));
            played.Engine.Run(3);
            Assert.True(round.EndTime.Timestamp <= end, $"{round.EndTime.Timestamp - end} seconds longer");
        }
    }

    /// <summary>Equal points share a place.</summary>
    [Fact]
    public void Whoever_catches_what_he_lacks_in_a_royale_is_safe_and_not_before()
    {
        var match = BeginRoyale();
        var game = played.Game;
        for (int seat = 1; seat <= match.CurrentRound!.LastPromotedPlace; seat++)
            game.Command("RoyaleBook.Score", ("points", 100 * seat), ("seat", seat));
        played.Until(() => match.NonDropZonePlayers.Count == match.CurrentRound.LastPromotedPlace);
        game.Command("RoyaleBook.Score", ("points", -match.Lead - 1));
        played.Until(() => match.Me!.Points > 0);
        Assert.True(match.Me!.IsInDropZone);
        game.Command("RoyaleBook.Score", ("points", -match.Lead));
        played.Until(() => !match.Me.IsInDropZone);
    }

    [Fact]
    public void Whoever_is_pushed_out_of_a_royale_reads_by_whom()
    {
        var match = BeginRoyale();
        var game = played.Game;
        int last = match.CurrentRound!.LastPromotedPlace;
        for (int seat = 1; seat < last; seat++)
            game.Command("RoyaleBook.Score", ("points", 10_000 * seat), ("seat", seat));
        game.Command("RoyaleBook.Score", ("points", 9000));
        played.Until(() => match.NonDropZonePlayers.Count == last);
        Assert.Null(match.PassedBy);
        game.Command("RoyaleBook.Score", ("points", 9500), ("seat", last));
        played.Until(() => match.Me!.IsInDropZone);
        var other = match.Players.Single(player => player.Points == 9500).Card.Profile!.Name;
        game.Command("RoyaleBook.FinishRound");
        played.UntilOpen<RewardsWindowState>();
        Assert.Contains(other, played.Find<RewardsInfoView>().subtitleText.Text);
        played.Shoot("royale-passed");
    }

    [Fact]
    public void Who_has_read_too_long_what_a_royale_is_reads_that_there_is_none()
    {
        Begin(DayOfWeek.Monday);
        var royales = played.Game.BattleRoyaleManager;
        played.Until(() => royales.Availability.IsAvailable);
        played.Choose("royale.title");
        played.UntilOpen<FeatureTutorialWindowState>();
        royales.Availability.OnBattleRoyaleAvailabilityEnded();
        played.Engine.Run(45);
        played.Engine.Tap(KeyCode.Space);
        played.Until(() => SceneTree.Top.Below<ToastElement>() is not null);
        played.UntilOpen<MainScreenWindowState>();
    }

    /// <summary>Other servers go on without him, and say nothing about it.</summary>
    sealed class Farewell : StubRequestProcessor
    {
        public Farewell() => Answer<BattleRoyaleLeaveRoomRequest>(_ => [new BattleRoyaleLeaveRoomReply()]);
    }

    [Fact]
    public void Who_gives_up_a_royale_may_go_though_nobody_tells_his_place()
    {
        Begin(DayOfWeek.Monday);
        var game = played.Game;
        game.ConnectionManager.Add(new Farewell());
        played.Until(() => game.BattleRoyaleManager.Availability.IsAvailable);
        game.ShortcutManager.Open(ShortcutContentModel.ToBattleRoyaleWindow());
        played.UntilOpen<BattleRoyaleMainscreenWindowState>();
        game.BattleRoyaleManager.GiveUp();
        played.UntilOpen<MainScreenWindowState>();
        Assert.Null(game.BattleRoyaleManager.CurrentBattleRoyale);
    }

    /// <summary>Other designs reward only the best.</summary>
    sealed class Stinginess : StubRequestProcessor
    {
        public Stinginess() =>
            Inspect<BattleRoyaleRewardReply>(reply =>
            {
                reply.reward = null;
                return true;
            });
    }

    /// <summary>It ends while he has a fish on the hook.</summary>
    [Fact]
    public void Whose_place_in_a_royale_brings_nothing_still_reads_which_it_is()
    {
        Begin(DayOfWeek.Monday);
        var game = played.Game;
        game.ConnectionManager.Add(new Stinginess());
        played.Until(() => game.BattleRoyaleManager.Availability.IsAvailable);
        game.ShortcutManager.Open(ShortcutContentModel.ToBattleRoyaleWindow());
        PlayUntil<DefaultMinigameWindowState>();
        for (int seat = 1; seat < 8; seat++)
            game.Command("RoyaleBook.Score", ("points", 99_999), ("seat", seat));
        game.Command("RoyaleBook.FinishRound");
        PlayUntil<BattleRoyalPlayersResultsWindowState>();
        played.Engine.Run(60);
        played.Shoot("royale-no-prize");
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<MainScreenWindowState>();
        Assert.Null(game.BattleRoyaleManager.CurrentBattleRoyale);
    }

    [Fact]
    public void Hearts_that_are_refused_stay_on_offer()
    {
        Begin(DayOfWeek.Tuesday);
        played.Until(() => played.Game.SurvivalManager.Availability.IsAvailable);
        played.Game.ShortcutManager.Open(ShortcutContentModel.ToSurvivalHub());
        played.UntilOpen<SurvivalWindowState>();
        var run = played.Game.SurvivalManager.Model;
        LoseAll();
        Assert.False(run.CanBuyLife, "whoever has won nothing begins anew for nothing");
        played.Engine.Run(60);
        played.Engine.Tap(played.Find<SurvivalWindow>().playButton);
        played.UntilOpen<SurvivalRepeatWindowState>();
        played.Engine.Run(60);
        played.Engine.Tap(played.Find<SurvivalRepeatWindow>().repeatButton);
        played.Until(() => run.LivesLeft > 0);
        LoseAll();
        played.Press(
            () => SceneTree.Top.Below<SurvivalWindow>()?.playButton,
            () => played.Window is SurvivalBuyHeartsWindowState
        );
        played.UntilOpen<SurvivalBuyHeartsWindowState>();
        played.Refuse<SurvivalBuyLifeRequest>();
        played.Engine.Tap(played.Find<SurvivalBuyHeartsWindow>().buySingleButton.button);
        played.Until(() => SceneTree.Top.Below<ToastElement>() is not null);
        played.Engine.Run(60);
        Assert.IsType<SurvivalBuyHeartsWindowState>(played.Window);
        Assert.Equal(0, run.LivesLeft);
        played.Server.Trouble = null;
        played.Engine.Tap(played.Find<SurvivalBuyHeartsWindow>().buySingleButton.button);
        played.UntilOpen<SurvivalWindowState>();
        Assert.Equal(1, run.LivesLeft);

        void LoseAll()
        {
            while (run.LivesLeft > 0)
            {
                played.Game.Command("SurvivalBook.Lose");
                MainThread.Forget(played.Game.SurvivalManager.RefreshModel());
                played.Engine.Run(60);
            }
        }
    }

    [Theory]
    [InlineData("Join", nameof(SkirmishJoinMatchingReply.Result.DUELS_LOCKED))]
    [InlineData("Join", nameof(SkirmishJoinMatchingReply.Result.ERROR))]
    [InlineData("Search", nameof(SkirmishMatchingStatusReply.Result.NOT_IN_LOBBY))]
    public void Whose_match_is_refused_can_ask_for_another(string step, string result)
    {
        Begin(DayOfWeek.Tuesday);
        played.Until(() => played.Game.SurvivalManager.Availability.IsAvailable);
        played.Game.ShortcutManager.Open(ShortcutContentModel.ToSurvivalHub());
        played.UntilOpen<SurvivalWindowState>();
        played.Game.Command("SkirmishBook.Refuse" + step, ("result", result));
        played.Engine.Run(60);
        played.Engine.Tap(played.Find<SurvivalWindow>().playButton);
        if (step == "Search")
            played.UntilOpen<SkirmishMatchingWindowState>();
        else
            played.Engine.Run(60);
        played.UntilOpen<SurvivalWindowState>();
        played.Engine.Tap(played.Find<SurvivalWindow>().playButton);
        played.UntilOpen<SkirmishFishPresentationWindowState>();
    }

    /// <summary>Match after match, until all are won or no heart is left.</summary>
    [Fact]
    public void A_survival_run_is_played_to_its_end()
    {
        Begin(DayOfWeek.Tuesday);
        played.Until(() => played.Game.SurvivalManager.Availability.IsAvailable);
        played.Game.ShortcutManager.Open(ShortcutContentModel.ToSurvivalHub());
        var run = played.Game.SurvivalManager.Model;
        for (int match = 1; run is not ({ IsFinished: true } or { LivesLeft: 0, Content: not null }); match++)
        {
            PlayUntil<SkirmishSummaryWindowState>(Film($"run-{match}"));
            PlayUntil<SurvivalWindowState>(Film($"run-{match}-end"));
            played.Engine.Run(180);
            played.Shoot($"run-{match}-after");
        }
        Assert.True(run.IsFinished || run.LivesLeft == 0);
    }

    [Fact]
    public void A_character_of_the_design_can_be_met_on_any_day()
    {
        Begin(DayOfWeek.Monday);
        played.Game.ShortcutManager.Open(
            new ShortcutContentModel(ShortcutType.SURVIVAL_HUB).SetParameter(
                ShortcutParameterType.SKIRMISH_ENCOUNTER_ID,
                "ferryman"
            )
        );
        played.UntilOpen<SkirmishEncounterMatchingWindowState>();
        PlayUntil<SkirmishEncounterSummaryWindowState>(Film("ferryman"));
        // A new start is offered only to those who have seen how it ended.
        played.Server.Tell(new NewContentNotificationMessage());
        played.Engine.Run(120);
        Assert.IsType<SkirmishEncounterSummaryWindowState>(played.Window);
        Assert.False(played.Find<SkirmishSummaryWindow>().scene.opponent.avatar.button.Interactable);
        played.Shoot("ferryman-end");
        PlayUntil<NewContentPopupWindowState>();
    }

    [Fact]
    public void A_survival_run_goes_on_after_a_restart()
    {
        Begin(DayOfWeek.Tuesday);
        played.Until(() => played.Game.SurvivalManager.Availability.IsAvailable);
        played.Game.ShortcutManager.Open(ShortcutContentModel.ToSurvivalHub());
        played.UntilOpen<SurvivalWindowState>();
        PlayUntil<SkirmishMainscreenWindowState>(Film("survival-1"));
        played.Restart();
        angler = new(played);
        played.UntilOpen<SkirmishMainscreenWindowState>();
        // He can still say something.
        var talk = played.Find<MatchTalkElement>();
        IconEmoteElement? Emote() => talk.popover.Node.Below<IconEmoteElement>();
        var match = played.Game.SkirmishManager.CurrentSkirmish!;
        played.Press(() => talk.button, () => Emote() is { Node.ActiveInTree: true });
        played.Press(Emote, () => match.Talk.SaidBy(match.Near.Profile.Id) is not null);
        PlayUntil<SkirmishSummaryWindowState>(Film("survival-2"));
        var run = played.Game.SurvivalManager.Model;
        Assert.True(run.Wins == 1 || run.LivesLeft == 2 || run.WinStreak == 0);
        PlayUntil<SurvivalWindowState>();
    }

    [Fact]
    public void In_a_short_match_a_lure_that_has_scored_makes_way_for_the_one_that_has_not()
    {
        Begin(DayOfWeek.Monday);
        MainThread.Forget(played.Game.SkirmishManager.Meet("ferryman", null));
        played.UntilOpen<SkirmishMainscreenWindowState>();
        PlayUntil<DefaultMinigameWindowState>();
        var match = played.Game.SkirmishManager.CurrentSkirmish!;
        int fish = match.MatchLures.ToList().IndexOf(Lure);
        played.Game.Command("SkirmishBook.Score", ("points", 1), ("fish", fish + 1));
        PlayUntil<SkirmishMainscreenWindowState>();
        var next = match.MatchLures[1 - fish];
        played.Until(() => next == Lure);
        // Who presses it all the same means just this one.
        var window = played.Find<MatchScreenWindow>();
        played.Engine.Tap(window.lureCards.First(card => card.Node.ActiveInTree && card.Model?.LureModel == next));
        played.Engine.Run(60);
        Assert.Equal(next, Lure);
    }

    int PacksWon => played.Game.TimedBoosterManager.Won.Count();

    /// <summary>The program is gone from one frame to the next, and comes back.</summary>
    void Kill()
    {
        played.Restart();
        angler = new(played);
        played.Until(() => played.Window is not null);
    }

    /// <summary>To the main screen, with all that is offered on the way.</summary>
    void ComeHome()
    {
        // What waits there opens a moment later.
        const int Rest = 25,
            Quiet = 90;
        int frame = 0,
            home = 0;
        played.Until(() =>
        {
            home = played.Window is MainScreenWindowState { IsActive: true } ? home + 1 : 0;
            if (++frame % Rest == 0 && home == 0 && played.Window is { IsActive: true })
                played.Engine.Tap(played.Window is SurvivalWindowState ? KeyCode.Escape : KeyCode.Space);
            return home == Quiet;
        });
        played.ReachMainScreen();
    }

    /// <summary>Else nobody could catch the third: the water's own lure brings any fish of the match.</summary>
    [Fact]
    public void Who_lacks_the_lure_for_one_of_three_fish_has_the_waters_own_beside_the_others()
    {
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        design.Root.skirmishEncounterTable[0].skirmish!.fishCount = 3;
        ContentManager.PrepareAhead(Task.FromResult(design));
        played = new(new Trial(Level: 5), design: design);
        angler = new(played);
        played.ReachMainScreen();
        MainThread.Forget(played.Game.SkirmishManager.Meet(design.Root.skirmishEncounterTable[0].id!, null));
        played.UntilOpen<SkirmishFishPresentationWindowState>();
        var match = played.Game.SkirmishManager.CurrentSkirmish!;
        match.Lures[1].Amount = 0;
        played.UntilOpen<SkirmishMainscreenWindowState>();
        var basic = played.Game.PlayerManager.Player.Backpack.GetLure(match.Water!.DefaultLure!.Id);
        Assert.Equal(
            [match.Lures[0], match.Lures[2], basic],
            played
                .Find<MatchScreenWindow>()
                .lureCards.Where(card => card.Node.ActiveInTree)
                .Select(card => card.Model!.LureModel)
        );
    }

    /// <summary>The program has ended while he was shown the fish: his line still holds what he fished with before.</summary>
    [Fact]
    public void After_a_restart_a_match_begins_with_one_of_its_lures()
    {
        Begin(DayOfWeek.Monday);
        MainThread.Forget(played.Game.SkirmishManager.Meet("ferryman", null));
        played.UntilOpen<SkirmishFishPresentationWindowState>();
        var match = played.Game.SkirmishManager.CurrentSkirmish!;
        var own = played
            .Game.PlayerManager.Player.Backpack.Lures.First(lure =>
                lure.IsAvailable && lure.Fish is not null && lure.Fishery == match.Water && !match.Lures.Contains(lure)
            )
            .Id;
        played.Game.LureManager.EquipLure(own, waitForResponse: true);
        played.Until(() => Lure.Id == own);
        Kill();
        played.UntilOpen<SkirmishMainscreenWindowState>();
        played.Until(() => played.Game.SkirmishManager.CurrentSkirmish!.LuresToShow.Contains(Lure));
        played.Game.SkirmishManager.EndSkirmishInstantly();
        ComeHome();
        played.Until(() => Lure.Id == own);
    }

    /// <summary>Also while his last fish is still on the hook.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_match_that_the_server_has_lost_lets_the_player_go(bool isFishing)
    {
        Begin(DayOfWeek.Monday);
        MainThread.Forget(played.Game.SkirmishManager.Meet("ferryman", null));
        played.UntilOpen<SkirmishMainscreenWindowState>();
        if (isFishing)
            PlayUntil<DefaultMinigameWindowState>();
        played.Server.Tell(new SkirmishFinishReply { result = SkirmishFinishReply.Result.NOT_IN_SKIRMISH });
        PlayUntil<MainScreenWindowState>();
        Assert.Null(played.Game.SkirmishManager.CurrentSkirmish);
    }

    /// <summary>Where the design says nothing about it, a match takes as long as the server lets it.</summary>
    [Fact]
    public void Matches_without_a_length_in_their_design_can_be_fished()
    {
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        design.Root.skirmishEncounterTable[0].skirmish!.duration = 0;
        design.Root.battleRoyaleTable[0].rounds.ForEach(round => round.duration = 0);
        ContentManager.PrepareAhead(Task.FromResult(design));
        played = new(new Trial(Level: 20, DayOfWeek.Monday), design: design);
        angler = new(played);
        played.ReachMainScreen();
        MainThread.Forget(played.Game.SkirmishManager.Meet("ferryman", null));
        played.UntilOpen<SkirmishMainscreenWindowState>();
        Assert.InRange(played.Game.SkirmishManager.CurrentSkirmish!.SecondsLeft, 50, 70);
        PlayUntil<DefaultMinigameWindowState>();
        played.Game.SkirmishManager.EndSkirmishInstantly();
        PlayUntil<MainScreenWindowState>();
        played.Until(() => played.Game.BattleRoyaleManager.Availability.IsAvailable);
        played.Game.ShortcutManager.Open(ShortcutContentModel.ToBattleRoyaleWindow());
        played.UntilOpen<BattleRoyaleMainscreenWindowState>();
        PlayUntil<DefaultMinigameWindowState>();
        Assert.InRange(played.Game.BattleRoyaleManager.CurrentBattleRoyale!.CurrentRound!.SecondsLeft, 40, 75);
    }

    /// <summary>Wherever it happens, the duel goes on and brings its pack once.</summary>
    [Theory]
    [InlineData("choice")]
    [InlineData("cast")]
    [InlineData("fight")]
    [InlineData("result")]
    [InlineData("reward")]
    public void A_duel_survives_the_end_of_the_program(string moment)
    {
        Begin(DayOfWeek.Monday);
        played.Game.DuelsManager.StartMatching();
        played.UntilOpen<DuelChooseFishState>();
        if (moment == "choice")
            Kill();
        PlayUntil<DuelMainscreenState>();
        if (moment == "cast")
            Kill();
        PlayUntil<DuelMainscreenState>();
        if (moment == "fight")
        {
            PlayUntil<DefaultMinigameWindowState>();
            Kill();
            played.UntilOpen<DuelMainscreenState>();
        }
        played.Game.Command("DuelBook.Score", ("points", 9_999_999));
        played.Game.DuelsManager.EndDuel();
        PlayUntil<DuelSummaryWindowState>();
        Assert.Equal(DuelWinningStatus.PLAYER_WINNING, played.Game.DuelsManager.Model!.DuelFinish.Result);
        if (moment == "result")
            Kill();
        if (moment == "reward")
        {
            played.Until(() => played.Find<DuelSummaryWindow>().IsTold);
            played.Engine.Tap(KeyCode.Space);
            played.Engine.Run(2);
            Kill();
        }
        ComeHome();
        Assert.Equal(1, PacksWon);
        Kill();
        Assert.Equal(0, played.ReachMainScreen());
        Assert.Equal(1, PacksWon);
        Assert.False(played.Game.DuelsManager.IsDuringDuel);
    }

    /// <summary>Ours pay nothing, and duels are fought where he fishes; here they may be in any of his waters.</summary>
    [Fact]
    public void What_a_league_pays_for_a_victory_is_seen_beside_the_pack_and_arrives()
    {
        ContentManager.PrepareAhead(Task.FromResult(OtherDesign.Content));
        played = new(new Trial(Level: 20, DayOfWeek.Monday), design: OtherDesign.Content);
        angler = new(played);
        played.ReachMainScreen();
        int pearls = played.Game.PlayerManager.Player.Resources.HardCurrency.Amount;
        played.Game.DuelsManager.StartMatching();
        PlayUntil<DuelMainscreenState>();
        played.Game.Command("DuelBook.Score", ("points", 9_999_999));
        played.Game.DuelsManager.EndDuel();
        PlayUntil<DuelSummaryWindowState>();
        played.Until(() => played.Find<DuelSummaryWindow>().IsTold);
        played.Engine.Run(60);
        played.Shoot("duel-other-league");
        ComeHome();
        played.Until(() =>
            played.Game.PlayerManager.Player.Resources.HardCurrency.Amount == pearls + OtherDuels.Pearls
        );
        Assert.Equal(1, PacksWon);
    }

    /// <summary>Behind the other one's card is his best fish, and from there it goes to the water where that lives.</summary>
    [Fact]
    public void Who_is_led_away_from_the_result_of_a_duel_has_what_he_has_won()
    {
        Begin(DayOfWeek.Monday);
        played.Game.DuelsManager.StartMatching();
        PlayUntil<DuelMainscreenState>();
        played.Game.Command("DuelBook.Score", ("points", 9_999_999));
        played.Game.DuelsManager.EndDuel();
        PlayUntil<DuelSummaryWindowState>();
        played.Game.GameStateMachine.BackToMainscreen();
        ComeHome();
        Assert.Equal(1, PacksWon);
    }

    /// <inheritdoc cref="Who_is_led_away_from_the_result_of_a_duel_has_what_he_has_won"/>
    [Fact]
    public void Who_goes_from_the_result_of_a_duel_to_another_water_stays_there()
    {
        Begin(DayOfWeek.Monday);
        var own = Lure;
        played.Game.DuelsManager.StartMatching();
        PlayUntil<DuelMainscreenState>();
        played.Game.DuelsManager.GiveUp();
        PlayUntil<DuelSummaryWindowState>();
        var wanted = played.Game.PlayerManager.Player.Backpack.Lures.First(lure =>
            lure is { IsAvailable: true, IsActive: true, Fishery: not null } && lure != own && lure != Lure
        );
        played.Game.LureManager.GoFishing(wanted);
        ComeHome();
        Assert.Equal(wanted, Lure);
    }

    /// <summary>As by a card of it, which says where its fish lives.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_is_led_away_from_the_pack_of_a_duel_stays_where_he_is(bool wantsAgain)
    {
        // One that opens at once.
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        design.Root.duelRewardOrderTable.ForEach(order =>
            order.duelRewards.ForEach(each => each.winReward = "duel.hooks")
        );
        ContentManager.PrepareAhead(Task.FromResult(design));
        played = new(new Trial(Level: 20, DayOfWeek.Monday), design: design);
        angler = new(played);
        played.ReachMainScreen();
        played.Game.DuelsManager.StartMatching();
        PlayUntil<DuelMainscreenState>();
        played.Game.Command("DuelBook.Score", ("points", 9_999_999));
        played.Game.DuelsManager.EndDuel();
        PlayUntil<DuelSummaryWindowState>();
        var result = played.Find<DuelSummaryWindow>();
        played.Until(() => result.IsTold);
        played.Engine.Tap(wantsAgain ? result.againButton : result.closeButton!);
        played.UntilOpen<BoosterCardsState>();
        played.Game.ShortcutManager.Open(ShortcutContentModel.ToChampionshipsWindow());
        // There he sees what was in it.
        played.UntilOpen<BoosterSummaryState>();
        played.Press(
            () => SceneTree.Top.Below<BoosterSummaryMainView>()?.claimAllButton,
            () => played.Window is ContestWindowState
        );
        played.Engine.Run(240);
        Assert.Contains(played.Game.GameStateMachine.States, state => state is ContestWindowState);
        Assert.False(played.Game.DuelsManager.IsInMatch);
    }

    /// <summary>The window of the catch has shown them, and a better lure may decide the match.</summary>
    [Theory]
    [InlineData(typeof(DuelMainscreenState))]
    [InlineData(typeof(BattleRoyaleMainscreenWindowState))]
    public void The_cards_of_a_new_species_make_its_lure_better_while_the_match_goes_on(Type match)
    {
        Begin(DayOfWeek.Monday);
        var game = played.Game;
        var species = game
            .FisheryManager.ActiveFisheries.Where(water => water.IsUnlocked)
            .SelectMany(water => water.ContentItem.Fish.Where(fish => !water.CaughtFish.Contains(fish.Id)))
            .First(fish => LureFor(fish) is { IsAvailable: false });
        var lure = LureFor(species)!;
        game.Command("LureBox.Give", ("lure", lure.Id), ("cards", 1));
        played.Until(() => lure.IsAvailable);
        if (match == typeof(DuelMainscreenState))
        {
            game.DuelsManager.StartMatching(new StartDuelModel().WithPreferredFishIds([species.Id]));
            played.UntilOpen<DuelChooseFishState>();
            MainThread.Forget(game.DuelsManager.ChooseFish(species.Id, 1));
            played.UntilOpen<DuelMainscreenState>();
            // Who is new to duels reads there that the other fish counts, too.
            game.DuelsManager.Model!.LureHandModel.Disable();
        }
        else
        {
            game.Command("RoyaleBook.Arrange", ("fish", species.Id), ("seconds", 1));
            played.Until(() => game.BattleRoyaleManager.Availability.IsAvailable);
            game.ShortcutManager.Open(ShortcutContentModel.ToBattleRoyaleWindow());
        }
        PlayUntil<MinigameOutcomeState>();
        var before = lure.Amount;
        var brought = angler.Fight!.FinishedModel!.FishRewards!.Sum(reward => reward.CountGiven);
        played.Press(
            () => SceneTree.Top.Below<MinigameOutcomeWindow>()?.claimButton,
            () => played.Window is { IsActive: true } window && window.GetType() == match
        );
        played.Until(() =>
        {
            Assert.IsType(match, played.Window);
            return lure.Amount == before + brought;
        });
        played.Engine.Run(5);
        played.Shoot("match-new-species-" + match.Name);
        Assert.True(played.Find<MatchUpgradeElement>().Node.ActiveInTree);

        LureModel? LureFor(FishContentModel fish) => game.PlayerManager.Player.Backpack.TryGetLure(fish.Lure?.Id);
    }

    /// <summary>As from the shop, where something says that a contest brings more of it.</summary>
    [Fact]
    public void Who_is_led_out_of_a_duel_comes_back_to_it()
    {
        Begin(DayOfWeek.Monday);
        played.Game.DuelsManager.StartMatching();
        ComesBackTo<DuelMainscreenState>();
        played.Game.DuelsManager.GiveUp();
        played.UntilOpen<DuelSummaryWindowState>();
    }

    /// <inheritdoc cref="Who_is_led_out_of_a_duel_comes_back_to_it"/>
    [Fact]
    public void Who_is_led_out_of_a_skirmish_comes_back_to_it()
    {
        Begin(DayOfWeek.Monday);
        MainThread.Forget(played.Game.SkirmishManager.Meet("ferryman", null));
        ComesBackTo<SkirmishMainscreenWindowState>();
        played.Game.SkirmishManager.EndSkirmishInstantly();
        played.UntilOpen<SkirmishEncounterSummaryWindowState>();
    }

    /// <inheritdoc cref="Who_is_led_out_of_a_duel_comes_back_to_it"/>
    [Fact]
    public void Who_is_led_out_of_a_royale_comes_back_to_it()
    {
        Begin(DayOfWeek.Monday);
        played.Until(() => played.Game.BattleRoyaleManager.Availability.IsAvailable);
        played.Game.ShortcutManager.Open(ShortcutContentModel.ToBattleRoyaleWindow());
        ComesBackTo<BattleRoyaleMainscreenWindowState>();
        played.Game.BattleRoyaleManager.GiveUp();
        PlayUntil<RewardsWindowState>();
    }

    /// <summary>The others have not waited, but he is still in it.</summary>
    [Theory]
    [InlineData(typeof(DuelMatchingWindowState), typeof(DuelMainscreenState))]
    [InlineData(typeof(DuelChooseFishState), typeof(DuelMainscreenState))]
    [InlineData(typeof(SkirmishEncounterMatchingWindowState), typeof(SkirmishMainscreenWindowState))]
    [InlineData(typeof(SkirmishFishPresentationWindowState), typeof(SkirmishMainscreenWindowState))]
    [InlineData(typeof(BattleRoyaleShowPlayersWindowState), typeof(BattleRoyaleMainscreenWindowState))]
    public void Who_is_led_out_of_a_match_before_it_begins_comes_back_to_it(Type at, Type match)
    {
        Begin(DayOfWeek.Monday);
        if (match == typeof(DuelMainscreenState))
            played.Game.DuelsManager.StartMatching();
        else if (match == typeof(SkirmishMainscreenWindowState))
            MainThread.Forget(played.Game.SkirmishManager.Meet("ferryman", null));
        else
        {
            played.Until(() => played.Game.BattleRoyaleManager.Availability.IsAvailable);
            played.Game.ShortcutManager.Open(ShortcutContentModel.ToBattleRoyaleWindow());
        }
        played.Until(() => played.Window is { IsActive: true } window && window.GetType() == at);
        played.Game.ShortcutManager.Open(ShortcutContentModel.ToChampionshipsWindow());
        played.UntilOpen<ContestWindowState>();
        played.Engine.Run(60);
        played.Engine.Tap(KeyCode.Escape);
        played.Until(() => played.Window is { IsActive: true } window && window.GetType() == match);
    }

    [Fact]
    public void Who_is_led_out_of_the_room_of_a_royale_gives_his_seat_back()
    {
        Begin(DayOfWeek.Monday);
        var royales = played.Game.BattleRoyaleManager;
        played.Until(() => royales.Availability.IsAvailable);
        played.Game.ShortcutManager.Open(ShortcutContentModel.ToBattleRoyaleWindow());
        played.UntilOpen<BattleRoyaleMatchingWindowState>();
        played.Game.ShortcutManager.Open(ShortcutContentModel.ToChampionshipsWindow());
        played.Until(() => royales.CurrentBattleRoyale is null);
        Assert.IsType<ContestWindowState>(played.Window);
    }

    void ComesBackTo<T>()
        where T : class, IState
    {
        PlayUntil<T>();
        played.Engine.Run(60);
        var lure = Lure;
        played.Game.ShortcutManager.Open(ShortcutContentModel.ToChampionshipsWindow());
        played.UntilOpen<ContestWindowState>();
        played.Engine.Run(60);
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<T>();
        played.Engine.Run(60);
        Assert.Equal(lure, Lure);
        Assert.Equal(lure.Fishery?.Id, played.Game.FisheryManager.CurrentFisheryModel?.Id);
    }

    /// <summary>The step of a run is reached once, and so is its reward.</summary>
    [Theory]
    [InlineData("cast")]
    [InlineData("result")]
    [InlineData("reward")]
    public void A_survival_run_survives_the_end_of_the_program(string moment)
    {
        Begin(DayOfWeek.Tuesday);
        played.Until(() => played.Game.SurvivalManager.Availability.IsAvailable);
        int before = Sonars;
        played.Game.Command("SurvivalBook.Win");
        played.Game.Command("SurvivalBook.Win");
        played.Game.ShortcutManager.Open(ShortcutContentModel.ToSurvivalHub());
        PlayUntil<SkirmishMainscreenWindowState>();
        if (moment == "cast")
        {
            Kill();
            played.UntilOpen<SkirmishMainscreenWindowState>();
        }
        played.Game.Command("SkirmishBook.Score", ("points", 9_999_999));
        played.Game.SkirmishManager.EndSkirmishInstantly();
        PlayUntil<SkirmishSummaryWindowState>();
        if (moment == "result")
            Kill();
        PlayUntil<SurvivalWindowState>();
        if (moment == "reward")
            Kill();
        ComeHome();
        Assert.Equal(3, played.Game.SurvivalManager.Model.Wins);
        Kill();
        Assert.Equal(0, played.ReachMainScreen());
        Assert.Equal(before + 2, Sonars);
    }

    /// <summary>As a face there can lead to the water of somebody's best fish.</summary>
    [Fact]
    public void Who_is_led_away_from_a_match_of_a_run_has_what_its_step_brings()
    {
        Begin(DayOfWeek.Tuesday);
        played.Until(() => played.Game.SurvivalManager.Availability.IsAvailable);
        int before = Sonars;
        played.Game.Command("SurvivalBook.Win");
        played.Game.Command("SurvivalBook.Win");
        played.Game.ShortcutManager.Open(ShortcutContentModel.ToSurvivalHub());
        PlayUntil<SkirmishMainscreenWindowState>();
        played.Game.Command("SkirmishBook.Score", ("points", 9_999_999));
        played.Game.SkirmishManager.EndSkirmishInstantly();
        PlayUntil<SkirmishSummaryWindowState>();
        played.Game.GameStateMachine.BackToMainscreen();
        ComeHome();
        Assert.Equal(before + 2, Sonars);
    }

    int Sonars => played.Game.PlayerManager.Player.Backpack.Buffs.First(buff => buff.Id == "sonar.buff").Amount;
}
