using static Tarnhook.Tools.Sound.Instruments;
using static Tarnhook.Tools.Sound.Recipe;
using static Tarnhook.Tools.Sound.Water;

namespace Tarnhook.Tools.Sound;

/// <summary>Hunts for bosses: lower than all else, for they come from further down.</summary>
static class HuntSounds
{
    public static IEnumerable<Recipe> All =>
        [
            Once("boss-won", -17, Won),
            // A heavy page, and the name that is written on it.
            Once(
                "boss-new",
                -19,
                () =>
                    new Wave((int)(2.1 * Wave.Rate))
                        .Add(Whoosh(0.4, 220, 800, 0.7))
                        .Add(Drum(62, 0.3), 0.34, 0.9)
                        .Add(Horn(Hz("D4"), 1.6, 0.06), 0.4, 0.6)
                        .In(0.35)
            ),
            // The float runs along the rope.
            Once("boss-way", -27, () => Run(1.4, 0.16, hz => Kalimba(hz, 0.6), "D4", "E4", "F#4", "A4", "B4").In(0.25)),
        ];

    /// <summary>Drums under a long call, and the water that falls off it.</summary>
    static Wave Won()
    {
        var wave = new Wave((int)(2.8 * Wave.Rate));
        foreach (var at in (double[])[0, 0.22, 0.44])
            wave.Add(Drum(58, 0.3), at, 0.9);
        wave.Add(Splash(1.1, 47), 0.1, 0.35);
        foreach (var (note, at) in ((string, double)[])[("D3", 0.44), ("A3", 0.5), ("D4", 0.62), ("F#4", 0.8)])
            wave.Add(Horn(Hz(note), 1.7, 0.05), at, 0.45);
        return wave.Fade().In(0.35);
    }
}
