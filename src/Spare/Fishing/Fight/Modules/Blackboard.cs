using System.Numerics;

namespace Tarnhook.Fishing.Fight;

/// <summary>Values of one type, whatever that is.</summary>
public interface IContainer
{
    bool Contains(string key);
    void Remove(string key);
    void Clear();
}

/// <inheritdoc/>
public sealed class Container<T> : IContainer
{
    readonly Dictionary<string, T> values = [];

    public bool Contains(string key) => values.ContainsKey(key);

    public void Remove(string key) => values.Remove(key);

    public void Clear() => values.Clear();

    public bool TryGet(string key, out T value) => values.TryGetValue(key, out value!);

    public void Set(string key, T value) => values[key] = value;
}

/// <summary>What the pieces of a fight leave for each other: texts, numbers, flags, places and lists of numbers.</summary>
public sealed class Blackboard
{
    readonly Dictionary<Type, IContainer> containers = new()
    {
        [typeof(string)] = new Container<string>(),
        [typeof(float)] = new Container<float>(),
        [typeof(bool)] = new Container<bool>(),
        [typeof(Vector3)] = new Container<Vector3>(),
        [typeof(Vector2)] = new Container<Vector2>(),
        [typeof(List<float>)] = new Container<List<float>>(),
    };

    /// <summary>One key may hold a value of each type.</summary>
    /// <exception cref="KeyNotFoundException">No value of this type can be left here.</exception>
    public void Set<T>(string key, T value) => ContainerOf<T>().Set(key, value);

    /// <inheritdoc cref="Set"/>
    public bool TryGet<T>(string key, out T value) => ContainerOf<T>().TryGet(key, out value);

    public bool Contains(string key) => containers.Values.Any(container => container.Contains(key));

    public void Remove(string key)
    {
        foreach (var container in containers.Values)
            container.Remove(key);
    }

    public void Clear()
    {
        foreach (var container in containers.Values)
            container.Clear();
    }

    Container<T> ContainerOf<T>() => (Container<T>)containers[typeof(T)];
}
