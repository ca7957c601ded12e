namespace Tarnhook.Framework.Lists;

/// <summary>A list of models in which the kind of the model chooses the template, and each view shows its model.</summary>
public class DifferentPrefabsSetupableListAdapter<T>(
    IReadOnlyDictionary<int, ITemplate> prefabs,
    IEnumerable<T> models,
    Func<T, int> getType,
    bool allowResizeElements = false
) : DifferentPrefabsListAdapter<T>(prefabs, models, Show, getType, allowResizeElements)
{
    static void Show(Node element, T model)
    {
        if (element.Get<Mvc.ISetupableElement<T>>() is { } shown)
            shown.Setup(model);
        else
            element.Get<ISetupable<T>>()!.Setup(model);
    }
}
