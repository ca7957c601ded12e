using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Common;

/// <summary>Keeps models in step with the records that a server sends, and elements with the models they show.</summary>
public static partial class Helper
{
    /// <summary>
    /// Makes a list follow its source: what fits an item is updated, for the others something new is made. What fits
    /// none stays where it is, or goes; in that case the list has the order of the source.
    /// </summary>
    public static void InitList<TInput, TTarget>(
        IEnumerable<TInput> input,
        ref List<TTarget>? target,
        bool clearNotExisting,
        Func<TInput, TTarget, bool> comparer,
        Func<TInput, TTarget> generator,
        Action<TTarget, TInput> updater
    )
    {
        var old = target ?? [];
        var result = clearNotExisting || target is null ? [] : target;
        foreach (var item in input)
        {
            var at = old.FindIndex(t => comparer(item, t));
            if (at < 0)
            {
                result.Add(generator(item));
                continue;
            }
            updater(old[at], item);
            if (clearNotExisting)
                result.Add(old[at]);
        }
        target = result;
    }

    /// <summary>The best first. Equal scores share a place, and the next lower one has the next place.</summary>
    public static void CreateSortedRanking<TProto, TModel>(
        IEnumerable<TProto> proto,
        List<TModel> models,
        Func<TProto, int> getScore,
        Func<TProto, int, TModel> create
    )
    {
        models.Clear();
        var place = 0;
        int? last = null;
        foreach (var each in proto.OrderByDescending(getScore))
        {
            var score = getScore(each);
            if (score != last)
                place++;
            last = score;
            models.Add(create(each, place));
        }
    }

    /// <summary>Of items with the same key the first counts; the others, and those without a key, are logged and left out.</summary>
    public static Dictionary<TKey, TValue> ToDictionarySafe<TSource, TKey, TValue>(
        this IEnumerable<TSource> source,
        Func<TSource, TKey?> keySelector,
        Func<TSource, TValue> elementSelector
    )
        where TKey : notnull
    {
        var dictionary = new Dictionary<TKey, TValue>();
        foreach (var item in source)
            if (keySelector(item) is not { } key)
                EngineLog.Write(LogKind.Error, "Trying to put the null key into dictionary during conversion");
            else if (dictionary.ContainsKey(key))
                EngineLog.Write(
                    LogKind.Error,
                    $"Trying to put the existing key into dictionary during conversion, key={key}"
                );
            else
                dictionary.Add(key, elementSelector(item));
        return dictionary;
    }

    /// <summary>Updates the models that have a record, and makes those that are missing.</summary>
    public static void UpdateModelsWithProtos<TProto, TModel>(
        ICollection<TModel> models,
        IEnumerable<TProto> protos,
        Func<TModel, TProto, bool> check,
        Func<TProto, TModel>? create,
        Action<TModel, TProto> update
    )
        where TModel : class
    {
        foreach (var proto in protos)
        {
            var model = models.FirstOrDefault(m => check(m, proto));
            if (model is null && create is not null)
                models.Add(model = create(proto));
            if (model is not null)
                update(model, proto);
        }
    }

    /// <summary>The same, and models without a record go.</summary>
    public static void SynchronizeModelsAndProtos<TProto, TModel>(
        List<TModel> models,
        IReadOnlyCollection<TProto> protos,
        Func<TModel, TProto, bool> check,
        Func<TProto, TModel>? create,
        Action<TModel, TProto> update
    )
        where TModel : class
    {
        UpdateModelsWithProtos(models, protos, check, create, update);
        models.RemoveAll(m => !protos.Any(p => check(m, p)));
    }

    /// <summary>Updates the models that have a record; one that is made for a record needs no update.</summary>
    public static void UpdateModelsWithProtos<TId, TProto, TModel>(
        Dictionary<TId, TModel> models,
        IEnumerable<TProto> protos,
        Func<TProto, TId> getIdFromProto,
        Func<TProto, TModel> create,
        Action<TModel, TProto> update
    )
        where TId : notnull
    {
        foreach (var proto in protos)
        {
            var id = getIdFromProto(proto);
            if (models.TryGetValue(id, out var model))
                update(model, proto);
            else
                models.Add(id, create(proto));
        }
    }

    /// <summary>Gives each element its model and hides those that are left over. The number of elements in use.</summary>
    public static int SetupElementsListWithModels<TElement, TModel>(
        IEnumerable<TElement> elements,
        IEnumerable<TModel> models
    )
        where TElement : Component, ISetupableElement<TModel> =>
        SetupElementsWithModelsNoSetupable(elements, models, static (e, m) => e.Setup(m));

    /// <param name="convert">The part of an element that shows the model.</param>
    /// <param name="setEnabled">Instead of showing and hiding it.</param>
    public static int SetupElementsListWithModelsAndEnableAlgorithm<TElement, TModel>(
        IEnumerable<TElement> elements,
        IEnumerable<TModel> models,
        Func<TElement, ISetupableElement<TModel>> convert,
        Action<TElement, bool>? setEnabled = null
    )
        where TElement : Component =>
        SetupElementsWithModelsNoSetupable(elements, models, (e, m) => convert(e).Setup(m), setEnabled);

    public static int SetupElementsWithModelsNoSetupable<TElement, TModel>(
        IEnumerable<TElement> elements,
        IEnumerable<TModel> models,
        Action<TElement, TModel> setup,
        Action<TElement, bool>? setEnabled = null
    )
        where TElement : Component
    {
        setEnabled ??= static (e, on) => e.Node.Active = on;
        using var model = models.GetEnumerator();
        var count = 0;
        foreach (var element in elements)
        {
            var isUsed = model.MoveNext();
            setEnabled(element, isUsed);
            if (!isUsed)
                continue;
            setup(element, model.Current);
            count++;
        }
        return count;
    }
}
