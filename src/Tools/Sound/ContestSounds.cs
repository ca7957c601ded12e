using static Tarnhook.Tools.Sound.Instruments;
using static Tarnhook.Tools.Sound.Recipe;
using static Tarnhook.Tools.Sound.Water;

namespace Tarnhook.Tools.Sound;

/// <summary>Duels, games of chance, boats and monsters.</summary>
static class ContestSounds
{
    public static IEnumerable<Recipe> All =>
        [
            Loop("pvp-search-loop", -28, Sonar),
            Once(
                "pvp-opponent-found",
                -20,
                () => Run(1.2, 0.1, hz => Marimba(hz), "A4", "A4", "D5").Add(Drum(70), 0.2, 0.6).In(0.25)
            ),
            Once(
                "pvp-match-start",
                -18,
                () => Run(1.6, 0.14, hz => Horn(hz, 0.5, 0.02), "D4", "A4", "D5").Add(Drum(65, 0.25), 0.28, 0.8).In(0.3)
            ),
            Loop("pvp-end-ticking", -27, () => Clock(0.5)),
            Loop("tick-tock", -28, () => Clock(1)),
            Once("pvp-win-splash", -19, () => Splash(0.9, 91)),
            Once(
                "pvp-win-dong",
                -18,
                () => Struck(Hz("D4"), 2.4, (1, 1, 0.9), (2.0, 0.5, 0.7), (2.76, 0.3, 0.4), (4.1, 0.12, 0.2)).In(0.3, 2)
            ),
            Once("pvp-loose", -22, () => Run(1.6, 0.22, hz => Horn(hz, 0.7, 0.05), "A3", "F3", "D3").Low(900).In(0.25)),
            Loop("spin-wheel-loop", -27, () => FightSounds.Ticks(10, 0.08, 560)),
            Once(
                "spin-wheel-end",
                -20,
                () => Run(1.2, 0.07, hz => Kalimba(hz, 1), "D5", "A5").Add(Tick(560, 0.03), 0, 0.8).In(0.3)
            ),
            Once("spin-wheel-showing", -24, () => Whoosh(0.55, 250, 1000, 0.6).Add(Tick(560, 0.02), 0.4, 0.5)),
            Once("spin-wheel-show-window", -22, () => Run(1.1, 0.08, hz => Kalimba(hz, 0.9), "A4", "D5", "E5").In(0.3)),
            Once("bingo-open-window", -22, () => Run(1.1, 0.08, hz => Marimba(hz), "D5", "A4", "D5").In(0.25)),
            Once("bingo-highlight-without-confirmation", -26, () => Marimba(Hz("A4"), 0.5)),
            Once("bingo-highlight-with-confirmation", -23, () => Run(0.7, 0.07, hz => Marimba(hz, 0.6), "A4", "E5")),
            Once(
                "bingo-line-finished",
                -20,
                () => Run(1.2, 0.06, hz => Kalimba(hz, 1), "D5", "E5", "F#5", "A5", "B5").In(0.3)
            ),
            Once(
                "bingo-finished",
                -18,
                () =>
                    Run(2, 0.07, hz => Kalimba(hz, 1.2), "D4", "A4", "D5", "F#5", "A5", "D6")
                        .Add(Horn(Hz("D4"), 1.4), 0.35, 0.3)
                        .Add(Horn(Hz("A4"), 1.4), 0.35, 0.25)
                        .In(0.35)
            ),
            Loop("boat-movement", -28, Boat),
            // The same motor where one arrives: it runs down.
            Once("boat-arrives", -28, () => Boat().Fade(1.4)),
            Loop("monsters-ambient", -27, Deep),
        ];

    /// <summary>A call into deep water, and its faint answer.</summary>
    static Wave Sonar()
    {
        var wave = new Wave(2 * Wave.Rate)
            .Add(Glass(Hz("D5"), 1.4).Low(1500), 0, 0.8)
            .Add(Glass(Hz("A4"), 0.9).Low(900), 0.7, 0.3);
        return wave.Add(Room.Echo(wave, 1.6, 0, true), 0, 0.4);
    }

    static Wave Clock(double seconds) =>
        new Wave((int)(seconds * Wave.Rate)).Add(Tick(1150, 0.016)).Add(Tick(860, 0.016), seconds / 2, 0.8);

    /// <summary>A small motor: soft strokes, and water along the hull.</summary>
    static Wave Boat()
    {
        var wave = new Wave(2 * Wave.Rate);
        for (var i = 0; i < 26; i++)
        {
            var beat = 0.6 + 0.1 * (i * 5 % 3);
            wave.AddAround(Drum(58 + 4 * (i % 3), 0.035), i / 13.0, beat);
            wave.AddAround(Tick(430 + 30 * (i % 3), 0.014, i), i / 13.0, 0.45 * beat);
        }
        return wave.Add(Wave.Noise(3, 15).Band(620, 0.5).Loop(1), 0, 0.5);
    }

    static Wave Deep()
    {
        var wave = new Wave(8 * Wave.Rate);
        foreach (var (note, at) in ((string, double)[])[("D2", 0), ("A2", 1.5), ("F3", 4), ("D3", 5.5)])
            wave.AddAround(Pad(Hz(note), 6, 2.5, 2.5, 0.2).Add(Pad(4 * Hz(note), 6, 2.5, 2.5, 0.2), 0, 0.2), at, 0.5);
        wave.Add(Wave.Noise(9, 16).Low(180).Loop(1), 0, 0.8);
        return wave.Add(Room.Echo(wave, 3, 0, true), 0, 0.4);
    }
}
