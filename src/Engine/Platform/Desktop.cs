using System.Diagnostics;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Microsoft.Win32;
using SDL;

namespace Tarnhook.Engine;

/// <summary>The system around the window.</summary>
public static class Desktop
{
    const string Place = @"HKEY_CURRENT_USER\Control Panel\International\Geo";

    static string ownClipboard = "";
    static float backSince = float.MinValue;

    /// <summary>The system's language and region, such as "zh_TW"; "en" when it names none.</summary>
    public static string Locale { get; } = FindLocale("LC_ALL", "LC_MESSAGES", "LANG");

    /// <summary>The two letters of the language.</summary>
    public static string Language { get; } = Locale[..2];

    /// <summary>Two letters for where the user is, such as "TW"; empty when the system names no place.</summary>
    public static string Country
    {
        get
        {
            // Windows asks for it apart: many who are elsewhere read the English of the United States.
            if (OperatingSystem.IsWindows() && Registry.GetValue(Place, "Name", null) is string place)
                return place;
            return FindLocale("LC_ALL", "LANG").Split('_') is [_, .., var region] ? region : "";
        }
    }

    public static string Version { get; } =
        Assembly.GetEntryAssembly()?.GetName().Version is { } v
            ? $"{v.Major}.{v.Minor}.{Math.Max(0, v.Build)}"
            : "0.0.0";

    /// <summary>The system's clipboard; without a window one of our own.</summary>
    public static string Clipboard
    {
        get => HasWindow ? SDL3.SDL_GetClipboardText() ?? "" : ownClipboard;
        set
        {
            ownClipboard = value;
            if (HasWindow)
                SDL3.SDL_SetClipboardText(value);
        }
    }

    /// <summary>Puts a PNG file on the clipboard, for other programs to paste.</summary>
    public static unsafe bool CopyPicture(ReadOnlySpan<byte> png)
    {
        if (!HasWindow)
            return false;
        var copy = (byte*)NativeMemory.Alloc((nuint)png.Length + (nuint)sizeof(nint));
        *(nint*)copy = png.Length;
        png.CopyTo(new(copy + sizeof(nint), png.Length));
        return SDL3.SDL_SetClipboardData(&GivePicture, &ForgetPicture, (nint)copy, ["image/png"]);
    }

    /// <summary>The system asks for it when somebody pastes. Its length stands before it.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static unsafe nint GivePicture(nint picture, byte* kind, nuint* size)
    {
        *size = kind is null ? 0 : (nuint)(*(nint*)picture);
        return kind is null ? 0 : picture + sizeof(nint);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static unsafe void ForgetPicture(nint picture) => NativeMemory.Free((void*)picture);

    /// <summary>The window got (true) or lost the keyboard.</summary>
    public static event Action<bool>? Focus;

    /// <summary>No other program's window has the keyboard.</summary>
    public static bool HasFocus { get; private set; } = true;

    /// <summary>A press now has brought the window to the front, and may mean no more than that.</summary>
    public static bool IsJustBack => Clock.Now - backSince < .2f;

    /// <summary>The program goes on after the machine slept, or stood still, for so many seconds.</summary>
    public static event Action<float>? Resumed;

    /// <summary>The frame loop ends after the frame in which this became true.</summary>
    internal static bool QuitAsked { get; private set; }

    static bool HasWindow => (SDL3.SDL_WasInit(SDL_InitFlags.SDL_INIT_VIDEO) & SDL_InitFlags.SDL_INIT_VIDEO) != 0;

    /// <summary>Shows a web page in the system's browser; any other kind of address is refused.</summary>
    public static bool Open(string address)
    {
        if (
            !Uri.TryCreate(address, UriKind.Absolute, out var uri)
            || uri.Scheme != Uri.UriSchemeHttp && uri.Scheme != Uri.UriSchemeHttps
        )
        {
            EngineLog.Write(LogKind.Warning, $"Not a web address: {address}");
            return false;
        }
        return Start(address);
    }

    /// <summary>Opens the player's mail program with a letter in it, which he sends himself.</summary>
    /// <param name="to">Empty where he knows the address.</param>
    /// <returns>False when he has none that can be found.</returns>
    public static bool WriteMail(string to, string subject, string text) =>
        Start($"mailto:{to}?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(text)}");

    static bool Start(string address)
    {
        try
        {
            using var program = Process.Start(
                new ProcessStartInfo(new Uri(address).AbsoluteUri) { UseShellExecute = true }
            );
            return true;
        }
        catch (Exception e)
        {
            // Its message repeats the address, and with that a whole letter.
            EngineLog.Write(
                LogKind.Warning,
                $"Nothing opened a {address[..address.IndexOf(':')]} address: {e.GetType().Name}"
            );
            return false;
        }
    }

    /// <summary>The display goes dark when nobody presses anything, as it does for other programs.</summary>
    public static bool MaySleep
    {
        set
        {
            if (!HasWindow)
                return;
            if (value)
                SDL3.SDL_EnableScreenSaver();
            else
                SDL3.SDL_DisableScreenSaver();
        }
    }

    public static void Quit() => QuitAsked = true;

    /// <summary>A host, before its first frame.</summary>
    internal static void Start() => (QuitAsked, HasFocus, backSince) = (false, true, float.MinValue);

    /// <summary>The frame loop, when the window got or lost the keyboard.</summary>
    internal static void TellFocus(bool has)
    {
        HasFocus = has;
        if (has)
            backSince = Clock.Now;
        else
            Keyboard.LetGo();
        Tell(Focus, has);
    }

    /// <summary>The frame loop, when much more real time has gone by than a frame takes.</summary>
    internal static void TellResumed(float seconds) => Tell(Resumed, seconds);

    static void Tell<T>(Action<T>? listeners, T value)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener(value);
            }
            catch (Exception e)
            {
                EngineLog.Exception(e);
            }
        }
    }

    /// <param name="names">Where Unix tells it, the first that counts first.</param>
    static unsafe string FindLocale(params ReadOnlySpan<string> names)
    {
        foreach (var name in names)
            if (ReadLocale(Environment.GetEnvironmentVariable(name)) is { } named)
                return named;
        // Only Unix tells it in the environment.
        if (OperatingSystem.IsLinux())
            return "en";
        int count;
        var locales = SDL3.SDL_GetPreferredLocales(&count);
        if (locales is null)
            return "en";
        var first =
            count > 0
                ? $"{Marshal.PtrToStringUTF8((nint)locales[0]->language)}_{Marshal.PtrToStringUTF8((nint)locales[0]->country)}"
                : null;
        SDL3.SDL_free(locales);
        return ReadLocale(first) ?? "en";
    }

    /// <summary>"de_DE.UTF-8" is "de_DE"; "C" and "POSIX" name no language.</summary>
    internal static string? ReadLocale(string? value)
    {
        var name = value?.Split('.', '@')[0] ?? "";
        return name.Length >= 2 && name != "POSIX" && char.IsAsciiLetter(name[0]) && char.IsAsciiLetter(name[1])
            ? name[..2].ToLowerInvariant() + name[2..].TrimEnd('_')
            : null;
    }
}
