namespace Tarnhook.Fishing.Fight;

/// <summary>Lets the time of the game run slowly for a moment.</summary>
public sealed class SlowMotionAnimationBehavior : Component
{
    Curve speed = null!;
    float lasts;
    float since = float.PositiveInfinity;

    /// <param name="slowest">Share of the usual speed, from which it comes back.</param>
    /// <param name="seconds">Real ones.</param>
    public void SlowMotionStart(float slowest, float seconds)
    {
        speed = new(new CurveKey(0, slowest), new CurveKey(.45f, slowest), new CurveKey(1, 1));
        (since, lasts) = (0, seconds);
    }

    public void SlowMotionStop()
    {
        if (since >= lasts)
            return;
        since = float.PositiveInfinity;
        Clock.Scale = 1;
    }

    protected override void EachFrame()
    {
        if (since >= lasts)
            return;
        if (since + Clock.RealDelta >= lasts)
        {
            SlowMotionStop();
            return;
        }
        since += Clock.RealDelta;
        Clock.Scale = speed.At(since / lasts);
    }

    protected override void WhenDisabled() => SlowMotionStop();
}
