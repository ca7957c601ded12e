using Tarnhook.Protocol;
using Tarnhook.Server.People;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Clans;

/// <summary>When somebody was last here, in the words of the design.</summary>
static class Activity
{
    const string Long = "NO_LAST_ACTIVITIES";

    /// <summary>Whoever has written on the player's wall was here then, whatever his usual hours are.</summary>
    /// <param name="who">None for the player himself, who is here.</param>
    public static PlayerLastActivityInfo Of(PlayerGeneralInfo info, Angler? who, Player player)
    {
        var world = player.World;
        var seen = who?.LastSeen ?? world.Now;
        if (player.ClanWall.Posts.FindLast(post => post.By == who?.Number) is { } last && last.At > seen)
            seen = last.At;
        double seconds = Math.Max(0, (world.Now - seen).TotalSeconds);
        var levels = world.Content.Root.settings!.lastActivitiesLevels.OrderBy(level => level.range!.max);
        return new()
        {
            playerId = info.id,
            secondsAgo = (uint)seconds,
            state = levels.FirstOrDefault(level => seconds <= level.range!.max)?.state ?? Long,
        };
    }
}
