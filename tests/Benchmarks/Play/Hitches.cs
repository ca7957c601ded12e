/*
 * Keeps for each frame how long the thread worked, how much of that came before painting, and what
 * may explain it: new visuals, pauses for clearing memory, compiling. Begin, Moved and End are
 * called in this order for each frame and on the same thread, as the first two leave their
 * readings in fields for End. Worst, Slowest and Garbage evaluate the frames kept; Slowest needs
 * at least one.
 */
using System.Runtime;
using System.Runtime.InteropServices;
using Tarnhook.Engine;
using Tarnhook.Fishing.Fight;

namespace Tarnhook.Benchmarks.Play;

/// <summary>
/// Single frames that a player feels, and what came into view in them. In time that the main thread itself has worked, so
/// that a busy machine does not count.
/// </summary>
sealed class Hitches
{
    readonly List<(double Work, double Moving, double At, MinigameStatus? Status, string New)> frames = [];
    HashSet<Visual> seen = [];
    HashSet<Visual> seenBefore = [];
    double began;
    double moved;
    TimeSpan paused;
    TimeSpan compiled;
    long allocated;

    /// <summary>Kilobytes that a frame leaves behind.</summary>
    public double Garbage => frames.Count == 0 ? 0 : (GC.GetTotalAllocatedBytes() - allocated) / 1024.0 / frames.Count;

    /// <summary>As a multiple of the usual frame.</summary>
    public double Slowest =>
        frames.Max(frame => frame.Work) / frames.Select(frame => frame.Work).Order().ElementAt(frames.Count / 2);

    public void Begin()
    {
        // Read once, before the first frame: Garbage spreads all that was allocated since then, by
        // any thread, over the frames.
        if (frames.Count == 0)
            allocated = GC.GetTotalAllocatedBytes();
        (began, paused, compiled) = (
            WorkTime(),
            GC.GetTotalPauseDuration(),
            JitInfo.GetCompilationTime(currentThread: true)
        );
    }

    /// <summary>All that moves has moved; layout and painting follow.</summary>
    public void Moved() => moved = WorkTime();

    public void End(double at, MinigameStatus? status)
    {
        // Read first, so that the search for new visuals does not count in the frame.
        double now = WorkTime();
        (seen, seenBefore) = (seenBefore, seen);
        // The two sets take turns instead of being made anew. After the swap, seenBefore holds the
        // last frame and seen the one before it, which is dropped.
        seen.Clear();
        var appeared = new List<string>();
        // The order of the conditions matters: Add also has to run in the first frame, which fills
        // the set but reports nothing, as everything would be new. It also keeps a visual from
        // being listed twice.
        foreach (ref readonly var item in FrameLoop.Shown.Items)
            if (item.IsSeen && seen.Add(item.Visual) && frames.Count > 0 && !seenBefore.Contains(item.Visual))
                appeared.Add(item.Visual.Node.Parent?.Name + "/" + item.Visual.Node.Name);
        frames.Add(
            (
                now - began,
                moved - began,
                at,
                status,
                $"{appeared.Count} new: {string.Join(", ", appeared.Take(5))}" + Clearing() + Compiling()
            )
        );
    }

    string Clearing() =>
        GC.GetTotalPauseDuration() is var now && now > paused
            ? $", {(now - paused).TotalMilliseconds:0.0} ms for clearing memory of age {GC.GetGCMemoryInfo(GCKind.Any).Generation}"
            : "";

    string Compiling() =>
        JitInfo.GetCompilationTime(currentThread: true) is var now && now > compiled
            ? $", {(now - compiled).TotalMilliseconds:0.0} ms for compiling"
            : "";

    public IEnumerable<string> Worst(int count) =>
        frames
            .OrderByDescending(frame => frame.Work)
            .Take(count)
            .Select(f => $"{f.Work, 6:0.0} ms ({f.Moving:0.0} before painting) at {f.At:0.00} s, {f.Status}, {f.New}");

    /// <summary>Of this thread, in milliseconds.</summary>
    public static double WorkTime()
    {
        const int OwnTime = 3;
        // Elsewhere this is the time gone by, in coarser steps, so waiting counts too.
        if (!OperatingSystem.IsLinux())
            return Environment.TickCount64;
        var secondsAndNanoseconds = new long[2];
        // 2 s and 500,000,000 ns give 2,000 + 500 = 2,500 ms. Only differences between two
        // readings are of use.
        return clock_gettime(OwnTime, secondsAndNanoseconds) == 0
            ? secondsAndNanoseconds[0] * 1e3 + secondsAndNanoseconds[1] / 1e6
            : 0;
    }

    [DllImport("libc")]
    static extern int clock_gettime(int clock, [Out] long[] time);
}
