using System.Numerics;

namespace Tarnhook.Ui.Tweens;

/// <summary>Lets time pass.</summary>
public sealed class WaitTween(float time) : Tween
{
    float elapsed;

    protected internal override bool DoAction(float dt) => (elapsed += dt) >= time;
}

/// <summary>Is done when its function says so.</summary>
public sealed class UserTween(Func<float, bool> update) : Tween
{
    protected internal override bool DoAction(float dt) => update(dt);
}

/// <summary>Calls once.</summary>
public sealed class ActionTween(Action? tweenAction) : Tween
{
    protected internal override bool DoAction(float dt)
    {
        tweenAction?.Invoke();
        return true;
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
    float left = time;
    Vector3? start;

    protected override void OnStarted() => start = initPosition ?? TweenValue.GetPosition(positionMode, Target!);

    protected internal override bool DoAction(float dt)
    {
        var dice = Dice.Common;
        var throwBy = new Vector3(dice.Range(0f, 1f), dice.Range(0f, 1f), dice.Range(0f, 1f));
        TweenValue.SetPosition(positionMode, Target!, start!.Value + throwBy * amplitude);
        return (left -= dt) <= 0;
    }

    protected override void OnFinished()
    {
        if (Target is not null && start is { } back)
            TweenValue.SetPosition(positionMode, Target, back);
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
    float progress;

    protected internal override bool DoAction(float dt)
    {
        if (Target is null)
            return true;
        progress += dt / time;
        usedTransform.Node.Euler = initRotation + new Vector3(Angle(xCurve), Angle(yCurve), Angle(zCurve));
        return progress >= 1;
    }

    protected override void OnFinished()
    {
        if (Target is not null)
            usedTransform.Node.Euler = initRotation;
    }

    float Angle(Curve? curve) => (curve?.At(progress) ?? 0) * angleMultiplier;
}

/// <summary>Fires a trigger of an animator, and waits until a state has been left.</summary>
public class AnimatorTriggerTweenWithStateExitCondition(string trigger, string exitState) : Tween
{
    Animator? animator;
    bool isFinished;

    protected override void OnStarted()
    {
        animator = GetComponent<Animator>()!;
        animator.Left += OnLeft;
        animator.Trigger(trigger);
    }

    protected internal override bool DoAction(float dt) => isFinished;

    protected override void OnFinished()
    {
        if (animator is not null)
            animator.Left -= OnLeft;
    }

    void OnLeft(string state) => isFinished |= state == exitState;
}
