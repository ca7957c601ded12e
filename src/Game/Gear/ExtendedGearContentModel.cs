using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Gear;

/// <summary>The licence of a fishery: its own rod and line, plain and premium, and the places for perks.</summary>
public sealed class ExtendedGearContentModel : ModelItemContentModel, ILiveContentResolveStage
{
    const string LockedHint = "gearLockedInfo";

    readonly ExtendedGearProto proto;
    PerksShuffleContentModel? perksShuffle;

    public ExtendedGearContentModel(ExtendedGearProto proto)
        : base(proto.id, proto.basicTranslationId)
    {
        this.proto = proto;
        BasicDuelIcon = AssetBundleEntryModel.Create(proto.basicContestIconAssetBundleEntry);
        PremiumDuelIcon = AssetBundleEntryModel.Create(proto.premiumContestIconAssetBundleEntry);
        BasicAssetModel = AssetBundleEntryModel.Create(proto.basicGearModelAssetBundleEntry);
        PremiumAssetModel = AssetBundleEntryModel.Create(proto.premiumGearModelAssetBundleEntry);
        ExtendedGearPackIcon = AssetBundleEntryModel.Create(proto.gearPackIcon);
        PremiumUpgradePrice = new(proto.premiumUpgradePrice);
        PremiumLine = AssetBundleEntryModel.Create(proto.premiumLineModelAssetBundleEntry);
        BaseLine = AssetBundleEntryModel.Create(proto.lineModelAssetBundleEntry);
        BasicLargeIcon = AssetBundleEntryModel.Create(proto.basicLargeIconAssetBundleEntry);
        BasicSmallIcon = AssetBundleEntryModel.Create(proto.basicSmallIconAssetBundleEntry);
        PremiumLargeIcon = AssetBundleEntryModel.Create(proto.premiumLargeIconAssetBundleEntry);
        PremiumSmallIcon = AssetBundleEntryModel.Create(proto.premiumSmallIconAssetBundleEntry);
        LevelLock = new(new LockStrategyContentModel(LockTypeEnumProto.LVL, proto.minLevelToUnlockRods), LockedHint);
    }

    public AssetBundleEntryModel BasicDuelIcon { get; }
    public AssetBundleEntryModel PremiumDuelIcon { get; }
    public AssetBundleEntryModel BasicAssetModel { get; set; }
    public AssetBundleEntryModel PremiumAssetModel { get; set; }
    public AssetBundleEntryModel ExtendedGearPackIcon { get; }
    public PriceContentModel PremiumUpgradePrice { get; }
    public AssetBundleEntryModel PremiumLine { get; }
    public AssetBundleEntryModel BaseLine { get; }
    public AssetBundleEntryModel BasicLargeIcon { get; }
    public AssetBundleEntryModel BasicSmallIcon { get; }
    public AssetBundleEntryModel PremiumLargeIcon { get; }
    public AssetBundleEntryModel PremiumSmallIcon { get; }
    public string BasicTranslationId => proto.basicTranslationId;
    public string PremiumTranslationId => proto.premiumTranslationId;
    public int PremiumProficiencyMultiplier => proto.profficiencyMultiplier;

    /// <summary>−1: rods are open from the start.</summary>
    public int MinLevelToUnlockRods => proto.minLevelToUnlockRodsSpecified ? proto.minLevelToUnlockRods : -1;
    public bool AreRodsLocked => proto.areRodsLocked;

    /// <summary>The level that opens its rods.</summary>
    public LockFeatureContentModel LevelLock { get; }

    public List<ExtendedGearUpgradeContentModel> Upgrades { get; set; } = [];
    public List<ExtendedGearUpgradeContentModel> PremiumUpgrades { get; set; } = [];
    public List<ExtendedGearUpgradeContentModel> EventUpgrades { get; set; } = [];
    public List<ExtendedGearUpgradeContentModel> SubscriptionUpgrades { get; set; } = [];
    public List<ExtendedGearUpgradeContentModel> BoatUpgrades { get; set; } = [];
    public List<ExtendedGearPerkSlotContentModel> PerkSlots { get; set; } = [];
    public PerksShuffleContentModel PerksShuffle => perksShuffle ??= new(proto.perksShuffle ?? new());

    /// <summary>Finds the upgrades behind its ids and makes a place for a perk of each.</summary>
    public void Resolve()
    {
        EventUpgrades = Find(proto.eventUpgrades);
        SubscriptionUpgrades = Find(proto.subscriptionUpgrades);
        BoatUpgrades = Find(proto.boatUpgrades);
        foreach (var slot in proto.upgrades)
            LiveContent.GetExtendedGearUpgrade(slot.upgradeId).UpdateAvailability(slot.isAvailableForBasic);
        Upgrades = WithOthers(proto.upgrades.Select(u => u.upgradeId));
        PremiumUpgrades = WithOthers(proto.premiumUpgrades);

        PerkSlots = [];
        for (var i = 0; i < Math.Max(Upgrades.Count, PremiumUpgrades.Count); i++)
            if (i < Upgrades.Count && Upgrades[i].IsAvailableForBasic)
                PerkSlots.Add(new(this, Upgrades[i], i, premium: false));
            else if (i < PremiumUpgrades.Count)
                PerkSlots.Add(new(this, PremiumUpgrades[i], i, premium: true));
    }

    /// <summary>What practice brings, the nearest first. The plain licence lacks some of it.</summary>
    public List<ExtendedGearUpgradeContentModel> StepsOf(bool isPremium) =>
        isPremium
            ? [.. PremiumUpgrades.Except(EventUpgrades).Except(SubscriptionUpgrades).Except(BoatUpgrades)]
            : Upgrades.FindAll(each => each.IsAvailableForBasic);

    public void OverrideModel(AssetBundleEntryModel basic, AssetBundleEntryModel premium)
    {
        BasicAssetModel = basic;
        PremiumAssetModel = premium;
    }

    static List<ExtendedGearUpgradeContentModel> Find(IEnumerable<string> ids) =>
        [.. ids.Select(LiveContent.GetExtendedGearUpgrade)];

    List<ExtendedGearUpgradeContentModel> WithOthers(IEnumerable<string> ids) =>
        [.. Find(ids).OrderBy(u => u.ProficiencyNeeded), .. EventUpgrades, .. SubscriptionUpgrades, .. BoatUpgrades];
}

/// <summary>What practice with a licence brings: a bonus, and a place for a perk.</summary>
public sealed class ExtendedGearUpgradeContentModel(ExtendedGearUpgradeProto proto) : IconItemContentModel(proto.id, "")
{
    public const string COMPETITION_PERK_TYPE = "competition.perk";

    List<ExtendedGearPerkContentModel>? availablePerks;

    /// <summary>Both in per cent.</summary>
    public float DamageBonus => proto.damageBonus * 100;
    public float ProbabilityBonus => proto.probabilityBonus * 100;
    public int ProficiencyNeeded => proto.profficiencyNeeded;

    /// <summary>Open without the premium licence.</summary>
    public bool IsAvailableForBasic { get; set; }
    public bool IsCompetition { get; set; } = proto.id.Contains("upgrade4") || proto.id.Contains("gear4");

    /// <summary>The perks that the design data puts there; ids that it does not know are left out.</summary>
    public List<ExtendedGearPerkContentModel> AvailablePerks => availablePerks ??= FindPerks();

    /// <summary>Those of them that the server draws now.</summary>
    public List<ExtendedGearPerkContentModel> AvailableActivePerks { get; private set; } = [];

    /// <summary>An upgrade that names no perks takes every one that fits it.</summary>
    public void SetAvailableActivePerks(List<string> activeIds) =>
        AvailableActivePerks = LiveContent.FindExtendedGearPerks(
            proto.perk.Count > 0
                ? proto.perk.Where(activeIds.Contains)
                : activeIds.Where(id => id == COMPETITION_PERK_TYPE == IsCompetition)
        );

    public ExtendedGearPerkContentModel? RandomPerk =>
        AvailableActivePerks.Count > 0 ? AvailableActivePerks[Random.Shared.Next(AvailableActivePerks.Count)] : null;

    List<ExtendedGearPerkContentModel> FindPerks()
    {
        foreach (var id in proto.perk.Where(id => !LiveContent.HasExtendedGearPerk(id)))
            Log.Error("Perk doesn't exist: " + id, LogTags.GEAR_TAG);
        return LiveContent.FindExtendedGearPerks(proto.perk);
    }

    public void UpdateAvailability(bool flag) => IsAvailableForBasic = flag;
}

/// <summary>A place for a perk.</summary>
public sealed class ExtendedGearPerkSlotContentModel(
    ExtendedGearContentModel extendedGear,
    ExtendedGearUpgradeContentModel upgrade,
    int slotIndex,
    bool premium
)
{
    public string Id => upgrade.Id;
    public int SlotIndex => slotIndex;
    public bool Premium => premium;
    public ExtendedGearContentModel ExtendedGear => extendedGear;
    public ExtendedGearUpgradeContentModel Upgrade => upgrade;
    public bool IsEventSlot => extendedGear.EventUpgrades.Contains(upgrade);
    public bool IsSubscriptionSlot => extendedGear.SubscriptionUpgrades.Contains(upgrade);
    public bool IsFisheryPowerSlot => extendedGear.BoatUpgrades.Contains(upgrade);
    public bool IsExternalSlot => IsEventSlot || IsSubscriptionSlot || IsFisheryPowerSlot;
}

/// <summary>One way to draw perks.</summary>
public sealed class ExtendedGearShuffleContentModel(ExtendedGearShuffleProto proto) : ItemContentModel(proto.id)
{
    public int Amount => proto.amount;
    public bool FreeIfEmpty => proto.freeIfEmpty;

    /// <summary>The only ones that it brings; empty where it can bring any.</summary>
    public IReadOnlyList<string> Rarities => proto.rarities;
    public PriceContentModel ShufflePrice { get; } = new(proto.price);
}

/// <summary>The perks of a licence, and the ways to draw them.</summary>
public sealed class PerksShuffleContentModel(PerksShuffleProto proto)
{
    public IReadOnlyList<ExtendedGearPerkContentModel> AvailablePerks { get; } =
        LiveContent.FindExtendedGearPerks(proto.perks);
    public IReadOnlyList<ExtendedGearShuffleContentModel> Shuffles { get; } =
        proto.shuffles.ConvertAll(LiveContent.GetExtendedGearShuffleContentModel);
}
