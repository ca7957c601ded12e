namespace Tarnhook.Fishing.Fight.Simulation;

/// <summary>
/// Counts how well the tension is kept: a multiplier that grows in the zone and fades outside, and a progress that falls only
/// in fights with a boss.
/// </summary>
internal sealed class ComboMeter(ComboTuning tuning, FightTerms terms)
{
    double multiplier;
    double accumulator = terms.ComboBegun * tuning.MaxAccumulation;

    /// <summary>What there is to earn.</summary>
    double Whole => (terms.MaxComboFraction - terms.ComboBegun) * tuning.MaxAccumulation;

    public int Multiplier => (int)multiplier;
    public int Record { get; private set; }
    public bool IsActive { get; private set; }
    public float GradientFill { get; private set; }
    public ComboRange Range { get; private set; } = tuning.Default;
    public float Fraction =>
        terms.ForceMaxCombo ? terms.MaxComboFraction : (float)(accumulator / tuning.MaxAccumulation);

    /// <summary>Adds this share of a full combo, for something done well.</summary>
    public void Add(float fraction) =>
        accumulator = Math.Min(accumulator + fraction * Whole, tuning.MaxAccumulation * terms.MaxComboFraction);

    /// <summary>The multiplier begins anew; what it has brought stays.</summary>
    public void Break() => multiplier = 0;

    public void Step(float magnitude, double dt)
    {
        FindRange();
        Step(magnitude, dt, terms.ComboSize, Range.IncreaseSpeed, Range.DecreaseSpeed);
    }

    public void FindRange() => Range = Fraction > 1 ? RangeAt(Fraction) : tuning.Default;

    /// <param name="size">of the zone in which it grows, as it is now</param>
    /// <param name="drain">of the progress, outside of it</param>
    public void Step(
        float magnitude,
        double dt,
        float size,
        double increaseSpeed,
        double decreaseSpeed,
        double drain = 0
    )
    {
        IsActive = magnitude <= size;
        var grow = terms.Damage * increaseSpeed * dt;
        var fade = terms.Damage * decreaseSpeed * dt;
        if (IsActive)
        {
            multiplier += grow;
            accumulator += grow * (Multiplier + 1);
        }
        else if (accumulator > 0 && fade > 0)
        {
            multiplier *= Math.Max(0, 1 - fade);
            accumulator -= terms.Damage * drain * dt;
        }
        accumulator = Math.Clamp(accumulator, 0, tuning.MaxAccumulation * terms.MaxComboFraction);
        GradientFill = Math.Clamp(GradientFill + (IsActive ? 1 : -1) * (float)(tuning.MultiplierAnimGain * dt), 0, 1);
        Record = Math.Max(Record, Multiplier);
    }

    ComboRange RangeAt(float fraction)
    {
        var ranges = terms.ComboRanges ?? tuning.Ranges;
        var found = ranges.Count > 0 ? ranges[0] : tuning.Default;
        foreach (var range in ranges)
        {
            if (range.Gap > fraction)
                break;
            found = range;
        }
        return found;
    }
}
