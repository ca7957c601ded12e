using System.Globalization;
using static Tarnhook.Tools.Sound.Instruments;

namespace Tarnhook.Tools.Sound;

/// <summary>A quiet tune for each water. It leaves room: long chords, a plucked figure, and a melody that often rests.</summary>
static class Music
{
    public static IEnumerable<Recipe> All =>
        [
            new Tune("lake", 72, 4)
            {
                Chords = "D Bm G A  D F#m G A  Em A F#m Bm  G A D D",
                Melody = """
                    F#5 2 A5 2 | B5 1.5 A5 .5 F#5 2 | D5 3 - 1 | E5 2 - 2
                    F#5 2 A5 2 | B5 1 A5 1 F#5 2 | G5 1 F#5 1 D5 2 | E5 3 - 1
                    - 4 | E5 1 F#5 1 A5 2 | F#5 3 - 1 | D5 2 - 2
                    B4 1 D5 1 G5 2 | F#5 1 E5 1 C#5 2 | D5 4 | - 4
                    """,
                Lead = hz => Kalimba(hz, 2.2),
                Figure = hz => Harp(hz, 2.4, 0.6),
                Steps = [0, 2, 3, 4, 5, 4, 3, 2],
            },
            new Tune("reef", 84, 4)
            {
                Chords = "G Em C D  G Em Am D  C G Am Em  C D G G",
                Melody = """
                    D5 1.5 B4 .5 G4 2 | - 1 B4 1 D5 1 E5 1 | E5 1.5 D5 .5 C5 2 | A4 3 - 1
                    D5 1.5 B4 .5 G4 2 | - 1 B4 1 D5 1 G5 1 | E5 2 C5 1 A4 1 | D5 3 - 1
                    - 4 | D5 1 E5 1 D5 1 B4 1 | C5 3 - 1 | B4 2 - 2
                    E5 1 G5 1 E5 2 | F#5 1 E5 1 D5 2 | G4 4 | - 4
                    """,
                Lead = hz => Marimba(hz, 1.2),
                Figure = hz => Kalimba(hz, 1.2),
                Steps = [0, -1, 3, 2, -1, 4, 3, -1],
            },
            new Tune("fjord", 60, 4)
            {
                Chords = "Bm G D A  Bm G Em F#m  G D Em Bm  G A Bm Bm",
                Melody = """
                    F#4 3 E4 1 | D4 4 | - 2 A4 2 | E4 4
                    F#4 3 E4 1 | D4 2 B3 2 | G4 3 E4 1 | F#4 4
                    - 4 | A4 2 F#4 2 | G4 2 E4 2 | F#4 4
                    B4 3 A4 1 | E4 4 | B3 4 | - 4
                    """,
                Lead = hz => Horn(hz, 2.4, 0.35).Low(1100),
                Figure = hz => Harp(hz, 3, 0.75),
                Steps = [0, -1, 2, -1, 4, -1, 3, -1],
                PadBrightness = 0.3,
            },
            new Tune("river", 96, 3)
            {
                Chords = "A G D A  A G D E7  F#m D A E7  D E7 A A  A G D A  F#m D E7 A",
                Melody = """
                    E5 2 C#5 1 | B4 2 D5 1 | A4 3 | - 3
                    E5 2 C#5 1 | B4 1 D5 1 G5 1 | F#5 3 | E5 2 - 1
                    A5 2 F#5 1 | F#5 1 E5 1 D5 1 | C#5 3 | B4 2 - 1
                    D5 1 F#5 1 A5 1 | G#5 2 E5 1 | A5 3 | - 3
                    E5 2 C#5 1 | B4 2 D5 1 | A4 3 | - 3
                    C#5 2 A4 1 | D5 2 F#5 1 | E5 1 D5 1 B4 1 | A4 3
                    """,
                Lead = hz => Kalimba(hz, 1.8),
                Figure = hz => Harp(hz, 2, 0.5),
                Steps = [0, 2, 3, 4, 3, 2],
            },
            new Tune("jungle", 80, 4)
            {
                Chords = "Em Em A A  Em Em D A  G D A Em  G A Em Em",
                Melody = """
                    B4 1 - .5 D5 .5 E5 2 | - 4 | C#5 1 - .5 B4 .5 A4 2 | - 4
                    B4 1 - .5 D5 .5 E5 2 | - 2 G5 1 E5 1 | F#5 1 - .5 E5 .5 D5 2 | C#5 2 - 2
                    B4 2 D5 2 | A4 3 - 1 | C#5 1 E5 1 C#5 2 | B4 4
                    D5 1 - .5 B4 .5 G4 2 | A4 1 C#5 1 E5 2 | B4 4 | - 4
                    """,
                Lead = hz => Kalimba(hz, 1.6),
                Figure = hz => Marimba(hz, 0.9),
                Steps = [0, -1, 2, 3, -1, 2, -1, 4],
                Beat = true,
                PadBrightness = 0.3,
            },
            new Tune("ocean", 66, 4)
            {
                Chords = "D A Bm G  D A Em G  Bm F#m G D  Em G A D",
                Melody = """
                    A4 3 D5 1 | C#5 2 E5 2 | D5 4 | - 2 B4 2
                    A4 3 D5 1 | E5 2 F#5 2 | G5 3 F#5 1 | D5 4
                    - 4 | A4 2 C#5 2 | B4 3 D5 1 | A4 4
                    G4 2 B4 2 | D5 3 B4 1 | C#5 2 E5 2 | D5 4
                    """,
                Lead = hz => Horn(hz, 1.9, 0.2).Low(1400),
                Figure = hz => Harp(hz, 2.6, 0.65),
                Steps = [0, 2, 3, 4, 6, 4, 3, 2],
            },
        ];

    /// <summary>A tune as a sheet: one chord a bar, the melody as notes and their beats.</summary>
    sealed record Tune(string Name, double BeatsPerMinute, int BeatsInBar)
    {
        public required string Chords { get; init; }
        public required string Melody { get; init; }
        public required Func<double, Wave> Lead { get; init; }
        public required Func<double, Wave> Figure { get; init; }

        /// <summary>The figure in half beats: places in the chord, -1 for silence.</summary>
        public required int[] Steps { get; init; }
        public bool Beat { get; init; }
        public double PadBrightness { get; init; } = 0.45;

        /// <summary>Seconds in which the last chord rings out: a long rest follows.</summary>
        const double Ending = 6;

        double BeatLength => 60 / BeatsPerMinute;

        public static implicit operator Recipe(Tune tune) => new("music/" + tune.Name, tune.Play, -24);

        Wave[] Play()
        {
            var chords = Chords.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            var bar = BeatsInBar * BeatLength;
            var length = (int)((chords.Length * bar + Ending) * Wave.Rate);
            Panorama pad = new(length),
                figure = new(length),
                lead = new(length),
                beat = new(length);

            // The same chord sounds the same each time, so each note is made once.
            var made = new Dictionary<(string, double), Wave>();
            Wave Note(string part, double hz, Func<double, Wave> instrument) =>
                made.TryGetValue((part, hz), out var wave) ? wave : made[(part, hz)] = instrument(hz);

            for (var i = 0; i < chords.Length; i++)
            {
                var notes = Voices(chords[i]);
                var at = i * bar;
                for (var voice = 0; voice < 4; voice++)
                    pad.Put(
                        Note("pad", notes[voice], hz => Pad(hz, bar + 1.8, 1.1, 1.6, PadBrightness)),
                        at,
                        voice == 0 ? 0.7 : 1,
                        0.3 + 0.13 * voice
                    );
                figure.Put(Note("bass", notes[0], hz => Harp(hz, 2.4, 0.9)), at, 1.2, 0.5);
                for (var step = 0; step < Steps.Length; step++)
                    if (Steps[step] >= 0)
                        figure.Put(
                            Note("figure", notes[Steps[step]] * 2, Figure),
                            at + (step + Uneven(i, step)) * BeatLength / 2,
                            0.7 + 15 * Uneven(step, i),
                            0.36
                        );
                for (var stroke = 0; Beat && stroke < BeatsInBar; stroke++)
                    beat.Put(
                        stroke % 2 == 0 ? Drum(62, 0.1) : Tick(330, 0.02).Gain(0.3),
                        at + stroke * BeatLength,
                        1,
                        0.55
                    );
            }

            var time = 0.0;
            var words = Melody.Split([' ', '|', '\n', '\r'], StringSplitOptions.RemoveEmptyEntries);
            for (var i = 0; i < words.Length; i += 2)
            {
                if (words[i] != "-")
                    lead.Put(Note("lead", Hz(words[i]), Lead), time + Uneven(i, 3) * BeatLength, 1, 0.62);
                time += double.Parse(words[i + 1], CultureInfo.InvariantCulture) * BeatLength;
            }
            if (Math.Abs(time - chords.Length * bar) > 0.001)
                throw new InvalidDataException(
                    $"{Name}: the melody has {time / BeatLength} beats, the chords {chords.Length * BeatsInBar}"
                );

            var all = new Panorama(length).Add(lead, -20).Add(figure, -23).Add(pad, -25);
            return (Beat ? all.Add(beat, -33) : all).In(0.4, 2.6).Sides;
        }

        /// <summary>A hand is never quite on the beat.</summary>
        static double Uneven(int a, int b) => 0.02 * (((a * 7 + b * 13) % 11) / 10.0);

        /// <summary>Bass, fifth, octave, third, and on upwards.</summary>
        static double[] Voices(string chord)
        {
            var root = chord.Length > 1 && chord[1] == '#' ? chord[..2] : chord[..1];
            var kind = chord[root.Length..];
            var third = kind.StartsWith('m') ? 3 : 4;
            var last = kind.EndsWith('7') ? 10 : 12;
            var bass = Hz(root + "2");
            if (bass < 80)
                bass *= 2;
            int[] steps = [0, 7, 12, 12 + third, 19, 12 + last, 24 + third];
            return [.. steps.Select(step => bass * Math.Pow(2, step / 12.0))];
        }
    }
}
