namespace Tarnhook.Engine;

/// <summary>How an event is handed to a component with one of the pointer interfaces.</summary>
static class PointerHandlers
{
    /// <summary>The nearest node, this one or above it, with a running component that takes the event.</summary>
    public static Node? Find<T>(Node? from)
    {
        for (var node = from; node is not null; node = node.Parent)
            foreach (var c in node.Components)
                if (c is T && c.Enabled)
                    return node;
        return null;
    }

    /// <summary>Tells all that want to hear of it before the node does.</summary>
    /// <returns>True when one of them has asked for an end.</returns>
    public static bool Capture(Node? node, PointerEvent e, Func<IPointerCapture, PointerEvent, bool> tell)
    {
        if (node is not { IsDestroyed: false })
            return false;
        if (Capture(node.Parent, e, tell))
            return true;
        var isEnough = false;
        var takers = Scratch<Component>.Rent();
        foreach (var c in node.Components)
            if (c is IPointerCapture)
                takers.Add(c);
        foreach (var c in takers)
            try
            {
                if (isEnough = c.Enabled && tell((IPointerCapture)c, e))
                    break;
            }
            catch (Exception failure)
            {
                EngineLog.Exception(failure, c);
            }
        Scratch<Component>.Return(takers);
        return isEnough;
    }

    /// <summary>Tells all components of a node that take the event. False when there is none.</summary>
    public static bool Tell<T>(Node? node, PointerEvent e)
    {
        if (node is not { IsDestroyed: false })
            return false;
        // What they do may change the components of the node.
        var takers = Scratch<Component>.Rent();
        foreach (var c in node.Components)
            if (c is T && c.Enabled)
                takers.Add(c);
        foreach (var c in takers)
        {
            try
            {
                if (c.Enabled)
                    Call<T>.Now!((T)(object)c, e);
            }
            catch (Exception failure)
            {
                EngineLog.Exception(failure, c);
            }
        }
        bool any = takers.Count > 0;
        Scratch<Component>.Return(takers);
        return any;
    }

    static PointerHandlers()
    {
        Call<IPointerDown>.Now = static (t, e) => t.PointerDown(e);
        Call<IPointerUp>.Now = static (t, e) => t.PointerUp(e);
        Call<IPointerEnter>.Now = static (t, e) => t.PointerEnter(e);
        Call<IPointerExit>.Now = static (t, e) => t.PointerExit(e);
        Call<IPointerClick>.Now = static (t, e) => t.PointerClick(e);
        Call<IScroll>.Now = static (t, e) => t.Scroll(e);
        Call<IDragPossible>.Now = static (t, e) => t.DragPossible(e);
        Call<IDragBegin>.Now = static (t, e) => t.DragBegin(e);
        Call<IDrag>.Now = static (t, e) => t.Drag(e);
        Call<IDragEnd>.Now = static (t, e) => t.DragEnd(e);
        Call<ISubmit>.Now = static (t, e) => t.Submit(e);
    }

    static class Call<T>
    {
        public static Action<T, PointerEvent>? Now;
    }
}
