using System.Numerics;

namespace Tarnhook.Ui.Tweens;

/// <summary>Lets time pass.</summary>
public sealed class WaitTween(float time) : Tween
{
    protected override Task Play(CancellationToken ct) => Frames.Seconds(time, ct: ct);
}

/// <summary>Is done when its function says so.</summary>
public sealed class UserTween(Func<float, bool> update) : Tween
{
    protected override Task Play(CancellationToken ct) => Frames.Until(() => update(Clock.Delta), ct);
}

/// <summary>Calls once.</summary>
public sealed class ActionTween(Action? tweenAction) : Tween
{
    protected override Task Play(CancellationToken ct)
    {
        tweenAction?.Invoke();
        return Task.CompletedTask;
    }
}

/// <summary>Throws its node about, never below where it stood, and puts it back in the end.</summary>
public sealed class ShakeTween(
    TweenPositionMode positionMode,
    Vector3 amplitude,
    float time,
    Vector3? initPosition = null
) : Tween
{
    Vector3? start;

    protected override Task Play(CancellationToken ct)
    {
        start = initPosition ?? TweenValue.Position(positionMode).Get(Target!);
        return Sequence.RunAsync(Host, ct, Step.Value(0, 1, time, _ => Throw()));
    }

    protected override void OnFinished()
    {
        if (Target is not null && start is { } back)
            TweenValue.Position(positionMode).Set(Target, back);
    }

    void Throw()
    {
        var dice = Dice.Common;
        var by = new Vector3(dice.Range(0f, 1f), dice.Range(0f, 1f), dice.Range(0f, 1f));
        TweenValue.Position(positionMode).Set(Target!, start!.Value + by * amplitude);
    }
}

/// <summary>Turns a node along curves, one for each axis that turns, and back to where it was.</summary>
public sealed class AnimatedRotationTween(
    INode usedTransform,
    Vector3 initRotation,
    Curve? xCurve,
    Curve? yCurve,
    Curve? zCurve,
    float time,
    float angleMultiplier
) : Tween
{
    protected override Task Play(CancellationToken ct) =>
        Sequence.RunAsync(
            usedTransform,
            ct,
            Step.Value(
                0,
                1,
                time,
                at =>
                    usedTransform.Node.Euler =
                        initRotation + new Vector3(Angle(xCurve, at), Angle(yCurve, at), Angle(zCurve, at)),
                Curve.Line
            )
        );

    protected override void OnFinished()
    {
        if (!usedTransform.IsGone)
            usedTransform.Node.Euler = initRotation;
    }

    float Angle(Curve? curve, float at) => (curve?.At(at) ?? 0) * angleMultiplier;
}

/// <summary>Sets an animator in motion, and waits until a state has been left.</summary>
public class AnimatorStateTween(AnimatorParameters run, string lastState) : Tween
{
    public static AnimatorStateTween FromBoolParameter(string name, string lastState, bool value) =>
        new(new() { Bools = new Dictionary<string, bool> { [name] = value } }, lastState);

    protected override Task Play(CancellationToken ct) =>
        GetComponent<Animator>().RunAsync(run, new(OnStateExit: lastState));
}

/// <summary>The same for a trigger.</summary>
public class AnimatorTriggerTweenWithStateExitCondition(string trigger, string exitState)
    : AnimatorStateTween(new(trigger), exitState);
