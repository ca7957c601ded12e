namespace Tarnhook.Server.Balance;

/// <summary>What a feature can make better, by a share of what it is without.</summary>
public enum Bonus
{
    /// <summary>Coins for a catch.</summary>
    Coins,

    /// <summary>How heavy the fish are.</summary>
    Weight,

    /// <summary>How often rare ones bite.</summary>
    RareFish,

    /// <summary>How soon they tire.</summary>
    Damage,

    /// <summary>What the strike alone takes from them.</summary>
    Strike,

    /// <summary>How often the strike alone beats them, with a full combo.</summary>
    PerfectStrike,

    /// <summary>What the line bears.</summary>
    Line,

    /// <summary>A part of the combo with which every catch begins. A full one then is worth as much more.</summary>
    Combo,

    /// <summary>How often the better of two weights counts.</summary>
    Luck,

    /// <summary>How wide the zone is in which the combo grows.</summary>
    ComboZone,

    /// <summary>How often baits bring other colours, and how much they add to the combo.</summary>
    Bait,

    /// <summary>How often a charged rod dreams.</summary>
    Dream,
}
