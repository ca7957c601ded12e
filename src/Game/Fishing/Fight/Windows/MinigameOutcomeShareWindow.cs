using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fight;

/// <param name="Screenshot">Goes with the window.</param>
public sealed record MinigameOutcomeShareModel(Art Screenshot) : IModel;

/// <summary>A picture of a catch, to be shown to others.</summary>
public sealed class MinigameOutcomeShareState
    : BaseWindowState<
        MinigameOutcomeShareState,
        MinigameOutcomeShareController,
        MinigameOutcomeShareWindow,
        MinigameOutcomeShareModel,
        FightContext
    >,
        IPopup
{
    protected override void OnStopState()
    {
        base.OnStopState();
        StateModel.Screenshot.Dispose();
    }
}

/// <inheritdoc cref="MinigameOutcomeShareState"/>
public sealed class MinigameOutcomeShareController
    : BaseMainController<MinigameOutcomeShareWindow, MinigameOutcomeShareModel, FightContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.share, Share);
        Dispatcher.RegisterEvent(View.save, Save);
    }

    void Share() =>
        Context.Game.ToastManager.ShowTextToast(
            Context.Game.NativeShareManager.Share(Model.Screenshot) ? "fight.share.copied" : "fight.share.failed"
        );

    void Save() =>
        Context.Game.ToastManager.ShowTextToast(
            Context.Game.NativeShareManager.Save(Model.Screenshot) is null ? "fight.share.failed" : "fight.share.saved"
        );
}

/// <inheritdoc cref="MinigameOutcomeShareState"/>
public sealed class MinigameOutcomeShareWindow : TkMainView<MinigameOutcomeShareModel>
{
    public required Picture screenshotPreview;
    public required TkButton shareButton;
    public required TkButton saveButton;

    public OrderedDelegate share { get; } = new();
    public OrderedDelegate save { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(shareButton.OnClick, share.Invoke);
        Listen(saveButton.OnClick, save.Invoke);
    }

    /// <summary>As a print that is laid on the table.</summary>
    protected override void OnModelChanged(MinigameOutcomeShareModel? oldModel, MinigameOutcomeShareModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        screenshotPreview.Art = newModel.Screenshot;
        var print = screenshotPreview.Node.Parent!;
        Sequence.Run(
            print,
            Step.Scale(print, 1.25f, 0),
            Step.Turn(print, new(0, 0, 7), 0),
            Step.Scale(print, 1, .3f, Curve.OutBack),
            Step.Join(Step.Turn(print, new(0, 0, -1.5f), .3f, Curve.OutBack))
        );
    }

    [Window(typeof(MinigameOutcomeShareState), Size = WindowSize.POPUP)]
    public static readonly Template<MinigameOutcomeShareWindow> Window = new(
        "fight/share",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1180, 860), "fight.share");
            var print = popup.Panel(
                Top(594).Wide(1024).Up(-84),
                Skin.Tile with
                {
                    Top = Colour.White,
                    Bottom = Skin.Cream,
                    Radius = 8,
                }
            );
            var picture = print.Picture(Fill.Inset(18, 18, 18, 18));
            picture.Mode = PictureMode.Cover;
            return new()
            {
                closeButton = popup.Close,
                screenshotPreview = picture,
                shareButton = popup.Button(Spot(.5f, 0, 400, 92).Along(-220).Up(44), Skin.Blue, "fight.share.copy"),
                saveButton = popup.Button(Spot(.5f, 0, 400, 92).Along(220).Up(44), Skin.Green, "fight.share.save"),
            };
        }
    )
    {
        Open = Examples.In(game =>
            game.ScreenshotManager.Take(picture =>
                game.GameStateMachine.ChangeState<MinigameOutcomeShareState, MinigameOutcomeShareModel>(new(picture))
            )
        ),
    };
}
