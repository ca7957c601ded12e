using Tarnhook.Protocol;

namespace Tarnhook.Server.Gear.Licences;

// What clients hear of it.
public sealed partial class Licences
{
    /// <summary>Clients ask for news after this many seconds; our news come by themselves.</summary>
    const int RefreshTime = 3600;

    public override void Tell(PlayerInfo info)
    {
        // The client takes them together: whoever tells first, tells all.
        if (info.extendedGears is not null)
            return;
        info.extendedGears = new() { refreshTime = RefreshTime };
        info.extendedGears.extendedGears.AddRange(Player.Travels.Fisheries.Keys.Select(Describe));
    }

    /// <summary>Others see what helps now, not where it lies.</summary>
    public void Tell(ExtendedGearSimpleInfo info, string water)
    {
        if (Waters.GetValueOrDefault(water) is not { } licence)
            return;
        info.isPremium = licence.IsPremium;
        if (IsOpen)
            info.perkInfo.AddRange(
                OpenPlacesOf(water).Where(licence.Perks.ContainsKey).Select(place => Describe(licence.Perks[place]))
            );
    }

    ExtendedGear Describe(string water)
    {
        var licence = Waters.GetValueOrDefault(water) ?? new();
        var told = new ExtendedGear
        {
            id = World.Content.Fisheries[water].eqId,
            profficencyPoints = licence.Points,
            isPremium = licence.IsPremium,
        };
        if (IsOpen)
            foreach (int slot in OpenPlacesOf(water).Union(licence.Perks.Keys))
                told.unlockedSlots.Add(
                    new()
                    {
                        slotIndex = slot,
                        perkInfo = licence.Perks.TryGetValue(slot, out var perk) ? Describe(perk) : null,
                    }
                );
        told.timeLockedSlotLevels.AddRange(
            WaitingPlacesOf(water)
                .Select(each => new PerkSlotTimeLock { slotIndex = each.Slot, secondsToUnlock = each.Seconds })
        );
        return told;
    }

    public static PerkInSlot Describe(OwnedPerk perk)
    {
        var told = new PerkInSlot { perkId = perk.Id };
        told.perkEffects.AddRange(
            perk.Effects.Select(each => new PerkEffect { perkType = each.Key, effect = each.Value })
        );
        return told;
    }
}
