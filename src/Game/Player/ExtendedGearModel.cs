/*
 * Models a fishery's licence: practice points, the premium kind, the upgrade reached, and the perk
 * slots. Update merges the player's own licence from the server, and a second Update fills in
 * somebody else's from a shorter message. Names, icons and upgrades are chosen on each read by the
 * premium flag, so they switch with it. External slots are opened and closed by three separate
 * methods for events, subscription and fishery power. The rods open only when content, player
 * level and fishery all allow it.
 */
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Protocol;

namespace Tarnhook.Player;

/// <summary>A licence as others see it.</summary>
public interface IExtendedGearModel
{
    string Id { get; }
    string TranslationId { get; }
    AssetBundleEntryModel ContestIcon { get; }
    bool IsPremium { get; }
    List<BasePerkModel> Perks { get; }
    bool RodsFullyUnlocked { get; }
}

/// <summary>The player's licence of a fishery: practice makes it better, and it carries the fishery's rods.</summary>
public class ExtendedGearModel : ModelContentItemModel<ExtendedGearContentModel>, IExtendedGearModel
{
    long proficiencyPoints;
    bool isPremium;
    int currentPlayerLevel;

    public ExtendedGearModel(ExtendedGearContentModel contentItem, int playerLevel)
        : base(contentItem)
    {
        LevelLock = new(contentItem.LevelLock, IsBelowLock(playerLevel));
        currentPlayerLevel = playerLevel;
        PerkSlots = contentItem.PerkSlots.ConvertAll(s => new ExtendedGearPerkSlotModel(s, this));
        // Slots are made once and never replaced, so a change in any of them reaches the listeners
        // of the licence for as long as it lives.
        foreach (var slot in PerkSlots)
            slot.Register(NotifyChanged);
    }

    public long ProficiencyPoints
    {
        get => proficiencyPoints;
        private set => UpdateValue(ref proficiencyPoints, value);
    }
    public bool IsPremium
    {
        get => isPremium;
        private set => UpdateValue(ref isPremium, value);
    }

    /// <summary>−1: there is no upgrade yet.</summary>
    public int CurrentUpgradeIndex { get; private set; } = -1;
    public List<ExtendedGearPerkSlotModel> PerkSlots { get; }
    public FisheryModel? Fishery { get; private set; }

    /// <summary>Closed until the player's level opens its rods.</summary>
    public LockFeatureModel LevelLock { get; }

    public override string TranslationId =>
        isPremium ? ContentItem.PremiumTranslationId : ContentItem.BasicTranslationId;
    public override AssetBundleEntryModel? SmallIcon =>
        isPremium ? ContentItem.PremiumSmallIcon : ContentItem.BasicSmallIcon;
    public override AssetBundleEntryModel? LargeIcon =>
        isPremium ? ContentItem.PremiumLargeIcon : ContentItem.BasicLargeIcon;
    public override AssetBundleEntryModel? AssetModel =>
        isPremium ? ContentItem.PremiumAssetModel : ContentItem.BasicAssetModel;
    public AssetBundleEntryModel ContestIcon => isPremium ? ContentItem.PremiumDuelIcon : ContentItem.BasicDuelIcon;
    public AssetBundleEntryModel LineModelAssetBundleEntry =>
        isPremium ? ContentItem.PremiumLine : ContentItem.BaseLine;
    /// <summary>
    /// The two kinds have separate lists, so an index into one says nothing about the other.
    /// </summary>
    public List<ExtendedGearUpgradeContentModel> Upgrades =>
        isPremium ? ContentItem.PremiumUpgrades : ContentItem.Upgrades;
    /// <summary>
    /// An index of −1 gives null here and makes NextUpgrade the first in the list. NextUpgrade also
    /// falls back to this one when the next is external.
    /// </summary>
    public ExtendedGearUpgradeContentModel? CurrentUpgrade => Upgrades.ElementAtOrDefault(CurrentUpgradeIndex);

    /// <summary>At the end the last one again.</summary>
    public ExtendedGearUpgradeContentModel? NextUpgrade =>
        Upgrades.ElementAtOrDefault(CurrentUpgradeIndex + 1) is { } next && !IsExternal(next) ? next : CurrentUpgrade;

    /// <summary>Those that help now: as far as the player has practised, and as his kind of licence has them.</summary>
    public ExtendedGearUpgradeContentModel? ReachedStep =>
        ContentItem.StepsOf(isPremium).FindLast(each => each.ProficiencyNeeded <= proficiencyPoints);
    public PriceContentModel PremiumUpgradePrice => ContentItem.PremiumUpgradePrice;
    public List<ExtendedGearPerkSlotModel> UnlockedPerkSlots => PerkSlots.FindAll(s => s.Unlocked);

    /// <summary>Those that help now: what lies in a place that nobody lends at the moment sleeps.</summary>
    public List<BasePerkModel> Perks =>
        [
            .. PerkSlots
                .Where(s => !s.ContentItem.IsExternalSlot || s.IsExternalSlotActive)
                .Select(s => s.PerkModel)
                .Where(p => p.HasPerk),
        ];
    public List<ExtendedGearPerkContentModel> AvailablePerks => [.. Upgrades.SelectMany(u => u.AvailablePerks)];

    public bool AreRodsLocked => ContentItem.AreRodsLocked;
    /// <summary>
    /// A minimum of −1 means that no level is needed.
    /// </summary>
    public bool RodsUnlockedByLevel =>
        ContentItem.MinLevelToUnlockRods == -1 || currentPlayerLevel >= ContentItem.MinLevelToUnlockRods;
    /// <summary>
    /// False until UpdateFishery has been called.
    /// </summary>
    public bool RodsUnlockedByFishery => Fishery is { IsUnlocked: true };
    public bool RodsFullyUnlocked => !AreRodsLocked && RodsUnlockedByLevel && RodsUnlockedByFishery;

    public void Update(ExtendedGear gear, int playerLevel)
    {
        Lock();
        try
        {
            ProficiencyPoints = gear.profficencyPoints;
            IsPremium = gear.isPremium;
            // Must come after points and premium, which decide the list and how far it is reached.
            // With needs of 0, 100 and 300, 150 points give index 1; if none is reached the result
            // is −1. External upgrades are skipped, as practice does not bring them.
            CurrentUpgradeIndex = Upgrades.FindLastIndex(u =>
                !IsExternal(u) && u.ProficiencyNeeded <= proficiencyPoints
            );
            // Slots that the content does not have are passed over.
            foreach (var slot in gear.unlockedSlots)
                SlotAt(slot.slotIndex)?.SetTimeLocked(false, 0).Update(slot);
            // Runs after the unlocked ones, so a slot named in both lists ends up locked by time.
            foreach (var timeLock in gear.timeLockedSlotLevels)
                SlotAt(timeLock.slotIndex)?.SetTimeLocked(true, timeLock.secondsToUnlock);
            // Every slot is told, even if the server did not mention it, as each depends on the
            // premium flag and the index just set.
            foreach (var slot in PerkSlots)
                slot.Update(isPremium, CurrentUpgradeIndex);
            UpdatePlayerLevel(playerLevel);
        }
        finally
        {
            // An exception while merging must not leave the licence locked.
            Unlock();
        }
    }

    /// <summary>Of somebody else some servers tell only what helps him, not where it lies.</summary>
    public void Update(ExtendedGearSimpleInfo gear)
    {
        Lock();
        IsPremium = gear.isPremium;
        // Perks are paired with slots by position, not by slot index, and pairing stops at the
        // shorter list; slots beyond it keep what they had.
        foreach (var (slot, perk) in PerkSlots.Zip(gear.perkInfo))
        {
            // Otherwise Perks would leave out a perk that happened to be paired with an external
            // slot.
            slot.IsExternalSlotActive = true;
            slot.PerkModel.Update(perk);
        }
        Unlock();
    }

    public void UpdatePlayerLevel(int playerLevel)
    {
        // The level counts twice: this field decides about the rods, LevelLock about the licence
        // itself.
        currentPlayerLevel = playerLevel;
        LevelLock.Locked = IsBelowLock(playerLevel);
    }

    public void UpdateFishery(FisheryModel fisheryModel) => Fishery = fisheryModel;

    public void UpdateEventSlotsStatus(List<string> externalSlots)
    {
        // Touches only event slots, as the two methods below touch only their own kind, so one
        // source cannot close what another has opened. An event slot missing from the list is
        // closed.
        foreach (var slot in PerkSlots.Where(s => s.ContentItem.IsEventSlot))
            slot.IsExternalSlotActive = externalSlots.Contains(slot.ContentItem.Id);
    }

    public void UpdateSubscriptionSlotsStatus(bool isActive)
    {
        foreach (var slot in PerkSlots.Where(s => s.ContentItem.IsSubscriptionSlot))
            slot.IsExternalSlotActive = isActive;
    }

    public void UpdateFisheryPowerSlotsStatus(IReadOnlyCollection<FisheryPowerLicenceSlotRewardModel> rewards)
    {
        foreach (var slot in PerkSlots.Where(s => s.ContentItem.IsFisheryPowerSlot))
            slot.IsExternalSlotActive =
                rewards.FirstOrDefault(r => r.LicenceId == slot.ContentItem.Id) is { IsUnlocked: true };
    }

    public void OverrideModel(AssetBundleEntryModel basic, AssetBundleEntryModel premium) =>
        ContentItem.OverrideModel(basic, premium);

    /// <summary>
    /// The unlock level itself is open: with 10, a player of level 9 is below and one of level 10
    /// is not.
    /// </summary>
    bool IsBelowLock(int playerLevel) => playerLevel < ContentItem.LevelLock.LockStrategy.UnlockValue;

    /// <summary>
    /// Goes by the index in the content, which need not be the position in the list. Null if there
    /// is no such slot.
    /// </summary>
    ExtendedGearPerkSlotModel? SlotAt(int index) => PerkSlots.Find(s => s.ContentItem.SlotIndex == index);

    /// <summary>
    /// Upgrades that come from an event, a subscription or a boat. They can stand in the same list
    /// as the practised ones, so the search for the current and the next upgrade has to sort them
    /// out.
    /// </summary>
    bool IsExternal(ExtendedGearUpgradeContentModel upgrade) =>
        ContentItem.EventUpgrades.Contains(upgrade)
        || ContentItem.SubscriptionUpgrades.Contains(upgrade)
        || ContentItem.BoatUpgrades.Contains(upgrade);
}
