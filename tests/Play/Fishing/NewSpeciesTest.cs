using Tarnhook.Engine;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fight;
using Tarnhook.Gear;
using Tarnhook.Protocol;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play.Fishing;

/// <summary>The cards that a new species brings, and what else comes while one fishes.</summary>
[Trait("Speed", "Slow")]
public sealed class NewSpeciesTest : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 1));

    public void Dispose() => played.Dispose();

    /// <summary>The window of the catch has shown them: no other one tells of them again.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void They_are_told_of_once_whether_he_casts_again_or_goes_ashore(bool castsAgain)
    {
        var isToldAgain = false;
        var angler = new Angler(played);
        played.ReachMainScreen();
        played.Game.GameStateMachine.AfterStateChanged += window => isToldAgain |= window is SingleRewardWindowState;
        angler.Catch();
        var fish = angler.Fight!.MainFish.Fish!.Id;
        var lure = played.Game.PlayerManager.Player.Backpack.Lures.First(each => each.Fish?.Id == fish);
        var brought = angler.Fight.FinishedModel!.FishRewards!.Sum(reward => reward.CountGiven);
        Assert.True(brought > 0);
        Assert.Equal(0, lure.Amount);
        if (castsAgain)
            angler.CastAgain();
        else
            played.Press(
                () => played.Find<MinigameOutcomeWindow>().claimButton,
                () => played.Window is not MinigameOutcomeState
            );
        angler.Until(() => lure.Amount > 0);
        Assert.Equal((brought, false, false), (lure.Amount, Waits, isToldAgain));
    }

    /// <summary>And its cards count at once: now is when he wants to make its lure better.</summary>
    [Fact]
    public void The_last_species_of_a_water_is_shown_among_all_others()
    {
        played.ReachMainScreen();
        var game = played.Game;
        game.Command("Maker.Become", ("level", 10));
        played.Until(() => game.PlayerManager.Player.Profile.Level == 10);
        var water = game.FisheryManager.CurrentFisheryModel!;
        var species = water.ContentItem.Fish;
        var last = species.First(fish => !water.CaughtFish.Contains(fish.Id));
        var others = new Protocol.Fishery { fisheryId = water.Id };
        others.caughtFish.AddRange(species.Where(fish => fish != last).Select(fish => fish.Id));
        water.Update(others, game.PlayerManager.Player.Backpack);
        var lure = game.PlayerManager.Player.Backpack.GetLure(last.Lure!.Id);
        var had = lure.Amount;
        game.Command("ForcedFish.Force", ("fish", last.Id), ("weight", .01f));
        var angler = new Angler(played);
        angler.Catch();
        var window = played.Find<MinigameOutcomeWindow>();
        played.Until(() => window.moment.Node.ActiveInTree);
        played.Engine.Run(80);
        played.Shoot("catch-last-species");
        // Impatient: he hears the rest faster, but nobody takes it away before he has read it.
        played.Engine.Tap(window.castAgainPlace);
        played.Until(() => lure.Amount > had);
        played.Engine.Run(120);
        played.Shoot("catch-last-species-told");
        played.Press(() => window.lureCard, () => played.Window is CardUpgradeWindowState);
        Assert.Same(lure, played.Find<CardUpgradeWindowMainView>().Model.LureModel);
    }

    [Fact]
    public void What_was_not_seen_at_the_catch_waits_for_the_main_screen()
    {
        var angler = new Angler(played);
        played.ReachMainScreen();
        angler.Catch();
        played.Game.Command("RewardBook.Grant", ("pack", "level.25"), ("source", "Boats"));
        played.Until(() => Waits);
        angler.CastAgain();
        Assert.True(Waits);
    }

    [Fact]
    public void A_press_on_what_a_fish_has_brought_tells_how_many_more_there_are()
    {
        played.Server.Accent = message =>
        {
            (message as FinishFishingReply)?.givenFishRewardIds.Add("payara.gift");
            return message;
        };
        var angler = new Angler(played);
        played.ReachMainScreen();
        angler.Catch();
        // Beside the cards of the new species.
        played.Press(
            () => played.Find<MinigameOutcomeWindow>().fishRewardsElement.Node.Children.Last().Below<Label>(),
            () =>
            {
                List<Label> words = [];
                SceneTree.Top.All(words);
                return words.Exists(each => each.Text.Contains("0 of 3 left"));
            }
        );
        played.Shoot("catch-brought");
    }

    bool Waits => played.Game.MessagesManager.HasMessage(AsynchronousMessageType.FISH_REWARD);
}
