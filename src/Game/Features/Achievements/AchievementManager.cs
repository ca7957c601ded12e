using Tarnhook.Content;
using Tarnhook.Features.Achievements;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public AchievementManager AchievementManager { get; private set; } = null!;
        public QuestManager QuestManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Achievements
{
    /// <summary>The player's achievements, and what they pay.</summary>
    public sealed class AchievementManager : AbstractRequestGameManager
    {
        readonly OrderedDictionary<string, AchievementModel> achievements = [];
        readonly Dictionary<string, AchievementQuestModel> achievementQuests = [];

        /// <summary>How many rewards wait.</summary>
        public AmountNotificationCounter NotificationCounter { get; } = new();
        public AchievementsMainModel AchievementsMainModel => new(achievements.Values);

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.MainScreenWindowManager.AddTip(TipOfMedal);
            Game.MainScreenWindowManager.AddPlank(() =>
            {
                var waiting = NotificationCounter.GetAmountNotification();
                var button = LiveContent.Settings.AchievementsButton;
                if (achievements.Count == 0 || button.IsOff || button.OnlyWhileWaiting && waiting == 0)
                    return null;
                return new(Door.Menu, "achievements.title", "trophy", OpenAchievementsWindow)
                {
                    Line = waiting > 0 ? Phrasel.GetPhrasel("achievements.waiting", waiting) : "",
                    Badge = waiting,
                    Lock = LockFeatureType.ACHIEVEMENTS,
                    Picture = button.Icon?.ToDefaultEntry(),
                };
            });
        }

        Tip? TipOfMedal() =>
            achievements.Values.FirstOrDefault(each => each.GetAmountNotification() > 0) is { } ready
                ? new(
                    Pull.Ready,
                    "medal",
                    Phrasel.GetPhrasel("achievements.tip", Phrasel.GetPhrasel(ready.TitleTranslationId)),
                    Phrasel.GetPhrasel("achievements.tipWhy"),
                    OpenAchievementsWindow
                )
                {
                    Count = NotificationCounter.GetAmountNotification(),
                }
                : null;

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            achievements.Clear();
            achievementQuests.Clear();
            foreach (var content in LiveContent.AllAchievements.Where(each => each.AchievementLevelCount > 0))
                achievements[content.Id] = new(content, QuestOf);
            NotificationCounter.WithFeatureLock(LockFeatureType.ACHIEVEMENTS);
            NotificationCounter.Add(achievements.Values);
        }

        protected override void OnPlayerInfo(PlayerInfo playerInfo)
        {
            base.OnPlayerInfo(playerInfo);
            foreach (var info in playerInfo.achievements)
                achievements.GetValueOrDefault(info.id!)?.Update(info);
        }

        public AchievementQuestModel? GetAchievementQuest(string? id) =>
            id is null ? null : achievementQuests.GetValueOrDefault(id);

        public async Task<ClaimableRewardModel> ClaimAchievement(string id)
        {
            var request = new ClaimAchievementRequest { achievementId = id };
            var reply = await SendRequest<ClaimAchievementReply>(request);
            return Game.RewardManager.Create(reply.reward);
        }

        public void OpenAchievementsWindow() =>
            Game.GameStateMachine.ChangeState<AchievementsWindowState, AchievementsMainModel>(AchievementsMainModel);

        /// <summary>Achievements that ask for the same share their progress.</summary>
        AchievementQuestModel QuestOf(AchievementQuestContentModel content)
        {
            if (!achievementQuests.TryGetValue(content.Id, out var quest))
                achievementQuests[content.Id] = quest = new(content);
            return quest;
        }
    }

    /// <summary>Hears how far the quests of the achievements are.</summary>
    public sealed class QuestManager : AbstractRequestGameManager
    {
        public override void OnGameStarted()
        {
            base.OnGameStarted();
            if (Game is not null)
                Register<QuestCompletedMessage>(OnQuestCompletedMessage);
        }

        protected override void OnPlayerInfo(PlayerInfo playerInfo)
        {
            base.OnPlayerInfo(playerInfo);
            foreach (var info in playerInfo.achievementQuest)
                GetAchievementQuest(info.id)?.Update(info);
        }

        public AchievementQuestModel? GetAchievementQuest(string? id) =>
            Game.AchievementManager.GetAchievementQuest(id);

        void OnQuestCompletedMessage(QuestCompletedMessage message)
        {
            if (message.questType == Quest.Type.STORY || GetAchievementQuest(message.questId) is not { } quest)
                return;
            quest.MarkCompleted();
            if (message.reward is not { } record)
                return;
            var reward = Game.RewardManager.Create(record);
            reward.OverrideTitle(
                Phrasel.GetPhrasel("story_quest_title_id").Replace("{story_quest_title}", quest.ConditionTranslation),
                ""
            );
            // It is done in the midst of something else, such as a fight.
            Game.MessagesManager.AddMessage(new FishRewardMessage(reward, null));
        }
    }
}
