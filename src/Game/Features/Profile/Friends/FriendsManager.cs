using Tarnhook.Content;
using Tarnhook.Features.Duels;
using Tarnhook.Features.Inbox;
using Tarnhook.Features.Profile;
using Tarnhook.Player;
using Tarnhook.Protocol;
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
    /// <summary>The player's friends: how they fight, and what they write.</summary>
    public sealed class FriendsManager : AbstractRequestGameManager
    {
        /// <summary>Whom the player has asked this evening.</summary>
        readonly HashSet<string> asked = [];

        /// <summary>Always the same one; it changes.</summary>
        public FriendsRankingModel FriendsRankingModel { get; } = new();

        /// <summary>Always the same one; it changes.</summary>
        public FriendAsksModel Asking { get; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<GetDuelFriendsRankingReply>(Take);
            Game.PlayerManager.initialized.Add(() => MainThread.Forget(Begin()));
            Game.PlayerManager.AddCardButton(
                new("friends.ask", "friends", player => !IsFriend(player.Id) && !asked.Contains(player.Id), Ask)
            );
            Game.PlayerManager.InboxNotification.Add(Asking);
            Game.InboxManager.AddPanel(
                InboxTabs.Friends,
                _ =>
                    Asking.Value > 0
                        ? TabPage.Of(
                            nameof(InboxTabs.Friends),
                            "friends_tab",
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
                    model.Profile.IsCurrentPlayer && FriendsRankingModel.FriendsRanking is { Count: > 0 }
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

        async Task Begin()
        {
            await SyncFriendsRanking();
            await GetFriendsMessagesAsync();
        }

        public bool IsFriend(string id) =>
            FriendsRankingModel.FriendsRanking?.Any(friend => friend.Player.Id == id) == true;

        /// <summary>He hears of it, and says yes when he likes.</summary>
        public async Task Ask(PlayerProfileModel player)
        {
            await Meet($"{Game.PlayerManager.PlayerNumber}", player.Id);
            asked.Add(player.Id);
            Game.ToastManager.ShowTextToast("friends.asked", player.Name);
        }

        /// <summary>Says yes to somebody who has asked.</summary>
        public async Task Accept(string id)
        {
            await Meet(id, $"{Game.PlayerManager.PlayerNumber}");
            await Begin();
        }

        Task Meet(string sender, string receiver) =>
            SendRequest<MakeFriendsReply>(
                new MakeFriendsRequest { SenderPlatformId = sender, ReceiverPlatformId = receiver }
            );

        /// <summary>Also when somebody has said yes.</summary>
        void Take(GetDuelFriendsRankingReply ranking)
        {
            FriendsRankingModel.Update(ranking, Game.PlayerManager.Player.Profile);
            Game.PlayerManager.PagesChanged.Invoke();
            foreach (var friend in FriendsRankingModel.FriendsRanking ?? [])
                if (asked.Remove(friend.Player.Id))
                    Game.ToastManager.ShowTextToast("friends.accepted", friend.Player.Name);
        }

        public async Task<FriendsRankingModel> SyncFriendsRanking()
        {
            await AskUntilAnswered<GetDuelFriendsRankingReply>(new GetDuelFriendsRankingRequest());
            return FriendsRankingModel;
        }

        /// <summary>As letters. Whoever is no friend yet asks to be one.</summary>
        public async Task<IReadOnlyList<InboxMessageModel>> GetFriendsMessagesAsync()
        {
            var reply = await AskUntilAnswered<GetFriendsMessagesReply>(new GetFriendsMessagesRequest());
            var letters = reply.messages.ConvertAll(message => new InboxMessageModel(message));
            Asking.Update(letters.Where(letter => !IsFriend(letter.Sender.Id)));
            Game.InboxManager.PanelsChanged.Invoke();
            return letters.FindAll(letter => IsFriend(letter.Sender.Id));
        }

        public static bool CanInviteFriends(int friends) => friends < LiveContent.Settings.MaxFriendsCount;
    }
}
