namespace Tarnhook.Server.Clans.League;

/// <summary>Two clans that meet; 0 for one that is not known yet.</summary>
public readonly record struct Encounter(int First, int Second)
{
    public bool Has(int clan) => clan == First || clan == Second;

    public int Other(int clan) => clan == First ? Second : First;
}

/// <summary>
/// Eight clans in a week: whom each meets, who leads, and who is first in the end. All of it follows from the points of each
/// round.
/// </summary>
/// <param name="clans">Of equal ones the first has the better place.</param>
/// <param name="begun">How many rounds have begun.</param>
/// <param name="over">How many of them have ended.</param>
/// <param name="pointsIn">Of a clan in a round.</param>
/// <param name="pointsFor">What a place in a round brings in the table, where there is one.</param>
public sealed class Tournament(
    IReadOnlyList<int> clans,
    int begun,
    int over,
    Func<int, int, int> pointsIn,
    Func<int, int, int>? pointsFor = null
)
{
    /// <summary>Each half of the ranking plays for four places of its own.</summary>
    const int Group = 4;

    readonly Dictionary<(int Clan, int Round), int> known = [];

    public IReadOnlyList<int> Clans => clans;
    public int Begun => begun;
    public int Over => over;

    public int PointsOf(int clan, int round)
    {
        if (clan == 0 || round >= begun)
            return 0;
        if (!known.TryGetValue((clan, round), out int points))
            known[(clan, round)] = points = pointsIn(clan, round);
        return points;
    }

    /// <summary>
    /// In the first five rounds nobody meets twice. Then first and fourth, second and third play of each group, and at last
    /// the winners and the losers of these.
    /// </summary>
    public IReadOnlyList<Encounter> MatchesIn(int round) =>
        round < LeagueWeek.Regular
            ? [.. Enumerable.Range(0, clans.Count / 2).Select(i => new Encounter(Seat(i, round), Seat(7 - i, round)))]
            : [.. Playoff(0, round), .. Playoff(Group, round)];

    /// <summary>One stays where he sits, the others move on by a seat each time.</summary>
    int Seat(int seat, int round) => clans[seat == 0 ? 0 : 1 + (seat - 1 + round) % (clans.Count - 1)];

    /// <summary>The two matches of a group.</summary>
    /// <param name="from">Its first place, from 0 on.</param>
    public IReadOnlyList<Encounter> Playoff(int from, int round)
    {
        if (over < LeagueWeek.Regular)
            return [default, default];
        var places = Ranking;
        Encounter upper = new(places[from], places[from + 3]),
            lower = new(places[from + 1], places[from + 2]);
        if (round == LeagueWeek.Semifinal)
            return [upper, lower];
        if (over <= LeagueWeek.Semifinal)
            return [default, default];
        return
        [
            new(WinnerOf(upper, LeagueWeek.Semifinal), WinnerOf(lower, LeagueWeek.Semifinal)),
            new(LoserOf(upper, LeagueWeek.Semifinal), LoserOf(lower, LeagueWeek.Semifinal)),
        ];
    }

    public Encounter MatchOf(int clan, int round) => MatchesIn(round).FirstOrDefault(match => match.Has(clan));

    /// <summary>Also who leads while it is still played. Who stands first needs no more than a draw.</summary>
    int WinnerOf(Encounter match, int round) =>
        PointsOf(match.First, round) >= PointsOf(match.Second, round) ? match.First : match.Second;

    int LoserOf(Encounter match, int round) => match.Other(WinnerOf(match, round));

    /// <summary>He has won, or leads. Before the first fish nobody does.</summary>
    public bool IsAhead(int clan, int round) =>
        MatchOf(clan, round) is { First: > 0 } match
        && WinnerOf(match, round) == clan
        && (round < over || PointsOf(clan, round) > 0);

    public int WinsOf(int clan) => Enumerable.Range(0, RegularBegun).Count(round => IsAhead(clan, round));

    public int SumOf(int clan) => Enumerable.Range(0, RegularBegun).Sum(round => PointsOf(clan, round));

    int RegularBegun => Math.Min(begun, LeagueWeek.Regular);

    IReadOnlyList<int>? ranking;

    /// <summary>After the matches of the first five rounds: most won, then most points.</summary>
    public IReadOnlyList<int> Ranking => ranking ??= [.. clans.OrderByDescending(WinsOf).ThenByDescending(SumOf)];

    /// <summary>Among all eight, from 1 on: for weeks in which everybody plays against everybody.</summary>
    public int PlaceIn(int round, int clan)
    {
        int own = PointsOf(clan, round),
            seat = Seats[clan];
        return 1
            + clans.Count(other =>
                PointsOf(other, round) is var points && (points > own || (points == own && Seats[other] < seat))
            );
    }

    Dictionary<int, int> Seats => field ??= clans.Index().ToDictionary(each => each.Item, each => each.Index);

    public int TablePointsOf(int clan) =>
        Enumerable
            .Range(0, begun)
            .Sum(round => PointsOf(clan, round) == 0 ? 0 : pointsFor?.Invoke(PlaceIn(round, clan), round) ?? 0);

    public int PointsOfAll(int clan) => Enumerable.Range(0, begun).Sum(round => PointsOf(clan, round));

    /// <summary>From the first place to the last one, as it would be if it ended now.</summary>
    public IReadOnlyList<int> Results =>
        [
            .. new[] { 0, Group }.SelectMany(from =>
            {
                int round = over > LeagueWeek.Semifinal ? LeagueWeek.Final : LeagueWeek.Semifinal;
                var matches = Playoff(from, round);
                if (matches[0].First == 0)
                    return Ranking.Skip(from).Take(Group);
                if (round == LeagueWeek.Semifinal)
                    return matches
                        .Select(match => WinnerOf(match, round))
                        .Concat(matches.Select(match => LoserOf(match, round)));
                return matches.SelectMany(match => new[] { WinnerOf(match, round), LoserOf(match, round) });
            }),
        ];
}
