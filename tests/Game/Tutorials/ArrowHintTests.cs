using Tarnhook.Features.Tutorials;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Tutorials;

public sealed class ArrowHintTests
{
    const ArrowHintConditionOperationEnumProto Equal = ArrowHintConditionOperationEnumProto.ARROW_CONDITION_EQUAL,
        NotEqual = ArrowHintConditionOperationEnumProto.ARROW_CONDITION_NOT_EQUAL,
        Greater = ArrowHintConditionOperationEnumProto.ARROW_CONDITION_GREATER,
        LowerOrEqual = ArrowHintConditionOperationEnumProto.ARROW_CONDITION_LOWER_OR_EQUAL;

    readonly ArrowsHintModel model = new();
    readonly ArrowVariableLibrary place = new();

    static ArrowHintConditionProto If(
        string variable,
        ArrowHintConditionOperationEnumProto operation,
        string value,
        bool not = false
    ) =>
        new()
        {
            variable = variable,
            operation = operation,
            value = value,
            negation = not,
        };

    [Theory]
    [InlineData("$open", Equal, "true", true)]
    [InlineData("$open", NotEqual, "true", false)]
    [InlineData("$open", Greater, "-1", true)] // no number counts as 0
    [InlineData("$level", Greater, "9", true)] // 10 > 9, though not as texts
    [InlineData("$level", Equal, "10", true)]
    [InlineData("$level", LowerOrEqual, ".limit", true)]
    [InlineData(".house", Equal, "$wanted", true)]
    [InlineData("house", Equal, ".house", false)] // a bare name is a value
    [InlineData("$empty", Equal, "", true)]
    [InlineData("$missing", Equal, "", false)]
    [InlineData("$missing", Equal, ".missing", true)]
    [InlineData("$missing", LowerOrEqual, "0", true)]
    public void Conditions_compare_variables_of_the_game_and_of_the_place(
        string variable,
        ArrowHintConditionOperationEnumProto operation,
        string value,
        bool holds
    )
    {
        model.GlobalVariables.SetValue("open", true);
        model.GlobalVariables.SetValue("level", 10);
        model.GlobalVariables.SetValue("wanted", "mill");
        model.GlobalVariables.SetValue("empty", "");
        place.SetValue("house", "mill");
        place.SetValue("limit", "10");
        foreach (var not in (bool[])[false, true])
        {
            var hint = new ArrowHintProto { placement = "here", conditions = { If(variable, operation, value, not) } };
            model.Setup([new(new() { hints = { hint } })]);
            Assert.Equal(holds != not, model.GetArrowHintForPlacement("here", place) is not null);
            Assert.Equal(holds != not, model.GetDebugForArrow("here", place).hints.Single().fulfilled);
        }
    }

    [Fact]
    public void The_first_group_that_has_something_to_say_about_the_place_decides()
    {
        var closed = If("$quest", Equal, "none");
        model.Setup([
            new(new() { hints = { new ArrowHintProto { placement = "here" } }, conditions = { closed } }),
            new(new() { hints = { new ArrowHintProto { placement = "elsewhere" } } }),
            new(new() { id = "third", hints = { new ArrowHintProto { placement = "here" } } }),
        ]);
        var hint = model.GetArrowHintForPlacement("here", place);
        Assert.NotNull(hint);
        Assert.Equal("third", model.GetDebugForArrow("here", place).hints.Single(each => each.fulfilled).hintGroup.Id);

        // Two views show the same hint: it is visible until both have hidden it.
        model.NotifyArrowForHintShown(hint);
        model.NotifyArrowForHintShown(hint);
        model.NotifyArrowForHintHidden(hint);
        Assert.True(model.IsHintVisible(hint));
        model.NotifyArrowForHintHidden(hint);
        Assert.False(model.IsHintVisible(hint));
    }
}
