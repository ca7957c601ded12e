// Looks of events, goals, cups and hunts.
global using AlternativeGoalsStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.AlternativeGoals>;
global using BonanzaRoundButtonsStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.BonanzaRoundButtons>;
global using ChallengeWindowModeStateSwitchStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ChallengeWindowMode>;
global using ChallengeWindowTypeStateSwitchStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ChallengeWindowType>;
global using ChampionshipMainscreenPanelStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ChampionshipMainscreenPanel>;
global using ChampionshipRankingSwitchStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ChampionshipRanking>;
global using DifficultyLevelColorSwitchStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.DifficultyLevelColor>;
global using EventDetailsScrollStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.EventDetailsScroll>;
global using EventGoalGoToButtonStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.EventGoalGoToButton>;
global using EventGoalLinkButtonStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.EventGoalLinkButton>;
global using EventGoalSlotStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.EventGoalSlot>;
global using EventGoalStreakStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.EventGoalStreak>;
global using EventListSlotElementStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.EventListSlotElement>;
global using EventRewardsSlotStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.EventRewardsSlot>;
global using EventRewardTypeStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.EventRewardTypeState>;
global using EventsRankRewardsSlotStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.EventsRankRewardsSlot>;
global using EventTresholdLostStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.EventTresholdLost>;
global using GoalRewardsStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.GoalRewards>;
global using HexStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.Hex>;
global using LimitedRewardIconStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.LimitedRewardIcon>;
global using LongEventTabStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.LongEventTab>;
global using MoreEventsButtonNotificationStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.MoreEventsButtonNotification>;
global using SagaMapQuestStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.SagaMapQuest>;

namespace Tarnhook.Ui.Switches;

/// <summary>
/// ONE, TWO and THREE have the numbers 1, 2 and 3 only because BASIC takes 0; keep it first.
/// </summary>
public enum AlternativeGoals
{
    BASIC,
    ONE,
    TWO,
    THREE,
}

public enum BonanzaRoundButtons
{
    BASIC,
    NORMAL,
    CLAIM,
    NO_REWARD,
}

/// <summary>
/// The alias ends in StateSwitchStateSwitch, as does that of ChallengeWindowType, although the enum
/// names carry no such ending. The two are set apart from each other: this one tells what the
/// challenge is about, the other what sort of challenge it is.
/// </summary>
public enum ChallengeWindowMode
{
    BASIC,
    FISH,
    FISHERY,
    RARITY,
}

public enum ChallengeWindowType
{
    BASIC,
    NORMAL,
    CLAN_GRANDCHALLENGE,
    VIP,
}

public enum ChampionshipMainscreenPanel
{
    BASIC,
    INACTIVE,
    ONE_ACTIVE,
    MANY_ACTIVE,
}

/// <summary>
/// Reached through the alias ChampionshipRankingSwitchStateSwitch, which has an extra Switch in the
/// middle.
/// </summary>
public enum ChampionshipRanking
{
    BASIC,
    HIDDEN,
    VISIBLE,
}

/// <summary>
/// After BASIC the difficulty rises with the number, EASY 1 to EXTREME 4, so a level added between
/// two others has to keep that order if numbers are compared.
/// </summary>
public enum DifficultyLevelColor
{
    BASIC,
    EASY,
    MEDIUM,
    HARD,
    EXTREME,
}

/// <summary>
/// Has no BASIC, so the zero value is ScrollDown; an unset variable does not mean Static, which is
/// 2.
/// </summary>
public enum EventDetailsScroll
{
    ScrollDown,
    ScrollUp,
    Static,
}

public enum EventGoalGoToButton
{
    BASIC,
    REGULAR,
    GREEN,
}

/// <summary>
/// LOCKED, 13th in the line and so 12 from zero, sits between GO and ARENA. It is a state in place
/// of a destination, so a range over the numbers does not give just the places a goal can lead to.
/// </summary>
public enum EventGoalLinkButton
{
    BASIC,
    REGULAR,
    DUEL,
    BATTLE_ROYALE,
    SURVIVAL,
    WATCH_AD,
    BONANZA,
    BOSSHUNT,
    POWER_SCORE,
    BINGO,
    GO,
    LOCKED,
    ARENA,
}

/// <summary>
/// Two members mean done, GOAL_DONE, 3, and BASIC_DONE, 6, so a check for a finished goal has to
/// name both. A worse alternative goal keeps the split into limited and infinitive, each with its
/// own member.
/// </summary>
public enum EventGoalSlot
{
    BASIC,
    INFINITIVE_GOAL,
    LIMITED_GOAL,
    GOAL_DONE,
    WORSE_ALTERNATIVE_LIMITED_GOAL,
    WORSE_ALTERNATIVE_INFINITIVE_GOAL,
    BASIC_DONE,
}

public enum EventGoalStreak
{
    BASIC,
    EMPTY,
    PROGRESS,
    DONE,
}

/// <summary>
/// ACTIVE and AWAITING have the numbers 1 and 2 as in LongEventTab, but then the two part: 3 is
/// FINISHED here and PAST there, 4 is LOCKED here and DONE there.
/// </summary>
public enum EventListSlotElement
{
    BASIC,
    ACTIVE,
    AWAITING,
    FINISHED,
    LOCKED,
}

public enum EventRewardsSlot
{
    BASIC,
    BRONZE,
    SILVER,
    GOLD,
}

/// <summary>
/// The enum already ends in State, and the alias is EventRewardTypeStateSwitch, with State once.
/// </summary>
public enum EventRewardTypeState
{
    BASIC,
    PLACE,
    THRESHOLD,
}

/// <summary>
/// The first three places have the numbers 1 to 3, and the fourth and later ones share OTHERS, so a
/// place has to be capped before it is turned into a state: 7 is not a member.
/// </summary>
public enum EventsRankRewardsSlot
{
    BASIC,
    FIRST_PLACE,
    SECOND_PLACE,
    THIRD_PLACE,
    OTHERS,
}

public enum EventTresholdLost
{
    BASIC,
    LOST,
}

public enum GoalRewards
{
    BASIC,
    CLAIM,
    NORMAL,
    RECEIVED,
    OFF,
}

/// <summary>
/// RETURNN has a second N, which keeps it apart from the C# keyword in any case of letters and has
/// to be repeated in lookups by name.
/// </summary>
public enum Hex
{
    BASIC,
    EMPTY,
    ALL,
    GLOW,
    GRAY,
    BORDER,
    RETURNN,
}

public enum LimitedRewardIcon
{
    BASIC,
    SUCCESS,
    FAILURE,
}

public enum LongEventTab
{
    BASIC,
    ACTIVE,
    AWAITING,
    PAST,
    DONE,
    START_IN,
}

/// <summary>
/// VISIBLE is 1 and HIDDEN 2, the reverse of ElementVisibility, ShowHintBubble and TooltipShow. A
/// cast between them would show what ought to be hidden.
/// </summary>
public enum MoreEventsButtonNotification
{
    BASIC,
    VISIBLE,
    HIDDEN,
}

/// <summary>
/// FeatureSwitches gives names to three moves: SetInProgress, SetComplete for DONE, and SetLock for
/// LOCKED. BASIC has no such method.
/// </summary>
public enum SagaMapQuest
{
    BASIC,
    IN_PROGRESS,
    DONE,
    LOCKED,
}
