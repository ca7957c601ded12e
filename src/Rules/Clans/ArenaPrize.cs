namespace Tarnhook.Rules.Clans;

/// <summary>What the arena's prize asks of everybody: half a dozen fish.</summary>
public static class ArenaPrize
{
    public const int Points = 150;

    /// <summary>The rewards for those whose clan has won, and for the others.</summary>
    public const string Won = "arena.won",
        Lost = "arena.lost";
}
