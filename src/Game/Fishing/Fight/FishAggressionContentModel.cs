using Tarnhook.Protocol;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Fishing.Fight;

/// <summary>How a species pulls, as the design has it.</summary>
public sealed class FishAggressionContentModel(FishAggressionProto proto)
{
    public IReadOnlyList<AggressionPoint> AggressionPoints { get; } =
    [.. proto.aggression.Select(point => new AggressionPoint(point.time, point.force))];
}
