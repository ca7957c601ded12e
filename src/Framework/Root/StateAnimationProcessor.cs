using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Root;

/// <summary>Plays the animations that the two windows of a change have. Each request keeps its own end, whatever comes after it.</summary>
public class StateAnimationProcessor : IStateAnimationProcessor
{
    readonly Dictionary<string, IStateAnimation> globalBaseAnimations = [];

    /// <summary>For every window that has none of its own with that name.</summary>
    public IReadOnlyDictionary<string, IStateAnimation> GlobalBaseAnimations => globalBaseAnimations;

    public void AddGlobal(IStateAnimation animation) => globalBaseAnimations.Add(animation.Name, animation);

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
        (name ?? state?.GetDefaultAnimationName(role)) is { } wanted
            ? state?.GetAnimation(wanted) ?? globalBaseAnimations.GetValueOrDefault(wanted)
            : null;

    static void Run(
        IAnimated? oldState,
        IStateAnimation? oldAnimation,
        IAnimated? newState,
        IStateAnimation? newAnimation,
        Action onFinish
    )
    {
        var queued = GetAnimationOrder(oldAnimation, newAnimation) == AnimationOrder.Queued;
        var lifted = GetWindowOrder(oldAnimation, newAnimation) == WindowOrder.OldOnTop ? oldState : null;
        if (lifted is not null)
            lifted.IsForcedToBeOnTopDuringStateAnimation = true;
        var left = 2;
        void Ended()
        {
            if (--left > 0)
                return;
            if (lifted is not null)
                lifted.IsForcedToBeOnTopDuringStateAnimation = false;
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

    /// <summary>The new window's wish goes before the old one's.</summary>
    static AnimationOrder GetAnimationOrder(IStateAnimation? old, IStateAnimation? now)
    {
        var (theirs, own) = (old?.AnimationOrder ?? default, now?.AnimationOrder ?? default);
        if (own == AnimationOrder.Derived)
            return theirs == AnimationOrder.Derived ? AnimationOrder.Concurrent : theirs;
        if (theirs != AnimationOrder.Derived && theirs != own)
            Warn(old, now, "animation");
        return own;
    }

    static WindowOrder GetWindowOrder(IStateAnimation? old, IStateAnimation? now)
    {
        var theirs = Seen(old, WindowOrder.OldOnTop, WindowOrder.NewOnTop);
        var own = Seen(now, WindowOrder.NewOnTop, WindowOrder.OldOnTop);
        if (own == WindowOrder.Derived)
            return theirs == WindowOrder.Derived ? WindowOrder.NewOnTop : theirs;
        // Two that both want to be in front are no mistake: so one popup takes the place of another.
        if (theirs != WindowOrder.Derived && theirs != own && old!.WindowOrder != now!.WindowOrder)
            Warn(old, now, "window");
        return own;
    }

    /// <summary>What an animation wishes, told as old and new.</summary>
    static WindowOrder Seen(IStateAnimation? animation, WindowOrder me, WindowOrder other) =>
        animation?.WindowOrder switch
        {
            null => WindowOrder.Derived,
            WindowOrder.MeOnTop => me,
            WindowOrder.TheirOnTop => other,
            { } order => order,
        };

    static void Warn(IStateAnimation? old, IStateAnimation? now, string what) =>
        EngineLog.Write(
            LogKind.Warning,
            $"Base animation \"{old?.Name}\" and \"{now?.Name}\" has incompatibile value of {what} order"
        );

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
