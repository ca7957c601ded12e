using Tarnhook.Content;
using Tarnhook.Features.Inbox;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public InboxManager InboxManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Inbox
{
    /// <summary>Fetches the player's letters and what is in them.</summary>
    public sealed class InboxManager : AbstractRequestGameManager
    {
        const string TAG = "Inbox";

        readonly SortedDictionary<InboxTabs, Func<PlayerProfileModel, TabPage?>> panels = [];

        readonly SimpleAmountNotification waitingQuestions = new();

        /// <summary>The player has opened his post: from then on it is known what lies in it.</summary>
        bool hasLooked;

        /// <summary>The player has taken something out.</summary>
        public OrderedDelegate Changed { get; } = new();

        /// <summary>Raised by a feature whose panel comes or goes while the player looks.</summary>
        public OrderedDelegate PanelsChanged { get; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            var unread = Game.PlayerManager.UnreadInboxMessagesNotification;
            Game.PlayerManager.InboxNotification.Add(unread);
            // The rest of the post asks or tells something: that is a tip.
            Game.MainScreenWindowManager.AddProfileNotification(unread);
            Game.MainScreenWindowManager.AddTip(TipOfQuestion);
            Game.MessagesManager.NewMessage.Add(CountQuestions);
            // A new level brings new letters. Those of the first one lie there since the first fish, when there was enough
            // else to learn.
            Register<LevelUpMessage>(message =>
            {
                int level = message.currentLevel;
                int first = level == 2 && !hasLooked && unread.Value == 0 ? 1 : level;
                unread.Value += LiveContent.AllInboxMessages.Count(letter =>
                    letter.Levels?.Min >= first && letter.Levels.Min <= level && letter.RewardFor(level) is not null
                );
            });
            AddPanel(
                InboxTabs.Messages,
                player =>
                    TabPage.Of(
                        nameof(InboxTabs.Messages),
                        "messages_tab",
                        InboxMessagesView.Page,
                        new InboxMessagesController(),
                        player,
                        unread
                    )
            );
            var invitations = Game.ClanManager.Invitations;
            Game.PlayerManager.InboxNotification.Add(invitations);
            // The first one may come while the player reads his post.
            invitations.Register(PanelsChanged.Invoke);
            AddPanel(
                InboxTabs.Invite,
                _ =>
                    invitations.Value > 0
                        ? TabPage.Of(
                            nameof(InboxTabs.Invite),
                            "invites_tab",
                            InboxInvitesView.Page,
                            new InboxInvitesController(),
                            invitations,
                            invitations
                        )
                        : null
            );
            Game.PlayerManager.AddProfilePage(
                ProfileTabs.Inbox,
                model =>
                    model.Profile.IsCurrentPlayer
                        ? TabPage.Of(
                            nameof(ProfileTabs.Inbox),
                            "inbox_tab",
                            InboxTabView.Page,
                            new InboxTabController(),
                            model.Profile,
                            Game.PlayerManager.InboxNotification
                        )
                        : null
            );
        }

        /// <summary>
        /// A feature brings its own panel, or none while it has nothing. What it counts it adds to
        /// <see cref="PlayerManager.InboxNotification"/>.
        /// </summary>
        public void AddPanel(InboxTabs tab, Func<PlayerProfileModel, TabPage?> make) => panels[tab] = make;

        internal IEnumerable<TabPage> Panels(PlayerProfileModel player) =>
            panels.Values.Select(make => make(player)).OfType<TabPage>();

        string? wantedTab;
        InboxMessageModel? wantedLetter;

        /// <summary>Leads the player to his post, and there to one kind of it.</summary>
        /// <param name="letter">Lies open when he comes; none for the first one.</param>
        public void Open(InboxTabs tab, InboxMessageModel? letter = null)
        {
            (wantedTab, wantedLetter) = (tab.ToString(), letter);
            Game.PlayerManager.OpenMyProfile(ProfileTabs.Inbox);
        }

        internal InboxMessageModel? TakeWantedLetter()
        {
            var letter = wantedLetter;
            wantedLetter = null;
            return letter;
        }

        internal string? TakeWantedTab()
        {
            var tab = wantedTab;
            wantedTab = null;
            return tab;
        }

        Tip? TipOfQuestion() =>
            waitingQuestions.Value > 0
                ? new(
                    Pull.Someday,
                    "chat",
                    Phrasel.GetPhrasel("inbox.question"),
                    Phrasel.GetPhrasel("inbox.tipOfQuestion"),
                    () => Open(InboxTabs.Messages, Questions.FirstOrDefault())
                )
                : null;

        /// <summary>Whoever has only looked at a question finds it in his post again.</summary>
        public async Task KeepUnlessAnswered(AsynchronousMessage question, Task<bool> answer)
        {
            if (await answer)
                return;
            var states = Game.GameStateMachine;
            // Else it would be shown again at once.
            await Frames.Until(() => states.IsReleased || !states.HasState<CheckForMessagesState>());
            if (states.IsReleased)
                return;
            Game.MessagesManager.AddMessage(question);
            Changed.Invoke();
        }

        void CountQuestions() => waitingQuestions.Value = Game.MessagesManager.Questions.Count();

        /// <summary>What the game would like to know, as letters of the keeper.</summary>
        public IEnumerable<InboxMessageModel> Questions
        {
            get
            {
                CountQuestions();
                return Game
                    .MessagesManager.Questions.Select(question => question.Type)
                    .Distinct()
                    .Select(type => new InboxMessageModel(
                        new InboxMessageProto
                        {
                            id = $"{type}",
                            title = "#inbox.question",
                            text =
                                type == AsynchronousMessageType.RATE_US
                                    ? "#inbox.question.rate"
                                    : "#inbox.question.text",
                            buttonTranslation = "#inbox.answer",
                            tutor = new() { bundleName = "players", assetName = "old-tom" },
                        }
                    )
                    {
                        Opens = game => game.MessagesManager.ShowMessagesOfTypes(type),
                    });
            }
        }

        /// <summary>First those that were written for this player alone.</summary>
        public async Task<List<InboxMessageModel>> GetInboxMessages()
        {
            var reply = await SendRequest<InboxOpenedReply>(new InboxOpenedRequest());
            hasLooked = true;
            var playerId = Game.PlayerManager.PlayerNumber.ToString();
            List<InboxMessageModel> messages = [.. reply.additionalMessages.Select(Decode).OfType<InboxMessageModel>()];
            foreach (
                var message in reply.messagesToShow.Select(LiveContent.GetInboxMessage).OfType<InboxMessageModel>()
            )
            {
                message.PlayerId = playerId;
                if (reply.inboxOpenedTimes.Find(each => each.inboxId == message.MessageId) is { } came)
                    message.PostTime = came.openedTime;
                messages.Add(message);
            }
            return messages;
        }

        public async Task<ClaimableRewardModel?> GetInboxReward(string messageId)
        {
            var request = new ClaimInboxRewardRequest { messageId = messageId };
            var reply = await SendRequest<ClaimInboxRewardReply>(request);
            var unread = Game.PlayerManager.UnreadInboxMessagesNotification;
            // It need not have lain among the others.
            unread.Value = Math.Max(0, unread.Value - 1);
            // The same letter may still wait for the main screen.
            Game.MessagesManager.DequeueMessage(message =>
                message is MainscreenPopupMessage { StateModel.Id: var id } && id == messageId
            );
            return ClaimableRewardModel.Create(reply.reward);
        }

        /// <summary>One letter that cannot be read hides no other.</summary>
        static InboxMessageModel? Decode(byte[] bytes)
        {
            try
            {
                return new(ProtoUtils.DecodeMessage<InboxMessageProto>(bytes));
            }
            catch (Exception e) when (e is ProtoException or ArgumentException)
            {
                Log.Warning($"A message cannot be read: {e.Message}", TAG);
                return null;
            }
        }
    }
}
