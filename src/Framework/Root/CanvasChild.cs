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
