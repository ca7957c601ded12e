namespace Tarnhook.Rules.Fight;

/// <summary>
/// Reads the moves of a fish from its chart of forces. The side to which it pulls and for how long tell them apart, so any
/// chart can be read, whoever has drawn it.
/// </summary>
public sealed class FishMoves
{
    /// <summary>A weaker pull is none to speak of.</summary>
    public const float Weakest = 0.3f;

    /// <summary>A pull of fewer seconds is over before one has settled on it.</summary>
    public const float Short = 1.15f;

    /// <summary>A shorter rest between two pulls is only their turning point.</summary>
    const float ShortestRest = 0.4f;
    const int StepsPerSecond = 60;

    readonly FishMove[] steps;

    public FishMoves(IReadOnlyList<AggressionPoint> points)
    {
        steps = new FishMove[points.Count < 2 ? 0 : (int)MathF.Ceiling(points[^1].Time * StepsPerSecond)];
        if (steps.Length == 0)
            return;
        var chart = new DefaultMinigameAggressionChartModel(points);
        for (int named = 0, from = 0, to; from < steps.Length; from = to)
        {
            var side = Side(from);
            for (to = from + 1; to < steps.Length && Side(to) == side; )
                to++;
            var seconds = (to - from) / (float)StepsPerSecond;
            if (side == 0 && seconds < ShortestRest && to < steps.Length)
                continue;
            Array.Fill(steps, Name(side, seconds), named, to - named);
            named = to;
        }

        int Side(int step) =>
            (int)(chart.GetForce(step / (float)StepsPerSecond, false) / Weakest) switch
            {
                > 0 => 1,
                < 0 => -1,
                _ => 0,
            };
    }

    /// <summary>The chart is played forward, then backward, and so on; the moves with it.</summary>
    public FishMove At(double time)
    {
        if (steps.Length == 0)
            return FishMove.Rest;
        var step = (long)(time * StepsPerSecond + 1e-6);
        var into = (int)(step % steps.Length);
        return steps[step / steps.Length % 2 == 0 ? into : steps.Length - 1 - into];
    }

    static FishMove Name(int side, float seconds) =>
        (side, seconds < Short) switch
        {
            (0, _) => FishMove.Rest,
            (> 0, true) => FishMove.Leap,
            (> 0, false) => FishMove.Run,
            (_, true) => FishMove.Turn,
            _ => FishMove.Dive,
        };
}
