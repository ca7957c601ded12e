using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Server.People;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Arena;

/// <summary>While the player is in the arena he sees who else fishes there, and how the points grow.</summary>
public sealed class ArenaCrowd : PlayerPart
{
    /// <summary>Seconds from one glance to the next.</summary>
    const float Shortest = 5,
        Longest = 10;

    /// <summary>Seen at once.</summary>
    const int Most = 4;

    /// <summary>When something happens there again; none while the player is elsewhere.</summary>
    public DateTimeOffset? Next { get; set; }

    /// <summary>
    /// Somebody who comes in anew has left the arena without a word: what he has landed waits for him, and the price of a
    /// fight that never ended.
    /// </summary>
    public override DateTimeOffset? Due =>
        Next == null ? null
        : Player.KnowsProfile ? Next
        : DateTimeOffset.MinValue;

    public override void Beat()
    {
        if (!Player.KnowsProfile)
        {
            Leave();
            return;
        }
        Next = World.Now.AddSeconds(World.Dice.Between(Shortest, Longest));
        if (Player.Arenas.Now is not { } match)
            return;
        // Those who are at it now: they have begun today, and not ended.
        int day = (int)(World.Now - match.Run.Start).TotalDays;
        Show(
            [.. PeopleIn(match).Where(who => who.EffortIn(match.Run, 1).ElementAtOrDefault(day) is > 0 and < 1)],
            World.Dice.Below(Most + 1)
        );
        Player.Send(Player.Arenas.TellScores(match));
    }

    IEnumerable<Angler> PeopleIn(Arenas.Match match) =>
        Player
            .Arenas.PeopleOf(match, match.Clan)
            .Concat(Player.Arenas.PeopleOf(match, match.Against))
            .Select(each => each.Who);

    void Show(List<Angler> people, int count)
    {
        for (; count > 0 && people.Count > 0; count--)
        {
            var who = people[World.Dice.Below(people.Count)];
            people.Remove(who);
            Player.Send(new ArenaLiveUpdateNotification { playerId = who.Number });
        }
    }

    [Command("Lets so many others appear on the water of the arena")]
    public void Appear(int people = 3)
    {
        if (Player.Arenas.Now is { } match)
            Show([.. PeopleIn(match)], people);
    }

    public void Enter() => Next = World.Now.AddSeconds(1);

    public void Leave()
    {
        Next = null;
        if (Player.Arenas.Now is { } left)
            Player.Arenas.BreakOff(left);
        Player.Arenas.PayCatches();
    }
}
