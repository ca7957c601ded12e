using System.Numerics;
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
    protected override async Task DoRun(IReadOnlyDictionary<string, object> parameters)
    {
        if (objectToMove.Pick(this) is not { } part)
            return;
        foreach (var tween in tweens)
        {
            var place = TweenValue.Position(tween.PositionMode);
            var from = place.Get(part);
            var target = (tween.TargetPosition with { PositionMode = tween.PositionMode }).Pick(this);
            var to = from + (target - from) * Vector3.Clamp(tween.AxisFilter, Vector3.Zero, Vector3.One);
            await Play(
                Step.Value(
                    0,
                    1,
                    tween.Time,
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

/// <summary>The value of a bar on its way.</summary>
public sealed class ProgressBarTween(
    float? initValue,
    float targetValue,
    float time,
    bool allowOutOfBounds = false,
    TweenDynamicDelegate? tweenDynamic = null
) : SingleParameterTween<float>(value, initValue, targetValue, time, allowOutOfBounds, tweenDynamic)
{
    static readonly TweenProperty<float> value = new(
        bar => TweenValue.GetElement<Bar>(bar)!.Value,
        (bar, to) => TweenValue.GetElement<Bar>(bar)!.Value = to,
        TweenLerp.LerpFloat,
        TweenDistance.DistanceFromFloat
    );
}

/// <summary>Makes a part, plays an animation on it, and takes it away again.</summary>
public class AdvancedAnimator(ITemplate prefab) : Component
{
    /// <summary>By name, for parts with an animator of their own; other parts play their <see cref="TweenAnimation"/>.</summary>
    public IReadOnlyDictionary<string, SingleAnimatorAnimation> TweenAnimations { get; init; } =
        new Dictionary<string, SingleAnimatorAnimation>();

    public async Task Run(
        Action<Node>? beforeRun = null,
        string animationName = "",
        IReadOnlyDictionary<string, object>? parameters = null
    )
    {
        var part = prefab.Make(this).Node;
        beforeRun?.Invoke(part);
        if (part.Get<TweenAnimation>() is { } own)
            await own.Run(parameters);
        else if (TweenAnimations.GetValueOrDefault(animationName) is { } named)
            await part.Get<Animator>().RunAsync(named.Parameters, named.Conditions);
        if (!part.IsDestroyed)
            part.Destroy();
    }
}
