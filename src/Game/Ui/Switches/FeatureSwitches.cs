// Each switch is its enumeration: what the states look like stands in the layouts.
global using MinigameTutorialWarningStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.MinigameTutorialWarning>;
global using RankingPlaceStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.RankingPlace>;
global using ToggleStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.Toggle>;

namespace Tarnhook.Ui.Switches;

/// <summary>A part that is on, off, or neither yet.</summary>
public enum Toggle
{
    BASIC = 0,
    ON = 1,
    OFF = 2,
}

/// <summary>What is wrong with the tension of the line.</summary>
public enum MinigameTutorialWarning
{
    BASIC = 0,
    LOW_WARNING = 1,
    HIGH_WARNING = 2,
}

/// <summary>The first three places have looks of their own.</summary>
public enum RankingPlace
{
    BASIC = 0,
    FIRST = 1,
    SECOND = 2,
    THIRD = 3,
    CLAN = 4,
}

/// <summary>Switches asked in the words of what they show.</summary>
public static class FeatureSwitches
{
    extension(ToggleStateSwitch toggle)
    {
        public bool IsOn => toggle.Current == Toggle.ON;

        public void Switch(bool on, bool immediate = false)
        {
            var state = on ? Toggle.ON : Toggle.OFF;
            if (immediate)
                toggle.SwitchImmediately(state);
            else
                toggle.Switch(state);
        }

        public void SwitchImmediately(bool on) => toggle.Switch(on, immediate: true);

        public void ForceSwitch(bool on) => toggle.ForceSwitch(on ? Toggle.ON : Toggle.OFF);
    }

    extension(RankingPlaceStateSwitch ranking)
    {
        /// <param name="place">from 1 on</param>
        public void Switch(int place) =>
            ranking.Switch(place is >= 1 and <= 3 ? (RankingPlace)place : RankingPlace.BASIC);
    }
}
