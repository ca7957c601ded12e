using System.Globalization;
using System.Runtime.InteropServices;
using System.Runtime.Versioning;
using Microsoft.Win32;

namespace Tarnhook.Engine;

/// <summary>What OpenGL tells of the graphics card; 0 where it tells nothing.</summary>
/// <param name="Version">Of OpenGL and its driver.</param>
/// <param name="ShaderLevel">The version of its shading language: 46 for 4.6.</param>
/// <param name="Memory">In megabytes.</param>
/// <param name="HasEtc2">It reads pictures that are packed for phones.</param>
public readonly record struct CardFigures(string Version, int ShaderLevel, int Memory, bool HasEtc2)
{
    /// <summary>How many pixels wide and high a picture may be.</summary>
    public int LargestPicture { get; init; }

    /// <param name="version">"4.6.0 NVIDIA 535.54", "4.5 (Compatibility Profile) Mesa 22.3.6"</param>
    /// <param name="language">"4.60 NVIDIA", "4.50"</param>
    internal static CardFigures Of(string version, string language, int kilobytes) =>
        new(version, (int)MathF.Round(10 * Number(language)), kilobytes / 1024, Number(version) >= 4.3f);

    static float Number(string text) =>
        text.Split(' ')[0].Split('.') is [var whole, var part, ..]
        && float.TryParse($"{whole}.{part}", CultureInfo.InvariantCulture, out float number)
            ? number
            : 0;
}

/// <summary>What the system tells of the machine. Nothing is guessed: a number that nobody tells is 0.</summary>
public static class Machine
{
    const string Unnamed = "desktop";

    static readonly Lazy<(string? Model, int Frequency)> read = new(Read);

    /// <summary>As its maker calls it.</summary>
    public static string Model => read.Value.Model is { Length: > 0 } name ? name : Unnamed;

    /// <summary>In megahertz.</summary>
    public static int ProcessorFrequency => read.Value.Frequency;

    /// <summary>In megabytes, as far as this program may use it.</summary>
    public static int Memory => (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    /// <summary>None while the processor paints.</summary>
    public static CardFigures Card { get; internal set; }

    static (string?, int) Read()
    {
        try
        {
            return OperatingSystem.IsLinux() ? ReadLinux()
                : OperatingSystem.IsWindows() ? ReadWindows()
                : OperatingSystem.IsMacOS() ? (Tell("hw.model"), 0)
                : default;
        }
        catch (Exception e)
            when (e
                    is IOException
                        or UnauthorizedAccessException
                        or System.Security.SecurityException
                        or EntryPointNotFoundException
            )
        {
            return default;
        }
    }

    static (string?, int) ReadLinux()
    {
        const string Model = "/sys/devices/virtual/dmi/id/product_name",
            Fastest = "/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq";
        return (
            File.Exists(Model) ? File.ReadAllText(Model).Trim() : null,
            File.Exists(Fastest) && int.TryParse(File.ReadAllText(Fastest), out int kilohertz)
                ? kilohertz / 1000
                // As fast as it is now: a virtual machine tells no more. All cores have their lines here.
                : File.ReadLines("/proc/cpuinfo")
                    .TakeWhile(line => line.Length > 0)
                    .Where(line => line.StartsWith("cpu MHz", StringComparison.Ordinal))
                    .Select(line => (int)float.Parse(line.AsSpan(line.IndexOf(':') + 1), CultureInfo.InvariantCulture))
                    .FirstOrDefault()
        );
    }

    [SupportedOSPlatform("windows")]
    static (string?, int) ReadWindows()
    {
        const string System = @"HKEY_LOCAL_MACHINE\HARDWARE\DESCRIPTION\System\";
        return (
            Registry.GetValue(System + "BIOS", "SystemProductName", null) as string,
            Registry.GetValue(System + @"CentralProcessor\0", "~MHz", null) as int? ?? 0
        );
    }

    static string? Tell(string name)
    {
        var text = new byte[128];
        nint length = text.Length;
        return sysctlbyname(name, text, ref length, 0, 0) == 0
            ? global::System.Text.Encoding.UTF8.GetString(text, 0, (int)length).TrimEnd('\0')
            : null;
    }

    [DllImport("libc")]
    static extern int sysctlbyname(string name, byte[] value, ref nint length, nint newValue, nint newLength);
}
