namespace Tarnhook.Framework.Common;

/// <summary>Answers of the server that serve again for a while.</summary>
public sealed class RequestCache<T>(float cacheLifetime)
{
    readonly Dictionary<string, (float Timestamp, T Data)> cache = [];

    public float CacheLifetime { get; set; } = cacheLifetime;

    public void Cache(string key, float timestamp, T data) => cache[key] = (timestamp, data);

    public bool TryGetCachedData(string key, float timestamp, out T? cachedData)
    {
        cachedData = default;
        if (!cache.TryGetValue(key, out var item))
            return false;
        if (timestamp - item.Timestamp > CacheLifetime)
        {
            cache.Remove(key);
            return false;
        }
        cachedData = item.Data;
        return true;
    }

    public bool IsCached(string key, float timestamp) => TryGetCachedData(key, timestamp, out _);

    public void Clear() => cache.Clear();
}

/// <summary>Worked out when it is first asked for, and kept until it no longer holds.</summary>
public sealed class CachedValue<T>(Func<T> generator)
{
    bool isCached;

    public T Value
    {
        get
        {
            if (!isCached)
                (field, isCached) = (generator(), true);
            return field;
        }
        private set;
    } = default!;

    public void Invalidate() => (Value, isCached) = (default!, false);
}

/// <summary>One of several things that are made after one content record.</summary>
public record InstanceIdModel<TMainIdType, TInstanceIdType>(TMainIdType Id, TInstanceIdType InstanceId)
{
    public bool Equals(TMainIdType otherId, TInstanceIdType otherInstanceId) =>
        EqualityComparer<TMainIdType>.Default.Equals(Id, otherId)
        && EqualityComparer<TInstanceIdType>.Default.Equals(InstanceId, otherInstanceId);
}
