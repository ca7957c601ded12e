using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Player;

// What the server tells is merged in: what it does not mention stays as it is.
public partial class BackpackModel
{
    public void Update(
        Backpack? backpackProto,
        ExtendedGearsInfo? gearsProto,
        IEnumerable<ActivationElementCollectionInfo> activationElements,
        int playerLevel
    )
    {
        if (activationElements.FirstOrDefault(a => a.type == ActivationElementCollectionInfo.Type.LURE) is { } locks)
            foreach (var lure in lures.Values)
                lure.LureLock = new(locks.elements.Find(l => l.id == lure.Id));
        if (backpackProto is not null)
            Merge(backpackProto);
        Take(
            gearsProto?.extendedGears ?? [],
            (mine, gear) => mine.TryGetExtendedGear(gear.id)?.Update(gear, playerLevel)
        );
    }

    public void Update(List<TimeLimitedLureInfo> limits)
    {
        foreach (var limit in limits)
            TryGetLure(limit.lureId)?.Update(limit);
    }

    /// <summary>What a purse holds depends on it.</summary>
    public int PlayerLevel { get; private set; } = 1;

    public void UpdatePlayerLevel(int playerLevel)
    {
        PlayerLevel = playerLevel;
        foreach (var gear in gears.Values)
            gear.UpdatePlayerLevel(playerLevel);
    }

    public void UpdateExtendedGearEventSlotsStatus(List<string> activeEventSlots)
    {
        foreach (var gear in gears.Values)
            gear.UpdateEventSlotsStatus(activeEventSlots);
    }

    public void UpdateExtendedGearSubscriptionSlotsStatus(bool isActive)
    {
        foreach (var gear in gears.Values)
            gear.UpdateSubscriptionSlotsStatus(isActive);
    }

    /// <summary>Enough power in a water opens more places for perks there.</summary>
    public void UpdateFisheryPowerLicence(
        string fisheryId,
        IReadOnlyCollection<FisheryPowerLicenceSlotRewardModel> places
    ) => gears.Values.FirstOrDefault(gear => gear.Fishery?.Id == fisheryId)?.UpdateFisheryPowerSlotsStatus(places);

    public void UpdateRodModels(List<Rod> rodProtos)
    {
        Take(rodProtos, static (backpack, rod) => backpack.Take(rod));
        RodModelsUpdated.Invoke();
    }

    void Take(Rod rod)
    {
        var id = rod.rodInstanceInfo?.instanceId ?? 0;
        if (rods.TryGetValue(id, out var known))
            known.Update(rod, this);
        else if (Content.LiveContent.GetRod(rod.contentId, canBeNull: true) is not null)
            rods.Add(id, CreateRodModel(rod));
    }

    /// <summary>A rod that is not in the backpack, to show what a reward would bring.</summary>
    public RodModel CreateRodModel(Rod rod) => new(rod, this);

    void Merge(Backpack backpack)
    {
        Lock();
        Take(backpack.lures, static (mine, lure) => mine.TryGetLure(lure.id)?.Update(lure));
        if (backpack.lures.Count > 0)
            LuresUpdated.NotifyChanged();
        UpdateRodModels(backpack.rods);
        Take(backpack.boosters, static (mine, booster) => mine.TryGetBooster(booster.id)?.Update(booster));
        Take(backpack.buffs, static (mine, buff) => mine.TryGetBuff(buff.id)?.Update(buff));

        BoosterCountModel.Amount = boosters.Values.Sum(b => b.Amount);
        NewLureCountModel.Amount = lures.Values.Count(IsNew);
        Unlock();
    }

    /// <summary>One thing that this game does not know must not keep the others away, nor the backpack closed.</summary>
    void Take<T>(List<T> told, Action<BackpackModel, T> merge)
    {
        foreach (var each in told)
            Faults.Run(this, each, merge);
    }

    /// <summary>Lures that can be made better now: for those that the player can't pay, nobody is called.</summary>
    internal void CountUpgrades(PlayerModel player) =>
        LureFusionCountModel.Amount = lures.Values.Count(l =>
            l.UpgradeableStatus == UpgradeableStatus.UPGRADEABLE
            && l.IsVisibleInCardAlbum
            && (
                l.NextUpgrade!.UpgradePrice.DefaultPrice is not { } price
                || new PriceModel(price).IsPriceAffordable(player.Resources)
                || player.FreeUpgrades > 0
            )
        );
}
