using Tarnhook.Protocol;
using Tarnhook.Server.People;

namespace Tarnhook.Server.Clans;

/// <summary>When somebody was last here, in the words of the design.</summary>
static class Activity
{
    const string Long = "NO_LAST_ACTIVITIES";

    static PlayerLastActivityInfo Of(PlayerGeneralInfo who, TimeSpan ago, World world)
    {
        double seconds = Math.Max(0, ago.TotalSeconds);
        var levels = world.Content.Root.settings!.lastActivitiesLevels.OrderBy(level => level.range!.max);
        return new()
        {
            playerId = who.id,
            secondsAgo = (uint)seconds,
            state = levels.FirstOrDefault(level => seconds <= level.range!.max)?.state ?? Long,
        };
    }

    /// <param name="who">None for the player himself, who is here.</param>
    public static PlayerLastActivityInfo Of(PlayerGeneralInfo info, Angler? who, World world) =>
        Of(info, who is null ? TimeSpan.Zero : world.Now - who.LastSeen, world);
}
