using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>Memory that the garbage collector doesn't know of: nearly all of it is pictures.</summary>
static class PictureMemory
{
    const int MapFrom = -3,
        MostArenas = -8;

    // A few large windows: one moment of tidying between them is not seen, one after each would be.
    const long Much = 32 << 20;
    const long Unused = 12 << 20;
    static long letGo;

    /// <summary>
    /// Whoever lets go of a picture gives its memory back to the system. The C library of Linux would else keep it for the
    /// next one, and after an evening of windows hold more than it uses.
    /// </summary>
    public static void GiveBack()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            _ = mallopt(MapFrom, 512 << 10);
            _ = mallopt(MostArenas, 4);
        }
        catch (Exception e) when (e is EntryPointNotFoundException or DllNotFoundException)
        {
            // Other C libraries have no such habits.
        }
    }

    /// <summary>Pictures of so many bytes have gone.</summary>
    public static void LetGo(long bytes) => Interlocked.Add(ref letGo, bytes);

    /// <summary>
    /// Called between two frames. When much has gone, so does what was worked out for it: shadows, letters and scenery in other
    /// sizes. Nobody would else throw shadows away before they fill 128 MB, though hardly one is ever used again.
    /// </summary>
    public static void Tidy()
    {
        if (Interlocked.Read(ref letGo) < Much)
            return;
        Interlocked.Exchange(ref letGo, 0);
        SKGraphics.PurgeAllCaches();
        // Some three frames long: worth it only for much.
        var objects = GC.GetGCMemoryInfo();
        if (objects.TotalCommittedBytes - objects.HeapSizeBytes + objects.FragmentedBytes > Unused)
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        if (OperatingSystem.IsLinux())
            Task.Run(Trim);
    }

    /// <summary>Holes between small things that are still in use go back to the system as well.</summary>
    static void Trim()
    {
        try
        {
            _ = malloc_trim(0);
        }
        catch (Exception e) when (e is EntryPointNotFoundException or DllNotFoundException)
        {
            // As above.
        }
    }

    [DllImport("libc")]
    static extern int malloc_trim(nuint left);

    [DllImport("libc")]
    static extern int mallopt(int option, int value);
}
