using Tarnhook.Benchmarks.Engine;
using Tarnhook.Engine;

namespace Tarnhook.Benchmarks.Play;

/// <summary>
/// What a screen costs that somebody only looks at, as a share of one core at 60 frames a second. The main thread paints
/// alone and is all that counts, so a busy machine changes little.
/// </summary>
sealed class Rest(int width, int height)
{
    const int Rate = 60;

    /// <summary>Frames until what has come with the window has come to rest.</summary>
    const int Settling = 5 * Rate;

    /// <summary>Two gusts of wind: between them fish glide, and much stands still.</summary>
    const int Watched = 10 * Rate;

    readonly MemoryPresenter screen = new(width, height, threads: 1);

    /// <summary>Which visuals changed meanwhile, and how much of the screen they are.</summary>
    public ChangeCount Changes { get; private set; } = new();

    /// <summary>Of the last one, what was not painting.</summary>
    public double Thinking { get; private set; }

    public double Measure()
    {
        for (int frame = 0; frame < Settling; frame++)
        {
            FrameLoop.Run(1.0 / Rate, screen.Take);
            // Pictures are read and kept by others, in real time.
            Thread.Sleep(1);
        }
        Changes = new();
        double work = 0,
            painting = 0;
        for (int frame = 0; frame < Watched; frame++)
        {
            double began = Hitches.WorkTime();
            FrameLoop.Run(
                1.0 / Rate,
                list =>
                {
                    double before = Hitches.WorkTime();
                    screen.Take(list);
                    painting += Hitches.WorkTime() - before;
                }
            );
            work += Hitches.WorkTime() - began;
            Changes.Add(FrameLoop.Shown);
        }
        const double Milliseconds = 1000.0 * Watched / Rate;
        Thinking = (work - painting) / Milliseconds;
        return work / Milliseconds;
    }
}
