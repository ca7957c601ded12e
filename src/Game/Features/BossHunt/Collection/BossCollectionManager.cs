using Tarnhook.Content;
using Tarnhook.Features.BossHunt;
using Tarnhook.Features.MainScreen;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public BossCollectionManager BossCollectionManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.BossHunt
{
    /// <summary>The album of bosses: who may open it, what stands in it, and what it pays.</summary>
    public sealed class BossCollectionManager : AbstractRequestGameManager
    {
        PlayerModel? player;
        bool wasEnabled;

        /// <summary>A boss has come into it, or a reward was taken.</summary>
        public OrderedDelegate<BossCollectionProfileModel> OnCollectionProfileUpdated { get; } = new();
        public OrderedDelegate<bool> IsBossCollectionEnabledChanged { get; } = new();

        /// <summary>The player's own; none before he is known.</summary>
        public BossCollectionProfileModel? BossCollectionProfileModel { get; set; }

        /// <summary>None for who hasn't got an album yet.</summary>
        public BossCollectionProfileModel? ShownProfile => IsBossCollectionEnabled ? BossCollectionProfileModel : null;

        public bool IsBossCollectionEnabled =>
            LiveContent.GetBossCollectionsSettings() is { Enabled: true } settings
            && LiveContent.BossCollections.Any(collection => collection.Enabled)
            && Game.PlayerManager.Player is { } player
            && player.Profile.Level >= settings.EnabledFromLevel;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.MainScreenWindowManager.AddPlank(() =>
                IsBossCollectionEnabled
                    ? new(Door.Contests, "bosses.title", "album", () => OpenBossCollectionWindow(null, true))
                    {
                        Badge = BossCollectionProfileModel?.GetAmountNotification() ?? 0,
                        Lock = LockFeatureType.BOSS_COLLECTION,
                    }
                    : null
            );
        }

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            player = Game.PlayerManager.Player;
            wasEnabled = IsBossCollectionEnabled;
            player.Profile.Register(OnProfileChanged);
        }

        void OnProfileChanged()
        {
            if (IsBossCollectionEnabled == wasEnabled)
                return;
            wasEnabled = !wasEnabled;
            IsBossCollectionEnabledChanged.Invoke(wasEnabled);
        }

        protected override void OnPlayerInfo(PlayerInfo info)
        {
            base.OnPlayerInfo(info);
            // Most news of the player are about something else.
            if (info.bossCollectionsInfo is not { } collections)
                return;
            if (BossCollectionProfileModel is null)
                BossCollectionProfileModel = CreateProfileForPlayer(info);
            else
                BossCollectionProfileModel.Update(collections);
            if (collections.collections.Count > 0)
                OnCollectionProfileUpdated.Invoke(BossCollectionProfileModel);
        }

        public static BossCollectionProfileModel CreateProfileForPlayer(PlayerInfo info) =>
            new(
                new([.. LiveContent.BossCollections.Where(collection => collection.Enabled)]),
                info.bossCollectionsInfo
            );

        /// <param name="profile">None for the player's own.</param>
        /// <param name="selected">The page on which it opens.</param>
        public BossCollectionsWindowState? OpenBossCollectionWindow(
            BossCollectionProfileModel? profile,
            bool isMyProfile,
            BossCollectionModel? selected = null
        )
        {
            if ((profile ?? BossCollectionProfileModel) is not { } shown)
                return null;
            var tickets = Game.PlayerManager.Player.Resources.GetResource(shown.TicketResourceId);
            var hunt = isMyProfile ? Game.BossHuntManager.NextHunt : null;
            var model = new BossCollectionsWindowModel(shown, isMyProfile, tickets, hunt);
            if (selected is not null)
                model.SelectCollection(selected);
            return Game.GameStateMachine.ChangeState<BossCollectionsWindowState, BossCollectionsWindowModel>(
                model,
                ChangeStateFlag.Add
            );
        }

        /// <summary>What stands in the album changes with the news of the player that come before the answer.</summary>
        public void ClaimThresholdReward(
            BossCollectionModel collection,
            BossCollectionThresholdModel threshold,
            Action? onClaimed = null
        ) => MainThread.Forget(Claim(collection.Id, threshold.Id, onClaimed));

        async Task Claim(string collectionId, string thresholdId, Action? onClaimed)
        {
            var reply = await SendRequest<BossCollectionClaimThresholdRewardReply>(
                new BossCollectionClaimThresholdRewardRequest { collectionId = collectionId, thresholdId = thresholdId }
            );
            Game.ClaimableRewardManager.ClaimReward(
                Game.RewardManager.Create(reply.reward),
                autoClaim: false,
                onClaimed
            );
        }

        public void MarkCollectionAsSeen(BossCollectionModel collection)
        {
            collection.MarkAsSeen();
            SendNotification(new BossCollectionMarkSeenRequest { collectionId = collection.Id });
        }

        public void SendDebugAddEntryRequest(string collectionId, string entryId) =>
            SendNotification(new DebugBossCollectionAddEntry { collectionId = collectionId, entryId = entryId });

        public void SendDebugAddAllEntriesRequest(string collectionId) =>
            SendNotification(new DebugBossCollectionAddAllEntries { collectionId = collectionId });
    }
}
