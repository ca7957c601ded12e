namespace Tarnhook.Tools.Sound;

/// <summary>What can be known about a sound without hearing it.</summary>
static class Measure
{
    public static double Peak(Wave[] sides) => sides.Max(side => side.Samples.Max(Math.Abs));

    public static double Decibels(double gain) => 20 * Math.Log10(Math.Max(gain, 1e-6));

    /// <summary>Loudness as the ear weighs pitches; of the loudest tenth of a second, or of the whole.</summary>
    public static double Loudness(Wave[] sides, bool whole)
    {
        var weighted = sides.Select(Weigh).ToArray();
        var window = whole ? weighted[0].Length : Math.Min(weighted[0].Length, Wave.Rate / 10);
        double sum = 0,
            loudest = 0;
        for (var i = 0; i < weighted[0].Length; i++)
        {
            foreach (var side in weighted)
            {
                sum += side[i] * side[i];
                if (i >= window)
                    sum -= side[i - window] * side[i - window];
            }
            loudest = Math.Max(loudest, sum);
        }
        return 10 * Math.Log10(loudest / window + 1e-12) - 0.691;
    }

    /// <summary>The jump from the last sample of a loop to its first, against the largest jump inside: above 1 it clicks.</summary>
    public static double Seam(Wave wave)
    {
        var samples = wave.Samples;
        var largest = 1e-6f;
        for (var i = 1; i < samples.Length; i++)
            largest = Math.Max(largest, Math.Abs(samples[i] - samples[i - 1]));
        return Math.Abs(samples[0] - samples[^1]) / largest;
    }

    /// <summary>Share of the weighted energy above 5 kHz, where sounds begin to bite.</summary>
    public static double Sharpness(Wave wave)
    {
        var high = new Wave(wave.Length).Add(wave).High(5000).High(5000);
        return Weigh(high).Sum(x => x * x) / (Weigh(wave).Sum(x => x * x) + 1e-12);
    }

    /// <summary>The two filters of the broadcasting norm: the head's shadow, then the ear's deafness for the deep.</summary>
    static double[] Weigh(Wave wave)
    {
        var shelf = Run(
            Array.ConvertAll(wave.Samples, x => (double)x),
            (1.53512485958697, -2.69169619, 1.19839281085285),
            (-1.69065929318241, 0.73248077421585)
        );
        return Run(shelf, (1, -2, 1), (-1.99004745483398, 0.99007225036621));
    }

    static double[] Run(double[] x, (double, double, double) b, (double, double) a)
    {
        var y = new double[x.Length];
        for (var i = 0; i < x.Length; i++)
            y[i] =
                b.Item1 * x[i]
                + (i > 0 ? b.Item2 * x[i - 1] - a.Item1 * y[i - 1] : 0)
                + (i > 1 ? b.Item3 * x[i - 2] - a.Item2 * y[i - 2] : 0);
        return y;
    }
}
