using Tarnhook.Gear;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

// Lures, rods and licences.
public static partial class LiveContent
{
    // Looked up by the tables below; no feature asks for them.
    static readonly ContentTable<string, LureUpgradeProto, LureUpgradeProto> lureUpgrades = new(
        1,
        "lureUpgrades",
        c => c.lureUpgradeTable,
        r => r.id,
        r => r
    );

    static readonly ContentTable<string, RodPropertiesBasketProto, RodPropertiesBasketProto> rodPropertiesBaskets = new(
        1,
        "rodPropertiesBaskets",
        c => c.rodPropertiesBasketTable,
        r => r.id,
        r => r
    );

    static readonly ContentTable<
        string,
        PropertyRedrawPriceProto,
        PropertyRedrawPriceContentModel
    > propertyRedrawPrices = new(1, "propertyRedrawPrices", c => c.propertyRedrawPriceTable, r => r.id, r => new(r));

    static readonly ContentTable<string, RodModificatorIconProto, RodModificatorIconContentModel> rodModificatorIcons =
        new(1, "rodModificatorIcons", c => c.rodModificatorIconTable, r => r.id, r => new(r));

    static readonly ContentTable<
        string,
        ExtendedGearUpgradeProto,
        ExtendedGearUpgradeContentModel
    > extendedGearUpgrades = new(1, "extendedGearUpgrades", c => c.extendedGearUpgradeTable, r => r.id, r => new(r));

    static readonly ContentTable<string, ExtendedGearPerkProto, ExtendedGearPerkContentModel> extendedGearPerks = new(
        21,
        "extendedGearPerks",
        c => c.extendedGearPerkTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<
        string,
        ExtendedGearShuffleProto,
        ExtendedGearShuffleContentModel
    > extendedGearShuffles = new(22, "extendedGearShuffles", c => c.extendedGearShuffleTable, r => r.id, r => new(r));

    static readonly ContentTable<string, ExtendedGearProto, ExtendedGearContentModel> extendedGears = new(
        23,
        "extendedGears",
        c => c.extendedGearTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<string, LureProto, LureContentModel> lures = new(
        24,
        "lures",
        c => c.lureTable,
        r => r.id,
        r => new(r, lures!.Count)
    );

    static readonly ContentTable<string, RodPropertyProto, RodPropertyContentModel> rodProperties = new(
        28,
        "rodProperties",
        c => c.rodPropertyTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<string, RodProto, RodContentModel> rods = new(
        29,
        "rods",
        c => c.rodTable,
        r => r.id,
        r => new(r)
    );

    static readonly LazyContentTable<string, RodAssetsProto, RodAssetContentModel> rodAssets = new(
        30,
        "rodAssets",
        c => c.RodAssetsTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<string, PredefinedRodProto, PredefinedRodContentModel> predefinedRods = new(
        31,
        "predefinedRods",
        c => c.predefinedRodTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<
        string,
        StarsPerLureUpgradeLevelProto,
        StarsPerLureUpgradeLevelContentModel
    > starsPerLureUpgradeLevel = new(
        41,
        "starsPerLureUpgradeLevel",
        c => c.starsPerLureUpgradeLevelTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<string, LureAssetsProto, LureAssetsContentModel> lureAssets = new(
        129,
        "lureAssets",
        c => c.lureAssetTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentRecord<SellSettingsProto, SellSettingsContentModel> sellSettings = new(
        186,
        "sellSettings",
        c => c.sellSettings,
        r => new(r ?? new())
    );

    static readonly ContentTable<string, LureUpgradesConfigProto, LureUpgradesConfigContentModel> lureUpgradesConfigs =
        new(214, "lureUpgradesConfigs", c => c.lureUpgradesConfigTable, r => r.id, r => new(r));

    public static IReadOnlyCollection<LureContentModel> AllLures => lures.All;
    public static IReadOnlyCollection<ExtendedGearContentModel> AllExtendedGears => extendedGears.All;

    public static SellSettingsContentModel SellSettings => sellSettings.Value;

    public static LureContentModel? GetLure(string? id, bool canBeNull = false) => lures.Get(id, canBeNull);

    public static LureAssetsContentModel GetLureAssets(string id) => lureAssets.Get(id);

    public static LureUpgradesConfigContentModel GetLureUpgradesConfigContentModel(string id) =>
        lureUpgradesConfigs.Get(id);

    /// <summary>Stars of a lure's level; none when the design data says nothing about it.</summary>
    public static int GetLureStarsPerLevel(string? id, int level) =>
        (
            starsPerLureUpgradeLevel.Get(id, canBeNull: true)
            ?? starsPerLureUpgradeLevel.Get("default", canBeNull: true)
        )?.GetStars(level) ?? 0;

    public static RodContentModel? GetRod(string? id, bool canBeNull = false) => rods.Get(id, canBeNull);

    public static RodAssetContentModel? GetRodAssets(string? id, bool canBeNull = false) =>
        rodAssets.Get(id, canBeNull);

    public static PredefinedRodContentModel GetPredefinedRod(string id) => predefinedRods.Get(id);

    public static bool HasPredefinedRod(string id) => predefinedRods.Has(id);

    public static RodPropertyContentModel GetRodProperty(string id) => rodProperties.Get(id);

    public static RodPropertyContentModel? GetRodProperty(string? id, bool canBeNull) =>
        rodProperties.Get(id, canBeNull);

    public static IReadOnlyCollection<ExtendedGearPerkContentModel> AllExtendedGearPerks => extendedGearPerks.All;

    public static ExtendedGearPerkContentModel GetExtendedGearPerk(string id) => extendedGearPerks.Get(id);

    public static bool HasExtendedGearPerk(string id) => extendedGearPerks.Has(id);

    /// <summary>Those of them that the design has.</summary>
    internal static List<ExtendedGearPerkContentModel> FindExtendedGearPerks(IEnumerable<string> ids) =>
        [.. ids.Where(HasExtendedGearPerk).Select(GetExtendedGearPerk)];

    public static ExtendedGearContentModel? GetExtendedGear(string? id, bool canBeNull = false) =>
        extendedGears.Get(id, canBeNull);

    public static ExtendedGearShuffleContentModel GetExtendedGearShuffleContentModel(string id) =>
        extendedGearShuffles.Get(id);

    internal static LureUpgradeProto? FindLureUpgrade(string id) => lureUpgrades.Get(id, canBeNull: true);

    internal static RodPropertiesBasketProto? FindRodPropertiesBasket(string id) =>
        rodPropertiesBaskets.Get(id, canBeNull: true);

    internal static ExtendedGearUpgradeContentModel GetExtendedGearUpgrade(string id) => extendedGearUpgrades.Get(id);

    internal static RodModificatorIconContentModel? GetRodModificatorIcon(string id, bool canBeNull = false) =>
        rodModificatorIcons.Get(id, canBeNull);

    /// <summary>A property without a price of its own costs what the first one does.</summary>
    internal static PropertyRedrawPriceContentModel GetPropertyRedrawPrice(string propertyId)
    {
        if (propertyRedrawPrices.Get(propertyId, canBeNull: true) is { } own)
            return own;
        Log.Error("No property redraw price for id: " + propertyId, LogTags.LIVE_CONTENT_TAG);
        return propertyRedrawPrices.All.First();
    }

    static partial void LinkPredefinedRods()
    {
        // One whose rod the design no longer has is none.
        foreach (
            var rod in predefinedRods.All.Where(rod => Faults.Run(rod, static each => each.InitBaseRod())).ToArray()
        )
            rods.Put(rod.Id, rod);
    }
}
