namespace Tarnhook.Ui.Tweens;

public delegate float TweenDynamicDelegate(float t);

/// <summary>Ways to ease, beside those of <see cref="Easing"/>.</summary>
public static class TweenDynamic
{
    public static float Linear(float t) => t;

    /// <summary>Quick at first, soft at the end.</summary>
    public static float SoftExpire(float t) => 2 * t - t * t;

    public static float LinearAccelerate(float t) => t * t;

    public static TweenDynamicDelegate Of(Curve curve) => curve.At;

    /// <summary>The same as keys of a curve, one every <paramref name="dx"/> and none at the very end.</summary>
    public static Curve GenerateCurve(TweenDynamicDelegate tweenDynamic, float dx, float minValue, float maxValue)
    {
        var wanted = (maxValue - minValue) / dx;
        var count = float.IsFinite(wanted) ? (int)Math.Max(2, wanted) : 0;
        var step = (maxValue - minValue) / count;
        return new([
            .. Enumerable
                .Range(0, count)
                .Select(i => minValue + step * i)
                .Select(time => new CurveKey(time, tweenDynamic(time))),
        ]);
    }
}
