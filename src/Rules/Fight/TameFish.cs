namespace Tarnhook.Rules.Fight;

/// <summary>
/// A new player learns to steer on fish that forgive nearly everything, and wait for who does nothing. He is told when that
/// is over.
/// </summary>
public static class TameFish
{
    /// <summary>Their moves do no harm, so that it would pay to look at the bar alone: answers are worth more here.</summary>
    public const float ComboForAnswer = .15f;

    public static bool Is(int caughtBefore) => caughtBefore < 5;
}
