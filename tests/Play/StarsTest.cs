using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear.Packs;
using Tarnhook.Localization;
using Tarnhook.Server.Developers;
using Tarnhook.Tests.Play.Fishing;
using Tarnhook.Ui.Switches;

namespace Tarnhook.Tests.Play;

public sealed class StarsTest
{
    [Fact]
    public void When_the_server_has_the_stars_explained_they_come_right_after()
    {
        using var played = new PlayedGame(new Trial(Level: 30));
        played.ReachMainScreen();
        played.Game.Command("StarBook.Explain");
        played.UntilOpen<StarMeterTutorialWindowState>();
        played.Engine.Run(30);
        played.Engine.Tap(KeyCode.Space);
        played.UntilOpen<StarMeterWindowState>();
        played.Engine.Run(30);
        played.Game.GameStateMachine.RemoveLastState();
        played.UntilOpen<MainScreenWindowState>();
    }

    sealed class Match : IFightContest
    {
        public bool IsPvP => true;
        public bool IsTimeOver => false;
    }

    /// <summary>The way on from there leads to another water, while the clock runs.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_stars_of_a_catch_lead_nobody_out_of_a_match(bool isMatch)
    {
        using var played = new PlayedGame(new Trial(Level: 10));
        played.ReachMainScreen();
        var water = played.Game.FisheryManager.CurrentFisheryModel!;
        var isNew = water.ContentItem.Fish.First(fish => !water.CaughtFish.Contains(fish.Id));
        played.Game.Command("ForcedFish.Force", ("fish", isNew.Id), ("weight", .01f));
        played.Game.FishingManager.StartMinigame(
            isMatch ? MinigameInitModel.FromContest(water, new Match()) : MinigameInitModel.FromMainScreen(water)
        );
        var angler = new Angler(played);
        angler.WaitForBite();
        angler.Land();
        angler.WaitFor<MinigameOutcomeState>();
        var window = played.Find<MinigameOutcomeWindow>();
        played.Until(() => window.IsRevealed);
        played.Engine.Run(60);
        Assert.True(window.starMeterLine.Node.ActiveInTree);
        played.Engine.Tap(window.starMeterLine);
        played.Engine.Run(60);
        Assert.Equal(isMatch, played.Window is MinigameOutcomeState);
    }

    /// <summary>He has asked for it beside his fish, and wants to cast again.</summary>
    [Fact]
    public void Who_takes_his_prize_beside_a_catch_has_it_at_once_and_is_back_at_his_fish()
    {
        using var played = new PlayedGame(new Trial(Level: 10));
        played.ReachMainScreen();
        played.Game.StarMeterManager.NotifyWindowSeen();
        var water = played.Game.FisheryManager.CurrentFisheryModel!;
        var isNew = water.ContentItem.Fish.First(fish => !water.CaughtFish.Contains(fish.Id));
        played.Game.Command("ForcedFish.Force", ("fish", isNew.Id), ("weight", isNew.MaxFishWeight * .6f));
        played.Game.FishingManager.StartMinigame(MinigameInitModel.FromMainScreen(water));
        var angler = new Angler(played);
        angler.WaitForBite();
        angler.Land();
        angler.WaitFor<MinigameOutcomeState>();
        var strip = played.Find<MinigameOutcomeWindow>().starMeterLine;
        played.Until(() => strip.claimStateSwitch.IsOn);
        played.Engine.Run(60);
        played.Engine.Tap(strip);
        played.UntilOpen<SingleRewardWindowState>();
        played.Engine.Run(60);
        played.Engine.Tap(played.Find<MainSingleRewardsView>().claimButton);
        played.Until(() =>
        {
            if (played.Window is BoosterCardsState { IsActive: true })
                played.Engine.Tap(KeyCode.Space);
            return played.Window is MinigameOutcomeState { IsActive: true };
        });
        Assert.False(strip.claimStateSwitch.IsOn);
        // Still meant for the pack.
        foreach (var key in (KeyCode[])[KeyCode.Space, KeyCode.Escape])
        {
            played.Engine.Tap(key);
            played.Engine.Run(10);
            Assert.IsType<MinigameOutcomeState>(played.Window);
        }

        // With nothing to take they are there to be looked at.
        played.Engine.Run(60);
        played.Engine.Tap(strip);
        played.UntilOpen<StarMeterWindowState>();
        played.Engine.Run(120);
        Assert.IsType<StarMeterWindowState>(played.Window);
    }

    /// <summary>Who casts again and again never comes to the main screen, which tells of them, too.</summary>
    [Fact]
    public void A_greater_fish_than_before_says_that_its_cards_wait()
    {
        using var played = new PlayedGame(new Trial(Level: 10));
        played.ReachMainScreen();
        var water = played.Game.FisheryManager.CurrentFisheryModel!;
        var fish = water.ContentItem.Fish.First(fish => !water.CaughtFish.Contains(fish.Id));
        var angler = new Angler(played);
        played.Game.Command("ForcedFish.Force", ("fish", fish.Id), ("weight", fish.MaxFishWeight * .1f));
        played.Game.FishingManager.StartMinigame(MinigameInitModel.FromMainScreen(water));
        angler.WaitForBite();
        angler.Land();
        angler.WaitFor<MinigameOutcomeState>();
        played.Game.Command("ForcedFish.Force", ("fish", fish.Id), ("weight", fish.MaxFishWeight * .6f));
        angler.CastAgain();
        angler.Land();
        angler.WaitFor<MinigameOutcomeState>();
        var window = played.Find<MinigameOutcomeWindow>();
        played.Until(() => window.IsRevealed);
        var strip = window.starMeterLine;
        played.Until(() => strip.claimStateSwitch.IsOn);
        int taken = 0;
        var (stars, meter) = (played.Game.StarMeterManager, water.StarMeter!);
        // Those of the steps come first.
        foreach (var step in meter.Thresholds.Where(step => step.NeedClaim).ToList())
        {
            stars.ClaimRewardForThreshold(meter, step, null);
            played.Until(() => !step.NeedClaim);
        }
        foreach (var other in meter.Fish.Where(each => each.Fish != fish).ToList())
            Take(other);
        var greater = meter.Fish.First(each => each.Fish == fish);
        int cards = greater.Waiting!.PackElementModels.Sum(each => each.TotalAmount);
        Assert.Equal($"{cards}", strip.rewards.Slots.Single(slot => slot.Node.Active).Amount.Text);
        Assert.Equal(Phrasel.GetPhrasel("stars.take"), strip.starsText.Text);
        played.Shoot("record-cards");
        taken = 0;
        Take(greater);
        Assert.Equal(cards, taken);
        Assert.False(strip.claimStateSwitch.IsOn);

        void Take(StarMeterFishModel one)
        {
            while (one.IsReadyToClaim)
            {
                var size = one.NextRewardSizeCategory;
                stars.ClaimRewardForFish(
                    one,
                    reward =>
                        taken += played.Game.RewardManager.Create(reward).MainPart.AllItems.Sum(item => item.Amount)
                );
                played.Until(() => one.NextRewardSizeCategory != size || !one.IsReadyToClaim);
            }
        }
    }
}
