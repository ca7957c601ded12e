using Tarnhook.Protocol;
using Tarnhook.Server.People;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Duels;

/// <summary>Something that the rival does in a match, in seconds from its start.</summary>
/// <param name="Fish">None for a cast.</param>
/// <param name="Points">None for a fish that got away.</param>
public readonly record struct RivalMove(double At, string? Fish, int Points, string? Emote)
{
    /// <summary>One that has made the fish heavier.</summary>
    public string? Helper { get; init; }

    public bool IsCast => Fish == null && Emote == null;
    public bool IsCatch => Points > 0;
    public bool IsLoss => Fish != null && Points == 0;
}

/// <summary>How the other one fishes: he goes for the fish that he has least of, and now and then says something.</summary>
static class Rival
{
    // Beginners are slower, and their fish smaller, as long as they are not far behind.
    const double FirstPace = 1.5,
        FirstPoints = 0.6;

    const double Talks = 0.35,
        TalksAfter = 1.6;
    const int MostWords = 2;

    public static readonly string[] Glad = ["emote-laugh", "emote-cool", "emote-wink", "emote-smile"];

    static readonly string[] sorry = ["emote-sad", "emote-wow", "emote-angry"],
        answers = ["emote-smile", "emote-wink", "emote-laugh", "emote-cool"];

    /// <summary>Seconds after the end in which he has his last fish in.</summary>
    const double LastPull = 8;

    /// <summary>From the first cast to the last fish, in order. A fish on the hook when time is up still counts.</summary>
    public static List<RivalMove> MovesIn(Match match, World world, double seconds)
    {
        if (world.Crowd.Find(match.Rival) is not { } angler)
            return [];
        double pace = match.Pace * (match.IsFirst ? FirstPace : 1);
        // The same throws for each species, with and without a helper: a cast is one of them.
        List<List<RivalCast>> Casts(int more) =>
            [
                .. match
                    .Fish.Zip(match.Levels)
                    .Select(each =>
                        angler
                            .CastsIn(match.Id, seconds, world.Content.Fish[each.First], each.Second + more, pace)
                            .ToList()
                    ),
            ];
        var casts = Casts(0);
        var helper = world.Content.Buffs.Find(match.Helper);
        var helped = helper != null ? Casts((int)helper.modifier) : casts;
        // He waits with it until he knows how it stands.
        int helpedCast = helper != null ? casts[0].Count / 2 : -1;
        var best = new int[casts.Count];
        var dice = angler.Dice($"words/{match.Id}");
        var moves = new List<RivalMove>();
        int words = 0;
        for (int i = 0; i < casts[0].Count; i++)
        {
            // The last one is his own choice, with which he begins.
            int at = Array.LastIndexOf(best, best.Min());
            var cast = (i == helpedCast ? helped : casts)[at][i];
            int points = (int)(cast.Points * (match.IsFirst ? FirstPoints : 1));
            bool isBetter = points > best[at];
            best[at] = Math.Max(best[at], points);
            moves.Add(new(cast.At, null, 0, null));
            double until = Math.Min(cast.Until, seconds + LastPull);
            moves.Add(new(until, match.Fish[at], points, null) { Helper = i == helpedCast ? match.Helper : null });
            string[] mood = points > 0 ? Glad : sorry;
            if (dice.Chance(Talks) && words < MostWords && (isBetter || points == 0))
            {
                words++;
                moves.Add(new(until + TalksAfter, null, 0, mood[dice.Below(mood.Length)]));
            }
        }
        return [.. moves.OrderBy(move => move.At)];
    }

    /// <summary>Some bring a helper that makes a fish heavier, as the player could.</summary>
    public static string? HelperFor(Player player)
    {
        const double Bring = 0.35;
        var world = player.World;
        return player.Has(LockedFeatureType.BUFF_WEIGHT) && world.Dice.Chance(Bring)
            ? world.Content.Root.buffTable.Find(buff => buff.type == BuffTypeEnumProto.LURE_LEVEL)?.id
            : null;
    }

    public static string AnswerIn(World world) => answers[world.Dice.Below(answers.Length)];

    /// <summary>Somebody of the player's stage with about his trophies, and not the one whom he has just met.</summary>
    public static int Find(World world, string duel, int level, int trophies, IReadOnlyCollection<int> met)
    {
        const int Stage = 24,
            Closest = 6;
        var near = world
            .Crowd.Near(level, Stage, duel)
            .Except(met)
            .OrderBy(number => Math.Abs(world.Crowd.Find(number)!.Trophies - trophies))
            .Take(Closest)
            .ToList();
        return near[world.Dice.Below(near.Count)];
    }

    /// <summary>
    /// Who has never met anybody has read that Bruno says his fish was bigger: he finds a Bruno of about his level. On some
    /// days all of them have long left a beginner behind, and he meets one who is about to begin.
    /// </summary>
    public static int FindFirst(World world, string duel, int level)
    {
        const int Asked = 500;
        var near = world.Crowd.Near(level, Asked, duel);
        return near.Concat(world.Crowd.Newcomers)
                .Select(number => world.Crowd.Find(number)!)
                .Where(who => who.Name.StartsWith("Bruno", StringComparison.Ordinal))
                .MinBy(who => Math.Abs(who.Level - level))
                ?.Number
            ?? near[0];
    }

    /// <summary>A player's best rod for this water, or the one on which this lure hangs, and the perks that help there.</summary>
    public static ExtendedGearSimpleInfo DescribeGear(Player player, FisheryProto water, LureProto? lure = null)
    {
        var info = new ExtendedGearSimpleInfo { gearId = water.eqId };
        player.Licences.Tell(info, water.id!);
        var chosen = lure is null ? null : player.RodRack.RodFor(lure);
        if ((chosen ?? player.RodRack.RodsOf(water.id!).MaxBy(rod => rod.Level)) is { } own)
        {
            info.rod = new() { id = own.Kind, level = (uint)own.Level };
            info.rod.properties.AddRange(player.RodRack.Describe(own).rodInstanceInfo!.properties);
        }
        return info;
    }

    public static ExtendedGearSimpleInfo DescribeGear(World world, Angler angler, FisheryProto water)
    {
        const int BestRod = 5,
            LevelsForOne = 12;
        var info = new ExtendedGearSimpleInfo { gearId = water.eqId };
        if (world.Content.Rods.FirstOrDefault(rod => rod.isDefault && rod.fishery == water.id) is { } rod)
            info.rod = new() { id = rod.id, level = (uint)Math.Min(BestRod, 1 + angler.Level / LevelsForOne) };
        return info;
    }
}
