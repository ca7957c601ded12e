namespace Tarnhook.Features.Tutorials;

/// <summary>Says which arrow belongs to a place now.</summary>
public interface IArrowsHintModel : IUpdatableModel
{
    ArrowHintContentModel? GetArrowHintForPlacement(string placement, ArrowVariableLibrary placementVariables);
    ArrowDebugModel GetDebugForArrow(string placement, ArrowVariableLibrary placementVariables);
    bool IsHintVisible(ArrowHintContentModel hint);
}

/// <summary>Follows the hints of the design with the variables that features set.</summary>
public sealed class ArrowsHintModel : UpdatableModel, IArrowsHintModel
{
    readonly Dictionary<ArrowHintContentModel, int> visibleHints = [];
    IReadOnlyCollection<ArrowHintGroupContentModel> allHintGroups = [];

    public ArrowVariableLibrary GlobalVariables { get; } = new();

    public void Setup(IReadOnlyCollection<ArrowHintGroupContentModel> hintGroups)
    {
        allHintGroups = hintGroups;
        NotifyChanged();
    }

    public ArrowHintContentModel? GetArrowHintForPlacement(string placement, ArrowVariableLibrary placementVariables)
    {
        foreach (var group in allHintGroups)
            if (All(group.Conditions, placementVariables))
                foreach (var hint in group.Hints)
                    if (hint.Placement == placement && All(hint.Conditions, placementVariables))
                        return hint;
        return null;
    }

    public ArrowDebugModel GetDebugForArrow(string placement, ArrowVariableLibrary placementVariables)
    {
        static IEnumerable<ArrowHintVariableDebugModel> Describe(
            ArrowVariableLibrary library,
            ArrowHintConditionVariableType type
        ) => library.GetAllVariablesDebug().Select(each => new ArrowHintVariableDebugModel(each.Key, each.Value, type));

        List<ArrowHintConditionDebugModel> Check(List<ArrowHintConditionContentModel> conditions) =>
            [.. conditions.Select(each => new ArrowHintConditionDebugModel(each, Holds(each, placementVariables)))];

        return new(
            GetArrowHintForPlacement(placement, placementVariables) is not null,
            [
                .. Describe(placementVariables, ArrowHintConditionVariableType.PLACEMENT),
                .. Describe(GlobalVariables, ArrowHintConditionVariableType.GLOBAL),
            ],
            [
                .. from hintGroup in allHintGroups
                from numbered in hintGroup.Hints.Index()
                where numbered.Item.Placement == placement
                select new ArrowHintDebugModel(
                    Check(hintGroup.Conditions),
                    Check(numbered.Item.Conditions),
                    hintGroup,
                    numbered.Index
                ),
            ]
        );
    }

    public bool IsHintVisible(ArrowHintContentModel hint) => visibleHints.GetValueOrDefault(hint) > 0;

    public void NotifyArrowForHintShown(ArrowHintContentModel hint) =>
        visibleHints[hint] = visibleHints.GetValueOrDefault(hint) + 1;

    public void NotifyArrowForHintHidden(ArrowHintContentModel hint)
    {
        if (visibleHints.TryGetValue(hint, out var count))
            visibleHints[hint] = count - 1;
    }

    bool All(List<ArrowHintConditionContentModel> conditions, ArrowVariableLibrary placement)
    {
        foreach (var condition in conditions)
            if (!Holds(condition, placement))
                return false;
        return true;
    }

    bool Holds(ArrowHintConditionContentModel condition, ArrowVariableLibrary placement)
    {
        var (variable, value) = (condition.Variable, condition.Value);
        var holds = condition.Operation switch
        {
            ArrowHintConditionOperationEnum.EQUAL => String(variable, placement) == String(value, placement),
            ArrowHintConditionOperationEnum.NOT_EQUAL => String(variable, placement) != String(value, placement),
            ArrowHintConditionOperationEnum.GREATER => Int(variable, placement) > Int(value, placement),
            ArrowHintConditionOperationEnum.LOWER => Int(variable, placement) < Int(value, placement),
            ArrowHintConditionOperationEnum.GREATER_OR_EQUAL => Int(variable, placement) >= Int(value, placement),
            ArrowHintConditionOperationEnum.LOWER_OR_EQUAL => Int(variable, placement) <= Int(value, placement),
            var other => throw new ArgumentOutOfRangeException(nameof(condition), $"Wrong operation {other}"),
        };
        return holds != condition.Negation;
    }

    /// <summary>None for a variable that is not there: it equals no text, not even the empty one.</summary>
    string? String(ArrowHintVariableContentModel operand, ArrowVariableLibrary placement) =>
        operand.Type == ArrowHintConditionVariableType.RAW
            ? operand.Value
            : Library(operand, placement).GetString(operand.Value, null);

    int Int(ArrowHintVariableContentModel operand, ArrowVariableLibrary placement) =>
        operand.Type == ArrowHintConditionVariableType.RAW
            ? operand.ValueInt
            : Library(operand, placement).GetInt(operand.Value, 0);

    ArrowVariableLibrary Library(ArrowHintVariableContentModel operand, ArrowVariableLibrary placement) =>
        operand.Type == ArrowHintConditionVariableType.GLOBAL ? GlobalVariables : placement;
}

/// <summary>Why an arrow is shown at a place, or is not.</summary>
public sealed record ArrowDebugModel(
    bool isVisible,
    List<ArrowHintVariableDebugModel> variables,
    List<ArrowHintDebugModel> hints
);

public sealed record ArrowHintVariableDebugModel(string name, string value, ArrowHintConditionVariableType type);

public sealed record ArrowHintConditionDebugModel(ArrowHintConditionContentModel condition, bool fullfilled);

/// <param name="hintNumber">Its place in the group.</param>
public sealed record ArrowHintDebugModel(
    List<ArrowHintConditionDebugModel> groupConditions,
    List<ArrowHintConditionDebugModel> conditions,
    ArrowHintGroupContentModel hintGroup,
    int hintNumber
)
{
    public bool groupConditionsFulfilled => groupConditions.TrueForAll(each => each.fullfilled);
    public bool conditionsFulfilled => conditions.TrueForAll(each => each.fullfilled);
    public bool fulfilled => groupConditionsFulfilled && conditionsFulfilled;
}
