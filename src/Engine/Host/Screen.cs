namespace Tarnhook.Engine;

/// <summary>The surface that is drawn on, in pixels.</summary>
public static class Screen
{
    static bool fullScreen;

    /// <summary>What the system says, without a pretended notch.</summary>
    static Rect? safeArea;

    public static int Width { get; private set; } = 1920;
    public static int Height { get; private set; } = 1080;

    /// <summary>Pixels to a unit of the system: 2 on many displays of high density.</summary>
    public static float Density { get; private set; } = 1;

    /// <summary>A graphics card paints; else the processor does, or nobody looks.</summary>
    public static bool HasCard { get; internal set; }

    /// <summary>Its name; empty where nobody has asked for one.</summary>
    public static string Card { get; internal set; } = "";

    /// <summary>False as long as a window is still opening: nobody sees what is drawn.</summary>
    public static bool IsOpen { get; internal set; } = true;

    /// <summary>The player has put the window away: frames come as the system likes.</summary>
    public static bool IsMinimized { get; internal set; }

    /// <summary>
    /// Everybody waits for something to load: the game goes on beside the painting and between two pictures.
    /// </summary>
    public static bool Hurries { get; set; }

    /// <summary>Frames a second: as many as are asked for, and no more than the display can show.</summary>
    public static float Rate
    {
        get => Math.Min(field, DisplayRate);
        set => field = Math.Max(1, value);
    } = 60;

    /// <summary>Without a display there is no limit.</summary>
    internal static float DisplayRate { get; set; } = float.MaxValue;

    /// <summary>What is seen where nothing is painted, as between two scenes.</summary>
    public static Colour Background { get; set; } = new(0, 0, 0);

    /// <summary>What no edge of the display covers.</summary>
    public static Rect SafeArea { get; private set; } = new(0, 0, 1920, 1080);

    /// <summary>Shares of the window that a camera would cover at its edges: pretended, to see what layouts make of it.</summary>
    public static Insets Notch
    {
        get;
        set
        {
            field = value;
            Become(Width, Height, Density, safeArea);
        }
    }

    public static event Action? Resized;

    public static bool FullScreen
    {
        get => fullScreen;
        set
        {
            if (fullScreen == value)
                return;
            fullScreen = value;
            FullScreenAsked?.Invoke(value);
        }
    }

    /// <summary>The host, which owns the window.</summary>
    internal static Action<bool>? FullScreenAsked { get; set; }
    internal static Action<Art>? IconSet { get; set; }

    /// <summary>The picture that the system shows for the window.</summary>
    public static void SetIcon(Art? icon)
    {
        if (icon is not null)
            IconSet?.Invoke(icon);
    }

    /// <summary>The host: sets what the window has become, without asking it for anything.</summary>
    internal static void Become(int width, int height, float density, Rect? safe = null)
    {
        safeArea = safe;
        var area = (safe ?? new Rect(0, 0, width, height)).Common(
            Rect.Between(width * Notch.Left, height * Notch.Bottom, width * (1 - Notch.Right), height * (1 - Notch.Top))
        );
        bool same = width == Width && height == Height && density == Density && area == SafeArea;
        (Width, Height, Density, SafeArea) = (Math.Max(1, width), Math.Max(1, height), density, area);
        if (same)
            return;
        Canvas.FitAll();
        foreach (var listener in Delegate.EnumerateInvocationList(Resized))
        {
            try
            {
                listener();
            }
            catch (Exception e)
            {
                EngineLog.Exception(e);
            }
        }
    }

    internal static void TellFullScreen(bool now) => fullScreen = now;

    internal static void Reset()
    {
        Resized = null;
        Notch = default;
        FullScreenAsked = null;
        IconSet = null;
        fullScreen = false;
        HasCard = Hurries = IsMinimized = false;
        IsOpen = true;
    }
}
