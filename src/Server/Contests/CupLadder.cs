using Tarnhook.Rules.Clans;

namespace Tarnhook.Server.Contests;

/// <summary>Two clans, by their numbers in the cup, on one day.</summary>
public sealed record CupMatch(int First, int Second, int FirstScore, int SecondScore)
{
    /// <summary>Who is ahead; of equals the one that stands first.</summary>
    public int Winner => SecondScore > FirstScore ? Second : First;

    public bool Has(int clan) => First == clan || Second == clan;
}

/// <summary>A clan after the rounds in which everybody fishes.</summary>
public sealed record CupRow(int Clan, int Wins, int Losses, int Score, int Place);

/// <summary>Who meets whom in a cup, and who is left. All of it follows from what the clans reach on each day.</summary>
/// <param name="points">Of each clan, day by day until today.</param>
/// <param name="over">How many of these days are over.</param>
/// <param name="places">Those that meet in the first round of the ladder, pair by pair.</param>
public sealed class CupLadder(IReadOnlyList<int[]> points, int over, IReadOnlyList<int> places)
{
    public const int Clans = CupSize.Clans,
        RegularRounds = 3,
        Rounds = 7;

    /// <summary>None for a round whose clans are not known yet.</summary>
    public IReadOnlyList<CupMatch> Matches(int round) =>
        round < RegularRounds ? [.. Pairs(round).Select(pair => Match(round, pair.First, pair.Second))]
        : round > over ? []
        : Knockout(round);

    public CupMatch? MatchOf(int clan, int round) => Matches(round).FirstOrDefault(match => match.Has(clan));

    List<CupMatch> Knockout(int round)
    {
        List<int> left =
            round == RegularRounds
                ? [.. places.Select(place => Ranking[place - 1].Clan)]
                : [.. Matches(round - 1).Select(match => match.Winner)];
        return [.. left.Chunk(2).Select(pair => Match(round, pair[0], pair[1]))];
    }

    CupMatch Match(int round, int first, int second) =>
        round < points.Count
            ? new(first, second, points[round][first], points[round][second])
            : new(first, second, 0, 0);

    /// <summary>One stays where he is, the others move on by one seat each day, so nobody meets twice.</summary>
    static IEnumerable<(int First, int Second)> Pairs(int round)
    {
        int Seat(int seat) => seat == 0 ? 0 : 1 + (seat - 1 + round) % (Clans - 1);
        return Enumerable.Range(0, Clans / 2).Select(seat => (Seat(seat), Seat(Clans - 1 - seat)));
    }

    /// <summary>By matches won, then by points. What is still on does not count as won.</summary>
    public IReadOnlyList<CupRow> Ranking => field ??= Rank();

    List<CupRow> Rank()
    {
        int counted = Math.Min(over, RegularRounds);
        var won = Enumerable.Range(0, counted).SelectMany(Matches).CountBy(match => match.Winner).ToDictionary();
        return
        [
            .. Enumerable
                .Range(0, Clans)
                .Select(clan =>
                    (
                        Clan: clan,
                        Wins: won.GetValueOrDefault(clan),
                        Score: points.Take(RegularRounds).Sum(day => day[clan])
                    )
                )
                .OrderByDescending(each => each.Wins)
                .ThenByDescending(each => each.Score)
                .Select((each, index) => new CupRow(each.Clan, each.Wins, counted - each.Wins, each.Score, index + 1)),
        ];
    }
}
