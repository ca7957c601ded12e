/*
 * Answers questions about a shortcut without opening it: whether it leads into play against
 * others, whether the player is still locked out, and which sentence explains a failure.
 * GetTooltipTextOnGoalFail picks a text key by the type, but first asks IsLocked for the shop and
 * FishOf for the card album, as these two may need the general text instead. No state is kept
 * here; locks and content are asked for at each call.
 */
using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;

namespace Tarnhook.Features.MainScreen;

/// <summary>Says why a way is closed.</summary>
public static class ShortcutHelper
{
    /// <summary>For the tooltip of a button whose shortcut could not be opened.</summary>
    public static string GetTooltipTextOnGoalFail(ShortcutContentModel? shortcut)
    {
        var fish = shortcut?.Type == ShortcutType.CARD_ALBUM ? FishOf(shortcut) : null;
        // Nobody is told to look in tomorrow where he can't look in at all yet, nor of a fish without its name.
        var isUsual = shortcut?.Type switch
        {
            ShortcutType.SHOP => IsLocked(shortcut),
            ShortcutType.CARD_ALBUM => fish is null,
            _ => false,
        };
        // A card album shortcut whose FISH_ID is known gets "fish_locked_with_name" with the name
        // of the fish put in. A null shortcut has a null type, for which ReasonFor gives the
        // general text.
        return Phrasel
            .GetPhrasel(isUsual ? "goal_not_available_yet" : ReasonFor(shortcut?.Type))
            .Replace("{fish_name}", fish?.NameText ?? "");
    }

    /// <summary>It leads into play against others.</summary>
    public static bool IsPvPShortcut(ShortcutContentModel shortcut) =>
        shortcut.Type is ShortcutType.DUEL or ShortcutType.BATTLE_ROYALE or ShortcutType.SURVIVAL_HUB;

    /// <summary>The player has not come so far yet.</summary>
    public static bool IsLocked(ShortcutContentModel? shortcut)
    {
        var feature = shortcut?.Type switch
        {
            ShortcutType.DUEL => LockFeatureType.PVP,
            ShortcutType.SHOP => LockFeatureType.SHOP,
            ShortcutType.CLAN_WINDOW => LockFeatureType.CLAN,
            _ => LockFeatureType.NONE,
        };
        // Two locks count: that of the feature and, whatever the type, that of the shop items.
        // With items "a,b" one open item is enough: if a is locked and b is not, the shortcut
        // isn't locked. TryFind gives false only when ids are given and none passes, so a shortcut
        // without SHOP_ITEM_ID isn't held back by it; for a null shortcut the comparison is null
        // == false, which is false.
        return (feature != LockFeatureType.NONE && LockFeature.GetLockModel(feature).Locked)
            || shortcut?.TryFind(
                ShortcutParameterType.SHOP_ITEM_ID,
                id => !ShopHelper.IsLocked(LiveContent.GetShopItem(id)?.LockId),
                out _
            ) == false;
    }

    /// <summary>
    /// A type without a line of its own gets the general text, so a new ShortcutType needs an entry
    /// only when it has its own reason.
    /// </summary>
    static string ReasonFor(ShortcutType? type) =>
        type switch
        {
            ShortcutType.CARD_ALBUM => "fish_locked_with_name",
            ShortcutType.SHOP => "shop_item_not_available",
            ShortcutType.DUEL => "duel_not_available",
            ShortcutType.CHALLENGE => "challenge_not_available",
            ShortcutType.GRAND_CHALLENGE => "gcc_not_available",
            ShortcutType.BATTLE_ROYALE => "battle_royale_not_available",
            ShortcutType.SURVIVAL_HUB => "survival_not_available",
            ShortcutType.EVENT_HUB => "event_not_available",
            ShortcutType.VILLAGE => "no_village_available",
            ShortcutType.BINGO => "bingo_not_available",
            ShortcutType.SLOT_MACHINE => "slot_machine_not_available",
            ShortcutType.WHEEL_OF_FORTUNE => "wof_not_available",
            ShortcutType.CHAIN_OFFER => "vco_not_available",
            ShortcutType.CLAN_PACK => "clan_pack_not_available",
            ShortcutType.STANDALONE_SHOP => "no_standalone_shop_available",
            ShortcutType.SELL_LURES => "no_lures_to_sell_available",
            ShortcutType.SELL_SKILL_TOKENS => "no_skill_tokens_to_sell_available",
            ShortcutType.STARMETER => "no_starmeter_available",
            ShortcutType.BATTLE_PASS => "no_battle_pass_available",
            ShortcutType.NAVIGATION_PANEL => "no_currency_available",
            _ => "goal_not_available_yet",
        };

    static FishContentModel? FishOf(ShortcutContentModel shortcut) =>
        shortcut.GetParameter(ShortcutParameterType.FISH_ID) is { } id
            ? LiveContent.GetFish(id, canBeNull: true)
            : null;
}
