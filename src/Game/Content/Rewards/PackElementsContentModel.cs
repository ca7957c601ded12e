using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>The things in a reward: all of them in the order in which windows show them, and by kind.</summary>
public sealed class PackElementsContentModel
{
    readonly ILookup<PackElementType, PackAmountElementContentModel> unsorted;
    readonly ILookup<PackElementType, PackAmountElementContentModel> sorted;

    public PackElementsContentModel(IEnumerable<PackElementProto> elements, int priority)
        : this(CreateElements(elements, priority)) { }

    public PackElementsContentModel(IEnumerable<PackElementModel> elements, int priority)
        : this(CreateElements(elements, priority)) { }

    /// <summary>All of them together, with one element for each thing.</summary>
    public PackElementsContentModel(params IEnumerable<PackElementsContentModel> rewards)
        : this(rewards.SelectMany(r => r.PackElementModels).GroupBy(e => e.Pack!).Select(Merge)) { }

    public PackElementsContentModel(IEnumerable<PackAmountElementContentModel> elements)
    {
        // The kind of the thing itself counts: a premium licence is a licence.
        var known = elements.Where(e => Exists(e)).ToList();
        unsorted = known.ToLookup(e => e.Pack!.Type);
        UnsortedPackElementModels = known.FindAll(e => IsShown(e.Pack!.Type));
        PackElementModels = [.. UnsortedPackElementModels.Order()];
        sorted = PackElementModels.ToLookup(e => e.Pack!.Type);
        // A reward that is only a rod would look like none.
        FirstPackElement = PackElementModels.FirstOrDefault() ?? unsorted[PackElementType.ROD].FirstOrDefault();
    }

    public List<PackAmountElementContentModel> PackElementModels { get; }
    public List<PackAmountElementContentModel> UnsortedPackElementModels { get; }
    public PackAmountElementContentModel? FirstPackElement { get; set; }

    public List<PackAmountElementContentModel> ResourcePackElementModels => [.. sorted[PackElementType.RESOURCE]];
    public List<PackAmountElementContentModel> BoosterPackElementModels => [.. sorted[PackElementType.BOOSTER]];
    public List<PackAmountElementContentModel> LurePackElementModels => [.. sorted[PackElementType.LURE]];
    public List<PackAmountElementContentModel> VanityPackElementModels =>
        PackElementModels.FindAll(e => e.Pack!.Type.IsVanity());
    public List<PackAmountElementContentModel> BuffElementModels => [.. unsorted[PackElementType.BUFF]];
    public List<PackAmountElementContentModel> VipPointsElementModels => [.. unsorted[PackElementType.VIP_POINTS]];
    public List<PackAmountElementContentModel> CouponElementModels => [.. unsorted[PackElementType.COUPON]];
    public List<PackAmountElementContentModel> MagicItemElementModels => [.. unsorted[PackElementType.MAGIC_ITEM]];
    public List<PackAmountElementContentModel> ProBaitElementModels => [.. unsorted[PackElementType.BAIT_PE]];

    public PackElementContentModel? FirstBooster => sorted[PackElementType.BOOSTER].FirstOrDefault()?.Pack;

    public static List<PackAmountElementContentModel> CreateElements(
        IEnumerable<PackElementProto> elements,
        int priority
    ) => [.. elements.Select(e => new PackAmountElementContentModel(e, priority))];

    public static List<PackAmountElementContentModel> CreateElements(
        IEnumerable<PackElementModel> elements,
        int priority
    ) => [.. elements.Select(e => new PackAmountElementContentModel(e, priority))];

    /// <summary>The cards that a pack promises, by rarity.</summary>
    public static List<PackElementContentModel> GenerateRandomLuresPacks(BoosterParamsContentModel boosterParams) =>
        [
            .. Enum.GetValues<RarityEnumProto>()
                .Where(rarity => boosterParams.GetAtLeastLureCardsAmountByRarity(rarity) >= 1)
                .Select(rarity => new RandomLuresPackElementContentModel(
                    boosterParams,
                    rarity,
                    RandomLureIcons.GetIconForRandomLureRarity(rarity)
                )),
        ];

    public int GetResourceAmount(ResourceType resource) =>
        sorted[PackElementType.RESOURCE].FirstOrDefault(e => e.PackId == resource.Id)?.TotalAmount ?? 0;

    public bool HasItemWithId(string shopItemId) => PackElementModels.Exists(e => e.PackId == shopItemId);

    /// <summary>Points are counted elsewhere, rods have a window of their own, and an unlocked tab shows itself.</summary>
    static bool IsShown(PackElementType type) =>
        type is not (PackElementType.VIP_POINTS or PackElementType.ROD or PackElementType.EVENT_TAB_UNLOCK_PE);

    static bool Exists(PackAmountElementContentModel element)
    {
        if (element.Pack is not null)
            return true;
        Log.Warning($"A reward holds an unknown {element.Type} '{element.PackId}'", LogTags.LIVE_CONTENT_TAG);
        return false;
    }

    static PackAmountElementContentModel Merge(IGrouping<PackElementContentModel, PackAmountElementContentModel> same)
    {
        var ranges = same.Select(e => e.AmountRange).OfType<MinMaxModel>().ToList();
        return new(
            same.Key.Type,
            same.Key.Id,
            same.Sum(e => e.Amount),
            ranges.Count == 0 ? null : new MinMaxModel(ranges.Sum(r => r.Min), ranges.Sum(r => r.Max)),
            isGold: false,
            same.Min(e => e.Priority)
        );
    }
}
