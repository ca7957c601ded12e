namespace Tarnhook.Server.Balance;

/// <summary>
/// Who fills the whole combo of a fight has nothing left to prove: the next fish that he likes comes into the boat at
/// once.
/// </summary>
static class Mastery
{
    /// <summary>A hair less than all, as the client counts in steps.</summary>
    const float Full = 0.995f;

    public static bool EarnsCatch(float combo) => combo >= Full;
}
