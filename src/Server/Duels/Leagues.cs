using Tarnhook.Protocol;
using Tarnhook.Rules.Content;

namespace Tarnhook.Server.Duels;

/// <summary>The ladder of leagues, in whichever order the design lists them.</summary>
static class Leagues
{
    /// <summary>The highest whose door these trophies reach; below all doors the lowest.</summary>
    public static LeagueProto Of(GameContent content, int trophies) =>
        content.Root.leagueTable.Where(league => Door(league) <= trophies).MaxBy(Door)
        ?? content.Root.leagueTable.MinBy(Door)!;

    /// <summary>Trophies above it are legend.</summary>
    public static int HighestDoor(GameContent content) => (int)content.Root.leagueTable.Max(Door);

    static float Door(LeagueProto league) => league.pointRange?.min ?? 0;
}
