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
