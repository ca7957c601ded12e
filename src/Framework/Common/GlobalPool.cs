using Tarnhook.Engine;

namespace Tarnhook.Framework.Common;

/// <summary>How the copies of one template are put away, and how long they are kept.</summary>
public sealed record PoolObjectTypeSettings(PushBehaviour PushBehaviour = PushBehaviour.Disable)
{
    public enum PoolElementLifeCyclePolicy
    {
        None = 0,

        /// <summary>Copies that nobody has used for a while go.</summary>
        TimeNotUsedPolicy = 1,
    }

    public enum DestroyPolicy
    {
        InstantDestroyPolicy = 0,

        /// <summary>Only those that nobody has used for a while.</summary>
        TimeDestroyPolicy = 1,
    }

    public PoolElementLifeCyclePolicy LifeCyclePolicy { get; init; }
    public float TimeToDestroyInPoolLifecycleTimePolicy { get; init; } = 10;

    /// <summary>Above this many copies, unused ones go; with 0 there is no most.</summary>
    public int MaxCount { get; init; } = 10;
    public DestroyPolicy DestroyPolicyForOverMaxCount { get; init; } = DestroyPolicy.TimeDestroyPolicy;
    public float TimeToDestroyInMaxPolicy { get; init; } = 15;
}

/// <summary>The pool that all windows share. It lives as long as the game root, and lets go of what is long unused.</summary>
public sealed class GlobalPool : Component, IMultiTypePool
{
    sealed record Entry(SingleTypePool Pool, PoolObjectTypeSettings Settings);

    static GlobalPool? instance;

    readonly Dictionary<ITemplate, Entry> pools = [];
    bool missingPoolItemsWarningEnabled = true;

    /// <summary>The one among the loaded scenes, or null.</summary>
    public static GlobalPool? Instance => instance.Live ?? (instance = SceneTree.Top.Below<GlobalPool>(inactive: true));

    public void SetWarningEnabled(IMultiTypePool.Warning warning, bool enabled) =>
        missingPoolItemsWarningEnabled =
            warning == IMultiTypePool.Warning.MissingPoolItemComponent
                ? enabled
                : throw new ArgumentOutOfRangeException(nameof(warning));

    public Node Pop(ITemplate template) => Pop(template, out _);

    public Node Pop(ITemplate template, out bool wasCreated) => PoolFor(template).Pop(out wasCreated);

    public void Alloc(ITemplate template, int count = 1)
    {
        var pool = PoolFor(template);
        if (pool.CurrentlyCreatedCount < count)
            pool.Alloc(count - pool.CurrentlyCreatedCount);
    }

    public void Push(Node instance)
    {
        if (instance.MadeBy is { } template && pools.TryGetValue(template, out var entry))
            entry.Pool.Push(instance);
        else if (missingPoolItemsWarningEnabled)
            EngineLog.Write(LogKind.Warning, $"[GlobalPool] {instance.Name} comes from no pool", instance);
    }

    public void TransferToPool(ITemplate template, Node instance) => PoolFor(template).TransferToPool(instance);

    public void CreatePoolFor(ITemplate template, PushBehaviour pushBehaviour) =>
        CreatePoolFor(template, new PoolObjectTypeSettings(pushBehaviour));

    /// <summary>Before the first use of a template; one that has its pool keeps it.</summary>
    public void CreatePoolFor(ITemplate template, PoolObjectTypeSettings settings) => PoolFor(template, settings);

    public void PushAll()
    {
        foreach (var entry in pools.Values)
            entry.Pool.PushAll();
    }

    protected override void EachStep()
    {
        foreach (var (pool, settings) in pools.Values)
        {
            if (settings.MaxCount > 0 && pool.CurrentlyCreatedCount - settings.MaxCount is > 0 and var over)
                pool.DestroyUnused(
                    over,
                    settings.DestroyPolicyForOverMaxCount == PoolObjectTypeSettings.DestroyPolicy.InstantDestroyPolicy
                        ? -1
                        : settings.TimeToDestroyInMaxPolicy
                );
            if (settings.LifeCyclePolicy == PoolObjectTypeSettings.PoolElementLifeCyclePolicy.TimeNotUsedPolicy)
                pool.DestroyUnused(int.MaxValue, settings.TimeToDestroyInPoolLifecycleTimePolicy);
        }
    }

    SingleTypePool PoolFor(ITemplate template, PoolObjectTypeSettings? settings = null)
    {
        if (!pools.TryGetValue(template, out var entry))
        {
            settings ??= new();
            pools.Add(template, entry = new(new(this, template, settings.PushBehaviour), settings));
        }
        return entry.Pool;
    }
}

/// <summary>Borrows copies from the shared pool for one owner, and gives them back when the owner goes.</summary>
public sealed class PoolProxy : Component, IMultiTypePool
{
    readonly List<Node> pooledObjects = [];
    bool reparentToOwnerOnPop = true;

    static GlobalPool Pool =>
        GlobalPool.Instance ?? throw new InvalidOperationException("No scene has a pool that windows could share.");

    /// <param name="reparentOnPop">What is borrowed is put below the owner.</param>
    public static PoolProxy CreatePoolProxy(INode owner, bool reparentOnPop = true) =>
        owner.Add(new PoolProxy { reparentToOwnerOnPop = reparentOnPop });

    public void SetWarningEnabled(IMultiTypePool.Warning warning, bool enabled) =>
        GlobalPool.Instance?.SetWarningEnabled(warning, enabled);

    public Node Pop(ITemplate template)
    {
        var element = Pop(template, out _);
        if (reparentToOwnerOnPop)
            element.SetParent(this);
        return element;
    }

    /// <summary>Leaves it to the caller where the copy is put.</summary>
    public Node Pop(ITemplate template, out bool wasCreated)
    {
        var element = Pool.Pop(template, out wasCreated);
        pooledObjects.Add(element);
        return element;
    }

    public void Alloc(ITemplate template, int count = 1) => Pool.Alloc(template, count);

    public void Push(Node instance)
    {
        pooledObjects.Remove(instance);
        GlobalPool.Instance?.Push(instance);
    }

    public void TransferToPool(ITemplate template, Node instance) =>
        GlobalPool.Instance?.TransferToPool(template, instance);

    public void CreatePoolFor(ITemplate template, PushBehaviour pushBehaviour) =>
        Pool.CreatePoolFor(template, pushBehaviour);

    public void PushAll()
    {
        foreach (var each in pooledObjects)
            GlobalPool.Instance?.Push(each);
        pooledObjects.Clear();
    }

    protected override void WhenDestroyed() => PushAll();
}
