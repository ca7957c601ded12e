using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Ui.Tweens;

/// <summary>A short animation that stands in a layout, and is played by whoever finds it.</summary>
public abstract class TweenAnimation : Component
{
    bool wasRun;

    /// <summary>It plays a single time in its life.</summary>
    public bool OnlyOnce { get; init; } = true;
    public bool IsRunning { get; private set; }

    /// <summary>Ends at once when it may not play: nobody waits for ever.</summary>
    public async Task Run(IReadOnlyDictionary<string, object>? parameters = null)
    {
        if (IsRunning || wasRun && OnlyOnce)
            return;
        wasRun = IsRunning = true;
        try
        {
            await DoRun(parameters ?? new Dictionary<string, object>());
        }
        finally
        {
            IsRunning = false;
        }
    }

    protected abstract Task DoRun(IReadOnlyDictionary<string, object> parameters);

    protected Task Play(params IEnumerable<Step> steps) => Sequence.RunAsync(this, default, [.. steps]);

    /// <summary>Plays it on several copies of its part.</summary>
    /// <param name="between">Seconds from the begin of one to that of the next; null waits for its end.</param>
    protected async Task RunMultipleTimes(
        ITemplate animation,
        int count,
        float? between,
        Action<int, TweenAnimation>? before = null,
        Action<int>? after = null
    )
    {
        var running = new List<Task>();
        for (var i = 0; i < count; i++)
        {
            running.Add(RunCopy(i));
            await (between is { } seconds && i < count - 1 ? Frames.Seconds(seconds) : running[i]);
        }
        await Task.WhenAll(running);

        async Task RunCopy(int index)
        {
            var copy = animation.Make(this).Node;
            var played = copy.Get<TweenAnimation>()!;
            before?.Invoke(index, played);
            await played.Run();
            after?.Invoke(index);
            copy.Destroy();
        }
    }
}

/// <summary>Any steps, worked out when it plays.</summary>
public sealed class StepsAnimation(Func<INode, IEnumerable<Step>> steps) : TweenAnimation
{
    protected override Task DoRun(IReadOnlyDictionary<string, object> parameters) => Play(steps(this));
}

/// <summary>One place of a way, and how a part goes there.</summary>
/// <param name="AxisFilter">0 for an axis on which it stays.</param>
public sealed record PositionTweenData(PositionPicker TargetPosition, float Time, Curve? Dynamic = null)
{
    public TweenPositionMode PositionMode { get; init; }
    public Vector3 AxisFilter { get; init; } = Vector3.One;
}

/// <summary>Moves a part through several places.</summary>
public sealed class PositionAnimation(ObjectPicker objectToMove, params IReadOnlyList<PositionTweenData> tweens)
    : TweenAnimation
{
    /// <summary>Of the first stretch, in place of its own.</summary>
    public float? FirstTime { get; set; }

    protected override async Task DoRun(IReadOnlyDictionary<string, object> parameters)
    {
        if (objectToMove.Pick(this) is not { } part)
            return;
        foreach (var (index, tween) in tweens.Index())
        {
            var place = TweenValue.Position(tween.PositionMode);
            var from = place.Get(part);
            var target = (tween.TargetPosition with { PositionMode = tween.PositionMode }).Pick(this);
            var to = from + (target - from) * Vector3.Clamp(tween.AxisFilter, Vector3.Zero, Vector3.One);
            await Play(
                Step.Value(
                    0,
                    1,
                    index == 0 && FirstTime is { } time ? time : tween.Time,
                    at => place.Set(part, from + (to - from) * at),
                    tween.Dynamic ?? Curve.Line
                )
            );
        }
    }
}

/// <summary>Shakes parts, the more the nearer they are to its centre.</summary>
public sealed class ShakeAnimation(PositionPicker shakeCenter, params IReadOnlyList<ObjectPicker> objectsToShake)
    : TweenAnimation
{
    public float MaxShakePower { get; init; } = 12;
    public float ShakeTime { get; init; } = .2f;
    public float MaxShakeDistance { get; init; } = 900;

    protected override Task DoRun(IReadOnlyDictionary<string, object> parameters)
    {
        var centre = shakeCenter.Pick(this);
        return Task.WhenAll(objectsToShake.Select(picker => picker.Pick(this)).OfType<Node>().Select(Shake));

        Task Shake(Node part)
        {
            var home = part.AnchoredPosition;
            var away = Vector2.Distance(Flat(part.WorldPosition), Flat(centre));
            var power = MaxShakePower * (MaxShakeDistance > 0 ? Math.Clamp(1 - away / MaxShakeDistance, 0, 1) : 0);
            var dice = Dice.Common;
            return Play(
                Step.Value(
                    0,
                    1,
                    ShakeTime,
                    at =>
                        part.AnchoredPosition =
                            at >= 1 ? home : home + power * new Vector2(dice.Range(-1f, 1f), dice.Range(-1f, 1f))
                )
            );
        }

        static Vector2 Flat(Vector3 v) => new(v.X, v.Y);
    }
}

/// <summary>What has been won comes one after another, each with a thud, and then the bar beside it fills.</summary>
/// <remarks>It is told how many ("count"), and which <see cref="TweenAnimation"/> fills the bar ("progressBarAnim").</remarks>
public sealed class GainAnchorsTween(ITemplate hookAnimation, TweenAnimation shakeAnimation) : TweenAnimation
{
    public float InitDelay { get; init; } = 1.5f;
    public float TimeBetweenAnimations { get; init; } = .5f;

    protected override async Task DoRun(IReadOnlyDictionary<string, object> parameters)
    {
        await Frames.Seconds(InitDelay);
        await RunMultipleTimes(
            hookAnimation,
            (int)parameters.GetValueOrDefault("count", 0),
            TimeBetweenAnimations,
            after: _ => MainThread.Forget(shakeAnimation.Run())
        );
        if (parameters.GetValueOrDefault("progressBarAnim") is TweenAnimation bar)
            MainThread.Forget(bar.Run());
    }
}

/// <summary>Stars fly into the bar of a player who gains experience, as the design has it ("options").</summary>
public sealed class GainExpAnimation(ITemplate starAnimation, TweenAnimation shakeAnimation) : TweenAnimation
{
    public float InitDelay { get; init; }

    protected override async Task DoRun(IReadOnlyDictionary<string, object> parameters)
    {
        await Frames.Seconds(InitDelay);
        if (parameters.GetValueOrDefault("options") is ExpAnimationContentModel options)
            await RunMultipleTimes(
                starAnimation,
                options.StarsCount,
                options.TimeBetweenStars,
                before: (_, star) => (star as PositionAnimation)?.FirstTime = options.StartMoveTime,
                after: _ => MainThread.Forget(shakeAnimation.Run())
            );
    }
}

/// <summary>Pearls fly to where they are counted, which gives a start.</summary>
public sealed class GainHCAnimation(TweenAnimation moveAnimation, TweenAnimation shakeAnimation) : TweenAnimation
{
    public float InitDelay { get; init; }

    protected override async Task DoRun(IReadOnlyDictionary<string, object> parameters)
    {
        await Frames.Seconds(InitDelay);
        await moveAnimation.Run(parameters);
        await shakeAnimation.Run(parameters);
    }
}

/// <summary>The winner of a duel grows in his place, gets his hooks, and moves there with a thud.</summary>
public sealed class DuelWinLooseWinnerAnimation : Component
{
    public required Node objToMove;
    public PlayerElement? playerElement;
    public required CanvasGroup blende;

    /// <summary>Each shows one hook.</summary>
    public IReadOnlyList<Sequence> hooks = [];
    public float delayBeforeAnimation = .3f;
    public float sizeTime = 1;
    public float sizeFactor = 1.3f;
    public float moveTime = 1;

    /// <param name="slot">Where he stood until now; it comes back at the end.</param>
    /// <param name="objectsToShake">What stands around the target.</param>
    public async Task StartAnimation(
        PlayerProfileModel player,
        Node slot,
        int count,
        Node target,
        params IReadOnlyList<Node> objectsToShake
    )
    {
        await Frames.Seconds(delayBeforeAnimation);
        playerElement.Live?.Setup(player, isFromCompetitionMode: true);
        slot.Active = false;
        foreach (var hook in hooks.Take(count))
        {
            await Frames.Seconds(.5f);
            hook.Play();
        }
        var (size, from, to) = (objToMove.Scale, objToMove.WorldPosition, target.WorldPosition);
        await Sequence.RunAsync(
            this,
            default,
            Step.Fade(blende, .8f, .6f),
            Step.Join(Step.Scale(objToMove, size.X * sizeFactor, sizeTime)),
            Step.Scale(objToMove, size.X, moveTime),
            Step.Join(Step.Value(0, 1, moveTime, at => objToMove.WorldPosition = Vector3.Lerp(from, to, at))),
            Step.Join(Step.Fade(blende, 0, .4f))
        );
        slot.Active = true;
        objToMove.Active = false;
        ShakeAnimation shake = new(new PositionPicker(to), [.. objectsToShake.Select(each => new ObjectPicker(each))]);
        await target.Add(shake).Run();
        Node.Destroy();
    }
}
