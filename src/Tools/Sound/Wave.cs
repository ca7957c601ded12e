namespace Tarnhook.Tools.Sound;

/// <summary>A piece of sound, one channel at 48 kHz, and what can be done to it. Every change returns the same piece.</summary>
sealed class Wave(int length)
{
    public const int Rate = 48000;

    public float[] Samples { get; } = new float[length];
    public int Length => Samples.Length;
    public double Seconds => Length / (double)Rate;

    /// <summary>A sound written as a function of time in seconds.</summary>
    public static Wave Of(double seconds, Func<double, double> value)
    {
        var wave = new Wave((int)(seconds * Rate));
        for (var i = 0; i < wave.Length; i++)
            wave.Samples[i] = (float)value(i / (double)Rate);
        return wave;
    }

    /// <summary>A tone whose pitch may move; the shape takes the phase in turns.</summary>
    public static Wave Tone(double seconds, Func<double, double> pitch, Func<double, double>? shape = null)
    {
        var phase = 0.0;
        return Of(
            seconds,
            t =>
            {
                phase += pitch(t) / Rate;
                return shape?.Invoke(phase) ?? Math.Sin(2 * Math.PI * phase);
            }
        );
    }

    public static Wave Noise(double seconds, int seed)
    {
        var random = new Random(seed);
        return Of(seconds, _ => random.NextDouble() * 2 - 1);
    }

    public Wave Shape(Func<double, double> gain)
    {
        for (var i = 0; i < Length; i++)
            Samples[i] *= (float)gain(i / (double)Rate);
        return this;
    }

    public Wave Gain(double gain) => Shape(_ => gain);

    public Wave Add(Wave other, double at = 0, double gain = 1)
    {
        var start = (int)(at * Rate);
        for (var i = Math.Max(0, -start); i < other.Length && start + i < Length; i++)
            Samples[start + i] += other.Samples[i] * (float)gain;
        return this;
    }

    /// <summary>Adds a piece that goes on at the start when it reaches the end, so that a loop has no seam.</summary>
    public Wave AddAround(Wave other, double at, double gain = 1)
    {
        var start = (int)(at * Rate);
        for (var i = 0; i < other.Length; i++)
            Samples[(start + i) % Length] += other.Samples[i] * (float)gain;
        return this;
    }

    public Wave Low(double hz, double sharpness = 0.7) => Filter(_ => hz, sharpness, (low, _, _) => low);

    public Wave Low(Func<double, double> hz, double sharpness = 0.7) => Filter(hz, sharpness, (low, _, _) => low);

    public Wave High(double hz, double sharpness = 0.7) => Filter(_ => hz, sharpness, (_, _, high) => high);

    public Wave Band(double hz, double sharpness) => Band(_ => hz, sharpness);

    /// <summary>Keeps what lies around a pitch, at full strength in the middle.</summary>
    public Wave Band(Func<double, double> hz, double sharpness) =>
        Filter(hz, sharpness, (_, band, _) => band / (float)sharpness);

    /// <summary>Ends softly, whatever the sound does.</summary>
    public Wave Fade(double seconds = 0.02) => Shape(t => Math.Clamp((Seconds - t) / seconds, 0, 1));

    /// <summary>Joins the end to the start of a sound that has no pulse: the last part fades into what came before the first.</summary>
    public Wave Loop(double overlap)
    {
        var fade = (int)(overlap * Rate);
        var loop = new Wave(Length - fade);
        Array.Copy(Samples, fade, loop.Samples, 0, loop.Length);
        for (var i = 0; i < fade; i++)
        {
            // Equal power: two unrelated noises keep their loudness while they cross.
            var (come, gone) = Math.SinCos(Math.PI / 2 * i / fade);
            ref var sample = ref loop.Samples[loop.Length - fade + i];
            sample = (float)(sample * gone + Samples[i] * come);
        }
        return loop;
    }

    Wave Filter(Func<double, double> hz, double sharpness, Func<float, float, float, float> pick)
    {
        float first = 0,
            second = 0,
            g = 0;
        var k = (float)(1 / sharpness);
        for (var i = 0; i < Length; i++)
        {
            // The pitch of a filter moves slowly: a new value every third of a millisecond is plenty.
            if (i % 16 == 0)
                g = MathF.Tan(MathF.PI * (float)Math.Clamp(hz(i / (double)Rate), 10, 20000) / Rate);
            var a = 1 / (1 + g * (g + k));
            var rest = Samples[i] - second;
            var band = a * (first + g * rest);
            var low = second + g * band;
            first = 2 * band - first;
            second = 2 * low - second;
            Samples[i] = pick(low, band, Samples[i] - k * band - low);
        }
        return this;
    }
}
