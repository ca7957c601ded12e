using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Common;

/// <summary>Courses from 0 to 1: In begins slowly, Out ends slowly.</summary>
public enum EaseType
{
    Lerp = 0,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InSine,
    OutSine,
    InOutSine,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InElastic,
    OutElastic,
    InOutElastic,
    InBack,
    OutBack,
    InOutBack,
    InBounce,
    OutBounce,
    InOutBounce,
}

/// <summary>Values on their way from one to another, by a named course.</summary>
public static class Easing
{
    const float Overshoot = 1.70158f;

    /// <summary>By type. Each family is told by how it begins: the rest is the same turned round.</summary>
    static readonly Func<float, float>[] Courses =
    [
        static t => t,
        .. Family(static t => t * t),
        .. Family(static t => t * t * t),
        .. Family(static t => t * t * t * t),
        .. Family(static t => t * t * t * t * t),
        .. Family(static t => 1 - MathF.Cos(t * MathF.PI / 2)),
        .. Family(static t => t <= 0 ? 0 : MathF.Pow(2, 10 * (t - 1))),
        .. Family(static t => 1 - MathF.Sqrt(Math.Max(0, 1 - t * t))),
        .. Family(Elastic(.3f), Elastic(.45f)),
        .. Family(Back(Overshoot), Back(Overshoot * 1.525f)),
        .. Family(static t => 1 - Bounce(1 - t)),
    ];

    public static float Ease(EaseType easeType, float value) => Ease(easeType, 0, 1, value);

    /// <param name="clamp">Before 0 and after 1 it stands still.</param>
    /// <param name="amplitudeDuration">Of the bounces: when they come to rest.</param>
    public static float Ease(
        EaseType easeType,
        float from,
        float to,
        float value,
        bool clamp = true,
        float amplitudeDuration = 1
    )
    {
        if (value == 0 || clamp && value < 0)
            return from;
        if (value == 1 || clamp && value > 1)
            return to;
        if (easeType >= EaseType.InBounce)
            value /= amplitudeDuration;
        return from + (to - from) * Courses[(int)easeType](value);
    }

    public static Vector2 EaseVector2(EaseType easeType, Vector2 from, Vector2 to, float value, bool clamp = true) =>
        from + (to - from) * Ease(easeType, 0, 1, value, clamp);

    public static Vector3 EaseVector3(EaseType easeType, Vector3 from, Vector3 to, float value, bool clamp = true) =>
        from + (to - from) * Ease(easeType, 0, 1, value, clamp);

    public static Colour EaseColor(EaseType easeType, Colour from, Colour to, float value, bool clamp = true) =>
        Colour.Mix(from, to, Ease(easeType, 0, 1, value, clamp));

    static Func<float, float>[] Family(Func<float, float> begin, Func<float, float>? beginOfBoth = null)
    {
        var half = beginOfBoth ?? begin;
        return [begin, t => 1 - begin(1 - t), t => t < .5f ? half(2 * t) / 2 : 1 - half(2 - 2 * t) / 2];
    }

    static Func<float, float> Elastic(float period) =>
        t =>
            t is <= 0 or >= 1
                ? t
                : -MathF.Pow(2, 10 * (t - 1)) * MathF.Sin((t - 1 - period / 4) * 2 * MathF.PI / period);

    static Func<float, float> Back(float overshoot) => t => t * t * ((overshoot + 1) * t - overshoot);

    static float Bounce(float t)
    {
        const float Part = 1 / 2.75f;
        var (middle, height) =
            t < Part ? (0, 0)
            : t < 2 * Part ? (1.5f * Part, .75f)
            : t < 2.5f * Part ? (2.25f * Part, .9375f)
            : (2.625f * Part, .984375f);
        return 7.5625f * (t - middle) * (t - middle) + height;
    }
}
