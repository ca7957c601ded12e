using Tarnhook.Protocol;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.State;
using Tarnhook.Server.Vanity;

namespace Tarnhook.Server.Achievements
{
    /// <summary>How far the player has come with each achievement.</summary>
    public sealed class AchievementBook : PlayerPart
    {
        const string Source = "Achievement";

        /// <summary>
        /// By the achievement, as all its steps ask for the same. Where one asks for something else, that is counted by the
        /// first quest that does.
        /// </summary>
        public Dictionary<string, long> Progress { get; set; } = [];

        /// <summary>Steps that have been paid.</summary>
        public Dictionary<string, int> Steps { get; set; } = [];

        /// <summary>Quests that have brought what they bring by themselves.</summary>
        public HashSet<string> Completed { get; set; } = [];

        /// <param name="Of">The achievement.</param>
        /// <param name="Key">What its progress is called.</param>
        sealed record Step(string Of, int Number, QuestProto Quest, string? RewardId, string Key, QuestTask Task);

        Dictionary<string, List<Step>>? all;

        Dictionary<string, List<Step>> All =>
            all ??= World
                .Content.Root.achievementTable.Select(design => (design.id, Steps: StepsOf(design)))
                .Where(each => each.Steps.Count > 0)
                .ToDictionary(each => each.id, each => each.Steps);

        /// <summary>None where one asks for what nobody here can judge: that must not cost the player the others.</summary>
        List<Step> StepsOf(AchievementProto design)
        {
            List<Step> steps = [];
            try
            {
                foreach (var level in design.achievementLevels.OrderBy(each => each.order))
                {
                    var quest = World.Content.Root.questTable.Find(each => each.id == level.questId)!;
                    var same = steps.Find(each => AskTheSame(each.Quest, quest));
                    steps.Add(
                        new(
                            design.id,
                            steps.Count,
                            quest,
                            level.rewardId,
                            same?.Key ?? (steps.Count == 0 ? design.id : quest.id),
                            same?.Task ?? QuestTask.Of(quest, World.Content)
                        )
                    );
                }
                return steps;
            }
            catch (Exception e) when (e is NotSupportedException or FormatException)
            {
                World.LogOnce($"Achievement {design.id} is left out: {e.Message}");
                return [];
            }
        }

        static bool AskTheSame(QuestProto one, QuestProto other) =>
            one.goal!.goalType == other.goal!.goalType
            && one.conditions.Select(each => (each.conditionType, each.value))
                .SequenceEqual(other.conditions.Select(each => (each.conditionType, each.value)));

        List<(string Key, QuestTask Task)>? counted;

        /// <summary>Whatever has to be counted, once each.</summary>
        List<(string Key, QuestTask Task)> Counted =>
            counted ??= [.. All.Values.SelectMany(steps => steps).Select(step => (step.Key, step.Task)).Distinct()];

        public override void Begin() => Mend();

        public override void Mend()
        {
            foreach (var (key, task) in Counted)
                if (!Progress.ContainsKey(key))
                    Progress[key] = task.StandingOf(Player);
        }

        public override void Hear(Deed deed)
        {
            foreach (var (key, task) in Counted)
                if (task.Goal.Count(deed) is > 0 and var more)
                {
                    long before = Progress.GetValueOrDefault(key);
                    Progress[key] = Math.Max(before, task.Standing?.Invoke(Player) ?? before + more);
                }
            PayQuests();
        }

        bool IsDone(Step step) => Progress.GetValueOrDefault(step.Key) >= step.Quest.goal!.value;

        /// <summary>The one that he is at; the last one when he has done them all.</summary>
        Step Now(string id) => All[id][Math.Min(Steps.GetValueOrDefault(id), All[id].Count - 1)];

        bool IsReady(string id) => Steps.GetValueOrDefault(id) < All[id].Count && IsDone(Now(id));

        /// <summary>Those with a step that can be claimed.</summary>
        public IEnumerable<string> Ready => All.Keys.Where(IsReady);

        public ClaimableReward? Claim(string? id)
        {
            RefusedException.Unless(id != null && All.ContainsKey(id), $"no achievement \"{id}\"");
            RefusedException.Unless(IsReady(id!), "not done yet");
            var step = Now(id!);
            Steps[id!] = Steps.GetValueOrDefault(id!) + 1;
            PayQuests();
            Player.Did(new(DeedKind.QuestEnded, step.Quest.id) { In = nameof(Quest.Type.ACHIEVEMENT) });
            return World.Content.Packs.Find(step.RewardId) is { } pack
                ? Player.RewardBook.Make(LookReward.Exchange(Player, pack.packElements), Source)
                : null;
        }

        List<Step>? paying;

        /// <summary>What a quest brings by itself comes as soon as he is at it and has done it.</summary>
        void PayQuests()
        {
            paying ??=
            [
                .. All.Values.SelectMany(steps => steps).Where(step => World.Content.Packs.Has(step.Quest.reward)),
            ];
            foreach (var step in paying)
                if (step.Number <= Steps.GetValueOrDefault(step.Of) && IsDone(step) && Completed.Add(step.Quest.id))
                    Player.Send(
                        new QuestCompletedMessage
                        {
                            questId = step.Quest.id,
                            questType = Quest.Type.ACHIEVEMENT,
                            reward = Player.RewardBook.Make(step.Quest.reward, Source),
                        }
                    );
        }

        public override void Tell(PlayerInfo info)
        {
            foreach (string id in All.Keys)
            {
                var step = Now(id);
                info.achievements.Add(
                    new()
                    {
                        id = id,
                        questId = step.Quest.id,
                        level = (uint)Steps.GetValueOrDefault(id),
                        readyToClaim = IsReady(id),
                    }
                );
                info.achievementQuest.Add(
                    new()
                    {
                        id = step.Quest.id,
                        progress = Progress.GetValueOrDefault(step.Key),
                        type = Quest.Type.ACHIEVEMENT,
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
