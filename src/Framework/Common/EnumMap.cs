namespace Tarnhook.Framework.Common;

/// <summary>
/// Translates one enum into another by the names of their members, whatever their numbers. Underscores and letter case
/// make no difference.
/// </summary>
public sealed class EnumMap<TFrom, TTo>
    where TFrom : struct, Enum
    where TTo : struct, Enum
{
    readonly Dictionary<TFrom, TTo> members = [];
    readonly Func<TFrom, Exception> failure;
    TTo? otherwise;

    /// <param name="failure">What a value without a counterpart raises.</param>
    /// <param name="from">Takes a fixed prefix or suffix from the source's names.</param>
    /// <param name="to">The same for the target's names.</param>
    public EnumMap(
        Func<TFrom, Exception>? failure = null,
        Func<string, string>? from = null,
        Func<string, string>? to = null
    )
    {
        this.failure =
            failure ?? (value => new ArgumentException($"{typeof(TFrom).Name} {value} has no {typeof(TTo).Name}"));
        var targets = new Dictionary<string, TTo>();
        foreach (var name in Enum.GetNames<TTo>())
            targets.TryAdd(Plain(name, to), Enum.Parse<TTo>(name));
        foreach (var name in Enum.GetNames<TFrom>())
            if (targets.TryGetValue(Plain(name, from), out var target))
                members.TryAdd(Enum.Parse<TFrom>(name), target);
    }

    public TTo this[TFrom value] =>
        members.TryGetValue(value, out var found) ? found : otherwise ?? throw failure(value);

    public bool TryGet(TFrom value, out TTo found) => members.TryGetValue(value, out found);

    /// <summary>A pair whose names differ.</summary>
    public EnumMap<TFrom, TTo> With(TFrom from, TTo to)
    {
        members[from] = to;
        return this;
    }

    /// <summary>A member that has a namesake but no counterpart.</summary>
    public EnumMap<TFrom, TTo> Without(TFrom from)
    {
        members.Remove(from);
        return this;
    }

    /// <summary>What every value without a counterpart becomes.</summary>
    public EnumMap<TFrom, TTo> Otherwise(TTo to)
    {
        otherwise = to;
        return this;
    }

    static string Plain(string name, Func<string, string>? change) =>
        EnumNames.Plain(change is null ? name : change(name));
}
