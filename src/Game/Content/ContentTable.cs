using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>
/// A table of the design data as the game reads it. Each feature declares its tables as static fields of its part of
/// <see cref="LiveContent"/>; that is all it takes for them to be built.
/// </summary>
/// <param name="number">The table's place in the order of building: what a table looks up must have a lower one.</param>
/// <param name="name">Named in errors.</param>
public abstract class ContentTable(int number, string name)
{
    public int Number => number;
    public string Name => name;

    internal abstract void Build(GameModelProto root);

    internal abstract void Clear();

    /// <summary>Links the rows to those of other tables, once all are there.</summary>
    internal virtual void Resolve() { }
}

/// <summary>One record of the design data.</summary>
public sealed class ContentRecord<TRecord, TModel>(
    int number,
    string name,
    Func<GameModelProto, TRecord?> record,
    Func<TRecord?, TModel> create
) : ContentTable(number, name)
    where TModel : class
{
    TModel? model;

    public TModel Value => model ?? throw new InvalidOperationException($"There is no content yet, so no {Name}.");
    public TModel? ValueOrNone => model;

    internal override void Build(GameModelProto root) => model = create(record(root));

    internal override void Clear() => model = null;
}

/// <summary>A list of the design data, found by key and kept in its order.</summary>
/// <param name="lazy">Rows become models when they are first asked for.</param>
public sealed class ContentTable<TKey, TRow, TModel>(
    int number,
    string name,
    Func<GameModelProto, List<TRow>> rows,
    Func<TRow, TKey> key,
    Func<TRow, TModel> create,
    bool lazy = false,
    Predicate<TRow>? filter = null
) : ContentTable(number, name)
    where TKey : notnull
    where TModel : class
{
    readonly Dictionary<TKey, TModel> models = [];
    readonly List<TKey> order = [];
    Dictionary<TKey, TRow> waiting = [];

    /// <summary>Rows that are models by now.</summary>
    public int Count => models.Count;

    /// <summary>Every id, without making a model of any row.</summary>
    public IReadOnlyCollection<TKey> Ids => order;

    /// <summary>Every row, in the order of the design data.</summary>
    public IReadOnlyCollection<TModel> All
    {
        get
        {
            if (waiting.Count > 0)
                foreach (var id in order)
                    Find(id);
            return models.Count == order.Count && !lazy ? models.Values : order.ConvertAll(id => models[id]);
        }
    }

    /// <exception cref="ContentLookupException">There is no such row, and the caller does not allow for that.</exception>
    public TModel? Get(TKey? id, bool canBeNull)
    {
        if (id is not null && Find(id) is { } model)
            return model;
        if (canBeNull)
            return null;
        var shown = id?.ToString();
        throw new ContentLookupException(
            $"Value {(string.IsNullOrWhiteSpace(shown) ? "null or empty" : shown)} not found in {Name}"
        );
    }

    public TModel Get(TKey? id) => Get(id, canBeNull: false)!;

    public bool Has(TKey id) => models.ContainsKey(id) || waiting.ContainsKey(id);

    /// <summary>Adds a row that the design data derives from others, or puts it in place of one.</summary>
    internal void Put(TKey id, TModel model)
    {
        if (!Has(id))
            order.Add(id);
        models[id] = model;
    }

    internal override void Build(GameModelProto root)
    {
        Clear();
        foreach (var row in rows(root))
        {
            if (filter is not null && !filter(row))
                continue;
            var id = key(row);
            if (!waiting.TryAdd(id, row))
            {
                // Of two lazy rows the first counts; elsewhere a doubled id is a fault of the design data.
                if (lazy)
                    continue;
                throw new ContentLookupException($"Two rows {id} in {Name}");
            }
            order.Add(id);
        }
        if (!lazy)
            _ = All;
    }

    internal override void Clear()
    {
        models.Clear();
        order.Clear();
        waiting = [];
    }

    internal override void Resolve()
    {
        if (lazy || !typeof(ILiveContentResolveStage).IsAssignableFrom(typeof(TModel)))
            return;
        foreach (var model in models.Values)
            ((ILiveContentResolveStage)model).Resolve();
    }

    TModel? Find(TKey id)
    {
        if (models.TryGetValue(id, out var model) || !waiting.Remove(id, out var row))
            return model;
        return models[id] = create(row);
    }
}

/// <summary>A model that links itself to others once all of them are there.</summary>
public interface ILiveContentResolveStage
{
    void Resolve();
}

/// <summary>The design data has no such row.</summary>
public sealed class ContentLookupException(string message) : Exception(message);
