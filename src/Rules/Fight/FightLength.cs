namespace Tarnhook.Rules.Fight;

/// <summary>How long a fish holds out at least, so that the server can tell a catch that came too soon.</summary>
public static class FightLength
{
    const double Step = 1 / 60.0;

    /// <summary>Seconds from the strike until the fish is beaten; endless for a fish that loses no strength.</summary>
    public static double Seconds(double fishHp, double firstStrikeDamage, double damagePerSecond)
    {
        var left = Math.Max(0, fishHp - firstStrikeDamage);
        return left == 0 ? 0
            : damagePerSecond > 0 ? left / damagePerSecond
            : double.PositiveInfinity;
    }

    /// <summary>The same for one whose moves can be answered: who answers each of them in time lands it sooner.</summary>
    public static double Seconds(double fishHp, double firstStrikeDamage, double damagePerSecond, FishMoves moves)
    {
        var left = Seconds(fishHp, firstStrikeDamage, damagePerSecond);
        if (!double.IsFinite(left))
            return left;
        var (time, before) = (0.0, FishMove.Rest);
        for (; left > 0; time += Step, left -= Step)
        {
            var now = moves.At(time + MoveAnswer.Early);
            if (now != before && now != FishMove.Rest)
                left -= MoveAnswer.Worth;
            before = now;
        }
        return time;
    }
}
