using Tarnhook.Content;
using Tarnhook.Features.Duels;
using Tarnhook.Features.Inbox;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Profile;
using Tarnhook.Localization;
using Tarnhook.Net;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Rules.People;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public FriendsManager FriendsManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Profile
{
    /// <summary>The player's friends: how they fight, what they write, and how others become friends.</summary>
    public sealed class FriendsManager : AbstractRequestGameManager
    {
        const string TAG = "Friends",
            LastRead = "friends.lastRead";

        /// <summary>Whom the player has asked this evening.</summary>
        readonly HashSet<string> asked = [];

        /// <summary>Always the same one; it changes.</summary>
        public FriendsRankingModel FriendsRankingModel { get; } = new();

        /// <summary>Always the same one; it changes.</summary>
        public FriendAsksModel Asking { get; } = new();

        /// <summary>The newest first.</summary>
        public IReadOnlyList<InboxMessageModel> Letters { get; private set; } = [];

        public SimpleAmountNotification UnreadLetters { get; } = new();

        /// <summary>A friend has written.</summary>
        public OrderedDelegate PostCame { get; } = new();

        static string Me => PlayerManager.PlayerId ?? "";

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<GetDuelFriendsRankingReply>(Take);
            Register<GetFriendsMessagesReply>(Take);
            Game.PlayerManager.initialized.Add(() => MainThread.Forget(Begin()));
            Game.DeeplinkManager.InvitationOpened.Add(
                (inviter, clan, hasCode) => MainThread.Forget(OnInvitation(Me, inviter, clan, hasCode))
            );
            Game.PlayerManager.AddCardButton(
                new("friends.ask", "friends", player => !IsFriend(player.Id) && !asked.Contains(player.Id), Ask)
            );
            Game.PlayerManager.AddCardButton(
                new("friends.compare", "duel", player => IsFriend(player.Id), player => Compare(player.Id))
            );
            Game.MainScreenWindowManager.AddTip(TipOfFriends);
            Game.PlayerManager.InboxNotification.Add(Asking);
            Game.InboxManager.AddPanel(
                InboxTabs.Friends,
                _ =>
                    Asking.Value > 0
                        ? TabPage.Of(
                            nameof(InboxTabs.Friends),
                            "friends.requests",
                            FriendAsksView.Page,
                            new FriendAsksController(),
                            Asking,
                            Asking
                        )
                        : null
            );
            Game.PlayerManager.AddProfilePage(
                ProfileTabs.Friends,
                model =>
                    model.Profile.IsCurrentPlayer && FriendsRankingModel.FriendsRanking is not null
                        ? TabPage.Of(
                            nameof(ProfileTabs.Friends),
                            "friends_tab",
                            FriendsTabView.Page,
                            new FriendsTabController(),
                            FriendsRankingModel
                        )
                        : null
            );
        }

        Tip? TipOfFriends() =>
            Asking.Letters is [var asker, ..]
                ? Told(
                    asker,
                    Pull.New,
                    "friends.tipOfAsker",
                    Phrasel.GetPhrasel("friends.tipOfAsker.why"),
                    InboxTabs.Friends
                )
            : UnreadLetters.Value > 0 && Letters is [var letter, ..]
                ? Told(
                    letter,
                    Pull.Near,
                    "friends.tipOfLetter",
                    letter.IsAboutFish ? letter.Fish!.NameText : Phrasel.GetPhrasel("friends.tipOfLetter.why"),
                    InboxTabs.Messages
                )
            : null;

        Tip Told(InboxMessageModel letter, Pull pull, string what, string why, InboxTabs tab) =>
            new(
                pull,
                "friends",
                Phrasel.GetPhrasel(what, Label.Escape(letter.Sender.Name)),
                why,
                () => Game.InboxManager.Open(tab, letter)
            );

        async Task Begin()
        {
            await SyncFriendsRanking();
            await GetFriendsMessagesAsync();
        }

        public bool IsFriend(string id) =>
            FriendsRankingModel.FriendsRanking?.Any(friend => friend.Player.Id == id) == true;

        /// <summary>He hears of it, and says yes when he likes. Who has asked himself is a friend at once.</summary>
        public async Task Ask(PlayerProfileModel player)
        {
            if (Asking.Letters.Any(letter => letter.Sender.Id == player.Id))
            {
                await Meet(player.Id, Me);
                asked.Add(player.Id);
                await Begin();
                return;
            }
            await Meet(Me, player.Id);
            asked.Add(player.Id);
            Game.ToastManager.ShowTextToast("friends.asked", Label.Escape(player.Name));
        }

        /// <summary>Says yes to somebody who has asked.</summary>
        public async Task Accept(string id)
        {
            await Meet(id, Me);
            await Begin();
        }

        Task Meet(string sender, string receiver, string? clan = null)
        {
            var request = new MakeFriendsRequest { SenderPlatformId = sender, ReceiverPlatformId = receiver };
            if (clan is not null)
                request.SenderClanId = clan;
            return SendRequest<MakeFriendsReply>(request);
        }

        /// <summary>Whoever has sent the link becomes a friend. Whoever presses his own learns that it is for others.</summary>
        /// <param name="hasCode">Its window opens anyway, and says the rest.</param>
        public async Task OnInvitation(string playerId, string? inviterId, string? inviterClanId, bool hasCode)
        {
            Log.Info($"OnInvitation. From {inviterId} to {playerId}", TAG);
            if (inviterId is null)
            {
                Log.Info("OnInvitation. invitePlayerId is NULL. Skipping.", TAG);
                return;
            }
            if (inviterId == playerId || IsFriend(inviterId))
            {
                if (!hasCode)
                    Game.ToastManager.ShowTextToast(inviterId == playerId ? "friends.ownLink" : "friends.already");
                return;
            }
            try
            {
                await Meet(inviterId, playerId, inviterClanId);
            }
            catch (UnansweredException)
            {
                // A link from another machine may name nobody here.
                if (!hasCode)
                    Game.ToastManager.ShowTextToast("friends.unknownLink");
                return;
            }
            // He is greeted like somebody who has said yes.
            asked.Add(inviterId);
            await Begin();
        }

        /// <summary>Lays a link beside a few words where the player can paste it into any chat or letter.</summary>
        /// <param name="isToClan">It leads into the player's clan as well.</param>
        public void ShareInviteLink(bool isToClan)
        {
            var player = Game.PlayerManager.Player.Profile;
            if (isToClan && !player.IsInClan)
            {
                Log.Error("Player is not in clan and tries to invite to clan!", TAG);
                isToClan = false;
            }
            var link = DeeplinkManager.LinkToFriend(
                Me,
                isToClan ? $"{player.ClanId}" : null,
                Game.ViralityManager.ViralityModel.ReferralCode
            );
            var text = Phrasel
                .GetPhrasel(isToClan ? "viralClanMessageText" : "viralMessageText")
                .Replace("{link}", link)
                .Replace("{playerName}", player.Name);
            if (isToClan)
                text = text.Replace("{clanName}", player.ClanName);
            Game.NativeManager.ShareText(
                Phrasel.GetPhrasel(isToClan ? "viralClanMessageSubject" : "viralMessageSubject"),
                text
            );
            SendNotification(new ViralInviteButtonClickedMessage());
        }

        /// <summary>Also when somebody has said yes.</summary>
        void Take(GetDuelFriendsRankingReply ranking)
        {
            FriendsRankingModel.Update(ranking, Game.PlayerManager.Player.Profile);
            Game.PlayerManager.PagesChanged.Invoke();
            foreach (var friend in FriendsRankingModel.FriendsRanking ?? [])
                if (asked.Remove(friend.Player.Id))
                    Game.ToastManager.ShowNewsOfFriend("friends.accepted", Label.Escape(friend.Player.Name));
        }

        public async Task<FriendsRankingModel> SyncFriendsRanking()
        {
            await AskUntilAnswered<GetDuelFriendsRankingReply>(new GetDuelFriendsRankingRequest());
            return FriendsRankingModel;
        }

        /// <summary>Whoever is no friend yet asks to be one.</summary>
        void Take(GetFriendsMessagesReply reply)
        {
            var all = reply.messages.ConvertAll(LetterOf);
            Asking.Update(all.Where(letter => !IsFriend(letter.Sender.Id)));
            var before = Letters.Count > 0 ? Letters[0].PostTime : 0;
            Letters = [.. all.Where(letter => IsFriend(letter.Sender.Id)).OrderByDescending(letter => letter.PostTime)];
            var read = Prefs.Int(LastRead);
            UnreadLetters.Value = Letters.Count(letter => letter.PostTime > read);
            Game.InboxManager.PanelsChanged.Invoke();
            // The same letter may seem to have come a second earlier or later.
            if (Letters.Count > 0 && Letters[0].PostTime > before + 2)
                PostCame.Invoke();
        }

        /// <summary>A first letter brings a code, which is worth a present once.</summary>
        InboxMessageModel LetterOf(FriendMessageInfo message)
        {
            var virality = Game.ViralityManager;
            var isForMe = LiveContent.ViralitySettings.Enabled && !virality.ViralityModel.IsReferralClaimed;
            var code =
                isForMe && FriendLines.IsOf(FriendLines.Welcome, message.message)
                    ? Said.Words(message.message).FirstOrDefault()
                    : null;
            return new(message)
            {
                ButtonTranslation = "#friends.redeem",
                Opens = code is null ? null : _ => virality.OpenWith(code),
            };
        }

        /// <summary>As letters.</summary>
        public async Task<IReadOnlyList<InboxMessageModel>> GetFriendsMessagesAsync()
        {
            await AskUntilAnswered<GetFriendsMessagesReply>(new GetFriendsMessagesRequest());
            return Letters;
        }

        /// <summary>The player has the letters before him.</summary>
        public void MarkLettersRead()
        {
            if (Letters.Count > 0)
                Prefs.Set(LastRead, Letters[0].PostTime + 2);
            UnreadLetters.Value = 0;
        }

        /// <summary>Lays the player's album beside that of a friend.</summary>
        public async Task Compare(string id)
        {
            if (await Game.PlayerManager.GetProfile(id) is { } friend)
                Game.GameStateMachine.ChangeState<FriendComparisonState, FriendComparisonModel>(
                    new(Game.PlayerManager.Player, friend)
                );
        }

        public static bool CanInviteFriends(int friends) => friends < LiveContent.Settings.MaxFriendsCount;
    }
}
