using System.Numerics;
using Tarnhook.Engine;
using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Lists;

/// <summary>Hears when a list shows something on it for a moment, only to know its size.</summary>
public interface IMeasuredElement
{
    void BeforeMeasure();
    void AfterMeasure();
}

/// <summary>The views of a list: made once, then used for one element after another.</summary>
public sealed class ViewContainerCache(INode parent) : ViewContainerItemsSource
{
    /// <summary>Views that show nothing now, by their template; the one that was let go last comes first.</summary>
    readonly Dictionary<ITemplate, Stack<Node>> free = [];
    readonly HashSet<Node> elementsFromPool = [];
    readonly Dictionary<Node, int> usedElementToPosition = [];
    readonly Dictionary<int, Vector2> cachedSizePerType = [];
    readonly Dictionary<int, Vector2> cachedSizePerPosition = [];
    readonly List<IViewContainerExtension> extensions = [];
    Adapter adapter = null!;

    /// <summary>Makes new views, if there is one.</summary>
    public Pool? Pool { get; set; }

    public int Count => adapter.Count;

    public void Setup(Adapter adapter) => this.adapter = adapter;

    public bool HasElementValue(int position, string key) => adapter.HasElementValue(position, key);

    public object? GetElementValue(int position, string key) => adapter.GetElementValue(position, key);

    /// <summary>A view for the position: active, and showing it.</summary>
    public Node Pop(int position, bool isOnlyMeasured = false)
    {
        var template = adapter.GetPrefabForType(adapter.GetType(position));
        Node? used = null;
        _ = free.TryGetValue(template, out var views) && views.TryPop(out used);
        var element = used ?? Make(template);
        if (isOnlyMeasured)
            element.Get<IMeasuredElement>()?.BeforeMeasure();
        used?.Active = true;
        Show(position, element);
        return element;
    }

    /// <summary>A view more that waits for its first element.</summary>
    public void Alloc(ITemplate template) => Push(Make(template));

    public void Push(Node element)
    {
        element.Active = false;
        Hide(element);
        if (Pool is { ContinuesPoolingEnabled: true } && elementsFromPool.Remove(element))
        {
            Pool.Push(element);
            return;
        }
        if (!free.TryGetValue(element.MadeBy!, out var views))
            free.Add(element.MadeBy!, views = new());
        views.Push(element);
    }

    /// <summary>The view has another position from now on, and shows what is there.</summary>
    public void Move(Node element, int position)
    {
        Hide(element);
        Show(position, element);
    }

    /// <summary>Views from the pool that show nothing now go back to it.</summary>
    public void GiveBack()
    {
        if (elementsFromPool.Count == 0)
            return;
        foreach (var views in free.Values)
        {
            var all = views.ToArray();
            views.Clear();
            for (var i = all.Length - 1; i >= 0; i--)
                if (elementsFromPool.Remove(all[i]))
                    Pool!.Push(all[i]);
                else
                    views.Push(all[i]);
        }
    }

    /// <summary>What has moved keeps its measured size.</summary>
    public void Reorder(List<int> reorderList)
    {
        var old = new Dictionary<int, Vector2>(cachedSizePerPosition);
        Clear();
        for (var i = 0; i < reorderList.Count; i++)
            if (old.TryGetValue(reorderList[i], out var size))
                cachedSizePerPosition.Add(i, size);
    }

    /// <summary>Sizes are asked for anew; views are kept.</summary>
    public void Clear()
    {
        cachedSizePerType.Clear();
        cachedSizePerPosition.Clear();
    }

    public Vector2 GetElementSize(int position)
    {
        switch (adapter.GetSizeCache(position))
        {
            case SizeCacheType.Never:
                return Measure(position);
            case SizeCacheType.PerItem:
                return Measured(cachedSizePerPosition, position, position);
            case SizeCacheType.PerType:
                return Measured(cachedSizePerType, adapter.GetType(position), position);
            case SizeCacheType.Custom:
                return adapter.GetCustomElementSize(position);
            case var other:
                throw new ArgumentOutOfRangeException(nameof(position), $"Wrong size cache: {other}");
        }
    }

    public void AddExtension(IViewContainerExtension extension)
    {
        extensions.Add(extension);
        foreach (var (element, position) in usedElementToPosition)
            extension.BeforeElementSetup(position, element);
        foreach (var (element, position) in usedElementToPosition)
            extension.OnElementEnabled(position, element);
    }

    public void RemoveExtension(IViewContainerExtension extension)
    {
        if (!extensions.Remove(extension))
            return;
        foreach (var (element, position) in usedElementToPosition)
            extension.BeforeElementRelease(position, element);
        foreach (var (element, position) in usedElementToPosition)
            extension.OnElementDisabled(position, element);
    }

    public void NotifyAdapterApplied(Adapter? adapter)
    {
        foreach (var extension in extensions)
            extension.OnAdapterApplied(adapter);
    }

    public void Update()
    {
        foreach (var extension in extensions)
            if (extension.SupportElementUpdate)
                foreach (var (element, position) in usedElementToPosition)
                    extension.OnElementUpdate(position, element);
    }

    Node Make(ITemplate template)
    {
        if (Pool?.Pop(template) is not { } element)
            return template.Make(parent).Node;
        elementsFromPool.Add(element);
        element.SetParent(parent);
        element.Active = true;
        return element;
    }

    void Show(int position, Node element)
    {
        foreach (var extension in extensions)
            extension.BeforeElementSetup(position, element);
        try
        {
            adapter.Setup(element, position);
        }
        catch (Exception e)
        {
            // The others are shown all the same.
            Faults.Report(e, adapter);
        }
        usedElementToPosition[element] = position;
        foreach (var extension in extensions)
            extension.OnElementEnabled(position, element);
    }

    void Hide(Node element)
    {
        if (!usedElementToPosition.Remove(element, out var position))
            return;
        foreach (var extension in extensions)
            extension.BeforeElementRelease(position, element);
        try
        {
            adapter.Release(element, position);
        }
        catch (Exception e)
        {
            Faults.Report(e, adapter);
        }
        foreach (var extension in extensions)
            extension.OnElementDisabled(position, element);
    }

    Vector2 Measured(Dictionary<int, Vector2> sizes, int key, int position)
    {
        if (!sizes.TryGetValue(key, out var size))
            sizes.Add(key, size = Measure(position));
        return size;
    }

    Vector2 Measure(int position)
    {
        var element = Pop(position, isOnlyMeasured: true);
        Layouts.Rebuild(element);
        var size = element.Size * new Vector2(element.Scale.X, element.Scale.Y);
        element.Get<IMeasuredElement>()?.AfterMeasure();
        Push(element);
        return size;
    }
}
