// Looks of duels and contests, of players in them, and of the packs that they win.
global using ActivePlayerSlotStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ActivePlayerSlot>;
global using BattleBoosterSlotStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.BattleBoosterSlot>;
global using BattlePassBonusRewardStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.BattlePassBonusReward>;
global using BattleRoyalDuelSlotStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.BattleRoyalDuelSlot>;
global using BoosterAmountOfCardsStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.BoosterAmountOfCards>;
global using BoosterElementCardStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.BoosterElementCard>;
global using BoosterPanelButtonStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.BoosterPanelButton>;
global using BoosterPreviewAmountStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.BoosterPreviewAmount>;
global using ContenstBuffSlotElementStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ContenstBuffSlotElement>;
global using ContestBoosterElementStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ContestBoosterElement>;
global using ContestBoosterPopupButtonStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ContestBoosterPopupButton>;
global using ContestBoosterPopupStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ContestBoosterPopup>;
global using ContestBuffElementStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ContestBuffElement>;
global using ContestCardsChangerStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ContestCardsChanger>;
global using ContestEndTopBarStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ContestEndTopBar>;
global using ContestFishElementStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ContestFishElement>;
global using ContestFishThumbnailStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ContestFishThumbnail>;
global using ContestMainscreenFuseButtonStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ContestMainscreenFuseButton>;
global using ContestMiddleRingStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ContestMiddleRing>;
global using ContestOpponentFishingStatusStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ContestOpponentFishingStatus>;
global using ContestPlayerSlotStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ContestPlayerSlot>;
global using ContestWinLoseLeagueThropiesModeStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ContestWinLoseLeagueThropiesMode>;
global using ContestWinLoseWindowBoosterFullStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ContestWinLoseWindowBoosterFull>;
global using CurrentLeagueFrameStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.CurrentLeagueFrame>;
global using DraftCardsStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.DraftCards>;
global using DuelBoosterPanelStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.DuelBoosterPanel>;
global using FreeBoosterIconStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.FreeBoosterIcon>;
global using FreeBoosterStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.FreeBooster>;
global using LeagueRankIconElementStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.LeagueRankIconElement>;
global using LeagueRequirementLockStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.LeagueRequirementLock>;
global using PlayersActivityStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.PlayersActivity>;
global using PlayerSlotRankVisibilityStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.PlayerSlotRankVisibility>;
global using PlayerSlotStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.PlayerSlot>;
global using PreviousLeagueStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.PreviousLeague>;
global using PveTresholdStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.PveTreshold>;
global using RankWindowFacebookConnectStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.RankWindowFacebookConnect>;
global using WinLoseDrawStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.WinLoseDraw>;

namespace Tarnhook.Ui.Switches;

/// <summary>
/// With just two members, leaving the highlight means going back to BASIC; there is no separate
/// state for "off".
/// </summary>
public enum ActivePlayerSlot
{
    BASIC,
    GREEN_HIGHLIGHT,
}

/// <summary>
/// Numbers come from the order of the lines, BASIC 0 to WAITING_FOR_ANIMATION 4. A new member put
/// in the middle shifts the ones after it, which matters wherever a state is kept or passed as a
/// number.
/// </summary>
public enum BattleBoosterSlot
{
    BASIC,
    WAITING_FOR_BOOSTER,
    BOOSTER_ARRIVED,
    OPEN_NOW,
    WAITING_FOR_ANIMATION,
}

public enum BattlePassBonusReward
{
    BASIC,
    BONUS_LOCKED,
    BONUS_READY_TO_CLAIM,
    BONUS_READY,
}

/// <summary>
/// PLAYER and CONTESTANT each have a drop zone state of their own, 3 and 4, so a side and its drop
/// zone cannot be shown as two values at once; DEAD does not tell the sides apart.
/// </summary>
public enum BattleRoyalDuelSlot
{
    BASIC,
    PLAYER,
    CONTESTANT,
    PLAYER_DROP_ZONE,
    CONTESTANT_DROP_ZONE,
    DEAD,
}

/// <summary>
/// COMMON is 1 here because BASIC takes 0, while LicenceVoucherRarityColor starts with COMMON at 0.
/// Go from one to the other by name: a cast would turn RARE, 2 here, into EPIC there.
/// </summary>
public enum BoosterAmountOfCards
{
    BASIC,
    COMMON,
    RARE,
    EPIC,
    MYTHICAL,
    LEGENDARY,
    SPECIAL,
}

public enum BoosterElementCard
{
    BASIC,
    LURE_CARD,
    REWARD,
    ROD_CARD,
}

/// <summary>
/// An arrived booster has two states, BOOSTER_ARRIVED and BOOSTER_ARRIVED_FREE, so a test for
/// arrival has to ask for both.
/// </summary>
public enum BoosterPanelButton
{
    BASIC,
    NO_BOOSTER,
    BOOSTER_IN_HAND,
    BOOSTER_ARRIVED,
    BOOSTER_ARRIVED_FREE,
}

public enum BoosterPreviewAmount
{
    BASIC,
    LURES,
    RODS,
    SKILL_TOKENS,
}

/// <summary>
/// Enum and alias both spell the name Contenst, so a search for Contest finds neither, and a rename
/// has to change the two together.
/// </summary>
public enum ContenstBuffSlotElement
{
    BASIC,
    EQUIPED,
    NOT_EQUIPED,
    NOT_HAVING,
}

public enum ContestBoosterElement
{
    BASIC,
    ACTIVE,
    NOT_ACTIVE,
}

public enum ContestBoosterPopupButton
{
    BASIC,
    NORMAL,
    ARRIVED,
    BUY,
}

public enum ContestBoosterPopup
{
    BASIC,
    HIDDEN,
    OPEN_RECENT,
    OPEN_NEXT,
}

/// <summary>
/// The look without buttons is a state of its own for both the plain and the pressed buff. Pressing
/// a buff that has no buttons therefore leads from BASIC_NO_BUTTONS, 3, to BUFF_PRESSED_NO_BUTTONS,
/// 2.
/// </summary>
public enum ContestBuffElement
{
    BASIC,
    BUFF_PRESSED,
    BUFF_PRESSED_NO_BUTTONS,
    BASIC_NO_BUTTONS,
}

/// <summary>
/// The numbers carry meaning: the Switch in FeatureSwitches that takes a count casts it straight to
/// this enum, so 2 becomes TWO_CARDS. Keep BASIC first and the others in this order, or a count
/// will show the wrong number of cards.
/// </summary>
public enum ContestCardsChanger
{
    BASIC,
    ONE_CARD,
    TWO_CARDS,
    THREE_CARDS,
}

/// <summary>
/// Order is win, lose, draw, as in WinLoseDraw, but ContestMiddleRing and ContestPlayerSlot begin
/// with the draw. The same result has different numbers: a win is 1 here and 2 there, so map
/// results by name and do not cast.
/// </summary>
public enum ContestEndTopBar
{
    BASIC,
    CONTEST_WIN,
    CONTEST_LOSE,
    CONTEST_DRAW,
}

public enum ContestFishElement
{
    BASIC,
    BIGGER_FISH,
    SMALLER_FISH,
}

public enum ContestFishThumbnail
{
    BASIC,
    FISH_ACTIVE,
    FISH_HIDDEN,
}

/// <summary>
/// ON is 1 and OFF is 2, since BASIC holds 0. A bool turned into 0 or 1 does not fit: false would
/// give BASIC and not OFF.
/// </summary>
public enum ContestMainscreenFuseButton
{
    BASIC,
    ON,
    OFF,
}

/// <summary>
/// Draw is 1, win 2 and lose 3, the same numbers as in ContestPlayerSlot but not those of
/// WinLoseDraw, where 1 is a win.
/// </summary>
public enum ContestMiddleRing
{
    BASIC,
    DRAW,
    WIN,
    LOSE,
}

public enum ContestOpponentFishingStatus
{
    BASIC,
    WAITING,
    FISHING,
    FISHING_END,
    /// <summary>
    /// Lookups by name, such as Enum.Parse, need exactly this spelling, FISHINH_FAIL.
    /// </summary>
    FISHINH_FAIL,
}

public enum ContestPlayerSlot
{
    BASIC,
    DRAW,
    WIN,
    LOSE,
}

public enum ContestWinLoseLeagueThropiesMode
{
    BASIC,
    MIN,
    MAX,
}

/// <summary>
/// Tells apart having no booster at all, NOT_HAVING, from having one that is NOT_FULL; two states
/// would merge these cases.
/// </summary>
public enum ContestWinLoseWindowBoosterFull
{
    BASIC,
    FULL,
    NOT_FULL,
    NOT_HAVING,
}

public enum CurrentLeagueFrame
{
    BASIC,
    CURRENT_LEAGUE,
}

/// <summary>
/// The number is one less than the count of cards: TWO_CARDS is 1 and THREE_CARDS is 2. Unlike with
/// ContestCardsChanger, a count must not be cast here, as 2 would show three cards.
/// </summary>
public enum DraftCards
{
    BASIC,
    TWO_CARDS,
    THREE_CARDS,
}

/// <summary>
/// BOOSTER_IN_HAND is 2 here and in BoosterPanelButton, but the neighbours differ: 3 is
/// BOOSTER_CLAIM here and BOOSTER_ARRIVED there.
/// </summary>
public enum DuelBoosterPanel
{
    BASIC,
    BOOSTER_AWAITING,
    BOOSTER_IN_HAND,
    BOOSTER_CLAIM,
}

public enum FreeBoosterIcon
{
    BASIC,
    BOOSTER_AWAITING,
    BOOSTER_ARRIVED,
}

/// <summary>
/// Has the same names and numbers as FreeBoosterIcon, yet drives a switch of its own type. Setting
/// one does not move the other, and a state needed by both has to be added twice.
/// </summary>
public enum FreeBooster
{
    BASIC,
    BOOSTER_AWAITING,
    BOOSTER_ARRIVED,
}

/// <summary>
/// The number equals the rank, RANK_ONE 1 to RANK_TEN 10, as long as BASIC stays first. A C# cast
/// does not check the range, so 11 would become a value without a name and not raise an error.
/// </summary>
public enum LeagueRankIconElement
{
    BASIC,
    RANK_ONE,
    RANK_TWO,
    RANK_THREE,
    RANK_FOUR,
    RANK_FIVE,
    RANK_SIX,
    RANK_SEVEN,
    RANK_EIGHT,
    RANK_NINE,
    RANK_TEN,
}

public enum LeagueRequirementLock
{
    BASIC,
    CURRENT,
    LOCK,
    UNLOCK,
}

/// <summary>
/// After BASIC the states run from the most recent activity to none, so a higher number means a
/// longer absence.
/// </summary>
public enum PlayersActivity
{
    BASIC,
    ONLINE,
    LAST_HOURS,
    LAST_DAYS,
    NO_LAST_ACTIVITIES,
}

public enum PlayerSlotRankVisibility
{
    BASIC,
    RANK_HIDDEN,
}

/// <summary>
/// BASIC, 0, and BASIC_SLOT, 1, are two different states in spite of their names; a comparison with
/// one does not cover the other.
/// </summary>
public enum PlayerSlot
{
    BASIC,
    BASIC_SLOT,
    POINTS_VISIBLE,
    ELO_POINTS,
}

/// <summary>
/// CURRENT_LEAGUE is 1 here as in CurrentLeagueFrame, but that enum ends there, so PREVIOUS_LEAGUE
/// and NO_PREVIOUS_LEAGUE have no match in it.
/// </summary>
public enum PreviousLeague
{
    BASIC,
    CURRENT_LEAGUE,
    PREVIOUS_LEAGUE,
    NO_PREVIOUS_LEAGUE,
}

/// <summary>
/// LAST_GOLD and LAST_GREEN give the last threshold its own colours, so there is no plain "last" to
/// test for.
/// </summary>
public enum PveTreshold
{
    BASIC,
    NORMAL,
    CLAIM,
    LAST_GOLD,
    LAST_GREEN,
}

public enum RankWindowFacebookConnect
{
    BASIC,
    ON,
    OFF,
}

/// <summary>
/// Win is 1, lose 2 and draw 3, which agrees with ContestEndTopBar member by member.
/// </summary>
public enum WinLoseDraw
{
    BASIC,
    WIN,
    LOSE,
    DRAW,
}
