namespace Tarnhook.Tools.Sound;

/// <summary>What plays the notes: soft wood, glass and strings.</summary>
static class Instruments
{
    static readonly string[] Names = ["C", "C#", "D", "D#", "E", "F", "F#", "G", "G#", "A", "A#", "B"];

    /// <summary>The pitch of a note such as "F#4".</summary>
    public static double Hz(string note) =>
        440 * Math.Pow(2, (Array.IndexOf(Names, note[..^1]) - 9 + 12 * (note[^1] - '4')) / 12.0);

    /// <summary>A struck body: tones that ring out each in its own time.</summary>
    public static Wave Struck(double hz, double seconds, params (double Ratio, double Gain, double Decay)[] modes)
    {
        var wave = new Wave((int)(seconds * Wave.Rate));
        foreach (var (ratio, gain, decay) in modes)
            if (hz * ratio < 14000)
                wave.Add(Wave.Tone(seconds, _ => hz * ratio).Shape(t => gain * Math.Exp(-t / decay)));
        return wave.Shape(t => Math.Min(1, t / 0.002)).Fade(0.05);
    }

    public static Wave Marimba(double hz, double seconds = 0.9)
    {
        var ring = 0.3 * Math.Sqrt(440 / hz);
        var mallet = Wave.Noise(0.03, 5).Low(900).Shape(t => Math.Exp(-t / 0.006));
        return Struck(hz, seconds, (1, 1, ring), (3.93, 0.18, ring * 0.22), (9.6, 0.05, ring * 0.08))
            .Add(mallet, 0, 0.5);
    }

    public static Wave Kalimba(double hz, double seconds = 1.6) =>
        Struck(hz, seconds, (1, 1, 0.55), (2, 0.10, 0.3), (5.8, 0.05, 0.06), (0.5, 0.08, 0.2));

    public static Wave Glass(double hz, double seconds = 2) =>
        Struck(hz, seconds, (1, 1, 0.6), (2.003, 0.28, 0.4), (3.01, 0.10, 0.22), (4.2, 0.05, 0.12));

    /// <summary>A plucked string: a burst of noise that runs round and loses its edge.</summary>
    public static Wave Harp(double hz, double seconds = 2.2, double softness = 0.5)
    {
        var period = Wave.Rate / hz - 0.5;
        var string_ = new float[(int)period];
        // One period that ends where it began, or each turn of the string would tick.
        var burst = Wave.Noise((string_.Length + string_.Length / 2 + 0.5) / Wave.Rate, (int)hz)
            .Low(hz * 6 * (1.2 - softness))
            .Loop((string_.Length / 2 + 0.5) / Wave.Rate);
        Array.Copy(burst.Samples, string_, string_.Length);
        // What is left of the period beyond whole samples goes into an all-pass, or high notes would be out of tune.
        var part = period - string_.Length;
        var tune = (float)((1 - part) / (1 + part));
        float last = string_[^1],
            before = last,
            passed = last;
        var hold = (float)Math.Pow(0.001, 1 / (hz * Math.Clamp(900 / hz, 0.8, 4)));
        var wave = new Wave((int)(seconds * Wave.Rate));
        for (var i = 0; i < wave.Length; i++)
        {
            ref var cell = ref string_[i % string_.Length];
            var mean = (cell + last) / 2 * hold;
            last = cell;
            passed = tune * mean + before - tune * passed;
            before = mean;
            wave.Samples[i] = cell;
            cell = passed;
        }
        return wave.High(hz / 2).Shape(t => 1.6 * Math.Min(1, t / 0.002)).Fade(0.2);
    }

    /// <summary>Many voices far away: a chord to lie under everything else.</summary>
    public static Wave Pad(double hz, double seconds, double attack = 1.2, double release = 1.5, double bright = 0.5)
    {
        var wave = new Wave((int)(seconds * Wave.Rate));
        for (var voice = 0; voice < 3; voice++)
        for (var partial = 1; partial <= 6; partial++)
        {
            var detune = Math.Pow(2, (voice - 1) * 5 / 1200.0);
            var (sway, turn) = (0.11 + 0.07 * voice + 0.03 * partial, voice * 2.1 + partial);
            var gain = Math.Pow(partial, -2.4 + bright) / 3;
            wave.Add(
                Wave.Tone(seconds, _ => hz * partial * detune)
                    .Shape(t => gain * (0.8 + 0.2 * Math.Sin(2 * Math.PI * sway * t + turn)))
            );
        }
        return wave.Shape(t => Smooth(t / attack) * Smooth((seconds - t) / release));
    }

    /// <summary>A soft horn, brighter while it swells.</summary>
    public static Wave Horn(double hz, double seconds, double attack = 0.05)
    {
        var wave = new Wave((int)(seconds * Wave.Rate));
        for (var partial = 1; partial <= 9 && hz * partial < 5000; partial++)
        {
            var n = partial;
            wave.Add(
                Wave.Tone(seconds, t => hz * n * (1 + 0.0022 * Math.Sin(2 * Math.PI * 5 * t) * Smooth(t / 0.4)))
                    .Shape(t => Math.Pow(Smooth(t / attack) * 0.72, n - 1) / Math.Sqrt(n) * Smooth(t / attack))
            );
        }
        return wave.Shape(t => 0.6 * (0.75 + 0.25 * Math.Exp(-t / 0.15)) * Smooth((seconds - t) / (0.5 * seconds)));
    }

    /// <summary>A low drum, felt more than heard.</summary>
    public static Wave Drum(double hz = 70, double decay = 0.16) =>
        // What small loudspeakers leave out is heard in the octave, the twelfth and the knock.
        Skin(hz, decay)
            .Add(Skin(2 * hz, 0.7 * decay), 0, 0.4)
            .Add(Skin(3 * hz, 0.5 * decay), 0, 0.25)
            .Add(Tick(620, 0.008), 0, 0.25)
            .Fade(0.05);

    static Wave Skin(double hz, double decay) =>
        Wave.Tone(decay * 6, t => hz * (1 + 1.6 * Math.Exp(-t / 0.025)))
            .Shape(t => Math.Min(1, t / 0.003) * Math.Exp(-t / decay));

    /// <summary>A muted knock with a pitch.</summary>
    public static Wave Wood(double hz) => Marimba(hz, 0.3).Shape(t => Math.Exp(-t / 0.07));

    /// <summary>A tick of a gear.</summary>
    public static Wave Tick(double hz, double decay = 0.012, int seed = 1) =>
        Struck(hz, 0.12, (1, 1, decay), (2.71, 0.35, decay * 0.5))
            .Add(Wave.Noise(0.01, seed).Band(hz * 1.7, 1).Shape(t => Math.Exp(-t / 0.0015)), 0, 0.5);

    /// <summary>Air that something moves through: swells and sinks in loudness and pitch.</summary>
    public static Wave Whoosh(double seconds, double low, double high, double summit = 0.5, int seed = 7) =>
        Wave.Noise(seconds, seed)
            .Band(t => low + (high - low) * Hill(t / seconds, summit), 1.1)
            .Low(5000)
            .Shape(t => 2 * Hill(t / seconds, summit));

    /// <summary>Notes one after the other.</summary>
    public static Wave Run(double seconds, double gap, Func<double, Wave> instrument, params string[] notes)
    {
        var wave = new Wave((int)(seconds * Wave.Rate));
        for (var i = 0; i < notes.Length; i++)
            wave.Add(instrument(Hz(notes[i])), i * gap);
        return wave.Fade(0.1);
    }

    /// <summary>0 up to 1, without a corner.</summary>
    public static double Smooth(double x)
    {
        x = Math.Clamp(x, 0, 1);
        return x * x * (3 - 2 * x);
    }

    /// <summary>0, 1 at the summit, 0.</summary>
    public static double Hill(double x, double summit) => Smooth(x < summit ? x / summit : (1 - x) / (1 - summit));
}
