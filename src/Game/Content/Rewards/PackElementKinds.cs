/*
 * Gives each kind of reward content its own class, which passes id, name and icons of the
 * underlying model to PackElementContentModel and states its PackElementType. Overrides appear
 * where a kind departs from the base: event currencies change their look while inactive, some
 * kinds pick another icon, and two sort in their own way. Most objects here are made by the tables
 * of LiveContent and shared, so whatever can change over time is worked out when read.
 */
using Tarnhook.Assets;
using Tarnhook.Features.Buffs;
using Tarnhook.Features.Rewards;
using Tarnhook.Gear;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>A currency, experience or a token.</summary>
public sealed class ResourcePackElementContentModel(ResourceIconProto proto)
    : PackElementContentModel(
        proto.id,
        proto.id.ToLowerInvariant(),
        AssetBundleEntryModel.Create(proto.smallIconAssetBundleEntry),
        AssetBundleEntryModel.Create(proto.largeIconAssetBundleEntry)
    )
{
    /// <summary>
    /// The id of the resource record whose icons stand in for an event currency that is not active.
    /// </summary>
    const string Default = "default";

    public override PackElementType Type => PackElementType.RESOURCE;

    /// <summary>While no event gives it out, such a currency looks like all of them.</summary>
    public bool IsDefaultEventCurrency =>
        LiveContent.GetEventCurrency(Id) is { IsDefaultSpecialCurrency: true } && !IsOneOfActiveEventCurrency;
    public bool IsOneOfActiveEventCurrency => LiveContent.IsEventCurrencyActive(Id);

    /// <summary>
    /// The name from the event currency wins if it is not empty. Otherwise the base name is used,
    /// which is the id in lower case: "EXPERIENCE" gives "experience".
    /// </summary>
    public override string TranslationId =>
        LiveContent.GetEventCurrency(Id) is { TranslationId: { Length: > 0 } name } ? name : base.TranslationId;
    /// <summary>
    /// The choice is made at each read, so the shared object changes its picture when an event
    /// begins or ends and need not be made anew.
    /// </summary>
    public override AssetBundleEntryModel? SmallIcon =>
        IsDefaultEventCurrency ? LiveContent.GetResourcePackElement(Default)?.ownSmallIcon : ownSmallIcon;
    /// <summary>
    /// The base's PackIcon reads this property, so it follows the same switch.
    /// </summary>
    public override AssetBundleEntryModel? LargeIcon =>
        IsDefaultEventCurrency ? LiveContent.GetResourcePackElement(Default)?.ownLargeIcon : ownLargeIcon;

    /// <summary>
    /// Reads the base property, not the override. The lookup of the default icon thus ends after
    /// one step, even if the default record were itself such a currency.
    /// </summary>
    AssetBundleEntryModel? ownSmallIcon => base.SmallIcon;
    AssetBundleEntryModel? ownLargeIcon => base.LargeIcon;

    /// <summary>
    /// Two resources compare by id under the current culture, so their order can vary with the
    /// language settings. Against another kind the base compares the types, and RESOURCE, being 0,
    /// comes before LURE at 2.
    /// </summary>
    public override int CompareTo(object? obj) =>
        obj is ResourcePackElementContentModel other
            ? string.Compare(Id, other.Id, StringComparison.CurrentCulture)
            : base.CompareTo(obj);
}

/// <summary>A fishing licence.</summary>
public sealed class ExtendedGearPackElementContentModel(ExtendedGearContentModel gear)
    : PackElementContentModel(gear.Id, gear.TranslationId, gear.ExtendedGearPackIcon, gear.ExtendedGearPackIcon)
{
    /// <summary>
    /// The table for PREMIUM_GEAR makes this class too, so an element found under that kind also
    /// reports GEAR here.
    /// </summary>
    public override PackElementType Type => PackElementType.GEAR;
}

/// <summary>A card of a lure.</summary>
public sealed class LurePackElementContentModel(LureContentModel lure)
    : PackElementContentModel(lure.Id, lure.TranslationId, lure.LargeIcon, lure.LargeIcon)
{
    public override PackElementType Type => PackElementType.LURE;
    /// <summary>
    /// A reward shows the fish here, while SmallIcon and LargeIcon both keep the picture of the
    /// lure.
    /// </summary>
    public override AssetBundleEntryModel? PackIcon => lure.FishIcon;
}

/// <summary>A helper for one fight.</summary>
public sealed class BuffPackElementContentModel(BuffContentModel buff) : PackElementContentModel(buff)
{
    public override PackElementType Type => PackElementType.BUFF;
}

/// <summary>A pack of cards.</summary>
public sealed class BoosterPackElementContentModel(BoosterContentModel booster) : PackElementContentModel(booster)
{
    public override PackElementType Type => PackElementType.BOOSTER;
    public BoosterContentModel Booster => booster;
}

/// <summary>A rod.</summary>
public sealed class RodPackElementContentModel(RodContentModel rod) : PackElementContentModel(rod)
{
    public override PackElementType Type => PackElementType.ROD;
    /// <summary>
    /// A rod without a large icon borrows the small one of its first level. It is null if there is
    /// no such level or the level has no icon.
    /// </summary>
    public override AssetBundleEntryModel? LargeIcon => rod.LargeIcon ?? rod.GetLevel(1)?.SmallIcon;
}

/// <summary>Points towards the next tier of the best customers.</summary>
public sealed class VipPointsPackElementContentModel() : PackElementContentModel(ID, TRANSLATION_ID, null, null)
{
    /// <summary>
    /// The table ignores the id it is asked for, so the element bears this one whatever the reward
    /// wrote.
    /// </summary>
    public const string ID = "vip_point";
    public const string TRANSLATION_ID = "vp";

    /// <summary>
    /// One entry serves both sizes. The base is given null for its icons, so the two overrides
    /// below are what makes the picture appear.
    /// </summary>
    static readonly AssetBundleEntryModel icon = AssetBundleEntryModel.Create("rewards", "vip");

    public override PackElementType Type => PackElementType.VIP_POINTS;
    public override AssetBundleEntryModel? SmallIcon => icon;
    public override AssetBundleEntryModel? LargeIcon => icon;
}

/// <summary>Cards of a rarity that a pack is sure to hold, whatever their fish.</summary>
public sealed class RandomLuresPackElementContentModel(
    BoosterParamsContentModel boosterParams,
    RarityEnumProto rarity,
    AssetBundleEntryModel? icon
) : PackElementContentModel(boosterParams.Id, "", icon, icon)
{
    public override PackElementType Type => PackElementType.RANDOM_LURES;
    /// <summary>
    /// CompareTo swaps the two sides when it compares this, so the greater enum value comes first.
    /// Elements of equal rarity fall back to the base order by type and id.
    /// </summary>
    public RarityEnumProto Rarity => rarity;
    /// <summary>
    /// Asked of the booster at each read and not stored, so it depends on both the booster and the
    /// rarity.
    /// </summary>
    public int Amount => boosterParams.GetAtLeastLureCardsAmountByRarity(rarity);

    /// <summary>The rarest first.</summary>
    public override int CompareTo(object? obj) =>
        obj is RandomLuresPackElementContentModel other && other.Rarity != Rarity
            ? other.Rarity.CompareTo(Rarity)
            : base.CompareTo(obj);
}

/// <summary>The backs of cards by rarity.</summary>
public static class RandomLureIcons
{
    static readonly AssetBundleEntryModel common = Icon("card-common");
    static readonly AssetBundleEntryModel rare = Icon("card-rare");
    static readonly AssetBundleEntryModel epic = Icon("card-epic");
    static readonly AssetBundleEntryModel mythical = Icon("card-mythical");

    /// <summary>
    /// The three highest listed rarities share one card back. A value outside the list gives null,
    /// and an element made with it has no icon.
    /// </summary>
    public static AssetBundleEntryModel? GetIconForRandomLureRarity(RarityEnumProto rarity) =>
        rarity switch
        {
            RarityEnumProto.COMMON => common,
            RarityEnumProto.RARE => rare,
            RarityEnumProto.EPIC => epic,
            RarityEnumProto.MYTHICAL or RarityEnumProto.LEGENDARY or RarityEnumProto.SPECIAL => mythical,
            _ => null,
        };

    static AssetBundleEntryModel Icon(string name) => AssetBundleEntryModel.Create("rewards", name);
}
