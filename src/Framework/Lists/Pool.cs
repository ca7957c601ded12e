using Tarnhook.Engine;
using Tarnhook.Framework.Common;

namespace Tarnhook.Framework.Lists;

/// <summary>Where a list may take its views from, so that several lists share them.</summary>
public abstract class Pool
{
    /// <summary>The list gives back each view as soon as it shows nothing; else when it shows another adapter.</summary>
    public virtual bool ContinuesPoolingEnabled => false;

    /// <summary>Null when the list is to make the view itself.</summary>
    public abstract Node? Pop(ITemplate template);
    public abstract void Push(Node element);
}

/// <summary>Views from a pool that is there already, such as the one that all windows share.</summary>
public sealed class SimplePool(IMultiTypePool pool, bool continuesPoolingEnabled = false) : Pool
{
    public override bool ContinuesPoolingEnabled => continuesPoolingEnabled;

    public override Node Pop(ITemplate template) => pool.Pop(template);

    public override void Push(Node element) => pool.Push(element);
}
