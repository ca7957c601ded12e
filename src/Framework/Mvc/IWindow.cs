using System.Numerics;
using Tarnhook.Engine;
using Tarnhook.Framework.Common;
using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Mvc;

/// <summary>Can be shown and hidden.</summary>
public interface IVisible
{
    void SetVisible(bool visible);
    bool IsVisible { get; }
}

/// <summary>Is ready only after a while.</summary>
public interface ILoadable
{
    event Action? OnLoadComplete;
    Task Load();
    bool IsLoaded { get; }
}

/// <summary>What a window gives to everything on it.</summary>
public interface IControlAccess
{
    IView? MainView { get; }
    ILoader? AssetLoader { get; }
    IPhrasel? Phrasel { get; }
    IOverlay? Overlay { get; }
    void SetupView(IView? mainView);
    void SetupAssetLoader(ILoader? assetLoader);
    void SetupPhrasel(IPhrasel? phrasel);
    void SetupOverlay(IOverlay? overlay);
}

/// <summary>One screen or popup.</summary>
public interface IWindow : IVisible, ILoadable
{
    string Name { get; }

    /// <summary>The fishery goes on behind it.</summary>
    bool ShowFishery { get; }
    bool ShowVillage { get; }
    bool IsDuringStateAnimation { get; set; }
    bool IsForcedToBeOnTopDuringStateAnimation { get; set; }
    ToastMode ToastMode { get; }
    WindowSize WindowSize { get; }
    WindowLayer Layer { get; }
    WindowLifetime Lifetime { get; }
    WindowPreloadMode PreloadMode { get; }
    bool ForceTransactionForLoading { get; }
    IEventSink? EventSink { get; }
    IControlAccess ControlAccess { get; }
    void Create();
    void Release();
    Component GetInstance();
    Node GetGameObject();
    void Show();
    void Close(Action<IWindow>? onClosed);
    void SetupEventSink(IEventSink eventSink);
    void SetupWindow(IPhrasel? phrasel, ILoader? loader);
    IStateAnimation? GetAnimation(string animationName);

    /// <summary>Keeps the pointer out.</summary>
    void LockInput();
    void UnlockInput(bool onResume);
    void Resume();
    float Depth { get; }
    void SetLocalPosition(Vector3 position);
    Vector3 GetLocalPosition();
    void Revalidate();
}

/// <summary>A window drawn on a canvas of its own.</summary>
public interface ICanvasWindow : IWindow
{
    Canvas WindowCanvas { get; }
    void OnSortingOrderChanged();
}

/// <summary>Knows the canvas window that an element belongs to.</summary>
public interface ICanvasWindowSource
{
    ICanvasWindow? GetWindowCanvas();
}

/// <summary>Marks windows that are shown while something loads.</summary>
public interface ILoadingWindow;
