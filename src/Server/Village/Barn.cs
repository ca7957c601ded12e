using Tarnhook.Protocol;

namespace Tarnhook.Server.Village;

/// <summary>What a farm has made and nobody has fetched yet: reckoned from the time, so that it costs no writing.</summary>
public sealed class Barn
{
    /// <summary>When the last step was counted; the next ones keep its rhythm.</summary>
    public DateTimeOffset Since { get; set; }
    public int Amount { get; set; }

    static int Steps(TimeSpan time, FarmLevelStatsProto farm) =>
        (int)Math.Clamp(time.TotalSeconds / Math.Max(1, farm.timeInterval), 0, 1_000_000);

    /// <param name="step">What each step brings.</param>
    /// <param name="cap">What there is room for.</param>
    public int Holds(DateTimeOffset now, FarmLevelStatsProto farm, int step, int cap) =>
        (int)Math.Max(Amount, Math.Min(cap, Amount + (long)Steps(now - Since, farm) * step));

    public int NextIn(DateTimeOffset now, FarmLevelStatsProto farm)
    {
        double every = Math.Max(1, farm.timeInterval),
            gone = Math.Max(0, (now - Since).TotalSeconds) % every;
        return Math.Max(1, (int)Math.Ceiling(every - gone));
    }

    /// <summary>Counts up to this moment, because from now on another number holds.</summary>
    public void Settle(DateTimeOffset now, FarmLevelStatsProto farm, int step, int cap)
    {
        int holds = Holds(now, farm, step, cap);
        // A full barn makes nothing, so its rhythm begins anew.
        Since =
            holds >= cap || now < Since ? now : Since.AddSeconds((double)Steps(now - Since, farm) * farm.timeInterval);
        Amount = holds;
    }
}
