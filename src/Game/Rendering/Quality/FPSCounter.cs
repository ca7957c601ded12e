namespace Tarnhook.Rendering.Quality;

/// <summary>The frame rate over the last 30 frames.</summary>
public sealed class FPSCounter : Component
{
    const int CAPACITY = 30;

    readonly Queue<float> measurements = new(CAPACITY);

    /// <summary>Frames a second; 0 before the first one.</summary>
    public float GetAverage
    {
        get
        {
            var sum = 0f;
            foreach (var one in measurements)
                sum += one;
            return measurements.Count == 0 ? 0 : sum / measurements.Count;
        }
    }

    protected override void EachFrame()
    {
        if (Clock.RealDelta <= 0)
            return;
        if (measurements.Count == CAPACITY)
            measurements.Dequeue();
        measurements.Enqueue(1 / Clock.RealDelta);
    }
}
