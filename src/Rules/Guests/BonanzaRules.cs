namespace Tarnhook.Rules.Guests;

/// <summary>What client and server have to agree on in a round of bonanza.</summary>
public static class BonanzaRules
{
    /// <summary>Tokens for a round.</summary>
    public const int Price = 3;

    /// <summary>
    /// What the points of a fish count in a round: as many as if it lived in the richest water of its player. So it matters
    /// how rare and how great it is, not where chance sends him.
    /// </summary>
    /// <param name="home">The most points that a common fish of its water can have.</param>
    /// <param name="richest">The same for the richest water that is open to the player.</param>
    public static int Counted(int points, float home, float richest) =>
        (int)MathF.Round(points * MathF.Max(1, richest / home));
}
