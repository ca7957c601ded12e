using Tarnhook.Content;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>The player's baits, for those who only look.</summary>
public interface IBaitsModel
{
    /// <summary>The one that goes on the hook with the next cast.</summary>
    BaitModel? ActiveBait { get; }

    /// <summary>The lure in use could do with one, whether or not there is any.</summary>
    bool HasActiveBait { get; }

    /// <summary>By their ids.</summary>
    IReadOnlyDictionary<string, BaitModel> Baits { get; }
}

/// <summary>All kinds of baits, and the one that is taken for each rarity of lures.</summary>
public class BaitsModel : UpdatableModel, IBaitsModel
{
    readonly Dictionary<RarityEnum, BaitModel> equippedBaitPerRarity = [];
    Dictionary<string, BaitModel> baits = [];
    LureModel? equippedLure;

    public BaitModel? ActiveBait { get; private set; }
    public bool HasActiveBait => equippedLure?.Fish is not null;
    public IReadOnlyDictionary<string, BaitModel> Baits => baits;

    /// <summary>One model for each kind that the design has.</summary>
    public void Setup(IEnumerable<BaitContentModel> contents, IEnumerable<BaitLevelContentModel> levels)
    {
        var byLevel = levels.ToDictionarySafe(level => level.Level, level => level);
        baits = contents.ToDictionarySafe(
            content => content.Id,
            // One of a level that nothing is known of brings no colours; the others do.
            content => new BaitModel(content, byLevel.GetValueOrDefault(content.Level) ?? new(new()))
        );
    }

    /// <summary>Kinds that the server does not tell of stay as they are.</summary>
    public void Update(IEnumerable<Bait> records, IReadOnlyCollection<string> equipped)
    {
        foreach (var record in records)
            if (record.id is { } id && baits.TryGetValue(id, out var bait))
                bait.Update(record);
        UpdateEquippedBaits(equipped);
        UpdateActiveBaitMatchingToLure();
        NotifyChanged();
    }

    public void UpdateEquippedLure(LureModel? lure)
    {
        equippedLure = lure;
        UpdateActiveBaitMatchingToLure();
        NotifyChanged();
    }

    public void UpdateMultiplier(int multiplier)
    {
        foreach (var bait in baits.Values)
            bait.UpdateMultiplier(multiplier);
        NotifyChanged();
    }

    /// <param name="amountForLevel">None where the player's subscription says nothing.</param>
    public void UpdateRequiredAmountToUpgradeFromSubscription(Func<int, int?> amountForLevel)
    {
        var isNew = false;
        foreach (var bait in baits.Values)
            isNew |= bait.UpdateRequiredAmountToUpgradeFromSubscription(amountForLevel(bait.Level));
        if (isNew)
            NotifyChanged();
    }

    /// <summary>The lowest level first.</summary>
    public List<BaitModel> GetBaitForLure(LureModel lure) =>
        [.. baits.Values.Where(bait => bait.Enabled && DoesBaitMatchToLure(bait, lure)).OrderBy(bait => bait.Level)];

    /// <summary>Made for lures of this rarity, and able to bring a variant of its fish.</summary>
    public static bool DoesBaitMatchToLure(BaitModel bait, LureModel? lure) =>
        lure?.Fish is { } fish
        && bait.IsRarityType(lure.Rarity.ToRarityEnum())
        && LiveContent
            .GetFishVariantDrawingConfiguration(bait.FishVariantDrawingConfigurationId, canBeNull: true)
            ?.DrawingWeights.Any(weight => weight.variantId is { } id && fish.Variants.ContainsKey(id)) == true;

    /// <summary>Of two for the same rarity the later one counts; both stay marked.</summary>
    void UpdateEquippedBaits(IReadOnlyCollection<string> ids)
    {
        foreach (var bait in baits.Values)
            bait.UpdateEquipped(ids.Contains(bait.Id));
        equippedBaitPerRarity.Clear();
        foreach (var id in ids)
            if (baits.TryGetValue(id, out var bait))
                foreach (var rarity in bait.Rarities)
                    equippedBaitPerRarity[rarity] = bait;
    }

    void UpdateActiveBaitMatchingToLure()
    {
        foreach (var each in baits.Values)
            each.UpdateMatchWithEquippedLure(DoesBaitMatchToLure(each, equippedLure));
        var rarity = equippedLure?.Rarity.ToRarityEnum() ?? RarityEnum.NONE;
        ActiveBait = equippedBaitPerRarity.GetValueOrDefault(rarity) is { IsEquippable: true } bait ? bait : null;
    }
}
