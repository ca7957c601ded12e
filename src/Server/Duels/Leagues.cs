using Tarnhook.Protocol;
using Tarnhook.Rules.Content;

namespace Tarnhook.Server.Duels;

/// <summary>The ladder of leagues, in whichever order the design lists them.</summary>
static class Leagues
{
    /// <summary>The highest whose door these trophies reach; below all doors the lowest.</summary>
    /// <param name="hasWater">Whoever can't fish yet where a league asks for stays below it, with all his trophies.</param>
    public static LeagueProto Of(GameContent content, int trophies, Func<string, bool>? hasWater = null) =>
        content
            .Root.leagueTable.Where(league => Door(league) <= trophies)
            .OrderBy(Door)
            .TakeWhile(league => league.minimalFishery is not { Length: > 0 } water || hasWater?.Invoke(water) != false)
            .LastOrDefault()
        ?? content.Root.leagueTable.MinBy(Door)!;

    /// <summary>Its place on the ladder, from 1 on.</summary>
    public static int HeightOf(GameContent content, LeagueProto league) =>
        content.Root.leagueTable.Count(each => Door(each) <= Door(league));

    /// <summary>Trophies above it are legend.</summary>
    public static int HighestDoor(GameContent content) => (int)content.Root.leagueTable.Max(Door);

    static float Door(LeagueProto league) => league.pointRange?.min ?? 0;
}
