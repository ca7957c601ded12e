/*
 * Plays a boss hunt from joining to the album: fights won, lost and broken off, rewards on the
 * way, and hunts that end while one of their windows is open. The constructor calls a hunt and
 * waits until it is valid. Tests of the hunt window then Join through the intro, while others
 * start a fight directly with StartMinigame. In a fight, Steer plays to win and Hold to lose, both
 * through Angler. Reach takes or closes whatever stands before the wanted window, and Shoot keeps
 * pictures.
 */
using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.BossHunt;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fight;
using Tarnhook.Framework.Common;
using Tarnhook.Framework.Root;
using Tarnhook.Gear.Packs;
using Tarnhook.Localization;
using Tarnhook.Rendering;
using Tarnhook.Server.Developers;
using Tarnhook.Tests.Play.Fishing;

namespace Tarnhook.Tests.Play.BossHunt;

/// <summary>
/// A hunt as players meet it, from the first ticket to the album. Pictures of the way lie in "out/film/hunt" afterwards.
/// </summary>
[Trait("Speed", "Slow")]
public sealed class HuntTest : IDisposable
{
    /// <summary>
    /// Each test case gets its own instance from xUnit, and with it a game in which no hunt has
    /// been joined yet.
    /// </summary>
    readonly PlayedGame played = new(new Trial(Level: 16));
    readonly Angler angler;

    public HuntTest()
    {
        angler = new(played);
        played.ReachMainScreen();
        played.Game.Command("BossHunts.Call");
        // The command alone is not enough: Hunt throws as long as no event is valid, so the tests
        // may begin only after this wait.
        played.Until(() => Hunts.AllEvents.Any(hunt => hunt.BossHuntModel.IsValid));
    }

    public void Dispose() => played.Dispose();

    BossHuntManager Hunts => played.Game.BossHuntManager;
    /// <summary>
    /// Looked up anew at each use, so no test holds on to a model that has run out. First throws
    /// when no hunt is valid, so it must not be used after the hours that end a hunt have passed.
    /// </summary>
    BossHuntModel Hunt => Hunts.AllEvents.First(hunt => hunt.BossHuntModel.IsValid).BossHuntModel;

    [Fact]
    public void From_the_first_ticket_to_the_album()
    {
        played.Engine.Run(60);
        Shoot("00-main");
        played.Game.ShortcutManager.Open(new(ShortcutType.BOSS_HUNT));
        played.UntilOpen<BossHuntIntroWindowState>();
        played.Engine.Run(120);
        Shoot("01-intro");
        played.Engine.Tap(played.Find<BossHuntIntroWindow>().claimAndCloseButton);
        Reach<BossHuntWindowState>("02-welcome");
        played.Engine.Run(120);
        Shoot("03-hunt");

        // The number of the fight leads the names of its pictures: fight 2 gives 21-wait, 22-bite
        // and so on to 28-outcome, and then those that begin with 29.
        for (int fight = 1; fight < 4; fight++)
        {
            played.Press(
                () => played.Find<BossHuntWindow>().fightElement.fightButton,
                () => played.Window is not BossHuntWindowState
            );
            Fight($"{fight}");
            played.Engine.Tap(played.Find<BossHuntOutcomeWindow>().closeButton!);
            played.Engine.Run(60);
            Shoot($"{fight}9-after");
            Reach<BossHuntWindowState>($"{fight}9-reward");
            played.Engine.Run(40);
            Shoot($"{fight}9-way");
            played.Engine.Run(160);
            // Asked for a second time, because the way just shown can bring a reward of its own
            // that covers the hunt again.
            Reach<BossHuntWindowState>($"{fight}9-milestone");
            played.Engine.Run(60);
            Shoot($"{fight}9-hunt");
        }

        played.Engine.Tap(played.Find<BossHuntWindow>().bossCollectionButton);
        played.UntilOpen<BossCollectionsWindowState>();
        played.Engine.Run(90);
        Shoot("90-album");
    }

    /// <summary>
    /// The ticket window lies over the hunt when the hunt ends. The end is confirmed before Escape
    /// is pressed, and closing the tickets must then lead to the main screen and not back into the
    /// ended hunt.
    /// </summary>
    [Fact]
    public void A_hunt_that_has_ended_behind_another_window_is_left()
    {
        Join("ending");
        Hunts.OpenTicketsPurchaseWindow(Hunt.TicketResourceModel);
        played.UntilOpen<BossHuntTicketPurchaseWindowState>();
        played.Game.Command("Maker.Wait", ("hours", 50));
        played.Until(() => !Hunts.AllEvents.Any(hunt => hunt.BossHuntModel.IsValid));
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<MainScreenWindowState>();
    }

    /// <summary>
    /// Nothing is tapped after the hours have passed: the window of the pass must give way to the
    /// main screen by itself.
    /// </summary>
    [Fact]
    public void The_pass_of_a_hunt_that_has_ended_is_sold_no_more()
    {
        Join("pass");
        played.Engine.Tap(played.Find<BossHuntWindow>().buyBossPassButton);
        played.UntilOpen<BossHuntBossPassWindowState>();
        played.Game.Command("Maker.Wait", ("hours", 50));
        played.UntilOpen<MainScreenWindowState>();
    }

    [Fact]
    public void Who_does_not_look_how_far_he_has_come_has_what_lies_on_the_way()
    {
        Join("leaving");
        // Enough points for the whole first stretch set the way in motion. Escape comes while it
        // still plays, and the rewards must open although he has not watched it to the end.
        played.Game.Command("BossHunts.GivePoints", ("points", Hunt.SectionModels[0].MaxSectionPoints));
        played.Until(() => played.Find<BossHuntWindow>().IsPlaying);
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<RewardsWindowState>();
        Assert.False(played.Game.GameStateMachine.HasState<BossHuntWindowState>());
    }

    /// <summary>What he gets for joining is on its way then.</summary>
    [Fact]
    public void Whoever_is_led_away_from_the_welcome_is_not_called_back()
    {
        played.Game.ShortcutManager.Open(new(ShortcutType.BOSS_HUNT));
        played.UntilOpen<BossHuntIntroWindowState>();
        // Read before the claim, so that a rise shows that the gift for joining has arrived. Going
        // back follows the tap directly, without waiting for that gift.
        int tickets = Hunt.TicketResourceModel.Amount;
        played.Engine.Tap(played.Find<BossHuntIntroWindow>().claimAndCloseButton);
        played.Game.GameStateMachine.BackToMainscreen();
        played.Until(() => Hunt.TicketResourceModel.Amount > tickets);
        // These frames leave time for a late answer to open the hunt window, which must not
        // happen.
        played.Engine.Run(200);
        Assert.False(played.Game.GameStateMachine.HasState<BossHuntWindowState>());
        Assert.False(Hunt.BossHuntEventModel!.ShouldShowIntroductionPopup);
    }

    [Fact]
    public void The_last_stretch_begins_anew_and_so_is_no_end()
    {
        // The points reach the end of the last stretch. IsComplete is checked while the points
        // shown before still lag behind, and again after RefreshPreviousPoints, so that neither
        // state counts as an end.
        long end = Hunt.SectionModels[^1].MaxSectionPoints;
        played.Game.Command("BossHunts.GivePoints", ("points", $"{end}"));
        played.Until(() => Hunt.Points >= end);
        // The way there has not been shown yet.
        Assert.False(Hunt.IsComplete);
        Hunt.RefreshPreviousPoints();
        Assert.False(Hunt.IsComplete);
    }

    [Fact]
    public void Enter_leads_on_from_a_boss_that_got_away()
    {
        // Started without joining, so no hunt window lies below and Enter on the lost fight leads
        // to the main screen.
        Hunts.StartMinigame(new(Hunt, null));
        angler.Until(() => played.Window is BossHuntMinigameWindowState { IsActive: true });
        Hold(true);
        angler.WaitFor<BossHuntOutcomeFailureWindowState>();
        played.Engine.Run(60);
        played.Engine.Tap(KeyCode.Return);
        played.UntilOpen<MainScreenWindowState>();
    }

    /// <summary>The others have met its rage, against which no advice helps: they only read what has happened.</summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(8.5f, false)]
    public void Whoever_loses_his_first_boss_at_once_reads_what_he_did_wrong(float holdsOut, bool isAdvised)
    {
        Hunts.StartMinigame(new(Hunt, null));
        angler.Until(() => played.Window is BossHuntMinigameWindowState { IsActive: true });
        angler.Hold(true);
        angler.Until(() => angler.Is(MinigameStatus.FIGHTING));
        // Keeps the tension near one half until the fight has lasted for holdsOut, and then Hold
        // loses it by pulling. With 0 the first check already passes, so he loses at once; with
        // 8.5 he loses later, when no advice is expected.
        angler.Until(() =>
        {
            angler.Hold(angler.Frame.LineTension < .5f);
            return angler.Frame.TimeInStatus >= holdsOut;
        });
        Hold(true);
        angler.WaitFor<BossHuntOutcomeFailureWindowState>();
        var reason = played.Find<BossHuntOutcomeWindow>().reason!.Text;
        Assert.Contains(Phrasel.GetPhrasel("hunt.lost.tight"), reason);
        // Both cases are told that the line was too tight, but only the early loss may also
        // contain the advice from WhyLost.
        Assert.Equal(isAdvised, reason.Contains(angler.Fight!.WhyLost));
    }

    [Fact]
    public void A_boss_that_leaps_stays_in_the_window_and_its_name_makes_way()
    {
        Hunts.StartMinigame(new(Hunt, null));
        angler.Until(() => played.Window is BossHuntMinigameWindowState { IsActive: true });
        angler.Hold(true);
        angler.Until(() => angler.Is(MinigameStatus.FIGHTING));
        var name = played.Find<BossHuntMinigameBossHpElement>().Node.Get<CanvasGroup>()!;
        // The highest point starts at 0 and the alpha at 1, so that any leap and any fading
        // replaces them.
        var (highest, faintest) = (0f, 1f);
        // LargeLeap is null before the leap as well as after it. A highest point above 0 tells the
        // two apart, so the wait ends only when a leap has been seen and is over. The line is
        // steered meanwhile, to keep the fight going until then.
        angler.Until(() =>
        {
            angler.Hold(angler.Frame.LineTension < angler.Frame.ComboCenter);
            var leap = played.Game.FishingManager.Scene.LargeLeap;
            (highest, faintest) = (Math.Max(highest, leap?.YMax ?? 0), Math.Min(faintest, name.Alpha));
            return highest > 0 && leap is null;
        });
        // On a screen 1000 high, the top of the leap must lie between 800 and 1100: high enough to
        // count as a large one, and at most a tenth above the edge.
        Assert.InRange(highest, .8f * Screen.Height, 1.1f * Screen.Height);
        Assert.InRange(faintest, 0, .3f);
        // The name must not stay faint: its full alpha has to come back after the leap.
        angler.Until(() => name.Alpha == 1);
    }

    /// <summary>Its window takes a moment to come. Makers need not fight on.</summary>
    [Fact]
    public void Who_pulls_at_once_has_struck_although_the_window_of_the_fight_is_not_there_yet()
    {
        Join("at-once");
        played.Press(
            () => played.Find<BossHuntWindow>().fightElement.fightButton,
            () => played.Window is not BossHuntWindowState
        );
        // Only the status is waited for, and not the window of the fight as in other tests, so the
        // pull comes as early as the fight can take it.
        angler.Until(() => angler.Is(MinigameStatus.WAIT_FOR_ACTION));
        angler.Hold(true);
        angler.Until(() => angler.Is(MinigameStatus.FIGHTING));
        ((BossHuntMinigameProtocol)angler.Fishing.CurrentProtocol!).ForceEndMinigame();
        angler.WaitFor<BossHuntOutcomeWindowState>();
    }

    [Fact]
    public void From_the_album_one_comes_back_to_the_hunt()
    {
        // The hunt must lie below the album, so it is joined first. The album opens on the page of
        // a collection, which is why two steps back are needed.
        Join("album");
        OpenAlbumAfterNewBoss();
        // From its page to the first one, and out.
        played.Engine.Tap(KeyCode.Escape);
        played.Engine.Run(60);
        played.Engine.Tap(KeyCode.Escape);
        played.Engine.Run(120);
        Assert.True(played.Window is BossHuntWindowState { IsActive: true });
    }

    /// <summary>
    /// Shows the window of a newly caught boss without any fight and goes on to the album through
    /// its button. The album then stands on the page of that collection, so callers need one Escape
    /// to reach the first page.
    /// </summary>
    void OpenAlbumAfterNewBoss()
    {
        played.Game.BossCollectionManager.BossCollectionProfileModel!.TryGetCollection("cold", out var page);
        played.Game.GameStateMachine.ChangeState<
            BossCollectionsNewBossCaughtWindowState,
            BossCollectionsNewBossCaughtWindowModel
        >(new(page!, LiveContent.GetBossHuntBoss("lanternjaw")));
        played.UntilOpen<BossCollectionsNewBossCaughtWindowState>();
        played.Engine.Tap(played.Find<BossCollectionsNewBossCaughtWindow>().goToCollectionButton);
        played.UntilOpen<BossCollectionsWindowState>();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_album_leads_to_the_hunt_also_when_that_lies_below(bool isNew)
    {
        Join("below");
        // Either way the album ends up on its first page with the hunt below it. The button of the
        // hunt leads there directly, the new boss by way of a page.
        if (isNew)
        {
            OpenAlbumAfterNewBoss();
            // From its page to the first one.
            played.Engine.Tap(KeyCode.Escape);
        }
        else
            played.Engine.Tap(played.Find<BossHuntWindow>().bossCollectionButton);
        played.UntilOpen<BossCollectionsWindowState>();
        played.Engine.Run(90);
        played.Engine.Tap(played.Find<BossCollectionsWindow>().collectionsOverviewPanel.nextHunt.button);
        played.UntilOpen<BossHuntWindowState>();
        // A single Escape must lead from the hunt to the main screen, so neither the album nor a
        // second hunt may be left in between.
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<MainScreenWindowState>();
    }

    [Fact]
    public void Who_has_jumped_past_a_boss_reads_where_it_still_bites()
    {
        Join("alone");
        var fight = played.Find<BossHuntWindow>().fightElement;
        Shoot("alone-hunt");
        Assert.False(fight.othersBite.ActiveInTree);
        // One point into the third stretch, which has index 2, so that the first two lie behind
        // him without a fight.
        played.Game.Command("BossHunts.GivePoints", ("points", Hunt.SectionModels[2].MinSectionPoints + 1));
        played.Until(() => Hunt.CurrentSectionModel?.Index == 2);
        Reach<BossHuntWindowState>("jumped");
        // The way to the new place has to finish playing, and it can bring further rewards, hence
        // the second Reach.
        played.Until(() => !played.Find<BossHuntWindow>().IsPlaying);
        Reach<BossHuntWindowState>("jumped-far");
        Shoot("jumped-here");
        Assert.True(fight.othersBite.ActiveInTree);
        Look("hunt.missed");
        // Entering this boss in the album makes the one of stretch 1 no longer new, so the same
        // place must now read "hunt.done" instead of "hunt.missed".
        played.Game.BossCollectionManager.SendDebugAddEntryRequest("cold", "ironplate");
        played.Until(() => !Hunt.SectionModels[1].IsFeaturedBossNew);
        Look("hunt.done");

        void Look(string key)
        {
            // Ends at stretch 1, to which the checks below apply. The second Look starts where the
            // first one stopped, so going by way of stretch 0 makes the list move again.
            foreach (int stretch in (int[])[0, 1])
            {
                played.Find<BossHuntWindow>().ScrollToPlayerProgress(Hunt.SectionModels[stretch], animate: false);
                played.Engine.Run(60);
            }
            Shoot($"jumped-{key}");
            Assert.True(fight.passedText.Node.ActiveInTree);
            Assert.Equal(Phrasel.GetPhrasel(key), fight.passedText.Get<Label>()!.Text);
        }
    }

    [Fact]
    public void After_a_reward_of_the_album_the_next_one_is_shown()
    {
        var album = played.Game.BossCollectionManager;
        // Entries for two bosses of the collection stand in for catches, so that its first reward
        // can be claimed below.
        album.SendDebugAddEntryRequest("cold", "mossback");
        album.SendDebugAddEntryRequest("cold", "lanternjaw");
        played.Until(() => album.BossCollectionProfileModel?.Contains("lanternjaw") == true);
        album.BossCollectionProfileModel!.TryGetCollection("cold", out var page);
        album.OpenBossCollectionWindow(null, true, page);
        played.UntilOpen<BossCollectionsWindowState>();
        played.Engine.Run(60);
        var reward = played.Find<BossCollectionsWindow>().collectionDetailsPanel.rewardsPreviewElement;
        // Same asks for the very object, not an equal one. The preview must go from Thresholds[0]
        // to Thresholds[1] of this page by itself, without the album being opened again.
        Assert.Same(page!.Thresholds[0], reward.Model);
        played.Engine.Tap(reward.claimButton);
        played.Until(() => page.Thresholds[0].IsClaimed);
        Reach<BossCollectionsWindowState>("claimed");
        Shoot("claimed-next");
        Assert.Same(page.Thresholds[1], reward.Model);
    }

    [Fact]
    public void A_boss_that_he_lacks_leads_to_its_hunt_or_says_when_that_begins()
    {
        Look();
        played.Engine.Tap(played.Find<BossCollectionsBossDetailsWindow>().nextHunt.button);
        played.UntilOpen<BossHuntIntroWindowState>();
        played.Game.GameStateMachine.BackToMainscreen();
        played.ReachMainScreen();
        played.Game.Command("Maker.Wait", ("hours", 50));
        // The hours end the running hunt, and the next one must be known but not yet begun. The
        // pattern is also false while NextHunt is null, so the wait simply goes on.
        played.Until(() => Hunts.NextHunt is { Status.State: EventState.Approaching });
        Look();
        Assert.True(played.Find<BossCollectionsBossDetailsWindow>().nextHunt.begins.Node.ActiveInTree);

        // Opens the album on the page of the collection and then the details of a boss there. It
        // is used both while the hunt runs, when the button leads to it, and before the next one,
        // when the time of its beginning shows.
        void Look()
        {
            var album = played.Game.BossCollectionManager;
            album.BossCollectionProfileModel!.TryGetCollection("cold", out var page);
            album.OpenBossCollectionWindow(null, true, page);
            played.UntilOpen<BossCollectionsWindowState>();
            played.Engine.Tap(played.Find<BossCollectionBossEntryElement>().button);
            played.UntilOpen<BossCollectionsBossDetailsWindowState>();
        }
    }

    [Fact]
    public void A_maker_has_points_tickets_and_the_pass_at_a_press()
    {
        // Both settings are static and outlive this game, so the finally block turns them off even
        // when a check fails; otherwise other tests would run with them on. They are set before
        // the hunt window is opened.
        Config.File.Modify("debugControlsEnabled", true);
        Config.DebugButtonsShown = true;
        try
        {
            Join("maker");
            int tickets = Hunt.TicketResourceModel.Amount;
            played.Engine.Tap(played.Find<BossHuntWindow>().debugGrant1000Tickets);
            played.Until(() => Hunt.TicketResourceModel.Amount == tickets + 1000);
            played.Engine.Tap(played.Find<BossHuntWindow>().debugGrantBossPass);
            played.Until(() => Hunt.BossPassBought);
            Shoot("maker-buttons");
            played.Engine.Tap(played.Find<BossHuntWindow>().debugPointsButtons[0]);
            // The total must be exactly 10, so this also relies on no points having been won
            // before.
            played.Until(() => Hunt.Points == 10);
        }
        finally
        {
            Config.DebugButtonsShown = false;
            Config.File.Modify("debugControlsEnabled", false);
        }
    }

    /// <summary>What a fight with a boss must not touch.</summary>
    sealed record Belongings(
        string Water,
        string Fishery,
        string Rod,
        string Line,
        string Lure,
        int LuresLeft,
        int Coins,
        int Pearls
    );

    /// <summary>
    /// Gathers the state anew at each use. Records compare by value, so a single Assert covers all
    /// eight entries, and its message shows both sides. Tackle and the lure must be there, which is
    /// why callers wait for IsEquipmentLoaded before the first use.
    /// </summary>
    Belongings Own
    {
        get
        {
            var (game, player) = (played.Game, played.Game.PlayerManager.Player);
            return new(
                played.Find<FisheryScene>().Bundle,
                game.FisheryManager.CurrentFisheryModel!.Id,
                PathOf(game.EquipmentManager.Rod),
                PathOf(game.FisheryManager.Tackle!.Line.Strand),
                PathOf(game.EquipmentManager.Lure),
                player.Equipment.LureModel!.Amount,
                player.Resources.SoftCurrency.Amount,
                player.Resources.HardCurrency.Amount
            );
        }
    }

    /// <summary>
    /// Finds the path under which a picture is held, so that belongings are compared by path and
    /// not by object: after a restart the same picture is another object. The picture must be held
    /// at that moment.
    /// </summary>
    static string PathOf(Art? picture) => AssetFiles.HeldNow<Art>().Find(held => held.Asset == picture).Path;

    [Fact]
    public void Whatever_ends_a_fight_the_player_has_his_own_water_and_gear_back()
    {
        played.Until(() => played.Game.EquipmentManager.IsEquipmentLoaded);
        // Taken once, before the first fight, and compared after each way, so that small changes
        // cannot add up unseen from one fight to the next.
        var before = Own;
        (string Name, Action Way)[] ways =
        [
            ("won", () => Steer()),
            ("too tight", () => Hold(true)),
            ("too slack", () => Hold(false)),
            ("never struck", () => { }),
            ("left for the main screen", () => played.Game.GameStateMachine.BackToMainscreen()),
            ("the fight is thrown away", () => played.Game.FishingManager.DisposeMinigame()),
        ];
        foreach (var (name, way) in ways)
        {
            Hunts.StartMinigame(new(Hunt, null));
            angler.Until(() => played.Window is BossHuntMinigameWindowState { IsActive: true });
            // Read when the fight is already on, so its ticket has been paid. With 4 left now, 5
            // are expected after "never struck" and 4 after each of the other ways.
            int tickets = Hunt.TicketResourceModel.Amount;
            // Water and rod must differ during the fight, or finding them the same afterwards
            // would prove nothing.
            Assert.NotEqual(before.Water, Own.Water);
            Assert.NotEqual(before.Rod, Own.Rod);
            way();
            // A fight that is played out brings an outcome window, while one that is left or
            // thrown away just becomes null, so either of the two ends the wait.
            angler.Until(() => angler.Fight is null || played.Window is IMinigameOutcomeState { IsActive: true });
            played.Game.GameStateMachine.BackToMainscreen();
            played.ReachMainScreen();
            played.Until(() => played.Game.EquipmentManager.IsEquipmentLoaded && angler.Fight is null);
            // The water is waited for separately from the gear, since its scene may come back
            // later.
            played.Until(() => Own.Water == before.Water);
            // The name stands on both sides only so that a failure tells which way it was.
            Assert.Equal((name, before), (name, Own));
            // Who has missed the bite has seen no fight.
            int left = name == "never struck" ? tickets + 1 : tickets;
            Assert.Equal((name, left), (name, Hunt.TicketResourceModel.Amount));
        }

        // The program ends in the middle of one.
        Hunts.StartMinigame(new(Hunt, null));
        angler.Until(() => played.Window is BossHuntMinigameWindowState { IsActive: true });
        // Nothing ends this fight in an orderly way, so the player's own things must come from
        // what the restarted game loads. Tickets are no part of Belongings and are not compared
        // here.
        played.Restart();
        played.ReachMainScreen();
        played.Until(() => played.Game.EquipmentManager.IsEquipmentLoaded);
        Assert.Equal(before, Own);
    }

    /// <summary>Strikes, and then doesn't move.</summary>
    void Hold(bool tight)
    {
        // The strike needs a pull in either case, so "tight" decides only from FIGHTING on: true
        // keeps pulling, and false lets the line go slack.
        angler.Hold(true);
        angler.Until(() => angler.Is(MinigameStatus.FIGHTING));
        angler.Hold(tight);
        // The pattern does not match null, so the wait also ends when the fight itself is gone,
        // and not only when it has a result.
        angler.Until(() => angler.Fight is not { MinigameResult: MinigameResult.NONE });
        // Lets go in the end, so that no pull is carried over into the next fight.
        angler.Hold(false);
    }

    /// <summary>
    /// Wins one fight that has already been started and leaves its outcome window open for the
    /// caller to close.
    /// </summary>
    void Fight(string name)
    {
        angler.Until(() => played.Window is BossHuntWaitForCatchState);
        played.Engine.Run(130);
        Shoot($"{name}1-wait");
        angler.Until(() => played.Window is BossHuntMinigameWindowState { IsActive: true });
        played.Engine.Run(10);
        Shoot($"{name}2-bite");
        // Pictures 3 to 6 are taken when TimeInStatus passes 3, 6, 9 and 12, as 3 * (next - 2)
        // gives for each. A shorter fight leaves the later ones out, and 7 stays free for the
        // lift.
        int next = 3;
        Steer(() =>
        {
            if (next < 7 && angler.Is(MinigameStatus.FIGHTING) && angler.Frame.TimeInStatus > 3 * (next - 2))
                Shoot($"{name}{next++}-fight");
        });
        angler.Until(() => angler.Is(MinigameStatus.PULL_OUT));
        played.Engine.Run(40);
        Shoot($"{name}7-lift");
        angler.WaitFor<IMinigameOutcomeState>();
        // They are counted up from nothing, and never seen before.
        var points = played.Find<BossHuntOutcomeWindow>().totalScore;
        // In each frame the number may stay or grow, but neither fall nor pass the final value:
        // after 40, 55 is fine and 39 fails. int.Parse takes plain digits, so a text with
        // thousands separators would throw here.
        for (int frame = 0, counted = 0; frame < 180; frame++)
        {
            played.Engine.Run(1);
            int now = int.Parse(points.text.Text);
            Assert.InRange(now, counted, (int)points.Model.Value);
            counted = now;
        }
        Shoot($"{name}8-outcome");
    }

    /// <summary>Keeps the line where the boss tires, wherever that is.</summary>
    void Steer(Action? eachFrame = null)
    {
        angler.Hold(true);
        // Pulls below ComboCenter and lets go at or above it, so the tension swings around that
        // point even when it moves. The callback runs first in each check, before the strike has
        // led to FIGHTING too, so it must look at the status itself. A fight that has become null
        // ends the loop as well.
        angler.Until(() =>
        {
            eachFrame?.Invoke();
            if (angler.Is(MinigameStatus.FIGHTING))
                angler.Hold(angler.Frame.LineTension < angler.Frame.ComboCenter);
            return angler.Fight is not { MinigameResult: MinigameResult.NONE };
        });
        angler.Hold(false);
    }

    /// <summary>As who has never been there.</summary>
    void Join(string name)
    {
        played.Game.ShortcutManager.Open(new(ShortcutType.BOSS_HUNT));
        // The intro is expected here, so this is for the first visit to a hunt only.
        played.UntilOpen<BossHuntIntroWindowState>();
        played.Engine.Tap(played.Find<BossHuntIntroWindow>().claimAndCloseButton);
        Reach<BossHuntWindowState>(name);
    }

    /// <summary>Takes what is offered on the way to this window.</summary>
    void Reach<T>(string name)
        where T : IState
    {
        // Counts the windows met on the way, so that their pictures keep apart: the first is
        // called by the plain name, the next ones get "-2" and "-3". When the wanted window is
        // there at once, no picture is taken.
        int shots = 0;
        played.Until(() =>
        {
            // As long as something blocks or the state is changing, a tap could be lost or meet
            // the wrong window, so nothing is done yet.
            if (played.Game.WindowManager.IsBlocking || played.Game.GameStateMachine.IsChanging)
                return false;
            // Gives the window time to settle and a following one time to come up before it is
            // judged.
            played.Engine.Run(90);
            if (played.Window is T { IsActive: true })
                return true;
            Shoot($"{name}{(shots++ == 0 ? "" : $"-{shots}")}");
            switch (played.Window)
            {
                case SingleRewardWindowState:
                    played.Engine.Tap(played.Find<MainSingleRewardsView>().claimButton);
                    break;
                case BoosterSummaryState:
                    played.Engine.Tap(played.Find<BoosterSummaryMainView>().claimAllButton);
                    break;
                case BoosterCardsState:
                    played.Engine.Tap(KeyCode.Space);
                    break;
                // Any other window is closed with Escape. Each check deals with one window and
                // returns false, so a row of rewards is worked off one after the other until the
                // wanted window is active.
                default:
                    played.Engine.Tap(KeyCode.Escape);
                    break;
            }
            return false;
        });
    }

    void Shoot(string name) => played.Shoot($"hunt/{name}");
}
