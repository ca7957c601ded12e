/*
 * Turns a kind and an id into the one shared object that stands for that thing in rewards.
 * GetPackElement picks the PackElementTable of the kind, and Find returns the object it has or
 * makes it from the other content tables. Nothing is made while the data loads: a load only
 * empties the tables, so objects built on old records are not handed out again. The resource icons
 * are the exception, being gathered into a dictionary of their own.
 */
using System.Collections.Frozen;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>
/// Makes the things of one kind that rewards name, each when it is first asked for. A feature whose things can be won
/// declares one beside its other tables.
/// </summary>
/// <param name="create">Nothing for an id that the design data does not have.</param>
public sealed class PackElementTable(PackElementType type, Func<string, PackElementContentModel?> create)
    : ContentTable(int.MaxValue, type.ToString())
{
    /// <summary>
    /// Keyed by id alone, which is enough because a table serves a single kind.
    /// </summary>
    readonly Dictionary<string, PackElementContentModel> elements = [];

    public PackElementType Type => type;

    public PackElementContentModel? Find(string id)
    {
        // Only a thing that was made is stored. An unknown id is tried again on each call, so it
        // costs a lookup every time but is found once the data has it.
        if (!elements.TryGetValue(id, out var element) && create(id) is { } made)
            elements[id] = element = made;
        return element;
    }

    /// <summary>
    /// Both arguments go unused, since create reads the other tables. Dropping the old objects is
    /// what makes the next Find use the new data.
    /// </summary>
    internal override void Build(GameModelProto root, StrippedGameModel kept) => Clear();

    internal override void Clear() => elements.Clear();
}

// What rewards can hold.
public static partial class LiveContent
{
    static readonly ContentRecord<GameModelProto, Dictionary<string, ResourcePackElementContentModel>> resourceIcons =
        new(
            0,
            "resourceIcons",
            c => c,
            c =>
            {
                // Of two icons for one resource the later counts.
                Dictionary<string, ResourcePackElementContentModel> byId = [];
                // Assigning through the indexer lets a repeated id overwrite the earlier icon,
                // where Add would throw.
                foreach (var icon in c!.resourceIconTable)
                    byId[icon.id] = new(icon);
                return byId;
            }
        );

    /// <summary>
    /// Without loaded icons ValueOrNone is null, and the lookup gives null instead of failing.
    /// </summary>
    static readonly PackElementTable resourceElements = new(
        PackElementType.RESOURCE,
        id => resourceIcons.ValueOrNone?.GetValueOrDefault(id)
    );

    static readonly PackElementTable gearElements = new(
        PackElementType.GEAR,
        id => GetExtendedGear(id, canBeNull: true) is { } gear ? new ExtendedGearPackElementContentModel(gear) : null
    );

    /// <summary>
    /// Looks in the same gear table as GEAR but keeps its own objects, so one gear asked for under
    /// both kinds gives two elements.
    /// </summary>
    static readonly PackElementTable premiumGearElements = new(
        PackElementType.PREMIUM_GEAR,
        id => GetExtendedGear(id, canBeNull: true) is { } gear ? new ExtendedGearPackElementContentModel(gear) : null
    );

    static readonly PackElementTable lureElements = new(
        PackElementType.LURE,
        id => GetLure(id, canBeNull: true) is { } lure ? new LurePackElementContentModel(lure) : null
    );

    /// <summary>
    /// The field is read when the lambda runs, not when this table is set up. That matters because
    /// the order in which static fields of a partial class are set across its files is not defined.
    /// </summary>
    static readonly PackElementTable buffElements = new(
        PackElementType.BUFF,
        id => buffs!.Get(id, canBeNull: true) is { } buff ? new BuffPackElementContentModel(buff) : null
    );

    static readonly PackElementTable boosterElements = new(
        PackElementType.BOOSTER,
        id => GetBooster(id, canBeNull: true) is { } booster ? new BoosterPackElementContentModel(booster) : null
    );

    static readonly PackElementTable rodElements = new(
        PackElementType.ROD,
        id => GetRod(id, canBeNull: true) is { } rod ? new RodPackElementContentModel(rod) : null
    );

    /// <summary>
    /// Accepts whatever id comes, so it never gives null. Two different ids would each get an
    /// object of their own.
    /// </summary>
    static readonly PackElementTable vipPointElements = new(
        PackElementType.VIP_POINTS,
        _ => new VipPointsPackElementContentModel()
    );

    /// <summary>
    /// Waits for the first lookup, when the static tables have been set up, and then stays fixed. A
    /// kind takes part by having a PackElementTable among the tables, and needs exactly one, as the
    /// kind is the key.
    /// </summary>
    static readonly Lazy<FrozenDictionary<PackElementType, PackElementTable>> packElements = new(() =>
        tables.Value.OfType<PackElementTable>().ToFrozenDictionary(table => table.Type)
    );

    static readonly LazyContentTable<string, PackProto, RewardContentModel> rewards = new(
        26,
        "rewards",
        c => c.PackTable,
        r => r.id,
        r => new(r)
    );

    /// <summary>The same object for the same kind and id; none when the design data does not have it.</summary>
    public static PackElementContentModel? GetPackElement(PackElementType type, string id)
    {
        // The warning does not stop the call. The lookup below still runs and gives null if the
        // kind has no table.
        if (type is PackElementType.RANDOM_LURES or PackElementType.FORTUNE_WHEEL || !Enum.IsDefined(type))
            Log.Warning($"LiveContent: GetPackElement type '{type}' for id '{id}' invalid!", LogTags.LIVE_CONTENT_TAG);
        return packElements.Value.GetValueOrDefault(type)?.Find(id);
    }

    /// <summary>
    /// Saves callers from naming the kind; null still means that no icon record has this id.
    /// </summary>
    public static PackElementContentModel? GetResourcePackElement(string resourceId) =>
        GetPackElement(PackElementType.RESOURCE, resourceId);

    public static PackElementContentModel? GetResourcePackElement(ResourceType resource) =>
        GetResourcePackElement(resource.Id);

    /// <summary>None for an unknown or empty id.</summary>
    public static RewardContentModel? GetReward(string? id) => rewards.Get(id, canBeNull: true);
}
