namespace Tarnhook.Rules.Fight;

/// <summary>
/// What the hand gains by doing what a move asks for: letting go while the fish runs, holding while it dives, one pull just
/// as it turns, and no touch while it is in the air.
/// </summary>
public static class MoveAnswer
{
    /// <summary>Seconds by which the right answer makes the fight shorter.</summary>
    public const float Worth = 1.8f;

    /// <summary>Who gets it right too late has some of it.</summary>
    public const float WorthLate = 0.5f;

    /// <summary>Seconds by which the wrong one makes it longer.</summary>
    public const float Cost = 0.8f;

    /// <summary>A turn may be answered so many seconds before it begins.</summary>
    public const float Early = 0.2f;
}
