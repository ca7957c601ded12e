using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Common;

/// <summary>The tags of the nodes that the windows of each layer lie under.</summary>
public static class WindowLayerUtils
{
    public const string WINDOW_LAYER = "WindowLayer";
    public const string LOADING_LAYER = "LoadingLayer";
    public const string CRITICAL_LAYER = "CriticalLayer";
    public const string DEBUG_LAYER = "DebugLayer";
    public const string INFO_LAYER = "InfoLayer";
    public const string CRITICAL_OVERLAY_LAYER = "CriticalOverlayLayer";

    public static string? GetWindowLayerTag(WindowLayer windowLayer) =>
        windowLayer switch
        {
            WindowLayer.WINDOW or WindowLayer.WINDOW_POPUP => WINDOW_LAYER,
            WindowLayer.LOADING => LOADING_LAYER,
            WindowLayer.INFO => INFO_LAYER,
            WindowLayer.CRITICAL => CRITICAL_LAYER,
            WindowLayer.CRITICAL_OVERLAY => CRITICAL_OVERLAY_LAYER,
            WindowLayer.DEBUG => DEBUG_LAYER,
            _ => null,
        };
}
