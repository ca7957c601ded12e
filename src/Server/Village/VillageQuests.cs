/*
 * Leads the player through groups of quests in which one quest at a time is active, and pays for
 * those that are done. Paid is both the count of finished quests and the index of the present one;
 * Active derives everything from it and from the design. Hear adds up gathered goods and used
 * baits in Counted, while quests about houses and fields read their progress from the village.
 * Claim pays and moves a group on, and CatchUp moves groups on without paying.
 */
using Tarnhook.Protocol;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Village
{
    /// <summary>Small aims that lead through the village, one at a time in each group.</summary>
    public sealed class VillageQuests : PlayerPart
    {
        /// <summary>The quests of each group that have been paid.</summary>
        public Dictionary<string, int> Paid { get; set; } = [];

        /// <summary>What was gathered or used since the present quest of a group began.</summary>
        public Dictionary<string, long> Counted { get; set; } = [];

        /// <summary>A client that hears of no quests has none.</summary>
        public override bool IsAlwaysTold => true;

        /// <summary>
        /// With two quests paid, the index 2 picks the third; past the last one the group drops
        /// out. The query runs anew at each use, so a change to Paid shows at once.
        /// </summary>
        IEnumerable<(VillageQuestGroupProto Group, VillageQuestProto Quest)> Active =>
            from @group in World.Content.Root.villageQuestGroupTable
            where @group.enabled && IsOpen(@group)
            let quest = QuestsOf(@group).ElementAtOrDefault(Paid.GetValueOrDefault(@group.id!))
            where quest != null
            select (@group, quest);

        /// <summary>What is switched off is not counted either.</summary>
        static List<VillageQuestProto> QuestsOf(VillageQuestGroupProto? group) =>
            group?.quests.FindAll(static quest => quest.enabled) ?? [];

        /// <summary>
        /// Paid has to be greater than the index of the quest asked for: one at index 1 needs two
        /// paid. A quest that is not among the enabled ones has index -1, so the group is open.
        /// </summary>
        bool IsOpen(VillageQuestGroupProto group)
        {
            if (group.unlockedBy is not { questGroupId: { } before } condition)
                return true;
            var quests = QuestsOf(World.Content.Root.villageQuestGroupTable.Find(each => each.id == before));
            return Paid.GetValueOrDefault(before) > quests.FindIndex(quest => quest.id == condition.questId);
        }

        /// <summary>
        /// Levels count however early they were reached, so such a quest can be done the moment it
        /// becomes active. Building asks only whether the house stands, so level 3 counts as 1.
        /// </summary>
        long Progress(VillageQuestGroupProto group, VillageQuestProto quest) =>
            quest.type switch
            {
                VillageQuestTypeEnumProto.BUILD_HOUSE => Math.Min(1, Player.Village.LevelOf(quest.target)),
                VillageQuestTypeEnumProto.UPGRADE_HOUSE => Player.Village.LevelOf(quest.target),
                VillageQuestTypeEnumProto.RESEARCH_FIELD => Player.Village.Fields.GetValueOrDefault(quest.target!),
                _ => Counted.GetValueOrDefault(group.id!),
            };

        public override void Hear(Deed deed)
        {
            if (deed.Kind is not (DeedKind.Earned or DeedKind.BaitUsed) || !Player.Has(LockedFeatureType.VILLAGE_LOCK))
                return;
            // Only the present quest of a group gathers. Active reads Paid and not Counted, so
            // writing to Counted does not disturb the loop.
            foreach (var (group, quest) in Active)
                if (
                    quest.type == VillageQuestTypeEnumProto.GATHER_RESOURCE
                        && deed.Kind == DeedKind.Earned
                        && deed.Id == quest.target
                    || quest.type == VillageQuestTypeEnumProto.USE_BAITS && deed.Kind == DeedKind.BaitUsed
                )
                    Counted[group.id!] = Counted.GetValueOrDefault(group.id!) + deed.Amount;
        }

        public ClaimVillageQuestReply Claim(string? groupId, string? questId)
        {
            // When nothing fits, the default pair holds two nulls, and the next line refuses
            // before either is used.
            var (group, quest) = Active.FirstOrDefault(each => each.Group.id == groupId && each.Quest.id == questId);
            RefusedException.Unless(quest != null, $"no quest \"{questId}\"");
            RefusedException.Unless(Progress(group!, quest!) >= quest!.value, "not done yet");
            string id = group!.id!;
            // Moves on before the reply is built, so that newQuest finds the following quest, or
            // null at the end of the group. Counted is cleared because the next quest has to start
            // from 0.
            Paid[id] = Paid.GetValueOrDefault(id) + 1;
            Counted.Remove(id);
            Player.Did(new(DeedKind.QuestEnded, quest.id!) { In = nameof(Quest.Type.STORY) });
            return new()
            {
                reward = Player.RewardBook.Make(quest.rewardId, "VillageQuest"),
                newQuest = Active
                    .Where(each => each.Group.id == id)
                    .Select(each => Describe(each.Group, each.Quest))
                    .FirstOrDefault(),
            };
        }

        /// <summary>For a village that has grown by itself: on to the first quest that asks for something to be built or read.</summary>
        internal void CatchUp()
        {
            // Gathering and bait quests are passed over even when unfinished, others only when
            // done. Each turn moves one group on, until the groups left wait for a house or field;
            // then the default pair has no Group, and the pattern fails.
            while (
                Active.FirstOrDefault(each =>
                    each.Quest.type is VillageQuestTypeEnumProto.GATHER_RESOURCE or VillageQuestTypeEnumProto.USE_BAITS
                    || Progress(each.Group, each.Quest) >= each.Quest.value
                )
                    is { Group.id: { } id }
            )
                Paid[id] = Paid.GetValueOrDefault(id) + 1;
        }

        /// <summary>
        /// Progress is cut at the goal: 7 gathered of 5 is told as 5.
        /// </summary>
        VillageQuest Describe(VillageQuestGroupProto group, VillageQuestProto quest) =>
            new()
            {
                groupId = group.id,
                questId = quest.id,
                progress = (int)Math.Min(Progress(group, quest), quest.value),
            };

        public override void Tell(PlayerInfo info)
        {
            if (Player.Has(LockedFeatureType.VILLAGE_LOCK))
                info.activeVillageQuests.AddRange(Active.Select(each => Describe(each.Group, each.Quest)));
        }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Village.VillageQuests VillageQuests => Part<Village.VillageQuests>();
    }
}
