namespace Tarnhook.Engine;

/// <summary>Chance with a seed: the same seed gives the same throws on every machine. Rules take dice of their own.</summary>
public sealed class Dice
{
    ulong state;

    public Dice(int seed) => state = (ulong)seed * 0x9E3779B97F4A7C15 + 0x2545F4914F6CDD1D;

    /// <summary>For effects on the main thread that nobody needs to repeat.</summary>
    public static Dice Common { get; } = new(Random.Shared.Next());

    /// <summary>Both ends can come up.</summary>
    public float Range(float a, float b) => a + (b - a) * ((Next() >> 40) / (float)((1 << 24) - 1));

    /// <summary>From a up to b, without b; a when there is nothing between them.</summary>
    public int Range(int a, int b) => b <= a ? a : (int)(a + (long)(Next() % (ulong)((long)b - a)));

    /// <summary>Smooth noise from 0 to 1 with a hill or valley in each unit; 0.5 at whole numbers.</summary>
    public static float Noise(float x, float y)
    {
        float left = MathF.Floor(x),
            low = MathF.Floor(y);
        float dx = x - left,
            dy = y - low;
        int ix = (int)left,
            iy = (int)low;
        float u = Smooth(dx),
            v = Smooth(dy);
        var below = float.Lerp(Slope(ix, iy, dx, dy), Slope(ix + 1, iy, dx - 1, dy), u);
        var above = float.Lerp(Slope(ix, iy + 1, dx, dy - 1), Slope(ix + 1, iy + 1, dx - 1, dy - 1), u);
        return Math.Clamp(0.5f + 0.7f * float.Lerp(below, above, v), 0, 1);
    }

    static float Smooth(float t) => t * t * t * (t * (t * 6 - 15) + 10);

    // The slope at a corner of the grid points in a direction that depends on the corner alone.
    static float Slope(int ix, int iy, float dx, float dy)
    {
        var (sin, cos) = MathF.SinCos((Mix((uint)ix | (ulong)(uint)iy << 32) >> 40) * (MathF.Tau / (1 << 24)));
        return dx * cos + dy * sin;
    }

    ulong Next() => Mix(state += 0x9E3779B97F4A7C15);

    static ulong Mix(ulong z)
    {
        z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
        z = (z ^ z >> 27) * 0x94D049BB133111EB;
        return z ^ z >> 31;
    }
}
