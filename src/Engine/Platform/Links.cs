using System.Runtime.InteropServices;
using System.Text;

namespace Tarnhook.Engine;

/// <summary>
/// Links that were pressed outside, on a page or in a letter, and lead into the program. The system starts it for each; if
/// one runs already, that one gets the link.
/// </summary>
public static partial class Links
{
    const string Letter = "pressed-link",
        Door = "links.door";

    /// <summary>Seconds from one look to the next.</summary>
    const double Round = .5;

    /// <summary>No link that somebody has sent is longer.</summary>
    const int Longest = 4000;
    static FileStream? door;
    static Action<string>? open;
    static double next;

    /// <summary>From now on this program gets all links of the player. It is called between two frames.</summary>
    public static void Listen(Action<string> open)
    {
        Links.open = open;
        // A second one beside it gets them when the first has ended.
        door = TryHold();
    }

    public static void StopListening()
    {
        (open, next) = (null, 0);
        door?.Dispose();
        door = null;
    }

    /// <summary>Leaves a link to the program that runs; false when none does.</summary>
    public static bool HandOver(string link)
    {
        using (var own = TryHold())
            if (own is not null)
                return false;
        // The last one has not been read yet.
        for (int i = 0; i < 20 && Files.Exists(Letter); i++)
            Thread.Sleep(100);
        if (OperatingSystem.IsWindows())
            AllowSetForegroundWindow(-1);
        return Files.Write(Letter, Encoding.UTF8.GetBytes(link));
    }

    /// <summary>The host, between two frames.</summary>
    /// <returns>True when a link has come, so that the player has to see the window.</returns>
    internal static bool Look(double now)
    {
        if (open is null || now < next)
            return false;
        next = now + Round;
        door ??= TryHold();
        if (door is null || !Files.Exists(Letter) || Files.Read(Letter) is not { } letter)
            return false;
        Files.Delete(Letter);
        return Take(Encoding.UTF8.GetString(letter));
    }

    /// <summary>The host, when the system itself brings one.</summary>
    internal static bool Take(string link)
    {
        if (open is null || link.Length > Longest)
            return false;
        try
        {
            open(link);
        }
        catch (Exception e)
        {
            EngineLog.Exception(e);
        }
        return true;
    }

    /// <summary>Only one can hold it, and the system takes it from whoever has ended, in whatever way.</summary>
    static FileStream? TryHold()
    {
        try
        {
            return new(Path.Combine(Files.Private, Door), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>Only who was pressed last may bring a window to the front, and may pass that right on.</summary>
    [LibraryImport("user32")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool AllowSetForegroundWindow(int process);
}
