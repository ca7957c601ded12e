using Tarnhook.Protocol;

namespace Tarnhook.Rules.Gear;

/// <summary>
/// The one measure for rods: what each strength adds to a minute of fishing, coins and points counting alike, as a part
/// of what heavier fish add. Measured with simulated hands in all waters.
/// </summary>
public static class RodWorth
{
    /// <summary>Of the combo that a rod has by its level.</summary>
    public const float Combo = 0.4f;

    /// <summary>Of its chance to beat a fish with the strike alone.</summary>
    public const float PerfectStrike = 0.7f;

    /// <summary>For less than this share nobody changes.</summary>
    public const float Least = 0.01f;

    /// <summary>
    /// How much more a rod has to bring to take the place of the one in use. Stars are what the player has worked for:
    /// he gives one up only for more than a star brings, some 2 % by itself and 3 % by its property.
    /// </summary>
    public static float ToChange(int level, int usedLevel) =>
        level < usedLevel ? 0.05f
        : level == usedLevel ? Least
        : 0;

    /// <param name="callsAnyFish">A water's own lure, to which any species comes.</param>
    public static float Of(RodModificatorTypeEnumProto strength, bool callsAnyFish) =>
        strength switch
        {
            RodModificatorTypeEnumProto.ROD_WEIGHT_MODIFICATOR => 1,
            RodModificatorTypeEnumProto.ROD_CRITICAL_STRIKE_MODIFICATOR => PerfectStrike,
            RodModificatorTypeEnumProto.ROD_SC_MODIFICATOR_PERCENT => 0.5f,
            RodModificatorTypeEnumProto.ROD_DPS_MODIFICATOR => 0.35f,
            RodModificatorTypeEnumProto.ROD_LINE_STRENGTH_MODIFICATOR => 0.25f,
            RodModificatorTypeEnumProto.ROD_VERY_BIG_FISH_CHANCE => 0.25f,
            RodModificatorTypeEnumProto.ROD_CHANCE_MODIFICATOR => callsAnyFish ? 0.15f : 0.02f,
            RodModificatorTypeEnumProto.ROD_STRIKE_DAMAGE_MODIFICATOR => 0.03f,
            _ => 0,
        };
}
