using Tarnhook.Protocol;

namespace Tarnhook.Rules.Clans;

/// <summary>Each league can have goals and a bar of its own in the same match.</summary>
public static class LeaguesOfMatch
{
    extension(ClanEventProto match)
    {
        /// <summary>What clans of this league do, by the numbers of the bundles. Leagues of the season go before those by prestige.</summary>
        public IEnumerable<int> BundlesIn(string? league) =>
            match.seasonLeagues.Count > 0
                ? match.seasonLeagues.Where(each => each.id == league).Select(each => each.intervalBundleId)
                : match.leagues.Where(each => each.id == league).Select(each => each.intervalBundleId);

        /// <summary>The number of its bar; none for a league without one.</summary>
        public int? BarIn(string? league) =>
            match.seasonLeagues.Find(each => each.id == league) is { intervalThresholdsIdSpecified: true } own
                ? own.intervalThresholdsId
            : match.leagues.Find(each => each.id == league) is { intervalThresholdsIdSpecified: true } other
                ? other.intervalThresholdsId
            : null;
    }
}
