using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Rewards;

namespace Tarnhook.Server.Clans.League;

// What clients hear of it.
public sealed partial class ClanLeague
{
    List<ClanSeasonProto> Seasons => World.Content.Root.clanSeasonTable;

    /// <summary>Seasons take turns: clients know a new one by its name.</summary>
    string SeasonIdOf(int monday) => Seasons[monday / LeagueWeek.Rounds % Seasons.Count].id!;

    string SeasonId(Season season) => SeasonIdOf(season.Run.Day);

    internal static string RoundId(int day) => $"round{LeagueWeek.RoundOf(day) + 1}";

    /// <summary>Whoever has no clan has no league any more.</summary>
    public override void Greet()
    {
        Player.Send(new ClanSeasonNotification { season = Clan > 0 && Now is { } season ? Describe(season) : null });
        TellEnding();
    }

    /// <summary>Once in each session, until he has taken his reward: he may have been cut off before he could read it.</summary>
    void TellEnding()
    {
        if (
            Last is not { IsOver: false } last
            || Player.Session is not { } session
            || last.Told == session.Token
            || Player.Membership.Find(last.Clan) is null
        )
            return;
        var prize = Player.RewardBook.Remind(last.Prize);
        (last.Told, last.IsOver) = (session.Token, prize is null);
        if (last.Prize > 0 && prize is null)
            return;
        var ended = Describe(last.Clan);
        ended.place = last.Clans.IndexOf(last.Clan) + 1;
        var leagues = LeaguesIn(last.Id);
        ended.state = StateOf(leagues, last.League, ended.place);
        (ended.tablePointsSum, ended.clanWarsPointsSum) = (last.TablePoints, last.Points);
        Player.Send(
            new ClanSeasonEndedNotification
            {
                endedSeasonId = last.Id,
                endedSeasonLeagueId = leagues[last.League].id,
                endedSeasonBucketClan = ended,
                // Those who came on the last day only hear how it went.
                reward = prize ?? RewardBook.Nothing(Source),
            }
        );
    }

    ClanSeason Describe(Season season)
    {
        var last = season.Run.End - LeagueWeek.ForResults;
        var told = new ClanSeason
        {
            seasonId = SeasonId(season),
            leagueId = LeagueId,
            type = season.IsClassic ? ClanSeasonMatchMakingTypeEnum.CLASSIC : ClanSeasonMatchMakingTypeEnum.DYNAMIC,
            playerRankingEnabled = ScheduleOf(SeasonId(season))?.playerRanking is { enabled: true },
            championRewardsEnabled = ChampionRewardsIn(SeasonId(season)).Count > 0,
            championRewardsPlacement = ChampionRewardsPlacement.CHAMPIONS_SELECTED,
            highestLeagueId = Leagues[0].id,
        };
        if (World.Now < last)
            told.timeToEnd = Run.Seconds(last - World.Now);
        else
            told.timeToShowEnd = Run.Seconds(season.Run.End - World.Now);
        return told;
    }

    ClanSeasonLeagueBucketClan Describe(int clan)
    {
        var about = Player.Membership.Outline(Player.Membership.Find(clan)!);
        return new()
        {
            clanId = clan,
            place = 1,
            name = about.name,
            badge = about.badge,
            state = ClanSeasonLeagueBucketClanState.MAINTAINED,
            clanPowerScore = about.powerScore,
        };
    }

    /// <summary>So that a clan is shown in the frame of its league.</summary>
    internal void Describe(ClanInfo info)
    {
        if (Now is not { } season || Ladder.Count == 0)
            return;
        info.lastKnownClanSeasonId = SeasonId(season);
        info.lastKnownClanSeasonLeagueId = IdOf((int)info.id);
    }

    Season Asked(string? season) =>
        Clan > 0 && Now is { } now && SeasonId(now) == season
            ? now
            : throw new RefusedException($"no season \"{season}\" is on");

    public DynamicLeagueDashboardReply Dashboard(string? season, bool isHighest)
    {
        int monday = Asked(season).Run.Day,
            league = isHighest ? 0 : LeagueOf(Clan);
        var played = Play(league, monday);
        var reply = new DynamicLeagueDashboardReply
        {
            leagueId = Leagues[league].id,
            masterPlayoffEntry = Playoff(played, monday, league, 0),
            relegationPlayoffEntry = Playoff(played, monday, league, Size / 2),
        };
        for (int round = 0; round < LeagueWeek.Regular; round++)
            reply.regularRoundEntries.Add(Describe(played, monday, round, played.MatchesIn(round)));
        var known = played.Clans.ToList();
        if (Last is { } last && !isHighest)
        {
            var leagues = LeaguesIn(last.Id);
            reply.previousSeasonLeagueId = leagues[last.League].id;
            reply.previousSeasonResults.AddRange(Results(last.Clans, leagues, last.League, 0));
            known = [.. known.Union(last.Clans)];
        }
        foreach (int clan in known)
            if (Player.Membership.Find(clan) is { } found)
            {
                var about = Player.Membership.Outline(found);
                reply.clanEntries.Add(
                    new()
                    {
                        clanId = clan,
                        name = about.name,
                        badge = about.badge,
                        powerScore = about.powerScore,
                    }
                );
            }
        return reply;
    }

    /// <summary>For weeks with a table.</summary>
    public ClanSeasonLeagueDashboardReply Table(string? season)
    {
        int monday = Asked(season).Run.Day,
            league = LeagueOf(Clan);
        var played = Play(league, monday);
        var reply = new ClanSeasonLeagueDashboardReply { leagueId = Leagues[league].id };
        foreach (var (index, clan) in Results(played, isClassic: true).Index())
        {
            var row = Describe(clan);
            (row.place, row.state) = (index + 1, StateOf(Leagues, league, index + 1));
            row.tablePointsSum = played.TablePointsOf(clan);
            row.clanWarsPointsSum = played.PointsOfAll(clan);
            reply.bucket.Add(row);
        }
        return reply;
    }

    DynamicLeaguePlayoffEntry Playoff(Tournament played, int monday, int league, int from)
    {
        var entry = new DynamicLeaguePlayoffEntry
        {
            semifinalRound = Round(LeagueWeek.Semifinal),
            finalRound = Round(LeagueWeek.Final),
        };
        entry.results.AddRange(Results([.. played.Results.Skip(from).Take(Size / 2)], Leagues, league, from));
        return entry;

        DynamicLeagueRoundEntry Round(int round) => Describe(played, monday, round, played.Playoff(from, round));
    }

    static IEnumerable<DynamicLeaguePlayoffClanResult> Results(
        IReadOnlyList<int> clans,
        IReadOnlyList<ClanSeasonLeagueProto> leagues,
        int league,
        int from
    ) =>
        clans.Select(
            (clan, i) =>
                new DynamicLeaguePlayoffClanResult
                {
                    clanId = clan,
                    place = from + i + 1,
                    state = StateOf(leagues, league, from + i + 1),
                }
        );

    DynamicLeagueRoundEntry Describe(Tournament played, int monday, int round, IReadOnlyList<Encounter> matches)
    {
        var run = LeagueWeek.On(World.Days, monday + round);
        var entry = new DynamicLeagueRoundEntry
        {
            roundId = RoundId(round),
            status =
                round < played.Over ? DynamicLeagueRoundEntry.Status.FINISHED_ROUND
                : round < played.Begun ? DynamicLeagueRoundEntry.Status.LIVE_ROUND
                : DynamicLeagueRoundEntry.Status.UPCOMING_ROUND,
        };
        if (round >= played.Begun)
            entry.timeToStart = Run.Seconds(run.Start - World.Now);
        if (round >= played.Over)
            entry.timeToEnd = Run.Seconds(run.End - World.Now);
        entry.matches.AddRange(
            matches.Select(match => new DynamicLeagueMatchInfo
            {
                contestant1 = Side(match.First),
                contestant2 = Side(match.Second),
            })
        );
        return entry;

        DynamicLeagueMatchClanInfo Side(int clan)
        {
            var side = new DynamicLeagueMatchClanInfo
            {
                matchPoints = played.PointsOf(clan, round),
                result = clan == 0 ? DynamicLeagueMatchResultEnum.NONE_MATCH : ResultOf(played, clan, round),
            };
            if (clan == 0)
                return side;
            side.clanId = clan;
            side.resultsHistory.AddRange(
                Enumerable
                    .Range(0, Math.Min(Math.Min(round, played.Begun), LeagueWeek.Regular))
                    .Select(each => ResultOf(played, clan, each))
            );
            return side;
        }
    }

    static DynamicLeagueMatchResultEnum ResultOf(Tournament played, int clan, int round) =>
        round >= played.Begun ? DynamicLeagueMatchResultEnum.NONE_MATCH
        : round >= played.Over
            ? played.IsAhead(clan, round) ? DynamicLeagueMatchResultEnum.WINNING_MATCH
                : DynamicLeagueMatchResultEnum.LOSING_MATCH
        : played.IsAhead(clan, round) ? DynamicLeagueMatchResultEnum.WIN_MATCH
        : DynamicLeagueMatchResultEnum.LOSE_MATCH;

    public DynamicLeagueClanRankingReply Ranking(string? season, bool isHighest)
    {
        int monday = Asked(season).Run.Day;
        var played = Play(isHighest ? 0 : LeagueOf(Clan), monday);
        var reply = new DynamicLeagueClanRankingReply
        {
            status =
                played.Over >= LeagueWeek.Regular
                    ? DynamicLeagueClanRankingReply.DynamicLeagueClanRankingStatus.FINISHED
                    : DynamicLeagueClanRankingReply.DynamicLeagueClanRankingStatus.LIVE,
        };
        foreach (var (place, clan) in played.Ranking.Index())
        {
            var entry = new DynamicLeagueClanRankingEntry { clanId = clan, matchPointsSum = played.SumOf(clan) };
            entry.results.AddRange(
                Enumerable
                    .Range(0, Math.Min(played.Begun, LeagueWeek.Regular))
                    .Select(round => ResultOf(played, clan, round))
            );
            (place < Size / 2 ? reply.masterClanEntries : reply.relegationClanEntries).Add(entry);
        }
        return reply;
    }

    public ClanSeasonLeaguePlayerRankingReply Members(string? season)
    {
        int monday = Asked(season).Run.Day;
        var reply = new ClanSeasonLeaguePlayerRankingReply { championsAmount = MostChampions };
        foreach (var (place, (number, points)) in Contributions(monday).Index())
            if (WhoIs(number) is { } who)
                reply.playerEntries.Add(
                    new()
                    {
                        place = place + 1,
                        points = points,
                        playerInfo = who,
                        isClanChampion = place < MostChampions && points > 0,
                    }
                );
        return reply;
    }

    /// <summary>Somebody of the clan; 0 is the player.</summary>
    internal PlayerGeneralInfo? WhoIs(int number) =>
        number == 0 ? Player.Profile.Describe() : World.Crowd.Find(number)?.Describe();

    public ClanSeasonLeagueChampionRewardsReply RewardsOfChampions()
    {
        var reply = new ClanSeasonLeagueChampionRewardsReply();
        foreach (var league in Now is { } season ? ChampionRewardsIn(SeasonId(season)) : [])
        {
            var group = new ClanSeasonLeagueRewardGroup { leagueId = league.id };
            group.rewards.AddRange(
                league.rewards.Select(each => new ClanSeasonLeagueReward
                {
                    place = each.place,
                    rewardId = each.rewardId,
                })
            );
            reply.rewardGroups.Add(group);
        }
        return reply;
    }
}
