using System.Runtime.InteropServices;
using SkiaSharp;
using static SDL.SDL3;

namespace Tarnhook.Engine;

/// <summary>Runs the engine in a window.</summary>
public sealed class Host
{
    // A longer gap between two frames than this is no slow frame: the machine slept, or the program was stopped.
    const double Stall = 5;

    // Others need the processor too, and most that is waited for comes from them.
    const ulong HurriedRest = 300_000;
    readonly WakingTime time = new(TimeProvider.System);
    readonly string title;
    readonly int width,
        height,
        rate;
    readonly bool? gpu;
    bool? mayUseCard;

    /// <summary>
    /// Without <paramref name="gpu"/> the graphics card draws if there is a real one; with it an imitation will do.
    /// </summary>
    public Host(string title, int width = 1280, int height = 720, int rate = 60, bool? gpu = null) =>
        (this.title, this.width, this.height, this.rate, this.gpu) = (title, width, height, rate, gpu);

    /// <summary>Opens the window, calls <paramref name="start"/> and runs until the player closes it; 1 when it cannot begin.</summary>
    public int Run(Action start)
    {
        PictureMemory.GiveBack();
        // Who paints may decide how frames come to be, so they wait where that is not known yet.
        var first = new FirstFrames(() => Begin(start), goesOn: !MayUseCard);
        var (window, presenter) = Open(out string problem);
        bool started = first.HandOver();
        Screen.IsOpen = true;
        if (window is null || presenter is null)
        {
            Complain($"{title} needs a display to open its window on ({problem}).");
            return 1;
        }
        using (window)
        using (presenter)
        {
            bool fillsDisplay = Screen.FullScreen;
            window.Show();
            window.Measure();
            Screen.HasCard = presenter is GpuPresenter;
            Screen.FullScreenAsked = window.FullScreen;
            Screen.IconSet = window.SetIcon;
            Screen.FullScreen = fillsDisplay;
            Audio.Open();
            if (started)
            {
                using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
                using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
                using var hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, End);
                Loop(window, presenter);
            }
            // Whoever saves something when it goes does so now.
            SceneTree.Reset();
            Audio.Close();
            Prefs.Flush();
            if (!started)
                Complain($"{title} could not start. Its log tells more: {Files.Notes}");
            return started ? 0 : 1;
        }
    }

    /// <summary>While the window opens, which takes the system a while.</summary>
    void Begin(Action start)
    {
        FrameLoop.Start();
        // What is made ready now is made for this size.
        Screen.Become(width, height, 1);
        Fonts.ReadAhead();
        // The first paint of all looks through the fonts of the system.
        Task.Run(static () => new SKPaint().Dispose());
        Screen.Rate = rate;
        Screen.IsOpen = false;
        start();
    }

    /// <summary>Elsewhere than on Linux whoever starts a game sees no terminal.</summary>
    void Complain(string problem)
    {
        Console.Error.WriteLine(problem);
        if (!OperatingSystem.IsLinux())
            unsafe
            {
                SDL_ShowSimpleMessageBox(SDL.SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, problem, null);
            }
    }

    /// <summary>Asked to end from outside, the program ends as if its window had been closed; asked again, at once.</summary>
    static void End(PosixSignalContext signal)
    {
        signal.Cancel = !Desktop.QuitAsked;
        Desktop.Quit();
    }

    void Loop(Window window, Presenter presenter)
    {
        Action<DrawList> show = list =>
        {
            presenter.Show(list, window.Exposed);
            window.Exposed = false;
        };
        var leavings = new Leavings();
        double last = Seconds(),
            due = last;
        while (window.Pump() && !Desktop.QuitAsked)
        {
            double now = Seconds();
            if (now - last > Stall)
                Desktop.TellResumed((float)(now - last));
            if (Links.Look(now))
                window.ComeForward();
            FrameLoop.Run(now - last, Screen.IsMinimized ? null : show);
            last = now;

            // Frames keep to a beat; one that comes late does not push the later ones back.
            Screen.DisplayRate = window.Rate;
            due = Math.Max(due + 1.0 / Screen.Rate, now);
            while (Screen.Hurries && (presenter.IsPainting || Seconds() < due))
            {
                now = Seconds();
                FrameLoop.Run(now - last, null);
                last = now;
                SDL_DelayNS(HurriedRest);
            }
            presenter.Finish();
            leavings.Clear(due - Seconds());
            double left = due - Seconds() - presenter.Patience;
            if (left > 0)
                SDL_DelayNS((ulong)(left * 1e9));
        }
    }

    bool MayUseCard => mayUseCard ??= (gpu ?? GpuPresenter.MayHaveCard) && !HasFailed();

    static bool HasFailed()
    {
        if (!CardTrial.HasFailed)
            return false;
        EngineLog.Write(
            LogKind.Warning,
            "The processor paints, since the program has ended before the graphics card had shown its first pictures. "
                + "The card is tried again after a week."
        );
        return true;
    }

    (Window?, Presenter?) Open(out string problem)
    {
        problem = "";
        var trial = MayUseCard ? new CardTrial() : null;
        var fast = trial is null ? null : Window.Open(title, width, height, true, out _);
        if (fast is not null && GpuPresenter.Create(fast, trial!, gpu == true) is { } card)
            return (fast, card);
        trial?.Dispose();
        // A window made for the graphics card has no pixels of its own.
        var plain = Window.Open(title, width, height, false, out problem);
        fast?.Dispose();
        return plain is null ? (null, null) : (plain, new CpuPresenter(plain));
    }

    double Seconds() => time.Seconds;
}
