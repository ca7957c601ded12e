namespace Tarnhook.Ui.Shared;

/// <summary>A value of a layout: fixed, or taken from an event by its name.</summary>
public readonly record struct Getter<T>(T value, string? parameterName = null)
{
    public static implicit operator Getter<T>(T value) => new(value);

    public static Getter<T> Parameter(string name) => new(default!, name);

    public T Get(IReadOnlyDictionary<string, object> parameters) =>
        parameterName is null ? value
        : parameters.TryGetValue(parameterName, out var found) ? (T)found
        : default!;
}

/// <summary>Makes something of one kind of event of a <see cref="MenuElement"/>.</summary>
public abstract class SingleMenuElementListener : Component
{
    /// <summary>The one on the same node unless set.</summary>
    public MenuElement? element;
    public required string eventName;

    protected abstract void OnEvent(IReadOnlyDictionary<string, object> parameters);

    protected override void WhenCreated()
    {
        if ((element ??= this.Get<MenuElement>()) is { } source)
            source.onEvent += (type, parameters) =>
            {
                if (type == eventName && !IsDestroyed)
                    OnEvent(parameters);
            };
    }
}

/// <summary>Colours a part by a value, between points whose colours are known.</summary>
public sealed class LerpColorMenuElementListener : SingleMenuElementListener
{
    public readonly record struct Point(Getter<float> Value, Getter<Colour> Colour);

    public required Getter<float> value;

    /// <summary>In any order.</summary>
    public required IReadOnlyList<Point> points;
    public required Visual targetObject;

    protected override void OnEvent(IReadOnlyDictionary<string, object> parameters)
    {
        if (points.Count > 0 && !targetObject.IsDestroyed)
            targetObject.Tint = GetColor(value.Get(parameters), parameters);
    }

    Colour GetColor(float at, IReadOnlyDictionary<string, object> parameters)
    {
        var known = points
            .Select(p => (Value: p.Value.Get(parameters), Colour: p.Colour.Get(parameters)))
            .OrderBy(p => p.Value)
            .ToList();
        var next = known.FindIndex(p => p.Value >= at);
        if (next <= 0)
            return known[next < 0 ? ^1 : 0].Colour;
        var (from, to) = (known[next - 1], known[next]);
        return Colour.Mix(from.Colour, to.Colour, (at - from.Value) / (to.Value - from.Value));
    }
}
