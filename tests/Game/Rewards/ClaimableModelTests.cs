using Tarnhook.Features.Rewards;

namespace Tarnhook.Tests.Rewards;

public sealed class ClaimableModelTests
{
    [Fact]
    public void A_new_level_is_told_first_and_all_of_it_once()
    {
        var goal = new ClaimableModel();
        var heard = new List<string>();
        goal.levelChanged += () => heard.Add("level");
        goal.Register(() => heard.Add("changed"));

        goal.Update(1, ClaimableModelState.READY_TO_CLAIM);
        goal.Update(1, ClaimableModelState.READY_TO_CLAIM);
        goal.CurrentLevel = 2;
        goal.State = ClaimableModelState.READY_TO_CLAIM;
        Assert.Equal(["level", "changed", "changed", "changed", "level"], heard);
    }
}
