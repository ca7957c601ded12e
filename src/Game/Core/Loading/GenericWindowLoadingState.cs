using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Loading;

/// <summary>
/// Covers the screen while another window loads; its state asks for it in <c>OverrideLoadingState</c>:
/// <c>StateMachine.OverrideLoadingState&lt;GenericWindowLoadingState&gt;().Setup(new(0))</c>
/// </summary>
public sealed class GenericWindowLoadingState
    : BaseWindowState<
        GenericWindowLoadingState,
        GenericWindowLoadingPopupController,
        GenericWindowLoadingPopup,
        GenericWindowLoadingPopupModel,
        GenericWindowLoadingContext
    >,
        ILoadingWindowState
{
    /// <summary>The window is there: the cover leaves, and then it is gone.</summary>
    public void HideState() => MainThread.Forget(Hide());

    public override void OnNativeBackButtonClicked() { }

    async Task Hide()
    {
        await Controller.Hide();
        if (!IsDestroyed)
            ReleaseState();
    }
}

public sealed class GenericWindowLoadingContext : TarnhookContext;

/// <param name="Delay">Seconds before it begins to leave.</param>
public sealed record GenericWindowLoadingPopupModel(float Delay) : IModel;

/// <inheritdoc cref="GenericWindowLoadingState"/>
public sealed class GenericWindowLoadingPopupController
    : BaseController<GenericWindowLoadingPopup, GenericWindowLoadingPopupModel, GenericWindowLoadingContext>
{
    public Task Hide()
    {
        Sound.PlaySoundEffect(SoundName.GENERIC_WINDOW_LOADER_SHOW_WINDOW);
        return View.Hide();
    }
}

/// <inheritdoc cref="GenericWindowLoadingState"/>
public sealed class GenericWindowLoadingPopup : BaseMainView<GenericWindowLoadingPopupModel>
{
    public required Sequence animationController;
    public float delay;

    [Window(
        typeof(GenericWindowLoadingState),
        Layer = WindowLayer.LOADING,
        Lifetime = WindowLifetime.PRELOAD,
        PreloadMode = WindowPreloadMode.BACKGROUND
    )]
    public static readonly Template<GenericWindowLoadingPopup> Window = new(
        "core/window-loading",
        ui =>
        {
            var cover = ui.Child(Fill, "Cover");
            var water = cover.Picture(Fill, "ui/underwater");
            (water.Mode, water.Keep) = (PictureMode.Cover, true);
            ThrobberCanvasView.Build(cover.Child(Centre(220, 220), "Float"), 220).Show();
            cover.Add(new CanvasGroup());
            return new() { animationController = cover.Sequence(Step.Fade(cover, 0, .3f)) };
        }
    )
    {
        Example = view => view.Setup(new(0)),
    };

    public Task Hide()
    {
        if (Model is { } model)
            delay = model.Delay;
        return HideLogicHelper.Hide(animationController, this, delay);
    }
}
