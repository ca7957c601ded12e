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
