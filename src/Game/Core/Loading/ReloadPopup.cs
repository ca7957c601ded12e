using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Loading;

/// <summary>What takes another start, as keys, and what the log says of it.</summary>
/// <param name="Agreed">What counts from the next start on is noted only when the player wants that.</param>
public sealed record ReloadPopupModel(
    string TitleTranslationId,
    string MessageTranslationId,
    string LOGMessage,
    Action Agreed
) : IModel;

/// <summary>Something takes another start of the game: the player has that now, or all stays as it is.</summary>
public sealed class ReloadPopupWindowState
    : BaseWindowState<
        ReloadPopupWindowState,
        ReloadPopupController,
        ReloadPopupMainView,
        ReloadPopupModel,
        TarnhookContext
    >;

/// <inheritdoc cref="ReloadPopupWindowState"/>
public sealed class ReloadPopupController : BaseMainController<ReloadPopupMainView, ReloadPopupModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.OnReloadButtonClicked, Reload);
        Dispatcher.RegisterEvent(View.stayButton.OnClick, Context.GoBackToPreviousState);
        Dispatcher.RegisterEvent(View.closeButton.OnClick, Context.GoBackToPreviousState);
    }

    async Task Reload()
    {
        var (game, why) = (Context.Game, Model.LOGMessage);
        Model.Agreed();
        // Whatever is still on its way to the server would be lost with the connection.
        await game.ConnectionManager.Settle();
        game.Restart(why);
    }
}

/// <inheritdoc cref="ReloadPopupWindowState"/>
public sealed class ReloadPopupMainView : BaseMainView<ReloadPopupModel>
{
    public required TkButton closeButton;
    public required TkButton stayButton;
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
            var row = popup.ButtonRow(Bottom(92).Up(40));
            return new()
            {
                closeButton = popup.Close,
                titleText = popup.Title.Node.Add(new PhraselText()),
                messageText = popup.Phrase(Fill.Inset(70, 90, 70, 150), Skin.Text.Body.Sized(36)),
                stayButton = row.Button(Centre(340, 92), Skin.Blue, "reload.stay"),
                reloadButton = row.Button(Centre(340, 92), Skin.Green, "crash_popup_restart").AsMain(),
            };
        }
    )
    {
        Example = view => view.Setup(new("settings.language", "languageChangedMessage", "", () => { })),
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
