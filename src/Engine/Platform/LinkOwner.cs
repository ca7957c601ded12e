using System.Diagnostics;
using System.Reflection;
using System.Runtime.Versioning;
using Microsoft.Win32;

namespace Tarnhook.Engine;

/// <summary>
/// Tells the system which program opens links such as <c>name://…</c>, for this user alone. On macOS the bundle says so,
/// and the system has read it before the program starts.
/// </summary>
public static class LinkOwner
{
    static readonly string title = Assembly.GetEntryAssembly()?.GetName().Name ?? "";

    /// <summary>Null where it runs inside another program, as under a test.</summary>
    static readonly string? program =
        Path.GetFileNameWithoutExtension(Environment.ProcessPath) == title ? Environment.ProcessPath : null;

    /// <summary>False where there is nothing to choose.</summary>
    public static bool CanBeSet => program is not null && !OperatingSystem.IsMacOS();

    /// <summary>This program opens them from now on, wherever it lies by now; or none does.</summary>
    public static void Set(string scheme, bool isOurs)
    {
        if (!CanBeSet)
            return;
        try
        {
            if (OperatingSystem.IsWindows())
                SetOnWindows(scheme, isOurs);
            else
                SetOnLinux(scheme, isOurs);
        }
        catch (Exception e)
        {
            EngineLog.Write(LogKind.Warning, $"The system does not learn who opens links: {e.Message}");
        }
    }

    [SupportedOSPlatform("windows")]
    static void SetOnWindows(string scheme, bool isOurs)
    {
        string name = @"Software\Classes\" + scheme;
        if (!isOurs)
        {
            Registry.CurrentUser.DeleteSubKeyTree(name, throwOnMissingSubKey: false);
            return;
        }
        using var key = Registry.CurrentUser.CreateSubKey(name);
        key.SetValue("", "URL:" + title);
        key.SetValue("URL Protocol", "");
        using var command = key.CreateSubKey(@"shell\open\command");
        command.SetValue("", $"\"{program}\" \"%1\"");
    }

    static void SetOnLinux(string scheme, bool isOurs)
    {
        string folder = Path.Combine(
                Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData),
                "applications"
            ),
            name = $"{scheme}-links.desktop",
            path = Path.Combine(folder, name);
        if (!isOurs)
        {
            File.Delete(path);
            return;
        }
        string entry = EntryFor(scheme, title, program!);
        if (File.Exists(path) && File.ReadAllText(path) == entry)
            return;
        Directory.CreateDirectory(folder);
        File.WriteAllText(path, entry);
        using var tool = Process.Start("xdg-mime", ["default", name, "x-scheme-handler/" + scheme]);
        tool.WaitForExit();
    }

    /// <summary>What desktops read. It is no program of its own in their menus.</summary>
    internal static string EntryFor(string scheme, string title, string program) =>
        $"""
            [Desktop Entry]
            Type=Application
            Name={title}
            Exec={Quoted(program)} %u
            MimeType=x-scheme-handler/{scheme};
            NoDisplay=true

            """;

    /// <summary>Only where it has to be: simple desktops take the marks for a part of the name.</summary>
    static string Quoted(string program)
    {
        if (program.All(static c => char.IsLetterOrDigit(c) || c is '/' or '.' or '-' or '_'))
            return program;
        var escaped = string.Concat(program.Select(static c => "\"`$\\".Contains(c) ? $"\\{c}" : $"{c}"));
        return $"\"{escaped.Replace("\\", "\\\\").Replace("%", "%%")}\"";
    }
}
