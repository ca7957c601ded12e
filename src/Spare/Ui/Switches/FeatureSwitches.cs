// Each switch is its enumeration: what the states look like stands in the layouts.
global using ButtonStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ButtonState>;
global using ElementVisibilityStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ElementVisibility>;
global using ExtendedGearPerkIconStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ExtendedGearPerkIcon>;
global using MultiFishingButtonStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.MultiFishingButton>;
global using ScBoostTooltipStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ScBoostTooltip>;
global using SonarAvailabilityStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.SonarAvailability>;
using Tarnhook.Content;
using Tarnhook.Gear;
using Tarnhook.Localization;

namespace Tarnhook.Ui.Switches;

/// <summary>
/// Three states and not two: BASIC is neither shown nor hidden by name, and the Visible property
/// below reads it as not visible.
/// </summary>
public enum ElementVisibility
{
    BASIC = 0,
    HIDDEN = 1,
    VISIBLE = 2,
}

public enum ButtonState
{
    NORMAL = 0,
    PRESSED = 1,
    TOGGLED = 2,
    DISABLED = 3,
}

public enum SonarAvailability
{
    BASIC = 0,
    ON = 1,
    OFF = 2,
}

public enum MultiFishingButton
{
    BASIC = 0,
    ON = 1,
    HIDDEN = 2,
    LOCKED = 3,
}

/// <summary>What a perk of a licence is for.</summary>
public enum ExtendedGearPerkIcon
{
    BASIC = 0,
    FISH = 1,
    FISH_IMAGE = 2,
    FISH_COMMON = 3,
    FISH_RARE = 4,
    FISH_EPIC = 5,
    FISH_MYTHICAL = 6,
    CHAMPIONSHIP = 7,
    DUEL = 8,
    NO_PERK = 9,
    /// <summary>
    /// Stands after DUEL and NO_PERK, so the fish rarities are not one run of numbers: a range from
    /// FISH_COMMON, 3, to FISH_MYTHICAL, 6, leaves out legendary, 10, and mysterious, 12. Give a
    /// new member an unused number and leave these as they are.
    /// </summary>
    FISH_LEGENDARY = 10,
    SPECIAL = 11,
    FISH_MYSTERIOUS = 12,
}

/// <summary>Whether the full reward for catches comes back by itself.</summary>
public enum ScBoostTooltip
{
    BASIC = 0,
    SHOW_TIMER = 1,
}

/// <summary>Switches asked in the words of what they show.</summary>
public static class FeatureSwitches
{
    /// <summary>
    /// The alias names StateSwitch&lt;ElementVisibility&gt;, so these members appear on that closed
    /// type and not on switches over other enums, even those that also have a VISIBLE.
    /// </summary>
    extension(ElementVisibilityStateSwitch element)
    {
        // Reading and writing are not mirror images. BASIC reads as false, but writing false moves
        // the switch to HIDDEN, so assigning the property its own value can change the state.
        public bool Visible
        {
            get => element.Current == ElementVisibility.VISIBLE;
            set => element.Switch(value ? ElementVisibility.VISIBLE : ElementVisibility.HIDDEN);
        }
    }

    extension(SonarAvailabilityStateSwitch sonar)
    {
        /// <summary>A sonar that is there already does not come again.</summary>
        public void Switch(bool enabled, bool immediate)
        {
            var state = enabled ? SonarAvailability.ON : SonarAvailability.OFF;
            // From BASIC both answers pass this test, as it is neither ON nor OFF, so the first
            // call does switch. After that a repeated call with the same value ends here, whatever
            // immediate says.
            if (sonar.Current == state)
                return;
            if (immediate)
                sonar.SwitchImmediately(state);
            else
                sonar.Switch(state);
        }
    }

    extension(TutorialLockStateSwitch tutorial)
    {
        // Can only be written; to learn the state, read Current and compare it with TutorialLock.
        public bool Lock
        {
            set => tutorial.Switch(value ? TutorialLock.LOCKED : TutorialLock.UNLOCKED);
        }
    }

    extension(SagaMapQuestStateSwitch quest)
    {
        public void SetInProgress() => quest.Switch(SagaMapQuest.IN_PROGRESS);

        public void SetComplete() => quest.Switch(SagaMapQuest.DONE);

        public void SetLock() => quest.Switch(SagaMapQuest.LOCKED);
    }

    /// <summary>
    /// The count becomes the state by a cast, so 3 gives THREE_CARDS. 0 would be BASIC but is
    /// refused like 4, with an ArgumentException before the switch is touched. The inner call
    /// passes the enum and so reaches the switch's own method, not this one again.
    /// </summary>
    extension(ContestCardsChangerStateSwitch cards)
    {
        /// <param name="count">1 to 3</param>
        public void Switch(int count) =>
            cards.Switch(
                count is >= 1 and <= 3
                    ? (ContestCardsChanger)count
                    : throw new ArgumentException($"Wrong count number: {count}", nameof(count))
            );
    }

    /// <summary>
    /// The block names no receiver, so its method is static and is called on the type, without a
    /// switch at hand. It only finds the state; the caller has to set it.
    /// </summary>
    extension(PriceElementStateSwitch)
    {
        // A type that matches none of the three constants, null included, ends in
        // ENGAGEMENT_CURRENCY without an error. A new resource with its own look therefore needs
        // its own line above the last one.
        public static PriceElement GetStateForResourceType(string type) =>
            type switch
            {
                ResourceTypes.SOFT_CURRENCY => PriceElement.SOFT_CURRENCY,
                ResourceTypes.HARD_CURRENCY => PriceElement.HARD_CURRENCY,
                ResourceTypes.EXPERIENCE => PriceElement.EXPERIENCE,
                _ => PriceElement.ENGAGEMENT_CURRENCY,
            };
    }

    extension(LicenceVoucherRarityColorStateSwitch colour)
    {
        // Rarities are matched by their text and not by number, so the two enums may be ordered
        // differently. A voucher without a rarity, or with a name that LicenceVoucherRarityColor
        // lacks, gets RANDOM. The match minds upper and lower case.
        public void Switch(LicenceVoucherContentModel voucher) =>
            colour.Switch(
                voucher.Rarity is { } rarity && Enum.TryParse(rarity.ToString(), out LicenceVoucherRarityColor known)
                    ? known
                    : LicenceVoucherRarityColor.RANDOM
            );
    }

    extension(ProgressiveBadgeRewardStateSwitch reward)
    {
        // Without a reward the second argument has no effect: false and true give NO_REWARD, just
        // as false and false do.
        public void Switch(bool hasReward, bool isRewardActive) =>
            reward.Switch(
                !hasReward ? ProgressiveBadgeReward.NO_REWARD
                : isRewardActive ? ProgressiveBadgeReward.REWARD_ACTIVE
                : ProgressiveBadgeReward.REWARD_DISABLED
            );
    }

    /// <summary>
    /// The first test that holds wins: level 1, then achieved, blocked, current. A blocked level 1
    /// thus still gets a FIRST_LEVEL look, and an achieved level 3 that is also blocked looks
    /// achieved. The test for the last element has to precede the plain achieved one, which would
    /// otherwise catch it. A level that meets none of them is BASIC, selected or not.
    /// </summary>
    extension(ProgressiveBadgeStateSwitch badge)
    {
        /// <param name="level">from 1 on</param>
        public void Switch(
            int level,
            bool isSelected,
            bool isAchieved,
            bool isBlocked,
            bool isCurrent,
            bool isLastElement
        ) =>
            badge.Switch(
                level == 1
                    ? (isSelected ? ProgressiveBadge.FIRST_LEVEL_SELECTED : ProgressiveBadge.FIRST_LEVEL_NOT_SELECTED)
                : isAchieved && isSelected && isLastElement ? ProgressiveBadge.ACHIEVED_SELECTED_LAST
                : isAchieved
                    ? (isSelected ? ProgressiveBadge.ACHIEVED_SELECTED : ProgressiveBadge.ACHIEVED_NOT_SELECTED)
                : isBlocked ? (isSelected ? ProgressiveBadge.BLOCKED_SELECTED : ProgressiveBadge.BLOCKED_NOT_SELECTED)
                : isCurrent
                    ? (isSelected ? ProgressiveBadge.IN_PROGRESS_SELECTED : ProgressiveBadge.IN_PROGRESS_NOT_SELECTED)
                : ProgressiveBadge.BASIC
            );
    }
}

/// <summary>The colours of a magic item.</summary>
public sealed class MagicItemRarityStateSwitch : StateSwitch<LureRarity>
{
    /// <summary>
    /// The states are LureRarity itself and not an enum made for looks, so the state to start from
    /// is named here in the constructor.
    /// </summary>
    public MagicItemRarityStateSwitch() => DefaultState = LureRarity.COMMON;
}

/// <summary>"ON" in languages that are written from right to left.</summary>
public sealed class PersianStateSwitch : StateSwitch<Persian>
{
    /// <summary>
    /// One of ON and OFF is chosen from the language at the time this runs; BASIC is never chosen
    /// here.
    /// </summary>
    protected override void WhenStarted() => Switch(Phrasel.IsRightToLeftLanguage ? Persian.ON : Persian.OFF);
}
