using static Tarnhook.Tools.Sound.Instruments;
using static Tarnhook.Tools.Sound.Recipe;
using static Tarnhook.Tools.Sound.Water;

namespace Tarnhook.Tools.Sound;

/// <summary>Coins, cards, upgrades: what the player has earned.</summary>
static class RewardSounds
{
    static readonly string[][] Rarities =
    [
        ["common", "D5", "A5"],
        ["rare", "D5", "F#5", "A5"],
        ["epic", "B4", "D5", "F#5", "B5"],
        ["mythical", "G4", "B4", "D5", "F#5", "B5"],
        ["legendary", "D4", "A4", "D5", "F#5", "A5", "D6"],
        ["special", "E4", "B4", "E5", "F#5", "B5"],
    ];

    public static IEnumerable<Recipe> All =>
        [
            Once("gain-sc", -24, () => Coins(3, 1500)),
            Once("gain-hc", -23, () => Run(0.9, 0.06, hz => Glass(hz, 0.7), "A5", "D6", "F#5").In(0.25)),
            Once("gain-ec", -24, () => Coins(2, 1300)),
            Once("gain-xl", -24, () => Run(0.8, 0.07, hz => Kalimba(hz, 0.6), "D5", "E5", "A5").In(0.2)),
            Once("collect-price", -22, () => Coins(5, 1450).Add(Marimba(Hz("D5"), 0.7), 0.02, 0.5)),
            Once(
                "claim-reward",
                -20,
                () => Run(1.2, 0.08, hz => Kalimba(hz, 1), "D5", "F#5", "A5").Add(Coins(4, 1480), 0.18, 0.5).In(0.25)
            ),
            Once("vip-points-obtained", -23, () => Run(1, 0.07, hz => Glass(hz, 0.8), "B5", "F#5", "D6").In(0.3)),
            Once("price-fanfare", -19, () => Fanfare("D4", "F#4", "A4")),
            Once("price-fanfare-1", -19, () => Fanfare("A4", "D5")),
            Once("price-fanfare-2", -18, () => Fanfare("D4", "A4", "D5", "F#5")),
            Once("achievement-complete", -19, () => Fanfare("F#4", "A4", "D5")),
            Once("level-up", -17, LevelUp),
            Loop("level-up-counter", -30, () => FightSounds.Ticks(8, 0.06, 900)),
            Once(
                "lure-upgrade",
                -19,
                () =>
                    Rise(0.45)
                        .Add(Chord(0.9, Glass, "D5", "A5"), 0.4, 0.6)
                        .Add(Chord(1.1, Marimba, "D4", "F#4", "A4"), 0.4, 0.7)
                        .In(0.3)
            ),
            Once(
                "lure-use",
                -23,
                () =>
                    new Wave(Wave.Rate / 2)
                        .Add(Tick(620, 0.02))
                        .Add(Tick(930, 0.03), 0.09)
                        .Add(Bubble(6, 0.03), 0.1, 0.4)
                        .Fade()
            ),
            Once(
                "fusion",
                -19,
                () =>
                    Rise(0.7)
                        .Add(Drum(70, 0.15), 0.66, 0.7)
                        .Add(Chord(1.3, Glass, "B4", "F#5", "B5"), 0.66, 0.55)
                        .In(0.35)
            ),
            // A box of lures: it shakes, it bursts, the cards turn.
            Once("vibrating-booster", -26, () => Rattle(0.9)),
            Once(
                "exploding-booster",
                -18,
                () =>
                    new Wave(Wave.Rate)
                        .Add(Drum(60, 0.18))
                        .Add(Splash(0.6, 81), 0.01, 0.7)
                        .Add(Whoosh(0.5, 400, 1600, 0.2), 0, 0.7)
                        .Fade(0.2)
            ),
            Once("booster-card-reveal", -25, Card),
            Once("open-booster-summary", -21, () => Chord(1.4, Kalimba, "D4", "A4", "D5", "F#5").In(0.3)),
            .. Rarities.Select(
                (rarity, i) => Once("opening-booster-" + rarity[0], -22 + 0.7 * i, () => Reveal(rarity[1..], i))
            ),
        ];

    /// <summary>Small discs that ring when they meet: bright, but never for long.</summary>
    public static Wave Coins(int count, double hz)
    {
        var random = new Random((int)hz + count);
        double Near(double x) => x * (0.98 + 0.04 * random.NextDouble());
        var wave = new Wave((int)((0.45 + 0.07 * count) * Wave.Rate));
        for (var (i, at) = (0, 0.0); i < count; i++, at += 0.045 + 0.045 * random.NextDouble())
        {
            var pitch = hz * (0.85 + 0.3 * random.NextDouble());
            wave.Add(
                    Struck(
                        pitch,
                        0.35,
                        (1, 0.5, 0.05),
                        (Near(1.012), 0.4, 0.06),
                        (Near(1.66), 0.6, 0.05),
                        (Near(2.41), 0.5, 0.04),
                        (Near(3.3), 0.35, 0.03),
                        (Near(4.3), 0.2, 0.02)
                    ),
                    at,
                    1 - 0.08 * i
                )
                .Add(Wave.Noise(0.01, i + 3).Band(5200, 0.8).Shape(t => Math.Exp(-t / 0.0012)), at, 0.4)
                .Add(Tick(480, 0.01, i), at, 1.4);
        }
        return wave.Fade(0.1);
    }

    static Wave Card() =>
        Wave.Noise(0.22, 4)
            .Band(t => 1700 + 1500 * t / 0.22, 0.8)
            .Shape(t => Hill(t / 0.14, 0.7))
            .Add(Tick(700, 0.01), 0.13, 0.5);

    static Wave Reveal(string[] notes, int rank) =>
        Run(0.9 + 0.16 * rank, 0.075, hz => Glass(hz, 0.8 + 0.14 * rank), notes)
            .Add(Card(), 0, 0.5)
            .Add(Marimba(Hz(notes[0])), 0, 0.5)
            .In(0.25 + 0.03 * rank, 1 + 0.2 * rank);

    static Wave Rattle(double seconds)
    {
        var random = new Random(12);
        var wave = new Wave((int)(seconds * Wave.Rate));
        for (var t = 0.0; t < seconds - 0.15; t += 0.035 + 0.02 * random.NextDouble())
            wave.Add(Tick(380 + 260 * random.NextDouble(), 0.014, (int)(t * 999)), t, 0.4 + 0.6 * t / seconds);
        return wave.Low(2600).Fade();
    }

    static Wave Rise(double seconds) =>
        new Wave((int)((seconds + 1.4) * Wave.Rate))
            .Add(Whoosh(seconds, 250, 1900, 0.9), 0, 0.8)
            .Add(Wave.Tone(seconds, t => 220 * Math.Pow(2, t / seconds)).Shape(t => 0.25 * Hill(t / seconds, 0.85)));

    static Wave Chord(double seconds, Func<double, double, Wave> instrument, params string[] notes)
    {
        var wave = new Wave((int)((seconds + 0.1) * Wave.Rate));
        for (var i = 0; i < notes.Length; i++)
            wave.Add(instrument(Hz(notes[i]), seconds), 0.012 * i, 1.6 / notes.Length);
        return wave;
    }

    /// <summary>A short call of horns with wood and glass on top; the last note stands.</summary>
    public static Wave Fanfare(params string[] notes)
    {
        var wave = new Wave((int)((1.3 + 0.12 * notes.Length) * Wave.Rate));
        for (var i = 0; i < notes.Length; i++)
        {
            var last = i == notes.Length - 1;
            var hz = Hz(notes[i]);
            wave.Add(Horn(hz, last ? 1.1 : 0.2, 0.02), 0.12 * i, 0.4).Add(Marimba(hz), 0.12 * i, 0.6);
            if (last)
                wave.Add(Horn(hz * 0.75, 1.1, 0.03), 0.12 * i, 0.25)
                    .Add(Horn(hz / 2, 1.1, 0.03), 0.12 * i, 0.3)
                    .Add(Glass(hz * 2, 1.1), 0.12 * i, 0.25);
        }
        return wave.In(0.3, 1.4);
    }

    static Wave LevelUp()
    {
        var wave = Run(3, 0.1, hz => Kalimba(hz, 1.4), "D4", "F#4", "A4", "B4", "D5", "F#5", "A5");
        foreach (var note in (string[])["G3", "D4", "B4"])
            wave.Add(Horn(Hz(note), 0.65, 0.06), 0.3, 0.2);
        foreach (var note in (string[])["D3", "A3", "F#4", "A4", "D5"])
            wave.Add(Horn(Hz(note), 1.8, 0.04), 0.85, 0.2);
        return wave.Add(Drum(70, 0.22), 0.85, 0.8).Add(Glass(Hz("D6"), 1.8), 0.87, 0.25).In(0.35, 1.8);
    }
}
