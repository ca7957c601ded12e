using Tarnhook.Engine;

namespace Tarnhook.Framework.Mvc;

/// <summary>A window animation that is a task.</summary>
public sealed class AsyncActionAnimation(
    string name,
    WindowOrder windowOrder,
    AnimationOrder animationOrder,
    Func<bool, Action?, Task> animationAction
) : IStateAnimation
{
    public string Name => name;
    public WindowOrder WindowOrder => windowOrder;
    public AnimationOrder AnimationOrder => animationOrder;

    public void Run(IAnimated state, bool isMainAnimation, Action? onFinish) =>
        MainThread.Forget(animationAction(false, onFinish));

    public void Cancel() { }
}

/// <summary>Something on a window that plays and ends.</summary>
public abstract class AwaitableAnimation : Component
{
    public abstract Task RunAsync();
}

/// <summary>How a window comes: on its root, found by the window.</summary>
public abstract class ShowAnimation : AwaitableAnimation;

/// <summary>How a window goes: on its root, found by the window.</summary>
public abstract class HideAnimation : AwaitableAnimation;
