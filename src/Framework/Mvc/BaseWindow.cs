using System.Numerics;
using Tarnhook.Engine;
using Tarnhook.Framework.Common;
using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Mvc;

/// <summary>The root of a screen or popup. Its state and the window manager decide its life.</summary>
public abstract class BaseWindow : Component, IWindow
{
    /// <summary>The window whose state was resumed last.</summary>
    public static IWindow? ActiveWindow { get; private set; }

    static float activeSince;

    public event Action? OnLoadComplete;

    public abstract string Name { get; }
    public virtual bool ShowFishery { get; set; }
    public virtual bool ShowVillage { get; set; }
    public bool IsDuringStateAnimation { get; set; }
    public bool IsForcedToBeOnTopDuringStateAnimation { get; set; }
    public virtual ToastMode ToastMode { get; set; }
    public virtual WindowSize WindowSize { get; set; }
    public virtual WindowLayer Layer { get; set; }
    public WindowLifetime Lifetime { get; set; }
    public WindowPreloadMode PreloadMode { get; set; }
    public bool ForceTransactionForLoading { get; set; }
    public IEventSink? EventSink { get; protected set; }
    public IControlAccess ControlAccess { get; private set; } = new BaseControlAccess();

    /// <summary>Its state has shown it; until then it covers nothing.</summary>
    public bool IsShown { get; private set; }
    public bool IsLoaded => IsWindowLoaded();
    public virtual bool IsVisible => ControlAccess.MainView is { IsVisible: true };
    public virtual float Depth => 0;

    public static void SetActiveWindow(IWindow? window) => (ActiveWindow, activeSince) = (window, Clock.Now);

    /// <summary>Since this moment another window has come on top, or is there again.</summary>
    public static bool HasChangedSince(float time) => !ActiveWindow.IsGone && activeSince >= time;

    public void Create() => OnCreated();

    public void Release()
    {
        IsShown = IsDuringStateAnimation = IsForcedToBeOnTopDuringStateAnimation = false;
        if (ReferenceEquals(ActiveWindow, this))
            ActiveWindow = null;
        OnRelease();
    }

    public Component GetInstance() => this;

    public Node GetGameObject() => Node;

    /// <summary>From now on the order of the windows decides whether it is seen.</summary>
    public void Show()
    {
        IsShown = true;
        Node.Active = true;
    }

    /// <summary>A window that goes slowly calls back when it is gone.</summary>
    public virtual void Close(Action<IWindow>? onClosed) => onClosed?.Invoke(this);

    public void SetupEventSink(IEventSink eventSink) => EventSink = eventSink;

    public virtual void SetupWindow(IPhrasel? phrasel, ILoader? loader)
    {
        ControlAccess.SetupPhrasel(phrasel);
        ControlAccess.SetupAssetLoader(loader);
    }

    /// <summary>While it is animated, a window that is hidden stays to be seen.</summary>
    public void SetVisible(bool visible)
    {
        if (IsShown && (visible || IsDuringStateAnimation) != Node.Active)
            Node.Active = visible;
    }

    public Task Load()
    {
        OnLoadComplete?.Invoke();
        return Task.CompletedTask;
    }

    public abstract IStateAnimation? GetAnimation(string animationName);

    public virtual void LockInput() { }

    public virtual void UnlockInput(bool onResume) { }

    public virtual void Resume() { }

    public virtual void SetLocalPosition(Vector3 position) => Node.Position = position;

    public virtual Vector3 GetLocalPosition() => Node.Position;

    public virtual void Revalidate() { }

    protected virtual bool IsWindowLoaded() => true;

    /// <summary>For a window that is ready only after a while.</summary>
    protected virtual void NotifyWindowLoaded() => OnLoadComplete?.Invoke();

    protected virtual void OnCreated() => ControlAccess = new BaseControlAccess();

    protected virtual void OnRelease() => OnLoadComplete = null;
}
