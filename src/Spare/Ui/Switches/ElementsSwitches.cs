// Looks of fish, waters, badges and small parts that many windows have.
global using CollectionSlotStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.CollectionSlot>;
global using CollectionsRewardSlotStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.CollectionsRewardSlot>;
global using detailsStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.DetailsColour>;
global using DropDownStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.DropDown>;
global using FishAtLeastSizeInfoStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.FishAtLeastSizeInfo>;
global using FishCollectionTrophieStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.FishCollectionTrophie>;
global using FisheryLevelLockStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.FisheryLevelLock>;
global using FisheryLockStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.FisheryLock>;
global using FisheryProgressConditionStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.FisheryProgressCondition>;
global using FishStatsPanelStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.FishStatsPanel>;
global using HintBubbleStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.HintBubble>;
global using MainscreenVersionsStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.MainscreenVersions>;
global using MessagePopupStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.MessagePopup>;
global using MultiHookButtonsStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.MultiHookButtons>;
global using NotificationStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.NotificationState>;
global using panelStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.PanelKind>;
global using ProgressiveBadgeRewardStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ProgressiveBadgeReward>;
global using ProgressiveBadgeStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ProgressiveBadge>;
global using RewardsWindowScaleRewardsStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.RewardsWindowScaleRewards>;
global using ShowHintBubbleStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ShowHintBubble>;
global using ShowTutorialStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ShowTutorial>;
global using StarmeterFishSlotStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.StarmeterFishSlot>;
global using SwipeNavigationPointsStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.SwipeNavigationPoints>;
global using TooltipShowStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.TooltipShow>;
global using TutorialLockStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.TutorialLock>;
global using VanityItemStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.VanityItem>;
global using WifiIconVisibilityStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.WifiIconVisibility>;

namespace Tarnhook.Ui.Switches;

public enum CollectionSlot
{
    BASIC,
    CLAIM_REWARD,
}

public enum CollectionsRewardSlot
{
    BASIC,
    CLAIM_REWARD,
    REWARD_ACHIEVED,
    REWARD_LOCK,
}

/// <summary>
/// Its alias is detailsStateSwitch, in lower case and without Colour, so it can't be found from the
/// enum's name. MAX is a state like the others: it is 4 while there are five members, so it does
/// not work as a count.
/// </summary>
public enum DetailsColour
{
    BASIC,
    BLUE,
    RED,
    GREEN,
    MAX,
}

public enum DropDown
{
    BASIC,
    VISIBLE,
    ACTIVE,
}

public enum FishAtLeastSizeInfo
{
    BASIC,
    NOT_LESS_THAN,
    NOT_MORE_THAN,
}

public enum FishCollectionTrophie
{
    BASIC,
    FISH_LOCKED,
    FISH_ACHIEVED,
}

/// <summary>
/// LEVEL_LOCK and INACTIVE also occur in FisheryLock under other numbers: 1 and 2 here, 2 and 4
/// there. Translate between them by name.
/// </summary>
public enum FisheryLevelLock
{
    BASIC,
    LEVEL_LOCK,
    INACTIVE,
}

/// <summary>
/// A single value has to tell the whole reason for the lock, which is why fish and level together
/// have their own member, FISH_AND_LEVEL_LOCK. Note that TIME_UNLOCK, 1, and TIME_LOCK, 3, are
/// separate states.
/// </summary>
public enum FisheryLock
{
    BASIC,
    TIME_UNLOCK,
    LEVEL_LOCK,
    TIME_LOCK,
    INACTIVE,
    FISH_AND_LEVEL_LOCK,
}

public enum FisheryProgressCondition
{
    BASIC,
    DONE,
}

public enum FishStatsPanel
{
    BASIC,
    PLAYER_STATS,
    BEST_PLAYER_STATS,
}

/// <summary>
/// Corners come first, 1 to 4, then the sides, 5 to 8. These are not flags: LEFT combined with
/// BOTTOM is 7 | 5, which is 7 and so just LEFT again. Use LEFT_BOTTOM for the corner.
/// </summary>
public enum HintBubble
{
    BASIC,
    LEFT_BOTTOM,
    RIGHT_BOTTOM,
    LEFT_TOP,
    RIGHT_TOP,
    BOTTOM,
    TOP,
    LEFT,
    RIGHT,
}

public enum MainscreenVersions
{
    BASIC,
    OLD_MAINSCREEN,
    NEW_1_MAINSCREEN,
    /// <summary>
    /// The name has three E in a row, which a lookup by name must repeat.
    /// </summary>
    NEW_2_MAINSCREEEN,
}

public enum MessagePopup
{
    BASIC,
    CRASH,
    UPDATE,
}

public enum MultiHookButtons
{
    BASIC,
    ON,
    LEFT,
    RIGHT,
}

/// <summary>
/// Has no BASIC, so an unset value is Deactivated. The alias is NotificationStateSwitch, without a
/// second State.
/// </summary>
public enum NotificationState
{
    Deactivated,
    Hidden,
    ReceivedMessages,
}

/// <summary>
/// The alias for this one is panelStateSwitch, in lower case and without Kind.
/// </summary>
public enum PanelKind
{
    BASIC,
    EVENT,
    CHAMP,
}

/// <summary>
/// Has no alias: the PersianStateSwitch class derives from StateSwitch and sets the state itself.
/// ON stands for languages written from right to left in general, not for Persian alone.
/// </summary>
public enum Persian
{
    BASIC,
    ON,
    OFF,
}

/// <summary>
/// The Switch in FeatureSwitches that takes two bools picks among the three members after BASIC: no
/// reward, reward active, or reward disabled.
/// </summary>
public enum ProgressiveBadgeReward
{
    BASIC,
    NO_REWARD,
    REWARD_ACTIVE,
    REWARD_DISABLED,
}

/// <summary>
/// Progress and selection are folded into one value, so most stages come as a pair.
/// ACHIEVED_SELECTED_LAST has no partner: a last level that is achieved but not selected shows
/// ACHIEVED_NOT_SELECTED, unless it is also the first. The order of precedence is in the Switch of
/// FeatureSwitches that takes the level.
/// </summary>
public enum ProgressiveBadge
{
    BASIC,
    ACHIEVED_NOT_SELECTED,
    ACHIEVED_SELECTED,
    IN_PROGRESS_NOT_SELECTED,
    IN_PROGRESS_SELECTED,
    BLOCKED_NOT_SELECTED,
    BLOCKED_SELECTED,
    ACHIEVED_SELECTED_LAST,
    FIRST_LEVEL_NOT_SELECTED,
    FIRST_LEVEL_SELECTED,
}

/// <summary>
/// The numbers are not counts: one, two or three rewards share MAX_THREE_REWARDS, 1, and four
/// rewards are FOUR_REWARDS, 2.
/// </summary>
public enum RewardsWindowScaleRewards
{
    BASIC,
    MAX_THREE_REWARDS,
    FOUR_REWARDS,
}

/// <summary>
/// Numbered like ElementVisibility and TooltipShow, with HIDDEN 1 and VISIBLE 2, but the Visible
/// property of FeatureSwitches belongs to ElementVisibility alone, so here the state is named in
/// full.
/// </summary>
public enum ShowHintBubble
{
    BASIC,
    HIDDEN,
    VISIBLE,
}

public enum ShowTutorial
{
    BASIC,
    TUTORIAL_HIDDEN,
    TUTORIAL_VISIBLE,
}

public enum StarmeterFishSlot
{
    BASIC,
    CLAIM,
    FULL,
    EMPTY,
}

public enum SwipeNavigationPoints
{
    BASIC,
    ACTIVE,
}

public enum TooltipShow
{
    BASIC,
    HIDDEN,
    VISIBLE,
}

/// <summary>
/// One of the few enums without BASIC: its zero value is UNLOCKED, so an unset variable reads as
/// unlocked. The Lock property in FeatureSwitches turns a bool into these two states.
/// </summary>
public enum TutorialLock
{
    UNLOCKED,
    LOCKED,
}

public enum VanityItem
{
    BASIC,
    AVATAR,
    AVATAR_FRAME,
    EMOTE,
    GEAR_SKIN,
    CARD_BACKGROUND,
    CARD_FRAME,
}

/// <summary>
/// There is no hidden state; the way back from a visible icon is BASIC.
/// </summary>
public enum WifiIconVisibility
{
    BASIC,
    WIFI_ICON_VISIBLE,
}
