using Tarnhook.Protocol;
using Tarnhook.Server.Clans.League;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.People;

namespace Tarnhook.Server.Contests;

// What each day asks of everybody in a clan.
public sealed partial class Cup
{
    internal const string MatchId = "match.cup";

    ClanEventProto Match => field ??= World.Content.Root.clanEvents.First(each => each.id == MatchId);

    IReadOnlyList<ClanGoal> GoalsOf(State state) =>
        Player.ClanMatch.GoalsOf(Match, Player.ClanMatch.LeagueOn(World.Days.Day(World.Now), state.Clan));

    public override void Hear(Deed deed)
    {
        if (Last is { Prize: 0, Told: not null } && deed.Kind == DeedKind.FishCaught)
            Last = null;
        if (Current(Name) is { } state)
            foreach (var goal in GoalsOf(state))
                if (
                    goal.Count(deed, DoneToday(state, goal)) is > 0 and var more
                    && goal.In(Day(state, Round(state)))?.IsOn(World.Now) != false
                )
                    Do(state, goal, more);
    }

    void Do(State state, ClanGoal goal, int times)
    {
        if (state.Clan != Player.Membership.Clan)
            return;
        int round = Round(state);
        if (state.DoneIn != round)
            (state.DoneIn, state.Done) = (round, []);
        int done = state.Done.GetValueOrDefault(goal.Id),
            more = Math.Min(times, goal.Limit - done);
        if (more <= 0)
            return;
        state.Done[goal.Id] = done + more;
        state.Own[round] = Math.Min(state.Own[round] + more * goal.Points, MostPoints);
    }

    /// <summary>For developers, from the window itself.</summary>
    internal void Fill(string? id, bool isAll)
    {
        if (Current(Name) is not { } state || GoalsOf(state).FirstOrDefault(each => each.Id == id) is not { } goal)
            return;
        Do(state, goal, isAll ? goal.Usual : 1);
        Player.ClanMatch.Greet();
        Greet();
    }

    /// <summary>
    /// The player's match of today with all that his clan has done. When it is out there is no other clan, and he goes on
    /// for himself.
    /// </summary>
    internal ClanEventInfo? DescribeMatch()
    {
        if (Current(Name) is not { } state || state.Clan != Player.Membership.Clan)
            return null;
        int round = Round(state),
            own = state.Clans.IndexOf(state.Clan);
        var points = PointsIn(state, round);
        var day = Day(state, round);
        var goals = GoalsOf(state);
        var mates = Player.Membership.MatesIn(Player.Membership.Find(state.Clan)!).Select(mate => mate.Who);
        var info = Player.ClanMatch.Describe(
            MatchId,
            goals,
            [
                .. mates
                    .Select(who => ScoreOf(who, who.PointsIn(day, MostPoints), goals))
                    .Append(new(0, [.. goals.Select(goal => DoneToday(state, goal))], state.Own[round]))
                    .OrderByDescending(score => score.Points),
            ],
            day
        );
        info.seen = state.SeenIn == round;
        // The ten best count.
        info.score = points[own];
        int[] clans = Ladder(state).MatchOf(own, round) is { } match ? [match.First, match.Second] : [own];
        Player.ClanMatch.AddClans(info, clans.Select(clan => (state.Clans[clan], points[clan])));
        return info;
    }

    internal void See()
    {
        if (Current(Name) is { } state)
            state.SeenIn = Round(state);
    }

    int DoneToday(State state, ClanGoal goal) =>
        state.DoneIn == Round(state) ? state.Done.GetValueOrDefault(goal.Id) : 0;

    /// <summary>Of each goal as much as of all; what is left over are usual fish.</summary>
    static MemberScore ScoreOf(Angler who, int points, IReadOnlyList<ClanGoal> goals)
    {
        int[] done = [.. goals.Select(goal => (int)Math.Round((double)points * goal.Usual / MostPoints))];
        if (done.Length > 0)
            done[0] = points - done.Zip(goals, (times, goal) => times * goal.Points).Skip(1).Sum();
        return new(who.Number, done, points);
    }
}
