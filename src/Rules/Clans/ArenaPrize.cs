namespace Tarnhook.Rules.Clans;

/// <summary>What the arena's prize asks of everybody: half a dozen fish.</summary>
public static class ArenaPrize
{
    public const int Points = 150;
}
