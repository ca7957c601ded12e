using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Protocol.ArrowHintConditionOperationEnumProto;

namespace Tarnhook.Design.FirstSteps;

/// <summary>Writes when an arrow points at what is worth a press, after the lessons are over.</summary>
sealed class HintTables : IContentPart
{
    public void Write(ContentDraft draft)
    {
        draft.Root.arrowHintGroups.Add(
            new()
            {
                id = "better_lures",
                conditions =
                {
                    If("$player.lure_upgrades", ARROW_CONDITION_GREATER, "0"),
                    If("$player.level", ARROW_CONDITION_LOWER, "6"),
                    If("$lesson.is_pointing", ARROW_CONDITION_NOT_EQUAL, "true"),
                },
                hints = { new() { placement = "album.upgrade" } },
            }
        );
        draft.Root.arrowHintGroups.Add(
            new()
            {
                id = "better_rod",
                conditions = { If("$player.level", ARROW_CONDITION_LOWER, "9") },
                hints = { new() { placement = "gear.use" } },
            }
        );
    }

    /// <param name="variable">With a $ it is what the game tells, with a dot what the place tells.</param>
    static ArrowHintConditionProto If(string variable, ArrowHintConditionOperationEnumProto operation, string value) =>
        new()
        {
            variable = variable,
            operation = operation,
            value = value,
        };
}
