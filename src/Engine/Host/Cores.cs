using System.Runtime.InteropServices;

namespace Tarnhook.Engine;

/// <summary>
/// Where threads run. Some systems, above all virtual machines, wake a thread on a core that is at work while others
/// stand idle, and go on to do so. One that has run elsewhere is woken there from then on.
/// </summary>
static partial class Cores
{
    /// <summary>In words of 64 cores.</summary>
    const int Words = 16;

    /// <summary>The core of this thread; -1 where nobody can tell.</summary>
    public static int Current => OperatingSystem.IsLinux() ? sched_getcpu() : -1;

    /// <summary>Takes this thread to the core so many places further, and leaves it to the system again.</summary>
    public static void Move(int from, int places)
    {
        if (from < 0 || !OperatingSystem.IsLinux())
            return;
        Span<ulong> all = stackalloc ulong[Words],
            one = stackalloc ulong[Words];
        one.Clear();
        int core = (from + places) % Environment.ProcessorCount;
        one[core / 64] = 1UL << core % 64;
        int size = Words * sizeof(ulong);
        if (sched_getaffinity(0, size, all) >= 0 && sched_setaffinity(0, size, one) == 0)
            _ = sched_setaffinity(0, size, all);
    }

    [LibraryImport("libc")]
    private static partial int sched_getcpu();

    [LibraryImport("libc")]
    private static partial int sched_getaffinity(int thread, nint size, Span<ulong> cores);

    [LibraryImport("libc")]
    private static partial int sched_setaffinity(int thread, nint size, ReadOnlySpan<ulong> cores);
}
