using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Common;

/// <summary>What a pool does to a copy that it takes back.</summary>
public enum PushBehaviour
{
    SetActive = 0,

    /// <summary>It stays active, far away from everything.</summary>
    MoveToLimbo = 1,
    Disable = 2,
}

/// <summary>Told when its node leaves a pool or comes back to it.</summary>
public interface IReleaseOrGetFromGlobalPool
{
    void OnReleaseMeAndChildrenToPool();
    void OnGetFromPool();
}

/// <summary>Copies of templates that are used again.</summary>
public interface IMultiTypePool
{
    Node Pop(ITemplate template);
    Node Pop(ITemplate template, out bool wasCreated);
    void Alloc(ITemplate template, int count = 1);
    void Push(Node instance);
    void CreatePoolFor(ITemplate template, PushBehaviour pushBehaviour);

    /// <summary>Takes back everything that is in use.</summary>
    void PushAll();
}

/// <inheritdoc/>
public sealed class MultiTypePool(INode root, PushBehaviour pushBehaviour = PushBehaviour.Disable) : IMultiTypePool
{
    sealed class OneType(PushBehaviour pushBehaviour)
    {
        public PushBehaviour PushBehaviour => pushBehaviour;
        public readonly Stack<Node> Free = new();
        public readonly List<Node> Used = [];
        int forgetAt = 64;

        /// <summary>Copies that went with their window are forgotten before they pile up.</summary>
        public void Use(Node instance)
        {
            Used.Add(instance);
            if (Used.Count < forgetAt)
                return;
            Used.RemoveAll(static n => n.IsDestroyed);
            forgetAt = Math.Max(64, 2 * Used.Count);
        }
    }

    static readonly Vector3 limbo = new(-30000, 0, 0);

    readonly Dictionary<ITemplate, OneType> pools = [];

    public Node Pop(ITemplate template) => Pop(template, out _);

    public Node Pop(ITemplate template, out bool wasCreated)
    {
        var pool = PoolFor(template, pushBehaviour);
        Node? instance = null;
        // Copies that were destroyed with a window are forgotten.
        while (instance.Live is null && pool.Free.TryPop(out instance)) { }
        wasCreated = instance.Live is null;
        var element = instance.Live ?? template.Make(root).Node;
        element.Active = true;
        pool.Use(element);
        element.Get<IReleaseOrGetFromGlobalPool>()?.OnGetFromPool();
        return element;
    }

    public void Alloc(ITemplate template, int count = 1)
    {
        for (var i = 0; i < count; i++)
        {
            var instance = template.Make(null).Node;
            PoolFor(template, pushBehaviour).Used.Add(instance);
            Push(instance);
        }
    }

    public void Push(Node instance)
    {
        if (instance.IsDestroyed || root.Node.IsDestroyed)
            return;
        if (instance.MadeBy is not { } template || !pools.TryGetValue(template, out var pool))
        {
            EngineLog.Write(LogKind.Warning, $"[MultiTypePool] {instance.Name} was not made by this pool", instance);
            return;
        }
        // Whoever gives it back twice has given it back.
        if (!pool.Used.Remove(instance))
            return;
        instance.Get<IReleaseOrGetFromGlobalPool>()?.OnReleaseMeAndChildrenToPool();
        if (pool.PushBehaviour != PushBehaviour.MoveToLimbo)
            instance.Active = false;
        instance.SetParent(root);
        if (pool.PushBehaviour == PushBehaviour.MoveToLimbo)
            instance.WorldPosition = limbo;
        pool.Free.Push(instance);
    }

    public void CreatePoolFor(ITemplate template, PushBehaviour pushBehaviour) => PoolFor(template, pushBehaviour);

    public void PushAll()
    {
        foreach (var pool in pools.Values)
            while (pool.Used.Count > 0)
            {
                var last = pool.Used[^1];
                Push(last);
                pool.Used.Remove(last);
            }
    }

    OneType PoolFor(ITemplate template, PushBehaviour behaviour)
    {
        if (!pools.TryGetValue(template, out var pool))
            pools.Add(template, pool = new(behaviour));
        return pool;
    }
}
