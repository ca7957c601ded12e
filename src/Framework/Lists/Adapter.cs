using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>For how long the size of a list's element is known.</summary>
public enum SizeCacheType
{
    /// <summary>Measured whenever it is asked for.</summary>
    Never = 0,

    /// <summary>Measured once for each place.</summary>
    PerItem = 1,

    /// <summary>All elements of a type have one size.</summary>
    PerType = 2,

    /// <summary>The adapter knows it.</summary>
    Custom = 3,
}

/// <summary>Shows a model.</summary>
public interface ISetupable<T>
{
    void Setup(T model);
}

/// <summary>What a list shows: how many elements, made of which template, filled with what.</summary>
public interface Adapter
{
    /// <summary>The elements have changed, as the reorder list says.</summary>
    event Action<List<int>>? reordered;
    int Count { get; }

    /// <summary>Elements of one type can take each other's views.</summary>
    int GetType(int position);
    ITemplate GetPrefabForType(int type);
    void Setup(Node element, int position);
    void Release(Node element, int position);
    SizeCacheType GetSizeCache(int position);
    Vector2 GetCustomElementSize(int position);
    float GetElementScale(int position);

    /// <summary>The place within the adapter that supplies the element.</summary>
    int GetLocalPosition(int position);
    bool HasElementValue(int position, string key);
    object? GetElementValue(int position, string key);

    /// <summary>What the element shows; null for titles, lines and the like.</summary>
    object? GetModel(int position) => null;

    /// <summary>Another adapter has used the view since this one has released it.</summary>
    void Forget(Node element);
}

/// <summary>An adapter whose elements can change their order.</summary>
public interface ReorderableAdapter
{
    void Reorder(List<int> reorderList);
}

/// <summary>An adapter that takes more elements.</summary>
public interface ExpandableAdapter<T>
{
    void AddElement(int index, T model);
    void AddElement(T model);
}

/// <summary>An adapter that gives up elements.</summary>
public interface ShrinkableAdapter
{
    void RemoveElement(int index);
}

/// <summary>The usual answers of an adapter.</summary>
public abstract class BaseAdapter : Adapter
{
    public event Action<List<int>>? reordered;

    public abstract int Count { get; }
    public abstract ITemplate GetPrefabForType(int type);

    public virtual int GetType(int position) => 0;

    public virtual void Setup(Node element, int position) { }

    public virtual void Release(Node element, int position) { }

    public virtual SizeCacheType GetSizeCache(int position) => SizeCacheType.PerType;

    public virtual Vector2 GetCustomElementSize(int position) => default;

    public virtual float GetElementScale(int position) => 1;

    public virtual int GetLocalPosition(int position) => position;

    public virtual bool HasElementValue(int position, string key) => false;

    public virtual object? GetElementValue(int position, string key) => null;

    public virtual object? GetModel(int position) => null;

    public virtual void Forget(Node element) { }

    protected void NotifyReordered(List<int> reorderList) => reordered?.Invoke(reorderList);
}

/// <summary>Looks for elements by the values they carry.</summary>
public static class AdapterHelper
{
    /// <summary>The place of the element that carries the key as the number-th, from 0; or -1.</summary>
    public static int GetPositionWithItemValue(Adapter adapter, string key, int number)
    {
        for (var i = 0; i < adapter.Count; i++)
            if (adapter.HasElementValue(i, key) && number-- == 0)
                return i;
        return -1;
    }
}
