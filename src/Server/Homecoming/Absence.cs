using Tarnhook.Protocol;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Fishing;
using Tarnhook.Server.People;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Homecoming;

/// <summary>
/// What others have done while the player was away: those whom he knows from the rankings fish on, and some of them beat his
/// records.
/// </summary>
public sealed class Absence : PlayerPart
{
    /// <summary>Days after which he is welcomed.</summary>
    const int Long = 3;

    /// <summary>So many records he is told of.</summary>
    const int Most = 3;

    /// <summary>A place that somebody is proud of.</summary>
    const int First = 10;

    /// <summary>When he was here last.</summary>
    public int LastDay { get; set; }

    /// <summary>He has just come back.</summary>
    public bool IsBack { get; set; }

    /// <summary>Species in which somebody has gone past him meanwhile, and who; the record that he can win back soonest first.</summary>
    public Dictionary<string, int> Beaten { get; set; } = [];

    int Today => World.Days.Day(World.Now);

    public override void Begin() => LastDay = Today;

    public override DateTimeOffset? Due => Planned(World.Days.StartOf(LastDay + 1), TimeSpan.FromDays(2));

    public override void Beat()
    {
        int before = LastDay;
        LastDay = Today;
        IsBack = LastDay - before >= Long && Player.Catches.Fish.Count > 0;
        Beaten = IsBack ? BeatenSince(before) : [];
    }

    /// <summary>He fishes again: from now on he sees for himself.</summary>
    public override void Hear(Deed deed)
    {
        if (IsBack && deed.Kind == DeedKind.Cast)
            IsBack = false;
    }

    [Command("Has the player come back after so many days")]
    public void Return(int days = 21)
    {
        LastDay = Today - days;
        Beat();
    }

    Dictionary<string, int> BeatenSince(int day)
    {
        var known = Player.Part<Acquaintances>();
        var others = (known.Met.GetValueOrDefault("fish") ?? RankingHandler.Near(Player))
            .Select(World.Crowd.Find)
            .OfType<Angler>()
            .Select(who => (Who: who, Then: Angler.LevelOn(World, who.Number, day), who.Level))
            .ToList();
        var beaten = (
            from best in Player.Catches.Fish
            let fish = World.Content.Fish.Find(best.Key)
            where fish != null
            let rivals = others.ConvertAll(each =>
                (
                    each.Who,
                    Then: OthersBest.Of(World, each.Who, fish, each.Then)?.points ?? 0,
                    Now: OthersBest.Of(World, each.Who, fish, each.Level)
                )
            )
            let first = rivals
                .Where(each => each.Then <= best.Value.Points && each.Now?.points > best.Value.Points)
                // He reads weights.
                .Where(each => each.Now!.weight > best.Value.Weight)
                .OrderByDescending(each => each.Now!.points)
                .FirstOrDefault()
            where first.Who != null
            // Of those in which he was among the first, the one that he can win back soonest.
            orderby rivals.Count(each => each.Then > best.Value.Points) / First, first.Now!.weight / best.Value.Weight
            select (fish.id, first.Who.Number)
        )
            .Take(Most)
            .ToDictionary();
        // They stand in his rankings, also in a new week: he wants to see himself pass them.
        RankingHandler.Near(Player);
        known.Keep("fish", beaten.Values);
        return beaten;
    }

    /// <summary>The records that others have now, and then the greatest that still is his; nothing if he was never away.</summary>
    internal IEnumerable<WorldFishRecordEntry> Describe()
    {
        if (!IsBack)
            yield break;
        foreach (var (id, number) in Beaten)
            if (
                World.Content.Fish.Find(id) is { } fish
                && World.Crowd.Find(number) is { } who
                && OthersBest.Of(World, who, fish) is { } stats
            )
                yield return Entry(id, who.Describe(), stats);
        if (
            Player
                .Catches.Fish.Where(each => !Beaten.ContainsKey(each.Key) && World.Content.Fish.Has(each.Key))
                .OrderByDescending(each => each.Value.Points)
                .FirstOrDefault() is
            { Key: { } best }
        )
            yield return Entry(best, Player.Profile.Describe(), Player.Catches.Record(best)!.stats!);
    }

    static WorldFishRecordEntry Entry(string fish, PlayerGeneralInfo who, CaughtFishStats stats) =>
        new()
        {
            fishId = fish,
            worldRecord = new()
            {
                player = who,
                fish = new() { fishId = fish, stats = stats },
            },
        };
}
