// Looks in the windows of clans.
global using ClanBoardMessageStateStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ClanBoardMessageState>;
global using ClanBoosterStatesStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ClanBoosterStates>;
global using ClanMemberActionWallElement2StateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ClanMemberActionWallElement2>;
global using ClanMemberActionWallElementStateSwitchStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ClanMemberActionWallElement>;
global using ClanSeasonDashboardLeagueElementStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ClanSeasonDashboardLeagueElement>;
global using ClanWallBossHuntLayoutStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ClanWallBossHuntLayout>;
global using ClanWallBossHuntRewardStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ClanWallBossHuntReward>;

namespace Tarnhook.Ui.Switches;

/// <summary>
/// The alias doubles a word, ClanBoardMessageStateStateSwitch, because StateSwitch is added to an
/// enum name that already ends in State.
/// </summary>
public enum ClanBoardMessageState
{
    BASIC,
    CAN_EDIT,
    CAN_NOT_EDIT,
    DURING_EDIT,
}

/// <summary>
/// The numbers are set by hand and don't follow the order of the lines: 1 is ACTIVE although
/// AWAITING stands above it. Dropping the explicit values would swap the two.
/// </summary>
public enum ClanBoosterStates
{
    BASIC = 0,
    AWAITING = 2,
    ACTIVE = 1,
    CLAIM = 3,
}

/// <summary>
/// Shares the numbers 0 to 3 with ClanMemberActionWallElement and adds PURPLE as 4. They are
/// separate types, so a value of one needs a cast to reach the switch of the other, and 4 has no
/// name over there.
/// </summary>
public enum ClanMemberActionWallElement2
{
    BASIC,
    GREEN,
    RED,
    GOLD,
    PURPLE,
}

public enum ClanMemberActionWallElement
{
    BASIC,
    GREEN,
    RED,
    GOLD,
}

public enum ClanSeasonDashboardLeagueElement
{
    BASIC,
    SELECTED,
    PLAYER,
}

public enum ClanWallBossHuntLayout
{
    BASIC,
    DEFAULT_LAYOUT,
    IAP_LAYOUT,
}

public enum ClanWallBossHuntReward
{
    BASIC,
    READY_TO_CLAIM,
    EXPIRED,
    RECEIVED,
}
