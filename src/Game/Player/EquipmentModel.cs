/*
 * Keeps track of the licence, lure and buffs in use and passes their changes on as its own. Update
 * looks up the ids from the server in the backpack; the setters and UpdateBuffs then move the
 * NotifyChanged registration from the old models to the new and set the equipped flags. The perk
 * queries combine the licence's perks with the fish of the lure, so they change with either.
 */
using Tarnhook.Features.Buffs;
using Tarnhook.Gear;
using Tarnhook.Protocol;

namespace Tarnhook.Player;

/// <summary>What the player fishes with now. The things themselves are in the backpack.</summary>
public class EquipmentModel : UpdatableModel
{
    readonly List<BuffModel> buffModels = [];
    /// <summary>
    /// Same buffs as in the list, but one for each type: if two share a type, the later id wins
    /// here.
    /// </summary>
    readonly Dictionary<BuffType, BuffModel> buffsByType = [];
    ExtendedGearModel? gearModel;
    LureModel? lureModel;
    BackpackModel? backpack;

    public ExtendedGearModel? ExtendedGearModel
    {
        get => gearModel;
        set => UpdateValue(ref gearModel, Follow(gearModel, value));
    }

    /// <summary>The lure and the one before learn of the change.</summary>
    public LureModel? LureModel
    {
        get => lureModel;
        set
        {
            // Cleared before the new one is set, so that giving the same lure again leaves it
            // equipped.
            if (lureModel is not null)
                lureModel.IsEquipped = false;
            UpdateValue(ref lureModel, Follow(lureModel, value));
            if (value is not null)
                value.IsEquipped = true;
        }
    }

    public RodModel? EquippedRod => backpack?.GetEquippedRod(lureModel);

    /// <summary>In the order of their types.</summary>
    public IReadOnlyList<BuffModel> BuffModels => buffModels;

    public void Update(BackpackModel backpack, Equipment? equipmentProto)
    {
        this.backpack = backpack;
        Lock();
        if (equipmentProto is not null)
        {
            // Only ids that were sent count, so a partial message keeps the rest. An id that the
            // backpack does not know takes the licence off.
            if (equipmentProto.extendedGearIdSpecified)
                ExtendedGearModel = backpack.TryGetExtendedGear(equipmentProto.extendedGearId);
            if (
                equipmentProto.endingSpecified
                && backpack.TryGetLure(equipmentProto.ending) is var lure
                && lure != lureModel
            )
                LureModel = lure;
            // Buffs have no such mark: an empty list takes all of them off.
            UpdateBuffs(backpack, equipmentProto.buffs);
        }
        Unlock();
    }

    /// <summary>
    /// Throws when no buff of the type is in use; ask HasBuffForType first.
    /// </summary>
    public BuffModel GetBuffForType(BuffType type) => buffsByType[type];

    public bool HasBuffForType(BuffType type) => buffsByType.ContainsKey(type);

    public List<string> GetUsedBuffsIds() => [.. buffsByType.Values.Where(b => b.IsEquipped.Value).Select(b => b.Id)];

    public List<BasePerkModel> GetPerksForEquippedLure(bool inPvP) =>
        Perks.FindAll(p => IsForEquippedLure(p) || (inPvP && IsForDuels(p)));

    /// <summary>The perk for the fish that the lure in use brings.</summary>
    public BasePerkModel? FishPerkModel => Perks.Find(IsForEquippedLure);
    public bool IsFishPerkActive => FishPerkModel is not null;
    public BasePerkModel? CompetitivePerkModel => Perks.Find(IsForDuels);

    public bool IsCompetetivePerkActive(bool inCompetition) => inCompetition && CompetitivePerkModel is not null;

    List<BasePerkModel> Perks => gearModel?.Perks ?? [];

    /// <summary>
    /// The fish must be there first: without that check a lure without a fish would match each perk
    /// without one, null against null.
    /// </summary>
    bool IsForEquippedLure(BasePerkModel perk) =>
        lureModel?.Fish is { } fish && ReferenceEquals(perk.PerkModel?.Fish, fish);

    static bool IsForDuels(BasePerkModel perk) => perk.PerkModel?.Type == ExtendedGearPerkType.IN_DUEL;

    void UpdateBuffs(BackpackModel backpack, List<string> ids)
    {
        foreach (var buff in buffModels)
        {
            buff.Unregister(NotifyChanged);
            // A buff that stays in use keeps its flag here, so it does not flicker to false and
            // back.
            buff.IsEquipped.Value = ids.Contains(buff.Id);
        }
        buffModels.Clear();
        buffsByType.Clear();
        // Ids that the backpack does not know give null, and OfType drops them.
        foreach (var buff in ids.Select(backpack.TryGetBuff).OfType<BuffModel>())
        {
            buff.Register(NotifyChanged);
            buff.IsEquipped.Value = true;
            buffModels.Add(buff);
            buffsByType[buff.Type] = buff;
        }
        buffModels.Sort((a, b) => a.Type.CompareTo(b.Type));
    }

    /// <summary>
    /// Unregistering first means that setting the same model again does not register it twice.
    /// Either side may be null.
    /// </summary>
    T? Follow<T>(T? old, T? now)
        where T : UpdatableModel
    {
        old?.Unregister(NotifyChanged);
        now?.Register(NotifyChanged);
        return now;
    }
}
