using System.Numerics;

namespace Tarnhook.Ui.Tweens;

/// <summary>Moves one value to a target, from a given value or from the one that it finds when its turn comes.</summary>
public abstract class SingleParameterTween<T>(
    TweenProperty<T> property,
    T? initValue,
    T targetValue,
    float time,
    bool allowOutOfBounds,
    TweenDynamicDelegate? tweenDynamic
) : Tween
    where T : struct
{
    float? averageSpeed;

    public T InitValue { get; private set; } = initValue ?? default;
    public virtual T TargetValue => targetValue;

    /// <summary>It takes as long as the way asks for at this speed.</summary>
    public SingleParameterTween<T> WithAvarageSpeed(float avarageSpeed)
    {
        averageSpeed = avarageSpeed;
        return this;
    }

    /// <summary>Before its turn comes; nothing happens where it begins with what it finds.</summary>
    protected void ShowInitValue()
    {
        if (initValue is { } first)
            property.Set(Target!, first);
    }

    protected override Task Play(CancellationToken ct)
    {
        if (initValue is null)
            InitValue = property.Get(Target!);
        var seconds = averageSpeed is { } speed ? property.Distance(InitValue, TargetValue) / speed : time;
        return Sequence.RunAsync(Host, ct, Step.Value(0, 1, seconds, Apply, Curve.Line));
    }

    void Apply(float t)
    {
        var at = tweenDynamic?.Invoke(t) ?? t;
        if (float.IsNaN(at))
            at = 1;
        property.Set(Target!, property.Lerp(InitValue, TargetValue, allowOutOfBounds ? at : Math.Clamp(at, 0, 1)));
    }
}

public class PositionTween(
    TweenPositionMode positionMode,
    Vector3? initValue,
    Vector3 targetValue,
    float time,
    bool allowOutOfBounds = false,
    TweenDynamicDelegate? tweenDynamic = null
)
    : SingleParameterTween<Vector3>(
        TweenValue.Position(positionMode),
        initValue,
        targetValue,
        time,
        allowOutOfBounds,
        tweenDynamic
    );

public sealed class ScaleTween(
    TweenScaleMode scaleMode,
    Vector3? initValue,
    Vector3 targetValue,
    float time,
    bool allowOutOfBounds = false,
    TweenDynamicDelegate? tweenDynamic = null
)
    : SingleParameterTween<Vector3>(
        TweenValue.Scale(scaleMode),
        initValue,
        targetValue,
        time,
        allowOutOfBounds,
        tweenDynamic
    );

/// <summary>Each angle goes its own way: from 350 to 10 degrees back through 180.</summary>
public sealed class EulerRotationTween(
    RotationMode rotationMode,
    Vector3? initValue,
    Vector3 targetValue,
    float time,
    bool allowOutOfBounds = false,
    TweenDynamicDelegate? tweenDynamic = null
)
    : SingleParameterTween<Vector3>(
        TweenValue.EulerRotation(rotationMode),
        initValue,
        targetValue,
        time,
        allowOutOfBounds,
        tweenDynamic
    );

public sealed class ColorTween(
    TweenColorMode colorMode,
    Colour? initValue,
    Colour targetValue,
    float time,
    bool allowOutOfBounds = false,
    TweenDynamicDelegate? tweenDynamic = null
)
    : SingleParameterTween<Colour>(
        TweenValue.Color(colorMode),
        initValue,
        targetValue,
        time,
        allowOutOfBounds,
        tweenDynamic
    );

public sealed class AlphaTween(
    TweenColorMode colorMode,
    float? initValue,
    float targetValue,
    float time,
    bool allowOutOfBounds = false,
    TweenDynamicDelegate? tweenDynamic = null
)
    : SingleParameterTween<float>(
        TweenValue.Alpha(colorMode),
        initValue,
        targetValue,
        time,
        allowOutOfBounds,
        tweenDynamic
    );

/// <summary>A number that somebody else puts to use. The first value is told at once, before its turn comes.</summary>
public sealed class UserParameterTween(
    float initValue,
    float targetValue,
    float time,
    Action<float>? update,
    TweenDynamicDelegate? tweenDynamic = null
)
    : SingleParameterTween<float>(
        TweenValue.Number(update),
        initValue,
        targetValue,
        time,
        allowOutOfBounds: true,
        tweenDynamic
    )
{
    protected override void OnAttached() => update?.Invoke(InitValue);
}
