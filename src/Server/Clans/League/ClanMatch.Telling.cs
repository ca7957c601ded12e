using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Contests;
using Tarnhook.Server.People;

namespace Tarnhook.Server.Clans.League;

// What clients hear of it.
public sealed partial class ClanMatch
{
    /// <summary>For as long as a match lasts; in the hours without one they see how the last has ended.</summary>
    public override void Greet()
    {
        if (Player.Membership.Clan > 0)
            Player.Send(Describe());
    }

    public ClanEventsReply Describe()
    {
        var reply = new ClanEventsReply();
        if (Player.Membership.Clan == 0)
            return reply;
        if (Now is { } match)
            reply.infos.Add(Describe(match));
        else if (Parts.ContainsKey(Today))
            reply.infos.Add(Describe(new() { Run = LeagueWeek.On(World.Days, Today), Clan = Player.Membership.Clan }));
        if (Player.Part<Cup>().DescribeMatch() is { } cup)
            reply.infos.Add(cup);
        return reply;
    }

    ClanEventInfo Describe(Match match)
    {
        int day = DayOf(match);
        var info = Describe(DesignOf(day).id!, GoalsOf(day, match.Clan), ScoresOf(match.Clan, day), match.Run);
        info.seen = match.IsSeen;
        AddClans(
            info,
            (match.Others.Count > 0 ? match.Others : OthersOn(day))
                .Select(clan => (clan, PointsOf(clan, day)))
                .Prepend((match.Clan, (int)info.score))
        );
        return info;
    }

    /// <summary>Who has done what for the player's clan, and how often.</summary>
    internal ClanEventInfo Describe(
        string id,
        IReadOnlyList<ClanGoal> goals,
        IReadOnlyList<MemberScore> scores,
        Run run
    )
    {
        int day = run.Day;
        bool isOn = run.IsOn(World.Now);
        string league = LeagueOn(day, Player.Membership.Clan);
        var info = new ClanEventInfo
        {
            eventId = id,
            score = scores.Sum(score => score.Points),
            isActive = isOn,
            status = isOn ? ClanEventInfo.Status.ACTIVE : ClanEventInfo.Status.FINISHED,
            assignedLeague = league,
            rewardsLeague = league,
        };
        if (isOn)
            info.timeToEnd = Run.Seconds(run.End - World.Now);
        foreach (var score in scores)
        {
            if (Player.ClanLeague.WhoIs(score.Number) is not { } who)
                continue;
            info.playerInfos.Add(who);
            info.membersRanking.Add(
                new()
                {
                    playerId = who.playerId,
                    value = score.Points,
                    canParticipate = true,
                    isClanChampion = Player.ClanLeague.IsChampion(score.Number, day),
                    championPlace = Player.ClanLeague.PlaceOfChampion(score.Number, day),
                }
            );
        }
        foreach (var interval in goals.Select((goal, i) => (Goal: goal, Index: i)).GroupBy(each => each.Goal.Interval))
        {
            var time = interval.First().Goal.In(run) ?? run;
            var told = new ClanEventIntervalInfo
            {
                id = interval.Key,
                active = isOn && time.IsOn(World.Now),
                completed = !isOn || time.End <= World.Now,
            };
            if (told.active)
                told.timeToEnd = Run.Seconds(time.End - World.Now);
            else if (!told.completed)
                told.timeToStart = Run.Seconds(time.Start - World.Now);
            told.goalsProgresses.AddRange(interval.Select(each => Describe(each.Goal, each.Index, scores, day)));
            info.intervalProgresses.Add(told);
        }
        return info;
    }

    ClanEventGoalProgressInfo Describe(ClanGoal goal, int index, IReadOnlyList<MemberScore> scores, int day)
    {
        int all = scores.Sum(score => score.Done[index]),
            own = scores.FirstOrDefault(score => score.Number == 0)?.Done[index] ?? 0;
        var told = new ClanEventGoalProgressInfo
        {
            id = goal.Id,
            score = all * goal.Points,
            myScore = own * goal.Points,
            clanContribution = all,
            myContribution = own,
        };
        if (goal.HasLimit)
            told.memberLimit = goal.Limit;
        foreach (var (place, score) in scores.OrderByDescending(score => score.Done[index]).Index())
            told.clanRanking.Add(
                new()
                {
                    place = place + 1,
                    playerId = score.Number == 0 ? Player.Profile.Number : score.Number,
                    score = score.Done[index] * goal.Points,
                    isClanChampion = Player.ClanLeague.IsChampion(score.Number, day),
                    championPlace = Player.ClanLeague.PlaceOfChampion(score.Number, day),
                }
            );
        return told;
    }

    /// <summary>Those that meet, the one that leads first.</summary>
    internal void AddClans(ClanEventInfo info, IEnumerable<(int Id, int Points)> clans)
    {
        var known = clans.Where(clan => Player.Membership.Find(clan.Id) != null);
        foreach (var (place, clan) in known.OrderByDescending(clan => clan.Points).Index())
            info.bucketRanking.Add(
                new()
                {
                    place = place + 1,
                    score = clan.Points,
                    info = Player.Membership.Outline(Player.Membership.Find(clan.Id)!),
                }
            );
    }
}
