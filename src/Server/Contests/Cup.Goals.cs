using Tarnhook.Protocol;
using Tarnhook.Server.Clans.League;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.People;

namespace Tarnhook.Server.Contests;

// What each day asks of everybody in a clan.
public sealed partial class Cup
{
    internal const string MatchId = "match.cup";

    IReadOnlyList<ClanGoal> Goals =>
        field ??= ClanGoal.Of(World.Content.Root.clanEvents.First(each => each.id == MatchId), World.LogOnce);

    public override void Hear(Deed deed)
    {
        if (Last is { Prize: 0, Told: not null } && deed.Kind == DeedKind.FishCaught)
            Last = null;
        if (Current(Name) is { } state)
            foreach (var goal in Goals)
                Do(state, goal, goal.Count(deed));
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
        if (Current(Name) is not { } state || Goals.FirstOrDefault(each => each.Id == id) is not { } goal)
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
        var mates = Player.Membership.MatesIn(Player.Membership.Find(state.Clan)!).Select(mate => mate.Who);
        var info = Player.ClanMatch.Describe(
            MatchId,
            Goals,
            [
                .. mates
                    .Select(who => ScoreOf(who, who.PointsIn(day, MostPoints)))
                    .Append(new(0, [.. Goals.Select(goal => DoneToday(state, goal))], state.Own[round]))
                    .OrderByDescending(score => score.Points),
            ],
            day
        );
        // The ten best count.
        info.score = points[own];
        int[] clans = Ladder(state).MatchOf(own, round) is { } match ? [match.First, match.Second] : [own];
        Player.ClanMatch.AddClans(info, clans.Select(clan => (state.Clans[clan], points[clan])));
        return info;
    }

    int DoneToday(State state, ClanGoal goal) =>
        state.DoneIn == Round(state) ? state.Done.GetValueOrDefault(goal.Id) : 0;

    /// <summary>Of each goal as much as of all; what is left over are usual fish.</summary>
    MemberScore ScoreOf(Angler who, int points)
    {
        int[] done = [.. Goals.Select(goal => (int)Math.Round((double)points * goal.Usual / MostPoints))];
        done[0] = points - done.Zip(Goals, (times, goal) => times * goal.Points).Skip(1).Sum();
        return new(who.Number, done, points);
    }
}
