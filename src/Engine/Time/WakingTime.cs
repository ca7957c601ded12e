namespace Tarnhook.Engine;

/// <summary>
/// Real seconds, also those for which the machine sleeps. The steady clock of most systems stands still then, so what the
/// calendar has gone ahead of it counts too.
/// </summary>
sealed class WakingTime(TimeProvider time)
{
    /// <summary>Seconds. A calendar that is only set right by less than that was no sleep.</summary>
    const double Shortest = 5;

    readonly long began = time.GetTimestamp();
    DateTimeOffset date = time.GetUtcNow();
    double awake,
        slept;

    public double Seconds
    {
        get
        {
            var (before, then) = (awake, date);
            awake = time.GetElapsedTime(began).TotalSeconds;
            date = time.GetUtcNow();
            double missed = (date - then).TotalSeconds - (awake - before);
            if (missed >= Shortest)
                slept += missed;
            return awake + slept;
        }
    }
}
