using Tarnhook.Protocol;
using Goal = Tarnhook.Protocol.QuestGoalTypeEnumProto;
using Only = Tarnhook.Protocol.QuestConditionTypeEnumProto;

namespace Tarnhook.Tests;

/// <summary>Badges for all that can be counted, and achievements whose steps ask for different things.</summary>
sealed class OtherDeeds : IDesignChange
{
    /// <summary>Its steps have little in common, and the first one also pays by itself.</summary>
    public const string Trials = "trials";

    /// <summary>More coins than anybody has.</summary>
    public const int Fortune = 1_000_000_000;

    public void Change(GameModelProto design)
    {
        var like = design.progressiveBadgeTable[0];
        foreach (var type in Enum.GetValues<VanityStatTypeEnumProto>())
        {
            string id = type.ToString();
            if (design.vanityStats.Exists(each => each.id == id))
                continue;
            bool falls = id.StartsWith("BEST_");
            design.vanityStats.Add(
                new()
                {
                    id = id,
                    type = type,
                    enabled = true,
                    descending = falls,
                }
            );
            design.vanityStatTypePhraselTable.Add(new() { id = id, phraselId = like.nameTranslationId });
            var badge = ProtoMessage.Parse<ProgressiveBadgeProto>(like.ToBytes());
            (badge.id, badge.vanityStatId) = (id, id);
            foreach (var (place, level) in badge.levels.Index())
                (level.id, level.threshold) = ($"{id}.{place + 1}", falls ? 100_000 >> place : place);
            design.progressiveBadgeTable.Add(badge);
        }

        Add(design, Trials, new() { goalType = Goal.SUM_SC, value = Fortune }, reward: "badge");
        Add(
            design,
            Trials,
            new() { goalType = Goal.DUEL_FINISHED, value = 1 },
            new() { conditionType = Only.DUEL_RESULT, value = "lose" }
        );
        Add(design, Trials, new() { goalType = Goal.FISHERY_UNLOCK, value = 3 });
        Add(design, "leagues", new() { goalType = Goal.DEVISION_UNLOCK, value = 3 });
        Add(
            design,
            "fused",
            new() { goalType = Goal.SUM_FUSION, value = 1 },
            new() { conditionType = Only.LURE_QUALITY, value = "EPIC" }
        );
        Add(
            design,
            "quests",
            new() { goalType = Goal.SUM_COMPLETED_QUEST, value = 1 },
            new() { conditionType = Only.QUEST_TYPE, value = nameof(Quest.Type.ACHIEVEMENT) }
        );
        Add(
            design,
            "duel-packs",
            new() { goalType = Goal.SUM_OPEN_BOOSTER, value = 1 },
            new() { conditionType = Only.IS_DUEL_BOOSTER, value = "true" }
        );
        Add(
            design,
            "cups",
            new() { goalType = Goal.PARTICIPATE_IN_CHAMPIONSHIP, value = 1 },
            new()
            {
                conditionType = Only.FISHERY_CHAMPIONSHIP,
                value = string.Join(' ', design.fisheryTable.Select(water => water.id)),
            }
        );
    }

    /// <summary>One step more of an achievement.</summary>
    static void Add(
        GameModelProto design,
        string id,
        GoalProto goal,
        ConditionProto? only = null,
        string? reward = null
    )
    {
        var like = design.achievementTable[0];
        if (design.achievementTable.Find(each => each.id == id) is not { } achievement)
            design.achievementTable.Add(achievement = new() { id = id, titleTranslationId = like.titleTranslationId });
        int step = achievement.achievementLevels.Count + 1;
        var quest = new QuestProto
        {
            id = $"{id}.{step}",
            translationId = "achievement.waters",
            goal = goal,
            reward = reward,
        };
        if (only != null)
            quest.conditions.Add(only);
        design.questTable.Add(quest);
        achievement.achievementLevels.Add(
            new()
            {
                order = step,
                questId = quest.id,
                rewardId = like.achievementLevels[0].rewardId,
            }
        );
    }
}
