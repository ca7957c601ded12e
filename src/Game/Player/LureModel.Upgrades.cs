using Tarnhook.Content;
using Tarnhook.Gear;

namespace Tarnhook.Player;

// Levels, copies, selling, and the lure's place in the album.
public partial class LureModel
{
    public LureUpgradeContentModel[] Upgrades => Content.Upgrades;
    public override int MaxLevel => Upgrades.Length - 1;
    public bool HasNextUpgrade => Level < MaxLevel;
    public LureUpgradeContentModel CurrentUpgrade => Upgrades[Level];
    public LureUpgradeContentModel? NextUpgrade => HasNextUpgrade ? Upgrades[Level + 1] : null;
    public LureUpgradeContentModel MaxUpgrade => Upgrades[^1];

    /// <summary>The level as the player reads it, from 1 on; 0 for a lure that is not owned.</summary>
    public int ShowLevel => IsAvailable || (Limit.HasUseAmountLimit && Amount > 0) ? Level + 1 : 0;

    /// <summary>The level, as the player reads it, that the copies at hand would reach.</summary>
    public int MaxAvailableUpdate => CheckMaxAvailableUpgradeLevel(0);
    public int CurrentStars => GetStarsAmountPerLevel(Level);
    public int UpgradeStars => HasNextUpgrade ? GetStarsAmountPerLevel(Level + 1) - CurrentStars : 0;

    /// <summary>One copy is the lure itself, so it needs more than the step takes.</summary>
    public bool HasEnoughAmountForUpgrade => NextUpgrade is { } next && Amount > next.FusionQuantity;
    public override UpgradeableStatus UpgradeableStatus => GetUpgradeableStatus(Amount);

    /// <summary>A lure in the dark that can be uncovered now.</summary>
    public bool IsReadyToUncover =>
        IsMysteriousLure && GetMysteriousLureUpgradeableStatus() == UpgradeableStatus.UPGRADEABLE;

    public int RedundantLuresAmount => Math.Max(Amount - 1, 0);
    public bool Multiple => RedundantLuresAmount > 0;
    public virtual SinglePriceContentModel? SellPrice => Content.SellPrice;

    /// <summary>Only spare copies of a lure that needs them no more.</summary>
    public virtual bool IsSellable =>
        LiveContent.SellSettings.SellLuresEnabled
        && IsActive
        && SellPrice is not null
        && !IsMysteriousLure
        && Level == MaxLevel
        && Multiple;
    public bool CanBeSoldCollectively => IsSellable && !IsSpecialLure;
    public virtual int SellableAmount => IsSellable ? RedundantLuresAmount : 0;
    public SinglePriceContentModel? SellAllPrice => SellPrice?.Multiple(RedundantLuresAmount);

    public bool IsVisibleInCardAlbum =>
        Limit.Visible
        && LureLock is not ({ HasDateLock: true } or { HasSecondsSinceRegistrationLock: true })
        && (!IsMysteriousLure || Amount > 0 || Level > 0);

    /// <summary>Larger comes first: the water's own lure, then the rarities in their order.</summary>
    public int OrderInAlbum =>
        ORDER_IN_ALBUM_FIRST
        - Content.Index
        - (IsLimited && !IsMysteriousLure ? 0 : (int)Rarity * ORDER_IN_ALBUM_MULTIPLYING_FACTOR);

    public int GetStarsAmountPerLevel(int lvl) =>
        LiveContent.GetLureStarsPerLevel(Content.StarsPerLureUpgradeLevelId, lvl);

    public UpgradeableStatus GetUpgradeableStatus(int amount) =>
        IsActive && NextUpgrade is { } next && amount >= next.FusionQuantity + (IsUncovered ? 1 : 0)
            ? UpgradeableStatus.UPGRADEABLE
            : UpgradeableStatus.NOT_UPGRADEABLE;

    /// <summary>To uncover a lure, as many copies as the step takes are enough.</summary>
    public UpgradeableStatus GetMysteriousLureUpgradeableStatus() =>
        IsActive && NextUpgrade is { } next && Amount >= next.FusionQuantity
            ? UpgradeableStatus.UPGRADEABLE
            : UpgradeableStatus.NOT_UPGRADEABLE;

    /// <summary>The level, as the player reads it, that the copies would reach with so many more.</summary>
    public int CheckMaxAvailableUpgradeLevel(int amountToAdd)
    {
        var remaining = Amount + amountToAdd;
        for (var next = ShowLevel; next < Upgrades.Length; next++)
        {
            if (remaining <= Upgrades[next].FusionQuantity)
                return next;
            remaining -= Upgrades[next].FusionQuantity;
        }
        return MaxLevel + 1;
    }

    /// <summary>So many more uses further copies bring to a lure from the dark that is uncovered.</summary>
    public int GetUses(int copies) =>
        Upgrades.ElementAtOrDefault(1) is { UsesGain: > 0, FusionQuantity: > 0 } step
            ? copies * step.UsesGain / step.FusionQuantity
            : copies;
}
