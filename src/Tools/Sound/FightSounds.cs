using static Tarnhook.Tools.Sound.Instruments;
using static Tarnhook.Tools.Sound.Recipe;
using static Tarnhook.Tools.Sound.Water;

namespace Tarnhook.Tools.Sound;

/// <summary>From the cast to the fish on the hook.</summary>
static class FightSounds
{
    /// <summary>The scale of all that rings, so that sounds that meet agree.</summary>
    public static readonly string[] Scale = ["D4", "E4", "F#4", "A4", "B4", "D5", "E5", "F#5", "A5", "B5", "D6"];

    public static IEnumerable<Recipe> All =>
        [
            // The rod swings, the line runs off the spool, the lure drops in.
            Once("road-in", -22, () => Whoosh(0.6, 260, 1500, 0.42).Add(Whoosh(0.4, 1200, 2600, 0.5, 8), 0.1, 0.25)),
            Once("line-in", -29, RunningLine),
            .. Four("fish-in-splash", -23, seed => Splash(0.22, 11 + seed)),
            // Something tries the bait; something large is down there.
            Once("nibble", -28, () => Bubble(7, 0.05).Add(Bubble(5, 0.04), 0.07, 0.7).Add(Splash(0.06, 15), 0, 0.4)),
            Once("giant-near", -20, GiantNear),
            // What the fish does can be heard, too: line runs off the reel, a gulp from below, a rush towards the boat.
            Once(
                "fish-runs",
                -23,
                () => Reel(46).Shape(t => Smooth(t / 0.1) * Math.Pow(Math.Max(0, 1 - t / 1.7), 0.7))
            ),
            Once(
                "fish-dives",
                -24,
                () =>
                    new Wave((int)(0.8 * Wave.Rate))
                        .Add(Bubble(24, 0.12))
                        .Add(Bubble(17, 0.1), 0.16, 0.8)
                        .Add(Bubble(13, 0.08), 0.3, 0.6)
                        // The small ones above it are what a small loudspeaker can tell.
                        .Add(Bubble(8.5, 0.1), 0.03, 0.7)
                        .Add(Bubble(7, 0.08), 0.19, 0.6)
                        .Add(Bubble(5.5, 0.06), 0.32, 0.5)
                        .Fade(0.12)
            ),
            Once("fish-turns", -24, () => Whoosh(0.35, 380, 1300, 0.5).Add(Splash(0.18, 17), 0.05, 0.7)),
            // Felt in the hands: the blank knocks, and the spool gives a little.
            Once(
                "fish-shakes",
                -27,
                () =>
                    new Wave(Wave.Rate / 5)
                        .Add(Drum(150, 0.035))
                        .Add(Tick(610, 0.012, 3), 0.004, 0.5)
                        .Add(Tick(870, 0.006, 4), 0.045, 0.3)
                        .Add(Tick(840, 0.006, 5), 0.075, 0.2)
                        .Fade(0.05)
            ),
            // The bite calls: a gulp, and two notes that go up.
            Once(
                "fish-in-bait",
                -19,
                () =>
                    Run(0.9, 0.11, hz => Marimba(hz), "A4", "D5")
                        .Add(Bubble(11, 0.05), 0, 0.8)
                        .Add(Splash(0.2, 21), 0.05, 0.5)
            ),
            Once(
                "minigame-strike",
                -18,
                () => Splash(0.5, 31).Add(Drum(85, 0.12), 0.06, 0.9).Add(Whoosh(0.2, 500, 2200, 0.7), 0, 0.5)
            ),
            .. Four("damage", -25, Blow),
            // The hand did what the fish asked for: a blow that rings. Or it did not, and the line slips.
            Once(
                "move-answered",
                -18,
                () =>
                    Run(0.8, 0.045, hz => Glass(hz, 0.7), "D5", "A5")
                        .Add(Marimba(Hz("D4")), 0, 0.9)
                        .Add(Drum(92, 0.09), 0, 1)
                        .Add(Splash(0.3, 91), 0.01, 0.6)
                        .Fade(0.2)
            ),
            Once(
                "move-missed",
                -22,
                () => Run(0.5, 0.1, Wood, "A3", "E3").Add(Whoosh(0.3, 900, 240, 0.25), 0, 0.6).Fade(0.1)
            ),
            Once("fish-jump", -21, () => Splash(0.8, 51).Add(Whoosh(0.35, 300, 900, 0.6), 0, 0.3)),
            Once("fish-splash", -21, () => Splash(0.55, 61)),
            .. Four("fish-out-splash", -19, seed => Splash(1.1, 71 + seed)),
            Loop("line-out", -27, () => Reel(24).Add(Wave.Noise(2, 3).Band(700, 0.6).Loop(1), 0, 0.12)),
            // Played faster or slower, as the line is strained.
            Loop("reel", -30, () => Reel(16)),
            // Wood under strain, not an alarm clock: it comes often.
            Once("minigame-warrning", -22, () => Run(0.5, 0.11, Wood, "F4", "E4")),
            Once("sound-fish-line-alarm", -22, () => StrainedLine(0.8)),
            .. Scale
                .Take(8)
                .Select(
                    (note, i) =>
                        Once(
                            $"combo-{i + 1}",
                            -23,
                            () => Marimba(Hz(note)).Add(Glass(2 * Hz(note), 0.8), 0, 0.12).In(0.25, 0.8, 0.3)
                        )
                ),
            Once(
                "combo-full",
                -20,
                () =>
                    Run(1.4, 0.055, hz => Glass(hz, 1.2), "D5", "F#5", "A5", "D6")
                        .Add(Marimba(Hz("D4")), 0, 0.8)
                        .In(0.35)
            ),
            Once(
                "minigame-insta-catch-added",
                -21,
                () => Run(1.1, 0.08, hz => Glass(hz, 0.9), "A5", "D6", "A5").In(0.3)
            ),
            Once("minigame-boss-encounter", -18, BossComes),
            // The outcome: the fish counted, stamped, praised; or lost, and that is no tragedy.
            Loop("fish-out-counter", -30, () => Ticks(8, 0.06, 1250)),
            Once(
                "fish-out-stamp",
                -20,
                () =>
                    new Wave(Wave.Rate / 2)
                        .Add(Drum(95, 0.08))
                        .Add(Tick(420, 0.03), 0, 0.6)
                        .Add(Whoosh(0.12, 500, 1200, 0.8), 0, 0.3)
                        .Fade()
            ),
            // The stars of a catch, higher and higher.
            .. Scale
                .Skip(3)
                .Take(5)
                .Select((note, i) => Once($"star-{i + 1}", -24, () => Kalimba(Hz(note), 0.9).Fade(0.2))),
            Once("fish-out-bonus", -20, () => Run(1.3, 0.07, hz => Glass(hz, 1.1), "F#5", "A5", "B5", "D6").In(0.3)),
            Once("catch", -17, Caught),
            Once("catch-giant", -16, GiantCaught),
            Once("catch-small", -21, () => Run(0.9, 0.08, hz => Marimba(hz), "D4", "A4", "D5").In(0.25)),
            Once(
                "fail-window",
                -22,
                () =>
                    Run(1.5, 0.2, hz => Marimba(hz), "A4", "F#4", "D4")
                        .Add(Pad(Hz("D3"), 1.5, 0.4, 0.7), 0, 0.25)
                        .In(0.25)
            ),
        ];

    /// <summary>What is heard often is never quite the same: the first has the plain name, the others a number.</summary>
    static IEnumerable<Recipe> Four(string name, double loudness, Func<int, Wave> make) =>
        Enumerable.Range(0, 4).Select(i => Once(i == 0 ? name : $"{name}-{i + 1}", loudness, () => make(i)));

    /// <summary>A fish that has been hit.</summary>
    static Wave Blow(int seed)
    {
        var hz = 104 + 6 * seed;
        return new Wave(Wave.Rate / 3)
            .Add(Drum(hz, 0.05), 0, 0.8)
            .Add(Tick(560 + 45 * seed, 0.012, seed), 0, 0.3)
            .Add(Splash(0.1, 41 + seed), 0.01, 0.5)
            .Fade(0.1);
    }

    /// <summary>More felt than heard: two low notes, and the water moves.</summary>
    static Wave GiantNear()
    {
        var wave = new Wave((int)(2.4 * Wave.Rate)).Add(Drum(50, 0.3), 0, 0.7);
        foreach (var (note, at) in ((string, double)[])[("D2", 0), ("A2", 0), ("F2", 0.55), ("C3", 0.55)])
            wave.Add(Pad(Hz(note), 1.7, 0.3, 0.7), at, 0.5).Add(Pad(4 * Hz(note), 1.7, 0.3, 0.7), at, 0.2);
        return wave.Add(Splash(0.5, 83).Low(900), 0.9, 0.9).In(0.3, 1.6);
    }

    /// <summary>A ratchet: one tick for each tooth, none quite like the last.</summary>
    static Wave Reel(double teethPerSecond)
    {
        var random = new Random(16);
        var wave = new Wave(2 * Wave.Rate);
        for (var i = 0; i < 2 * (int)teethPerSecond; i++)
            wave.AddAround(
                Tick(820 + 18 * teethPerSecond + 60 * (i * 7 % 5), 0.004, i)
                    .Add(Tick(430, 0.005, i + 50), 0, 0.2)
                    .Add(Wave.Noise(0.01, i + 90).Band(3300, 0.9).Shape(t => Math.Exp(-t / 0.0014)), 0, 3),
                (i + 0.12 * random.NextDouble()) / teethPerSecond,
                0.7 + 0.3 * random.NextDouble()
            );
        var whir = Wave.Noise(3, 17).Band(1500, 0.8).Loop(1).Shape(t => 0.7 + 0.3 * Math.Sin(2 * Math.PI * 3 * t));
        return wave.Add(whir, 0, 0.12);
    }

    public static Wave Ticks(int count, double gap, double hz)
    {
        var wave = new Wave((int)(count * gap * Wave.Rate));
        for (var i = 0; i < count; i++)
            wave.AddAround(Tick(hz * (i % 2 == 0 ? 1 : 1.06), 0.012, i), i * gap);
        return wave;
    }

    static Wave RunningLine() =>
        Wave.Noise(1.9, 9)
            .Band(t => 1900 - 500 * t, 1.4)
            .Shape(t => 0.65 + 0.35 * Math.Sin(2 * Math.PI * (70 * t - 10 * t * t)))
            .Shape(t => Smooth(t / 0.15) * Math.Pow(Math.Max(0, 1 - t / 1.9), 0.8));

    /// <summary>Something stretched that groans in small jerks.</summary>
    static Wave StrainedLine(double seconds) =>
        Wave.Tone(
                seconds,
                t => 150 + 60 * t / seconds + 7 * Math.Sin(2 * Math.PI * 11 * t),
                p => 2 * (p - Math.Floor(p)) - 1
            )
            .Band(t => 480 + 220 * t / seconds, 1.8)
            .Shape(t => Hill(t / seconds, 0.4) * (0.6 + 0.4 * Math.Sin(2 * Math.PI * 17 * t)))
            .Low(1500);

    static Wave BossComes()
    {
        var wave = new Wave((int)(2.6 * Wave.Rate)).Add(Drum(52, 0.3)).Add(Drum(52, 0.35), 0.45, 1.1);
        foreach (var note in (string[])["D2", "A2", "D3", "F3", "A3", "D4"])
            wave.Add(Horn(Hz(note), 2.1, 0.5), 0.4, 0.35);
        return wave.In(0.3, 2);
    }

    /// <summary>The moment the whole game is for: a run up, and a chord that stands.</summary>
    static Wave Caught()
    {
        var wave = Run(2.9, 0.09, hz => Marimba(hz), "D4", "F#4", "A4", "D5");
        foreach (var note in (string[])["D3", "A3", "D4", "F#4", "A4"])
            wave.Add(Horn(Hz(note), 1.9, 0.03), 0.38, 0.24);
        wave.Add(Drum(75, 0.2), 0.38, 0.8);
        foreach (var (note, i) in ((string[])["D5", "F#5", "A5", "D6"]).Select((note, i) => (note, i)))
            wave.Add(Glass(Hz(note), 1.8), 0.38 + 0.05 * i, 0.25);
        return wave.In(0.3, 1.6);
    }

    /// <summary>What rose from the deep with two low notes ends on them, and then the light breaks through.</summary>
    static Wave GiantCaught()
    {
        var wave = new Wave((int)(6.2 * Wave.Rate));
        foreach (var (at, loud) in ((double, double)[])[(0, 0.8), (0.3, 0.5), (0.6, 0.9), (1.2, 1.1), (2.4, 1.2)])
            wave.Add(Drum(54, 0.3), at, loud);
        (string Note, double At, double Lasts)[] horns =
        [
            ("D2", 0, 1.3),
            ("A2", 0, 1.3),
            ("D3", 0.6, 0.7),
            ("F2", 1.2, 1.3),
            ("C3", 1.2, 1.3),
            ("F3", 1.2, 0.6),
            ("A3", 1.8, 0.6),
            ("D2", 2.4, 3),
            ("A2", 2.4, 3),
            ("D3", 2.4, 3),
            ("F#3", 2.4, 3),
            ("A3", 2.4, 3),
            ("D4", 2.4, 3),
        ];
        foreach (var (note, at, lasts) in horns)
            wave.Add(Horn(Hz(note), lasts, 0.05), at, 0.3);
        foreach (
            var (note, i) in ((string[])["D4", "F#4", "A4", "D5", "F#5", "A5", "D6"]).Select((note, i) => (note, i))
        )
            wave.Add(Glass(Hz(note), 2.2), 2.4 + 0.11 * i, 0.25).Add(Marimba(Hz(note)), 2.4 + 0.11 * i, 0.3);
        return wave.In(0.35, 1.8);
    }
}
