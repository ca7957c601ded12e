using Tarnhook.Protocol;

namespace Tarnhook.Server.Duels;

/// <summary>Trophies that a duel brings or costs: the more, the less it was to be expected.</summary>
static class Elo
{
    /// <param name="league">None for somebody who may fall out of his.</param>
    public static int Change(DuelSettingsProto rules, LeagueProto? league, int own, int others, DuelResult result)
    {
        if (result == DuelResult.DRAW)
            return 0;
        double expected = 1 / (1 + Math.Pow(10, (others - own) / (double)Math.Max(1, rules.eloDivisior)));
        if (result == DuelResult.WIN)
            return Within(rules.pointsGainRange!, 1 - expected);
        int least = rules.limitPointsLossToLeague && league != null ? (int)league.pointRange!.min : 0;
        return -Math.Min(Within(rules.pointsLossRange!, expected), Math.Max(0, own - least));
    }

    static int Within(MinMaxProto range, double share) => (int)Math.Round(range.min + (range.max - range.min) * share);

    public static DuelResult Reverse(DuelResult result) =>
        result switch
        {
            DuelResult.WIN => DuelResult.LOOSE,
            DuelResult.LOOSE => DuelResult.WIN,
            _ => result,
        };
}
