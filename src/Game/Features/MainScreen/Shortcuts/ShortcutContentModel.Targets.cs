/*
 * Builds ready-made shortcuts, so that callers needn't know which parameters a kind of target
 * reads. Each method makes a new model of one ShortcutType and puts its arguments, if it has any,
 * in through SetParameter; nothing opens until the result goes to ShortcutManager.Open. A null
 * argument is stored as an empty value, which GetParameter and HasParameter treat as missing, so
 * callers can pass on what they have. The key is taken all the same: SetParameterIfNotExist then
 * leaves it alone, while ReplaceParameter puts a value in.
 */
using Tarnhook.Gear;
using static Tarnhook.Features.MainScreen.ShortcutParameterType;

namespace Tarnhook.Features.MainScreen;

// The ways that code asks for most.
public sealed partial class ShortcutContentModel
{
    /// <summary>
    /// A new instance for each call, as SetParameter and WithContext change the model they are
    /// called on. Opening it does nothing and counts as a success, so no toast comes.
    /// </summary>
    public static ShortcutContentModel Empty() => new(ShortcutType.NONE);

    public static ShortcutContentModel ToDuel(string? fishId, string? fisheryId, string? rarity) =>
        new ShortcutContentModel(ShortcutType.DUEL)
            .SetParameter(FISH_ID, fishId)
            .SetParameter(FISHERY_ID, fisheryId)
            .SetParameter(RARITY, rarity);

    /// <summary>
    /// OpenCardAlbum looks at the fish first, then the lure, then the water: with fish "perch" and
    /// some lure id, the lure id isn't read. With three nulls it prefers the lure that is cheapest
    /// to improve.
    /// </summary>
    public static ShortcutContentModel ToCardAlbum(string? fishId, string? lureId, string? fisheryId) =>
        new ShortcutContentModel(ShortcutType.CARD_ALBUM)
            .SetParameter(FISH_ID, fishId)
            .SetParameter(LURE_ID, lureId)
            .SetParameter(FISHERY_ID, fisheryId);

    public static ShortcutContentModel ToShop() => new(ShortcutType.SHOP);

    public static ShortcutContentModel ToClanWindow() => new(ShortcutType.CLAN_WINDOW);

    public static ShortcutContentModel ToClanPacks() => new(ShortcutType.CLAN_PACK);

    /// <summary>
    /// The gear id decides before the fish, and the fish before the water, whatever the order of
    /// the arguments.
    /// </summary>
    public static ShortcutContentModel ToGearRodWindow(string? fishId, string? extendedGearId, string? fisheryId) =>
        ToGear(fishId, extendedGearId, fisheryId, GearPanelType.RODS);

    public static ShortcutContentModel ToGearPerkWindow(string? fishId, string? extendedGearId, string? fisheryId) =>
        ToGear(fishId, extendedGearId, fisheryId, GearPanelType.PERKS);

    /// <summary>
    /// The panel goes in by its name, since parameters are texts; OpenGearWindow turns the name
    /// back into a GearPanelType.
    /// </summary>
    public static ShortcutContentModel ToSkillTree() =>
        new ShortcutContentModel(ShortcutType.GEAR_WINDOW).SetParameter(
            GEAR_PANEL_TYPE,
            nameof(GearPanelType.SKILL_TREE)
        );

    public static ShortcutContentModel ToChallengeWindow(string? challengeId) =>
        new ShortcutContentModel(ShortcutType.CHALLENGE).SetParameter(CHALLENGE_ID, challengeId);

    /// <summary>
    /// Shares CHALLENGE_ID with the plain challenge, so only the type tells the two apart.
    /// </summary>
    public static ShortcutContentModel ToGrandChallengeWindow(string? challengeId) =>
        new ShortcutContentModel(ShortcutType.GRAND_CHALLENGE).SetParameter(CHALLENGE_ID, challengeId);

    public static ShortcutContentModel ToChampionshipsWindow() => new(ShortcutType.CHAMPIONSHIPS);

    public static ShortcutContentModel ToBattleRoyaleWindow() => new(ShortcutType.BATTLE_ROYALE);

    public static ShortcutContentModel ToSurvivalHub() => new(ShortcutType.SURVIVAL_HUB);

    public static ShortcutContentModel ToMainscreen() => new(ShortcutType.MAINSCREEN);

    public static ShortcutContentModel ToSlotMachine(string? slotMachineId) =>
        new ShortcutContentModel(ShortcutType.SLOT_MACHINE).SetParameter(SLOT_MACHINE_ID, slotMachineId);

    public static ShortcutContentModel ToEventHubWindow(string? eventId) =>
        new ShortcutContentModel(ShortcutType.EVENT_HUB).SetParameter(EVENT_ID, eventId);

    public static ShortcutContentModel ToWheelOfFortuneWindow() => new(ShortcutType.WHEEL_OF_FORTUNE);

    public static ShortcutContentModel ToVillageWindow(string? houseId) =>
        new ShortcutContentModel(ShortcutType.VILLAGE).SetParameter(HOUSE_ID, houseId);

    public static ShortcutContentModel ToArena(string? arenaId) =>
        new ShortcutContentModel(ShortcutType.ARENA).SetParameter(ARENA_ID, arenaId);

    public static ShortcutContentModel ToBoatHub(string? fisheryId) =>
        new ShortcutContentModel(ShortcutType.BOAT_HUB).SetParameter(FISHERY_ID, fisheryId);

    public static ShortcutContentModel ToMonstersHub(string? fisheryId) =>
        new ShortcutContentModel(ShortcutType.MONSTERS_HUB).SetParameter(FISHERY_ID, fisheryId);

    public static ShortcutContentModel ToStandaloneMinigame(string minigameId) =>
        new ShortcutContentModel(ShortcutType.STANDALONE_MINIGAME).SetParameter(STANDALONE_MINIGAME_ID, minigameId);

    /// <summary>
    /// The value isn't opened as it stands: OpenLink sends it to the server and opens the address
    /// that comes back.
    /// </summary>
    public static ShortcutContentModel ToExternalLink(string? linkValue) =>
        new ShortcutContentModel(ShortcutType.LINK).SetParameter(EXTERNAL_LINK, linkValue);

    static ShortcutContentModel ToGear(string? fishId, string? gearId, string? fisheryId, GearPanelType panel) =>
        new ShortcutContentModel(ShortcutType.GEAR_WINDOW)
            .SetParameter(FISH_ID, fishId)
            .SetParameter(EXTENDED_GEAR_ID, gearId)
            .SetParameter(FISHERY_ID, fisheryId)
            .SetParameter(GEAR_PANEL_TYPE, panel.ToString());
}
