using Tarnhook.Protocol;

namespace Tarnhook.Features.Events;

/// <summary>One goal of an event: what is to be done, and under which conditions it counts.</summary>
public sealed class ShortEventGoalContentModel(EventTargetGroupGoalDynamicModel record)
{
    public string Id => record.id;

    /// <summary>A kind that nobody knows is the usual one.</summary>
    public EventGoalType TargetType { get; } = record.goalType.Named<EventGoalType>();

    /// <summary>What the first condition of this kind asks for; none when there is no such condition.</summary>
    public string? GetIdFromCondition(EventConditionEnumProto type) =>
        record.conditions.Find(condition => condition.type.Named<EventConditionEnumProto>() == type)?.value;
}
