using Tarnhook.Debug;
using Tarnhook.Engine;
using Tarnhook.Fishing.Fight;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Play.Fishing;

/// <summary>However a fight ends, the player stands before the main screen or a new cast, and has what he has earned.</summary>
[Trait("Speed", "Slow")]
public sealed class FightEndsTest : IClassFixture<FightEndsTest.Shared>
{
    /// <summary>One game for all of them.</summary>
    public sealed class Shared : IDisposable
    {
        public PlayedGame Game { get; } = new();

        public void Dispose() => Game.Dispose();
    }

    readonly PlayedGame played;
    readonly Angler angler;

    public FightEndsTest(Shared shared)
    {
        played = shared.Game;
        angler = new(played);
        played.ReachMainScreen();
    }

    int Coins => played.Game.PlayerManager.Player.Resources.SoftCurrency.Amount;

    [Fact]
    public void A_catch_is_paid_once_and_another_cast_follows()
    {
        var before = Coins;
        angler.Catch();
        var first = angler.Fight!;
        var reward = first.FinishedModel!.SoftCurrencyReward;
        Assert.True(reward > 0);
        Assert.Equal(before + reward, Coins);

        // Impatient: one press before everything is told is enough, and a second one does no harm.
        var window = played.Find<MinigameOutcomeWindow>();
        // The first of its kind has the screen for itself for a second.
        angler.Until(() => window.windowPanel.RectIn(window).XMax < window.Node.Rect.XMax);
        Assert.True(window.blende.Node.ActiveInTree);
        played.Engine.Tap(window.castAgainButton);
        played.Engine.Tap(window.castAgainButton);
        var place = Pointer.Position;
        CastsAgain(first);
        Assert.Equal(before + reward, Coins);

        // His hand is there before the button is.
        angler.Land();
        angler.WaitFor<MinigameOutcomeState>();
        var second = angler.Fight!;
        reward += second.FinishedModel!.SoftCurrencyReward;
        angler.Until(() => window.castAgainButton.Reacts);
        played.Engine.Tap(place);
        CastsAgain(second);

        angler.Land();
        angler.WaitFor<MinigameOutcomeState>();
        reward += angler.Fight!.FinishedModel!.SoftCurrencyReward;
        angler.Until(() => !window.blende.Node.ActiveInTree);
        played.Engine.Tap(played.Find<MinigameOutcomeWindow>().claimButton);
        BackOnTheMainScreen();
        Assert.Equal(before + reward, Coins);

        void CastsAgain(MinigameModel after)
        {
            angler.Until(() => angler.Fight is { } next && next != after);
            angler.WaitForBite();
        }
    }

    [Fact]
    public void Pictures_of_a_fight_go_when_nobody_fishes_any_more()
    {
        angler.Cast();
        angler.WaitForBite();
        angler.Lose(tight: false);
        angler.WaitFor<MinigameOutcomeFailedState>();
        played.Engine.Run(30);
        var held = Held();
        played.Engine.Tap(KeyCode.Escape);
        BackOnTheMainScreen();
        // Four splashes, and the water below the boat for the scene and for the window.
        played.Until(() => Held() == held - 6);

        // Games of other tests may have left some behind.
        static int Held() =>
            AssetFiles
                .HeldNow<Art>()
                .Where(each => each.Path == "effects/splash" || each.Path.EndsWith("/deep"))
                .Sum(each => each.Users);
    }

    [Fact]
    public void The_whole_water_strikes_reels_and_hurries()
    {
        angler.Cast();
        angler.WaitForBite();
        played.Engine.Run(2);
        var sky = new System.Numerics.Vector2(700, 900);
        played.Engine.Press(sky);
        angler.Until(() => angler.Is(MinigameStatus.FIGHTING));
        Assert.True(angler.Frame.InputPressed);
        played.Engine.Release();
        played.Engine.Run(5);
        Assert.False(angler.Frame.InputPressed);

        angler.Land();
        angler.Until(() => angler.Is(MinigameStatus.PULL_OUT));
        var (step, share) = (angler.Frame.Step, angler.Frame.StatusProgress);
        played.Engine.Tap(sky);
        angler.Until(() => angler.Frame.Step >= step + 10 || !angler.Is(MinigameStatus.PULL_OUT));
        Assert.True(!angler.Is(MinigameStatus.PULL_OUT) || angler.Frame.StatusProgress - share > .25f);
        angler.WaitFor<MinigameOutcomeState>();
        played.Engine.Tap(KeyCode.Escape);
        BackOnTheMainScreen();
    }

    [Fact]
    public void Who_looks_at_something_else_while_the_catch_is_told_can_go_on_afterwards()
    {
        angler.Catch();
        played.Engine.Run(30);
        played.Game.PlayerManager.OpenPlayerSettingsWindow();
        angler.Until(() => played.Window is { IsActive: true } and not MinigameOutcomeState);
        played.Engine.Run(600);
        played.Engine.Tap(KeyCode.Escape);
        angler.WaitFor<MinigameOutcomeState>();
        played.Engine.Run(60);
        played.Engine.Tap(KeyCode.Escape);
        BackOnTheMainScreen();
    }

    /// <summary>Other servers give something of its own for a boss.</summary>
    sealed class Bounty : StubRequestProcessor
    {
        public Bounty(long id)
        {
            Inspect<FinishFishingReply>(reply =>
            {
                reply.successInfo!.mainFish!.bossReward = new()
                {
                    id = id,
                    mainPart = new() { id = 1 },
                };
                return true;
            });
            Answer<ClaimRewardPartRequest>(request =>
            {
                Claimed.Add(request.rewardId);
                return
                [
                    new ClaimRewardPartReply { claimedRewardId = request.rewardId, claimedPartId = request.partId },
                ];
            });
        }

        public List<long> Claimed { get; } = [];
    }

    [Theory]
    [InlineData(4711, false)]
    [InlineData(4712, true)]
    public void Who_has_caught_a_boss_has_its_reward_wherever_he_goes(long id, bool isLedAway)
    {
        Bounty bounty = new(id);
        played.Game.ConnectionManager.Add(bounty);
        angler.Catch();
        if (isLedAway)
            played.Game.GameStateMachine.BackToMainscreen();
        else
            played.Engine.Tap(KeyCode.Escape);
        BackOnTheMainScreen();
        (bounty.DisableRequests, bounty.DisableResponses) = (true, true);
        Assert.Single(bounty.Claimed, id);
    }

    [Fact]
    public void The_quickest_tap_strikes()
    {
        angler.Cast();
        angler.WaitForBite();
        played.Engine.Run(2);
        played.Engine.Flick(KeyCode.Space);
        played.Engine.Run(10);
        Assert.True(angler.Is(MinigameStatus.FIGHTING));
        Assert.False(angler.Frame.InputPressed);
        LetGo();
    }

    [Theory]
    [InlineData(MinigameResult.FAILURE_FAILED_TO_HOOK_UP)]
    [InlineData(MinigameResult.FAILURE_LINE_TENSION_TOO_LOW)]
    [InlineData(MinigameResult.FAILURE_LINE_TENSION_TOO_HIGH)]
    public void A_lost_fish_is_explained_and_can_be_tried_again(MinigameResult result)
    {
        angler.Cast();
        angler.WaitForBite();
        if (result == MinigameResult.FAILURE_FAILED_TO_HOOK_UP)
            angler.Until(() =>
            {
                // A beginner's first fish waits for him; this one does not.
                angler.Fishing.ResumeMinigame();
                return played.Window is MinigameOutcomeFailedState { IsActive: true };
            });
        else
            angler.Lose(tight: result == MinigameResult.FAILURE_LINE_TENSION_TOO_HIGH);
        Assert.Equal(result, angler.Fight!.MinigameResult);
        Assert.IsType<DefaultFishingMinigameFinishedModel>(angler.Fight.FinishedModel);
        Assert.Equal(0, angler.Fight.FinishedModel.SoftCurrencyReward);
        var lost = angler.Fight;
        played.Engine.Run(30);
        var again = played.Find<MinigameOutcomeFailedWindow>().freeRestartButton;
        // The same fish again has a price: no key presses that.
        played.Engine.Tap(KeyCode.Down);
        Assert.Same(again.Node, Keyboard.Focus);
        played.Engine.Tap(again);
        angler.Until(() => angler.Fight is { } next && next != lost && angler.Is(MinigameStatus.WAIT_FOR_CATCH));
        LetGo();
    }

    [Fact]
    public void Who_still_taps_for_the_fight_sees_how_it_has_ended()
    {
        const int Second = 60;
        angler.Cast();
        angler.WaitForBite();
        angler.Lose(tight: false);
        // Whoever has read it goes on with one press.
        var lost = angler.Fight;
        played.Engine.Run(Second);
        played.Engine.Flick(KeyCode.Space);
        angler.Until(() => angler.Fight is { } next && next != lost);
        angler.WaitForBite();

        // Whoever never stops gets on, too, but not before he could have seen it.
        var seen = 0;
        while (seen == 0 || played.Window is IMinigameOutcomeState)
        {
            played.Engine.Flick(KeyCode.Space);
            for (var i = 0; i < .6f * Second; i++)
            {
                played.Engine.Run(1);
                seen += played.Window is IMinigameOutcomeState ? 1 : 0;
            }
        }
        Assert.InRange(seen, 2 * Second, 12 * Second);
        angler.Until(() => angler.Is(MinigameStatus.WAIT_FOR_CATCH));
        LetGo();
    }

    [Theory]
    [InlineData(MinigameStatus.WAIT_FOR_CATCH)]
    [InlineData(MinigameStatus.WAIT_FOR_ACTION)]
    [InlineData(MinigameStatus.FIGHTING)]
    public void The_player_may_let_the_fish_go(MinigameStatus when)
    {
        angler.Cast();
        if (when != MinigameStatus.WAIT_FOR_CATCH)
            angler.WaitForBite();
        if (when == MinigameStatus.FIGHTING)
            angler.Hold(true);
        angler.Until(() => angler.Is(when));
        LetGo();
    }

    void LetGo()
    {
        angler.Until(() => angler.Fishing.CurrentManager is { CanCancel: true });
        played.Engine.Run(2);
        var bitten = !angler.Is(MinigameStatus.WAIT_FOR_CATCH);
        played.Engine.Tap(KeyCode.Escape);
        if (bitten)
            angler.GiveUp();
        BackOnTheMainScreen();
        // The space bar is still held from the fight: letting it go is no new cast.
        angler.Hold(false);
        played.Engine.Run(5);
        Assert.Null(angler.Fight);
    }

    void BackOnTheMainScreen()
    {
        played.ReachMainScreen();
        angler.Until(() => angler.Fight is null);
        Assert.True(Keyboard.ArrowsMoveFocus);
    }
}
