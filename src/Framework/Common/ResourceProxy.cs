using Tarnhook.Engine;
using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Common;

/// <summary>What becomes of a part that its proxy no longer needs.</summary>
public enum ProxyCreateMode
{
    /// <summary>It is destroyed.</summary>
    Instance = 0,

    /// <summary>It goes to the pool that all windows share, and comes from there.</summary>
    Pool = 1,
}

/// <summary>On the root of a part: told what its proxy does with it.</summary>
public interface IOnProxyStateChange
{
    void OnInstanceCreated(Node instance);
    void OnInstanceDestroyed(Node instance);
    void OnInstancePoolReleased(Node instance);
    void OnInstancePoolRequested(Node instance);
}

/// <summary>Stands where a costly part may be needed, and has the part made when somebody first asks for it.</summary>
public class ResourceProxy(ITemplate template) : Component
{
    const string logTag = "ProxyObjects";

    Node? dataObject;
    GlobalPool? from;

    /// <summary>What the part is made from.</summary>
    public ITemplate Template => template;

    public ProxyCreateMode CreateMode { get; set; } = ProxyCreateMode.Pool;

    /// <summary>Where the part is put; in the proxy's own place when there is none.</summary>
    public INode? CustomParent { get; set; }

    /// <summary>The part is there, and somebody has its view.</summary>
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

    /// <summary>The same, but the part is made in the next frame: for windows that fill many places.</summary>
    public async Task<T?> GetTargetProxyComponentAsync<T>()
        where T : class
    {
        if (dataObject.Live is null)
            await Frames.Next();
        return IsDestroyed ? throw new OperationCanceledException() : GetTargetProxyComponent<T>();
    }

    public Node GetTargetProxySceneObject() => dataObject.Live ?? CreateObject();

    /// <summary>The part, if it is there; it is not made for this question.</summary>
    public Node? GetTargetProxyNode() => dataObject.Live;

    /// <summary>The part is no longer needed. The next one who asks has it anew.</summary>
    public virtual void Release()
    {
        IsLoaded = false;
        var present = dataObject.Live;
        dataObject = null;
        if (present is null)
            return;
        if (from.Live is { } pool)
        {
            present.Get<IOnProxyStateChange>()?.OnInstancePoolReleased(present);
            pool.Push(present);
            return;
        }
        present.Get<IOnProxyStateChange>()?.OnInstanceDestroyed(present);
        present.Active = false;
        present.Destroy();
    }

    /// <summary>Sets the part up for its place, each time before it is first handed out.</summary>
    protected virtual void OnInit<T>(T component)
        where T : class { }

    protected override void WhenDestroyed() => Release();

    Node CreateObject()
    {
        IsLoaded = false;
        var parent = CustomParent ?? this;
        from = CreateMode == ProxyCreateMode.Pool ? GlobalPool.Instance : null;
        if (from is null)
        {
            dataObject = template.Make(parent).Node;
            dataObject.Get<IOnProxyStateChange>()?.OnInstanceCreated(dataObject);
            return dataObject;
        }
        dataObject = from.Pop(template);
        dataObject.Get<IOnProxyStateChange>()?.OnInstancePoolRequested(dataObject);
        dataObject.SetParent(parent);
        // Whoever had it before may have moved it.
        var drawn = template.Sample.Node;
        dataObject.Pivot = drawn.Pivot;
        dataObject.AnchorMin = drawn.AnchorMin;
        dataObject.AnchorMax = drawn.AnchorMax;
        dataObject.SizeDelta = drawn.SizeDelta;
        dataObject.AnchoredPosition = drawn.AnchoredPosition;
        dataObject.Scale = drawn.Scale;
        dataObject.Rotation = drawn.Rotation;
        return dataObject;
    }
}

/// <summary>Placeholders in layouts.</summary>
public static class ProxyBuilder
{
    public static ResourceProxy Proxy(this Node ui, At place, ITemplate template) =>
        ui.Child(place, template.Address).Add(new ResourceProxy(template));
}
