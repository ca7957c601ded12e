namespace Tarnhook.Rules.Fight;

/// <summary>A fish far larger than what usually bites. The server says so by its strength, and the client announces it.</summary>
public static class GiantFish
{
    /// <summary>So many times the hit points of its species.</summary>
    public const float Strength = 1.4f;

    public static bool Is(double fishHp, double usualHp) => usualHp > 0 && fishHp > usualHp * (1 + Strength) / 2;
}
