using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Common;

/// <summary>Keeps models in step with the records that a server sends, and elements with the models they show.</summary>
public static partial class Helper
{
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
            if (models.FirstOrDefault(m => check(m, proto)) is { } model)
                update(model, proto);
            else if (create is not null)
                models.Add(create(proto));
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
