using Tarnhook.Engine;
using Tarnhook.Framework.Common;
using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Mvc;

/// <summary>A window on a canvas of its own: its overlay keeps the pointer out while it is paused.</summary>
/// <remarks>
/// While it comes it is closed as well, by a shield of its own: a second press on the button that has opened it would hit
/// what just appears there.
/// </remarks>
public class CanvasWindow : BaseWindow, ICanvasWindow, ICanvasWindowSource
{
    /// <summary>The last place that a window has.</summary>
    const int AboveAll = 99;

    Canvas? windowCanvas;
    IStateAnimation? showAnimation;
    IStateAnimation? hideAnimation;
    Node? blocker;
    Node? shield;

    public event Action? OnSortingOrderChangedEvent;

    /// <summary>Makes the overlay of a window whose tree has none; the game sets it.</summary>
    public static Func<CanvasWindow, IOverlay?>? OverlaySource { get; set; }

    /// <summary>Takes away every block when the window is resumed, whoever has set it.</summary>
    public bool ForceScreenBlockerUnlockOnResume { get; set; }
    public AwaitableAnimation? showAnimationPlayer;
    public AwaitableAnimation? hideAnimationPlayer;

    public override string Name => Node.Name;
    public override bool IsVisible => Node.Active;

    /// <summary>No press reaches it yet.</summary>
    public bool IsComing => shield.Live is { Active: true };

    public Canvas WindowCanvas =>
        windowCanvas.Live ?? (windowCanvas = this.Get<Canvas>() ?? Node.Add(new Canvas { Own = true }));

    public static CanvasWindow? GetActiveCanvasWindow() => ActiveWindow as CanvasWindow;

    public static IOverlay? GetActiveOverlay() => GetActiveCanvasWindow()?.ControlAccess.Overlay;

    public static IEventSink? GetActiveEventSink() => GetActiveCanvasWindow()?.EventSink;

    public static IControlAccess? GetActiveControlAccess() => GetActiveCanvasWindow()?.ControlAccess;

    public CanvasWindow() => WindowSize = WindowSize.FULLSCREEN;

    public override void SetupWindow(IPhrasel? phrasel, ILoader? loader)
    {
        base.SetupWindow(phrasel, loader);
        ControlAccess.MainView?.InitView(ControlAccess);
        ControlAccess.Overlay?.SetWindowOwner(this);
    }

    /// <summary>Only "show" and "hide".</summary>
    public override IStateAnimation? GetAnimation(string animationName) =>
        animationName switch
        {
            DefaultAnimationNames.ShowAnimation => showAnimation ??= new AsyncActionAnimation(
                animationName,
                WindowOrder.MeOnTop,
                AnimationOrder.Concurrent,
                ShowAsync
            ),
            DefaultAnimationNames.HideAnimation => hideAnimation ??= new AsyncActionAnimation(
                animationName,
                WindowOrder.MeOnTop,
                AnimationOrder.Concurrent,
                HideAsync
            ),
            _ => null,
        };

    public override void LockInput()
    {
        if (ControlAccess.Overlay is { } overlay)
            overlay.ShowBlocker(IOverlay.OverlayDisplayType.InputBlocker);
        else
            Blocker.Active = true;
    }

    public override void UnlockInput(bool onResume)
    {
        if (ControlAccess.Overlay is { } overlay)
        {
            overlay.HideCurrentBlocker(true);
            overlay.HideDynamicBlocker(true);
            if (onResume && ForceScreenBlockerUnlockOnResume)
                overlay.ForceHideBlocker(IOverlay.OverlayDisplayType.InputBlocker);
        }
        else
            Blocker.Active = false;
    }

    public ICanvasWindow GetWindowCanvas() => this;

    public void RegisterSortingOrderChanged(Action action) => OnSortingOrderChangedEvent += action;

    public void UnregisterSortingOrderChanged(Action action) => OnSortingOrderChangedEvent -= action;

    public void OnSortingOrderChanged() => OnSortingOrderChangedEvent?.Invoke();

    protected override void OnCreated()
    {
        base.OnCreated();
        if (this.Get<IView>() is { } view)
            ControlAccess.SetupView(view);
        else
            EngineLog.Write(LogKind.Error, $"Window {Node.Name} has no view", this);
        ControlAccess.SetupOverlay(this.Below<IOverlay>(inactive: true) ?? OverlaySource?.Invoke(this));
        showAnimationPlayer ??= Node.Get<ShowAnimation>();
        hideAnimationPlayer ??= Node.Get<HideAnimation>();
    }

    Node Blocker
    {
        get
        {
            if (blocker.Live is null)
            {
                blocker = Node.Child("Input blocker");
                blocker.Add(new HitBox());
            }
            else
                blocker!.SiblingIndex = int.MaxValue;
            return blocker!;
        }
    }

    Node Shield
    {
        get
        {
            if (shield.Live is { } old)
                return old;
            shield = Node.Child("Shield");
            shield.Add(new Canvas());
            shield.Add(new CanvasChild { LocalSortingOrder = AboveAll, OverrideSortingOrder = true });
            shield.Add(new HitBox());
            return shield;
        }
    }

    // The change of windows goes on at once. The end takes away nothing but the shield: another window may lie over this
    // one by then, or the player is to watch something in it.
    async Task ShowAsync(bool instant, Action? onFinish)
    {
        onFinish?.Invoke();
        if (showAnimationPlayer.Live is not { } player)
            return;
        Shield.Active = true;
        try
        {
            await player.RunAsync();
        }
        finally
        {
            shield.Live?.Active = false;
        }
    }

    async Task HideAsync(bool instant, Action? onFinish)
    {
        // A second press on its way out would close the window below as well.
        LockInput();
        try
        {
            if (hideAnimationPlayer.Live is { } player)
                await player.RunAsync();
        }
        finally
        {
            onFinish?.Invoke();
        }
    }
}
