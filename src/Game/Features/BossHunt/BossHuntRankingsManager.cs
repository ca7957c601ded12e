using Tarnhook.Content;
using Tarnhook.Features.BossHunt;
using Tarnhook.Features.Contests;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public BossHuntRankingsManager BossHuntRankingsManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.BossHunt
{
    /// <summary>Who leads in a hunt, and what the places have won when it is over.</summary>
    public sealed class BossHuntRankingsManager : AbstractRequestGameManager
    {
        /// <summary>A ranking as it was told last.</summary>
        public sealed class CachedRankingData(IReadOnlyList<BossHuntRankingsEntry> entries, BossHuntRankingsEntry? me)
        {
            public IReadOnlyList<BossHuntRankingsEntry> Entries => entries;

            /// <summary>A server may have none for who has won no points yet.</summary>
            public BossHuntRankingsEntry? LocalPlayerEntry => me;
        }

        readonly RequestCache<CachedRankingData> requestCache = new(0);
        readonly Queue<ClaimableRewardModel> rewardsToClaim = [];

        /// <summary>None before any hunt was heard of.</summary>
        int? LastPlaceThatWins =>
            Game
                .BossHuntManager.AllEvents.SelectMany(hunt => hunt.BossHuntModel.Rankings.RankingsEntryCollections)
                .SelectMany(ranking => ranking.Prizes)
                .Max(prize => (int?)prize.MaxRange);

        static BossHuntRankingsSettingsContentModel Settings => LiveContent.GetBossHuntRankingsSettings();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<BossHuntRankingRewardNotification>(OnBossHuntRankingRewardNotification);
            Game.MainScreenWindowManager.AddCheck(MainScreenCheck.BossHuntRankingsReward, ClaimReward);
        }

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            requestCache.CacheLifetime = Settings.RequestCacheLifetime;
        }

        public void UpdateRankings(BossHuntRankingsModel rankings, BossHuntInfo info)
        {
            rankings.Clear();
            rankings.IsRankingsFeatureEnabled = Settings.Enabled;
            if (!rankings.IsRankingsFeatureEnabled)
                return;
            foreach (var id in info.rankingIds)
                if (LiveContent.GetBossHuntRankings(id, canBeNull: true) is { IsEnabled: true } content)
                    rankings.AddCollectionIfNew(content);
        }

        public void OpenRankingsWindow(BossHuntModel hunt)
        {
            if (Settings.Enabled)
                Game.GameStateMachine.ChangeState<BossHuntRankingsWindowState, BossHuntModel>(
                    hunt,
                    ChangeStateFlag.Add
                );
            else
                Log.Error("Attempted to open Rankings window while feature is disabled", LogTags.BOSS_HUNT_TAG);
        }

        public async Task<CachedRankingData> RequestRankings(
            BossHuntModel hunt,
            BossHuntRankingsEntryCollection collection,
            CancellationToken token = default
        )
        {
            var key = GetCacheKey(hunt, collection);
            if (requestCache.TryGetCachedData(key, Timer.TimeFromStart, out var known))
                return known!;
            var reply = await AskUntilAnswered<BossHuntRankingReply>(
                new BossHuntRankingRequest { bossHuntId = hunt.Id, bossHuntRankingId = collection.RankingsId },
                token
            );
            var data = new CachedRankingData(
                reply.entries.ConvertAll(entry => new BossHuntRankingsEntry(
                    entry,
                    collection.TryGetRewardContentForPlacement(entry.place, out var reward) ? reward : null
                )),
                reply.me is { playerInfo: not null } me ? new(me, null) : null
            );
            requestCache.Cache(key, Timer.TimeFromStart, data);
            return data;
        }

        public static string GetCacheKey(BossHuntModel hunt, BossHuntRankingsEntryCollection collection) =>
            $"{hunt.Id}+{collection.Id}";

        public void ClearCachedRankings() => requestCache.Clear();

        void OnBossHuntRankingRewardNotification(BossHuntRankingRewardNotification notification)
        {
            if (!Settings.Enabled)
                return;
            if (notification.reward is { } reward)
                rewardsToClaim.Enqueue(
                    EventPrizes.ForPlace(
                        Game,
                        reward,
                        // Of several rankings it says which.
                        Phrasel.GetPhrasel(notification.message ?? "hunt.rankings"),
                        ContestModel.IconOf("trophy"),
                        notification.place,
                        notification.score
                    )!
                );
            else
                Game.MessagesManager.AddMessage(
                    new FlashEventRankRewardMessage(
                        new(
                            Game,
                            new()
                            {
                                transactionId = "rewardOf.BossHunt",
                                icon = new() { bundleName = "icons", assetName = "trophy" },
                                rankingReward = new() { place = notification.place, score = notification.score },
                            }
                        )
                        {
                            // The way itself may have brought him much.
                            Consolation = LastPlaceThatWins is { } last
                                ? Phrasel.GetPhrasel("hunt.noPlacePrize", last)
                                : "",
                        }
                    )
                );
        }

        public bool TryGetRewardToClaim(out ClaimableRewardModel? reward) => rewardsToClaim.TryDequeue(out reward);

        bool ClaimReward()
        {
            if (!TryGetRewardToClaim(out var reward))
                return false;
            Game.ClaimableRewardManager.ClaimReward(reward);
            return true;
        }
    }
}
