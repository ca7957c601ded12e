using static Tarnhook.Tools.Sound.Instruments;
using static Tarnhook.Tools.Sound.Recipe;
using static Tarnhook.Tools.Sound.Water;

namespace Tarnhook.Tools.Sound;

/// <summary>Matches, till, village, games of chance, clans, events: small signs that one learns to know without looking.</summary>
static class FeatureSounds
{
    public static IEnumerable<Recipe> All =>
        [
            // Somebody else has landed one: heard through the water, and two notes down.
            Once(
                "rival-catch",
                -25,
                () => Splash(0.3, 101).Low(1200).Add(Run(0.7, 0.1, hz => Marimba(hz, 0.5), "D5", "A4"), 0.05, 0.7)
            ),
            Once("lead-taken", -21, () => Run(0.9, 0.08, hz => Marimba(hz), "A4", "D5", "F#5").In(0.2)),
            Once("lead-lost", -24, () => Run(0.9, 0.08, hz => Marimba(hz), "F#5", "D5", "A4").In(0.2)),
            // A till: it opens, and coins fall in.
            Once(
                "bought",
                -20,
                () =>
                    new Wave((int)(1.1 * Wave.Rate))
                        .Add(Tick(700, 0.03))
                        .Add(RewardSounds.Coins(4, 1450), 0.1, 0.8)
                        .Add(Glass(Hz("D6"), 0.8), 0.12, 0.5)
                        .Fade(0.1)
            ),
            Once("coupon", -25, Paper),
            .. Enumerable.Range(0, 4).Select(i => Once($"hammer-{i + 1}", -25, () => Hammer(300 + 40 * i, i).Fade())),
            Once("house-finished", -19, HouseFinished),
            Once("goods", -25, () => Drum(140, 0.04).Add(Rustle(0.3, 111), 0.04, 0.5).Fade()),
            // One peg of the wheel; it is played as often as one passes.
            Once("wheel-peg", -25, () => Tick(560, 0.01)),
            .. ((string[])["D4", "F#4", "A4"]).Select(
                (note, i) =>
                    Once(
                        $"slot-stop-{i + 1}",
                        -21,
                        () => new Wave(Wave.Rate / 2).Add(Drum(110, 0.05)).Add(Marimba(Hz(note), 0.45), 0, 0.8).Fade()
                    )
            ),
            Once("jackpot", -17, Jackpot),
            // One drop, for a line that somebody has written.
            Once("chat-line", -30, () => Bubble(5, 0.05).Fade()),
            Once(
                "gift",
                -23,
                () => Rustle(0.35, 113).Add(Run(0.9, 0.09, hz => Kalimba(hz, 0.7), "D5", "A5"), 0.12, 1.2).In(0.2)
            ),
            Once("joined", -25, () => Run(0.8, 0.1, hz => Marimba(hz, 0.6), "D4", "A4").In(0.2)),
            // The way to a reward has got as far as the next one.
            Once("threshold", -22, () => Run(0.9, 0.07, hz => Glass(hz, 0.8), "A5", "D6").In(0.25)),
            Once("emote", -27, () => Bubble(7, 0.1).Add(Bubble(5, 0.12), 0.07, 0.8).Fade()),
        ];

    static Wave Rustle(double seconds, int seed) =>
        Wave.Noise(seconds, seed).Band(2100, 0.8).Shape(t => Hill(t / seconds, 0.3) * (0.6 + 0.4 * Math.Sin(60 * t)));

    /// <summary>Three short strokes over paper, and it is stamped.</summary>
    static Wave Paper()
    {
        var wave = new Wave(Wave.Rate / 2);
        for (var i = 0; i < 3; i++)
            wave.Add(Rustle(0.09, 120 + i), 0.08 * i, 0.7);
        return wave.Add(Tick(600, 0.02), 0.27, 0.9).Fade();
    }

    static Wave Hammer(double hz, int seed) =>
        Wood(hz).Add(Wave.Noise(0.02, seed + 130).Band(2500, 0.9).Shape(t => Math.Exp(-t / 0.003)), 0, 0.5);

    static Wave HouseFinished()
    {
        var wave = new Wave((int)(2.3 * Wave.Rate));
        for (var i = 0; i < 3; i++)
            wave.Add(Hammer(320 + 30 * i, i), 0.15 * i, 0.8);
        return wave.Add(RewardSounds.Fanfare("D4", "A4", "D5"), 0.5, 0.9);
    }

    static Wave Jackpot()
    {
        var wave = Run(2.9, 0.07, hz => Kalimba(hz, 1.3), "D4", "F#4", "A4", "D5", "F#5", "A5", "D6");
        foreach (var note in (string[])["D3", "A3", "F#4", "D5"])
            wave.Add(Horn(Hz(note), 1.8, 0.04), 0.5, 0.22);
        return wave.Add(RewardSounds.Coins(16, 1450), 0.35, 0.5).Add(Drum(75, 0.2), 0.5, 0.8).In(0.3, 1.6);
    }
}
