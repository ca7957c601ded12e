/*
 * Keeps the player's talk with support in a LiveChatModel and shows it as an inbox panel and as a
 * plank on the main screen. Each GetTolvaneChatReply lands in GetLiveChatMessages: while the
 * player still owes an answer to the permission question, AskForPermission first fetches the state
 * from the server, otherwise UpdateMessages fills the model at once. What the player writes goes
 * out through SendChatMessage, his consent through AcceptChatPolicy. The model feeds the page,
 * while VipMessagesNotification carries the unread count to the inbox, the plank and, after
 * consent, the main screen. OnGameStarted has to run first, since it ties all of this together.
 */
using Tarnhook.Content;
using Tarnhook.Features.Inbox;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Support;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public LiveChatManager LiveChatManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Support
{
    /// <summary>Something that was said between the player and support.</summary>
    public sealed record TolvaneChatMessageModel : IModel
    {
        /// <summary>The game's own pages, where links that support has pinned may lead to. None has been made yet.</summary>
        static readonly string ownDomain = Config.File.GetString("supportDomain") ?? "";

        /// <summary>
        /// Support's text goes through Said.Read, the player's own is taken as it stands, with a
        /// missing one read as empty. His own messages count as viewed whatever the server says, so
        /// they never raise the unread count.
        /// </summary>
        public TolvaneChatMessageModel(TolvaneChatMessageInfo info, PlayerProfileModel player)
        {
            FromPlayer = info.fromPlayer;
            Message = (FromPlayer ? info.message ?? "" : Said.Read(info.message)).Trim();
            CreateTime = info.createTs;
            IsViewed = FromPlayer || info.isViewed;
            IsPinned = info.isMessagePinned;
            HasURL = Helper.CheckURLValid(Message);
            HasExternalLink = CheckForExternalLink(Message);
            Sender = player;
        }

        /// <summary>What the player has just sent.</summary>
        public TolvaneChatMessageModel(string text, PlayerProfileModel player)
        {
            (Message, FromPlayer, IsViewed) = (text.Trim(), true, true);
            // Set here in UTC ticks, so that the message has a time before the server lists it.
            // IsPinned and HasExternalLink stay false, so it can't become PinnedMessage.
            CreateTime = DateTimeOffset.UtcNow.UtcTicks;
            HasURL = Helper.CheckURLValid(Message);
            Sender = player;
        }

        TolvaneChatMessageModel(string help) =>
            (Message, FromPlayer, IsHelp, IsViewed) = (help.Trim(), true, true, true);

        /// <summary>The line that leads to the pages which explain the game.</summary>
        public static TolvaneChatMessageModel GetHelp(string text) => new(text);

        public string Message { get; }
        public bool FromPlayer { get; }
        public bool IsHelp { get; }

        /// <summary>In ticks.</summary>
        public long CreateTime { get; }
        public bool IsViewed { get; set; }
        public bool IsPinned { get; }
        public bool HasURL { get; }
        public bool HasExternalLink { get; }

        /// <summary>The player, beside what he has written.</summary>
        public PlayerProfileModel? Sender { get; }

        /// <summary>
        /// Tells whether the text is a link that mentions the game's own domain. Contains finds an
        /// empty string in any text, so without the length check a missing supportDomain would let
        /// every valid link through.
        /// </summary>
        static bool CheckForExternalLink(string text) =>
            ownDomain.Length > 0 && Helper.CheckURLValid(text) && text.Contains(ownDomain, StringComparison.Ordinal);
    }

    /// <summary>The talk with support, the newest first, and whether the player has agreed to it.</summary>
    public sealed class LiveChatModel : UpdatableModel
    {
        TolvaneChatPermissionState permissionState = TolvaneChatPermissionState.NOT_REQUESTED;

        public TolvaneChatPermissionState PermissionState
        {
            get => permissionState;
            set
            {
                permissionState = value;
                NotifyChanged();
            }
        }
        public int UnreadMessagesCount { get; private set; }

        /// <summary>What the player is writing, and has not sent yet.</summary>
        public string Draft { get; set; } = "";

        /// <summary>A page that support wants to be seen first.</summary>
        public TolvaneChatMessageModel? PinnedMessage { get; private set; }
        public List<TolvaneChatMessageModel> AllMessages { get; } = [];
        public UpdatableModel<bool> ShowHelp { get; } = new(false);

        /// <summary>
        /// PENDING fits here and in ShowChatPolicy: the policy is to be shown and the answer is
        /// still owed. REJECTED fits only the latter, so new messages then go into the model
        /// without the state being asked for again.
        /// </summary>
        public bool IsPermissionRequested =>
            PermissionState is TolvaneChatPermissionState.NOT_REQUESTED or TolvaneChatPermissionState.PENDING;
        public bool IsChatAccepted => PermissionState == TolvaneChatPermissionState.ACCEPTED;
        public bool ShowChatPolicy =>
            PermissionState is TolvaneChatPermissionState.PENDING or TolvaneChatPermissionState.REJECTED;

        public void SetupAllMessages(IEnumerable<TolvaneChatMessageModel> messages)
        {
            // Cleared before the argument is read, so the caller must not pass AllMessages or a
            // lazy query over it: it would arrive empty.
            AllMessages.Clear();
            AllMessages.AddRange(messages.OrderByDescending(message => message.CreateTime));
            UnreadMessagesCount = AllMessages.Count(message => !message.IsViewed);
            // FindLast on a list with the newest first gives the oldest match: of pinned links
            // from ticks 30 and 10 it takes 10. Without a match the former page stays.
            PinnedMessage =
                AllMessages.FindLast(message => message is { IsPinned: true, HasExternalLink: true }) ?? PinnedMessage;
            NotifyChanged();
        }

        public void InsertMessage(int index, TolvaneChatMessageModel message)
        {
            AllMessages.Insert(index, message);
            NotifyChanged();
        }

        /// <summary>Nobody has to draw anything anew for that.</summary>
        public void MarkMessagesSeen() => AllMessages.ForEach(message => message.IsViewed = true);
    }

    /// <summary>Takes what the player writes to support, and what support answers. The server keeps the talk.</summary>
    public sealed partial class LiveChatManager : AbstractRequestGameManager
    {
        public LiveChatModel LiveChatModel { get; } = new();
        public SimpleAmountNotification VipMessagesNotification { get; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<GetTolvaneChatReply>(GetLiveChatMessages);
            Game.PlayerManager.InboxNotification.Add(VipMessagesNotification);
            // Gives null, and so no plank, unless the button is enabled, the player has agreed and
            // something is unread.
            Game.MainScreenWindowManager.AddPlank(
                () =>
                    LiveContent.Settings.VipChatSettings.VipChatButton.IsEnabled
                    && LiveChatModel.IsChatAccepted
                    && VipMessagesNotification.Value > 0
                        ? new(Door.Menu, "live_chat_panel", "chat", () => Game.InboxManager.Open(InboxTabs.LiveChat))
                        {
                            Line = Phrasel.GetPhrasel("support.answered"),
                            Badge = VipMessagesNotification.Value,
                            Picture = LiveContent.Settings.VipChatSettings.VipChatButton.Icon?.ToDefaultEntry(),
                        }
                        : null,
                isPassing: true
            );
            // The panel stays away while the state is NOT_REQUESTED. AskForPermission raises
            // PanelsChanged once that may have changed.
            Game.InboxManager.AddPanel(
                InboxTabs.LiveChat,
                _ =>
                    LiveChatModel.PermissionState != TolvaneChatPermissionState.NOT_REQUESTED
                        ? TabPage.Of(
                            nameof(InboxTabs.LiveChat),
                            "live_chat_panel",
                            InboxChatView.Page,
                            new InboxChatController(),
                            LiveChatModel,
                            VipMessagesNotification
                        )
                        : null
            );
        }

        void GetLiveChatMessages(GetTolvaneChatReply reply)
        {
            var player = Game.PlayerManager.Player.Profile;
            List<TolvaneChatMessageModel> messages =
            [
                .. reply.messages.Select(message => new TolvaneChatMessageModel(message, player)),
            ];
            if (LiveChatModel.IsPermissionRequested)
                MainThread.Forget(AskForPermission(messages));
            else
                UpdateMessages(messages);
        }

        /// <summary>Once something has been said the player is asked whether he wants to talk.</summary>
        async Task AskForPermission(List<TolvaneChatMessageModel> messages)
        {
            var reply = await AskUntilAnswered<GetTolvaneChatPermissionReply>(new GetTolvaneChatPermissionRequest());
            SetPermission(reply.permissionState);
            UpdateMessages(messages);
            // Only an untouched state with something said moves on to PENDING; an empty talk
            // leaves it as it is, and the panel hidden. PanelsChanged comes after this, so that
            // the panel is judged by the new state.
            if (LiveChatModel.PermissionState == TolvaneChatPermissionState.NOT_REQUESTED && messages.Count > 0)
                await SendPermissionRequest(TolvaneChatPermissionState.PENDING);
            Game.InboxManager.PanelsChanged.Invoke();
        }

        /// <summary>
        /// The count is set before the model notifies. A view that reacts with MarkLiveChatSeen
        /// puts the count to 0, and the reverse order would bring the old number back.
        /// </summary>
        void UpdateMessages(List<TolvaneChatMessageModel> messages)
        {
            // Whoever has the talk before him has read them at once.
            VipMessagesNotification.Value = messages.Count(message => !message.IsViewed);
            LiveChatModel.SetupAllMessages(messages);
        }

        public async Task SendChatMessage(string text)
        {
            // Compares with the trimmed text because the model trims its messages. Counting,
            // rather than looking for the text, lets the same words be sent twice: with one
            // "hello" before, a talk that already holds the new one gives 2, and nothing is
            // inserted; if it is still 1, the message is added here.
            int Written() => LiveChatModel.AllMessages.Count(each => each.FromPlayer && each.Message == text.Trim());

            var before = Written();
            await SendRequest<SendTolvaneChatMessageReply>(
                new SendTolvaneChatMessageRequest { message = text },
                blockInput: false
            );
            // The player may have written on while the request ran; a draft that no longer equals
            // the sent text is kept.
            if (LiveChatModel.Draft.Trim() == text)
                LiveChatModel.Draft = "";
            // Some servers tell the whole talk first, with what has just been said.
            if (Written() <= before)
                LiveChatModel.InsertMessage(0, new(text, Game.PlayerManager.Player.Profile));
        }

        public Task AcceptChatPolicy() => SendPermissionRequest(TolvaneChatPermissionState.ACCEPTED);

        /// <summary>
        /// The model takes the new state only after the server has replied, and takes the one that
        /// was sent, without reading the reply.
        /// </summary>
        async Task SendPermissionRequest(TolvaneChatPermissionState state)
        {
            await SendRequest<SetTolvaneChatPermissionReply>(
                new SetTolvaneChatPermissionRequest { permissionState = state },
                blockInput: false
            );
            SetPermission(state);
        }

        /// <summary>Only who wants to talk is told on the main screen that somebody has.</summary>
        void SetPermission(TolvaneChatPermissionState state)
        {
            LiveChatModel.PermissionState = state;
            IEnumerable<IAmountNotification> told =
                state == TolvaneChatPermissionState.ACCEPTED ? [VipMessagesNotification] : [];
            Game.MainScreenWindowManager.VipChatNotifications.Set(told);
        }

        /// <summary>Where a server has published none, a few words say it all.</summary>
        public void ShowTermsOfUse()
        {
            if (Texts.GetOr("vip_chat_rules_url", null) is { } address)
                Helper.OpenURL(address);
            else
                Game.PopupsManager.OpenOkPopup("live_chat_panel", "support.terms");
        }

        public void MarkLiveChatSeen()
        {
            // Also true for an empty talk. It spares the server a notification when there is
            // nothing new to mark.
            if (LiveChatModel.AllMessages.TrueForAll(message => message.IsViewed))
                return;
            VipMessagesNotification.Value = 0;
            LiveChatModel.MarkMessagesSeen();
            SendNotification(new MarkTolvaneChatSeenRequest());
        }

        /// <summary>
        /// ShowHelp keeps its last value, false at first, until the server has answered.
        /// </summary>
        public async Task RefreshHelpMessage() =>
            LiveChatModel.ShowHelp.Value = (
                await AskUntilAnswered<GetShowHelpMessageInChatReply>(new GetShowHelpMessageInChatRequest())
            ).show;
    }
}
