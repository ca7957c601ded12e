namespace Tarnhook.Features.MainScreen;

/// <summary>The elements of one layout, in the order in which they are set up.</summary>
public sealed class MainScreenElementsContainer : Component
{
    readonly List<BaseElementFacadeBehaviour> elementsFacades = [];

    public IReadOnlyList<BaseElementFacadeBehaviour> Elements => elementsFacades;

    public void RegisterElement(BaseElementFacadeBehaviour element)
    {
        if (!elementsFacades.Contains(element))
            elementsFacades.Add(element);
    }

    public void UnregisterElement(BaseElementFacadeBehaviour element) => elementsFacades.Remove(element);

    public BaseElementFacadeBehaviour? GetElementByType(ElementType type) =>
        elementsFacades.Find(element => element.ElementType == type);

    /// <summary>One element that fails does not cost the others.</summary>
    public void SetupElements(IController parent, MainScreenModel model, MainScreenContext context)
    {
        foreach (var element in elementsFacades)
            Faults.Run(
                element,
                (parent, model, context),
                static (e, on) => e.SetupAsChild(on.parent, on.model, on.context)
            );
    }

    public void Refresh() => elementsFacades.ForEach(static element => element.Refresh());

    /// <summary>Whether two visible elements lie over each other; to check a layout with.</summary>
    public bool HasAnyOverlaps(bool printDebug)
    {
        var found = FindOverlap();
        if (printDebug && found is not null)
            Log.Error($"Overlapping elements: {found}");
        return found is not null;
    }

    /// <summary>The names of the first two that do.</summary>
    public string? FindOverlap()
    {
        var seen = elementsFacades.FindAll(e => e.Live is { IsVisibleAndActive: true, IgnoreForOverlapCheck: false });
        for (var i = 0; i < seen.Count; i++)
        for (var j = i + 1; j < seen.Count; j++)
            if (seen[i].Node.RectIn(this).Overlaps(seen[j].Node.RectIn(this)))
                return $"{seen[i].Node.Name} and {seen[j].Node.Name}";
        return null;
    }
}
