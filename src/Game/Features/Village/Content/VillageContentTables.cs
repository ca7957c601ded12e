using Tarnhook.Features.Village;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

public static partial class LiveContent
{
    static readonly ContentTable<string, HouseProto, HouseContentModel> houses = new(
        149,
        "houses",
        c => c.houseTable,
        r => r.id!,
        r => new(r)
    );
    static readonly ContentTable<string, HouseRequirementProto, HouseRequirementContentModel> houseRequirements = new(
        150,
        "houseRequirements",
        c => c.houseRequirementTable,
        r => r.id!,
        r => new(r)
    );
    static readonly ContentTable<string, FarmProto, FarmContentModel> farms = new(
        151,
        "farms",
        c => c.farmTable,
        r => r.id!,
        r => new(r)
    );
    static readonly ContentRecord<WorkshopProto, WorkshopContentModel> workshop = new(
        152,
        "workshop",
        c => c.workshop,
        r => new(r)
    );
    static readonly ContentTable<string, WorkshopItemProto, WorkshopItemContentModel> workshopItems = new(
        153,
        "workshopItems",
        c => c.workshopItemTable,
        r => r.id!,
        r => new(r)
    );
    static readonly ContentTable<string, ResearchFieldProto, ResearchFieldContentModel> researchFields = new(
        157,
        "researchFields",
        c => c.researchFieldTable,
        r => r.id!,
        r => new(r)
    );
    static readonly ContentTable<
        string,
        ResearchFieldRequirementProto,
        ResearchFieldRequirementContentModel
    > researchFieldRequirements = new(
        158,
        "researchFieldRequirements",
        c => c.researchFieldRequirementTable,
        r => r.id!,
        r => new(r)
    );
    static readonly ContentRecord<ResearchTreeProto, ResearchTreeContentModel> researchTree = new(
        159,
        "researchTree",
        c => c.researchTree,
        r => new(r)
    );
    static readonly ContentRecord<VillageSettingsProto, VillageSettingsContentModel> villageSettings = new(
        160,
        "villageSettings",
        c => c.villageSettings,
        r => new(r ?? new())
    );
    static readonly ContentTable<string, VillageQuestGroupProto, VillageQuestGroupContentModel> villageQuestGroups =
        new(161, "villageQuestGroups", c => c.villageQuestGroupTable, r => r.id!, r => new(r));

    public static VillageSettingsContentModel VillageSettings => villageSettings.Value;
    public static WorkshopContentModel Workshop => workshop.Value;
    public static ResearchTreeContentModel ResearchTree => researchTree.Value;
    public static IReadOnlyCollection<HouseContentModel> AllHouseContentModels => houses.All;
    public static IReadOnlyCollection<HouseRequirementContentModel> AllHouseRequirements => houseRequirements.All;
    public static IReadOnlyCollection<ResearchFieldContentModel> AllResearchFields => researchFields.All;
    public static IReadOnlyCollection<ResearchFieldRequirementContentModel> AllResearchFieldRequirements =>
        researchFieldRequirements.All;
    public static IReadOnlyCollection<WorkshopItemContentModel> AllWorkshopItems => workshopItems.All;
    public static IEnumerable<VillageQuestContentModel> AllVillageQuests =>
        villageQuestGroups.All.SelectMany(group => group.Quests.Values);

    public static FarmContentModel GetFarmContentModel(string houseId) => farms.Get(houseId);

    /// <summary>None for what the design no longer has.</summary>
    public static WorkshopItemContentModel? GetWorkshopItemContentModel(string? itemId) =>
        workshopItems.Get(itemId, canBeNull: true);

    public static VillageQuestContentModel? GetVillageQuest(string? groupId, string? questId) =>
        villageQuestGroups.Get(groupId, canBeNull: true)?.Quests.GetValueOrDefault(questId ?? "");
}
