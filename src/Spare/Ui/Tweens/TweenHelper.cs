using System.Numerics;

namespace Tarnhook.Ui.Tweens;

/// <summary>Single tweens that are stopped by the action they give back.</summary>
public static class TweenHelper
{
    public static Action Wait(float time, Action onFinish) => Run(onFinish, new WaitTween(time));

    public static Action AnimateFloat(
        float initValue,
        float targetValue,
        float time,
        Action<float> update,
        TweenDynamicDelegate? tweenDynamic = null
    ) => Run(null, new UserParameterTween(initValue, targetValue, time, update, tweenDynamic));

    /// <summary>Until the function says true.</summary>
    public static Action Animate(Func<float, bool> update) => Run(null, new UserTween(update));

    /// <summary>All lists at the same time. The last one to end tells it; one that is cancelled never does.</summary>
    public static Action RunConcurrent(
        object obj,
        IEnumerable<IReadOnlyList<Tween>> tweens,
        TweenEventDelegate? onEvent = null,
        Action? onFinish = null
    )
    {
        var pending = new Semaphore(0);
        var ids = new List<int>();
        foreach (var list in tweens)
        {
            pending.Increament(1);
            ids.Add(TweenManager.Main.Add(obj, onEvent, pending.Decreament, list));
        }
        pending.OnRelease(onFinish);
        return () => ids.ForEach(id => TweenManager.Main.Cancel(id));
    }

    static Action Run(Action? onFinish, Tween tween)
    {
        var id = TweenManager.Main.Add(null, null, onFinish, tween);
        return () => TweenManager.Main.Cancel(id);
    }
}

/// <summary>Parts that go somewhere, or fade; <see cref="Sequence.Kill"/> stops them where they are.</summary>
public static class Tweener
{
    public static Sequence TweenPosition(
        INode target,
        float length,
        Curve curve,
        Vector3 begin,
        Vector3 end,
        Action? callback = null
    ) => Run(target, length, curve, at => target.Node.WorldPosition = begin + (end - begin) * at, callback);

    public static Sequence TweenAlpha(
        Visual target,
        float length,
        Curve curve,
        float begin,
        float end,
        Action? callback = null
    ) => Run(target, length, curve, at => target.Tint = target.Tint with { A = begin + (end - begin) * at }, callback);

    static Sequence Run(INode target, float length, Curve curve, Action<float> show, Action? callback) =>
        Sequence.Run(target, Step.Value(0, 1, length, show, curve), Step.Call(() => callback?.Invoke()));
}

/// <summary>Values on their way, told in every frame and in the end exactly; they stop with their owner.</summary>
public static class CoroutineTween
{
    public static readonly Curve BackOut = new(new(0, 0, 0, 4), new(1, 1, 0, 0));
    public static readonly Curve BounceOut = new(
        new(0, 0, 0, 0),
        new(.4f, 1, 5, -4),
        new(.7f, 1, 4, -3),
        new(.9f, 1, 3, -2),
        new(1, 1, 2, 0)
    );

    /// <summary>Never beyond either value, whatever the curve does.</summary>
    public static Task Interpolate<T>(
        INode owner,
        T from,
        T to,
        float duration,
        Action<T> callback,
        Curve? curve = null
    ) =>
        Sequence.RunAsync(
            owner,
            default,
            Step.Value(0, 1, duration, t => callback(Mix(from, to, Math.Clamp(t, 0, 1))), curve ?? Curve.Line)
        );

    /// <param name="speed">Units in a second; degrees for a rotation.</param>
    public static Task LerpWithSpeed<T>(INode owner, T from, T to, float speed, Action<T> callback) =>
        Interpolate(owner, from, to, Distance(from, to) / speed, callback);

    static T Mix<T>(T from, T to, float t)
    {
        object mixed = (from, to) switch
        {
            (float a, float b) => float.Lerp(a, b, t),
            (Vector2 a, Vector2 b) => Vector2.Lerp(a, b, t),
            (Vector3 a, Vector3 b) => Vector3.Lerp(a, b, t),
            (Quaternion a, Quaternion b) => Quaternion.Slerp(a, b, t),
            _ => throw new ArgumentException($"There is no way between values of {typeof(T).Name}."),
        };
        return (T)mixed;
    }

    static float Distance<T>(T from, T to) =>
        (from, to) switch
        {
            (float a, float b) => MathF.Abs(b - a),
            (Vector2 a, Vector2 b) => Vector2.Distance(a, b),
            (Vector3 a, Vector3 b) => Vector3.Distance(a, b),
            (Quaternion a, Quaternion b) => 2
                * MathF.Acos(Math.Min(1, MathF.Abs(Quaternion.Dot(a, b))))
                * 180
                / MathF.PI,
            _ => 0,
        };
}
