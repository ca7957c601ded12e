/*
 * Hands each request about the village to the player's Village or VillageQuests and wraps the
 * result in its reply. The rules are kept there: a RefusedException thrown by them passes through
 * these methods uncaught. Methods of the same name differ by the type of their request, as the
 * SpeedUp methods for houses, orders and fields do. Workshop requests change the queue first and
 * describe it afterwards, so the reply shows the queue as it then stands.
 */
using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Village;

/// <summary>Answers whoever looks at his village, and whoever wants something done there.</summary>
public sealed class VillageHandler : Handler
{
    public VillageOverviewReply Overview(Player player, VillageOverviewRequest request) => player.Village.Overview();

    public GetHouseBonusesReply Bonuses(Player player, GetHouseBonusesRequest request) => player.Village.Bonuses();

    public HouseDetailsReply House(Player player, HouseDetailsRequest request) =>
        new() { house = player.Village.Describe(request.houseId) };

    public HouseUpgradeReply Upgrade(Player player, HouseUpgradeRequest request) =>
        new() { house = player.Village.Upgrade(request.houseId) };

    public SpeedUpHouseUpgradeReply SpeedUp(Player player, SpeedUpHouseUpgradeRequest request) =>
        new() { house = player.Village.SpeedUp(request.houseId) };

    public ClaimAllFarmResourcesReply Harvest(Player player, ClaimAllFarmResourcesRequest request) =>
        player.Village.Harvest();

    public BuyFarmResourcesReply Buy(Player player, BuyFarmResourcesRequest request) =>
        new() { reward = player.Village.Buy(request.houseId, request.multiplier) };

    /// <summary>
    /// Make gives nothing back, so the workshop is described once the order is queued and Plan has
    /// set its end.
    /// </summary>
    public AddItemToWorkshopQueueReply Make(Player player, AddItemToWorkshopQueueRequest request)
    {
        player.Village.Make(request.itemId);
        return new() { workshopDetails = player.Village.DescribeWorkshop() };
    }

    /// <summary>
    /// The slot is a position in the whole queue, ready orders included, just as DescribeWorkshop
    /// lists them.
    /// </summary>
    public RemoveItemFromWorkshopQueueReply TakeBack(Player player, RemoveItemFromWorkshopQueueRequest request)
    {
        player.Village.TakeBack(request.slotIndex);
        return new() { workshopDetails = player.Village.DescribeWorkshop() };
    }

    public ClearWorkshopQueueReply TakeBackAll(Player player, ClearWorkshopQueueRequest request)
    {
        player.Village.TakeBackAll();
        return new() { workshopDetails = player.Village.DescribeWorkshop() };
    }

    public SpeedUpWorkshopItemCraftingReply SpeedUp(Player player, SpeedUpWorkshopItemCraftingRequest request)
    {
        // The reward is made first, because that takes the ready orders out of the queue; a
        // description made earlier would still show them.
        var reward = player.Village.SpeedUpOrder();
        return new() { workshopDetails = player.Village.DescribeWorkshop(), reward = reward };
    }

    /// <summary>
    /// The reward is null when nothing is ready, and the workshop is described all the same.
    /// </summary>
    public ClaimWorkshopItemsReply Fetch(Player player, ClaimWorkshopItemsRequest request)
    {
        var reward = player.Village.Fetch();
        return new() { workshopDetails = player.Village.DescribeWorkshop(), reward = reward };
    }

    public ResearchFieldUpgradeReply Research(Player player, ResearchFieldUpgradeRequest request) =>
        new() { libraryDetails = player.Village.Research(request.fieldId) };

    public SpeedUpResearchFieldUpgradeReply SpeedUp(Player player, SpeedUpResearchFieldUpgradeRequest request) =>
        new() { libraryDetails = player.Village.SpeedUpResearch(request.fieldId) };

    public ClaimVillageQuestReply Claim(Player player, ClaimVillageQuestRequest request) =>
        player.VillageQuests.Claim(request.groupId, request.questId);

    [ForDevelopers]
    public void SetHouse(Player player, DebugSetHouseLevel request) =>
        player.Village.SetHouse(request.houseId ?? "", (int)request.level);

    [ForDevelopers]
    public void SetField(Player player, DebugSetResearchFieldLevel request)
    {
        // The field itself comes before its parents, so an unknown id is refused before a parent
        // is raised.
        player.Village.SetField(request.researchFieldId ?? "", (int)request.level);
        if (request.unlockAllParents)
            player.Village.SetParents(request.researchFieldId!);
    }
}
