using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;

namespace Tarnhook;

/// <summary>The game's windows.</summary>
public partial class WindowManager : BaseWindowManger<Game>
{
    const float Rest = 1;

    readonly Queue<WindowLoadEntry> awaited = [];
    readonly Queue<WindowLoadEntry> inBackground = [];
    readonly Dictionary<WindowLayer, string> reported = [];
    IWindow? lastTopWindow;
    bool isFisheryShown = true;
    bool isAirHeard = true;
    bool makesAhead;

    /// <summary>The windows that are made ahead of their first use are there; who comes late hears it at once.</summary>
    public readonly OrderedDelegate PreloadCompleted = new OrderedDelegate().WithMode(OrderedDelegateMode.SavedState);

    public readonly OrderedDelegate<IWindow?> TopWindowChanged = new();

    public ICanvasControl Canvas => CanvasControl;

    public override void OnCreated()
    {
        StatesContainer = GameWindows.States;
        CanvasControl = Tarnhook.Framework.Root.CanvasControl.Make(Game);
        CanvasWindow.OverlaySource = static window => Tooltips.Overlay.Make(window);
        ListBuilder.MoreSource = static list => MoreBelow.Watch(list);
    }

    public override void OnGameStarted()
    {
        base.OnGameStarted();
        makesAhead = PerformanceControlManager.UseBackgroundPreloadingForInitWindows;
        foreach (var entry in StatesContainer.GetPreloadEntries())
            if (entry.CanBeLoadedInBackgroundDuringGameInit)
                inBackground.Enqueue(entry);
            else if (makesAhead && !PerformanceControlManager.AwaitPreloadingIsSyncForInitWindows)
                awaited.Enqueue(entry);
            else
                Preload(entry);
        PreloadCompleted.Add(Game.CompleteGamePreload);
        // Every manager is started before the first one hears of this.
        if (awaited.Count == 0)
            MainThread.Post(PreloadCompleted.Invoke);
    }

    /// <summary>None of those that are made while the game starts is seen first.</summary>
    public override async Task WaitForPreloadCompletion()
    {
        while (makesAhead && inBackground.Count > 0 && !IsReleased)
            await Frames.Next();
    }

    /// <summary>The main screen comes: when it has, there is time for windows that are needed next.</summary>
    public async Task PreloadRest()
    {
        await Frames.Seconds(Rest, real: true);
        makesAhead = true;
    }

    public override void LateUpdateManager()
    {
        base.LateUpdateManager();
        if (awaited.TryDequeue(out var first))
        {
            Preload(first);
            if (awaited.Count == 0)
                PreloadCompleted.Invoke();
        }
        else if (makesAhead && inBackground.TryDequeue(out var next))
            Preload(next);
    }

    protected override void Arrange()
    {
        base.Arrange();
        var (isSeen, isOutside) = WhatIsSeen();
        if (isSeen != isFisheryShown)
            Game.FisheryManager.SetFisheryVisible(isFisheryShown = isSeen);
        if (isOutside != isAirHeard)
            Sound.AmbientVolumeChange(
                (isAirHeard = isOutside) ? AmbientVolumeOption.FisheryView : AmbientVolumeOption.Menu
            );
    }

    /// <summary>
    /// The water, and the water or the village. The uppermost full screen decides, except while windows move before it.
    /// </summary>
    (bool Fishery, bool Any) WhatIsSeen()
    {
        IWindow? cover = null;
        var allShowIt = true;
        foreach (var window in WindowListPerLayer[WindowLayer.WINDOW])
        {
            if (window is ILoadingWindow or BaseWindow { IsShown: false })
                continue;
            if (window.WindowSize == WindowSize.FULLSCREEN)
                cover = window;
            allShowIt &= window.ShowFishery || window.IsDuringStateAnimation;
        }
        var isSeen = allShowIt || cover is null or { ShowFishery: true };
        return (isSeen, isSeen || cover is { ShowVillage: true });
    }

    protected override void SortWindows(WindowLayer layer)
    {
        base.SortWindows(layer);
        Report(layer);
        if (layer != WindowLayer.WINDOW || ReferenceEquals(TopWindow, lastTopWindow))
            return;
        lastTopWindow = TopWindow;
        // After a lost monster a popup alone is the whole screen.
        var isPopup =
            TopWindow is { WindowSize: WindowSize.POPUP } || TopWindow?.GetGameObject().Below<PopupPanel>() is not null;
        Swell.Begin(behind: isPopup);
        TopWindowChanged.Invoke(TopWindow);
    }

    /// <summary>Which windows players see, each time that another one is on top.</summary>
    void Report(WindowLayer layer)
    {
        if (layer == WindowLayer.DEBUG || WindowListPerLayer[layer].LastOrDefault() is not { } top)
            return;
        // By what it shows, as many are called "window".
        var name = top.ControlAccess?.MainView?.GetType().Name ?? top.Name;
        if (reported.GetValueOrDefault(layer) == name)
            return;
        reported[layer] = name;
        Analytics.Reporting.LogEvent("window_open", new Analytics.Reporting.Parameter("name", name));
    }
}
