namespace Tarnhook.Rules.Fight;

/// <summary>How hard a fish pulls at one moment: -1 slackens the line, 1 strains it.</summary>
public readonly record struct AggressionPoint(float Time, float Force);

/// <summary>The force of a fish over the time of its fight.</summary>
public interface IAggressionChart
{
    float GetForce(float time, bool inverted);
}

/// <summary>A chart of straight lines between points, played forward, then backward, and so on.</summary>
public sealed class DefaultMinigameAggressionChartModel : IAggressionChart
{
    readonly AggressionPoint[] points;
    readonly float cycleTime;
    int end = 1;

    public DefaultMinigameAggressionChartModel(IReadOnlyList<AggressionPoint> fishAggression)
    {
        if (fishAggression.Count < 2)
            throw new ArgumentException("Length of fish agression chart must be at least 2");
        points =
            fishAggression[0].Time > 0 ? [fishAggression[0] with { Time = 0 }, .. fishAggression] : [.. fishAggression];
        cycleTime = points[^1].Time;
    }

    public float GetForce(float time, bool inverted)
    {
        if (cycleTime <= 0)
            return points[^1].Force;
        var into = time % cycleTime;
        var backward = ((long)MathF.Floor(time / cycleTime) + (inverted ? 1 : 0)) % 2 != 0;
        var at = backward ? cycleTime - into : into;

        // Time creeps on, so the interval of the last call nearly always serves again.
        while (end < points.Length - 1 && points[end].Time < at)
            end++;
        while (end > 1 && points[end - 1].Time > at)
            end--;
        var (from, to) = (points[end - 1], points[end]);
        var width = to.Time - from.Time;
        return width <= 0
            ? to.Force
            : from.Force + (to.Force - from.Force) * Math.Clamp((at - from.Time) / width, 0, 1);
    }
}
