using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear.Packs;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;
using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Switches;

namespace Tarnhook.Tests.Rewards;

/// <summary>The stars as they are won and claimed: by presses, against the real server.</summary>
[Trait("Speed", "Slow")]
public sealed class StarMeterWindowTests : IDisposable
{
    // Lures want all cards that come, or coins would lie in the packs.
    readonly PlayedGame played = new(change: design =>
        design.lureUpgradeTable.ForEach(step => step.fusionQuantity = 10_000)
    );

    public void Dispose()
    {
        played.Dispose();
        Layouts.RightToLeft = false;
    }

    [Fact]
    [Trait("Speed", "Slow")]
    public void Stars_are_claimed_one_by_one_and_some_at_once_and_paid_once()
    {
        Catch(30);
        played.Game.StarMeterManager.OpenMainWindow(StarMeterWindowEnterSource.MINIGAME_RESULT);
        var window = Top<StarMeterWindowState, StarMeterWindow>();
        var meter = played.Game.StarMeterManager.GetStarMeter("lake")!;
        played.Until(() => meter.Thresholds.Count(step => step.NeedClaim) > 2);

        // Also the species that are still to be caught.
        Assert.Equal(meter.Fishery.ContentItem.Fish.Count(), meter.Fish.Count);

        var first = meter.Thresholds[0];
        var steps = new List<StarMeterThresholdElement>();
        window.All(steps);
        var coins = played.Coins;
        PressTwice(steps.Find(step => step.Model.Threshold == first)!.claimButton);
        // The coins come first; on a busy machine the pack takes its time.
        played.Until(() => played.Coins != coins && !first.NeedClaim);
        OpenPacks();
        Assert.Equal(coins + CoinsOf(first), played.Coins);

        var fish = new List<StarMeterFishElement>();
        window.All(fish);
        // Of several sizes: what stands there is what one press brings.
        var tile = fish.First(each => each.Model is { IsReadyToClaim: true, StarsCount: > 1 });
        var perch = tile.Model;
        var cards = perch.Lure!.Amount;
        var promised = perch.Waiting!.PackElementModels.Sum(each => each.TotalAmount);
        Assert.Equal(Phrasel.GetPhrasel("events.won", $"{promised}"), tile.rewardElement.Amount.Text);
        played.Engine.Tap(tile.claimButton);
        played.Until(() => !perch.IsReadyToClaim && perch.Lure.Amount >= cards + promised);
        Assert.Equal(cards + promised, perch.Lure.Amount);
        OpenPacks();

        coins += CoinsOf(first) + meter.Thresholds.Where(step => step.NeedClaim).Sum(CoinsOf);
        // Each press brings what a few fish do, and all of that is the player's when the window tells of it.
        while (window.claimAllButton.Node.Active)
        {
            PressTwice(window.claimAllButton);
            // The packs open card by card, as they do everywhere.
            played.Engine.Tap(Top<SingleRewardWindowState, MainSingleRewardsView>().claimButton);
            played.Until(() => played.Game.GameStateMachine.CurrentState is BoosterCardsState);
            OpenPacks();
        }
        Assert.Equal(coins, played.Coins);
        Assert.DoesNotContain(meter.Fish, one => one.IsReadyToClaim);
        Assert.False(window.claimAllButton.Node.Active);
        Assert.Empty(played.ServerLog);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_looks_far_ahead_finds_back_to_the_next_reward(bool isRightToLeft)
    {
        Layouts.RightToLeft = isRightToLeft;
        played.Game.StarMeterManager.OpenMainWindow(StarMeterWindowEnterSource.MINIGAME_RESULT);
        var line = Top<StarMeterWindowState, StarMeterWindow>().lineElement;
        played.Until(() => line.Steps.ElementsCount > 8);
        Assert.False(line.EarlierButton.Node.Active);
        line.Anchor.MoveToElementImmediately(8);
        played.Until(() => line.EarlierButton.Node.Active);
        played.Engine.Run(10);
        played.Engine.Tap(line.EarlierButton);
        played.Until(() => !line.EarlierButton.Node.Active && !line.LaterButton.Node.Active);
    }

    [Fact]
    public void Beside_a_catch_the_stars_go_on_to_the_next_reward_once_one_is_taken()
    {
        // Of so many one has outgrown the first of its kind.
        Catch(25);
        var stars = played.Game.StarMeterManager;
        var meter = stars.GetStarMeter("lake")!;
        stars.Refresh("lake");
        played.Until(() => meter.Thresholds.Any(step => step.NeedClaim));
        var strip = StarMeterGainLayout.Strip.Make(SceneTree.Top, strip => strip.Setup(meter));
        Sequence.Run(strip, strip.Show(0));
        played.Until(() => strip.claimStateSwitch.IsOn);
        // "Claim" takes only the fish.
        Assert.Equal(Phrasel.GetPhrasel("stars.take"), strip.starsText.Text);
        foreach (var step in meter.Thresholds.Where(step => step.NeedClaim).ToList())
        {
            stars.ClaimRewardForThreshold(meter, step, null);
            played.Until(() => !step.NeedClaim);
        }
        // Then the cards for what he has caught.
        Assert.True(strip.claimStateSwitch.IsOn);
        while (meter.Fish.FirstOrDefault(fish => fish.IsReadyToClaim) is { } fish)
        {
            var size = fish.NextRewardSizeCategory;
            stars.ClaimRewardForFish(fish, null);
            played.Until(() => fish.NextRewardSizeCategory != size);
        }
        var next = meter.Thresholds.First(step => step.StarsRequired > meter.Points);
        Assert.Equal(
            (false, $"{meter.Points}/{next.StarsRequired}"),
            (strip.claimStateSwitch.IsOn, strip.starsText.Text)
        );
    }

    /// <summary>Those of other waters are not behind it.</summary>
    [Fact]
    public void A_tip_counts_the_prizes_of_the_water_that_it_names()
    {
        foreach (var (water, prizes) in (ReadOnlySpan<(string, int)>)[("lake", 2), ("reef", 3)])
            played
                .Game.StarMeterManager.GetStarMeter(water)!
                .Update(new StarMeterFisheryInfo { unclaimedRewardsCount = prizes });
        played.Game.MainScreenWindowManager.GetTip();
        var tip = Assert.Single(played.Game.MainScreenWindowManager.AllTips, tip => tip.Icon == "star");
        Assert.Equal(Phrasel.GetPhrasel("stars.tip", 2), tip.What);
    }

    static int CoinsOf(StarMeterThresholdModel step) =>
        step.Reward.PackElementModels.Sum(each =>
            each.PackId switch
            {
                ResourceTypes.SOFT_CURRENCY => each.TotalAmount,
                // A beginner's.
                "PURSE" => each.TotalAmount * 166,
                _ => 0,
            }
        );

    TView Top<TState, TView>()
        where TState : IState
        where TView : Component
    {
        played.Until(() => played.Game.GameStateMachine.CurrentState is TState { IsActive: true });
        played.UntilCalm();
        played.Engine.Run(30);
        return played.View<TView>();
    }

    /// <summary>Each step brings a pack too. Between two packs the stars are on top for a moment.</summary>
    void OpenPacks()
    {
        var calm = 0;
        played.Until(
            () =>
            {
                var top = played.Game.GameStateMachine.CurrentState;
                if (top is BoosterCardsState { IsActive: true })
                    played.Engine.Tap(KeyCode.Space);
                calm = top is StarMeterWindowState { IsActive: true } ? calm + 1 : 0;
                return calm > 20;
            },
            seconds: 120
        );
    }

    void PressTwice(TkButton button)
    {
        played.Engine.Tap(button);
        played.Engine.Tap(button);
    }

    void Catch(int fish)
    {
        for (var i = 0; i < fish; i++)
        {
            played.Ask<StartFishingReply>(new StartFishingRequest());
            played.ServerClock.Pass(TimeSpan.FromMinutes(1));
            played.Ask<FinishFishingReply>(
                new FinishFishingRequest { result = FinishFishingRequest.FishingResult.SUCCESS, comboBonus = 1 }
            );
        }
    }
}
