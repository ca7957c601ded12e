namespace Tarnhook.Rules;

/// <summary>Chance that can be repeated: the same seed gives the same throws on every machine, for good.</summary>
public sealed class SeededDice(ulong seed)
{
    ulong state = seed;

    /// <summary>A number from 0 up to, but not including, 1.</summary>
    public double Fraction()
    {
        // SplitMix64: one addition and a stir, and neighbouring seeds still give unrelated rows.
        state += 0x9E3779B97F4A7C15;
        var z = state;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
        z ^= z >> 31;
        return (z >> 11) * (1.0 / (1UL << 53));
    }

    public float Between(float min, float max) => (float)(min + (max - min) * Fraction());

    /// <summary>A whole number from 0 up to, but not including, <paramref name="count"/>.</summary>
    public int Below(int count) => (int)(Fraction() * count);

    public bool Chance(double probability) => Fraction() < probability;
}
