using System.Numerics;
using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Tarnhook.Engine;

/// <summary>The window of the system: its size, its events and its pixels.</summary>
sealed unsafe class Window : IDisposable
{
    /// <summary>On anything narrower what lies at the sides could not be pressed.</summary>
    const float Narrowest = 4 / 3f;

    /// <summary>No screen is wider. Without a number some desktops would take it for 0.</summary>
    const float Widest = 10;

    /// <summary>Of the size that the program asks for: below it nobody can read.</summary>
    const float Least = .75f;

    /// <summary>
    /// What must be left of the screen beside the picture. It is put into the middle of the screen without its frame, so
    /// that the title bar needs its height twice.
    /// </summary>
    const int SpareWidth = 24,
        SpareHeight = 76;

    /// <summary>
    /// How the player has left it. The size is the one that it has when it does not fill the screen, before that is scaled.
    /// </summary>
    const string LastWidth = "window.width",
        LastHeight = "window.height",
        LastMaximized = "window.maximized";
    readonly SDL_Window* handle;

    /// <summary>It fills the screen only because that is too small for it.</summary>
    bool lacksRoom;
    Rect area;
    (byte Button, ulong At) released;
    bool isEcho;

    /// <summary>The mouse was held as another window came forward: X11 does not tell when it goes up there.</summary>
    bool isAstray,
        wentUp;

    Window(SDL_Window* handle) => this.handle = handle;

    public SDL_Window* Handle => handle;

    /// <summary>Null when there is no display to open it on; the reason is then in <paramref name="problem"/>.</summary>
    public static Window? Open(string title, int width, int height, bool openGl, out string problem)
    {
        problem = "";
        // Without this showing a frame takes ten times as long: the pixels go through a texture.
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0"u8);
        // Whoever has heard the bite in another program strikes with the press that leads back here.
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"u8);
        // A pen comes as a mouse. It would come as a finger, too, and press everything twice.
        SDL_SetHint(SDL_HINT_PEN_TOUCH_EVENTS, "0"u8);
        StartNoBus();
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
        {
            problem = SDL_GetError() ?? "";
            return null;
        }
        var flags =
            SDL_WindowFlags.SDL_WINDOW_RESIZABLE
            | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY
            | SDL_WindowFlags.SDL_WINDOW_HIDDEN;
        if (openGl)
        {
            flags |= SDL_WindowFlags.SDL_WINDOW_OPENGL;
            // What lies inside a shape is cut out with them.
            SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 8);
        }
        // The frame belongs on the screen, too: where it has no room the window fills the screen, and is smaller once the
        // player takes it off the edges.
        var asked = new Vector2(width, height) * Scale;
        var last = Vector2.Round(new Vector2(Prefs.Float(LastWidth, width), Prefs.Float(LastHeight, height)) * Scale);
        float fit = Fit(last);
        if (fit < 1 || Prefs.Int(LastMaximized) == 1)
            flags |= SDL_WindowFlags.SDL_WINDOW_MAXIMIZED;
        var handle = SDL_CreateWindow(title, (int)(last.X * fit), (int)(last.Y * fit), flags);
        if (handle is null)
        {
            problem = SDL_GetError() ?? "";
            return null;
        }
        asked *= Fit(asked) * Least;
        SDL_SetWindowMinimumSize(handle, (int)asked.X, (int)asked.Y);
        SDL_SetWindowAspectRatio(handle, Narrowest, Widest);
        return new Window(handle) { lacksRoom = fit < 1 };
    }

    /// <summary>How much smaller a picture has to be to have room on the screen, beside the frame of its window; at most 1.</summary>
    static float Fit(Vector2 size) => Math.Min(1, Math.Min(Room.X / size.X, Room.Y / size.Y));

    static Vector2 Room
    {
        get
        {
            SDL_Rect room;
            return SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &room)
                ? Vector2.Truncate(new Vector2(room.w, room.h) - new Vector2(SpareWidth, SpareHeight) * Scale)
                : new(float.MaxValue);
        }
    }

    /// <summary>Where the system itself does not scale windows, they are made larger here.</summary>
    static float Scale => Math.Max(1, SDL_GetDisplayContentScale(SDL_GetPrimaryDisplay()));

    /// <summary>For the next start. Full screen is a setting of its own.</summary>
    void Remember()
    {
        var flags = SDL_GetWindowFlags(handle);
        int width,
            height;
        if ((flags & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0 || !SDL_GetWindowSize(handle, &width, &height))
            return;
        bool isMaximized = (flags & SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) != 0;
        if (!isMaximized)
        {
            lacksRoom = false;
            var size = Vector2.Min(new(width, height), Room) / Scale;
            Prefs.Set(LastWidth, size.X);
            Prefs.Set(LastHeight, size.Y);
        }
        if (!lacksRoom)
            Prefs.Set(LastMaximized, isMaximized ? 1 : 0);
    }

    /// <summary>
    /// Without a session bus one would be started for the window. That forks the program, which stands still meanwhile.
    /// </summary>
    static void StartNoBus()
    {
        const string Address = "DBUS_SESSION_BUS_ADDRESS";
        if (
            OperatingSystem.IsLinux()
            && Environment.GetEnvironmentVariable(Address) is null
            && !File.Exists($"{Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR")}/bus")
        )
            SDL_setenv_unsafe(Address, "disabled:", 1);
    }

    /// <summary>It opens unseen, until it is known who paints it.</summary>
    public void Show() => SDL_ShowWindow(handle);

    /// <summary>To the player, who has pressed something that happens here.</summary>
    public void ComeForward()
    {
        if ((SDL_GetWindowFlags(handle) & SDL_WindowFlags.SDL_WINDOW_MINIMIZED) != 0)
            SDL_RestoreWindow(handle);
        SDL_RaiseWindow(handle);
    }

    /// <summary>Frames in a second that the display can show.</summary>
    public float Rate
    {
        get
        {
            var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(handle));
            return mode is null || mode->refresh_rate <= 0 ? 60 : mode->refresh_rate;
        }
    }

    public void FullScreen(bool on) => SDL_SetWindowFullscreen(handle, on);

    public void SetIcon(Art icon)
    {
        var info = new SKImageInfo(icon.Width, icon.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        using var pixels = new SKBitmap(info);
        if (!icon.Pixels.ReadPixels(info, pixels.GetPixels(), info.RowBytes, 0, 0))
            return;
        var surface = SDL_CreateSurfaceFrom(
            info.Width,
            info.Height,
            SDL_PIXELFORMAT_RGBA32,
            pixels.GetPixels(),
            info.RowBytes
        );
        SDL_SetWindowIcon(handle, surface);
        SDL_DestroySurface(surface);
    }

    /// <summary>Tells the screen what the window has become.</summary>
    public void Measure()
    {
        int w,
            h;
        if (!SDL_GetWindowSizeInPixels(handle, &w, &h))
            return;
        float density = SDL_GetWindowPixelDensity(handle);
        SDL_Rect safe;
        Rect? area = null;
        if (SDL_GetWindowSafeArea(handle, &safe) && safe.w > 0)
            area = new Rect(safe.x * density, h - (safe.y + safe.h) * density, safe.w * density, safe.h * density);
        Screen.Become(w, h, Math.Max(density, SDL_GetWindowDisplayScale(handle)), area);
        Screen.TellFullScreen((SDL_GetWindowFlags(handle) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0);
    }

    /// <summary>Hands all waiting events on; false when the player closes the window.</summary>
    public bool Pump()
    {
        FollowTyping();
        FollowMouse();
        SDL_Event e;
        bool open = true;
        while (SDL_PollEvent(&e))
            switch (e.Type)
            {
                case SDL_EventType.SDL_EVENT_QUIT:
                    open = false;
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                case SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED:
                    Measure();
                    Remember();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_ENTER_FULLSCREEN:
                case SDL_EventType.SDL_EVENT_WINDOW_LEAVE_FULLSCREEN:
                case SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_SCALE_CHANGED:
                case SDL_EventType.SDL_EVENT_WINDOW_SAFE_AREA_CHANGED:
                    Measure();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_EXPOSED:
                case SDL_EventType.SDL_EVENT_WINDOW_RESTORED:
                    Exposed = true;
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                    Desktop.TellFocus(true);
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                    Desktop.TellFocus(false);
                    (isAstray, wentUp) = (
                        (SDL_GetMouseState(null, null) & SDL_MouseButtonFlags.SDL_BUTTON_LMASK) != 0,
                        false
                    );
                    break;
                // Fingers also come as such; their imitation of a mouse is left out.
                case SDL_EventType.SDL_EVENT_MOUSE_MOTION when e.motion.which != SDL_TOUCH_MOUSEID:
                    InputQueue.Add(new InputEvent(InputKind.Move, Pixels(e.motion.x, e.motion.y)));
                    break;
                case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when e.button.which != SDL_TOUCH_MOUSEID:
                case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when e.button.which != SDL_TOUCH_MOUSEID:
                    if (IsEcho(e.button))
                        break;
                    isAstray &= e.button.button != 1;
                    InputQueue.Add(
                        new InputEvent(
                            e.button.down ? InputKind.Press : InputKind.Release,
                            Pixels(e.button.x, e.button.y),
                            Button: e.button.button - 1
                        )
                    );
                    break;
                case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                    InputQueue.Add(new InputEvent(InputKind.Wheel, new Vector2(e.wheel.x, e.wheel.y)));
                    break;
                case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                    Finger(InputKind.Press, e.tfinger);
                    break;
                case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                    Finger(InputKind.Move, e.tfinger);
                    break;
                case SDL_EventType.SDL_EVENT_FINGER_UP:
                    Finger(InputKind.Release, e.tfinger);
                    break;
                case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                    Finger(InputKind.Cancel, e.tfinger);
                    break;
                case SDL_EventType.SDL_EVENT_KEY_DOWN:
                case SDL_EventType.SDL_EVENT_KEY_UP:
                    InputQueue.Add(
                        new InputEvent(
                            e.key.down ? InputKind.KeyDown : InputKind.KeyUp,
                            Key: (KeyCode)e.key.key,
                            Repeat: e.key.repeat
                        )
                    );
                    break;
                case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                    InputQueue.Add(
                        new InputEvent(InputKind.Text, Text: Marshal.PtrToStringUTF8((nint)e.text.text) ?? "")
                    );
                    break;
                // macOS starts no second program for a link: it drops it into the first.
                case SDL_EventType.SDL_EVENT_DROP_FILE when OperatingSystem.IsMacOS():
                    Links.Take(Marshal.PtrToStringUTF8((nint)e.drop.data) ?? "");
                    break;
            }
        Screen.IsMinimized = (SDL_GetWindowFlags(handle) & SDL_WindowFlags.SDL_WINDOW_MINIMIZED) != 0;
        return open;
    }

    /// <summary>
    /// Where a window manager looks at presses first, X11 tells one twice that was over before a frame could ask for it. No
    /// finger is so quick.
    /// </summary>
    bool IsEcho(SDL_MouseButtonEvent e)
    {
        const ulong Quickest = 5_000_000;
        if (!OperatingSystem.IsLinux())
            return false;
        if (e.down)
            return isEcho = e.button == released.Button && e.timestamp - released.At < Quickest;
        released = (e.button, e.timestamp);
        return isEcho;
    }

    /// <summary>SDL takes the next press for the one that it still knows, and passes on only its end.</summary>
    void FollowMouse()
    {
        if (!isAstray)
            return;
        float x,
            y;
        bool isDown = (SDL_GetGlobalMouseState(&x, &y) & SDL_MouseButtonFlags.SDL_BUTTON_LMASK) != 0;
        if (isDown != wentUp || isDown && SDL_GetMouseFocus() != handle)
            return;
        SDL_GetMouseState(&x, &y);
        InputQueue.Add(new InputEvent(isDown ? InputKind.Press : InputKind.Cancel, Pixels(x, y)));
        (isAstray, wentUp) = (!isDown, true);
    }

    // No text comes without asking for it, and asked for always it would put the system's typing aids over the game.
    void FollowTyping()
    {
        var text = Keyboard.Typing;
        if (text is null != !SDL_TextInputActive(handle))
        {
            if (text is null)
                SDL_StopTextInput(handle);
            else
                SDL_StartTextInput(handle);
        }
        if (text is null || text.Area == area)
            return;
        area = text.Area;
        float density = SDL_GetWindowPixelDensity(handle);
        var place = new SDL_Rect
        {
            x = (int)(area.X / density),
            y = (int)((Screen.Height - area.YMax) / density),
            w = (int)(area.Width / density),
            h = (int)(area.Height / density),
        };
        SDL_SetTextInputArea(handle, &place, 0);
    }

    /// <summary>The system has lost what was shown: all of it must be painted again.</summary>
    public bool Exposed { get; set; }

    public void Dispose()
    {
        SDL_DestroyWindow(handle);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    static void Finger(InputKind kind, SDL_TouchFingerEvent finger) =>
        InputQueue.Add(
            new InputEvent(
                kind,
                new Vector2(finger.x * Screen.Width, (1 - finger.y) * Screen.Height),
                // 0 is the mouse.
                Id: (int)((ulong)finger.fingerID % int.MaxValue) + 1
            )
        );

    Vector2 Pixels(float x, float y)
    {
        float density = SDL_GetWindowPixelDensity(handle);
        return new Vector2(x * density, Screen.Height - y * density);
    }
}
