namespace Tarnhook.Rules.Fight;

/// <summary>What a hooked fish does for a while. Each asks something else of the hand at the reel.</summary>
public enum FishMove
{
    /// <summary>It gets its breath: short, even pulls keep the line at its best.</summary>
    Rest,

    /// <summary>Off it goes, for long: it wants line.</summary>
    Run,

    /// <summary>Down under the boat, for long: it wants a hard hand.</summary>
    Dive,

    /// <summary>Out of the water: for a moment the line must be slack.</summary>
    Leap,

    /// <summary>All at once towards the boat: for a moment the line must be taken up.</summary>
    Turn,
}
