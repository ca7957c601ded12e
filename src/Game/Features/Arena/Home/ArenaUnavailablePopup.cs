using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Arena;

/// <summary>The arena is over, or closed to the player: it leads back to the main screen, from wherever he stands.</summary>
public sealed class ArenaUnavailablePopupState
    : BaseWindowState<
        ArenaUnavailablePopupState,
        ArenaUnavailablePopupController,
        ArenaUnavailablePopupView,
        ArenaModel,
        ArenaContext
    >,
        IPopup
{
    public override void OnNativeBackButtonClicked() => Context.BackToMainScreen();
}

/// <inheritdoc cref="ArenaUnavailablePopupState"/>
public sealed class ArenaUnavailablePopupController
    : BaseController<ArenaUnavailablePopupView, ArenaModel, ArenaContext>
{
    const string ARENA_TIMEOUT = "arena_timeout_popup_desc",
        ARENA_ARBITER_DOWN = "arena_arbiter_popup_desc";

    protected override void OnViewLoaded()
    {
        base.OnViewLoaded();
        // It may refresh itself while this is read.
        View.description.Setup(Model.Status == ArenaStatus.Finished ? ARENA_TIMEOUT : ARENA_ARBITER_DOWN);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.okButton.OnClick, Context.BackToMainScreen);
    }
}

/// <inheritdoc cref="ArenaUnavailablePopupState"/>
public sealed class ArenaUnavailablePopupView : BaseMainView<ArenaModel>
{
    public required TkButton okButton;
    public required PhraselText description;

    [Window(typeof(ArenaUnavailablePopupState), Size = WindowSize.POPUP)]
    public static readonly Template<ArenaUnavailablePopupView> Window = new(
        "arena/closed",
        ui =>
        {
            var popup = ui.QuestionWindow(Centre(860, 460), "arena.closed");
            popup.Close.Node.Active = false;
            var ok = popup.FootButton(Skin.Blue, "ok");
            ok.AsMain();
            return new()
            {
                okButton = ok,
                description = popup.Phrase(Fill.Inset(60, 90, 60, 160), Skin.Text.Body.Sized(36)),
            };
        }
    )
    {
        Example = view => view.description.Setup("arena_timeout_popup_desc"),
    };
}
