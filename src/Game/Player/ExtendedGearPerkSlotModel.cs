/*
 * Works out whether a perk place on a licence is locked, empty or full, and which lock holds it.
 * The state is not stored: GetSlotState derives it afresh from the slot's content, the flags fed
 * in from outside and the perk in PerkModel, and State, Unlocked and GetAmountNotification rest on
 * it. Input comes through IsExternalSlotActive, the two Update overloads and SetTimeLocked. A
 * change of the perk is passed on to whoever listens to this model.
 */
using Tarnhook.Gear;
using Tarnhook.Protocol;

namespace Tarnhook.Player;

/// <summary>What a place for a perk waits for.</summary>
public enum ExtendedGearPerkSlotState
{
    LOCKED_EVENT = 0,
    LOCKED_PREMIUM = 1,
    LOCKED_FISHERY_POWER = 2,
    LOCKED_LEVEL = 3,
    LOCKED_LEVEL_AND_PREMIUM = 4,
    LOCKED_TIME = 5,
    EMPTY = 6,
    FULL = 7,
}

/// <summary>A place for a perk on a licence.</summary>
public sealed class ExtendedGearPerkSlotModel : UpdatableModel, IAmountNotification
{
    readonly ExtendedGearPerkSlotContentModel contentItem;
    readonly ExtendedGearModel extendedGear;
    bool isExternalSlotActive;
    bool isPlayerPremium;
    bool isTimeLocked;
    /// <summary>
    /// Below the first index, so that even a slot with index 0 counts as locked by level until
    /// Update brings the real one.
    /// </summary>
    int currentUpgradeIndex = -1;
    TimerTask? timeUnlockTask;

    public ExtendedGearPerkSlotModel(ExtendedGearPerkSlotContentModel contentItem, ExtendedGearModel extendedGear)
    {
        this.contentItem = contentItem;
        this.extendedGear = extendedGear;
        PerkModel.Register(NotifyChanged);
    }

    public ExtendedGearPerkSlotContentModel ContentItem => contentItem;
    public ExtendedGearModel ExtendedGear => extendedGear;

    public BasePerkModel PerkModel { get; } = new();

    /// <summary>The event, the subscription or the boat that opens it is there.</summary>
    public bool IsExternalSlotActive
    {
        get => isExternalSlotActive;
        set => UpdateValue(ref isExternalSlotActive, value);
    }

    public ExtendedGearPerkSlotState State => GetSlotState();
    public bool Unlocked => State is ExtendedGearPerkSlotState.EMPTY or ExtendedGearPerkSlotState.FULL;

    public void Update(PerkSlot proto) => PerkModel.Update(proto.perkInfo);

    public void Update(bool isPlayerPremium, int currentUpgradeIndex)
    {
        this.isPlayerPremium = isPlayerPremium;
        this.currentUpgradeIndex = currentUpgradeIndex;
        NotifyChanged();
    }

    /// <summary>
    /// Returns the model itself, so that the call can be chained. The flag is set directly and
    /// tells nobody; only the end of the timer goes through UpdateValue.
    /// </summary>
    public ExtendedGearPerkSlotModel SetTimeLocked(bool locked, int secondsToUnlock)
    {
        // In its last second a lock has nothing left to wait for.
        isTimeLocked = locked && secondsToUnlock > 0;
        if (!isTimeLocked)
            return this;
        // A second lock replaces the first timer, which would otherwise open the slot at the old
        // time.
        timeUnlockTask?.Dispose();
        timeUnlockTask = TimerTask.CreateAndSchedule(
            () => UpdateValue(ref isTimeLocked, false),
            secondsToUnlock,
            "LicenceSlotTimeUnlock",
            this
        );
        return this;
    }

    public ExtendedGearPerkSlotState GetSlotState()
    {
        // An external slot looks at its own flag only: time, premium and level do not count for
        // it.
        if (contentItem.IsExternalSlot)
        {
            if (!isExternalSlotActive)
                return contentItem.IsFisheryPowerSlot
                    ? ExtendedGearPerkSlotState.LOCKED_FISHERY_POWER
                    : ExtendedGearPerkSlotState.LOCKED_EVENT;
        }
        else if (isTimeLocked)
            return ExtendedGearPerkSlotState.LOCKED_TIME;
        else
            switch (contentItem.Premium && !isPlayerPremium, contentItem.SlotIndex > currentUpgradeIndex)
            {
                // For a premium slot with index 2, a player without premium at upgrade index 1
                // gets this case, and at index 2 the next one. With premium and index 2 no case
                // matches, and the perk decides below.
                case (true, true):
                    return ExtendedGearPerkSlotState.LOCKED_LEVEL_AND_PREMIUM;
                case (true, false):
                    return ExtendedGearPerkSlotState.LOCKED_PREMIUM;
                case (false, true):
                    return ExtendedGearPerkSlotState.LOCKED_LEVEL;
            }
        return PerkModel.HasPerk ? ExtendedGearPerkSlotState.FULL : ExtendedGearPerkSlotState.EMPTY;
    }

    public int GetAmountNotification() =>
        extendedGear.Fishery is { IsUnlocked: true } && State == ExtendedGearPerkSlotState.EMPTY ? 1 : 0;

    public override void Dispose()
    {
        base.Dispose();
        timeUnlockTask?.Dispose();
    }
}
