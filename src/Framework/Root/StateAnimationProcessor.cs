using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Root;

/// <summary>Plays the animations that the two windows of a change have. Each request keeps its own end, whatever comes after it.</summary>
public class StateAnimationProcessor : IStateAnimationProcessor
{
    public void AnimateReturn(IAnimated? oldState, IAnimated? newState, Action onFinish) =>
        Run(
            oldState,
            Find(oldState, AnimationType.OldStateAnimation, null),
            newState,
            Find(newState, AnimationType.ResumeStateAnimation, null),
            onFinish
        );

    public void Animate(
        IAnimated? oldState,
        IAnimated? newState,
        string? oldStateAnimation,
        string? newStateAnimation,
        Action onFinish
    )
    {
        var role = oldState is { MarkedToDestroy: true }
            ? AnimationType.OldStateAnimation
            : AnimationType.PauseStateAnimation;
        Run(
            oldState,
            Find(oldState, role, oldStateAnimation),
            newState,
            Find(newState, AnimationType.NewStateAnimation, newStateAnimation),
            onFinish
        );
    }

    protected virtual IStateAnimation? Find(IAnimated? state, AnimationType role, string? name) =>
        (name ?? state?.GetDefaultAnimationName(role)) is { } wanted ? state?.GetAnimation(wanted) : null;

    static void Run(
        IAnimated? oldState,
        IStateAnimation? oldAnimation,
        IAnimated? newState,
        IStateAnimation? newAnimation,
        Action onFinish
    )
    {
        var queued = (Order(newAnimation) ?? Order(oldAnimation)) == AnimationOrder.Queued;
        var left = 2;
        void Ended()
        {
            if (--left == 0)
                onFinish();
        }
        Play(
            oldState,
            oldAnimation,
            () =>
            {
                Ended();
                if (queued)
                    Play(newState, newAnimation, Ended);
            }
        );
        if (!queued)
            Play(newState, newAnimation, Ended);
    }

    static AnimationOrder? Order(IStateAnimation? animation) =>
        animation is null or { AnimationOrder: AnimationOrder.Derived } ? null : animation.AnimationOrder;

    static void Play(IAnimated? state, IStateAnimation? animation, Action ended)
    {
        if (state is null || animation is null)
        {
            ended();
            return;
        }
        var isEnded = false;
        void Once()
        {
            if (isEnded)
                return;
            isEnded = true;
            ended();
        }
        try
        {
            animation.Run(state, true, Once);
        }
        catch (Exception e)
        {
            Faults.Report(e, animation);
            Once();
        }
    }
}
