using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Loading;

/// <summary>Why the game has to start again, as keys, and what the log says of it.</summary>
public sealed record ReloadPopupModel(string TitleTranslationId, string MessageTranslationId, string LOGMessage)
    : IModel;

/// <summary>The game starts again, and the player presses the button for it.</summary>
public sealed class ReloadPopupWindowState
    : BaseWindowState<
        ReloadPopupWindowState,
        ReloadPopupController,
        ReloadPopupMainView,
        ReloadPopupModel,
        TarnhookContext
    >
{
    protected override bool CloseOnNativeBackButtonClicked => false;
}

/// <inheritdoc cref="ReloadPopupWindowState"/>
public sealed class ReloadPopupController : BaseMainController<ReloadPopupMainView, ReloadPopupModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.OnReloadButtonClicked, () => Context.Game.Restart(Model.LOGMessage));
    }
}

/// <inheritdoc cref="ReloadPopupWindowState"/>
public sealed class ReloadPopupMainView : BaseMainView<ReloadPopupModel>
{
    public required TkButton reloadButton;
    public required PhraselText titleText;
    public required PhraselText messageText;

    public OrderedDelegate OnReloadButtonClicked { get; } = new();

    [Window(typeof(ReloadPopupWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<ReloadPopupMainView> Window = new(
        "core/reload",
        ui =>
        {
            var popup = ui.QuestionWindow(Centre(860, 400));
            popup.Close.Node.Active = false;
            return new()
            {
                titleText = popup.Title.Node.Add(new PhraselText()),
                messageText = popup.Phrase(Fill.Inset(70, 90, 70, 150), Skin.Text.Body.Sized(36)),
                reloadButton = popup.FootButton(Skin.Blue, "crash_popup_restart").AsMain(),
            };
        }
    )
    {
        Example = view => view.Setup(new("languageChanged", "languageChangedMessage", "")),
    };

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(reloadButton.OnClick, OnReloadButtonClicked.Invoke);
    }

    protected override void OnModelChanged(ReloadPopupModel? oldModel, ReloadPopupModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        titleText.TranslationId = newModel.TitleTranslationId;
        messageText.TranslationId = newModel.MessageTranslationId;
    }
}
