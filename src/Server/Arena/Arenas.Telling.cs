using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.People;

namespace Tarnhook.Server.Arena;

// What clients hear of it.
public sealed partial class Arenas
{
    /// <summary>Nothing of one that is to come: it would stand before whatever is on now.</summary>
    public override void Greet()
    {
        if (Now == null && Over == null)
            return;
        var told = new ArenasNotification();
        if (Now is { } match && StatusOf(match) is var status and not Protocol.Arena.Status.NOT_AVAILABLE)
        {
            var about = new ArenaBriefInfo
            {
                arenaId = match.Design,
                status = (ArenaBriefInfo.Status)status,
                timeToRegularEnd = Run.Seconds(match.Run.End - World.Now),
            };
            if (status == Protocol.Arena.Status.APPROACHING)
                about.timeToStart = Run.Seconds(match.Run.Start - World.Now);
            told.arenas.Add(about);
        }
        Player.Send(told);
    }

    public ArenaDashboardReply Show(string? design)
    {
        var match = Find(design);
        var arena = new Protocol.Arena { arenaId = design ?? "", status = StatusOf(match) };
        var reply = new ArenaDashboardReply { arena = arena };
        if (match == null || arena.status == Protocol.Arena.Status.NOT_AVAILABLE)
            return reply;
        arena.rankingScoringType = MeasureOf(match);
        arena.duration = Run.Seconds(match.Run.End - match.Run.Start);
        if (match == Now)
            arena.timer = arena.timeToRefresh = Run.Seconds(
                (match.Run.Start > World.Now ? match.Run.Start : match.Run.End) - World.Now
            );
        foreach (var fish in SetupOf(match).fishes)
        {
            arena.fishes.Add(Describe(match, fish));
            arena.fishCatches.Add(Count(match, fish));
        }
        foreach (int clan in (int[])[match.Clan, match.Against])
        {
            var about = Player.Membership.Outline(Player.Membership.Find(clan)!);
            arena.clanInfos.Add(
                new()
                {
                    clanId = clan,
                    name = about.name,
                    badge = about.badge,
                    powerScore = about.powerScore,
                }
            );
        }
        arena.results.AddRange(Results(match));
        reply.gear = DescribeRod(match);
        reply.participants.AddRange(Rank(match).Select(each => each.Who));
        return reply;
    }

    ArenaFish Describe(Match match, ArenaFishProto fish)
    {
        var told = new ArenaFish
        {
            fishId = fish.fishId,
            rarityId = RarityOf(fish.fishId),
            totalAmount = fish.totalAmount,
            stockedOut = IsGone(match, fish),
            locked = IsLocked(match, fish),
            hpPercentage = HpOf(match, fish) / (float)fish.hp,
            arenaPointsMin = fish.pointsMin,
            arenaPointsMax = fish.pointsMax,
        };
        if (LockOf(fish) is { } locked)
            told.locks.AddRange(Describe(match, locked));
        return told;
    }

    ArenaFishCatch Count(Match match, ArenaFishProto fish) =>
        new() { fishId = fish.fishId, catchAmount = CaughtOf(match, fish) };

    /// <summary>Whoever of the crowd fishes for a clan, and what he has won: the player is not among them.</summary>
    internal IEnumerable<(Angler Who, int Points)> PeopleOf(Match match, int clan)
    {
        // People of old clans come and go; of those only who was there at the beginning has a part in it.
        bool isOwn = clan == Player.Membership.Clan && Player.Membership.Own != null;
        var people = Mates(clan, isOwn ? null : match.Run.Start);
        if (clan == match.Against)
        {
            // A clan that has just been founded meets as few.
            int mates = Mates(match.Clan, null).Count();
            people = people.Take(Math.Max(1, mates));
        }
        return Rivals.PointsOf(people, match.Run, clan == match.Against);

        IEnumerable<Angler> Mates(int id, DateTimeOffset? at) =>
            Player.Membership.Find(id) is { } found
                ? Player.Membership.MatesIn(found, at).Select(mate => mate.Who)
                : [];
    }

    int MatesPointsOf(Match match) => PeopleOf(match, match.Clan).Sum(each => each.Points);

    int PointsOf(Match match, int clan) =>
        PeopleOf(match, clan).Sum(each => each.Points) + (clan == match.Clan ? match.Points : 0);

    ArenaRankingScoringType MeasureOf(Match match) =>
        Enum.Parse<ArenaRankingScoringType>(DesignOf(match).rankingType.ToString());

    /// <summary>Everybody of both clans, the best first.</summary>
    IReadOnlyList<Standing> Rank(Match match)
    {
        var fish = SetupOf(match).fishes;
        bool isByDamage = MeasureOf(match) == ArenaRankingScoringType.TOTAL_DAMAGE_DEALT;
        // The others have done as much for a point as it takes on average.
        double worth = isByDamage
            ? fish.Sum(each => each.hp) * 2.0 / fish.Sum(each => each.pointsMin + each.pointsMax)
            : 1;
        var all = PeopleOf(match, match.Clan)
            .Concat(PeopleOf(match, match.Against))
            .DistinctBy(each => each.Who.Number)
            .ToDictionary(each => each.Who.Number, each => (int)(each.Points * worth));
        int own = isByDamage ? (int)match.Damage : match.Points;
        return World.Crowd.Rank(Player, own, all.Keys, who => all[who.Number]);
    }

    public ArenaRankingReply Ranking(string? design)
    {
        if (Find(design) is not { } match)
            return new() { scoringType = ArenaRankingScoringType.TOTAL_POINTS_GAINED };
        var reply = new ArenaRankingReply { scoringType = MeasureOf(match) };
        // Who has no points yet has no place.
        reply.ranking.AddRange(Rank(match).Where(each => each.Points > 0).Select(Describe));
        return reply;
    }

    static ArenaRankingEntry Describe(Standing each) =>
        new()
        {
            place = each.Place,
            points = each.Points,
            playerId = each.Who.playerId,
        };

    IEnumerable<ArenaClanResult> Results(Match match)
    {
        var ranking = Rank(match);
        foreach (int clan in (int[])[match.Clan, match.Against])
        {
            var people = PeopleOf(match, clan).Select(each => each.Who.Number).ToHashSet();
            var best = ranking.FirstOrDefault(each =>
                each.Points > 0 && (each.IsPlayer ? clan == match.Clan : people.Contains(each.Who.playerId))
            );
            var result = new ArenaClanResult { clanId = clan, arenaPointsSum = PointsOf(match, clan) };
            if (best != null)
                result.topPlayer = Describe(best);
            yield return result;
        }
    }

    /// <summary>How both clans stand, and how many fish are left.</summary>
    /// <param name="fought">What it has left, too.</param>
    internal ArenaUpdateNotification TellScores(Match match, ArenaFishProto? fought = null)
    {
        var news = new ArenaUpdateNotification { arenaId = match.Design };
        news.results.AddRange(Results(match));
        news.fishCatches.AddRange(SetupOf(match).fishes.Select(fish => Count(match, fish)));
        if (fought != null)
            news.singleFishHp.Add(
                new() { fishId = fought.fishId!, hpPercentage = HpOf(match, fought) / (float)fought.hp }
            );
        return news;
    }
}
