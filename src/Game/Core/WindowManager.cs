using Tarnhook.Ui.Shared;

namespace Tarnhook;

/// <summary>The game's windows.</summary>
public partial class WindowManager : BaseWindowManger<Game>
{
    IWindow? lastTopWindow;

    /// <summary>The windows that are made ahead of their first use are there; who comes late hears it at once.</summary>
    public readonly OrderedDelegate PreloadCompleted = new OrderedDelegate().WithMode(OrderedDelegateMode.SavedState);

    public readonly OrderedDelegate<IWindow?> TopWindowChanged = new();

    public ICanvasControl Canvas => CanvasControl;

    public override void OnCreated()
    {
        StatesContainer = GameWindows.States;
        CanvasControl = Tarnhook.Framework.Root.CanvasControl.Make(Game);
        CanvasWindow.OverlaySource = static window => Tooltips.Overlay.Make(window);
    }

    public override void OnGameStarted()
    {
        base.OnGameStarted();
        foreach (var entry in StatesContainer.GetPreloadEntries())
            Preload(entry);
        PreloadCompleted.Add(Game.CompleteGamePreload);
        // Every manager is started before the first one hears of this.
        MainThread.Post(PreloadCompleted.Invoke);
    }

    protected override void SortWindows(WindowLayer layer)
    {
        base.SortWindows(layer);
        if (layer != WindowLayer.WINDOW || ReferenceEquals(TopWindow, lastTopWindow))
            return;
        lastTopWindow = TopWindow;
        TopWindowChanged.Invoke(TopWindow);
    }
}
