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
public sealed class GenericWindowLoadingPopup : BaseMainView<GenericWindowLoadingPopupModel>, IWindowPoolPart
{
    public required Picture water;
    public required Sequence animationController;
    public float delay;
    bool isUsed;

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
            cover.Box(Fill, Colour.Hex("#479297"));
            var water = cover.Picture(Fill);
            (water.Mode, water.Keep) = (PictureMode.Cover, true);
            ThrobberCanvasView.Build(cover.Child(Centre(220, 220), "Float"), 220).Show();
            cover.Add(new CanvasGroup());
            return new() { water = water, animationController = cover.Sequence(Step.Fade(cover, 0, .3f)) };
        }
    )
    {
        Example = view =>
        {
            view.ReloadOnPop();
            view.Setup(new(0));
        },
    };

    public void ReloadOnPop()
    {
        isUsed = true;
        MainThread.Forget(ShowWater());
    }

    public void ReleaseOnPush()
    {
        isUsed = false;
        if (water.Art is { } art)
            AssetFiles.Release(art);
        water.Art = null;
    }

    async Task ShowWater()
    {
        var art = AssetFiles.Load<Art>("ui/underwater");
        await AssetFiles.PicturesReady();
        // It may have been put away by now, and even be used again.
        if (isUsed && water.Art is null)
            water.Art = art;
        else if (art is not null)
            AssetFiles.Release(art);
    }

    protected override void WhenFreed()
    {
        base.WhenFreed();
        ReleaseOnPush();
    }

    public Task Hide()
    {
        if (Model is { } model)
            delay = model.Delay;
        return HideLogicHelper.Hide(animationController, this, delay);
    }
}
