namespace Tarnhook.Ui.Tweens;

/// <summary>How a tween reads, writes, mixes and measures one kind of value.</summary>
public sealed record TweenProperty<T>(
    Func<object, T> Get,
    Action<object, T> Set,
    Func<T, T, float, T> Lerp,
    Func<T, T, float> Distance
);
