using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Tutorials;
using Tarnhook.Features.Village;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public VillageQuestManager VillageQuestManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Village
{
    /// <summary>How far the player is with a quest of the village.</summary>
    public sealed class VillageQuestModel : UpdatableModel
    {
        public enum State
        {
            Active = 0,
            Claimed = 1,
            ReadyToClaim = 2,
        }

        readonly VillageQuestContentModel content;

        public VillageQuestModel(VillageQuestContentModel content, VillageQuest told)
        {
            this.content = content;
            Update(told);
        }

        public int Progress { get; private set; }
        public State CurrentState { get; private set; }
        public string GroupId => content.GroupId;
        public string Id => content.Id;
        public VillageQuestTypeEnum Type => content.Type;
        public int Priority => content.Priority;
        public string Target => content.Target;
        public int Value => content.Value;
        public Assets.AssetBundleEntryModel Icon => content.Icon;
        public string DescriptionId => content.DescriptionId;
        public RewardContentModel? Reward => content.Reward;

        public void Update(VillageQuest told)
        {
            Progress = told.progress;
            CurrentState = Progress < Value ? State.Active : State.ReadyToClaim;
            NotifyChanged();
        }

        public void NotifyClaimed()
        {
            CurrentState = State.Claimed;
            NotifyChanged();
        }
    }

    /// <summary>The quests that are on, the next one to do first.</summary>
    public sealed class ActiveVillageQuestsModel : UpdatableModel, IAmountNotification
    {
        public List<VillageQuestModel> ActiveQuests { get; } = [];
        public VillageQuestModel? MainQuest => ActiveQuests.FirstOrDefault();

        public int GetAmountNotification() =>
            ActiveQuests.Count(quest => quest.CurrentState == VillageQuestModel.State.ReadyToClaim);

        public VillageQuestModel? GetQuest(string? groupId, string? questId) =>
            ActiveQuests.Find(quest => quest.GroupId == groupId && quest.Id == questId);

        public void Update(List<VillageQuest> told)
        {
            foreach (var record in told)
                if (GetQuest(record.groupId, record.questId) is { } known)
                    known.Update(record);
                // What this version of the design does not know is left out.
                else if (LiveContent.GetVillageQuest(record.groupId, record.questId) is { } content)
                    ActiveQuests.Add(new(content, record));
            ActiveQuests.RemoveAll(quest =>
                !told.Exists(record => record.groupId == quest.GroupId && record.questId == quest.Id)
            );
            ActiveQuests.Sort(Compare);
            NotifyChanged();
        }

        static int Compare(VillageQuestModel a, VillageQuestModel b) =>
            a.Priority != b.Priority ? a.Priority.CompareTo(b.Priority)
            : a.GroupId != b.GroupId ? string.Compare(a.GroupId, b.GroupId, StringComparison.CurrentCulture)
            : string.Compare(a.Id, b.Id, StringComparison.CurrentCulture);

        /// <summary>The server may have taken it off the list already, so the quest itself is told in any case.</summary>
        public void MarkQuestAsClaimed(VillageQuestModel quest)
        {
            ActiveQuests.Remove(quest);
            quest.NotifyClaimed();
            NotifyChanged();
        }
    }

    /// <summary>Claims quests, and shows the way to what they ask for.</summary>
    public sealed class VillageQuestManager : AbstractRequestGameManager
    {
        /// <summary>Seconds that a window may take to make room for the next hint.</summary>
        const float TimeToAppear = 5;

        ArrowHintGroupContentModel? currentHintGroup;
        VillageQuestModel? tutorialQuest;
        int currentHintNumber = -1;
        float givesUpAt;

        public ActiveVillageQuestsModel Model { get; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.ArrowManager.Updated.Add(OnArrowsUpdated);
            Game.ArrowManager.ArrowClicked.Add(OnArrowClicked);
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            Game.ArrowManager.Updated.Remove(OnArrowsUpdated);
            Game.ArrowManager.ArrowClicked.Remove(OnArrowClicked);
        }

        protected override void OnPlayerInfo(PlayerInfo playerInfo)
        {
            base.OnPlayerInfo(playerInfo);
            if (LiveContent.VillageSettings.Enabled)
                Model.Update(playerInfo.activeVillageQuests);
        }

        public async Task<ClaimableRewardModel> ClaimQuest(VillageQuestModel quest, CancellationToken token = default)
        {
            var reply = await SendRequest<ClaimVillageQuestReply>(
                new ClaimVillageQuestRequest { groupId = quest.GroupId, questId = quest.Id },
                token
            );
            Model.MarkQuestAsClaimed(quest);
            return Game.RewardManager.Create(reply.reward);
        }

        public void SetupTutorialQuest(VillageQuestModel quest)
        {
            if (quest.Type == VillageQuestTypeEnum.USE_BAITS)
            {
                // They are used on the water, not here.
                ClearTutorial();
                Game.ShortcutManager.Open(new(ShortcutType.BAIT_PANEL));
                return;
            }
            var wanted = HouseFor(quest);
            if (quest.Type == VillageQuestTypeEnum.UPGRADE_HOUSE && wanted is not null && FirstFor(wanted) is { } first)
            {
                SetupTutorialForHouseLevel(first.Id);
                return;
            }
            Begin(quest.Type, quest.Target, quest);
            if (wanted is { IsOwned: true } house)
                Game.VillageManager.Navigator.FocusOnHouse(house, openUpgrade: false);
            else
                Game.VillageManager.ShowVillage.Invoke();
        }

        /// <summary>The house that has to grow before this one can; none when nothing is in its way.</summary>
        static HouseModel? FirstFor(HouseModel house) =>
            house.IsUpgradable
            && house.CurrentRequirements.OfType<HouseLevelRequirementModel>().FirstOrDefault(each => !each.Fulfilled)
                is { House: var other }
                ? FirstFor(other) ?? other
                : null;

        /// <summary>Leads to a house that is too small, or missing, or to the one that it waits for.</summary>
        public void SetupTutorialForHouseLevel(string houseId)
        {
            ClearTutorial();
            if (!Game.VillageManager.Model.TryGetHouse(houseId, out var wanted))
                return;
            var house = FirstFor(wanted) ?? wanted;
            if (house.IsBuilt)
                Game.VillageManager.Navigator.FocusOnHouse(house, openUpgrade: false);
            else
                Game.VillageManager.Navigator.GoBackToHub();
            Begin(house.IsBuilt ? VillageQuestTypeEnum.UPGRADE_HOUSE : VillageQuestTypeEnum.BUILD_HOUSE, house.Id);
        }

        public void SetupTutorialForResearchField(string fieldId)
        {
            if (Game.LibraryManager.Model is not { IsBuilt: true } library)
                return;
            Game.VillageManager.Navigator.FocusOnHouse(library, openUpgrade: false);
            Begin(VillageQuestTypeEnum.RESEARCH_FIELD, fieldId);
        }

        public void SetupTutorialForResource(string resourceId)
        {
            ClearTutorial();
            if (HouseForResource(resourceId) is not { IsBuilt: true } house)
                return;
            Game.VillageManager.Navigator.FocusOnHouse(house, openUpgrade: false);
            Begin(VillageQuestTypeEnum.GATHER_RESOURCE, resourceId);
        }

        /// <summary>The village points at this quest until something else is looked at.</summary>
        public void SetupPointAtTutorial(VillageQuestModel? quest)
        {
            ClearTutorial();
            if (quest is not null)
                Arrows.SetValue(ArrowVariables.VILLAGE_QUEST_TO_POINT_AT, quest.Id);
        }

        public void ClearPointAtTutorial() => Arrows.SetValue(ArrowVariables.VILLAGE_QUEST_TO_POINT_AT, "");

        public void ClearTutorial()
        {
            (tutorialQuest, currentHintGroup, currentHintNumber) = (null, null, -1);
            Arrows.SetValue(ArrowVariables.VILLAGE_TUTORIAL_QUEST_TYPE, "");
            Arrows.SetValue(ArrowVariables.VILLAGE_TUTORIAL_QUEST_TARGET, "");
            ClearPointAtTutorial();
        }

        void Begin(VillageQuestTypeEnum type, string target, VillageQuestModel? quest = null)
        {
            ClearTutorial();
            tutorialQuest = quest;
            currentHintGroup = LiveContent.ArrowHints.FirstOrDefault(group => Accepts(group, type, target));
            givesUpAt = Timer.TimeFromStart + TimeToAppear;
            Arrows.SetValue(ArrowVariables.VILLAGE_TUTORIAL_QUEST_TYPE, type.ToString());
            Arrows.SetValue(ArrowVariables.VILLAGE_TUTORIAL_QUEST_TARGET, target);
        }

        static bool Accepts(ArrowHintGroupContentModel group, VillageQuestTypeEnum type, string target) =>
            group.Conditions.Find(condition =>
                condition.Variable
                    is {
                        Type: ArrowHintConditionVariableType.GLOBAL,
                        Value: ArrowVariables.VILLAGE_TUTORIAL_QUEST_TYPE,
                    }
            )
                is { Value: { Type: ArrowHintConditionVariableType.RAW } value }
            && value.Value == type.ToString()
            && (type != VillageQuestTypeEnum.GATHER_RESOURCE || group.Id.EndsWith(target, StringComparison.Ordinal));

        HouseModel? HouseFor(VillageQuestModel quest)
        {
            switch (quest.Type)
            {
                case VillageQuestTypeEnum.UPGRADE_HOUSE or VillageQuestTypeEnum.BUILD_HOUSE:
                    Game.VillageManager.Model.TryGetHouse(quest.Target, out var house);
                    return house;
                case VillageQuestTypeEnum.GATHER_RESOURCE:
                    return HouseForResource(quest.Target);
                case VillageQuestTypeEnum.RESEARCH_FIELD:
                    return Game.LibraryManager.Model;
                default:
                    return null;
            }
        }

        /// <summary>A farm that is there already comes before one that is still to be built.</summary>
        HouseModel? HouseForResource(string resourceId) =>
            Game.VillageManager.Model.AllHouses.OfType<FarmModel>()
                .Where(farm =>
                    farm.ProducedResourceType.Id == resourceId && Game.VillageManager.Model.IsHouseActive(farm.Id)
                )
                .OrderByDescending(farm => farm.IsBuilt)
                .FirstOrDefault()
            ?? (HouseModel?)(
                Game.WorkshopManager.WorkshopModel is { } workshop && workshop.ProducesResource(resourceId)
                    ? workshop
                    : null
            );

        /// <summary>Ends when the player leaves the way, or has arrived.</summary>
        void OnArrowsUpdated()
        {
            if (currentHintGroup is null)
                return;
            int visible = currentHintGroup.Hints.FindLastIndex(hint => Game.ArrowManager.Model.IsHintVisible(hint));
            bool isWanted = tutorialQuest is null or { CurrentState: VillageQuestModel.State.Active };
            // While windows above still close, or one opens after a press, the next hint cannot be seen yet.
            if (
                visible < Math.Max(currentHintNumber, 0)
                && currentHintNumber < currentHintGroup.Hints.Count
                && isWanted
                && Timer.TimeFromStart < givesUpAt
            )
                return;
            if (visible < 0 || visible < currentHintNumber || !isWanted)
                ClearTutorial();
            else
                currentHintNumber = visible;
        }

        void OnArrowClicked(ArrowHintContentModel hint)
        {
            if (currentHintGroup?.Hints.Contains(hint) != true)
                return;
            currentHintNumber++;
            givesUpAt = Timer.TimeFromStart + TimeToAppear;
        }
    }
}
