using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Common;

/// <summary>Values made on first use, and kept.</summary>
public sealed class Cache<TKey, TValue>(Func<TKey, TValue> create)
    where TKey : notnull
{
    readonly Dictionary<TKey, TValue> innerCache = [];

    public TValue Get(TKey key)
    {
        if (!innerCache.TryGetValue(key, out var value))
            innerCache.Add(key, value = create(key));
        return value;
    }
}

/// <summary>A link that has led somebody into the game.</summary>
public sealed record AppLinkDataModel(string? Url = null, string? TargetUrl = null, string? Referral = null)
{
    public bool IsInitialized => !string.IsNullOrEmpty(Url) || !string.IsNullOrEmpty(TargetUrl);
}

/// <summary>Look-ups that have an answer for a missing key.</summary>
public static class DictionaryExtensions
{
    /// <param name="error">Written to the log when the key is missing.</param>
    public static TValue? GetOrDefault<TKey, TValue>(
        this IReadOnlyDictionary<TKey, TValue> dictionary,
        TKey key,
        TValue? defaultValue = default,
        string? error = null
    )
    {
        if (dictionary.TryGetValue(key, out var value))
            return value;
        if (error is not null)
            Log.Error(error);
        return defaultValue;
    }

    public static string GetLog(this IReadOnlyDictionary<string, string> dictionary) =>
        string.Join(";", dictionary.Select(e => $"{e.Key}={e.Value}"));

    /// <summary>The list under a key, made when there is none.</summary>
    public static List<TElement> GetListFromDictionary<TKey, TElement>(
        this Dictionary<TKey, List<TElement>> dict,
        TKey key
    )
        where TKey : notnull
    {
        if (!dict.TryGetValue(key, out var list))
            dict.Add(key, list = []);
        return list;
    }
}
