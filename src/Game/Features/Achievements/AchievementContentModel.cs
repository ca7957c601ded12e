using Tarnhook.Content;
using Tarnhook.Features.Achievements;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Achievements
{
    /// <summary>Something to be proud of, in several steps.</summary>
    public sealed class AchievementContentModel(AchievementProto proto)
        : TranslatableItemContentModel(proto.id, proto.titleTranslationId)
    {
        readonly AchievementLevelContentModel[] achievementLevels =
        [
            .. proto
                .achievementLevels.OrderBy(level => level.order)
                .Select(level => new AchievementLevelContentModel(level)),
        ];

        public int AchievementLevelCount => achievementLevels.Length;

        /// <param name="level">From 0 on.</param>
        public AchievementLevelContentModel GetAchievementLevel(int level) => achievementLevels[level];
    }

    /// <summary>What a step asks for and brings.</summary>
    public sealed class AchievementLevelContentModel(AchievementLevelProto proto)
    {
        public AchievementQuestContentModel Quest { get; } = LiveContent.GetAchievementQuest(proto.questId);
        public RewardContentModel? Reward => LiveContent.GetReward(proto.rewardId)?.Present;
    }
}

namespace Tarnhook.Content
{
    // What the player can be proud of.
    public static partial class LiveContent
    {
        static readonly ContentTable<string, QuestProto, AchievementQuestContentModel> achievementQuests = new(
            36,
            "achievementQuests",
            c => c.questTable,
            r => r.id,
            r => new(r)
        );

        static readonly ContentTable<string, AchievementProto, AchievementContentModel> achievements = new(
            37,
            "achievements",
            c => c.achievementTable,
            r => r.id,
            r => new(r)
        );

        public static IReadOnlyCollection<AchievementContentModel> AllAchievements => achievements.All;

        public static AchievementQuestContentModel GetAchievementQuest(string id) => achievementQuests.Get(id);
    }
}
