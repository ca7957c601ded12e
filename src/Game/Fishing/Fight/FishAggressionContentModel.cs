using Tarnhook.Protocol;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Fishing.Fight;

/// <summary>How a species pulls, as the design has it.</summary>
public sealed class FishAggressionContentModel(FishAggressionProto proto)
{
    public IReadOnlyList<AggressionPoint> AggressionPoints { get; } =
    [.. proto.aggression.Select(point => new AggressionPoint(point.time, point.force))];

    /// <summary>The same for the fish that a server has put on the line.</summary>
    /// <exception cref="ArgumentException">Nobody can fight a fish of which it is not told how it pulls.</exception>
    public static IReadOnlyList<AggressionPoint> ChartOf(List<FishAggression> sent)
    {
        var points = sent.ConvertAll(point => new AggressionPoint(point.time, point.force));
        if (points is [{ Time: > 0 }, ..])
            Log.Warning("Aggression chart doesn't start at time 0.0", "AggressionChartModel");
        // Better now than at the strike, when the fight would stand still.
        _ = new DefaultMinigameAggressionChartModel(points);
        return points;
    }
}
