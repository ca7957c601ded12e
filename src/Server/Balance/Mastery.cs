namespace Tarnhook.Server.Balance;

/// <summary>
/// Whoever lands one fish after the other without losing any has nothing to prove: now and then he gets a catch that
/// needs no fight, for the day when his hands are tired or the fish is too dear to lose.
/// </summary>
static class Mastery
{
    const int FishInARow = 8;

    public static bool EarnsCatch(int landedInARow) => landedInARow % FishInARow == 0;
}
