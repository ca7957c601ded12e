using Tarnhook.Protocol;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.State;
using Tarnhook.Server.Vanity;

namespace Tarnhook.Server.Achievements
{
    /// <summary>How far the player has come with each achievement.</summary>
    public sealed class AchievementBook : PlayerPart
    {
        /// <summary>Counted over all steps of an achievement, as they ask for the same.</summary>
        public Dictionary<string, long> Progress { get; set; } = [];

        /// <summary>Steps that have been paid.</summary>
        public Dictionary<string, int> Steps { get; set; } = [];

        List<(AchievementProto Design, QuestTask Task)>? all;

        List<(AchievementProto Design, QuestTask Task)> All => all ??= [.. ThoseThatCanBeJudged()];

        /// <summary>One that asks for something else must not cost the player the others.</summary>
        IEnumerable<(AchievementProto, QuestTask)> ThoseThatCanBeJudged()
        {
            foreach (var design in World.Content.Root.achievementTable)
            {
                QuestTask task;
                try
                {
                    task = QuestTask.Of(Quest(design, 0), World.Content);
                }
                catch (NotSupportedException e)
                {
                    World.LogOnce($"Achievement {design.id} is left out: {e.Message}");
                    continue;
                }
                yield return (design, task);
            }
        }

        QuestProto Quest(AchievementProto achievement, int step)
        {
            var levels = achievement.achievementLevels;
            string id = levels[Math.Min(step, levels.Count - 1)].questId;
            return World.Content.Root.questTable.Find(each => each.id == id)!;
        }

        public override void Begin()
        {
            foreach (var (design, task) in All)
                Progress[design.id] = task.StandingOf(Player);
        }

        public override void Mend()
        {
            foreach (var (design, task) in All)
                if (!Progress.ContainsKey(design.id))
                    Progress[design.id] = task.StandingOf(Player);
        }

        public override void Hear(Deed deed)
        {
            foreach (var (design, task) in All)
                if (task.Goal.Count(deed) is > 0 and var more)
                    Progress[design.id] = task.Standing?.Invoke(Player) ?? Progress.GetValueOrDefault(design.id) + more;
        }

        /// <summary>Those with a step that can be claimed.</summary>
        public IEnumerable<string> Ready => All.Where(each => IsReady(each.Design)).Select(each => each.Design.id);

        public ClaimableReward? Claim(string? id)
        {
            var design =
                World.Content.Root.achievementTable.Find(each => each.id == id)
                ?? throw new RefusedException($"no achievement \"{id}\"");
            RefusedException.Unless(IsReady(design), "not done yet");
            int step = Steps.GetValueOrDefault(design.id);
            Steps[design.id] = step + 1;
            return World.Content.Packs.Find(design.achievementLevels[step].rewardId) is { } pack
                ? Player.RewardBook.Make(LookReward.Exchange(Player, pack.packElements), "Achievement")
                : null;
        }

        bool IsReady(AchievementProto design)
        {
            int step = Steps.GetValueOrDefault(design.id);
            return step < design.achievementLevels.Count
                && Progress.GetValueOrDefault(design.id) >= Quest(design, step).goal!.value;
        }

        public override void Tell(PlayerInfo info)
        {
            foreach (var (design, _) in All)
            {
                int step = Steps.GetValueOrDefault(design.id);
                var quest = Quest(design, step);
                info.achievements.Add(
                    new()
                    {
                        id = design.id,
                        questId = quest.id,
                        level = (uint)step,
                        readyToClaim = IsReady(design),
                    }
                );
                info.achievementQuest.Add(
                    new()
                    {
                        id = quest.id,
                        progress = Progress.GetValueOrDefault(design.id),
                        type = Protocol.Quest.Type.ACHIEVEMENT,
                    }
                );
            }
        }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Achievements.AchievementBook AchievementBook => Part<Achievements.AchievementBook>();
    }
}
