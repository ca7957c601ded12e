namespace Tarnhook.Framework.Common;

/// <summary>What a pool gives is as good as new.</summary>
public interface IPoolable
{
    void Reset();
}

public interface IObjectPool<T>
{
    int CountInactive { get; }
    T Get();
    PooledObject<T> Get(out T element);
    void Release(T element);
    void Clear();
}

/// <summary>Goes back at the end of a using block.</summary>
public readonly struct PooledObject<T>(T toReturn, IObjectPool<T> pool) : IDisposable
{
    public void Dispose() => pool.Release(toReturn);
}

/// <summary>Plain objects that are used again; for parts of windows there is <see cref="GlobalPool"/>.</summary>
public sealed class ObjectPool<T> : IObjectPool<T>, IDisposable
{
    readonly Stack<T> stack;
    readonly Func<T> createFunc;
    readonly Action<T>? actionOnGet;
    readonly Action<T>? actionOnRelease;
    readonly Action<T>? actionOnDestroy;
    readonly bool collectionCheck;
    readonly int maxSize;

    /// <param name="actionOnDestroy">For what is released beyond the most that the pool keeps.</param>
    public ObjectPool(
        Func<T> createFunc,
        Action<T>? actionOnGet = null,
        Action<T>? actionOnRelease = null,
        Action<T>? actionOnDestroy = null,
        bool collectionCheck = true,
        int defaultCapacity = 10,
        int maxSize = 10000
    )
    {
        ArgumentNullException.ThrowIfNull(createFunc);
        if (maxSize <= 0)
            throw new ArgumentException("Max Size must be greater than 0", nameof(maxSize));
        stack = new(defaultCapacity);
        (this.createFunc, this.actionOnGet, this.actionOnRelease) = (createFunc, actionOnGet, actionOnRelease);
        (this.actionOnDestroy, this.collectionCheck, this.maxSize) = (actionOnDestroy, collectionCheck, maxSize);
    }

    public int CountAll { get; private set; }
    public int CountInactive => stack.Count;
    public int CountActive => CountAll - CountInactive;

    public T Get()
    {
        if (!stack.TryPop(out var element))
        {
            element = createFunc();
            CountAll++;
        }
        actionOnGet?.Invoke(element);
        return element;
    }

    public PooledObject<T> Get(out T element) => new(element = Get(), this);

    public void Release(T element)
    {
        if (element is null)
            throw new ArgumentNullException(nameof(element), "object cannot be null.");
        if (collectionCheck && stack.Contains(element))
            throw new InvalidOperationException(
                "Trying to release an object that has already been released to the pool."
            );
        (element as IPoolable)?.Reset();
        actionOnRelease?.Invoke(element);
        if (CountInactive < maxSize)
            stack.Push(element);
        else
            actionOnDestroy?.Invoke(element);
    }

    public void Clear()
    {
        if (actionOnDestroy is not null)
            foreach (var element in stack)
                actionOnDestroy(element);
        stack.Clear();
        CountAll = 0;
    }

    public void Dispose() => Clear();

    /// <summary>Makes a list of borrowed objects as long as it is to be.</summary>
    public void AdjustList(List<T> list, int newSize)
    {
        while (list.Count < newSize)
            list.Add(Get());
        while (list.Count > newSize)
        {
            Release(list[^1]);
            list.RemoveAt(list.Count - 1);
        }
    }
}

/// <summary>A pool for each type, which all share.</summary>
public static class Pools
{
    const int Most = 100;

    public static T Obtain<T>()
        where T : new() => Of<T>.Pool.Get();

    public static void Free<T>(T item)
        where T : new() => Of<T>.Pool.Release(item);

    static class Of<T>
        where T : new()
    {
        public static readonly ObjectPool<T> Pool = new(static () => new(), maxSize: Most);
    }
}
