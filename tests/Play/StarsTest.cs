using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Server.Developers;
using Tarnhook.Tests.Play.Fishing;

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
}
