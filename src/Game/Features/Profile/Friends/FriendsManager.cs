using Tarnhook.Content;
using Tarnhook.Features.Duels;
using Tarnhook.Features.Inbox;
using Tarnhook.Features.Profile;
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
        /// <summary>Always the same one; it changes.</summary>
        public FriendsRankingModel FriendsRankingModel { get; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            if (Game is null)
                return;
            Game.PlayerManager.initialized.Add(() => MainThread.Forget(SyncFriendsRanking()));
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

        public async Task<FriendsRankingModel> SyncFriendsRanking()
        {
            var reply = await SendRequest<GetDuelFriendsRankingReply>(
                new GetDuelFriendsRankingRequest(),
                blockInput: false
            );
            FriendsRankingModel.Update(reply, Game.PlayerManager.Player.Profile);
            return FriendsRankingModel;
        }

        /// <summary>As letters.</summary>
        public async Task<IReadOnlyList<InboxMessageModel>> GetFriendsMessagesAsync() =>
            (await SendRequest<GetFriendsMessagesReply>(new GetFriendsMessagesRequest())).messages.ConvertAll(
                message => new InboxMessageModel(message)
            );

        public static bool CanInviteFriends(int friends) => friends < LiveContent.Settings.MaxFriendsCount;
    }
}
