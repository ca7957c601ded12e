using Tarnhook.Content;
using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Village;

// For makers.
public sealed partial class VillageManager
{
    static IEnumerable<string> ResourceIds => LiveContent.VillageSettings.ResourceIds;
    static IEnumerable<string> HouseIds => LiveContent.AllHouseContentModels.Select(house => house.Id);

    [Cheat(CheatTab.FEATURES, 3, "ADD RESOURCE")]
    public void AddResources([From(nameof(ResourceIds))] string resource, int amount = 1000) =>
        Game.PlayerManager.SetEC(resource, amount);

    [Cheat(CheatTab.FEATURES, 4, "CLEAR VILLAGE RESOURCES")]
    public void ClearResources()
    {
        foreach (var resource in Model.Resources.Where(resource => resource.Amount >= 1))
            Game.PlayerManager.SetEC(resource.Id, -(int)resource.Amount);
    }

    [Cheat(CheatTab.FEATURES, 9, "SET_HOUSE_LEVEL")]
    public void DebugSetHouseLevel([From(nameof(HouseIds))] string houseId, int level = 1)
    {
        if (!LiveContent.VillageSettings.Enabled)
            throw new CheatException("Village feature is disabled");
        if (!Model.IsHouseActive(houseId))
            throw new CheatException($"House {houseId} is not active");
        SendNotification(new DebugSetHouseLevel { houseId = houseId, level = (uint)level });
        MainThread.Forget(RefreshHouseDetails(houseId));
    }

    [Cheat(CheatTab.FEATURES, 12, "SET ALL HOUSES LEVEL")]
    public void SetAllHousesLevel(int level = 1)
    {
        foreach (var house in HouseIds.Where(Model.IsHouseActive))
            DebugSetHouseLevel(house, level);
    }
}
