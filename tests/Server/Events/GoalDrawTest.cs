using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Server.Events;

namespace Tarnhook.Server.Tests.Events;

public sealed class GoalDrawTest
{
    [Fact]
    public void Only_upgrades_that_are_left_are_asked_for_and_one_goal_too_large_leaves_them_to_others()
    {
        using var alone = new PlayedWorld();
        var player = alone.Anna;
        player.Part<Developers.Maker>().Become(5);
        int left = player.LureBox.StepsLeft;
        var group = new EventTargetsGroupProto { id = "day" };
        foreach (int upgrades in (int[])[left - 2, 3, 2, 1])
            group.targets.Add(
                new()
                {
                    goalType = "UPGRADE_LURE_GOAL",
                    translationId = "derby.upgrade",
                    limit = upgrades,
                }
            );
        var basket = new EventBasketProto();
        basket.targetGroups.Add(group);
        Assert.Equal(
            ["UPGRADE_LURE_GOAL", "CATCH_FISH_GOAL", "UPGRADE_LURE_GOAL", "CATCH_FISH_GOAL"],
            new GoalDraw(player, new SeededDice(1)).Draw(basket).Select(goal => goal.Kind)
        );
    }
}
