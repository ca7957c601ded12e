using Tarnhook.Protocol;

namespace Tarnhook.Features.MainScreen;

/// <summary>Where a shortcut leads.</summary>
public enum ShortcutType
{
    NONE = 0,
    CARD_ALBUM = 1,
    CHAMPIONSHIPS = 2,
    GEAR_WINDOW = 3,
    CLAN_WINDOW = 4,
    SHOP = 5,
    MAINSCREEN = 6,
    DUEL = 7,
    CHALLENGE = 8,
    GRAND_CHALLENGE = 9,
    BATTLE_ROYALE = 10,
    SURVIVAL_HUB = 11,
    BUY_TOKENS = 12,
    VIRALITY = 13,
    WATCH_MAINSCREEN_AD = 14,
    WATCH_PERK_REROLL_AD = 15,
    EVENT_HUB = 16,
    BONANZA = 17,
    BOSS_HUNT = 18,
    POWER_SCORE = 19,
    BAIT_PANEL = 20,
    VILLAGE = 21,
    BINGO = 22,
    SLOT_MACHINE = 23,
    WHEEL_OF_FORTUNE = 24,
    CHAIN_OFFER = 25,
    CLAN_PACK = 26,
    LINK = 27,
    ARENA = 28,
    STANDALONE_SHOP = 29,
    SELL_LURES = 30,
    SELL_SKILL_TOKENS = 31,
    STARMETER = 32,
    FISH_VARIANT = 33,
    EVENT = 34,
    BATTLE_PASS = 35,
    NAVIGATION_PANEL = 36,
    BOAT_HUB = 37,
    MONSTERS_HUB = 38,
    STANDALONE_MINIGAME = 39,
    OPEN_CUP = 40,
}

/// <summary>What a shortcut may say about its target; always as text.</summary>
public enum ShortcutParameterType
{
    FISH_ID = 1,
    LURE_ID = 2,
    EXTENDED_GEAR_ID = 3,
    FISHERY_ID = 4,
    RARITY = 5,
    CHALLENGE_ID = 6,
    PERK_ID = 7,
    BINGO_ID = 8,
    SLOT_MACHINE_ID = 9,
    SLOT_MACHINE_TYPE = 10,
    SHOP_ITEM_ID = 11,
    GEAR_PANEL_TYPE = 12,
    EVENT_ID = 13,
    HOUSE_ID = 14,
    WHEEL_OF_FORTUNE_ID = 15,
    CHAIN_OFFER_ID = 16,
    URL = 17,
    ARENA_ID = 18,
    SHOP_ID = 19,
    CHALLENGE_TYPE = 20,
    CLAN_PACK_ID = 21,
    VARIANT_ID = 22,
    EXTERNAL_LINK = 23,
    BATTLE_PASS_ID = 24,
    CURRENCY_ID = 25,
    SKIRMISH_ENCOUNTER_ID = 26,
    STANDALONE_MINIGAME_ID = 27,
}

/// <summary>
/// The way to a window, from wherever the player is:
/// <c>new ShortcutContentModel(ShortcutType.CARD_ALBUM).SetParameter(ShortcutParameterType.FISH_ID, "perch")</c>.
/// </summary>
public sealed class ShortcutContentModel(ShortcutType type)
{
    const char SEPARATOR = ',';

    readonly Dictionary<ShortcutParameterType, string> parameters = [];
    readonly HashSet<ShortcutParameterType> multiValueParameters = [];

    public ShortcutContentModel(ShortcutProto? proto)
        : this(Read<ShortcutType>(proto?.type))
    {
        DescriptionId = proto?.descriptionId;
        foreach (var parameter in proto?.parameters ?? [])
            SetParameter(Read<ShortcutParameterType>(parameter.type), parameter.value);
    }

    public ShortcutContentModel(ShortcutModel? message)
        : this(Read<ShortcutType>(message?.type))
    {
        DescriptionId = message?.descriptionId;
        foreach (var parameter in message?.parameters ?? [])
            SetParameter(Read<ShortcutParameterType>(parameter.type), parameter.value);
    }

    /// <summary>A copy, to add to: those of the design data are shared by all who ask for them.</summary>
    public ShortcutContentModel(ShortcutContentModel other)
        : this(other.Type)
    {
        DescriptionId = other.DescriptionId;
        foreach (var (parameter, value) in other.parameters)
            SetParameter(parameter, value);
    }

    public ShortcutType Type => type;
    public bool IsEmpty => type == ShortcutType.NONE;

    /// <summary>The key of a text about the target.</summary>
    public string? DescriptionId { get; }

    public static ShortcutContentModel ToCardAlbum(string? fishId, string? lureId, string? fisheryId) =>
        new ShortcutContentModel(ShortcutType.CARD_ALBUM)
            .SetParameter(ShortcutParameterType.FISH_ID, fishId)
            .SetParameter(ShortcutParameterType.LURE_ID, lureId)
            .SetParameter(ShortcutParameterType.FISHERY_ID, fisheryId);

    /// <summary>A parameter that is given again gets another value beside the first.</summary>
    public ShortcutContentModel SetParameter(ShortcutParameterType parameter, string? value)
    {
        if (parameters.TryGetValue(parameter, out var before))
        {
            multiValueParameters.Add(parameter);
            value = before + SEPARATOR + value;
        }
        return ReplaceParameter(parameter, value);
    }

    /// <summary>An empty value counts as one, too.</summary>
    public ShortcutContentModel SetParameterIfNotExist(ShortcutParameterType parameter, string? value) =>
        parameters.ContainsKey(parameter) ? this : ReplaceParameter(parameter, value);

    public ShortcutContentModel ReplaceParameter(ShortcutParameterType parameter, string? value)
    {
        parameters[parameter] = value ?? "";
        return this;
    }

    /// <summary>None when it is missing or empty.</summary>
    public string? GetParameter(ShortcutParameterType parameter) =>
        parameters.GetValueOrDefault(parameter) is { Length: > 0 } value ? value : null;

    public bool HasParameter(ShortcutParameterType parameter) => GetParameter(parameter) is not null;

    public bool IsMultiValueParameter(ShortcutParameterType parameter) => multiValueParameters.Contains(parameter);

    /// <summary>The values in the order in which they are to be tried.</summary>
    public string[] GetMultiValueParameter(ShortcutParameterType parameter) =>
        parameters.GetValueOrDefault(parameter)?.Split(SEPARATOR) ?? [];

    /// <summary>Names are written exactly; one that nobody knows leads nowhere.</summary>
    static T Read<T>(string? name)
        where T : struct, Enum
    {
        if (string.IsNullOrEmpty(name))
            return default;
        if (Enum.TryParse<T>(name, out var value) && Enum.IsDefined(value) && !char.IsAsciiDigit(name[0]))
            return value;
        Log.Error($"There is no {typeof(T).Name} {name}");
        return default;
    }
}
