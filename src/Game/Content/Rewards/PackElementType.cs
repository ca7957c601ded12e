/*
 * Numbers the kinds of reward content and groups the cosmetic ones. Design records and server
 * messages are cast to these values, so a number must not be changed or used again for another
 * kind.
 */
namespace Tarnhook.Content;

/// <summary>The kinds of things that a reward can hold. The design data uses the same numbers.</summary>
public enum PackElementType
{
    RESOURCE = 0,
    GEAR = 1,
    LURE = 2,
    BUFF = 3,
    BOOSTER = 4,
    TIMED_BOOSTER = 5,
    RANDOM_LURES = 6,
    PREMIUM_GEAR = 7,
    ROD = 8,
    /// <summary>
    /// From here to VANITY_BADGE the numbers form the block that IsVanity tests as a range, so a
    /// kind placed between them counts as vanity.
    /// </summary>
    VANITY_AVATAR = 10,
    VANITY_AVATAR_FRAME = 11,
    VANITY_EMOTE = 12,
    VANITY_GEAR_SKIN = 13,
    VANITY_CARD_BACKGROUND = 14,
    VANITY_CARD_FRAME = 15,
    VANITY_BADGE = 16,
    FORTUNE_WHEEL = 17,
    VIP_POINTS = 18,
    GOLD_PASS = 19,
    SKILL_TOKEN = 20,
    DUEL_HOOK = 21,
    COUPON = 22,
    LINES_SUPPLY = 23,
    BOSS_PASS = 24,
    MAGIC_ITEM = 25,
    LICENCE_VOUCHER = 26,
    BATTLE_PASS_ENERGY = 27,
    EVENT_TAB_UNLOCK_PE = 28,
    SUPERCHARGE_VOUCHER = 29,
    BAIT_PE = 30,
    VANITY_BOAT_SKIN_PE = 31,
    VANITY_BOAT_STICKER_PE = 32,
    VANITY_MONSTER_TROPY_PE = 33,
    FEATURE_PE = 34,
}

/// <summary>The kinds of pack elements that belong together.</summary>
public static class PackElementTypes
{
    /// <summary>
    /// True for 10 to 16, both ends included, and for 31 and 32, which lie apart and must be named
    /// singly. FORTUNE_WHEEL, at 17, falls just outside.
    /// </summary>
    public static bool IsVanity(this PackElementType type) =>
        type
            is (>= PackElementType.VANITY_AVATAR and <= PackElementType.VANITY_BADGE)
                or PackElementType.VANITY_BOAT_SKIN_PE
                or PackElementType.VANITY_BOAT_STICKER_PE;
}
