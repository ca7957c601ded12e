using Tarnhook.Ui.Shared;

namespace Tarnhook.Ui.Tweens;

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

    /// <summary>The bar shows where it begins, also while others have their turn first.</summary>
    protected override void OnAttached() => ShowInitValue();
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
