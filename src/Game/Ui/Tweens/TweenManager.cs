namespace Tarnhook.Ui.Tweens;

/// <summary>Steps of the engine by number, for code that starts many and stops some: <c>TweenManager.Main.Add(node, done, Step.Fade(node, 0, 0.2f))</c>.</summary>
public sealed class TweenManager
{
    readonly Dictionary<int, Sequence> running = [];
    int nextId = 1;

    public static TweenManager Main { get; } = new();

    public int Add(INode owner, params Step[] tweens) => Add(owner, null, tweens);

    /// <summary>The action is called at the end: not when the tweens are cancelled or their owner is destroyed.</summary>
    public int Add(INode owner, Action? onFinish, params Step[] tweens)
    {
        var id = nextId++;
        running[id] = Sequence.Run(
            owner,
            [
                .. tweens,
                Step.Call(() =>
                {
                    running.Remove(id);
                    onFinish?.Invoke();
                }),
            ]
        );
        owner.Node.Lifetime.Register(() => running.Remove(id));
        return id;
    }

    /// <summary>Nothing happens for a number that runs no longer.</summary>
    public void Cancel(int id)
    {
        if (running.Remove(id, out var sequence))
            sequence.Live?.Kill();
    }

    public void Cancel(INode owner)
    {
        foreach (var (id, sequence) in running.ToArray())
            if (sequence.IsDestroyed || sequence.Node == owner.Node)
                Cancel(id);
    }
}

/// <summary>Single tweens that are stopped by the action they give back.</summary>
public static class TweenHelper
{
    public static Action Wait(float time, Action onFinish) => Run(onFinish, Step.Wait(time));

    public static Action AnimateFloat(float from, float to, float time, Action<float> update, Curve? ease = null)
    {
        update(from);
        return Run(null, Step.Value(from, to, time, update, ease));
    }

    /// <summary>The action is called once, when the last of them has ended.</summary>
    public static Action RunConcurrent(INode owner, Step[][] tweens, Action? onFinish)
    {
        var pending = new Semaphore(tweens.Length);
        var ids = tweens.Select(steps => TweenManager.Main.Add(owner, pending.Decreament, steps)).ToArray();
        pending.OnRelease(tweens.Length > 0, onFinish);
        return () => Array.ForEach(ids, TweenManager.Main.Cancel);
    }

    static Action Run(Action? onFinish, Step step)
    {
        var id = TweenManager.Main.Add(SceneTree.Top, onFinish, step);
        return () => TweenManager.Main.Cancel(id);
    }
}

/// <summary>Counts pending jobs down, and calls when the last one has reported back.</summary>
public sealed class Semaphore(int count)
{
    Action? onRelease;

    public int Count { get; private set; } = count;
    public bool IsReleased => Count == 0;

    public void Increament(int count) => Count += count;

    public void Decreament()
    {
        if (Count < 1)
            return;
        if (--Count == 0)
            onRelease?.Invoke();
    }

    public void OnRelease(Action? onRelease) => this.onRelease = onRelease;

    public void OnRelease(bool runImmediatelyIfReleased, Action? onRelease)
    {
        this.onRelease = onRelease;
        if (runImmediatelyIfReleased && IsReleased)
            onRelease?.Invoke();
    }
}
