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

/// <summary>Several adapters in one list: one after another, or taking turns.</summary>
public class CompoundAdapter : BaseAdapter
{
    readonly Adapter[] adapters;
    readonly bool isInterlaced;
    readonly List<(int Adapter, int Type)> types = [];

    /// <summary>For each element who supplies it, and its place there.</summary>
    readonly List<(int Adapter, int Position)> places = [];

    /// <summary>An element is released by whoever has set it up, wherever its place has gone since.</summary>
    readonly Dictionary<Node, (int Adapter, int Position)> shown = [];

    /// <summary>Which adapter a view was last with: two that have the same template share their views.</summary>
    readonly Dictionary<Node, int> users = [];

    protected CompoundAdapter(Adapter[] adapters, bool isInterlaced = false)
    {
        this.adapters = adapters;
        this.isInterlaced = isInterlaced;
        Refresh();
        for (var i = 0; i < adapters.Length; i++)
        {
            var at = i;
            adapters[i].reordered += list => OnReordered(at, list);
        }
    }

    public static CompoundAdapter Concatenate(params Adapter[] adapters) => new(adapters);

    /// <summary>The first element of each, then the second of each; who has no more is left out.</summary>
    public static CompoundAdapter Interlace(params Adapter[] adapters) => new(adapters, isInterlaced: true);

    public override int Count => places.Count;

    /// <summary>After an inner adapter has changed without telling.</summary>
    public void Refresh()
    {
        places.Clear();
        if (isInterlaced)
        {
            var longest = adapters.Length == 0 ? 0 : adapters.Max(static a => a.Count);
            for (var position = 0; position < longest; position++)
            for (var i = 0; i < adapters.Length; i++)
                if (position < adapters[i].Count)
                    places.Add((i, position));
        }
        else
            for (var i = 0; i < adapters.Length; i++)
            for (var position = 0; position < adapters[i].Count; position++)
                places.Add((i, position));
    }

    public override int GetType(int position)
    {
        var (adapter, inner) = places[position];
        var type = (adapter, adapters[adapter].GetType(inner));
        var at = types.IndexOf(type);
        if (at >= 0)
            return at + 1;
        types.Add(type);
        return types.Count;
    }

    public override ITemplate GetPrefabForType(int type) =>
        adapters[types[type - 1].Adapter].GetPrefabForType(types[type - 1].Type);

    public override void Setup(Node element, int position)
    {
        var place = shown[element] = places[position];
        if (users.TryGetValue(element, out var user) && user != place.Adapter)
            adapters[place.Adapter].Forget(element);
        users[element] = place.Adapter;
        adapters[place.Adapter].Setup(element, place.Position);
    }

    public override void Release(Node element, int position)
    {
        if (shown.Remove(element, out var place))
            adapters[place.Adapter].Release(element, place.Position);
    }

    public override SizeCacheType GetSizeCache(int position) => Inner(position, out var inner).GetSizeCache(inner);

    public override Vector2 GetCustomElementSize(int position) =>
        Inner(position, out var inner).GetCustomElementSize(inner);

    public override float GetElementScale(int position) => Inner(position, out var inner).GetElementScale(inner);

    public override int GetLocalPosition(int position) => places[position].Position;

    /// <summary>A list that is still on its way to fewer elements asks for more than there are.</summary>
    public override bool HasElementValue(int position, string key) =>
        position < Count && Inner(position, out var inner).HasElementValue(inner, key);

    public override object? GetElementValue(int position, string key) =>
        Inner(position, out var inner).GetElementValue(inner, key);

    public override object? GetModel(int position) => Inner(position, out var inner).GetModel(inner);

    public override void Forget(Node element)
    {
        foreach (var adapter in adapters)
            adapter.Forget(element);
    }

    Adapter Inner(int position, out int inner)
    {
        (var adapter, inner) = places[position];
        return adapters[adapter];
    }

    void OnReordered(int adapter, List<int> list)
    {
        var before = new Dictionary<(int, int), int>(places.Count);
        for (var i = 0; i < places.Count; i++)
            before.Add(places[i], i);
        Refresh();
        var all = new List<int>(places.Count);
        var added = before.Count;
        foreach (var place in places)
        {
            var old = place.Adapter == adapter ? (adapter, list[place.Position]) : place;
            all.Add(before.TryGetValue(old, out var at) ? at : added++);
        }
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

/// <summary>The elements of another adapter with a separator between every two.</summary>
public class SeparatorListAdapter : BaseAdapter
{
    // Above every type of the other adapter, also of elements that come later.
    const int separatorType = int.MaxValue;

    readonly Adapter innerAdapter;
    readonly ITemplate separatorPrefab;

    public SeparatorListAdapter(Adapter innerAdapter, ITemplate separatorPrefab)
    {
        this.innerAdapter = innerAdapter;
        this.separatorPrefab = separatorPrefab;
        innerAdapter.reordered += OnReordered;
    }

    public override int Count => Math.Max(0, 2 * innerAdapter.Count - 1);

    public override int GetType(int position) =>
        IsSeparator(position) ? separatorType : innerAdapter.GetType(position / 2);

    public override ITemplate GetPrefabForType(int type) =>
        type == separatorType ? separatorPrefab : innerAdapter.GetPrefabForType(type);

    public override void Setup(Node element, int position)
    {
        if (!IsSeparator(position))
            innerAdapter.Setup(element, position / 2);
    }

    public override void Release(Node element, int position)
    {
        if (!IsSeparator(position))
            innerAdapter.Release(element, position / 2);
    }

    public override SizeCacheType GetSizeCache(int position) =>
        IsSeparator(position) ? SizeCacheType.PerType : innerAdapter.GetSizeCache(position / 2);

    public override Vector2 GetCustomElementSize(int position) =>
        IsSeparator(position) ? default : innerAdapter.GetCustomElementSize(position / 2);

    public override float GetElementScale(int position) =>
        IsSeparator(position) ? 1 : innerAdapter.GetElementScale(position / 2);

    /// <summary>-1 for a separator.</summary>
    public override int GetLocalPosition(int position) =>
        IsSeparator(position) ? -1 : innerAdapter.GetLocalPosition(position / 2);

    public override bool HasElementValue(int position, string key) =>
        !IsSeparator(position) && innerAdapter.HasElementValue(position / 2, key);

    public override object? GetElementValue(int position, string key) =>
        IsSeparator(position) ? null : innerAdapter.GetElementValue(position / 2, key);

    public override object? GetModel(int position) =>
        IsSeparator(position) ? null : innerAdapter.GetModel(position / 2);

    public override void Forget(Node element) => innerAdapter.Forget(element);

    static bool IsSeparator(int position) => position % 2 == 1;

    // Separators keep their places, whatever moves between them.
    void OnReordered(List<int> list)
    {
        var all = new List<int>(2 * list.Count);
        for (var i = 0; i < list.Count; i++)
        {
            if (i > 0)
                all.Add(2 * i - 1);
            all.Add(2 * list[i]);
        }
        NotifyReordered(all);
    }
}

/// <summary>A list of models in which the kind of the model chooses the template.</summary>
/// <param name="setup">Shows a model on an element.</param>
/// <param name="allowResizeElements">Each element has a size of its own; else all of a kind have the same.</param>
public class DifferentPrefabsListAdapter<T>(
    IReadOnlyDictionary<int, ITemplate> prefabs,
    IEnumerable<T> models,
    Action<Node, T> setup,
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

    public override object? GetModel(int position) => Models[position];

    public override void Setup(Node element, int position) => setup(element, Models[position]);
}
