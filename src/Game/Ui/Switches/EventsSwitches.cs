// Looks of events, goals, cups and hunts.
global using BossHuntMilestoneElementTypeStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.BossHuntMilestoneElementType>;
global using BossHuntMilestoneStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.BossHuntMilestone>;

namespace Tarnhook.Ui.Switches;

public enum BossHuntMilestoneElementType
{
    DEFAULT,
    FIRST,
    LAST,
}

public enum BossHuntMilestone
{
    BASIC,
    ON,
    SINGLE,
    OFF,
}
