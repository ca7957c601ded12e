using Tarnhook.Features.Clans;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.MainScreen;

public sealed class ShortcutSettingsTests
{
    static readonly ShortcutSettingsContentModel settings = new(
        new()
        {
            descriptions =
            {
                new() { type = "DUEL", descriptionId = "first" },
                new() { type = "DUEL", descriptionId = "second" },
            },
            eventGoalShortcuts =
            {
                Goal(
                    "SHOP",
                    new EventConditionProto { conditionType = EventConditionEnumProto.FISHERY, condition = "reef" }
                ),
                Goal("CARD_ALBUM"),
            },
            clanEventGoalShortcuts =
            {
                new()
                {
                    goalType = ClanEventGoalTypeEnumProto.GET_ROD,
                    shortcut = new() { type = "GEAR_WINDOW" },
                },
            },
        }
    );

    static EventGoalTypeShortcutProto Goal(string leadsTo, params EventConditionProto[] conditions)
    {
        var goal = new EventGoalTypeShortcutProto
        {
            goalType = "CATCH_FISH_GOAL",
            shortcut = new() { type = leadsTo },
        };
        goal.conditions.AddRange(conditions);
        return goal;
    }

    [Theory]
    [InlineData("CATCH_FISH_GOAL", "reef", ShortcutType.SHOP)]
    [InlineData("CATCH_FISH_GOAL", "lake", ShortcutType.CARD_ALBUM)]
    [InlineData("GET_ROD_GOAL", "reef", ShortcutType.NONE)]
    public void The_goal_of_an_event_leads_to_the_first_way_that_fits(string goal, string water, ShortcutType way) =>
        Assert.Equal(
            way,
            settings
                .GetShortcutForEventGoal(
                    new(
                        new()
                        {
                            goalType = goal,
                            conditions =
                            {
                                new() { type = "FISHERY", value = water },
                            },
                        }
                    )
                )
                .Type
        );

    [Fact]
    public void What_the_design_says_twice_counts_once()
    {
        Assert.Equal("first", settings.GetDescriptionId(ShortcutType.DUEL));
        Assert.Null(settings.GetDescriptionId(ShortcutType.SHOP));
        Assert.Equal(ShortcutType.GEAR_WINDOW, settings.GetShortcutForClanEventGoal(ClanEventGoalType.GET_ROD)?.Type);
        Assert.Null(settings.GetShortcutForClanEventGoal(ClanEventGoalType.GET_LURE));
    }
}
