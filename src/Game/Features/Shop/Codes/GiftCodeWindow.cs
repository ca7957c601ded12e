using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Shop;

/// <param name="Code">With which the field begins.</param>
public sealed record GiftCodeModel(string? Code = null) : IModel;

/// <summary>The player types a code. The window stays until one is right, or he has had enough.</summary>
public sealed class GiftCodeWindowState
    : BaseWindowState<
        GiftCodeWindowState,
        GiftCodeMainController,
        GiftCodeWindowMainView,
        GiftCodeModel,
        TarnhookContext
    >;

/// <inheritdoc cref="GiftCodeWindowState"/>
public sealed class GiftCodeWindowMainView : TkMainView<GiftCodeModel>
{
    const int MostLetters = 40;

    public required TkButton confirmButton;
    public required TextField inputField;

    public OrderedDelegate ConfirmButtonClicked { get; } = new();

    [Window(typeof(GiftCodeWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<GiftCodeWindowMainView> Window = new(
        "shop/code",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(860, 470), "giftCode", thing: "gift");
            popup.Phrase(Top(80).Inset(60, 82, 60, 0), Skin.Text.Body, "giftCode.text");
            var typed = popup.Panel(Top(92).Inset(90, 186, 90, 0), Skin.Well).Child(Fill.Inset(30, 0, 30, 0), "Code");
            typed.Add(new HitBox());
            typed.Add(new Label { Style = Skin.Text.Value.Sized(46) });
            return new()
            {
                closeButton = popup.Close,
                inputField = typed.Add(new TextField { Kind = TypeKind.Code, Limit = MostLetters }),
                confirmButton = popup.FootButton(Skin.Blue, "giftCode.send").AsMain(),
            };
        }
    )
    {
        Open = Examples.Window<GiftCodeWindowState, GiftCodeModel>(_ => new()),
    };

    protected override void WhenCreated()
    {
        base.WhenCreated();
        inputField.Selected += () => inputField.Placeholder = "";
        inputField.Deselected += Invite;
        inputField.Submitted += _ => ConfirmButtonClicked.Invoke();
    }

    void Invite() => inputField.Placeholder = Phrasel.GetPhrasel("giftCode.here");

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(confirmButton.OnClick, ConfirmButtonClicked.Invoke);
    }

    protected override void OnModelChanged(GiftCodeModel? oldModel, GiftCodeModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        inputField.Text = newModel.Code ?? "";
        Invite();
    }
}

/// <inheritdoc cref="GiftCodeWindowState"/>
public sealed class GiftCodeMainController : BaseMainController<GiftCodeWindowMainView, GiftCodeModel, TarnhookContext>
{
    bool isLeaving;

    GiftCodeManager Codes => Context.Game.GiftCodeManager;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ConfirmButtonClicked, () => Codes.ClaimGiftCode(View.inputField.Text));
        Dispatcher.RegisterEvent(Codes.onRewardReceived, OnGiftCodeReceived);
        Dispatcher.RegisterEvent(
            Codes.giftCodeInvalid,
            _ => Context.Game.PopupsManager.OpenOkPopup("info", "wrong_pass")
        );
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        View.inputField.Select(all: true);
    }

    /// <summary>
    /// What has come is shown by itself on the main screen, and among other messages. A code may bring several things.
    /// </summary>
    void OnGiftCodeReceived(GiftCodeMessage _)
    {
        if (isLeaving)
            return;
        isLeaving = true;
        var game = Context.Game;
        var isFoundThere = game.GameStateMachine.PreviousState is MainScreenWindowState or CheckForMessagesState;
        Context.GoBackToPreviousState();
        if (!isFoundThere)
            game.MessagesManager.ShowMessagesOfTypes(AsynchronousMessageType.GIFT_CODE);
    }
}
