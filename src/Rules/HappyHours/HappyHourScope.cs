using Tarnhook.Protocol;

namespace Tarnhook.Rules.HappyHours;

/// <summary>Which lures some hours with a bonus are for.</summary>
public static class HappyHourScope
{
    /// <summary>The last place for perks is never made better.</summary>
    const int LastPlace = 3;

    /// <summary>Fish that are named count alone, else the water and the rarity: each of them if none is named.</summary>
    /// <param name="fish">None for a lure that brings any.</param>
    public static bool Covers(this HappyHourEffectProto effect, string? fish, string? water, string? rarity) =>
        effect.fishIds.Count > 0
            ? effect.fishIds.Exists(id => id == fish)
            : effect.IsFor(water)
                && (effect.rarities.Count == 0 || effect.rarities.Exists(each => $"{each}" == rarity));

    public static bool IsFor(this HappyHourEffectProto effect, string? water) =>
        effect.fisheryIds.Count == 0 || effect.fisheryIds.Exists(id => id == water);

    /// <param name="place">For a perk, from 0 on. The design data counts from 1 and names none for all.</param>
    public static bool IsFor(this LicencePerkChanceIncreaseProto more, int place) =>
        place != LastPlace && (more.slotIds.Count == 0 || more.slotIds.Contains((uint)place + 1));
}
