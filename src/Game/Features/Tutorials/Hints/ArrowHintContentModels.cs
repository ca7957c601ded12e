using System.Globalization;
using Tarnhook.Features.Tutorials;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Tutorials
{
    public enum ArrowHintConditionOperationEnum
    {
        EQUAL = 0,
        NOT_EQUAL = 1,
        GREATER = 2,
        LOWER = 3,
        GREATER_OR_EQUAL = 4,
        LOWER_OR_EQUAL = 5,
    }

    /// <summary>Where the value of a condition comes from.</summary>
    public enum ArrowHintConditionVariableType
    {
        GLOBAL = 0,
        PLACEMENT = 1,
        RAW = 2,
    }

    /// <summary>Hints that belong together, as long as the conditions of the group hold.</summary>
    public sealed class ArrowHintGroupContentModel(ArrowHintGroupProto proto)
    {
        public string Id { get; } = proto.id ?? "";
        public List<ArrowHintContentModel> Hints { get; } =
        [.. proto.hints.Select(hint => new ArrowHintContentModel(hint))];
        public List<ArrowHintConditionContentModel> Conditions { get; } =
            ArrowHintConditionContentModel.From(proto.conditions);
    }

    /// <summary>An arrow at one place of the screen, and when it is shown.</summary>
    public sealed class ArrowHintContentModel(ArrowHintProto proto)
    {
        public string Placement { get; } = proto.placement ?? "";
        public List<ArrowHintConditionContentModel> Conditions { get; } =
            ArrowHintConditionContentModel.From(proto.conditions);
    }

    /// <summary>Holds two values against each other.</summary>
    public sealed record ArrowHintConditionContentModel(
        ArrowHintVariableContentModel Variable,
        ArrowHintVariableContentModel Value,
        ArrowHintConditionOperationEnum Operation,
        bool Negation
    )
    {
        public static List<ArrowHintConditionContentModel> From(List<ArrowHintConditionProto> protos) =>
            [
                .. protos.Select(proto => new ArrowHintConditionContentModel(
                    new(proto.variable ?? ""),
                    new(proto.value ?? ""),
                    ArrowEnumUtils.ToModel(proto.operation),
                    proto.negation
                )),
            ];
    }

    /// <summary>"$name" is a variable of the game, ".name" one of the place that asks, anything else a value.</summary>
    public sealed class ArrowHintVariableContentModel
    {
        public const string PlacementPrefix = ".";
        public const string GlobalPrefix = "$";

        public ArrowHintVariableContentModel(string text)
        {
            Type =
                text.StartsWith(PlacementPrefix, StringComparison.Ordinal) ? ArrowHintConditionVariableType.PLACEMENT
                : text.StartsWith(GlobalPrefix, StringComparison.Ordinal) ? ArrowHintConditionVariableType.GLOBAL
                : ArrowHintConditionVariableType.RAW;
            Value = Type == ArrowHintConditionVariableType.RAW ? text : text[1..];
            if (
                Type == ArrowHintConditionVariableType.RAW
                && int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number)
            )
                ValueInt = number;
        }

        public ArrowHintConditionVariableType Type { get; }
        public string Value { get; }
        public int ValueInt { get; }
    }

    public static class ArrowEnumUtils
    {
        const string Prefix = "ARROW_CONDITION_";

        static readonly EnumMap<ArrowHintConditionOperationEnumProto, ArrowHintConditionOperationEnum> toModel = new(
            from: name => name[Prefix.Length..]
        );
        static readonly EnumMap<ArrowHintConditionOperationEnum, ArrowHintConditionOperationEnumProto> toContent = new(
            to: name => name[Prefix.Length..]
        );

        public static ArrowHintConditionOperationEnum ToModel(ArrowHintConditionOperationEnumProto operation) =>
            toModel[operation];

        public static ArrowHintConditionOperationEnumProto ToContent(ArrowHintConditionOperationEnum operation) =>
            toContent[operation];
    }
}

namespace Tarnhook.Content
{
    // Arrows that point at the next thing to do.
    public static partial class LiveContent
    {
        static readonly ContentTable<string, ArrowHintGroupProto, ArrowHintGroupContentModel> arrowHintGroups = new(
            154,
            "arrowHintGroups",
            c => c.arrowHintGroups,
            r => r.id ?? "",
            r => new(r)
        );

        public static IReadOnlyCollection<ArrowHintGroupContentModel> ArrowHints => arrowHintGroups.All;
    }
}
