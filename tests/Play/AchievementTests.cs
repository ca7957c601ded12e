using Tarnhook.Engine;
using Tarnhook.Features.Achievements;
using Tarnhook.Features.Rewards;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play;

public sealed class AchievementTests
{
    /// <summary>Else the one medal is asked for twice, and the player reads that something has gone wrong.</summary>
    [Fact]
    public void All_can_be_taken_while_one_is_still_on_its_way()
    {
        using var played = new PlayedGame(new Trial(Level: 30));
        played.ReachMainScreen();
        var achievements = played.Game.AchievementManager;
        achievements.OpenAchievementsWindow();
        played.UntilOpen<AchievementsWindowState>();
        played.Engine.Run(60);
        var view = played.Find<AchievementsView>();
        List<AchievementsBaseElement> medals = [];
        view.All(medals);
        played.Engine.Tap(medals.First(each => each.Model.State == ClaimableModelState.READY_TO_CLAIM).claimButton);
        played.Engine.Tap(view.claimAllButton);
        played.Engine.Run(300);
        Assert.Empty(played.Refusals);
    }
}
