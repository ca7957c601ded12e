namespace Tarnhook.Framework.Common;

/// <summary>A map that keeps none of its keys alive: once a key is gone, so is its entry. Any thread may call.</summary>
public sealed class WeakDictionary<TKey, TValue>
    where TKey : class
{
    sealed class Entry(TKey key, int hash)
    {
        public readonly WeakReference<TKey> Key = new(key);
        public readonly int Hash = hash;

        public TKey? Live => Key.TryGetTarget(out var key) ? key : null;

        public override string ToString() => Live?.ToString() ?? "(Dead)";
    }

    /// <summary>Finds entries by keys. One whose key is gone equals nothing but itself.</summary>
    sealed class ByKey(IEqualityComparer<TKey> keys) : IEqualityComparer<Entry>, IAlternateEqualityComparer<TKey, Entry>
    {
        public Entry Create(TKey key) => new(key, keys.GetHashCode(key));

        public int GetHashCode(TKey key) => keys.GetHashCode(key);

        public int GetHashCode(Entry entry) => entry.Hash;

        public bool Equals(TKey key, Entry entry) => entry.Live is { } live && keys.Equals(key, live);

        public bool Equals(Entry? one, Entry? other) => one == other;
    }

    readonly Lock gate = new();
    readonly Dictionary<Entry, TValue> entries;
    readonly Dictionary<Entry, TValue>.AlternateLookup<TKey> byKey;

    public WeakDictionary(int capacity = 4, IEqualityComparer<TKey>? keyEqualityComparer = null)
    {
        entries = new(capacity, new ByKey(keyEqualityComparer ?? EqualityComparer<TKey>.Default));
        byKey = entries.GetAlternateLookup<TKey>();
    }

    /// <returns>False where an equal key is there: its value stays.</returns>
    public bool TryAdd(TKey key, TValue value)
    {
        lock (gate)
        {
            // Before it would grow for what nobody can find any more.
            if (entries.Count == entries.Capacity)
                DropDead();
            return byKey.TryAdd(key, value);
        }
    }

    public bool TryGetValue(TKey key, out TValue? value)
    {
        lock (gate)
            return byKey.TryGetValue(key, out value);
    }

    public bool TryRemove(TKey key)
    {
        lock (gate)
            return byKey.Remove(key);
    }

    /// <param name="clear">Else the pairs take the places of the first ones in the list.</param>
    /// <returns>How many there are.</returns>
    public int ToList(List<KeyValuePair<TKey, TValue>> list, bool clear = true)
    {
        if (clear)
            list.Clear();
        int count = 0;
        lock (gate)
        {
            DropDead();
            foreach (var (entry, value) in entries)
                if (entry.Live is { } key)
                {
                    if (count < list.Count)
                        list[count] = new(key, value);
                    else
                        list.Add(new(key, value));
                    count++;
                }
        }
        return count;
    }

    public List<KeyValuePair<TKey, TValue>> ToList()
    {
        List<KeyValuePair<TKey, TValue>> list = [];
        ToList(list);
        return list;
    }

    void DropDead()
    {
        foreach (var entry in entries.Keys)
            if (entry.Live is null)
                entries.Remove(entry);
    }
}
