namespace Tarnhook.Rules.Fight;

/// <summary>How long a fish holds out. Nothing the player does shortens it, so the server can tell a catch that came too soon.</summary>
public static class FightLength
{
    /// <summary>Seconds from the strike until the fish is beaten; endless for a fish that loses no strength.</summary>
    public static double Seconds(double fishHp, double firstStrikeDamage, double damagePerSecond)
    {
        var left = Math.Max(0, fishHp - firstStrikeDamage);
        return left == 0 ? 0
            : damagePerSecond > 0 ? left / damagePerSecond
            : double.PositiveInfinity;
    }
}
