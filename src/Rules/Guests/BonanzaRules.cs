namespace Tarnhook.Rules.Guests;

/// <summary>What client and server have to agree on in a round of bonanza.</summary>
public static class BonanzaRules
{
    /// <summary>Tokens for a round.</summary>
    public const int Price = 3;
}
