namespace Tarnhook.Engine;

/// <summary>A point of a curve with the slopes before and after it; NaN = smooth.</summary>
public readonly record struct CurveKey(float Time, float Value, float In = float.NaN, float Out = float.NaN);

/// <summary>A value over time, holding its first and last value outside of its keys.</summary>
public sealed class Curve
{
    readonly CurveKey[] keys = [];
    readonly Func<float, float>? formula;

    public Curve(params CurveKey[] keys)
    {
        this.keys = [.. keys.OrderBy(k => k.Time)];
        for (var i = 0; i < this.keys.Length; i++)
        {
            var key = this.keys[i];
            var smooth = Slope(this.keys[Math.Max(i - 1, 0)], this.keys[Math.Min(i + 1, this.keys.Length - 1)]);
            this.keys[i] = key with
            {
                In = float.IsNaN(key.In) ? smooth : key.In,
                Out = float.IsNaN(key.Out) ? smooth : key.Out,
            };
        }
        Length = this.keys.Length == 0 ? 0 : this.keys[^1].Time;
    }

    Curve(Func<float, float> formula) => (this.formula, Length) = (formula, 1);

    public static Curve Line { get; } = new(static t => t);
    public static Curve EaseIn { get; } = new(static t => t * t * t);
    public static Curve EaseOut { get; } = new(static t => 1 - Cube(1 - t));
    public static Curve EaseInOut { get; } = new(static t => t * t * (3 - 2 * t));

    /// <summary>Goes a tenth too far and comes back.</summary>
    public static Curve OutBack { get; } = new(static t => 1 - 2.70158f * Cube(1 - t) + 1.70158f * (1 - t) * (1 - t));
    public static Curve OutExpo { get; } = new(static t => t >= 1 ? 1 : 1 - MathF.Pow(2, -10 * t));

    /// <param name="formula">For times from 0 to 1.</param>
    public static Curve Of(Func<float, float> formula) => new(formula);

    /// <summary>The time of the last key.</summary>
    public float Length { get; }

    public float At(float t)
    {
        if (formula is not null)
            return formula(Math.Clamp(t, 0, 1));
        if (keys.Length == 0)
            return 0;
        if (!(t > keys[0].Time))
            return keys[0].Value;
        if (t >= keys[^1].Time)
            return keys[^1].Value;
        var next = 1;
        while (keys[next].Time <= t)
            next++;
        CurveKey a = keys[next - 1],
            b = keys[next];
        var span = b.Time - a.Time;
        // An endless slope is a step: the earlier value holds until the later key.
        if (float.IsInfinity(a.Out) || float.IsInfinity(b.In))
            return a.Value;
        float x = (t - a.Time) / span,
            xx = x * x,
            xxx = xx * x;
        return (2 * xxx - 3 * xx + 1) * a.Value
            + (xxx - 2 * xx + x) * span * a.Out
            + (3 * xx - 2 * xxx) * b.Value
            + (xxx - xx) * span * b.In;
    }

    static float Slope(CurveKey a, CurveKey b) => b.Time > a.Time ? (b.Value - a.Value) / (b.Time - a.Time) : 0;

    static float Cube(float t) => t * t * t;
}
