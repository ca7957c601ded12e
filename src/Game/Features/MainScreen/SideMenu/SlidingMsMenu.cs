using System.Numerics;
using Tarnhook.Features.Village;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>Whether the side menu is open.</summary>
public sealed class SlidingMsMenuModel : IModel
{
    public UpdatableModel<bool> IsVisible { get; } = new(false);

    /// <summary>It gives the input free at once, for the window that opens next.</summary>
    public bool NextHideIsInstant { get; set; }
}

public sealed class SlidingMsMenuViewModel : UpdatableModel
{
    public Adapter? ButtonsAdapter { get; set; }
}

/// <summary>Slides in over the right side of the main screen. Until it has arrived, or gone, nothing can be pressed.</summary>
public sealed class SlidingMsMenuView : BaseUpdatableView<SlidingMsMenuViewModel>
{
    const float Width = 500;
    const float Head = 112;
    const float Row = 98;
    const float Foot = 18;

    /// <summary>As high as its rows.</summary>
    public required Node Panel { get; init; }
    public required ViewContainer buttonsContainer;
    public required TkButton closeButton;

    /// <summary>At the foot.</summary>
    public required VillageMsElementView villageElement;

    [States("on", "off")]
    public required TarnhookStateSwitch visibleStateSwitch;

    public OrderedDelegate CloseButtonClicked { get; } = new();

    public override void OnModelUpdated()
    {
        buttonsContainer.Setup(Model.ButtonsAdapter);
        Fit();
    }

    void Fit()
    {
        villageElement.Node.SetSize(VillageMsElementView.Width, villageElement.Height);
        Panel.SetSize(Width, Head + Row * (Model?.ButtonsAdapter?.Count ?? 0) + villageElement.Height + Foot);
    }

    public void Show()
    {
        ControlAccess?.Overlay?.ShowBlocker(IOverlay.OverlayDisplayType.InputBlocker);
        visibleStateSwitch.ChangeState(TarnhookStateSwitch.On);
    }

    public void Hide(bool instant)
    {
        if (instant)
            ControlAccess?.Overlay?.HideCurrentBlocker(false);
        else
            ControlAccess?.Overlay?.ShowBlocker(IOverlay.OverlayDisplayType.InputBlocker);
        visibleStateSwitch.ChangeState(TarnhookStateSwitch.Off);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(closeButton.OnClick, CloseButtonClicked.Invoke);
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        visibleStateSwitch.ChangeStateImmediately(TarnhookStateSwitch.Off);
        visibleStateSwitch.OnFinished += () => ControlAccess?.Overlay?.HideCurrentBlocker(false);
    }

    protected override void WhenDisabled()
    {
        base.WhenDisabled();
        visibleStateSwitch.ChangeStateImmediately(TarnhookStateSwitch.Off);
    }

    public static readonly Template<SlidingMsMenuView> Element = new(
        "main-screen/menu",
        ui =>
        {
            var panel = ui.Panel(Spot(1, 1, Width, Head).Inset(0, 24, 0, 0).Turn(.5f, 1), Skin.Panel).Node;
            var open = panel.AnchoredPosition;
            return new()
            {
                Panel = panel,
                closeButton = panel.RoundButton(Spot(1, 1, 76, 76).Inset(0, 16, 30, 0), "close"),
                buttonsContainer = panel.List(Fill.Inset(24, Head, 24, Foot), Flow.Down(14)),
                villageElement = panel.Put(
                    VillageMsElementView.Element,
                    Spot(.5f, 0, VillageMsElementView.Width, 0).Turn(.5f, 0).Up(Foot)
                ),
                visibleStateSwitch = ui.Switch("on", "off")
                    .Place(panel, open + new Vector2(Width + 40, 0), ("on", open))
                    .Blend(.22f, Curve.EaseOut),
            };
        }
    )
    {
        Example = view =>
        {
            view.Setup(
                new()
                {
                    ButtonsAdapter = new TkUniformListAdapter<SlidingMenuButtonModel>(
                        SlidingMenuBaseButton.Row,
                        [
                            new(SlidingMenuButtonType.Settings, "settings.title", "settings", _ => { }),
                            new(SlidingMenuButtonType.Collections, "starmeter_tab", "star", _ => { })
                            {
                                NotificationsAmount = new SimpleAmountNotification(3),
                            },
                        ]
                    ),
                }
            );
            // It is hidden when it is made.
            MainThread.Post(() => view.visibleStateSwitch.ChangeStateImmediately(TarnhookStateSwitch.On));
        },
    };
}

/// <inheritdoc cref="SlidingMsMenuView"/>
public sealed class SlidingMsMenuController
    : BaseViewModelController<SlidingMsMenuView, SlidingMsMenuModel, SlidingMsMenuViewModel, MainScreenContext>
{
    readonly VillageMsElementController villageElementController = new();
    bool isVisible;

    MainScreenLocalBlocker? Blocker => Context.MainView?.LocalBlocker;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.IsVisible, OnIsVisibleChanged);
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(villageElementController, View.villageElement, Model);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.CloseButtonClicked, Close);
        if (Blocker is { } blocker)
            Dispatcher.RegisterEvent(blocker.OnBlockerClicked, Close);
        Dispatcher.RegisterEvent(Context.Game.MainScreenWindowManager.MenuChanged, Fill);
    }

    /// <summary>Another window has come over it.</summary>
    protected override void OnPauseState()
    {
        base.OnPauseState();
        CloseAtOnce();
    }

    void Close() => Model.IsVisible.Value = false;

    void CloseAtOnce()
    {
        Model.NextHideIsInstant = isVisible;
        Close();
    }

    void OnIsVisibleChanged(bool visible)
    {
        if (visible == isVisible)
            return;
        isVisible = visible;
        if (visible)
        {
            Fill();
            View.Show();
            Blocker?.Block();
            return;
        }
        View.Hide(Model.NextHideIsInstant);
        villageElementController.HideShownElements();
        Blocker?.Unblock();
        Model.NextHideIsInstant = false;
    }

    void Fill()
    {
        ViewModel.ButtonsAdapter = new TkUniformListAdapter<SlidingMenuButtonModel>(
            SlidingMenuBaseButton.Row,
            Context.Game.MainScreenWindowManager.MenuRows
        ).WithAction(
            row => ((SlidingMenuBaseButton)row).ButtonClicked.Add(Open),
            row => ((SlidingMenuBaseButton)row).ButtonClicked.Remove(Open)
        );
        ViewModel.NotifyChanged();
    }

    void Open(SlidingMenuButtonModel row)
    {
        CloseAtOnce();
        row.Open(Context);
    }
}
