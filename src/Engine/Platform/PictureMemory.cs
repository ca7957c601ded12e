using System.Runtime.InteropServices;

namespace Tarnhook.Engine;

/// <summary>Memory that the garbage collector doesn't know of: nearly all of it is pictures.</summary>
static class PictureMemory
{
    const int MapFrom = -3,
        MostArenas = -8;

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

    [DllImport("libc")]
    static extern int mallopt(int option, int value);
}
