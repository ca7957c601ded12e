// Looks of lures, rods, cards, perks and skills.
global using LureThumbnailAssignStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Gear.LureThumbnailAssignState>;
global using MagicItemTypeStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Content.MagicItemType>;

namespace Tarnhook.Ui.Switches;
