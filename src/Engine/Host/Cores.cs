using System.Runtime.InteropServices;

namespace Tarnhook.Engine;

/// <summary>
/// Where threads run. Some systems, above all virtual machines, wake a thread on a core that is at work while others
/// stand idle. So whoever wakes several at once says where.
/// </summary>
static partial class Cores
{
    /// <summary>In words of 64 cores.</summary>
    const int Words = 16;
    const int InWord = 64;
    const int Size = Words * sizeof(ulong);

    /// <summary>The core of this thread; -1 where nobody can tell.</summary>
    public static int Current => OperatingSystem.IsLinux() ? sched_getcpu() : -1;

    /// <summary>The name that the system has for this thread; 0 where it has none.</summary>
    public static int Thread =>
        OperatingSystem.IsLinux()
        && int.TryParse(Path.GetFileName(new FileInfo("/proc/thread-self").LinkTarget), out int id)
            ? id
            : 0;

    /// <summary>Those that this program may run on; none where it has no say.</summary>
    public static int[] Usable()
    {
        Span<ulong> all = stackalloc ulong[Words];
        all.Clear();
        if (!OperatingSystem.IsLinux() || sched_getaffinity(0, Size, all) < 0)
            return [];
        var found = new List<int>();
        for (int i = 0; i < Words * InWord; i++)
            if ((all[i / InWord] & 1UL << i % InWord) != 0)
                found.Add(i);
        return [.. found];
    }

    /// <summary>Lets a thread, 0 for this one, run on these only.</summary>
    public static void Put(int thread, params ReadOnlySpan<int> cores)
    {
        Span<ulong> these = stackalloc ulong[Words];
        these.Clear();
        foreach (int core in cores)
            these[core / InWord] |= 1UL << core % InWord;
        _ = sched_setaffinity(thread, Size, these);
    }

    /// <summary>Lets others go first where a thread, 0 for this one, would keep them from a core.</summary>
    public static void StepBack(int thread)
    {
        const int OfThread = 0,
            Patient = 10;
        if (OperatingSystem.IsLinux())
            _ = setpriority(OfThread, thread, Patient);
    }

    [LibraryImport("libc")]
    private static partial int setpriority(int kind, int thread, int value);

    [LibraryImport("libc")]
    private static partial int sched_getcpu();

    [LibraryImport("libc")]
    private static partial int sched_getaffinity(int thread, nint size, Span<ulong> cores);

    [LibraryImport("libc")]
    private static partial int sched_setaffinity(int thread, nint size, ReadOnlySpan<ulong> cores);
}
