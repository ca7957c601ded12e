using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Features.Clans;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Tutorials;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Support;

/// <summary>The talk with the keeper of the harbour, who stands beside it. Below it the player writes.</summary>
public sealed class InboxChatView : BaseUpdatableView<LiveChatModel>
{
    const int LongestMessage = 400;

    public required ViewContainer messagesContainer;
    public required Label ruler;
    public required TextField inputField;
    public required TkButton sendButton;
    public required TkButton mailButton;
    public required TkButton acceptButton;
    public required TkButton detailsButton;
    public required TkButton externalLinkButton;

    [States("on", "off")]
    public required TarnhookStateSwitch policyStateSwitch;

    [States("on", "off")]
    public required TarnhookStateSwitch externalLinkStateSwitch;

    public OrderedDelegate<string> Submitted { get; } = new();

    public static readonly Template<InboxChatView> Page = new(
        "support/chat",
        ui =>
        {
            ui.Place(Centre(1848, 836));
            var keeper = ui.Picture(Spot(1, 0, 620, 590).Inset(0, 0, -60, -34), "ui/captain");
            (keeper.Mode, keeper.CatchesPointer) = (PictureMode.Contain, false);
            keeper.Node.Scale = new(-1, 1, 1);
            keeper.LooksAhead();

            var sheet = ui.Panel(Fill.Inset(0, 0, 620, 0), Skin.Sheet);
            var list = sheet.Chat(Fill.Inset(16, 12, 16, 122), Flow.Down(10, new(0, 8, 0, 8)));
            var ruler = sheet.Text(Top(30), ChatMessageView.Style);
            ruler.Node.Active = false;

            var write = sheet.Child(Bottom(110), "Write");
            var typed = write
                .Panel(Bottom(76).Inset(24, 0, 216, 0).Up(20), ClanWallPanel.Line)
                .Child(Fill.Inset(30, 0, 30, 0), "Line");
            typed.Add(new HitBox());
            typed.Add(new Label { Style = Skin.Text.OnPaper.Sized(32).ToLeft with { Wrap = false } });

            var policy = sheet.Child(Bottom(110), "Terms");
            policy.Phrase(Fill.Inset(34, 8, 540, 18), Skin.Text.OnPaper.Sized(29).ToLeft, "support.agree");
            return new()
            {
                messagesContainer = list,
                ruler = ruler,
                inputField = typed.Add(new TextField { Limit = LongestMessage }),
                sendButton = write.Button(Spot(1, 0, 172, 80).Inset(0, 0, 22, 18), Skin.Blue, "clan.send"),
                acceptButton = policy.Button(Spot(1, 0, 250, 80).Inset(0, 0, 22, 18), Skin.Blue, "support.yes"),
                detailsButton = policy.Button(Spot(1, 0, 230, 80).Inset(0, 0, 290, 18), Skin.Blue, "support.details"),
                mailButton = ui.Button(Spot(1, 1, 470, 84).Inset(0, 14, 60, 0), Skin.Blue, "support.mail", "inbox"),
                externalLinkButton = ui.Button(
                    Spot(1, 1, 470, 84).Inset(0, 112, 60, 0),
                    Skin.Blue,
                    "inbox.more",
                    "share"
                ),
                policyStateSwitch = ui.Switch("on", "off").Show(policy, "on").Show(write, "off"),
                externalLinkStateSwitch = ui.Child(Fill, "Link").Switch("on", "off"),
            };
        }
    )
    {
        Open = Examples.In(game =>
        {
            game.LiveChatManager.LiveChatModel.PermissionState = Protocol.TolvaneChatPermissionState.ACCEPTED;
            game.InboxManager.Open(Inbox.InboxTabs.LiveChat);
        }),
    };

    protected override void WhenCreated()
    {
        base.WhenCreated();
        externalLinkStateSwitch.Show(externalLinkButton, "on");
        mailButton.Node.Active = NativeManager.CanWriteToMakers;
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(sendButton.OnClick, Send);
        inputField.Submitted += Submit;
    }

    protected override void UnregisterEvents()
    {
        base.UnregisterEvents();
        inputField.Submitted -= Submit;
    }

    protected override void Initialize()
    {
        base.Initialize();
        inputField.Changed += typed => Model.Draft = typed;
    }

    protected override void OnModelChanged(LiveChatModel? oldModel, LiveChatModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        inputField.Text = newModel.Draft;
    }

    void Submit(string text) => Send();

    void Send()
    {
        var text = inputField.Text.Trim();
        // The last words are still on their way.
        if (text.Length > 0 && sendButton.Interactable)
            Submitted.Invoke(text);
        inputField.Select();
    }

    public override void OnModelUpdated()
    {
        inputField.Placeholder = Phrasel.GetPhrasel("support.write");
        policyStateSwitch.Show(!Model.IsChatAccepted);
        externalLinkStateSwitch.Show(Model.PinnedMessage is not null);
    }
}

/// <inheritdoc cref="InboxChatView"/>
public sealed class InboxChatController : BaseController<InboxChatView, LiveChatModel, ProfileContext>
{
    LiveChatManager Chat => Context.Game.LiveChatManager;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, ShowMessages);
        ModelObserver.Observe(Model.ShowHelp, _ => ShowMessages());
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent<string>(View.Submitted, text => MainThread.Forget(Send(text)));
        Dispatcher.RegisterEvent(View.acceptButton.OnClick, Accept);
        Dispatcher.RegisterEvent(View.detailsButton.OnClick, Chat.ShowTermsOfUse);
        Dispatcher.RegisterEvent(
            View.mailButton.OnClick,
            () => Context.Game.NativeManager.SendFeedbackMail(View.inputField.Text)
        );
        Dispatcher.RegisterEvent(
            View.externalLinkButton.OnClick,
            () => Helper.OpenURL(Model.PinnedMessage?.Message ?? "")
        );
    }

    async Task Accept()
    {
        await Chat.AcceptChatPolicy();
        if (Status == Status.Active)
            View.inputField.Select();
    }

    /// <summary>What has not been sent stays in the line.</summary>
    async Task Send(string text)
    {
        View.sendButton.Interactable = false;
        try
        {
            await Chat.SendChatMessage(text);
            if (Status != Status.Destroyed && View.inputField.Text.Trim() == text)
                View.inputField.Text = "";
        }
        finally
        {
            if (Status != Status.Destroyed)
                View.sendButton.Interactable = true;
        }
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        Chat.MarkLiveChatSeen();
        MainThread.Forget(Chat.RefreshHelpMessage());
    }

    /// <summary>The oldest stands on top. What is pinned has a button of its own.</summary>
    void ShowMessages()
    {
        List<TolvaneChatMessageModel> shown =
        [
            .. Model.AllMessages.Where(message => message is { HasExternalLink: false, IsPinned: false }).Reverse(),
        ];
        if (Model is { IsChatAccepted: true, ShowHelp.Value: true })
            shown.Insert(
                0,
                TolvaneChatMessageModel.GetHelp(
                    Phrasel.GetPhraselWithDefault(LiveContent.ChatSettings.ShowHelpMessagePhraselId, null)
                        ?? Phrasel.GetPhrasel(ChatSettingsContentModel.DEFAULT_CHAT_HELP_MESSAGE_PHRASEL_ID)
                )
            );
        View.messagesContainer.Setup(
            new TkUniformListAdapter<ChatMessageController, ChatMessageView, TolvaneChatMessageModel, ProfileContext>(
                this,
                ChatMessageView.Row,
                shown,
                SizeCacheType.Custom
            ).WithElementSizeSource(place => new Vector2(
                ChatMessageView.Width,
                ChatMessageView.HeightOf(shown[place].Message, View.ruler)
            ))
        );
        if (Status == Status.Active)
            Chat.MarkLiveChatSeen();
    }
}

/// <summary>A line of the talk: of the keeper at the left, of the player at the right.</summary>
public sealed class ChatMessageView : BaseView<TolvaneChatMessageModel>
{
    internal const float Width = 1190;
    const float Side = 26,
        Most = 860,
        Least = 120;

    public required Node paper;
    public required Label messageText;
    public required TkButton linkButton;
    public required TkButton helpButton;
    public required Label helpText;
    public required PlayerAvatarView avatarView;
    public required Node keeper;

    [States("Player", "Tolvane", "Help")]
    public required TarnhookStateSwitch messageTypeStateSwitch;

    internal static TextStyle Style { get; } = Skin.Text.OnPaper.Sized(30).ToLeft with { Wrap = true, MinSize = 0 };
    static readonly PanelLook theirs = Skin.Paper with { Radius = 24, Shadow = 4 },
        mine = theirs with { Top = Colour.Hex("#9FE2EF"), Bottom = Colour.Hex("#74CDE2") };

    internal static float HeightOf(string message, Label ruler) =>
        Math.Max(92, 36 + ruler.Measure(Most, Label.Escape(message)).Y);

    public static readonly Template<ChatMessageView> Row = new(
        "support/line",
        ui =>
        {
            ui.Place(Centre(Width, 92));
            var paper = ui.Panel(Left(Most).Along(104), theirs);
            var keeper = ui.Picture(Spot(0, 1, 84, 84).Inset(8, 4, 0, 0), "players/old-tom");
            (keeper.Mode, keeper.CatchesPointer) = (PictureMode.Contain, false);
            var link = ui.Button(Fill, Colour.White with { A = 0 });
            var help = ui.Button(Spot(.5f, .5f, 420, 80), Skin.Blue);
            return new()
            {
                paper = paper.Node,
                keeper = keeper.Node,
                messageText = paper.Text(Fill.Inset(Side, 10, Side, 12), Style),
                avatarView = ui.Put(PlayerAvatarView.Element, Spot(1, 1, 84, 84).Inset(0, 4, 8, 0)),
                linkButton = link,
                helpButton = help,
                helpText = help.Text(Fill.Inset(20, 0, 20, 6), Skin.Text.Button.Sized(34).Edged(Skin.Blue.Deep)),
                messageTypeStateSwitch = ui.Switch("Player", "Tolvane", "Help")
                    .Show(paper, "Player", "Tolvane")
                    .Show(keeper, "Tolvane")
                    .Show(help, "Help")
                    .Change(paper, p => p.Look, (p, look) => p.Look = look, null, theirs, ("Player", mine)),
            };
        }
    );

    protected override void OnModelChanged(TolvaneChatMessageModel? oldModel, TolvaneChatMessageModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var isMine = newModel is { FromPlayer: true, IsHelp: false };
        messageTypeStateSwitch.ChangeState(
            newModel.IsHelp ? "Help"
            : isMine ? "Player"
            : "Tolvane"
        );
        avatarView.Node.Active = isMine;
        linkButton.Node.Active = newModel.HasURL;
        messageText.Text = helpText.Text = Label.Escape(newModel.Message);
        Node.SizeDelta = new(Width, HeightOf(newModel.Message, messageText));
        var width = Math.Clamp(messageText.Measure(Most).X + 2, Least, Most) + 2 * Side;
        paper.Place(isMine ? Right(width).Along(-104) : Left(width).Along(104));
    }
}

/// <inheritdoc cref="ChatMessageView"/>
public sealed class ChatMessageController : BaseController<ChatMessageView, TolvaneChatMessageModel, ProfileContext>
{
    readonly PlayerAvatarController avatar = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(avatar, View.avatarView, Model.Sender ?? Context.Game.PlayerManager.Player.Profile);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.linkButton.OnClick,
            () =>
            {
                if (Model.HasURL)
                    Helper.OpenURL(Model.Message);
            }
        );
        Dispatcher.RegisterEvent(View.helpButton.OnClick, Context.Game.HelpshiftManager.ShowFAQs);
    }
}
