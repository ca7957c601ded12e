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

/// <summary>Told when its node leaves a pool or comes back to it. Only the root of a copy is asked.</summary>
public interface IReleaseOrGetFromGlobalPool
{
    void OnReleaseMeAndChildrenToPool();
    void OnGetFromPool();
}

/// <summary>Copies of one template that are used again.</summary>
public interface ISingleTypePool
{
    Node Pop();

    /// <param name="wasCreated">It has not been used before, and may need its first set-up.</param>
    Node Pop(out bool wasCreated);

    /// <summary>Sees to it that so many copies are there for their next use.</summary>
    void Alloc(int count);

    /// <summary>Takes a copy back. What is not in use from this pool is left alone.</summary>
    void Push(Node instance);

    /// <summary>Takes in a copy that somebody else has made.</summary>
    void TransferToPool(Node instance);

    /// <summary>Takes back everything that is in use.</summary>
    void PushAll();
}

/// <inheritdoc/>
/// <param name="root">Holds the copies that nobody uses.</param>
public sealed class SingleTypePool(INode root, ITemplate template, PushBehaviour pushBehaviour) : ISingleTypePool
{
    static readonly Vector3 limbo = new(-30000, 0, 0);

    /// <summary>The one that came back last is used first.</summary>
    readonly List<(Node Node, float Since)> free = [];
    readonly HashSet<Node> used = [];
    readonly HashSet<Node> adopted = [];
    int createdCount;
    int forgetAt = 64;

    /// <summary>All copies, in use or not.</summary>
    public int CurrentlyCreatedCount
    {
        get
        {
            Forget();
            return free.Count + used.Count;
        }
    }

    public Node Pop() => Pop(out _);

    public Node Pop(out bool wasCreated)
    {
        Node? found = null;
        // Copies that were destroyed with the place they lay in are forgotten.
        while (found.Live is null && free.Count > 0)
        {
            found = free[^1].Node;
            free.RemoveAt(free.Count - 1);
        }
        wasCreated = found.Live is null || adopted.Remove(found!);
        var element = found.Live ?? Create();
        if (used.Count >= forgetAt)
            Forget();
        used.Add(element);
        element.Active = true;
        element.Get<IReleaseOrGetFromGlobalPool>()?.OnGetFromPool();
        return element;
    }

    public void Alloc(int count)
    {
        while (free.Count < count)
        {
            var element = Create();
            used.Add(element);
            Push(element);
        }
    }

    public void Push(Node instance)
    {
        // Whoever gives it back twice has given it back.
        if (instance.IsDestroyed || root.Node.IsDestroyed || !used.Remove(instance))
            return;
        instance.Get<IReleaseOrGetFromGlobalPool>()?.OnReleaseMeAndChildrenToPool();
        if (pushBehaviour != PushBehaviour.MoveToLimbo)
            instance.Active = false;
        instance.SetParent(root);
        if (pushBehaviour == PushBehaviour.MoveToLimbo)
            instance.WorldPosition = limbo;
        free.Add((instance, Clock.Now));
    }

    public void TransferToPool(Node instance)
    {
        used.Add(instance);
        adopted.Add(instance);
        Push(instance);
    }

    public void PushAll()
    {
        foreach (var each in used.ToArray())
            Push(each);
        Forget();
    }

    /// <summary>Destroys copies that nobody has used for longer than this, the longest unused first.</summary>
    public void DestroyUnused(int most, float seconds)
    {
        var gone = 0;
        while (gone < most && gone < free.Count && Clock.Now - free[gone].Since > seconds)
            free[gone++].Node.Destroy();
        free.RemoveRange(0, gone);
    }

    Node Create()
    {
        var element = template.Make(root).Node;
        element.Name += "-pool" + createdCount++;
        return element;
    }

    void Forget()
    {
        used.RemoveWhere(static n => n.IsDestroyed);
        adopted.RemoveWhere(static n => n.IsDestroyed);
        forgetAt = Math.Max(64, 2 * used.Count);
    }
}
