// Looks of lures, rods, cards, perks and skills.
global using ActiveEffectStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ActiveEffect>;
global using BaitBackpackConfirmStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.BaitBackpackConfirm>;
global using BuffTooltipStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.BuffTooltip>;
global using ExtendedGearUpgradePerkInfoStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ExtendedGearUpgradePerkInfo>;
global using GearAssignButtonStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.GearAssignButton>;
global using GearIconTestABStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.GearIconTestAB>;
global using GearModeStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.GearMode>;
global using LevelStarStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.LevelStar>;
global using LicenceVoucherRarityColorStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.LicenceVoucherRarityColor>;
global using LureCardStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.LureCard>;
global using LuresPanelHeaderStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.LuresPanelHeader>;
global using NewCardAnimationStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.NewCardAnimation>;
global using NormalEquipmentUpgradeStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.NormalEquipmentUpgrade>;
global using PerkDescriptionHintBubbleStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.PerkDescriptionHintBubble>;
global using PerkDetailsToolTipStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.PerkDetailsToolTip>;
global using PerkFishIconStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.PerkFishIcon>;
global using PerkGroupStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.PerkGroup>;
global using PerkSlotElementStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.PerkSlotElement>;
global using PerkSlotStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.PerkSlot>;
global using ProgressCardStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ProgressCard>;
global using RarityStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.RarityFrame>;
global using RodDisplayElementFocusTypeStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.RodDisplayElementFocusType>;
global using RodDisplayElementRodPanelStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.RodDisplayElementRodPanel>;
global using RodPanelsStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.RodPanelsState>;
global using RodPropertyStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.RodProperty>;
global using RodsHeaderStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.RodsHeader>;
global using RodStatusStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.RodStatus>;
global using SkillTreeLvlStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.SkillTreeLvl>;
global using SkillTreePopupStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.SkillTreePopup>;
global using SkillTreeStatusStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.SkillTreeStatus>;
global using Village_BaitPanelSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.VillageBaitPanel>;

namespace Tarnhook.Ui.Switches;

/// <summary>
/// Has no BASIC: the zero value is BUFF, so an unset variable cannot be told from a chosen buff.
/// </summary>
public enum ActiveEffect
{
    BUFF,
    ROD_PROPERTY,
    PERK,
}

/// <summary>
/// Holds the same three actions as VillageBaitPanel, but SELECT is 3 here and 0 there. ASSIGN and
/// REPLACE are 1 and 2 in both, so a cast would go wrong for SELECT alone.
/// </summary>
public enum BaitBackpackConfirm
{
    BASIC,
    ASSIGN,
    REPLACE,
    SELECT,
}

public enum BuffTooltip
{
    BASIC,
    TOOLTIP_CENTER,
    TOOLTIP_LEFT,
}

public enum ExtendedGearUpgradePerkInfo
{
    BASIC,
    FISH_PERK,
    CHAMPIONSHIP_PERK,
    DUEL_PERK,
}

public enum GearAssignButton
{
    BASIC,
    HIDDEN,
    ASSIGN,
    /// <summary>
    /// Spelled UNASSING, and to be written so wherever the state is looked up by name.
    /// </summary>
    UNASSING,
}

public enum GearIconTestAB
{
    BASIC,
    A_OLD,
    B_GREEN,
    C_BLUE,
}

/// <summary>
/// NONE, 3, is a state to be set on purpose and is not the zero value, which is BASIC.
/// </summary>
public enum GearMode
{
    BASIC,
    GEAR,
    EXTENDED_GEAR,
    NONE,
}

/// <summary>
/// The states of the last star are scattered, LAST_STAR 3, LAST_STAR_DISABLED 6 and
/// LAST_STAR_UPGRADE 7, with HALF and UPGRADE between. Neither a range nor a fixed offset leads
/// from an ordinary star to its last-star look, so choose each by name.
/// </summary>
public enum LevelStar
{
    BASIC,
    ACTIVE,
    DISABLED,
    LAST_STAR,
    UPGRADE,
    HALF,
    LAST_STAR_DISABLED,
    LAST_STAR_UPGRADE,
    NEW_STAR,
}

/// <summary>
/// The names are a contract: the Switch for vouchers in FeatureSwitches parses the text of a rarity
/// into this enum. After renaming a member here, vouchers of that rarity would turn to RANDOM
/// without any error.
/// </summary>
public enum LicenceVoucherRarityColor
{
    COMMON,
    RARE,
    EPIC,
    MYTHICAL,
    LEGENDARY,

    /// <summary>
    /// The attribute marks RANDOM, number 5, while default(LicenceVoucherRarityColor) is still
    /// COMMON, the first member. The mark belongs to the member below it and has to move along with
    /// it.
    /// </summary>
    [DefaultState]
    RANDOM,
    SPECIAL,
    MYSTERIOUS,
}

public enum LureCard
{
    BASIC,
    READY_TO_FUSE,
    ALL_STARS,
    HIDDEN,
    COVERED,
}

public enum LuresPanelHeader
{
    ASSIGNED_LURES,
    NOT_ASSIGNED_LURES,
}

/// <summary>
/// A card that is both new and upgradable has its own member, so the two facts must be weighed
/// together before switching; setting NEW_CARD and then UPGRADABLE leaves just the second.
/// </summary>
public enum NewCardAnimation
{
    BASIC,
    NEW_CARD,
    UPGRADABLE,
    NEW_CARD_UPGRADABLE,
}

public enum NormalEquipmentUpgrade
{
    BASIC,
    UPGRADE,
    SKIP,
    CLAIM,
    MAX,
}

public enum PerkDescriptionHintBubble
{
    BASIC,
    VISIBLE,
}

public enum PerkDetailsToolTip
{
    BASIC,
    ICONOGRAPHIC_DESCRIPTION,
    TEXT_DESCRIPTION,
}

public enum PerkFishIcon
{
    BASIC,
    FISH_IMAGE,
    PERK_ICON,
    NO_PERK,
}

public enum PerkGroup
{
    BASIC,
    FISH,
    DUELS,
    CHAMPIONSHIP,
    LOCKED,
}

/// <summary>
/// A perk can lack premium, level or both, and each case has its own number: 2, 3 and 4. They do
/// not combine as bits, since 2 | 3 is 3, the level alone. Five members after BASIC cover these,
/// the active perk and the empty slot.
/// </summary>
public enum PerkSlotElement
{
    BASIC,
    PERK_ACTIVE,
    PERK_DISABLED_PREMIUM,
    PERK_DISABLED_LEVEL,
    PERK_DISABLED_PREMIUM_AND_LEVEL,
    PERK_EMPTY,
}

/// <summary>
/// Coarser than PerkSlotElement: LOCKED gives no reason, where that enum separates premium from
/// level.
/// </summary>
public enum PerkSlot
{
    BASIC,
    ACTIVE,
    EMPTY,
    LOCKED,
}

/// <summary>
/// Each value joins the track, how many rewards there are and how far the claim has come. The
/// numbers follow no pattern: CLAIMED_PREMIUM is 3 above PREMIUM, but CLAIMED_PREMIUM_2 is 2 above
/// PREMIUM_2. Names cannot be put together from parts either, as MULTIPLE_PREMIUM becomes
/// TO_CLAIM_PREMIUM_MULTIPLE. Map each case by hand.
/// </summary>
public enum ProgressCard
{
    BASIC,
    STANDARD,
    PREMIUM,
    MULTIPLE_PREMIUM,
    CLAIMED,
    CLAIMED_PREMIUM,
    CLAIMED_MULTIPLE,
    NO_REWARD,
    TO_CLAIM,
    TO_CLAIM_PREMIUM,
    TO_CLAIM_PREMIUM_MULTIPLE,
    MULTIPLE_STANDARD,
    CLAIMED_STANDARD_MULTIPLE,
    TO_CLAIM_STANDARD_MULTIPLE,
    PREMIUM_2,
    TO_CLAIM_PREMIUM_2,
    CLAIMED_PREMIUM_2,
    STANDARD_2,
    TO_CLAIM_STANDARD_2,
    CLAIMED_STANDARD_2,
}

/// <summary>
/// Compared with LicenceVoucherRarityColor, RARE is 2 here and 1 there, yet SPECIAL and MYSTERIOUS
/// are 6 and 7 in both, because RANDOM fills the gap. A cast may look right in a test of those two
/// and fail for the rest. The alias is RarityStateSwitch, without Frame.
/// </summary>
public enum RarityFrame
{
    BASIC,
    COMMON,
    RARE,
    EPIC,
    MYTHICAL,
    LEGENDARY,
    SPECIAL,
    MYSTERIOUS,
    DUEL,
    CHAMPIONSHIP,
}

public enum RodDisplayElementFocusType
{
    PERKS_FOCUS,
    LURES_FOCUS,
}

/// <summary>
/// Two choices in one value: which group of rods, and whether its panel is minimized or maximized.
/// Opening a panel must keep the group, so USING_RODS_MINIMIZED, 0, goes to 1 and
/// REMAINING_RODS_MINIMIZED, 2, goes to 3.
/// </summary>
public enum RodDisplayElementRodPanel
{
    USING_RODS_MINIMIZED,
    USING_RODS_MAXIMIZED,
    REMAINING_RODS_MINIMIZED,
    REMAINING_RODS_MAXIMIZED,
}

public enum RodPanelsState
{
    DISPLAY_RODS,
    LOCKED,
}

/// <summary>
/// BASIC is in capitals and the others are not, so parsing by name has to keep the case or ask for
/// it to be ignored.
/// </summary>
public enum RodProperty
{
    BASIC,
    Active,
    Locked,
    Upgrade,
    UnlocksInNextUpgrade,
}

/// <summary>
/// BLUE and CLAN each have a second form for a tab, while GRAY has none.
/// </summary>
public enum RodsHeader
{
    BASIC,
    BLUE,
    BLUE_TAB,
    CLAN,
    CLAN_TAB,
    GRAY,
}

/// <summary>
/// Favourite and assigned can hold together, but these are not flags: FAVORITE | ASSIGNED is 1 | 2,
/// which is AUTO_ASSIGNED. Use the members with AND_FAVORITE. NONE, 0, and DEFAULT, 6, are separate
/// states.
/// </summary>
public enum RodStatus
{
    NONE,
    FAVORITE,
    ASSIGNED,
    AUTO_ASSIGNED,

    [DefaultState]
    ASSIGNED_AND_FAVORITE,
    AUTO_ASSIGNED_AND_FAVORITE,
    DEFAULT,
}

public enum SkillTreeLvl
{
    BASIC,
    GRAY,
    YELLOW,
    GREEN,
}

public enum SkillTreePopup
{
    BASIC,
    UPGRADE,
    SHOP,
    NEW_SKILL,
}

/// <summary>
/// LOCKED and MISSING are kept apart, so a skill that is not ACTIVE still needs a second look to
/// tell which of them applies.
/// </summary>
public enum SkillTreeStatus
{
    BASIC,
    ACTIVE,
    LOCKED,
    MISSING,
}

/// <summary>
/// Has no BASIC, so the zero value is SELECT, already a real action and not a neutral look. The
/// alias is Village_BaitPanelSwitch, with an underscore and without State.
/// </summary>
public enum VillageBaitPanel
{
    SELECT,
    ASSIGN,
    REPLACE,
}
