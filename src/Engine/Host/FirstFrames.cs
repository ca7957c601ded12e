using System.Diagnostics;
using System.Globalization;

namespace Tarnhook.Engine;

/// <summary>
/// What runs in the window begins while that is still opening, which takes the system a while: on a thread that is the
/// main one until the window is there.
/// </summary>
sealed class FirstFrames
{
    readonly Thread thread;
    readonly Action start;
    readonly bool goesOn;
    volatile bool isOver;
    bool started;

    /// <summary>How the game writes numbers belongs to the thread on which it has said so.</summary>
    CultureInfo culture = CultureInfo.CurrentCulture;

    /// <param name="goesOn">After the start frames run, which nobody sees.</param>
    public FirstFrames(Action start, bool goesOn)
    {
        (this.start, this.goesOn) = (start, goesOn);
        thread = new Thread(Run) { Name = "First frames" };
        thread.Start();
    }

    /// <summary>Waits for the frame that runs; from then on the caller's thread is the main one.</summary>
    /// <returns>Whether the start went well.</returns>
    public bool HandOver()
    {
        isOver = true;
        thread.Join();
        MainThread.Adopt();
        CultureInfo.CurrentCulture = culture;
        return started;
    }

    void Run()
    {
        MainThread.Adopt();
        try
        {
            start();
            started = true;
        }
        catch (Exception e)
        {
            EngineLog.Exception(e);
        }
        long last = Stopwatch.GetTimestamp();
        while (started && goesOn && !isOver && !Desktop.QuitAsked)
        {
            long now = Stopwatch.GetTimestamp();
            FrameLoop.Run(Stopwatch.GetElapsedTime(last, now).TotalSeconds, show: null);
            last = now;
            Thread.Sleep(1);
        }
        culture = CultureInfo.CurrentCulture;
    }
}
