using Tarnhook.Server.State;

namespace Tarnhook.Server.People;

/// <summary>
/// Those whom the player meets in his rankings. They stay for a week, so that somebody who stood just above him yesterday
/// still does; then come others, of the stage that he has reached by then.
/// </summary>
public sealed class Acquaintances : PlayerPart
{
    public Dictionary<string, List<int>> Met { get; set; } = [];
    public int Week { get; set; }

    /// <param name="purpose">Which ranking.</param>
    public List<int> Near(string purpose, int count)
    {
        int week = World.Days.Day(World.Now) / 7;
        if (Week != week)
            (Week, Met) = (week, []);
        if (!Met.TryGetValue(purpose, out var met) || met.Count != count)
            Met[purpose] = met = World.Crowd.Near(Player.Profile.Level, count, $"{purpose}/{week}");
        return met;
    }

    /// <summary>These stay for this week, too, in place of others.</summary>
    public void Keep(string purpose, IEnumerable<int> people)
    {
        if (!Met.TryGetValue(purpose, out var met))
            return;
        var kept = people.Except(met).ToList();
        Met[purpose] = [.. met.SkipLast(kept.Count), .. kept];
    }
}
