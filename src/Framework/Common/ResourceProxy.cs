using Tarnhook.Engine;
using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Common;

/// <summary>What becomes of a part that its proxy no longer needs.</summary>
public enum ProxyCreateMode
{
    /// <summary>It is destroyed.</summary>
    Instance = 0,

    /// <summary>It is put away, and shown again when somebody asks.</summary>
    Pool = 1,
}

/// <summary>Stands where a costly part may be needed, and makes the part when somebody first asks for it.</summary>
public class ResourceProxy(ITemplate template) : Component
{
    const string logTag = "ProxyObjects";

    Node? instance;

    public ProxyCreateMode CreateMode { get; set; } = ProxyCreateMode.Pool;

    /// <summary>Where the part is put; in the proxy's own place when there is none.</summary>
    public INode? CustomParent { get; set; }

    public bool IsLoaded { get; private set; }

    /// <summary>The part's view, or what else of this type is on its root.</summary>
    public T? GetTargetProxyComponent<T>()
        where T : class
    {
        var node = GetTargetProxySceneObject();
        if (node.Get<T>() is not { } component)
        {
            Log.Error($"[BaseProxy]: {template.Address} at {Node.Name} is no {typeof(T).Name}", logTag);
            return null;
        }
        if (!IsLoaded)
        {
            IsLoaded = true;
            OnInit(component);
        }
        return component;
    }

    public Node GetTargetProxySceneObject()
    {
        if (instance.Live is { } present)
        {
            if (!present.Active)
            {
                present.Active = true;
                present.Get<IReleaseOrGetFromGlobalPool>()?.OnGetFromPool();
            }
            return present;
        }
        IsLoaded = false;
        return instance = template.Make(CustomParent ?? this).Node;
    }

    /// <summary>The part is no longer needed. The next one who asks has it anew.</summary>
    public virtual void Release()
    {
        IsLoaded = false;
        if (instance.Live is not { Active: true } present)
            return;
        if (CreateMode == ProxyCreateMode.Instance)
        {
            present.Active = false;
            present.Destroy();
            instance = null;
            return;
        }
        present.Get<IReleaseOrGetFromGlobalPool>()?.OnReleaseMeAndChildrenToPool();
        present.Active = false;
    }

    /// <summary>Sets the part up for its place, each time before it is first handed out.</summary>
    protected virtual void OnInit<T>(T component)
        where T : class { }
}

/// <summary>Placeholders in layouts.</summary>
public static class ProxyBuilder
{
    public static ResourceProxy Proxy(this Node ui, At place, ITemplate template) =>
        ui.Child(place, template.Address).Add(new ResourceProxy(template));
}
