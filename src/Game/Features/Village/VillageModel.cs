using Tarnhook.Content;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Village;

/// <summary>The village as a whole: its houses, what they need of each other, and what they are built of.</summary>
public sealed class VillageModel : UpdatableModel
{
    [OfPlayer]
    const string DEFAULT_VILLAGE_RESOURCE_ID_KEY = "defaultVillageResourceId";

    readonly OrderedDictionary<string, HouseModel> houses = [];
    readonly Dictionary<string, string> placementToHouseId = [];
    readonly HashSet<string> activeHouses = [];
    IReadOnlyDictionary<string, RequirementModel> requirements = new Dictionary<string, RequirementModel>();

    public List<ResourceModel> Resources { get; private set; } = [];

    /// <summary>The one that the wallet shows first.</summary>
    public string? DefaultResourceId { get; private set; }
    public int MaxParallelHouseUpgrades { get; private set; }
    public int ParallelHouseUpgrades { get; private set; }
    public float UpgradeSpeed { get; private set; }

    public IReadOnlyCollection<HouseModel> AllHouses => houses.Values;

    /// <summary>Those that the server lets stand at the moment.</summary>
    public IReadOnlyCollection<string> ActiveHouses => activeHouses;
    public HouseModel? GetDefaultHouse => houses.Values.FirstOrDefault();
    public bool IsParallelHouseUpgradeAvailable => ParallelHouseUpgrades < MaxParallelHouseUpgrades;

    /// <summary>Somebody is free to work on it.</summary>
    public bool HasHandsFor(HouseModel house) => !house.CountToUpgradeLimit || IsParallelHouseUpgradeAvailable;

    public void AddHouse(HouseModel house)
    {
        houses.Add(house.Id, house);
        NotifyChanged();
    }

    public bool TryGetHouse(string? id, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out HouseModel? house) =>
        houses.TryGetValue(id ?? "", out house);

    public bool TryGetHouseForPlacement(
        string placementId,
        [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out HouseModel? house
    ) => TryGetHouse(placementToHouseId.GetValueOrDefault(placementId), out house);

    public bool IsHouseActive(string id) => activeHouses.Contains(id);

    public bool IsHouseVisible(HouseModel house) =>
        house.Level > 0
        || house.DuringUpgrade
        || house.ShowIfUnavailable
        || house.AllRequirementsExceptPriceFulfilled();

    /// <summary>Those that he has or could have.</summary>
    public IEnumerable<HouseModel> KnownHouses =>
        houses.Values.Where(house => IsHouseActive(house.Id) && IsHouseVisible(house));

    /// <summary>What the list of houses is good for: where all stand, it only leads from one to the other.</summary>
    public string NameOfHouses => KnownHouses.All(house => house.IsOwned) ? "village.houses" : "village.build";

    /// <summary>Those that the player should hear of: he can build them now.</summary>
    public IEnumerable<HouseModel> GetNewHouses() =>
        houses.Values.Where(house =>
            house is { IsNew: true, IsOwned: false }
            && IsHouseActive(house.Id)
            && IsHouseVisible(house)
            && house.AllRequirementsExceptPriceFulfilled()
        );

    public void Update(VillageOverviewReply overview)
    {
        UpdateActiveHouses(overview.availableHouses);
        foreach (var details in overview.houses)
            if (TryGetHouse(details.id, out var house))
                Faults.Run(house, details, static (house, details) => house.Update(details));
        NotifyChanged();
    }

    public void Update(HouseDetails details)
    {
        if (!TryGetHouse(details.id, out var house))
            return;
        house.Update(details);
        NotifyChanged();
    }

    /// <summary>Told as one change.</summary>
    public void Update(GetHouseBonusesReply bonuses)
    {
        Lock();
        // Who does not say how many can build at once means the usual number.
        MaxParallelHouseUpgrades = bonuses.parallelUpgradesSpecified
            ? bonuses.parallelUpgrades
            : LiveContent.VillageSettings.ParallelHouseUpgrades;
        UpgradeSpeed = bonuses.upgradeSpeed;
        UpdateParallelHouseUpgrades();
        UpdateHouseBonuses(bonuses);
        Unlock();
    }

    public void UpdateActiveHouses(IEnumerable<string> ids)
    {
        activeHouses.Clear();
        placementToHouseId.Clear();
        foreach (string id in ids)
            if (TryGetHouse(id, out var house))
            {
                activeHouses.Add(id);
                placementToHouseId[house.PlacementId] = id;
            }
    }

    public void UpdateParallelHouseUpgrades()
    {
        ParallelHouseUpgrades = houses.Values.Count(house => house.DuringUpgrade && house.CountToUpgradeLimit);
        NotifyChanged();
    }

    public void UpdateHouseBonuses(GetHouseBonusesReply bonuses)
    {
        foreach (var house in houses.Values)
            house.Update(bonuses);
    }

    public void SetupVillageResources(ResourcesModel wallet)
    {
        var ids = LiveContent.VillageSettings.ResourceIds;
        Resources = [.. ids.Select(wallet.GetOrCreateResource)];
        string kept = Prefs.Text(DEFAULT_VILLAGE_RESOURCE_ID_KEY);
        DefaultResourceId = ids.Contains(kept) ? kept : ids.FirstOrDefault();
    }

    public void UpdateDefaultResourceId(string id)
    {
        DefaultResourceId = id;
        Prefs.Set(DEFAULT_VILLAGE_RESOURCE_ID_KEY, id);
        Prefs.Flush();
        NotifyChanged();
    }

    public void SetupRequirements(IReadOnlyDictionary<string, RequirementModel> registry, ResourcesModel wallet)
    {
        requirements = registry;
        foreach (var house in houses.Values)
            house.SetupRequirements(this, wallet);
    }

    public void SetupBonuses()
    {
        foreach (var house in houses.Values)
            house.SetupBonuses(this);
    }

    public RequirementModel? GetRequirement(string id)
    {
        if (requirements.TryGetValue(id, out var requirement))
            return requirement;
        Log.Error($"requirement: {id} not present in the dictionary", "Village");
        return null;
    }

    public bool TryGetResource(
        string? id,
        [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out ResourceModel? resource
    ) => (resource = Resources.Find(each => each.Id == id)) is not null;

    public override void Dispose()
    {
        base.Dispose();
        foreach (var house in houses.Values)
            house.Dispose();
        houses.Clear();
    }
}
