using static Tarnhook.Tools.Sound.Instruments;

namespace Tarnhook.Tools.Sound;

/// <summary>Water is bubbles: each sings at a pitch set by its size, rises a little, and is gone.</summary>
static class Water
{
    /// <param name="millimetres">radius: 1 is a drop from the tap, 10 a gulp</param>
    /// <param name="rise">0 for a steady pitch, 0.1 for a drop</param>
    public static Wave Bubble(double millimetres, double rise = 0.1)
    {
        var radius = millimetres / 1000;
        var hz = 3 / radius;
        var damping = 0.13 / radius + 0.0072 * Math.Pow(radius, -1.5);
        var seconds = Math.Min(0.4, 7 / damping);
        return Wave.Tone(seconds, t => hz * (1 + rise * damping * t))
            .Shape(t => Math.Min(1, t / 0.001) * Math.Exp(-damping * t));
    }

    /// <summary>Bubbles of mixed sizes, thick at first and then ever fewer.</summary>
    public static Wave Bubbles(double seconds, int count, double smallest, double largest, int seed, double fall = 2.5)
    {
        var random = new Random(seed);
        var wave = new Wave((int)(seconds * Wave.Rate));
        for (var i = 0; i < count; i++)
        {
            // Small ones are many, large ones few and loud.
            var size = smallest * Math.Pow(largest / smallest, Math.Pow(random.NextDouble(), 1.6));
            var at = seconds * 0.9 * Math.Pow(random.NextDouble(), fall);
            var loud = Math.Pow(size / largest, 0.8) * (0.4 + 0.6 * random.NextDouble());
            wave.Add(Bubble(size, random.NextDouble() < 0.4 ? 0.1 : 0.02), at, loud);
        }
        return wave;
    }

    /// <summary>A body that breaks the surface: a slap, spray that falls back, and bubbles.</summary>
    /// <param name="size">1 for a good fish, 0.2 for a lure</param>
    /// <param name="seed">which splash of that size</param>
    public static Wave Splash(double size, int seed)
    {
        var seconds = 0.5 + 0.9 * size;
        var slap = Wave.Noise(0.3, seed)
            .Low(t => 500 + 2600 * Math.Exp(-t / 0.03))
            .Shape(t => Math.Min(1, t / 0.004) * Math.Exp(-t / (0.03 + 0.04 * size)));
        var spray = Wave.Noise(seconds, seed + 1)
            .Band(t => 1500 + 1700 * Math.Exp(-t / 0.2), 0.6)
            .Shape(t => Smooth(t / 0.05) * Math.Exp(-t / (0.09 + 0.2 * size)));
        var gulp = Bubble(7 + 9 * size, 0.06);
        return new Wave((int)(seconds * Wave.Rate))
            .Add(slap, 0, 1.1)
            .Add(spray, 0.01, 0.55)
            .Add(gulp, 0.05, 0.2 * size)
            .Add(Bubble(4.5 + 5 * size, 0.09), 0.09, 0.16 * size)
            .Add(Bubble(3 + 3.5 * size, 0.12), 0.14, 0.12 * size)
            .Add(
                Bubbles(seconds - 0.05, (int)(25 + 70 * size), 0.9, 3 + 6 * size, seed + 2)
                    .Shape(t => Math.Exp(-3 * t / seconds)),
                0.04,
                0.45
            )
            .Low(6500)
            .Fade(0.15);
    }
}
