using Tarnhook.Engine;
using Tarnhook.Framework.Common;
using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Mvc;

/// <summary>The services of one window.</summary>
public sealed class BaseControlAccess : IControlAccess
{
    public IView? MainView { get; private set; }
    public ILoader? AssetLoader { get; private set; }
    public IPhrasel? Phrasel { get; private set; }
    public IOverlay? Overlay { get; set; }

    public void SetupView(IView? mainView) => MainView = mainView;

    public void SetupAssetLoader(ILoader? assetLoader) => AssetLoader = assetLoader;

    public void SetupPhrasel(IPhrasel? phrasel) => Phrasel = phrasel;

    public void SetupOverlay(IOverlay? overlay) => Overlay = overlay;
}

/// <summary>Finds the services that serve a place in the tree.</summary>
public static class ControlAccessHelper
{
    public static IControlAccess? GetControlAccess(INode of)
    {
        for (var node = of.Node.Parent; node is not null; node = node.Parent)
            if (node.Get<IView>() is { } view)
                return view.ControlAccess;
            else if (node.Get<BaseWindow>() is { } window)
                return window.ControlAccess;
        return null;
    }
}
