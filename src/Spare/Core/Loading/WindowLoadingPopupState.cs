using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Loading;

/// <summary>
/// Lies over a window while the next one loads, and leaves that in sight; for what takes a moment only:
/// <c>StateMachine.OverrideLoadingState&lt;WindowLoadingPopupState&gt;()</c>
/// </summary>
public sealed class WindowLoadingPopupState
    : BaseWindowState<
        WindowLoadingPopupState,
        WindowLoadingPopupController,
        WindowLoadingPopupView,
        WindowLoadingPopupModel,
        TarnhookContext
    >,
        ILoadingWindowState
{
    public void HideState()
    {
        if (!IsDestroyed)
            ReleaseState();
    }

    public override void OnNativeBackButtonClicked() { }
}

public sealed record WindowLoadingPopupModel : IModel;

/// <inheritdoc cref="WindowLoadingPopupState"/>
public sealed class WindowLoadingPopupController
    : BaseMainController<WindowLoadingPopupView, WindowLoadingPopupModel, TarnhookContext>;

/// <inheritdoc cref="WindowLoadingPopupState"/>
public sealed class WindowLoadingPopupView : BaseMainView<WindowLoadingPopupModel>
{
    [Window(typeof(WindowLoadingPopupState), Layer = WindowLayer.LOADING, Size = WindowSize.POPUP)]
    public static readonly Template<WindowLoadingPopupView> Window = new(
        "core/window-loading-popup",
        ui =>
        {
            ui.Place(Fill);
            ui.Box(Fill, Skin.Shade);
            ThrobberCanvasView.Build(ui.Child(Centre(200, 200), "Float"), 200).Show();
            return new();
        }
    )
    {
        Example = view => view.Setup(new()),
    };
}
