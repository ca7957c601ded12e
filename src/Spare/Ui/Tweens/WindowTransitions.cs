namespace Tarnhook.Ui.Tweens;

/// <summary>A way that a window's own animator shows.</summary>
public sealed class AnimatorWindowTransition(
    string name,
    AnimatorParameters parameters,
    AnimatorFinishedCondition condition
) : IStateAnimation
{
    public string Name => name;
    public WindowOrder WindowOrder => WindowOrder.MeOnTop;
    public AnimationOrder AnimationOrder => AnimationOrder.Concurrent;

    public void Run(IAnimated state, bool isMainAnimation, Action? onFinish) =>
        (state.WindowRoot is { } window ? window.Below<Animator>() : null).RunAndWaitForFinish(
            parameters,
            condition,
            onFinish
        );

    public void Cancel() { }
}

/// <summary>Several ways at once. The window is there, or gone, when all have ended.</summary>
public sealed class ComplexWindowTransition(string name, params IReadOnlyList<IStateAnimation> animations)
    : IStateAnimation
{
    public string Name => name;
    public WindowOrder WindowOrder { get; init; } = WindowOrder.MeOnTop;
    public AnimationOrder AnimationOrder { get; init; } = AnimationOrder.Concurrent;

    public void Run(IAnimated state, bool isMainAnimation, Action? onFinish)
    {
        var running = new Semaphore(animations.Count);
        running.OnRelease(true, onFinish);
        foreach (var animation in animations)
            animation.Run(state, isMainAnimation, running.Decreament);
    }

    public void Cancel()
    {
        foreach (var animation in animations)
            animation.Cancel();
    }
}
