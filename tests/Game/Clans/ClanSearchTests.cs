using Tarnhook.Engine;
using Tarnhook.Features.Clans;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Clans;

public sealed class ClanSearchTests
{
    /// <summary>Whatever the design says of strength: who asks for nothing finds the strongest clan, too.</summary>
    [Theory]
    [InlineData(1100, 500, 1500)]
    [InlineData(1000, 500, 1000)]
    [InlineData(1000, 0, 1000)]
    public void The_strength_of_clans_can_be_chosen_up_to_the_most(long most, long step, long last)
    {
        using var played = new PlayedGame(change: design =>
        {
            (design.clanSettings!.clanSearchMaxPowerScore, design.clanSettings.clanSearchPowerScoreStep) = (most, step);
            design.clanSettings.clanRequiredPowerScoreThresholds.Clear();
        });
        var search = new SearchClanRequestModel { AdvancedSearch = true };
        played.Game.GameStateMachine.ChangeState<ClanAdvancedSearchWindowState, SearchClanRequestModel>(search);
        played.Until(() => SceneTree.Top.Below<ClanAdvancedSearchWindow>() is not null);
        Assert.Equal(last, search.MaxPowerScorePoints);
        Assert.Equal(long.MaxValue, search.ToRequest().maxPowerScore);
    }
}
