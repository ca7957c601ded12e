using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Tarnhook.Rules.Content;

/// <summary>The rows of one content list, in their order, found by id. Of two rows with one id the first counts.</summary>
public sealed class Table<T>(string name, IReadOnlyList<T> rows, Func<T, string> id) : IReadOnlyList<T>
    where T : class
{
    readonly Lazy<Dictionary<string, T>> byId = new(() =>
    {
        var found = new Dictionary<string, T>(rows.Count);
        foreach (var row in rows)
            found.TryAdd(id(row), row);
        return found;
    });

    /// <exception cref="KeyNotFoundException">No row has this id.</exception>
    public T this[string id] => Find(id) ?? throw new KeyNotFoundException($"no \"{id}\" in {name}");

    public T this[int index] => rows[index];

    public int Count => rows.Count;

    /// <summary>The row with this id, or none; for ids that come from outside.</summary>
    public T? Find(string? id) => id is not null && byId.Value.TryGetValue(id, out var row) ? row : null;

    public bool Has([NotNullWhen(true)] string? id) => Find(id) is not null;

    public IEnumerator<T> GetEnumerator() => rows.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
