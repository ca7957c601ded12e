using Tarnhook.Content;
using Tarnhook.Features.Badges;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public ProgressiveBadgesManager ProgressiveBadgesManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Badges
{
    /// <summary>The player's badges: it knows how they stand, claims what they pay, and opens their windows.</summary>
    public sealed class ProgressiveBadgesManager : AbstractRequestGameManager
    {
        const string TAG = "ProgressiveBadges";

        /// <summary>While rewards are claimed and shown, the badges stay as they were.</summary>
        bool isUpdatePaused;
        readonly List<ProgressiveBadgesNotification> waiting = [];
        bool isAsked;

        /// <summary>How many levels wait to be collected.</summary>
        public AmountNotificationCounter NotificationCounter { get; } = new();

        /// <summary>By the name of their statistic.</summary>
        public Dictionary<string, ProgressiveBadgeModel> PlayerProgressiveBadgeModels { get; } = [];

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.MainScreenWindowManager.AddProfileNotification(NotificationCounter);
            Game.MainScreenWindowManager.AddTip(() =>
                NotificationCounter.GetAmountNotification() > 0
                    ? new(
                        Pull.Ready,
                        "medal",
                        Phrasel.GetPhrasel("badges.tip"),
                        Phrasel.GetPhrasel("badges.tipWhy"),
                        OpenWhatWaits
                    )
                    : null
            );
            Register<ProgressiveBadgesNotification>(OnProgressiveBadgesNotification);
        }

        /// <summary>The badge itself, with the button that takes what it brings, or where one press takes it for several.</summary>
        void OpenWhatWaits()
        {
            if (Waiting is [var only])
                OpenProgressiveBadgeLevelsWindow(only);
            else
                Game.PlayerManager.OpenMyProfile(ProfileTabs.Profile);
        }

        /// <summary>Those that have something to take.</summary>
        public IReadOnlyList<ProfileWindowProgressiveBadgeElementModel> Waiting
        {
            get
            {
                var profile = Game.PlayerManager.Player.Profile;
                return
                [
                    .. profile
                        .CardProgressiveBadgeElementModels.Concat(profile.OtherProgressiveBadgeElementModels)
                        .Where(badge => badge.GetAmountNotification() > 0),
                ];
            }
        }

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            // A beginner has other things to do until he has found the shop.
            NotificationCounter.WithFeatureLock(LockFeatureType.SHOP);
        }

        protected override void OnPlayerInfo(PlayerInfo playerInfo)
        {
            base.OnPlayerInfo(playerInfo);
            if (!isAsked)
            {
                isAsked = true;
                MainThread.Forget(RefreshMyProfileProgressiveBadges());
            }
            BuildBadges();
        }

        public async Task RefreshMyProfileProgressiveBadges()
        {
            var reply = await AskUntilAnswered<ProgressiveBadgesReply>(new ProgressiveBadgesRequest());
            foreach (var badge in reply.badges)
                Take(badge);
            BuildBadges();
        }

        public async Task ClaimRewards(string levelId)
        {
            Log.Info($"Claim rewards for {levelId}", TAG);
            var request = new ProgressiveBadgeClaimRewardRequest { progressiveBadgeLevelId = levelId };
            Game.RewardManager.ShowAndClaim((await SendRequest<ProgressiveBadgeClaimRewardReply>(request)).reward);
        }

        /// <summary>
        /// Whoever asks shows the rewards, and calls <see cref="ResumeProgressiveBadgesNotificationUpdate"/> in any case.
        /// </summary>
        public async Task<List<ClaimableRewardModel>> ClaimAllRewardsSilently(string badgeId)
        {
            isUpdatePaused = true;
            var request = new ProgressiveBadgeClaimRewardsRequest { progressiveBadgeId = badgeId };
            var reply = await SendRequest<ProgressiveBadgeClaimRewardsReply>(request, blockInput: false);
            return reply.rewards.ConvertAll(reward => Game.RewardManager.Create(reward));
        }

        /// <summary>Whoever has gone on meanwhile, and may have cast by now, sees them when he is back on the main screen.</summary>
        public void ShowLater(List<ClaimableRewardModel> rewards) =>
            rewards.ForEach(reward => Game.MessagesManager.AddMessage(new FishRewardMessage(reward, null)));

        /// <summary>True when there was something.</summary>
        public async Task<bool> ClaimAndShowAllRewards(string badgeId)
        {
            var request = new ProgressiveBadgeClaimRewardsRequest { progressiveBadgeId = badgeId };
            var reply = await SendRequest<ProgressiveBadgeClaimRewardsReply>(request);
            await Game.RewardManager.ShowAndClaimAsync(
                reply.rewards.ConvertAll(reward => Game.RewardManager.Create(reward))
            );
            return reply.rewards.Count > 0;
        }

        public void ResumeProgressiveBadgesNotificationUpdate()
        {
            if (!isUpdatePaused)
                return;
            isUpdatePaused = false;
            foreach (var message in waiting.ToArray())
                OnProgressiveBadgesNotification(message);
            waiting.Clear();
        }

        public void OpenProgressiveBadgeLevelsWindow(ProfileWindowProgressiveBadgeElementModel badge) =>
            Game.GameStateMachine.ChangeState<
                ProgressiveBadgeLevelsWindowState,
                ProfileWindowProgressiveBadgeElementModel
            >(badge);

        public void OpenProgressiveBadgeLevelRewardsPopup(RewardContentModel reward) =>
            Game.GameStateMachine.ChangeState<ProgressiveBadgeRewardsPopupWindowState, ProgressiveBadgeRewardsModel>(
                new(reward)
            );

        public void OpenProgressiveBadgePreviewPopup(ProfileCardProgressiveBadgeElementModel badge) =>
            Game.GameStateMachine.ChangeState<
                ProgressiveBadgePreviewWindowState,
                ProfileCardProgressiveBadgeElementModel
            >(badge);

        internal static ProfileWindowProgressiveBadgeElementModel ExampleOf(Game game) =>
            game.PlayerManager.Player.Profile.CardProgressiveBadgeElementModels[0];

        /// <summary>For developers, on servers that obey them.</summary>
        public void SetBadgeProgress(VanityStatType type, int progress)
        {
            Log.Info($"Debug set progress for {type} at value {progress}", TAG);
            PlayerProgressiveBadgeModels.GetValueOrDefault(type.ToString())?.DebugUpdate(progress);
            SendNotification(new DebugProgressiveBadgesSetProgress { type = type, progress = progress });
        }

        /// <inheritdoc cref="SetBadgeProgress"/>
        public void SetBadgeLevel(string levelId)
        {
            Log.Info($"Debug set level active {levelId}", TAG);
            SendNotification(new DebugProgressiveBadgesSetLevel { badgeLevelId = levelId });
        }

        void OnProgressiveBadgesNotification(ProgressiveBadgesNotification message)
        {
            if (isUpdatePaused)
            {
                waiting.Add(message);
                return;
            }
            foreach (var badge in message.badges)
                Take(badge);
        }

        void Take(ProgressiveBadge info)
        {
            if (LiveContent.GetProgressiveBadgeContentModel(info.id) is not { } content)
                return;
            if (PlayerProgressiveBadgeModels.TryGetValue(content.VanityStatId, out var known))
                known.Update(info);
            else
                PlayerProgressiveBadgeModels[content.VanityStatId] = new(content, info);
        }

        /// <summary>Once both the statistics and the badges are known, whichever comes first.</summary>
        void BuildBadges() =>
            NotificationCounter.Add(
                Game.PlayerManager.Player.Profile.UpdateMyProfileProgressiveBadges(PlayerProgressiveBadgeModels)
            );
    }
}
