using static Tarnhook.Tools.Sound.Instruments;
using static Tarnhook.Tools.Sound.Recipe;
using static Tarnhook.Tools.Sound.Water;

namespace Tarnhook.Tools.Sound;

/// <summary>Heard hundreds of times an evening, so short, low and round.</summary>
static class ButtonSounds
{
    public static IEnumerable<Recipe> All =>
        [
            Once("click", -29, () => Drop(5.2, 0.03)),
            Once("back", -30, () => Drop(7.5, -0.02)),
            Once("tab", -31, () => Drop(4.2, 0.02)),
            Once("toggle-on", -29, () => new Wave(Wave.Rate / 5).Add(Drop(6, 0)).Add(Drop(4.2, 0.02), 0.06).Fade()),
            Once("toggle-off", -29, () => new Wave(Wave.Rate / 5).Add(Drop(4.2, 0)).Add(Drop(6, -0.02), 0.06).Fade()),
            Once("denied", -27, () => Run(0.35, 0.09, hz => Marimba(hz, 0.25), "D4", "D4").Low(900)),
            Once("swoosh-1", -28, () => Whoosh(0.32, 280, 950, 0.45)),
            Once("slide-in-panel", -28, () => Whoosh(0.3, 350, 1100, 0.7)),
            Once("slide-in-gear", -27, () => Whoosh(0.32, 300, 1000, 0.75).Add(Tick(520, 0.02), 0.24, 0.6)),
            Once("slide-out-gear", -27, () => Whoosh(0.32, 300, 1000, 0.25).Add(Tick(430, 0.02), 0, 0.6)),
            Once(
                "generic-window-loader-show-window",
                -26,
                () => Run(0.9, 0.09, hz => Kalimba(hz, 0.7), "A4", "D5").In(0.25)
            ),
        ];

    /// <summary>A drop on wood: the voice of every button.</summary>
    static Wave Drop(double millimetres, double rise) =>
        new Wave(Wave.Rate / 8).Add(Bubble(millimetres, rise)).Add(Tick(900, 0.004), 0, 0.25).Low(3500).Fade();
}
