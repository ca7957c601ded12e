namespace Tarnhook.Rules.Clans;

/// <summary>What the cup says of itself, and what it is drawn from.</summary>
public static class CupSize
{
    public const int Clans = 24;
}
