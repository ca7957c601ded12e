using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>The baits of one kind that the player has.</summary>
public class BaitModel(BaitContentModel content, BaitLevelContentModel levelContent) : UpdatableModel
{
    int? requiredAmountToUpgradeFromSubscription;

    public string Id => content.Id;
    public IReadOnlyList<RarityEnum> Rarities { get; } = [.. content.Rarities.Select(rarity => (RarityEnum)rarity)];
    public int Level => content.Level;
    public BaitLevelContentModel LevelContent { get; set; } = levelContent;
    public AssetBundleEntryModel Icon => content.Icon;
    public string FishVariantDrawingConfigurationId => content.FishVariantDrawingConfigurationId;
    public float ChangeBonus => content.ChangeBonus;
    public float DefaultComboBonusFraction => content.DefaultComboBonusFraction;
    public bool Enabled => content.Enabled;

    public int Amount
    {
        get;
        private set => UpdateValue(ref field, value);
    }

    public bool IsEquipped
    {
        get;
        private set => UpdateValue(ref field, value);
    }

    /// <summary>It can serve the lure that the player fishes with now.</summary>
    public bool MatchWithEquippedLure
    {
        get;
        private set => UpdateValue(ref field, value);
    }

    /// <summary>So many fish are caught at a time.</summary>
    public int Multiplier { get; private set; } = 1;

    /// <summary>So many make one of the next level.</summary>
    public int RequiredAmountToUpgrade => requiredAmountToUpgradeFromSubscription ?? content.RequiredAmountToUpgrade;
    public bool CanBeUpgraded => RequiredAmountToUpgrade != -1;
    public bool HasEnoughToUpgrade => CanBeUpgraded && Amount >= RequiredAmountToUpgrade;
    public bool IsEquippable => Amount >= 1 && MatchWithEquippedLure;
    public bool IsUpgradableBySubscription => requiredAmountToUpgradeFromSubscription is not null;

    public bool IsRarityType(RarityEnum rarity) => Rarities.Contains(rarity);

    public void Update(Bait record) => Amount = (int)record.amount;

    public void UpdateEquipped(bool isEquipped) => IsEquipped = isEquipped;

    public void UpdateMatchWithEquippedLure(bool matches) => MatchWithEquippedLure = matches;

    public void UpdateMultiplier(int multiplier)
    {
        Multiplier = multiplier;
        NotifyChanged();
    }

    /// <summary>Whether that is news.</summary>
    public bool UpdateRequiredAmountToUpgradeFromSubscription(int? amount) =>
        UpdateValue(ref requiredAmountToUpgradeFromSubscription, amount);
}
