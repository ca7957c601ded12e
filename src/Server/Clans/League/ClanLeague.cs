using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Developers;
using Tarnhook.Server.People;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Clans.League;

/// <summary>How a season has ended.</summary>
public sealed class PastSeason
{
    public string Id { get; set; } = "";

    /// <summary>0 for the highest.</summary>
    public int League { get; set; }

    /// <summary>From the first place to the last one.</summary>
    public List<int> Clans { get; set; } = [];

    /// <summary>The player's.</summary>
    public int Clan { get; set; }

    /// <summary>Its points in the table, where there was one, and those of all its matches.</summary>
    public int TablePoints { get; set; }
    public int Points { get; set; }

    /// <summary>The number of his reward; 0 without one.</summary>
    public long Prize { get; set; }

    /// <summary>The session in which he has been told how it ended.</summary>
    public string? Told { get; set; }

    /// <summary>He knows, and has taken what it has brought; or it is nothing to him.</summary>
    public bool IsOver { get; set; }
}

/// <summary>
/// The week's league: five leagues of eight clans. The best of each rise on Monday, and the last fall; so everybody finds
/// the one that fits the hours that he and his clan play. It stands still for who stays away.
/// </summary>
public sealed partial class ClanLeague : RunPart<ClanLeague.Season>
{
    public sealed class Season : RunState
    {
        /// <summary>Everybody plays against everybody, for a table: so it is while the clans have their cup.</summary>
        public bool IsClassic { get; set; }
    }

    const string Name = "league";
    const string Source = "ClanSeason";

    /// <summary>Clans in a league.</summary>
    public const int Size = 8;

    internal const int MostChampions = 5;

    /// <summary>All clans, league by league, the highest first.</summary>
    public List<int> Ladder { get; set; } = [];
    public PastSeason? Last { get; set; }

    /// <summary>
    /// By the Monday of their week: the five of the player's clan who have brought most until Friday, 0 for himself.
    /// </summary>
    public Dictionary<int, List<int>> Champions { get; set; } = [];

    protected override bool CanWait => false;

    protected override IEnumerable<Schedule> Schedules => Calendar.For(Player, Name);

    /// <summary>A design can do without matches, and then there are no leagues either.</summary>
    bool IsThere => World.Content.Has(LeagueWeek.Match);

    protected override bool IsKnown(Season season) => IsThere;

    public override void Mend()
    {
        base.Mend();
        if (!IsThere)
            Last = null;
    }

    /// <summary>Those of a season, the highest first. There are clans for so many.</summary>
    IReadOnlyList<ClanSeasonLeagueProto> LeaguesIn(string season)
    {
        var all = World.Content.Root.clanSeasonLeaguesConfigurationTable;
        var own = Seasons.Find(each => each.id == season)?.leaguesConfigurationId;
        return [.. (all.Find(each => each.id == own) ?? all[0]).leagues.Take(People.Clan.All.Count / Size)];
    }

    IReadOnlyList<ClanSeasonLeagueProto> Leagues => LeaguesIn(SeasonIdOf(Now?.Run.Day ?? LeagueWeek.Monday(Today)));

    int Clan => Player.Membership.Clan;

    int Today => World.Days.Day(World.Now);

    /// <summary>Of this clan; the lowest for one that is not in the ladder.</summary>
    int LeagueOf(int clan) => Ladder.IndexOf(clan) is >= 0 and var place ? place / Size : Leagues.Count - 1;

    internal string IdOf(int clan) => IsThere ? Leagues[Math.Min(LeagueOf(clan), Leagues.Count - 1)].id! : "";

    internal string LeagueId => IdOf(Clan);

    /// <summary>
    /// The player's clan has its place among the others. His first one begins at the bottom, and so does one that he
    /// founds; another clan stands where it has stood.
    /// </summary>
    internal void Enter()
    {
        if (Clan == 0 || !IsThere)
            return;
        if (Ladder.Count == 0)
        {
            Ladder = [.. People.Clan.All.Select(each => each.Id).OrderByDescending(ClanForm.StrengthOf)];
            if (Ladder.Remove(Clan))
                Ladder.Insert(Ladder.Count - Size / 2, Clan);
        }
        // Whoever has made way for a clan that is no more comes back.
        var missing = People.Clan.All.Select(each => each.Id).Except(Ladder).ToList();
        for (int i = 0; i < Ladder.Count; i++)
            if (People.Clan.Find(Ladder[i]) == null && Ladder[i] != Clan)
            {
                Ladder[i] = missing[0];
                missing.RemoveAt(0);
            }
        if (!Ladder.Contains(Clan))
            Ladder[^1] = Clan;
        // Where a season has fewer leagues, the last clans have none.
        int own = Ladder.IndexOf(Clan),
            last = Leagues.Count * Size - 1;
        if (own > last)
            (Ladder[own], Ladder[last]) = (Ladder[last], Clan);
    }

    /// <summary>How one league stands, on this day or at the end of a week that is over.</summary>
    Tournament Play(int league, int monday)
    {
        // A clock that is set back over its Monday finds the week at its beginning.
        int day = Math.Clamp(Today, monday, monday + LeagueWeek.Final),
            begun = day - monday + 1,
            over = World.Now < LeagueWeek.On(World.Days, day).End ? begun - 1 : begun;
        return new(
            Ladder.GetRange(league * Size, Size),
            begun,
            over,
            (clan, round) => Player.ClanMatch.PointsOf(clan, monday + round),
            (place, round) =>
                Player
                    .ClanMatch.RewardFor(place, monday + round, LeaguesIn(SeasonIdOf(monday))[league].id!)
                    ?.tablePoints
                ?? 0
        );
    }

    Tournament Play(int league) => Play(league, LeagueWeek.Monday(Today));

    IReadOnlyList<int> Results(Tournament played, bool isClassic) =>
        isClassic
            ? [.. played.Clans.OrderByDescending(played.TablePointsOf).ThenByDescending(played.PointsOfAll)]
            : played.Results;

    bool HasCup => Calendar.For(Player, "cup").Any(cup => World.Days.Latest(cup, World.Now).IsOn(World.Now));

    /// <summary>A match can begin a moment before its season does.</summary>
    internal bool IsClassic => Now?.IsClassic ?? HasCup;

    /// <summary>All that the player's clan plays against, and itself.</summary>
    internal IReadOnlyList<int> Neighbours => Ladder.GetRange(LeagueOf(Clan) * Size, Size);

    /// <summary>Whom the player's clan meets; 0 for everybody.</summary>
    internal int RivalOn(int day) =>
        IsClassic ? 0 : Play(LeagueOf(Clan), LeagueWeek.Monday(day)).MatchOf(Clan, LeagueWeek.RoundOf(day)).Other(Clan);

    Season? Now => Current(Name);

    protected override void Open(Season season)
    {
        Enter();
        season.IsClassic = HasCup;
        // Whoever comes in the middle of a week has not seen it begin.
        if (Player.Membership.Since <= season.Run.Start)
            Player.Send(new ClanSeasonStartedNotification { season = Describe(season), playerClan = Describe(Clan) });
    }

    protected override void Close(Season season)
    {
        int monday = season.Run.Day;
        bool isIn = Clan > 0 && Ladder.Contains(Clan);
        if (isIn)
            ChooseChampions(monday);
        var leagues = LeaguesIn(SeasonId(season));
        var played = Enumerable.Range(0, leagues.Count).Select(league => Play(league, monday)).ToList();
        var results = played.ConvertAll(league => Results(league, season.IsClassic));
        if (isIn)
            Pay(season, leagues[LeagueOf(Clan)], played[LeagueOf(Clan)], results[LeagueOf(Clan)]);
        Ladder = [.. Move(results, leagues), .. Ladder.Skip(leagues.Count * Size)];
    }

    void Pay(Season season, ClanSeasonLeagueProto league, Tournament played, IReadOnlyList<int> results)
    {
        Last = new()
        {
            Id = SeasonId(season),
            League = LeagueOf(Clan),
            Clans = [.. results],
            Clan = Clan,
            TablePoints = season.IsClassic ? played.TablePointsOf(Clan) : 0,
            Points = played.PointsOfAll(Clan),
        };
        int monday = season.Run.Day;
        // Who has brought nothing has not been in it.
        Last.IsOver = !Enumerable.Range(monday, LeagueWeek.Rounds).Any(Player.ClanMatch.HasPart);
        // A season is not won by joining the winner on its last day.
        if (
            !Last.IsOver
            && Player.Membership.Since < World.Days.StartOf(monday + LeagueWeek.Final)
            && league.rewards.Find(each => each.place == Last.Clans.IndexOf(Clan) + 1) is { } won
        )
            Last.Prize = Player.RewardBook.Make(won.rewards, Source).id;
    }

    /// <summary>How many of a league rise, and as many fall from the one above. None rise from the highest.</summary>
    static int Rising(IReadOnlyList<ClanSeasonLeagueProto> leagues, int from) =>
        from > 0 && from < leagues.Count
            ? Math.Clamp(Math.Min(leagues[from].promotions, leagues[from - 1].relegations), 0, Size / 2)
            : 0;

    /// <summary>The first of a league change places with the last of the one above.</summary>
    static List<int> Move(IReadOnlyList<IReadOnlyList<int>> results, IReadOnlyList<ClanSeasonLeagueProto> leagues)
    {
        var all = results.SelectMany(league => league).ToList();
        for (int league = 1; league < results.Count; league++)
        {
            int border = league * Size,
                moving = Rising(leagues, league);
            for (int i = 0; i < moving; i++)
                (all[border - moving + i], all[border + i]) = (all[border + i], all[border - moving + i]);
        }
        return all;
    }

    static ClanSeasonLeagueBucketClanState StateOf(
        IReadOnlyList<ClanSeasonLeagueProto> leagues,
        int league,
        int place
    ) =>
        place <= Rising(leagues, league) ? ClanSeasonLeagueBucketClanState.PROMOTED
        : place > Size - Rising(leagues, league + 1) ? ClanSeasonLeagueBucketClanState.RELEGATED
        : ClanSeasonLeagueBucketClanState.MAINTAINED;

    /// <summary>A day of the league has begun; from Saturday on the best of the clan have something to defend.</summary>
    internal void BeginRound(int day)
    {
        Player.Send(new DynamicLeagueRoundStartedNotification { roundId = RoundId(day) });
        if (
            LeagueWeek.RoundOf(day) < LeagueWeek.Regular
            || !World.Content.Has(Name)
            || !ChooseChampions(LeagueWeek.Monday(day))
            || IsClassic
            // Who has brought nothing has not been in it.
            || !Contributions(LeagueWeek.Monday(day)).Any(each => each is { Number: 0, Points: > 0 })
        )
            return;
        Player.Send(
            new DynamicLeagueRegularSeasonEndedNotification
            {
                groupType = Play(LeagueOf(Clan)).Ranking.Take(Size / 2).Contains(Clan)
                    ? DynamicLeaguePlayoffGroupType.MASTER_GROUP
                    : DynamicLeaguePlayoffGroupType.RELEGATION_GROUP,
            }
        );
        Player.Send(new ClanSeasonLeagueChampionsSelectedNotification());
    }

    /// <summary>False when they have been chosen before.</summary>
    bool ChooseChampions(int monday)
    {
        if (Champions.ContainsKey(monday))
            return false;
        foreach (int old in Champions.Keys.Where(each => Math.Abs(monday - each) > 2 * LeagueWeek.Rounds).ToList())
            Champions.Remove(old);
        var chosen = Champions[monday] = [
            .. Contributions(monday).Where(each => each.Points > 0).Take(MostChampions).Select(each => each.Number),
        ];
        var season = SeasonIdOf(monday);
        var league = LeaguesIn(season)[LeagueOf(Clan)].id;
        Player.RewardBook.Grant(
            ChampionRewardsIn(season)
                .Find(each => each.id == league)
                ?.rewards.Find(each => each.place == chosen.IndexOf(0) + 1)
                ?.rewardId,
            Source
        );
        return true;
    }

    /// <summary>It follows from the leagues of a season.</summary>
    ClanSeasonScheduleProto? ScheduleOf(string season)
    {
        var root = World.Content.Root;
        var leagues = Seasons.Find(each => each.id == season)?.leaguesConfigurationId;
        var own = root.clanSeasonLeaguesSettings?.defaultSchedules.Find(each => each.leaguesConfigurationId == leagues);
        return root.clanSeasonScheduleTable.Find(each => each.id == own?.seasonScheduleId)
            ?? root.clanSeasonScheduleTable.FirstOrDefault();
    }

    /// <summary>None where its schedule has them off.</summary>
    List<ClanSeasonChampionRewardsLeagueProto> ChampionRewardsIn(string season) =>
        ScheduleOf(season)?.championRewards is { enabled: true, rewardsConfigurationId: var prizes }
            ? World.Content.Root.clanSeasonChampionRewardsConfigurationTable.Find(each => each.id == prizes)?.leagues
                ?? []
            : [];

    /// <param name="number">0 for the player himself.</param>
    internal bool IsChampion(int number, int day) => PlaceOfChampion(number, day) > 0;

    /// <summary>From 1 on; 0 for who is none.</summary>
    internal int PlaceOfChampion(int number, int day) =>
        Champions.GetValueOrDefault(LeagueWeek.Monday(day)) is { } chosen ? chosen.IndexOf(number) + 1 : 0;

    /// <summary>What everybody of the player's clan has brought in the first five rounds, the best first.</summary>
    IReadOnlyList<(int Number, int Points)> Contributions(int monday) =>
        [
            .. Enumerable
                .Range(monday, LeagueWeek.Regular)
                .Where(day => day <= Today)
                .SelectMany(day => Player.ClanMatch.ScoresOf(Clan, day))
                .GroupBy(score => score.Number, (number, days) => (number, days.Sum(day => day.Points)))
                .OrderByDescending(each => each.Item2)
                .ThenBy(each => each.number),
        ];

    [Command("Puts the player's clan into this league: 1 for the highest, 5 for the lowest")]
    public void Stand(int league)
    {
        Enter();
        if (league < 1 || league > Leagues.Count || !Ladder.Remove(Clan))
            return;
        Ladder.Insert((league - 1) * Size + Size / 2, Clan);
        Greet();
        Player.ClanMatch.Enter();
    }
}
