using Tarnhook.Content;
using Tarnhook.Debug;
using Tarnhook.Engine;
using Tarnhook.Features.Duels;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Shop;
using Tarnhook.Features.TimedBoosters;
using Tarnhook.Features.Tutorials;
using Tarnhook.Features.Vanity;
using Tarnhook.Fishing.Fight;
using Tarnhook.Framework.Common;
using Tarnhook.Net;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>Duels as players meet them, from the button to the result.</summary>
[Trait("Speed", "Slow")]
public sealed class DuelTests : IDisposable
{
    readonly PlayedGame game = new(new Trial(Level: 6));

    public void Dispose() => game.Dispose();

    DuelsManager Duels => game.Game.DuelsManager;
    string? OnTheLine => game.Game.PlayerManager.Player.Equipment.LureModel?.Id;

    void Begin()
    {
        game.ReachMainScreen();
        Match();
    }

    void Match()
    {
        Duels.StartMatching();
        game.UntilOpen<DuelMatchingWindowState>();
        game.UntilOpen<DuelChooseFishState>();
        game.Until(() => Duels.InitModel is not null);
        Choose();
        game.Until(() => Duels.InitModel!.ChosenFish is not null);
        game.Engine.Run(45);
        game.Shoot("duel-chosen");
        game.Until(() => Duels.Model is not null);
        game.Engine.Run(50);
        game.Shoot("duel-both");
        game.UntilOpen<DuelMainscreenState>();
    }

    void Choose()
    {
        // Who presses at once has meant something else.
        game.Engine.Run(60);
        game.Engine.Tap(game.Find<DuelChooseFishWindow>().fishElements[1].button);
    }

    [Fact]
    public void Who_is_late_with_cancel_has_chosen_no_fish()
    {
        game.ReachMainScreen();
        Duels.StartMatching();
        game.UntilOpen<DuelChooseFishState>();
        game.Engine.Tap(game.Find<DuelChooseFishWindow>().fishElements[0].button);
        Choose();
        game.Until(() => Duels.InitModel!.ChosenFish is not null);
        Assert.Equal(Duels.InitModel!.Fish[1].Fish, Duels.InitModel.ChosenFish);
    }

    [Fact]
    public void An_end_that_names_nobody_leaves_no_duel_behind()
    {
        game.ReachMainScreen();
        game.Game.Command("Maker.Say", ("message", nameof(DuelFinishedMessage)));
        for (int frame = 0; game.Engine.Faults.Count == 0 && frame < 10_000; frame++)
        {
            game.Engine.Run();
            Thread.Sleep(1);
        }
        game.Engine.Run(60);
        Assert.Single(game.Engine.Faults);
        game.Engine.Faults.Clear();
        Assert.Null(Duels.Model);
    }

    /// <summary>Also for who plays on through the hour in which a new day begins.</summary>
    [Fact]
    public void The_next_pack_for_hooks_is_asked_for_when_it_is_due()
    {
        game.ReachMainScreen();
        var pack = game.Game.DuelBoosterManager.DuelBoosterInfoModel!;
        Assert.Equal(1, pack.Amount);
        game.Game.Command(
            "Maker.Say",
            ("message", nameof(PlayerInfo)),
            ("values", """{"duelBoosterInfo": {"stacked": 0, "timeToNextOne": 4}}""")
        );
        game.Until(() => pack.Amount == 0);
        game.Until(() => pack.Amount == 1);
    }

    /// <summary>Other servers tell of them; each has its sign.</summary>
    [Fact]
    public void What_made_the_rivals_fish_heavier_is_seen_beside_it()
    {
        game.Design = OtherDesign.Content;
        ContentManager.PrepareAhead(Task.FromResult(OtherDesign.Content));
        game.Restart();
        Begin();
        var fish = new CaughtFish { fishId = Duels.Model!.Fish![0].Id, fishPoints = 900 };
        fish.perks.AddRange(
            ((string[])[fish.fishId + ".perk", OtherLicences.Duels, OtherLicences.Contests]).Select(id => new PerkInSlot
            {
                perkId = id,
                perkEffects =
                {
                    new PerkEffect { perkType = ExtendedGearPerkEffectTypeEnumProto.GPE_FISH_WEIGHT, effect = .05f },
                },
            })
        );
        game.Server.Tell(new DuelStatusMessage { lifeTime = 110, caughtFish = fish });
        var signs = game.Find<OpponentActionPanel>().bonuses;
        game.Until(() => signs[2].Node.ActiveInTree);
        game.Engine.Run(40);
        game.Shoot("duel-perks");
        Assert.All(signs, sign => Assert.NotNull(sign.icon.Sprite));
    }

    [Fact]
    public void The_first_duel_begins_below_its_explanation()
    {
        game.ReachMainScreen();
        game.Choose("duel.button");
        game.UntilOpen<FeatureTutorialWindowState>();
        game.Engine.Run(45);
        game.Shoot("duel-help");
        game.Engine.Tap(KeyCode.Space);
        game.UntilOpen<DuelMatchingWindowState>();
    }

    /// <summary>The server has forgotten the search: it has nothing to end, and nobody will ever come.</summary>
    [Fact]
    public void A_search_that_has_gone_can_be_left()
    {
        game.ReachMainScreen();
        Duels.StartMatching();
        game.UntilOpen<DuelMatchingWindowState>();
        Duels.LeaveSummary();
        game.Engine.Run(30);
        game.Engine.Tap(KeyCode.Escape);
        game.UntilOpen<MainScreenWindowState>();
        Assert.False(Duels.IsInMatch);
    }

    /// <summary>His opponent has gone before the first cast. What he chose then is not chosen for the next duel.</summary>
    [Fact]
    public void Who_is_sent_away_from_the_choice_begins_anew()
    {
        game.ReachMainScreen();
        Duels.StartMatching();
        game.UntilOpen<DuelChooseFishState>();
        game.Server.Tell(new ChosenDuelFishMessage { result = true, fishId = Duels.InitModel!.Fish[0].Fish.Id });
        game.Server.Tell(new RemovedFromQueueMessage());
        game.UntilOpen<MainScreenWindowState>();
        Duels.FishSelected.Add(fish => Assert.Fail($"{fish.Id} is chosen already"));
    }

    /// <summary>Other servers end the duel at once when one of the two goes before he has chosen.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whose_rival_goes_before_the_first_cast_sees_that_he_has_won(bool isChoosing)
    {
        game.ReachMainScreen();
        Duels.StartMatching();
        game.UntilOpen<DuelMatchingWindowState>();
        game.Until(() => Duels.InitModel is not null);
        if (isChoosing)
            game.UntilOpen<DuelChooseFishState>();
        game.Server.Tell(
            new DuelFinishedMessage
            {
                result = DuelResult.WIN,
                opponentCanceled = true,
                fisheryId = Duels.InitModel!.FisheryModel.Id,
                opponentCard = new()
                {
                    generalInfo = new() { id = "7", name = "Ann" },
                },
            }
        );
        game.UntilOpen<DuelSummaryWindowState>();
        game.Engine.Run(90);
        game.Shoot("duel-rival-gone");
        Assert.Empty(game.Engine.Faults);
    }

    [Fact]
    public void Who_chooses_no_fish_gets_the_framed_one()
    {
        game.ReachMainScreen();
        Duels.StartMatching();
        game.UntilOpen<DuelChooseFishState>();
        game.Until(() => Duels.InitModel is not null);
        game.Engine.Run(20);
        var window = game.Find<DuelChooseFishWindow>();
        var framed = window.fishElements[1].Node;
        game.Engine.MoveTo(framed.ToScreen(new(framed.Rect.At(.5f, .5f), 0)));
        // The frame stays with the fish, also when the mouse has gone.
        game.Engine.MoveTo(new(960, 1070));
        game.Shoot("duel-framed");
        game.Until(() => Duels.InitModel!.ChosenFish is not null);
        Assert.Equal(Duels.InitModel!.Fish[1].Fish, Duels.InitModel.ChosenFish);
    }

    /// <summary>A card above the choice would go in its place when the duel begins.</summary>
    [Fact]
    public void Whoever_presses_a_face_while_he_chooses_does_not_choose_again_after_the_duel()
    {
        game.ReachMainScreen();
        Duels.StartMatching();
        game.UntilOpen<DuelChooseFishState>();
        game.Engine.Run(30);
        game.Engine.Tap(game.Find<DuelChooseFishWindow>().opponent.avatar);
        game.UntilOpen<DuelMainscreenState>();
        Assert.DoesNotContain(game.Game.GameStateMachine.States, state => state is DuelChooseFishState);
    }

    /// <summary>Neither that the player is there nor which fish he wants.</summary>
    sealed class Silence : StubRequestProcessor
    {
        public Silence()
        {
            Inspect<ConfirmDuelReply>(_ => false);
            Inspect<SelectDuelFishReply>(_ => false);
        }
    }

    [Fact]
    public void A_server_that_confirms_nothing_and_goes_on_has_duels_without_complaints()
    {
        game.ReachMainScreen();
        game.Game.ConnectionManager.Add(new Silence());
        var confirmed = 0;
        game.Server.Trouble = request => confirmed += request is ConfirmDuelRequest ? 1 : 0;
        Duels.StartMatching();
        game.UntilOpen<DuelChooseFishState>();
        Choose();
        game.Until(() =>
        {
            Assert.Null(SceneTree.Top.Below<ToastElement>());
            return game.Window is DuelMainscreenState;
        });
        Assert.Equal(1, confirmed);
    }

    /// <summary>Other servers may have neither tips for the search nor a length of duels in their design.</summary>
    [Fact]
    public void A_design_that_tells_less_has_duels_all_the_same()
    {
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        design.Root.duelSettings!.waitingForOpponentTips.Clear();
        design.Root.fisheryTable.ForEach(water => water.duelDuration = 0);
        game.Design = design;
        ContentManager.PrepareAhead(Task.FromResult(design));
        game.Restart();
        Begin();
        Assert.InRange(Duels.Model!.SecondsLeft, 100, 130);
        game.Engine.Tap(game.Find<MatchScreenWindow>().castButton);
        game.UntilOpen<DefaultMinigameWindowState>();
    }

    /// <summary>The clock runs.</summary>
    [Fact]
    public void After_a_lost_fish_nobody_has_to_press_for_the_next_cast()
    {
        Begin();
        game.Engine.Tap(game.Find<MatchScreenWindow>().castButton);
        game.UntilOpen<DefaultMinigameWindowState>();
        game.Engine.Run(90);
        game.Shoot("duel-fight");
        game.UntilOpen<MinigameOutcomeFailedState>();
        game.UntilOpen<DuelMainscreenState>();
    }

    /// <summary>The clock runs, so nobody waits for the next price.</summary>
    [Fact]
    public void A_lure_gets_better_with_each_press()
    {
        const int Presses = 4,
            Between = 27;
        game.ReachMainScreen();
        game.Game.Command("Wallet.Add", ("resource", "SOFT_CURRENCY"), ("amount", 900_000));
        foreach (var each in game.Game.FisheryManager.CurrentFisheryModel!.PlayerLures)
            game.Game.Command("LureBox.Give", ("lure", each.Id), ("cards", 900));
        Match();
        game.Engine.Run(60);
        var better = game.Find<MatchScreenWindow>().fuseButton;
        var lure = game.Game.PlayerManager.Player.Equipment.LureModel!;
        int before = lure.Level;
        for (int i = 0; i < Presses; i++)
        {
            game.Engine.Tap(better);
            game.Engine.Run(Between);
        }
        game.Until(() => !game.Game.LureManager.WaitingForUpgradeReply);
        Assert.Equal(before + Presses, lure.Level);
    }

    [Fact]
    public void The_price_of_an_upgrade_stands_above_the_lure_in_use()
    {
        Begin();
        var view = game.Find<MatchScreenWindow>();
        float Apart(int card) => view.fuseButton.Node.AnchoredPosition.X - view.lureCards[card].Node.AnchoredPosition.X;
        var before = Apart(0);
        game.Engine.Tap(view.lureCards[1]);
        game.Until(() => Apart(0) != before);
        game.Engine.Run(30);
        game.Shoot("duel-other-lure");
        Assert.Equal(before, Apart(1), tolerance: 1);
    }

    [Fact]
    public void A_duel_goes_on_after_a_restart_and_ends_on_the_main_screen()
    {
        game.ReachMainScreen();
        var own = OnTheLine;
        Begin();
        Assert.Equal(2, Duels.Model!.Fish!.Count);

        game.Restart();
        game.UntilOpen<DuelMainscreenState>();
        // The clock waits for the first cast.
        Assert.Equal(120, Duels.Model!.SecondsLeft);
        Duels.GiveUp();
        game.UntilOpen<DuelSummaryWindowState>();
        Assert.Equal(DuelWinningStatus.OPPONENT_WINNING, Duels.Model.DuelFinish.Result);
        game.Until(() =>
        {
            game.Engine.Tap(KeyCode.Space);
            return game.Window is MainScreenWindowState { IsActive: true };
        });
        Assert.False(Duels.IsDuringDuel);
        game.Until(() => OnTheLine == own);
    }

    /// <summary>As by what a pack in the shop holds: it says where there is more, and that is where one fishes.</summary>
    [Fact]
    public void Whoever_looks_elsewhere_in_the_middle_of_a_duel_is_still_in_it()
    {
        game.ReachMainScreen();
        OpenShop();
        Match();
        OpenShop();
        game.Game.ShortcutManager.Open(ShortcutContentModel.ToMainscreen());
        game.Until(() => game.Window is { IsActive: true } and not ShopWindowState);
        Assert.IsType<DuelMainscreenState>(game.Window);

        void OpenShop()
        {
            game.Game.ShopManager.OpenShop(ShopEnterModel.FromSC());
            game.UntilOpen<ShopWindowState>();
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_reads_something_above_the_search_has_none_behind_the_duel(bool isChoosing)
    {
        game.ReachMainScreen();
        Duels.StartMatching();
        game.UntilOpen<DuelMatchingWindowState>();
        if (isChoosing)
            game.UntilOpen<DuelChooseFishState>();
        game.Game.PopupsManager.OpenOkPopup("disk.full.title", "disk.full.description");
        game.UntilOpen<DuelMainscreenState>();
        Assert.DoesNotContain(
            game.Game.GameStateMachine.States,
            state => state is DuelMatchingWindowState or DuelChooseFishState
        );
    }

    [Fact]
    public void What_he_says_too_late_is_no_mistake()
    {
        Begin();
        MainThread.Forget(game.Find<MatchScreenWindow>().talk.ChooseFromAll(game.Game));
        game.UntilOpen<EmotesPopupState>();
        Duels.EndDuel();
        game.Until(() => Duels.Model!.IsOver);
        game.Engine.Run(30);
        game.Engine.Tap(game.Find<EmotesPopupView>().Node.Below<BaseEmoteElement>()!.button);
        game.UntilOpen<DuelSummaryWindowState>();
        game.Engine.Run(60);
        Assert.Empty(game.Refusals);
    }

    [Fact]
    public void A_duel_that_ends_while_he_is_asked_whether_he_gives_up_shows_its_result()
    {
        Begin();
        game.Engine.Tap(KeyCode.Escape);
        game.UntilOpen<SimplePopupState>();
        Duels.GiveUp();
        game.UntilOpen<DuelSummaryWindowState>();
    }

    /// <summary>Somebody reads what the main screen has to say first, and the duel does not wait.</summary>
    [Fact]
    public void A_duel_that_was_missed_altogether_after_a_restart_shows_its_result()
    {
        game.ReachMainScreen();
        Duels.StartMatching();
        game.UntilOpen<DuelChooseFishState>();
        game.Restart();
        game.Until(() => game.Game is { DuelsManager.Reconnect: DuelsManager.ReconnectState.ChoosingFish });
        var isTold = false;
        game.Game.MainScreenWindowManager.AddCheck(
            MainScreenCheck.DiskRoom,
            () =>
            {
                if (isTold)
                    return false;
                isTold = true;
                game.Game.PopupsManager.OpenOkPopup("duel.button", "duel.about");
                return true;
            }
        );
        game.UntilOpen<SimplePopupState>();
        game.Until(() => Duels.Model is not null);
        Duels.GiveUp();
        game.Until(() => Duels.Model is { State: DuelState.FINISHED });
        game.Game.GameStateMachine.BackToMainscreen();
        game.UntilOpen<DuelSummaryWindowState>();
    }

    /// <summary>The main screen is made anew then: what came flying before its doors are seen would be missed.</summary>
    [Fact]
    public void What_a_duel_has_brought_waits_until_it_is_seen_to_arrive()
    {
        Begin();
        bool? wasSeen = null;
        game.Game.MainScreenWindowManager.AddArrivals(
            Door.Contests,
            Door.Harbour,
            () =>
            {
                wasSeen ??= SceneTree.Top.Below<DoorsView>() is not null;
                return [];
            }
        );
        Duels.GiveUp();
        game.UntilOpen<DuelSummaryWindowState>();
        game.Until(() => game.Find<DuelSummaryWindow>().IsTold);
        game.Engine.Tap(KeyCode.Space);
        game.Until(() => wasSeen is not null);
        Assert.True(wasSeen);
    }

    [Fact]
    public void Again_leads_from_one_duel_to_the_next_without_the_main_screen()
    {
        Begin();
        Duels.GiveUp();
        game.UntilOpen<DuelSummaryWindowState>();
        game.Until(() => game.Find<DuelSummaryWindow>().IsTold);
        game.Engine.Tap(game.Find<DuelSummaryWindow>().againButton);
        game.Until(() =>
        {
            Assert.IsNotType<MainScreenWindowState>(game.Window);
            return game.Window is DuelChooseFishState;
        });
    }

    [Fact]
    public void A_press_on_the_won_pack_leads_to_where_it_is_opened()
    {
        Begin();
        game.Game.Command("DuelBook.Score", ("points", 100_000));
        Duels.EndDuel();
        game.UntilOpen<DuelSummaryWindowState>();
        var window = game.Find<DuelSummaryWindow>();
        game.Until(() => window.IsTold);
        game.Press(
            () => window.rewards.Node.Below<BaseRewardElement>(),
            () => game.Window is WonPacksState { IsActive: true }
        );
        game.Engine.Run(30);
        game.Shoot("duel-won-pack");
        Assert.Single(game.Game.TimedBoosterManager.Won);
        game.Engine.Tap(KeyCode.Escape);
        game.UntilOpen<MainScreenWindowState>();
    }

    [Fact]
    public void A_press_that_was_still_meant_for_the_cast_begins_no_new_duel()
    {
        Begin();
        game.Engine.Tap(game.Find<MatchScreenWindow>().castButton);
        var cast = Pointer.Position;
        game.UntilOpen<DefaultMinigameWaitForCatchState>();
        game.Engine.Tap(KeyCode.Escape);
        game.UntilOpen<DuelMainscreenState>();
        Duels.GiveUp();
        game.UntilOpen<DuelSummaryWindowState>();
        game.Until(() => game.Find<DuelSummaryWindow>().IsTold);
        game.Engine.Tap(cast);
        game.UntilOpen<MainScreenWindowState>();
        Assert.False(Duels.IsInMatch);
    }

    [Fact]
    public void What_the_other_one_lands_hides_no_praise()
    {
        Begin();
        var angler = new Fishing.Angler(game);
        game.Engine.Tap(game.Find<MatchScreenWindow>().castButton);
        angler.WaitForBite();
        // A perfect strike would land it at once.
        game.Engine.Run(34);
        angler.Hold(true);
        angler.Until(() => angler.Is(MinigameStatus.FIGHTING));
        game.Game.Command("DuelBook.Present", ("points", 300));
        var card = game.Find<OpponentActionPanel>();
        angler.Until(() => card.points.Node.ActiveInTree);
        game.Engine.Run(30);
        var window = game.Find<MinigameWindow>();
        var praise = window.comboGratificationMessage;
        praise.ShowMessage("Nice!", Colour.White);
        game.Engine.Run(30);
        Assert.True(praise.textContent.Node.RectIn(window).YMax <= card.face.Node.RectIn(window).Y);
    }

    [Fact]
    public void A_fish_says_that_it_doesnt_count_where_an_earlier_one_of_its_kind_was_better()
    {
        Begin();
        var angler = new Fishing.Angler(game);
        MinigameOutcomeWindow Catch()
        {
            game.Engine.Tap(game.Find<MatchScreenWindow>().castButton);
            angler.WaitForBite();
            angler.Land();
            angler.WaitFor<MinigameOutcomeState>();
            var window = game.Find<MinigameOutcomeWindow>();
            game.Until(() => window.IsRevealed);
            game.Engine.Run(30);
            game.Shoot($"duel-catch-{window.bestFishContainer.ActiveInTree}");
            return window;
        }
        var window = Catch();
        Assert.False(window.bestFishContainer.ActiveInTree);
        game.Engine.Tap(window.claimButton);
        game.UntilOpen<DuelMainscreenState>();
        game.Game.Command("DuelBook.Score", ("points", 98_765), ("fish", 1));
        game.Game.Command("DuelBook.Score", ("points", 98_765), ("fish", 2));
        game.Until(() => Duels.Model!.Player.SumOfPoint > 100_000);
        window = Catch();
        Assert.True(window.bestFishContainer.ActiveInTree);
        Assert.Contains("98,765", window.bestFishLabel.Text);
    }

    [Fact]
    public void Who_presses_again_and_again_to_go_on_loses_little_time_of_the_match()
    {
        Begin();
        var angler = new Fishing.Angler(game);
        game.Engine.Tap(game.Find<MatchScreenWindow>().castButton);
        angler.WaitForBite();
        angler.Land();
        angler.WaitFor<MinigameOutcomeState>();
        var frames = 0;
        for (; game.Window is MinigameOutcomeState; frames++)
        {
            if (frames % 36 == 0)
                game.Engine.Flick(KeyCode.Space);
            game.Engine.Run(1);
        }
        Assert.InRange(frames, 60, 165);
    }

    /// <summary>What goes on until somebody stops it.</summary>
    sealed class Ears : ISoundManager
    {
        public HashSet<SoundName> Endless { get; } = [];

        public void PlaySoundEffect(SoundName soundName, bool loopable)
        {
            if (loopable)
                Endless.Add(soundName);
        }

        public void StopSoundEffect(SoundName soundName) => Endless.Remove(soundName);

        public void PlayReelSoundMinigame() { }

        public void StopReelSound() { }

        public void ModifyReelSound(float modifier) { }

        public void PlaySfx(Speaker audioSource) { }

        public void AmbientVolumeChange(AmbientVolumeOption option) { }

        public void PlaySmall(string file, float pitch) { }
    }

    /// <summary>On the way to another league they are counted with a ticking.</summary>
    [Fact]
    public void Who_goes_on_before_his_trophies_are_counted_leaves_their_sound_behind()
    {
        Begin();
        var ears = new Ears();
        Framework.Common.Sound.Setup(ears);
        game.Server.Tell(
            new DuelFinishedMessage
            {
                result = DuelResult.WIN,
                fisheryId = Duels.Model!.FisheryModel!.Id,
                previousLeague = "reed",
                finishLeague = "lake",
                previousThropies = 490,
                finishThropies = 520,
                opponentCard = new()
                {
                    generalInfo = new() { id = "7", name = "Ann" },
                },
            }
        );
        game.UntilOpen<DuelSummaryWindowState>();
        game.Until(() => ears.Endless.Count > 0);
        game.Engine.Tap(KeyCode.Space);
        game.UntilOpen<MainScreenWindowState>();
        Assert.Empty(ears.Endless);
    }

    /// <summary>Other servers leave out fish that somebody has not landed, and name the rest as he has landed them.</summary>
    [Fact]
    public void A_duel_that_is_told_has_the_points_of_both_at_the_same_fish()
    {
        game.ReachMainScreen();
        var fish = LiveContent
            .AllFisheries.First()
            .Fish.Where(each => each.Lure is not null)
            .Take(3)
            .Select(each => each.Id)
            .ToList();
        ClanDuelResultPlayer Side(int number, params (int Fish, int Score)[] scores)
        {
            var side = new ClanDuelResultPlayer
            {
                playerProfile = new() { id = $"{number}", playerId = number },
            };
            side.scores.AddRange(
                scores.Select(each => new DuelFishScore { fishId = fish[each.Fish], score = each.Score })
            );
            return side;
        }
        var told = new DuelModel(
            game.Game,
            new ClanDuelResult { player = Side(7, (0, 50), (1, 90)), opponent = Side(8, (2, 5), (1, 30)) }
        );
        Assert.Equal(fish, told.Fish!.Select(each => each.Id));
        int[] Points(IMatchSide side) => [.. Enumerable.Range(0, 3).Select(side.PointsFor)];
        Assert.Equal([50, 90, 0], Points(told.Near));
        Assert.Equal([0, 30, 5], Points(told.Far));
    }
}
