using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>Each template of a list once.</summary>
public class PrefabListAdapter(IEnumerable<ITemplate>? prefabs) : BaseAdapter
{
    readonly List<ITemplate> prefabs = [.. prefabs ?? []];

    public override int Count => prefabs.Count;

    public override int GetType(int position) => position;

    public override ITemplate GetPrefabForType(int type) => prefabs[type];
}

/// <summary>Several adapters, one after another, in one list.</summary>
public class CompoundAdapter : BaseAdapter
{
    readonly Adapter[] adapters;
    readonly List<(int Adapter, int Type)> types = [];
    readonly int[] first;
    int count;

    protected CompoundAdapter(Adapter[] adapters)
    {
        this.adapters = adapters;
        first = new int[adapters.Length];
        Refresh();
        for (var i = 0; i < adapters.Length; i++)
        {
            var at = i;
            adapters[i].reordered += list => OnReordered(at, list);
        }
    }

    public static CompoundAdapter Concatenate(params Adapter[] adapters) => new(adapters);

    public override int Count => count;

    /// <summary>After an inner adapter has changed without telling.</summary>
    public void Refresh()
    {
        count = 0;
        for (var i = 0; i < adapters.Length; i++)
        {
            first[i] = count;
            count += adapters[i].Count;
        }
    }

    public override int GetType(int position)
    {
        var (adapter, inner) = Find(position);
        var type = (adapter, adapters[adapter].GetType(inner));
        var at = types.IndexOf(type);
        if (at >= 0)
            return at + 1;
        types.Add(type);
        return types.Count;
    }

    public override ITemplate GetPrefabForType(int type) =>
        adapters[types[type - 1].Adapter].GetPrefabForType(types[type - 1].Type);

    public override void Setup(Node element, int position) => Inner(position, out var inner).Setup(element, inner);

    public override void Release(Node element, int position) => Inner(position, out var inner).Release(element, inner);

    public override SizeCacheType GetSizeCache(int position) => Inner(position, out var inner).GetSizeCache(inner);

    public override Vector2 GetCustomElementSize(int position) =>
        Inner(position, out var inner).GetCustomElementSize(inner);

    public override float GetElementScale(int position) => Inner(position, out var inner).GetElementScale(inner);

    public override int GetLocalPosition(int position) => Find(position).Position;

    public override bool HasElementValue(int position, string key) =>
        Inner(position, out var inner).HasElementValue(inner, key);

    public override object? GetElementValue(int position, string key) =>
        Inner(position, out var inner).GetElementValue(inner, key);

    Adapter Inner(int position, out int inner)
    {
        (var adapter, inner) = Find(position);
        return adapters[adapter];
    }

    (int Adapter, int Position) Find(int position)
    {
        var at = adapters.Length - 1;
        while (at > 0 && first[at] > position)
            at--;
        return (at, position - first[at]);
    }

    void OnReordered(int adapter, List<int> list)
    {
        var oldCount = count;
        var oldFirst = first[adapter];
        var oldInner = (adapter + 1 < adapters.Length ? first[adapter + 1] : oldCount) - oldFirst;
        var all = new List<int>(oldCount + list.Count);
        for (var i = 0; i < oldFirst; i++)
            all.Add(i);
        foreach (var old in list)
            all.Add(old < oldInner ? oldFirst + old : oldCount + old - oldInner);
        for (var i = oldFirst + oldInner; i < oldCount; i++)
            all.Add(i);
        Refresh();
        NotifyReordered(all);
    }
}

/// <summary>Fixed elements above those of another adapter.</summary>
public class HeadersListAdapter : CompoundAdapter
{
    public HeadersListAdapter(ITemplate[] headers, Adapter innerAdapter)
        : base([new PrefabListAdapter(headers), innerAdapter]) { }

    public HeadersListAdapter(ITemplate header, Adapter innerAdapter)
        : this([header], innerAdapter) { }

    public override int GetLocalPosition(int position) => position;
}

/// <summary>A list of models in which the kind of the model chooses the template.</summary>
/// <typeparam name="T">The views of all templates show it.</typeparam>
public class DifferentPrefabsSetupableListAdapter<T>(
    IReadOnlyDictionary<int, ITemplate> prefabs,
    IEnumerable<T> models,
    Func<T, int> getType,
    bool allowResizeElements = false
) : BaseAdapter
{
    public List<T> Models { get; } = [.. models];
    public override int Count => Models.Count;

    public override int GetType(int position) => getType(Models[position]);

    public override ITemplate GetPrefabForType(int type) => prefabs[type];

    public override SizeCacheType GetSizeCache(int position) =>
        allowResizeElements ? SizeCacheType.PerItem : SizeCacheType.PerType;

    public override void Setup(Node element, int position)
    {
        if (element.Get<Mvc.ISetupableElement<T>>() is { } shown)
            shown.Setup(Models[position]);
        else
            element.Get<ISetupable<T>>()!.Setup(Models[position]);
    }
}
