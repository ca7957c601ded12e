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

    /// <summary>Its rows become models only when they are asked for.</summary>
    internal virtual bool IsLazy => false;

    internal bool WasParsedOrLazy { get; private set; }

    /// <summary>
    /// Hears of each table that is built or read, and by the end of its answer that this is over: for those who want to know
    /// which one needs which others. In the game there is none.
    /// </summary>
    internal static Func<ContentTable, bool, IDisposable>? Watch { get; set; }

    /// <summary>Before any table is built, as that may read the lazy ones.</summary>
    internal void Begin(StrippedGameModel kept)
    {
        Clear();
        Find(kept);
        WasParsedOrLazy = IsLazy;
    }

    internal void Parse(GameModelProto root)
    {
        if (WasParsedOrLazy)
            return;
        using var building = Watch?.Invoke(this, true);
        Build(root);
        WasParsedOrLazy = true;
    }

    /// <summary>Says where a lazy table has its rows.</summary>
    protected virtual void Find(StrippedGameModel kept) { }

    /// <summary>Makes all models of one that is not lazy.</summary>
    protected virtual void Build(GameModelProto root) { }

    /// <summary>Whoever reads a table is told of here: it may be another one that is built with what it reads.</summary>
    protected void Note() => Watch?.Invoke(this, false).Dispose();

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

    public TModel Value =>
        ValueOrNone ?? throw new InvalidOperationException($"There is no content yet, so no {Name}.");

    public TModel? ValueOrNone
    {
        get
        {
            Note();
            return model;
        }
    }

    protected override void Build(GameModelProto root) => model = create(record(root));

    internal override void Clear() => model = null;
}

/// <summary>Models found by key, in the order of the design data.</summary>
public abstract class ContentTable<TKey, TModel>(int number, string name) : ContentTable(number, name)
    where TKey : notnull
    where TModel : class
{
    /// <exception cref="ContentLookupException">There is no such row, and the caller does not allow for that.</exception>
    public TModel? Get(TKey? id, bool canBeNull)
    {
        if (id is not null && (Watch is null ? Find(id) : FindNoted(id)) is { } model)
            return model;
        if (canBeNull)
            return null;
        var shown = id?.ToString();
        throw new ContentLookupException(
            $"Value {(string.IsNullOrWhiteSpace(shown) ? "null or empty" : shown)} not found in {Name}"
        );
    }

    public TModel Get(TKey? id) => Get(id, canBeNull: false)!;

    protected abstract TModel? Find(TKey id);

    /// <summary>What a lazy row reads while it becomes a model is read for whoever has asked for it.</summary>
    TModel? FindNoted(TKey id)
    {
        using var reading = Watch?.Invoke(this, false);
        return Find(id);
    }
}

/// <summary>A table whose rows all are models from the start.</summary>
public sealed class ContentTable<TKey, TRow, TModel>(
    int number,
    string name,
    Func<GameModelProto, List<TRow>> rows,
    Func<TRow, TKey> key,
    Func<TRow, TModel> create,
    Predicate<TRow>? filter = null
) : ContentTable<TKey, TModel>(number, name)
    where TKey : notnull
    where TModel : class
{
    // Not of TModel: with a class of its own for each of some hundred tables the start would take longer.
    readonly OrderedDictionary<TKey, object> models = [];
    TModel[]? all;

    public int Count => All.Count;

    public IReadOnlyCollection<TModel> All
    {
        get
        {
            Note();
            return all ??= [.. models.Values.Cast<TModel>()];
        }
    }

    public bool Has(TKey id)
    {
        Note();
        return models.ContainsKey(id);
    }

    /// <summary>Adds a row that the design data derives from others, or puts it in place of one.</summary>
    internal void Put(TKey id, TModel model)
    {
        Note();
        (models[id], all) = (model, null);
    }

    protected override void Build(GameModelProto root)
    {
        foreach (var row in rows(root))
            if (
                (filter is null || filter(row))
                && ContentRows.Read(row, create, Name) is { } model
                && !models.TryAdd(key(row), model)
            )
                throw new ContentLookupException($"Two rows {key(row)} in {Name}");
        all = null;
    }

    internal void Remove(TKey id)
    {
        models.Remove(id);
        all = null;
    }

    internal override void Clear()
    {
        models.Clear();
        all = null;
    }

    internal override void Resolve()
    {
        if (!typeof(ILiveContentResolveStage).IsAssignableFrom(typeof(TModel)))
            return;
        List<TKey> lost = [];
        foreach (var (id, model) in models)
            if (!Faults.Run((ILiveContentResolveStage)model, static each => each.Resolve()))
                lost.Add(id);
        lost.ForEach(Remove);
    }

    protected override TModel? Find(TKey id) => (TModel?)models.GetValueOrDefault(id);
}

/// <summary>A table whose rows become models when they are first asked for. Of two rows with one id the first counts.</summary>
public sealed class LazyContentTable<TKey, TRow, TModel>(
    int number,
    string name,
    Func<StrippedGameModel, List<TRow>> rows,
    Func<TRow, TKey> key,
    Func<TRow, TModel> create
) : ContentTable<TKey, TModel>(number, name)
    where TKey : notnull
    where TRow : class
    where TModel : class
{
    readonly Dictionary<TKey, object> models = [];
    Lazy<OrderedDictionary<TKey, object>> waiting = new([]);

    internal override bool IsLazy => true;

    /// <summary>Every id, without making a model of any row.</summary>
    public IReadOnlyCollection<TKey> Ids
    {
        get
        {
            Note();
            return waiting.Value.Keys;
        }
    }

    protected override void Find(StrippedGameModel kept) =>
        waiting = new(() =>
        {
            OrderedDictionary<TKey, object> byId = [];
            foreach (var row in rows(kept))
                byId.TryAdd(key(row), row);
            return byId;
        });

    internal override void Clear()
    {
        models.Clear();
        waiting = new([]);
    }

    protected override TModel? Find(TKey id)
    {
        if (!models.TryGetValue(id, out var model) && waiting.Value.TryGetValue(id, out var row))
            models[id] = model = ContentRows.Read((TRow)row, create, Name) ?? ContentRows.Broken;
        return model as TModel;
    }
}

/// <summary>A row that lacks something, or names what the design has no more, is told in the log, and the game does without it.</summary>
static class ContentRows
{
    /// <summary>Stands where a model would, so that the row is not read again.</summary>
    public static readonly object Broken = new();

    public static TModel? Read<TRow, TModel>(TRow row, Func<TRow, TModel> create, string table)
        where TModel : class
    {
        try
        {
            return create(row);
        }
        catch (Exception e)
        {
            Faults.Report(e, table);
            return null;
        }
    }

    /// <summary>The same for rows within a row.</summary>
    public static List<TModel> ReadAll<TRow, TModel>(this List<TRow> rows, Func<TRow, TModel> create)
        where TModel : class => [.. rows.Select(row => Read(row, create, typeof(TModel).Name)).OfType<TModel>()];
}

/// <summary>A model that links itself to others once all of them are there.</summary>
public interface ILiveContentResolveStage
{
    void Resolve();
}

/// <summary>The design data has no such row.</summary>
public sealed class ContentLookupException(string message) : Exception(message);
