using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Root;

/// <summary>Lifts a part of a window above its neighbours: its own canvas follows the order of the window.</summary>
public class CanvasChild : Component
{
    CanvasWindow? window;
    Canvas? canvas;
    bool overrideSortingOrder;
    int localSortingOrder;

    /// <summary>So far above the window, which has room for 99.</summary>
    public int LocalSortingOrder
    {
        get => localSortingOrder;
        init => localSortingOrder = value;
    }

    public int TargetSortingOrder => (window.Live?.WindowCanvas.Order ?? 0) + localSortingOrder;

    public bool OverrideSortingOrder
    {
        get => overrideSortingOrder;
        set
        {
            overrideSortingOrder = value;
            CopyValues();
        }
    }

    /// <summary>It ends where the list ends that it stands in.</summary>
    public bool Maskable
    {
        get;
        set
        {
            field = value;
            CopyValues();
        }
    }

    public void SetSortingOrder(int order)
    {
        localSortingOrder = order;
        CopyValues();
    }

    protected override void WhenEnabled()
    {
        window = this.Above<ICanvasWindowSource>()?.GetWindowCanvas() as CanvasWindow;
        if (window is null)
            EngineLog.Write(LogKind.Error, "CanvasChild: WindowCanvas is null", this);
        else
            window.RegisterSortingOrderChanged(CopyValues);
        CopyValues();
    }

    protected override void WhenDisabled()
    {
        window.Live?.UnregisterSortingOrderChanged(CopyValues);
        window = null;
        if (canvas.Live is { } own)
            own.Own = false;
    }

    void CopyValues()
    {
        if (!this.Running || window.Live is not { } above)
            return;
        if (canvas.Live is null)
            canvas = this.Get<Canvas>() ?? Node.Add(new Canvas());
        canvas!.SortingLayer = above.WindowCanvas.SortingLayer;
        canvas.Order = TargetSortingOrder;
        canvas.Own = overrideSortingOrder;
        canvas.Clipped = Maskable;
    }
}

/// <summary>For parts that stand outside of the window that they belong to.</summary>
public sealed class CanvasWindowManualSource(ICanvasWindow? window = null) : Component, ICanvasWindowSource
{
    public ICanvasWindow? GetWindowCanvas() => window ?? Node.Parent?.Above<ICanvasWindowSource>()?.GetWindowCanvas();
}

/// <summary>Says what clips a part that does not stand below it, such as one that a window holds above a list.</summary>
public interface IRectMaskSource
{
    ClipArea? GetRectMask();
}

/// <inheritdoc cref="IRectMaskSource"/>
public sealed class CanvasRectMaskManualSource(ClipArea? rectMask = null) : Component, IRectMaskSource
{
    public ClipArea? GetRectMask() => rectMask.Live ?? Node.Parent?.Above<ClipArea>();

    /// <summary>Whether all of a part can be seen through it; its very edge counts.</summary>
    public bool IsRectTransformWithInMask(INode part)
    {
        if (GetRectMask() is not { } mask)
            return true;
        var (box, window) = (part.Node.RectIn(mask), mask.Node.Rect);
        return box.X >= window.X && box.Y >= window.Y && box.XMax <= window.XMax && box.YMax <= window.YMax;
    }
}
