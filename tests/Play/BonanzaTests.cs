/*
 * Plays the visit of the guest "bonanza" through its windows: a round is bought, a card revealed,
 * its fish fished for at the water, and the round left or outlived by its visit. The constructor
 * brings each test to the open round window, so a test starts with a paid round whose first card
 * is still unturned. GoToWater and then Cast lead on from there, and Angler plays the fight.
 * Several tests end by checking that Refusals has stayed empty.
 */
using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.Events;
using Tarnhook.Features.Guests;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fight;
using Tarnhook.Gear;
using Tarnhook.Protocol;
using Tarnhook.Rules.Guests;
using Tarnhook.Server.Developers;
using Tarnhook.Tests.Play.Fishing;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>The seal's cards: what their ladder shows, and with what the fish behind them are caught.</summary>
public sealed class BonanzaTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so each has a game and a round
    /// of its own.
    /// </summary>
    readonly PlayedGame played = new(new Trial(30, DayOfWeek.Tuesday));

    readonly Angler angler;

    /// <summary>
    /// The round is there as soon as CurrentRound is set, which is what the press on the price
    /// waits for. Its window comes after that and is waited for separately, since the tests look
    /// for their buttons in it.
    /// </summary>
    public BonanzaTests()
    {
        angler = new(played);
        played.ReachMainScreen();
        played.Game.Command("Welcome.Call", ("guest", "bonanza"));
        played.Until(() => Bonanza.Visit.IsOn);
        Bonanza.OnBonanzaClicked();
        played.UntilOpen<ConfirmBuyPopupState>();
        played.Press(() => played.Find<ConfirmBuyPopup>().priceButton, () => Bonanza.CurrentRound is not null);
        played.UntilOpen<BonanzaRoundWindowState>();
    }

    /// <summary>
    /// xUnit calls this after a failed test too, so the game is closed either way.
    /// </summary>
    public void Dispose() => played.Dispose();

    BonanzaManager Bonanza => played.Game.BonanzaManager;

    /// <summary>
    /// Goes from the choice of a fish to its water, improves the lure in the upgrade window and
    /// comes back. The lure is made unusable only at the very end, because the steps before it need
    /// it.
    /// </summary>
    [Fact]
    public void At_the_water_the_lure_can_be_made_better_before_the_cast()
    {
        // RedrawModel is read right after the draw, so the draw must have ended. Choosing
        // OldFishId takes the fish without asking for a redraw.
        Wait(Bonanza.OnRoundDrawFishStart());
        string fish = Bonanza.CurrentRound!.RedrawModel!.OldFishId;
        Wait(Bonanza.OnRoundRedrawFishChosen(fish));
        var lure = Bonanza.LureFor(fish)!;
        Assert.Equal(fish, lure.Fish!.Id);
        // The window at the water is entered directly with the current round, not by way of the
        // reveal window.
        played.Game.GameStateMachine.ChangeState<BonanzaMainscreenWindowState, BonanzaRoundModel>(Bonanza.CurrentRound);
        played.UntilOpen<BonanzaMainscreenWindowState>();
        var water = played.Find<BonanzaMainscreenWindow>();
        Assert.Equal(lure, water.lureCard.Model.LureModel);

        // The cards are what makes the fuse button appear. The level is read before the upgrade,
        // so that any rise can be measured against it.
        played.Game.Command("LureBox.Give", ("lure", lure.Id), ("cards", 500));
        played.Until(() => water.fuseButton.Node.Active);
        int level = lure.Level;
        played.Press(() => water.fuseButton, () => played.Game.GameStateMachine.CurrentState is CardUpgradeWindowState);
        played.UntilOpen<CardUpgradeWindowState>();
        played.Press(() => played.Find<CardUpgradeWindowMainView>().upgradeButton, () => lure.Level > level);
        played.Press(
            () => played.Find<CardUpgradeWindowMainView>().closeButton,
            () => played.Game.GameStateMachine.CurrentState is BonanzaMainscreenWindowState
        );
        played.UntilOpen<BonanzaMainscreenWindowState>();
        // The detour to the upgrade must leave the round at the same fish.
        Assert.Equal(fish, Bonanza.CurrentRound!.GetCurrentBonanzaRoundFish()!.FishId);

        // Whose own lure cannot be used is fished for with another one of its water.
        lure.Update(0);
        var other = Bonanza.LureFor(fish)!;
        Assert.True(other.IsAvailable);
        Assert.Equal(lure.Fishery, other.Fishery);
    }

    /// <summary>On the next day he is there again, with another round.</summary>
    [Fact]
    public void Nobody_is_kept_at_the_table_of_a_guest_who_has_gone()
    {
        // A day passes while the round window is open. After the popup is closed, that window must
        // be gone from all the states, not just from the top, although the guest's next visit is
        // already on.
        played.Game.Command("Maker.Wait", ("hours", 24));
        played.UntilOpen<SimplePopupState>();
        played.Engine.Run(60);
        played.Engine.Tap(KeyCode.Escape);
        played.Until(() => !played.Game.GameStateMachine.States.Any(state => state is BonanzaRoundWindowState));
        Assert.True(Bonanza.Visit.IsOn);
    }

    /// <summary>Ours ends each round with the visit.</summary>
    [Fact]
    public void Where_a_round_outlives_the_visit_it_goes_on_and_leaving_it_brings_what_was_reached()
    {
        // Points are landed while the visit is still on, so that leaving the round later has
        // something to bring.
        played.Game.Command("Bonanza.Land", ("points", 50_000));
        // The message ends the visit but must not end the round. A further draw and the window
        // that is still open show that the round goes on.
        played.Game.Command(
            "Maker.Say",
            ("message", nameof(BonanzaEventAvailabilityNotification)),
            ("values", """{"availability": {"status": "UNAVAILABLE"}}""")
        );
        played.Until(() => !Bonanza.Visit.IsOn);
        played.Engine.Run(60);
        Wait(Bonanza.OnRoundDrawFishStart());
        Assert.IsType<BonanzaRoundWindowState>(played.Window);
        // Leaving is what ends the round here: the reward opens, and only then may CurrentRound be
        // null.
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<SingleRewardWindowState>();
        Assert.Null(Bonanza.CurrentRound);
        Assert.Empty(played.Refusals);
    }

    [Fact]
    public void A_step_of_the_ladder_shows_all_that_it_brings_side_by_side()
    {
        // The rewards of all thresholds are combined into a single step, which gives the ladder
        // several things to lay out in one row.
        var reward = RewardContentModel.Combine(Bonanza.CurrentRound!.Thresholds.Select(step => step.Reward));
        var ladder = played.Find<BonanzaLadder>();
        ladder.Setup([new(new BonanzaRoundThreshold { minFishingScore = 12_000 }, reward, 1)]);
        played.Engine.Run(2);
        var things = new List<SimpleRewardElement>();
        ladder.Node.All(things);
        Assert.Equal(reward.PackElementModels.Select(each => each.PackId), things.Select(thing => thing.Model.ItemId));
        var places = things.ConvertAll(thing => thing.Node.RectIn(ladder.Node));
        // Each thing may reach at most one unit into its right neighbour. If one lies from 0 to
        // 40, the next may start at 39 but not at 38.
        Assert.All(
            places.Zip(places.Skip(1)),
            pair => Assert.True(pair.First.X + pair.First.Width <= pair.Second.X + 1)
        );

        // Each tells about itself.
        played.Press(
            () => things.Find(thing => thing.Model.ItemId == "pack.small"),
            () => played.Game.GameStateMachine.CurrentState is not BonanzaRoundWindowState
        );
    }

    /// <summary>
    /// The card is revealed and a redraw asked for, so that both fish lie side by side. The keys
    /// are pressed only when the part below can be used again, because during the turning they
    /// would prove nothing.
    /// </summary>
    [Fact]
    public void No_key_chooses_between_a_fish_and_the_one_that_was_paid_for()
    {
        played.Press(
            () => played.Find<BonanzaRoundWindow>().revealButton,
            () => played.Window is BonanzaLureRevealWindowState
        );
        played.UntilOpen<BonanzaLureRevealWindowState>();
        var cards = played.Find<BonanzaLureRevealWindow>();
        played.Until(() => cards.below.Interactable);
        played.Press(() => cards.redrawButton.button, () => cards.newSide.Active);
        played.Until(() => cards.below.Interactable);
        played.Engine.Run(30);
        played.Engine.Tap(KeyCode.Space);
        played.Engine.Tap(KeyCode.Return);
        // A part below that can still be used is taken as the sign that neither key has chosen.
        Assert.True(cards.below.Interactable);
    }

    /// <param name="framesOfFlight">The last one is the very frame in which the card lands.</param>
    [Theory]
    [InlineData(3)]
    [InlineData(29)]
    public void Who_has_chosen_a_card_gets_to_its_water_whatever_he_presses_on_the_way(int framesOfFlight)
    {
        played.Press(
            () => played.Find<BonanzaRoundWindow>().revealButton,
            () => played.Window is BonanzaLureRevealWindowState
        );
        played.UntilOpen<BonanzaLureRevealWindowState>();
        var card = played.Find<BonanzaLureRevealWindow>();
        played.Until(() => card.below.Interactable);
        // The choice is raised as the event itself, so that the frames of the flight are counted
        // from here.
        card.FishChosen.Invoke(Bonanza.CurrentRound!.RedrawModel!.OldFishId);
        for (int frame = 0; frame < framesOfFlight; frame++)
        {
            // The server answers while the card still flies.
            Thread.Sleep(30);
            // One frame follows each pause of 30 ms, so Escape comes after at least 90 ms in the
            // first case and 870 ms in the second.
            played.Engine.Run(1);
        }
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<BonanzaMainscreenWindowState>();
        // The round window must still be among the states, so that there is a round to come back
        // to from the water.
        Assert.Contains(played.Game.GameStateMachine.States, state => state is BonanzaRoundWindowState);
    }

    /// <summary>Turns the next card and goes to the water of its fish.</summary>
    BonanzaRoundFishModel GoToWater()
    {
        // Fetched before the card is turned and handed back, so that a test can later see on the
        // same object what has become of it.
        var card = Bonanza.CurrentRound!.GetCurrentBonanzaRoundFish()!;
        played.Press(
            () => played.Find<BonanzaRoundWindow>().revealButton,
            () => played.Window is BonanzaLureRevealWindowState
        );
        played.UntilOpen<BonanzaLureRevealWindowState>();
        // Looked for with a null check, so that a window that is not in the tree gives no button
        // instead of an exception.
        played.Press(
            () => SceneTree.Top.Below<BonanzaLureRevealWindow>()?.leftFishChoseButton,
            () => played.Window is BonanzaMainscreenWindowState
        );
        played.UntilOpen<BonanzaMainscreenWindowState>();
        return card;
    }

    /// <summary>
    /// Needs the window at the water to be open. It returns while the fight still waits for a catch
    /// and can be cancelled, so the caller decides between taking the cast back and waiting for the
    /// bite.
    /// </summary>
    void Cast()
    {
        played.Engine.Run(30);
        played.Engine.Tap(played.Find<BonanzaMainscreenWindow>().castButton);
        angler.Until(() => angler.Is(MinigameStatus.WAIT_FOR_CATCH) && angler.Fishing.CurrentManager!.CanCancel);
        played.Engine.Run(10);
    }

    [Fact]
    public void A_cast_taken_back_before_the_bite_costs_nothing_and_brings_the_same_fish_again()
    {
        var card = GoToWater();
        // Repeated four times, so that a cost or a change of fish that shows only after several
        // casts is found too. The 60 frames give a toast the time to appear before its absence is
        // checked.
        for (int cast = 0; cast < 4; cast++)
        {
            Cast();
            Assert.Equal(card.FishId, angler.Fight!.MainFish.Fish!.Id);
            played.Engine.Tap(KeyCode.Escape);
            played.UntilOpen<BonanzaMainscreenWindowState>();
            played.Engine.Run(60);
            Assert.Null(SceneTree.Top.Below<ToastElement>());
        }
        Assert.True(card.IsLureUnused);
        Assert.Empty(played.Refusals);
    }

    [Fact]
    public void A_catch_says_what_it_counts_on_the_ladder()
    {
        var card = GoToWater();
        Cast();
        angler.WaitForBite();
        angler.Land();
        played.UntilOpen<MinigameOutcomeState>();
        played.Engine.Run(60);
        played.Shoot("bonanza-catch");
        // A score of zero would let the next check pass with "+0", so it is ruled out first.
        Assert.True(card.FishingScore > 0);
        // N0 groups the thousands and drops decimals: 12000 reads "+12,000" in an English culture.
        Assert.Equal($"+{card.FishingScore:N0}", SceneTree.Top.Below<CatchNewsView>()!.gain.Text);
    }

    /// <summary>
    /// The same fish is lost twice. After the first loss, given up or missed, he stands at the
    /// water again with a toast and the same fish on the next cast; after the second, the round
    /// window opens.
    /// </summary>
    [Theory]
    [InlineData("given up")]
    [InlineData("missed")]
    public void A_fish_that_got_away_is_still_there_once_and_then_the_next_card_follows(string how)
    {
        var card = GoToWater();
        Cast();
        angler.WaitForBite();
        if (how == "given up")
        {
            played.Engine.Tap(KeyCode.Escape);
            angler.GiveUp();
        }
        else
        {
            // Nothing is pulled after the bite, so the fish is missed simply by waiting.
            played.UntilOpen<MinigameOutcomeFailedState>();
            // Nothing hurries him on: he has the time to read that he may try again.
            played.Engine.Run(600);
            var lost = played.Find<MinigameOutcomeFailedWindow>();
            Assert.NotEmpty(lost.comfort.Text);
            played.Engine.Tap(lost.freeRestartButton);
        }
        played.UntilOpen<BonanzaMainscreenWindowState>();
        played.Until(() => SceneTree.Top.Below<ToastElement>() is not null);
        played.Engine.Run(30);
        played.Shoot("bonanza-still-there");

        Cast();
        Assert.Equal(card.FishId, angler.Fight!.MainFish.Fish!.Id);
        angler.WaitForBite();
        played.Engine.Tap(KeyCode.Escape);
        angler.GiveUp();
        played.UntilOpen<BonanzaRoundWindowState>();
        played.Engine.Run(60);
        played.Shoot("bonanza-lost");
        // After the second loss the lure counts as used, unlike after a cast that was taken back.
        Assert.False(card.IsLureUnused);
        Assert.Empty(played.Refusals);
    }

    /// <summary>
    /// Two ways out of a round with no card turned: Escape, or the give-up button with the loss
    /// accepted.
    /// </summary>
    [Theory]
    [InlineData("back")]
    [InlineData("end")]
    public void Whoever_leaves_before_the_first_card_has_his_tokens_back(string way)
    {
        // The purchase in the constructor is already done, so "paid" is the balance after paying
        // and not the price. Were the price 300 and 200 left, 500 would be expected at the end.
        var tokens = Bonanza.Money.First();
        int paid = tokens.Amount;
        if (way == "back")
            played.Engine.Tap(KeyCode.Escape);
        else
        {
            played.Engine.Tap(played.Find<BonanzaRoundWindow>().giveUpButton);
            played.AcceptLoss();
        }
        played.UntilOpen<MainScreenWindowState>();
        played.Until(() => tokens.Amount == paid + BonanzaRules.Price);
        played.Engine.Run(40);
        played.Shoot($"bonanza-left-{way}");
        Assert.Null(Bonanza.CurrentRound);
        Assert.Empty(played.Refusals);
    }

    /// <summary>
    /// Keeps the game going until the task has ended instead of blocking on it. GetResult then
    /// returns at once and throws the task's own exception if it failed, without an
    /// AggregateException around it.
    /// </summary>
    void Wait(Task task)
    {
        played.Until(() => task.IsCompleted);
        task.GetAwaiter().GetResult();
    }
}
