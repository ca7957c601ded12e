using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>One template, and a model for each element.</summary>
public class UniformListAdapter<T> : BaseAdapter, ReorderableAdapter, ExpandableAdapter<T>, ShrinkableAdapter
{
    readonly ITemplate prefab;
    readonly SizeCacheType sizeCacheType;
    readonly List<int> tmpReorderList = [];
    Dictionary<string, object?>? valuesForEveryItem;
    Dictionary<int, Dictionary<string, object?>>? values;

    /// <param name="prefab">Makes views that are an <see cref="ISetupable{T}"/>.</param>
    public UniformListAdapter(
        ITemplate prefab,
        IEnumerable<T>? models,
        SizeCacheType sizeCacheType = SizeCacheType.PerType
    )
    {
        this.prefab = prefab;
        this.sizeCacheType = sizeCacheType;
        Models = [.. models ?? []];
    }

    public List<T> Models { get; protected set; }
    public override int Count => Models.Count;

    public override ITemplate GetPrefabForType(int type) => prefab;

    public override void Setup(Node element, int position) => element.Get<ISetupable<T>>()!.Setup(Models[position]);

    public override SizeCacheType GetSizeCache(int position) => sizeCacheType;

    /// <summary>The place's own value hides the one that every element has.</summary>
    public override bool HasElementValue(int position, string key) =>
        Own(position, key, out _) || (valuesForEveryItem?.ContainsKey(key) ?? false);

    public override object? GetElementValue(int position, string key) =>
        Own(position, key, out var value) ? value : valuesForEveryItem?.GetValueOrDefault(key);

    public override object? GetModel(int position) => Models[position];

    public virtual void Reorder(List<int> reorderList)
    {
        var models = new List<T>(Models.Count);
        for (var i = 0; i < Models.Count; i++)
            models.Add(Models[reorderList[i]]);
        Models = models;
        NotifyReordered(reorderList);
    }

    /// <summary>Takes other models; what was there before is found again.</summary>
    public virtual void Reorder(List<T> newModels)
    {
        ListReorderHelper.CreateReorderList(Models, newModels, tmpReorderList);
        Models = [.. newModels];
        NotifyReordered(tmpReorderList);
    }

    public virtual void AddElement(int index, T model)
    {
        if (index < 0 || index > Count)
            throw new ArgumentException($"Index {index} is out of score", nameof(index));
        Sequence(Count);
        tmpReorderList.Insert(index, Count);
        Models.Insert(index, model);
        NotifyReordered(tmpReorderList);
    }

    public virtual void AddElement(T model) => AddElement(Count, model);

    /// <summary>Tells nobody.</summary>
    public virtual void AddElementWithoutReorder(T model) => Models.Add(model);

    public void RemoveElement(int index)
    {
        if (index < 0 || index >= Count)
            throw new ArgumentException($"Index {index} is out of score", nameof(index));
        Sequence(Count);
        tmpReorderList.RemoveAt(index);
        values?.Remove(index);
        var model = Models[index];
        Models.RemoveAt(index);
        OnModelRemove(model);
        NotifyReordered(tmpReorderList);
    }

    public int GetPositionForModel(T model) => Models.IndexOf(model);

    public int GetPositionForModel(Predicate<T> predicate) => Models.FindIndex(predicate);

    public UniformListAdapter<T> WithValueForEveryItem(string key, object? value)
    {
        (valuesForEveryItem ??= [])[key] = value;
        return this;
    }

    public void SetElementValue(int position, string key, object? value)
    {
        if (position >= Count)
            return;
        values ??= [];
        if (!values.TryGetValue(position, out var own))
            values.Add(position, own = []);
        own[key] = value;
    }

    public void RemoveElementValue(int position, string key)
    {
        if (position < Count && values is not null && values.TryGetValue(position, out var own))
            own.Remove(key);
    }

    protected virtual void OnModelRemove(T model) { }

    bool Own(int position, string key, out object? value)
    {
        value = null;
        return position < Count
            && values is not null
            && values.TryGetValue(position, out var own)
            && own.TryGetValue(key, out value);
    }

    void Sequence(int length)
    {
        tmpReorderList.Clear();
        for (var i = 0; i < length; i++)
            tmpReorderList.Add(i);
    }
}
