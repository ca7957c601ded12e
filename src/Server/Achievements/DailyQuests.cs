using Tarnhook.Protocol;

namespace Tarnhook.Server.Achievements;

sealed class DailyQuests : NotDone
{
    public override IEnumerable<string> In(GameModelProto design)
    {
        foreach (var quest in design.questTable)
            if (quest.goal?.goalType == QuestGoalTypeEnumProto.SUM_COMPLETED_DAILY_QUEST_GROUP)
                yield return $"the achievement with {quest.id} stays where it is: quests come in no groups for a day";
    }
}
