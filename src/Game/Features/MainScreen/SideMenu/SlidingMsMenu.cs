using System.Numerics;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>Whether the side menu is open.</summary>
public sealed class SlidingMsMenuModel : IModel
{
    public UpdatableModel<bool> IsVisible { get; } = new(false);
}

public sealed class SlidingMsMenuViewModel : UpdatableModel
{
    public Adapter? ButtonsAdapter { get; set; }
}

/// <summary>Slides in over the right side of the main screen. A press beside it sends it away.</summary>
public sealed class SlidingMsMenuView : BaseUpdatableView<SlidingMsMenuViewModel>
{
    const float Width = 500;

    public required ViewContainer buttonsContainer;
    public required TkButton closeButton;

    [States("on", "off")]
    public required TarnhookStateSwitch visibleStateSwitch;

    public OrderedDelegate CloseButtonClicked { get; } = new();

    public override void OnModelUpdated() => buttonsContainer.Setup(Model.ButtonsAdapter);

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(closeButton.OnClick, CloseButtonClicked.Invoke);
    }

    public static readonly Template<SlidingMsMenuView> Element = new(
        "main-screen/menu",
        ui =>
        {
            var beside = ui.Button(Fill, Skin.Shade with { A = .35f });
            beside.ClickSound = null;
            var panel = ui.Panel(Right(Width).Inset(0, 120, 0, 0), Skin.Panel).Node;
            var open = panel.AnchoredPosition;
            return new()
            {
                buttonsContainer = panel.List(Fill.Inset(16, 22, 16, 16), Flow.Down(14)),
                closeButton = beside,
                visibleStateSwitch = ui.Switch("on", "off")
                    .Show(beside, "on")
                    .Place(panel, open + new Vector2(Width + 40, 0), ("on", open))
                    .Blend(.22f, Curve.EaseOut),
            };
        }
    );
}

/// <inheritdoc cref="SlidingMsMenuView"/>
public sealed class SlidingMsMenuController
    : BaseViewModelController<SlidingMsMenuView, SlidingMsMenuModel, SlidingMsMenuViewModel, MainScreenContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.IsVisible, Show);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.CloseButtonClicked, () => Model.IsVisible.Value = false);
    }

    /// <summary>Another window has come over it.</summary>
    protected override void OnPauseState()
    {
        base.OnPauseState();
        Model.IsVisible.Value = false;
    }

    void Show(bool visible)
    {
        if (visible)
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
        View.visibleStateSwitch.ChangeState(TarnhookStateSwitch.Get(visible));
    }

    void Open(SlidingMenuButtonModel row)
    {
        Model.IsVisible.Value = false;
        row.Open(Context);
    }
}
