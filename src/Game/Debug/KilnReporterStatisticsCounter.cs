namespace Tarnhook.Debug;

/// <summary>Frame rate and memory, measured some four times a second.</summary>
public sealed class KilnReporterStatisticsCounter
{
    const int RequiredFrames = 10;
    const float UpdateInterval = .25f;

    float lastUpdate = float.NaN;
    int frames;

    public float Fps { get; private set; }

    /// <summary>On the managed heap.</summary>
    public float GcMemoryMb { get; private set; }

    /// <summary>Once a frame.</summary>
    public void Update()
    {
        if (float.IsNaN(lastUpdate))
            lastUpdate = Clock.Now;
        else
            frames++;
        var elapsed = Clock.Now - lastUpdate;
        if (elapsed <= UpdateInterval || frames <= RequiredFrames)
            return;
        (Fps, GcMemoryMb) = (frames / elapsed, GC.GetTotalMemory(false) / 1048576f);
        (lastUpdate, frames) = (Clock.Now, 0);
    }
}
