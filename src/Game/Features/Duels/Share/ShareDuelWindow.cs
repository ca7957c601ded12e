using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>Shows the clan how a duel has ended, with a word if one likes.</summary>
public sealed class ShareDuelState
    : BaseWindowState<ShareDuelState, ShareDuelController, ShareDuelWindow, DuelModel, DuelsContext>;

/// <inheritdoc cref="ShareDuelState"/>
public sealed class ShareDuelController : BaseMainController<ShareDuelWindow, DuelModel, DuelsContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.buttonShareWithClan.OnClick, Send);
    }

    /// <summary>What is refused can be written anew.</summary>
    async Task Send()
    {
        if (!LiveContent.Settings.ClansEnabled)
            return;
        var message = View.editBox.Text.Trim();
        if (!await Context.Game.CensorshipManager.Accept(message))
        {
            Context.Game.ToastManager.ShowTextToast("messageCensored");
            return;
        }
        await Context.Game.ClanManager.SendDuelResultToWallMessage(message);
        if (Status == Status.Destroyed)
            return;
        Context.Game.ToastManager.ShowTextToast("duel.shared");
        Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="ShareDuelState"/>
public sealed class ShareDuelWindow : TkMainView<DuelModel>
{
    public required ClanChatMsgShareDuelResult duelResult;
    public required TextField editBox;
    public required TkButton buttonShareWithClan;

    protected override void OnModelChanged(DuelModel? oldModel, DuelModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        duelResult.Setup(newModel);
        editBox.Text = "";
        editBox.Limit = LiveContent.ClanSettings.MaxChatMessageLength;
        editBox.Placeholder = Phrasel.GetPhrasel("duel.share.write");
    }

    [Window(typeof(ShareDuelState), Size = WindowSize.POPUP)]
    public static readonly Template<ShareDuelWindow> Window = new(
        "duels/share",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1120, 600), "duel.share", thing: "duel");
            var writing = popup.Panel(Bottom(84).Inset(50, 0, 50, 0).Up(150), Skin.Small);
            var typed = writing.Child(Fill.Inset(34, 0, 34, 0), "Line");
            typed.Add(new HitBox());
            typed.Add(new Label { Style = Skin.Text.Value.Sized(32).ToLeft });
            return new()
            {
                closeButton = popup.Close,
                duelResult = ClanChatMsgShareDuelResult.Build(popup, Top(230).Inset(50, 90, 50, 0)),
                editBox = typed.Add(new TextField()),
                buttonShareWithClan = popup.FootButton(Skin.Blue, "duel.share.send"),
            };
        }
    )
    {
        Open = Examples.Window<ShareDuelState, DuelModel>(DuelExamples.Result),
    };
}
