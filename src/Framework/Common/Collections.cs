using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Common;

/// <summary>A value that remembers the one before its last change, so that a view can go on from there.</summary>
public sealed class HistoricVariable<T>
{
    bool firstUpdate = true;

    public T Value { get; set; } = default!;
    public T Previous { get; set; } = default!;
    public bool HasPrevious => !EqualityComparer<T>.Default.Equals(Previous, Value);

    public void Update(T val)
    {
        if (firstUpdate)
            (Value, Previous) = (val, val);
        else if (!EqualityComparer<T>.Default.Equals(val, Value))
            (Previous, Value) = (Value, val);
        firstUpdate = false;
    }

    public void Forget() => Previous = Value;

    public T GetPreviousAndForget()
    {
        var previous = Previous;
        Forget();
        return previous;
    }

    public override string? ToString() => Value?.ToString();
}

/// <summary>Pairs that are found by either side.</summary>
public sealed class BiDirectionalDictionary<T1, T2>
    where T1 : notnull
    where T2 : notnull
{
    readonly Dictionary<T1, T2> forward = [];
    readonly Dictionary<T2, T1> reverse = [];

    public void Add(T1 t1, T2 t2)
    {
        if (reverse.ContainsKey(t2))
            throw new ArgumentException($"{t2} has a partner already.", nameof(t2));
        forward.Add(t1, t2);
        reverse.Add(t2, t1);
    }

    public T2 GetValue(T1 key) => forward[key];

    public T1 GetKey(T2 value) => reverse[value];
}

/// <summary>A dictionary that has an answer for every key.</summary>
public sealed class DictionaryWithDefaultValue<TKey, TValue>(
    TValue value,
    IEnumerable<KeyValuePair<TKey, TValue>>? dictionary = null
) : Dictionary<TKey, TValue>(dictionary ?? []), IDictionary<TKey, TValue>, IReadOnlyDictionary<TKey, TValue>
    where TKey : notnull
{
    public DictionaryWithDefaultValue(TKey key, TValue value)
        : this(value, [new(key, value)]) { }

    public new TValue this[TKey key]
    {
        get => TryGetValue(key, out var found) ? found : value;
        set => base[key] = value;
    }
}

/// <summary>A table as a layout writes it: keys, and their values in the same order.</summary>
public sealed class SerializableDictionary<TKey, TValue> : Dictionary<TKey, TValue>
    where TKey : notnull
{
    public SerializableDictionary() { }

    public SerializableDictionary(IReadOnlyList<TKey> keys, IReadOnlyList<TValue> values) => this.Fill(keys, values);
}

/// <summary>The same in the order of its keys.</summary>
public sealed class SerializableSortedDictionary<TKey, TValue> : SortedDictionary<TKey, TValue>
    where TKey : notnull
{
    public SerializableSortedDictionary(IReadOnlyList<TKey> keys, IReadOnlyList<TValue> values) =>
        this.Fill(keys, values);
}

static class Tables
{
    /// <summary>The first of equal keys wins; a key without a value has the default one.</summary>
    public static void Fill<TKey, TValue>(
        this IDictionary<TKey, TValue> table,
        IReadOnlyList<TKey> keys,
        IReadOnlyList<TValue> values
    )
    {
        for (var i = 0; i < Math.Max(keys.Count, values.Count); i++)
            if ((i < keys.Count ? keys[i] : default) is { } key)
                if (!table.TryAdd(key, i < values.Count ? values[i] : default!))
                    Log.Info($"Key {key} already exists!");
    }
}
