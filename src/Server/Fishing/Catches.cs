using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Fishing;

/// <summary>The best fish of a species.</summary>
public sealed class CaughtBest
{
    public int Points { get; set; }
    public float Weight { get; set; }

    /// <summary>The place of the best size among the size classes.</summary>
    public int Size { get; set; }

    /// <summary>How many came in other colours, by the id of these.</summary>
    public Dictionary<string, int> Variants { get; set; } = [];

    /// <summary>The colours of the best one.</summary>
    public string? Variant { get; set; }

    /// <summary>Sizes whose reward has been taken, smallest first.</summary>
    public int ClaimedSizes { get; set; }

    /// <summary>The points of the best catches, highest first.</summary>
    public List<int> Ranking { get; set; } = [];

    /// <summary>Finds a catch its place among the best ones, from 1 on; none when it is not one of them.</summary>
    internal int? Rank(int points)
    {
        const int Places = 10;
        // Among one or two a place says nothing, and the last one is no praise.
        const int Fewest = 3;
        int better = Ranking.Count(each => each >= points);
        bool isLast = better == Ranking.Count;
        if (better >= Places)
            return null;
        Ranking.Insert(better, points);
        if (Ranking.Count > Places)
            Ranking.RemoveAt(Places);
        return isLast || Ranking.Count < Fewest ? null : better + 1;
    }
}

/// <summary>The fish that the player has caught.</summary>
public sealed class Catches : PlayerPart
{
    /// <summary>How often in a row a species' lure has brought its species.</summary>
    public int SameAgain { get; set; }

    /// <summary>On the line at the last cast.</summary>
    public string LastLure { get; set; } = "";

    /// <summary>Another fish was to come to a lure that was new on the line, and takes the next cast that is meant for one species.</summary>
    public bool IsVisitorLate { get; set; }

    public Dictionary<string, CaughtBest> Fish { get; set; } = [];

    /// <summary>Those of the day that counts towards the limit of full pay.</summary>
    public int Today { get; set; }
    public int CountedOn { get; set; }

    /// <summary>What has been caught beyond the last whole kilo.</summary>
    public float Kilos { get; set; }

    public CaughtBest? Best(string fish) => Fish.GetValueOrDefault(fish);

    /// <summary>Fish of today before this one.</summary>
    public int CountToday()
    {
        int day = World.Days.Day(World.Now);
        if (CountedOn != day)
            (CountedOn, Today) = (day, 0);
        return Today++;
    }

    /// <summary>How many kilos are full with this fish.</summary>
    internal int Weigh(float fish)
    {
        int full = (int)(Kilos + fish);
        Kilos += fish - full;
        return full;
    }

    /// <summary>For makers: the best one becomes the smallest of the next size, or of the one before.</summary>
    internal void Resize(FishProto fish, bool more)
    {
        int size = (Best(fish.id!)?.Size ?? NewSizes.None) + (more ? 1 : -1);
        if (size == NewSizes.None)
        {
            Fish.Remove(fish.id!);
            return;
        }
        if (!Fish.TryGetValue(fish.id!, out var best))
        {
            Fish[fish.id!] = best = new();
            Player.Travels.VisitedOf(World.Content.FisheryOf(fish).id!)?.CaughtFish.Add(fish.id!);
        }
        int points = CatchScore.LeastOf(World.Content, fish, size) ?? 1;
        (best.Size, best.Points) = (size, points);
        best.Weight = new Bite(fish, points / (float)fish.maxPoints).Weight;
        best.ClaimedSizes = Math.Min(best.ClaimedSizes, size + 1);
    }

    public FishingCap DescribeCap() =>
        new()
        {
            caught = Today,
            limit = Math.Max(1, DailyPay.Limit(Player)),
            timeToNext = (int)(World.Days.StartOf(CountedOn + 1) - World.Now).TotalSeconds,
        };

    public override void Tell(PlayerInfo info)
    {
        foreach (var (id, best) in Fish)
        {
            var record = Record(id)!;
            info.fishRecords.Add(record);
            if (info.bestFish == null || info.bestFish.stats!.points < best.Points)
                info.bestFish = record;
        }
    }

    public FishInstance? Record(string fish) =>
        Best(fish) is not { } best
            ? null
            : new()
            {
                fishId = fish,
                stats = new()
                {
                    points = best.Points,
                    weight = best.Weight,
                    fishVariantId = best.Variant,
                    fishSizeId = World.Content.Root.fishSizeCategoriesTable[best.Size].id,
                },
            };
}
