using Tarnhook.Engine;

namespace Tarnhook.Framework.Common;

/// <summary>Copies of templates that are used again.</summary>
public interface IMultiTypePool
{
    public enum Warning
    {
        /// <summary>Something was given back that comes from no pool.</summary>
        MissingPoolItemComponent = 0,
    }

    void SetWarningEnabled(Warning warning, bool enabled);
    Node Pop(ITemplate template);

    /// <inheritdoc cref="ISingleTypePool.Pop(out bool)"/>
    Node Pop(ITemplate template, out bool wasCreated);

    /// <summary>Sees to it that so many copies are there.</summary>
    void Alloc(ITemplate template, int count = 1);
    void Push(Node instance);

    /// <summary>Takes in a copy that somebody else has made.</summary>
    void TransferToPool(ITemplate template, Node instance);

    /// <summary>For a template that is to be put away in another way than the pool's usual one.</summary>
    void CreatePoolFor(ITemplate template, PushBehaviour pushBehaviour);

    /// <summary>Takes back everything that is in use.</summary>
    void PushAll();
}

/// <summary>A pool of its owner's own.</summary>
public sealed class MultiTypePool(INode root, PushBehaviour pushBehaviour = PushBehaviour.Disable) : IMultiTypePool
{
    readonly Dictionary<ITemplate, SingleTypePool> pools = [];
    bool missingPoolItemsWarningEnabled = true;

    public void SetWarningEnabled(IMultiTypePool.Warning warning, bool enabled) =>
        missingPoolItemsWarningEnabled =
            warning == IMultiTypePool.Warning.MissingPoolItemComponent
                ? enabled
                : throw new ArgumentOutOfRangeException(nameof(warning));

    public Node Pop(ITemplate template) => Pop(template, out _);

    public Node Pop(ITemplate template, out bool wasCreated) => PoolFor(template, pushBehaviour).Pop(out wasCreated);

    public void Alloc(ITemplate template, int count = 1) => PoolFor(template, pushBehaviour).Alloc(count);

    public void Push(Node instance)
    {
        if (instance.MadeBy is { } template && pools.TryGetValue(template, out var pool))
            pool.Push(instance);
        else if (missingPoolItemsWarningEnabled)
            EngineLog.Write(LogKind.Warning, $"[MultiTypePool] {instance.Name} was not made by this pool", instance);
    }

    public void TransferToPool(ITemplate template, Node instance) =>
        PoolFor(template, pushBehaviour).TransferToPool(instance);

    public void CreatePoolFor(ITemplate template, PushBehaviour pushBehaviour) => PoolFor(template, pushBehaviour);

    public void PushAll()
    {
        foreach (var pool in pools.Values)
            pool.PushAll();
    }

    SingleTypePool PoolFor(ITemplate template, PushBehaviour behaviour)
    {
        if (!pools.TryGetValue(template, out var pool))
            pools.Add(template, pool = new(root, template, behaviour));
        return pool;
    }
}
